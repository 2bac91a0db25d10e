using System.Text.Json;
using SharpGLTF.Schema2;
using SharpGLTF.Transforms;

namespace Pellwicks.Tovrin.Sculptor.Rooms;

/// <summary>Writes a room as a glTF file with one node for each piece, and its light into the data file beside it.</summary>
public static class RoomWriter
{
    public static void WriteAll(string folder)
    {
        Directory.CreateDirectory(folder);
        foreach (var room in (Room[])[new RiftClash(), new Moonwell(), new AscendantTrial(), new ShardVault(), new SwarmThrone()])
        {
            var file = Path.Combine(folder, room.Type + ".glb");
            Write(room.Build(), file);
            Console.WriteLine($"{room.Type}: {room.Placements.Sum(piece => piece.Prop.Skin.Triangles.Count / 3)} triangles, "
                + $"{room.Placements.Count} pieces, {new FileInfo(file).Length / 1024} KB");
        }
    }

    private static void Write(Room room, string path)
    {
        var model = ModelRoot.CreateModel();
        var scene = model.UseScene(0);
        var material = model.CreateMaterial("Stone");
        foreach (var pieces in room.Placements.GroupBy(piece => piece.Prop.Skin))
        {
            var mesh = model.CreateMesh(pieces.Key.Name);
            GltfWriter.AddPart(model, mesh, pieces.Key, material, bends: false);
            foreach (var piece in pieces)
            {
                var node = scene.CreateNode(mesh.Name);
                node.LocalTransform = new AffineTransform(new Vector3(piece.Scale), GltfWriter.Mirror(Rotations.Euler(0f, piece.Yaw, 0f)),
                    GltfWriter.Mirror(piece.At));
                node.Mesh = mesh;
            }
        }

        model.SaveGLB(path);
        var notes = new RoomModel.Notes([room.StoneLight.R, room.StoneLight.G, room.StoneLight.B], [.. room.Lamps]);
        File.WriteAllText(Path.ChangeExtension(path, ".json"), JsonSerializer.Serialize(new { Notes = notes }, JsonSerializerOptions.Web) + "\n");
    }
}
