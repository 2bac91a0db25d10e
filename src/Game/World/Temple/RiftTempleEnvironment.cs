namespace Pellwicks.Tovrin.World;

/// <summary>
/// Builds the floating temple in which every room is fought: a round floor of 20 m, shrines around it, a gate, and ruins in the
/// depth of the rift. Phones get fewer and plainer pieces. Here stands what the parts of the temple share.
/// </summary>
public static partial class RiftTempleEnvironment
{
    public const string PrototypeName = "Rift Temple Prototype";

    private const float MutedGlow = 0.28f; // of desktop, where lamps and bloom add theirs
    private const float MutedLamps = 0.32f;

    // Heroes and their stages have lights of their own.
    private const int SceneryLayers = ~(1 << CharacterVisual.HeroLayer | 1 << HeroPreviewStage.PreviewLayer);

    private static readonly Color Stone = new(0.11f, 0.14f, 0.27f);
    private static readonly Color DeepStone = new(0.045f, 0.055f, 0.13f);
    private static readonly Color Cyan = new(0.22f, 0.78f, 1f);
    private static readonly Color Violet = new(0.68f, 0.25f, 1f);

    private static readonly MaterialValues StoneGrain = new()
    {
        SurfaceClass = (float)SurfaceClass.Stone, SurfaceVariation = 0.09f, SurfaceScale = 0.72f, WearStrength = 0.075f,
    };

    private static bool IsMobile => App.Current.IsMobile;

    /// <summary>Called once for each scene of play.</summary>
    public static RiftTempleStateController Build()
    {
        var scene = App.Current.Scene;
        if (Model.Load(App.Current.Assets, "Environment/RiftTemple") is { } authored)
        {
            var model = authored.Create(scene, "Rift Temple Environment");
            CameraOccluder.RegisterHierarchy(model);
            return Control(model);
        }

        var temple = scene.Create(PrototypeName);
        BuildArena(temple);
        BuildFloorRelief(temple);
        BuildBoundary(temple);
        BuildGate(temple);
        BuildDepth(temple);
        BuildDistantMonuments(temple);
        ConfigureAtmosphere(temple.Scene.Look);
        if (!IsMobile)
        {
            BuildLighting(temple);
            BuildStonePaving(temple);
        }

        return Control(temple);
    }

    private static RiftTempleStateController Control(SceneObject temple)
    {
        var controller = temple.Add<RiftTempleStateController>();
        controller.Initialize();
        return controller;
    }

    /// <summary>Desktop shows the temple's colours muted, so that fighters and their effects stand out.</summary>
    public static Color DecorativeTint(Color color)
        => IsMobile ? color : Color.Lerp(new(0.48f, 0.51f, 0.5f, color.A), color, 0.42f);

    private static MeshRenderer Create(SceneObject parent, Primitive shape, string name, Vector3 position, Vector3 scale, Color color,
        Vector3 euler = default, float glow = 0f)
    {
        var piece = parent.AddShape(shape, name, position, scale, euler);
        if (glow > 0f)
            RuntimeMaterials.ApplyGlow(piece, DecorativeTint(color), IsMobile ? glow : glow * MutedGlow);
        else if (IsMobile || name.Contains("Contact Shadow", StringComparison.Ordinal))
            RuntimeMaterials.ApplyTint(piece, color);
        else
            ApplyStone(piece, Weathered(color), smoothness: 0.2f);
        CameraOccluder.TryAttach(piece);
        return piece;
    }

    private static void CreateStoneMesh(SceneObject parent, string name, Mesh mesh, Vector3 position, Vector3 scale)
    {
        var piece = parent.Scene.Create<MeshRenderer>(name, parent);
        piece.Owner.SetLocal(position, Quaternion.Identity, scale);
        piece.Mesh = mesh;
        ApplyStone(piece, new(0.3f, 0.31f, 0.29f), smoothness: 0.18f);
        CameraOccluder.TryAttach(piece);
    }

    /// <summary>Keeps only the brightness of a colour, as dark to light stone.</summary>
    private static Color Weathered(Color color)
    {
        var bright = Maths.Clamp01(1.6f * MathF.Max(color.R, MathF.Max(color.G, color.B)));
        return new(0.16f + 0.23f * bright, 0.18f + 0.18f * bright, 0.19f + 0.11f * bright);
    }

    private static void ApplyStone(MeshRenderer piece, Color color, float smoothness)
    {
        RuntimeMaterials.ApplyTint(piece, color);
        ref var values = ref piece.Material.Values;
        values.Lay(StoneGrain); // also where the name selects another surface
        (values.Metallic, values.Smoothness, values.SurfaceRelief, values.ReliefFrequency) = (0.025f, smoothness, 0.09f, 5f);
    }
}
