namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>The rift that rises around a hero who sets off: a disc on the ground, a halo, a core and three shards.</summary>
internal sealed class ShowcaseLaunchEffect
{
    public const float Seconds = 1.15f;

    private const float Breadth = 1.75f; // our heroes are broader and taller than the figures of the effect
    private const float Height = 1.35f;
    private const float PedestalTop = -0.38f;

    private const int Ground = 0, Halo = 1, Core = 2, FirstShard = 3;

    private readonly SceneObject root;
    private readonly MeshRenderer[] parts;
    private HeroRoleId role;

    public ShowcaseLaunchEffect(SceneObject pivot)
    {
        root = pivot.Scene.Create("Showcase Launch Rift", pivot);
        root.LocalScale = new(Breadth, Height, Breadth);
        root.ActiveSelf = false;
        parts =
        [
            Add("Launch Ground Rift", Primitive.Cylinder),
            Add("Launch Energy Halo", Primitive.Cylinder),
            Add("Launch Role Core", Primitive.Sphere),
            Add("Launch Rift Shard 1", Primitive.Cube),
            Add("Launch Rift Shard 2", Primitive.Cube),
            Add("Launch Rift Shard 3", Primitive.Cube),
        ];
        parts[Halo].Mesh = HeroMeshes.Hoop; // a disc would cut the hero in two

        MeshRenderer Add(string name, Primitive shape)
        {
            var part = StageParts.AddShape(root, name, shape, Vector3.Zero, Vector3.One);
            RuntimeMaterials.ApplyGlow(part, new(0.28f, 0.85f, 1f), shape == Primitive.Sphere ? 2.2f : 1.35f);
            return part;
        }
    }

    public bool IsActive => root.ActiveSelf;
    public ReadOnlySpan<MeshRenderer> Parts => parts;
    public float Elapsed { get; private set; }

    public void Begin(HeroRoleDefinition launched)
    {
        role = launched.Id;
        var dark = Color.Lerp(launched.AccentColor, Color.Black, 0.38f);
        for (var i = 0; i < parts.Length; i++)
            if (i == Core)
                RuntimeMaterials.ApplyGlow(parts[i], Color.Lerp(dark, launched.AccentColor, 0.35f), 1.05f);
            else
                RuntimeMaterials.ApplyGlow(parts[i], dark, 0.42f);
        root.ActiveSelf = true;
        ShowAt(0f);
    }

    public void End() => root.ActiveSelf = false;

    /// <param name="seconds">Since the beginning.</param>
    public void ShowAt(float seconds)
    {
        Elapsed = seconds;
        var t = Maths.Clamp01(seconds / Seconds);
        var swell = MathF.Sin(MathF.PI * t);
        var isZidu = role == HeroRoleId.Zidu;

        var hoop = 1.6f * (0.14f + 0.38f * swell); // wider than the hero in the middle of its way
        Put(Ground, new(0f, PedestalTop / Height + 0.012f, 0f), Vector3.Zero, new(0.2f + 0.72f * t, 0.006f, 0.2f + 0.72f * t));
        Put(Halo, new(0f, 1.15f * t - 0.12f, 0.12f), new(0f, (isZidu ? 90f : 220f) * t, 0f), new(hoop, 0.4f, hoop));
        Put(Core, new(0f, 0.78f + 0.14f * swell, 0.14f), Vector3.Zero, new(0.045f + (isZidu ? 0.105f : 0.075f) * swell));
        for (var shard = 0; shard < 3; shard++)
        {
            var turn = 120f * shard + t * role switch { HeroRoleId.Ridu => 420f, HeroRoleId.Zidu => 90f, _ => -280f };
            var (sin, cos) = MathF.SinCos(turn * Maths.DegreesToRadians);
            var radius = isZidu ? 0.62f : 0.42f + 0.32f * swell;
            Put(FirstShard + shard, new(cos * radius, 0.35f + 0.4f * shard + 0.18f * swell, sin * radius + 0.18f),
                new(0.35f * turn, turn, isZidu ? 45f : 180f * t),
                isZidu ? new Vector3(0.055f, 0.16f, 0.035f) * (1f + 0.22f * swell) : new Vector3(0.018f, 0.16f, 0.018f) * (1f + 0.35f * swell));
        }
    }

    private void Put(int part, Vector3 place, Vector3 euler, Vector3 size) => parts[part].Owner.SetLocal(place, Rotations.Euler(euler), size);
}
