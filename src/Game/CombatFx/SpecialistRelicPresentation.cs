/*
 * Plays the reward for a specialist as one self-contained object that removes itself. Play checks
 * that there is something to show, creates the relic, fills in its fields and has Build give it a
 * shape. From then on Step drives it by elapsed time alone: a rise of 0.68 seconds, a flight to
 * the hero until 1.55, then an impact and the end of the object.
 */
namespace Pellwicks.Tovrin.CombatFx;

/// <summary>
/// The relic that rises from a purified room specialist, turns in the light and flies into the hero. It lives in real time.
/// </summary>
public sealed class SpecialistRelicPresentation : Component
{
    public const float PresentDuration = 1.55f;

    /// <summary>
    /// The flight gets what the rise leaves of PresentDuration, 0.87 seconds, so a longer rise
    /// makes a faster flight.
    /// </summary>
    private const float RiseSeconds = 0.68f, RiseHeight = 1.25f;
    private const float FullScale = 1.25f, LastScale = 0.12f;

    private static readonly Vector3 DegreesPerSecond = new(30f, 115f, 18f);

    /// <param name="Whiteness">How far the relic's colour is moved toward white.</param>
    private readonly record struct Part(string Name, Primitive Shape, Vector3 Position, Vector3 Scale, Vector3 Degrees, float Whiteness);

    private static readonly Part[] MoonSigil =
    [
        new("Verdant Moon Core", Primitive.Sphere, default, new(0.34f), default, 0f),
        new("Cleansed Moon", Primitive.Sphere, new(0f, 0.32f, 0f), new(0.2f, 0.08f, 0.2f), new(18f, 0f, 0f), 1f),
        new("Moonwell Ring", Primitive.Cylinder, default, new(0.48f, 0.025f, 0.48f), default, 0.32f),
    ];

    private static readonly Part[] VaultPrism =
    [
        new("Vaultheart Prism", Primitive.Cube, default, new(0.36f), new(35f, 45f, 35f), 0f),
        new("Vault Seal Horizontal", Primitive.Cube, default, new(0.72f, 0.09f, 0.09f), new(0f, 45f, 0f), 1f),
        new("Vault Seal Vertical", Primitive.Cube, default, new(0.09f, 0.72f, 0.09f), new(0f, 45f, 0f), 1f),
    ];

    /// <summary>
    /// Two blades mirrored about the middle, each tilted 34 degrees to its own side, with a guard
    /// across them.
    /// </summary>
    private static readonly Part[] TrialCrest =
    [
        new("Ascendant Blade Left", Primitive.Cube, new(-0.14f, 0.12f, 0f), new(0.09f, 0.78f, 0.075f), new(0f, 0f, -34f), 0f),
        new("Ascendant Blade Right", Primitive.Cube, new(0.14f, 0.12f, 0f), new(0.09f, 0.78f, 0.075f), new(0f, 0f, 34f), 0.24f),
        new("Trial Guard", Primitive.Cube, new(0f, -0.08f, 0f), new(0.72f, 0.08f, 0.12f), default, 1f),
    ];

    /// <summary>
    /// May be null or vanish on the way. The relic then waits where it is until its time is up and
    /// goes without an impact.
    /// </summary>
    private SceneObject? target;
    private Vector3 origin;
    private Color color;
    private float elapsed;

    public EnemyArchetype Archetype { get; private set; }

    public static void Play(TovrinGame? game, EnemyArchetype archetype, Vector3 worldPosition)
    {
        // Archetypes without a specialist entry in the catalog have no relic, so nothing is
        // created for them.
        if (!game.Exists() || EnemyCatalog.Get(archetype).Specialist is not { } specialist)
            return;
        var relic = game.Scene.Create<SpecialistRelicPresentation>(specialist.RelicName + " Reward Presentation");
        relic.Archetype = archetype;
        relic.target = game.Player.Exists() ? game.Player.Owner : null;
        relic.color = specialist.RelicColor;
        // The height is fixed at 0.45, whatever height was passed in; origin keeps the start for
        // the rise.
        relic.Position = relic.origin = worldPosition.WithY(0.45f);
        relic.Owner.LocalScale = new(FullScale);
        // Only after Archetype and color are set, since Build chooses the sculpture by the one and
        // Add tints the pieces with the other.
        relic.Build(specialist.RelicName);
        CombatVfx.Ring(ArenaFloor.Below(worldPosition), relic.color, 1.45f);
        CombatFeedback.Play(CombatCue.RewardCollect);
    }

    protected override void Step(float dt)
    {
        // Replaces the step's own time with real time, so that the relic keeps moving while game
        // time is slowed or stopped.
        dt = Clock.UnscaledDelta;
        elapsed += dt;
        // The new turn is multiplied from the left, so it goes about fixed axes and not the
        // relic's own tilted ones. Normalizing keeps rounding errors from adding up over the
        // frames.
        Rotation = Quaternion.Normalize(Rotations.Euler(DegreesPerSecond * dt) * Rotation);
        var top = origin + Vectors.Up * RiseHeight;
        if (elapsed < RiseSeconds)
            Position = Vectors.Lerp(origin, top, Maths.SmoothStep(elapsed / RiseSeconds));
        else if (target.Exists())
        {
            // Runs from 0 to 1 over the flight. Halfway, at 1.115 seconds, the square puts the
            // relic only a quarter of the way along, so it speeds up toward the hero, while its
            // scale is already down to 0.685. Heart is read anew each frame, so a moving hero is
            // still met.
            var flown = Maths.Clamp01((elapsed - RiseSeconds) / (PresentDuration - RiseSeconds));
            Position = Vectors.Lerp(top, Heart(target), flown * flown);
            Owner.LocalScale = new(Maths.Lerp(FullScale, LastScale, flown));
        }

        if (elapsed < PresentDuration)
            return;
        if (target.Exists())
            CombatVfx.Impact(Heart(target), color, 0.24f);
        Owner.Destroy();
    }

    private static Vector3 Heart(SceneObject hero) => hero.Position + Vectors.Up * 0.4f;

    /// <summary>The packaged model, or a small sculpture in a halo.</summary>
    private void Build(string name)
    {
        // Spaces are taken out of the relic's name to get the asset's name. If no model comes
        // back, the sculpture below is built instead.
        if (Model.Load(App.Assets, "Rewards/Specialists/" + name.Replace(" ", "")) is { } packaged)
        {
            packaged.Create(Scene, "Imported Specialist Relic", Owner);
            return;
        }

        foreach (var part in Archetype switch
                 {
                     EnemyArchetype.MoonwellCorruptor => MoonSigil,
                     EnemyArchetype.VaultCustodian => VaultPrism,
                     _ => TrialCrest,
                 })
            Add(part);
        for (var i = 0; i < 8; i++)
        {
            // Eight pieces, 45 degrees apart, on a circle of 0.62. The opposite turn of -45
            // degrees per piece points its long side outward: piece 2 sits on the Z axis and is
            // turned by -90 degrees to lie along it.
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / 8f);
            Add(new("Relic Halo Segment", Primitive.Cube, new(0.62f * cos, 0f, 0.62f * sin), new(0.22f, 0.035f, 0.07f),
                new(0f, -45f * i, 0f), 0.18f));
        }
    }

    private void Add(in Part part)
    {
        var piece = Scene.CreatePrimitive(part.Shape, part.Name, Owner);
        // Placed relative to the relic, so the pieces turn, fly and shrink with it. At the full
        // scale of 1.25 the halo's radius is 0.775.
        piece.SetLocal(part.Position, Rotations.Euler(part.Degrees), part.Scale);
        RuntimeMaterials.ApplyGlow(piece.Get<MeshRenderer>(), color.Lighten(part.Whiteness), 2.2f);
    }
}
