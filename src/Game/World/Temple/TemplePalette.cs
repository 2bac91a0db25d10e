namespace Pellwicks.Tovrin.World;

/// <summary>The colours in which the temple tells how the run stands.</summary>
/// <param name="Primary">Half of the crystals and inlays, the core, and most lamps.</param>
/// <param name="Secondary">The other half, and what belongs to the gate.</param>
/// <param name="Intensity">How strongly all of them glow.</param>
public readonly record struct TemplePalette(
    Color Primary, Color Secondary, Color Floor, Color Ambient, float Intensity, float AmbientIntensity)
{
    public static readonly TemplePalette Victory
        = new(new(0.22f, 1f, 0.7f), new(1f, 0.72f, 0.2f), new(0.06f, 0.28f, 0.24f), new(0.18f, 0.32f, 0.3f), 1.35f, 1.08f);

    public static readonly TemplePalette Defeat
        = new(new(0.22f, 0.025f, 0.08f), new(0.22f, 0.06f, 0.3f), new(0.08f, 0.015f, 0.035f), new(0.07f, 0.02f, 0.06f), 0.28f, 0.42f);

    private static readonly TemplePalette[] Waves =
    [
        new(new(0.22f, 0.78f, 1f), new(0.68f, 0.25f, 1f), new(0.12f, 0.13f, 0.25f), new(0.24f, 0.27f, 0.38f), 1f, 1f),
        new(new(0.62f, 0.22f, 1f), new(1f, 0.2f, 0.65f), new(0.14f, 0.09f, 0.24f), new(0.24f, 0.27f, 0.38f), 1.18f, 1f),
        new(new(1f, 0.1f, 0.32f), new(1f, 0.52f, 0.12f), new(0.18f, 0.055f, 0.11f), new(0.22f, 0.12f, 0.2f), 1.42f, 0.92f),
    ];

    private static readonly TemplePalette[] SwarmHeart =
    [
        new(new(0.82f, 0.08f, 0.3f), new(0.72f, 0.17f, 0.62f), new(0.16f, 0.055f, 0.13f), new(0.19f, 0.1f, 0.22f), 1.2f, 0.92f),
        new(new(0.72f, 0.16f, 1f), new(1f, 0.14f, 0.58f), new(0.18f, 0.055f, 0.25f), new(0.18f, 0.07f, 0.25f), 1.38f, 0.84f),
        new(new(1f, 0.07f, 0.25f), new(1f, 0.48f, 0.08f), new(0.23f, 0.035f, 0.075f), new(0.24f, 0.045f, 0.09f), 1.58f, 0.76f),
    ];

    private static readonly TemplePalette[] RiftWarden =
    [
        new(new(0.12f, 0.72f, 1f), new(0.48f, 0.92f, 1f), new(0.045f, 0.12f, 0.2f), new(0.08f, 0.14f, 0.23f), 1.24f, 0.94f),
        new(new(0.16f, 0.58f, 1f), new(0.18f, 1f, 0.82f), new(0.055f, 0.11f, 0.24f), new(0.055f, 0.13f, 0.24f), 1.42f, 0.88f),
        new(new(0.62f, 0.24f, 1f), new(0.22f, 0.9f, 1f), new(0.085f, 0.045f, 0.2f), new(0.11f, 0.055f, 0.24f), 1.62f, 0.8f),
    ];

    /// <param name="wave">2 or 3; any other is 1.</param>
    public static TemplePalette OfWave(int wave) => Waves[wave is 2 or 3 ? wave - 1 : 0];

    /// <param name="phase">1 to 3.</param>
    public static TemplePalette OfBoss(EnemyArchetype boss, int phase) => (boss == EnemyArchetype.RiftWarden ? RiftWarden : SwarmHeart)[phase - 1];

    /// <summary>A step from here toward another palette.</summary>
    public TemplePalette EasedTo(in TemplePalette target, float dt) => new(
        Color.Lerp(Primary, target.Primary, dt * 2.2f),
        Color.Lerp(Secondary, target.Secondary, dt * 2.2f),
        Color.Lerp(Floor, target.Floor, dt * 1.65f),
        Color.Lerp(Ambient, target.Ambient, dt * 1.8f),
        Maths.Lerp(Intensity, target.Intensity, dt * 2.2f),
        Maths.Lerp(AmbientIntensity, target.AmbientIntensity, dt * 1.8f));
}

/// <summary>The two lamps that light the whole scene: the rift's own light, and the warm one that keeps heroes readable.</summary>
public readonly record struct SceneLightLook(Color Rift, float RiftIntensity, Color Fill, float FillIntensity)
{
    private const float MobileFill = 0.58f;
    private const float DesktopFill = 0.72f;

    /// <summary>As the scene is built.</summary>
    public static SceneLightLook Calm(bool isMobile)
        => new(new(0.78f, 0.84f, 1f), 1.65f, new(1f, 0.74f, 0.58f), isMobile ? MobileFill : DesktopFill);

    /// <param name="phase">1 to 3.</param>
    public static SceneLightLook OfBoss(EnemyArchetype boss, int phase, bool isMobile)
    {
        var (rift, fill) = (boss == EnemyArchetype.RiftWarden, phase) switch
        {
            (true, 1) => (new(0.42f, 0.86f, 1f), new(0.36f, 1f, 0.82f)),
            (true, 2) => (new(0.28f, 0.78f, 1f), new(0.36f, 1f, 0.82f)),
            (true, _) => (new(0.48f, 0.42f, 1f), new(0.32f, 0.92f, 1f)),
            (false, 1) => (new(0.9f, 0.68f, 0.9f), new(1f, 0.66f, 0.62f)),
            (false, 2) => (new(0.72f, 0.52f, 1f), new(1f, 0.48f, 0.78f)),
            (false, _) => (new Color(1f, 0.48f, 0.34f), new Color(1f, 0.68f, 0.28f)),
        };
        return new(rift, phase switch { 1 => 1.65f, 2 => 1.76f, _ => 1.9f },
            fill, (isMobile ? MobileFill : DesktopFill) * (1f + 0.08f * (phase - 1)));
    }

    /// <summary>The colours of the run's end. The lamps keep their strength.</summary>
    public SceneLightLook After(bool victory) => victory
        ? this with { Rift = new(0.5f, 1f, 0.82f), Fill = new(1f, 0.82f, 0.4f) }
        : this with { Rift = new(0.34f, 0.08f, 0.16f), Fill = new(0.3f, 0.08f, 0.18f) };
}
