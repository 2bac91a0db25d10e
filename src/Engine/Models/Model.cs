using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tarnu.Engine;

/// <param name="Parent">Its number, always lower than the node's own, or -1.</param>
public readonly record struct ModelNode(string Name, int Parent);

/// <summary>A shape of a model.</summary>
/// <param name="Node">The node it hangs on.</param>
/// <param name="Materials">One for each slot of the mesh. They are shared by all that look like this.</param>
/// <param name="Bones">The nodes that bend it, or none.</param>
/// <param name="ToBones">Takes the shape into the space of each bone.</param>
public sealed record ModelPart(int Node, Mesh Mesh, Material[] Materials, int[] Bones, Matrix4x4[] ToBones)
{
    /// <summary>What <see cref="Mesh.BoxesOf"/> says, found once for all bodies.</summary>
    internal Bounds[] Boxes { get; } = Mesh.BoxesOf(ToBones);
}

/// <summary>The meshes, nodes and clips of a model file. It never changes and serves any number of objects.</summary>
public sealed class Model
{
    private static readonly JsonSerializerOptions NotesFormat = new(JsonSerializerDefaults.Web)
    {
        Converters = { new JsonStringEnumConverter(allowIntegerValues: false) },
    };

    public required string Name { get; init; }

    /// <summary>Parents first.</summary>
    public required ModelNode[] Nodes { get; init; }

    /// <summary>Where each node rests.</summary>
    public required NodePose[] Rest { get; init; }

    public required ModelPart[] Parts { get; init; }
    public AnimationClip[] Clips { get; init; } = [];

    /// <summary>Null for a model that does not move by itself.</summary>
    public AnimationController? Controller { get; init; }

    internal JsonElement Notes { private get; init; }

    /// <summary>The nodes that at least one clip moves. All others are free to be moved by the game.</summary>
    public int[] MovingNodes => field ??= [.. Enumerable.Range(0, Nodes.Length).Where(node => Array.Exists(Clips, clip => clip.Moves(node)))];

    /// <summary>Reads a model of assets/Models; null when there is none. The first call takes long, and may come from any thread.</summary>
    public static Model? Load(Assets assets, string path) => assets.Load($"Models/{path}.glb", file => ModelFile.Read(assets, path, file));

    /// <summary>Reads a model and checks its notes. One whose notes cannot be understood counts as damaged, like any other asset.</summary>
    public static Model? Load<TNotes>(Assets assets, string path) where TNotes : class
    {
        var model = Load(assets, path);
        if (model is not { Notes.ValueKind: JsonValueKind.Object })
            return model;
        return assets.Load($"Models/{path}.json", _ => model.ReadNotes<TNotes>()!) == null ? null : model;
    }

    /// <summary>The game's own data about the model, from the JSON file beside it; null when there is none.</summary>
    public T? ReadNotes<T>() where T : class => Notes.ValueKind == JsonValueKind.Object ? Notes.Deserialize<T>(NotesFormat) : null;

    /// <summary>Builds the body. Its object has the <see cref="Animator"/>, and below it an object for each node.</summary>
    public SceneObject Create(Scene scene, string name, SceneObject? parent = null)
    {
        var root = scene.Create(name, parent);
        var nodes = new SceneObject[Nodes.Length];
        for (var i = 0; i < nodes.Length; i++)
        {
            nodes[i] = scene.Create(Nodes[i].Name, Nodes[i].Parent < 0 ? root : nodes[Nodes[i].Parent]);
            nodes[i].SetLocal(Rest[i].Position, Rest[i].Rotation, Rest[i].Scale);
        }

        foreach (var part in Parts)
        {
            var renderer = part.Bones.Length > 0 ? nodes[part.Node].Add<SkinnedMeshRenderer>() : nodes[part.Node].Add<MeshRenderer>();
            renderer.Mesh = part.Mesh;
            renderer.SharedMaterials = part.Materials;
            if (renderer is SkinnedMeshRenderer skinned)
                skinned.SetBones([.. part.Bones.Select(bone => nodes[bone])], part.ToBones, part.Boxes);
        }

        if (Controller != null)
            root.Add<Animator>().Initialize(this, nodes);
        return root;
    }
}
