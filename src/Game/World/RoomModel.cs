namespace Pellwicks.Tovrin.World;

/// <summary>Sets up the model of a room: as stone, with the light that its data file asks for.</summary>
public static class RoomModel
{
    /// <summary>The piece that lies in the paving and shares its joints.</summary>
    public const string InlayName = "Floor Inlay";

    /// <summary>Pieces that flicker.</summary>
    public const string FlameName = "Flame";

    /// <summary>Inlays are coloured to suit the paving. Phones have none, and this brings them near the navy of the bare floor.</summary>
    private static readonly Color InlayWithoutPaving = new(0.56f, 0.56f, 0.96f);

    /// <param name="StoneLight">Red, green and blue: see <see cref="SceneLook.StoneLight"/>.</param>
    public sealed record Notes(float[]? StoneLight, Lamp[]? Lamps);

    public sealed record Lamp(float[] Place, float[] Color, float Intensity, float Range);

    /// <summary>Null for a room without a model.</summary>
    public static Model? Load(Assets assets, ExpeditionRoomType room) => Model.Load<Notes>(assets, $"Environment/Rooms/{room}");

    /// <summary>Reads all rooms on another thread, so that entering one does not stall a frame.</summary>
    public static void ReadAhead(Assets assets) => Task.Run(() =>
    {
        foreach (var room in ExpeditionRoomCatalog.All)
            Load(assets, room.Type);
    });

    public static void Create(Model model, string name, SceneObject parent)
    {
        var room = model.Create(parent.Scene, name, parent);
        var pieces = new List<MeshRenderer>();
        room.GetInChildren(pieces, includeInactive: true);
        foreach (var piece in pieces)
            Dress(piece);
        CameraOccluder.RegisterHierarchy(room);

        var notes = model.ReadNotes<Notes>();
        if (notes?.StoneLight is [var red, var green, var blue])
            room.Scene.Look.StoneLight = new(red, green, blue);
        foreach (var lamp in notes?.Lamps ?? [])
            if (lamp is { Place: [var x, var y, var z], Color: [var r, var g, var b] })
                room.AddLamp(new(x, y, z), new(r, g, b), lamp.Intensity, lamp.Range);
    }

    private static void Dress(MeshRenderer piece)
    {
        for (var slot = 0; slot < piece.SharedMaterials.Length; slot++)
        {
            var stone = new Material(MaterialTemplates.MobileTint);
            SurfaceLook.Stone.ApplyTo(stone, piece.App.IsMobile);
            stone.Values.Color = piece.SharedMaterials[slot]?.Values.Color ?? Color.White;
            if (piece.App.IsMobile && piece.Name == InlayName)
                stone.Values.Color *= InlayWithoutPaving;
            piece.SetMaterial(slot, stone);
        }

        piece.CastsShadow = piece.Bounds.Size.Y > EnvironmentPieces.FlattestShadow && piece.Name != FlameName;
        if (piece.Name == InlayName)
            piece.Carve(FloorCarving.Paving);
        else if (piece.Name == FlameName)
            piece.Bob(0.05f, speed: 9f, spin: 260f);
    }
}
