/*
 * Plays the scene after a boss dies, from one clock, elapsed, that Play resets and Step advances.
 * Play builds the fragments and the relic under a single root at the given centre and fires the
 * opening effects. Each Step then works out the fragments' pose from elapsed alone, and takes the
 * relic through waiting, rising and flying until it is collected. CancelForNewRun clears all of
 * this state, and Play calls it first, so a replay starts clean.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>A boss bursts into light, and its relic flies to the hero. It runs in real time, also while the game is paused.</summary>
public sealed class BossVictoryPresentation : Component
{
    // Seconds from the start.
    private const float SpreadEnds = 0.42f, FallBegins = 0.55f, FadeBegins = 0.82f, FragmentsGone = 1.35f;
    /// <summary>
    /// The relic's times must stay in this order, as MoveRelic tests them one after another. The
    /// flight takes 1.64 - 0.96 = 0.68 seconds.
    /// </summary>
    private const float RelicRises = 0.42f, RelicFlies = 0.96f, RelicArrives = 1.64f, Ends = 1.78f;

    /// <summary>
    /// The base rotation and scale are kept because each step computes the pose from them anew
    /// instead of adding to the last one. Speed is the distance covered at full spread, not a rate.
    /// </summary>
    private readonly record struct Fragment(SceneObject Node, Vector3 Direction, Quaternion BaseRotation, Vector3 BaseScale, float Speed);

    private readonly List<Fragment> fragments = [];
    private EnemyArchetype bossArchetype;
    private SceneObject? sequenceRoot, rewardRoot, rewardTarget;
    /// <summary>
    /// World position of the relic as its flight begins, held fixed so that the path doesn't shift
    /// while the target moves.
    /// </summary>
    private Vector3 attractionOrigin;
    private float elapsed, nextTrail;
    private bool attractionStarted;

    /// <summary>
    /// Turns false when the sequence ends, whereas RewardCollected stays true until the next Play
    /// or CancelForNewRun.
    /// </summary>
    public bool Active { get; private set; }
    public bool RewardCollected { get; private set; }
    public bool RewardAttracting => Active && attractionStarted && !RewardCollected;

    /// <summary>How far the relic has come to the hero, 0 to 1.</summary>
    public float RewardCollectionProgress => RewardCollected ? 1f
        : attractionStarted ? Maths.Clamp01((elapsed - RelicFlies) / (RelicArrives - RelicFlies))
        : 0f;

    public string RewardDisplayName => IsWarden ? "WARDEN PRISM" : "ASCENDANT RELIC";
    public Color RewardAccent => IsWarden ? new(0.34f, 0.82f, 1f) : new(0.42f, 1f, 0.84f);

    private bool IsWarden => bossArchetype == EnemyArchetype.RiftWarden;
    private Color EvenFragment => IsWarden ? new(0.16f, 0.78f, 1f) : new(1f, 0.12f, 0.38f);
    private Color OddFragment => IsWarden ? new(0.86f, 0.28f, 1f) : new(1f, 0.58f, 0.12f);

    public void Play(Vector3 center, RiftTempleStateController? temple, EnemyArchetype archetype)
    {
        CancelForNewRun();
        Active = true;
        // Must be set before anything is built, since IsWarden picks the shapes, colours and names
        // from it.
        bossArchetype = archetype;
        sequenceRoot = Scene.Create("Boss Victory Replaceable Presentation", Owner);
        sequenceRoot.SetPlacement(center, Quaternion.Identity);
        // Stays null without a player; MoveRelic then flies to a point near the sequence's own
        // root.
        rewardTarget = Scene.First<TovrinGame>() is { } game && game.Player.Exists() ? game.Player.Owner : null;
        var count = App.IsMobile ? 10 : 16;
        for (var i = 0; i < count; i++)
            AddFragment(i, count);
        CreateRelic();

        temple?.SetResult(victory: true);
        CombatCameraFeedback.PlayBossDefeatFocus(center);
        CombatVfx.Ring(center, IsWarden ? new(0.4f, 0.92f, 1f) : Color.White, 5.4f, 0.48f);
        CombatVfx.Burst(center, OddFragment, count, 4.2f, 0.22f);
    }

    public void CancelForNewRun()
    {
        // Resets the flags and clocks as well as the objects, otherwise a new sequence would start
        // partway through or count its relic as collected.
        Active = RewardCollected = attractionStarted = false;
        elapsed = nextTrail = 0f;
        if (sequenceRoot.Exists())
            sequenceRoot.Destroy();
        sequenceRoot = rewardRoot = rewardTarget = null;
        fragments.Clear();
    }

    protected override void Step(float dt)
    {
        if (!Active || !sequenceRoot.Exists())
            return;
        elapsed += Clock.UnscaledDelta;
        MoveFragments();
        MoveRelic(Clock.UnscaledDelta);
        // Checked after both moves, so a long frame that jumps past the end still brings the relic
        // home and sets RewardCollected.
        Active = elapsed < Ends;
    }

    private void AddFragment(int i, int count)
    {
        var isEven = i % 2 == 0;
        // A warden breaks into cubes only; for other bosses fragments 0, 3, 6 and so on are
        // capsules.
        var node = Scene.CreatePrimitive(!IsWarden && i % 3 == 0 ? Primitive.Capsule : Primitive.Cube,
            $"{(IsWarden ? "Vevi Vavedi Prism" : "Swarm Heart Final")} Fragment {i + 1}", sequenceRoot);
        node.SetLocal(Vector3.Zero, Rotations.Euler(29f * i, 47f * i, 61f * i), new Vector3(0.18f, 0.34f, 0.16f) * (isEven ? 1f : 0.72f));
        RuntimeMaterials.ApplyGlow(node.Get<MeshRenderer>(), isEven ? EvenFragment : OddFragment, IsWarden ? 5f : 4.4f);
        // Spaces the fragments evenly around a circle: with 16 of them, number 4 points a quarter
        // turn away, at cos 0 and sin 1.
        var (sin, cos) = MathF.SinCos(MathF.Tau * i / count);
        // The upward part cycles through 0.34, 0.47 and 0.6 and the distance through 2.1 to 3.24,
        // so that neighbours don't fly alike.
        fragments.Add(new(node, new Vector3(cos, 0.34f + 0.13f * (i % 3), sin).Normalized(), node.LocalRotation, node.LocalScale,
            2.1f + 0.38f * (i % 4)));
    }

    private void MoveFragments()
    {
        var spread = Maths.SmoothStep(elapsed / SpreadEnds);
        var fallen = 1.4f * MathF.Max(elapsed - FallBegins, 0f);
        // The ratio is negative before FadeBegins and above 1 after FragmentsGone, so this relies
        // on SmoothStep staying within 0 and 1. The floor of 0.01 keeps the scale from reaching
        // zero.
        var size = MathF.Max(0.01f, 1f - Maths.SmoothStep((elapsed - FadeBegins) / (FragmentsGone - FadeBegins)));
        for (var i = 0; i < fragments.Count; i++)
        {
            var fragment = fragments[i];
            if (!fragment.Node.Exists())
                continue;
            // Fall is taken off after the spread, straight down at 1.4 units a second. The spin
            // rates grow with the index, so each fragment tumbles differently.
            fragment.Node.SetLocal(fragment.Direction * (fragment.Speed * spread) - Vectors.Up * fallen,
                fragment.BaseRotation * Rotations.Euler(new Vector3(7f * i + 120f, 11f * i + 180f, 95f) * elapsed), fragment.BaseScale * size);
            fragment.Node.ActiveSelf = elapsed < FragmentsGone;
        }
    }

    private void CreateRelic()
    {
        rewardRoot = Scene.Create(IsWarden ? "Replaceable Warden Prism Reward" : "Replaceable Ascendant Reward Relic", sequenceRoot);
        // The same depth at which the rise in MoveRelic begins.
        rewardRoot.LocalPosition = -Vectors.Up * 1.25f;
        if (IsWarden)
        {
            AddPart(Primitive.Cube, "Warden Prism Core", Vector3.Zero, new(0.48f, 0.78f, 0.48f), new(0f, 45f, 45f), new(0.48f, 0.94f, 1f), 5.8f);
            for (var i = 0; i < 4; i++)
                AddPart(Primitive.Cube, $"Warden Cardinal Blade {i + 1}", Around(90f * i, 0.86f, 0f), new(0.12f, 0.52f, 0.16f),
                    new(22f, -90f * i, 45f), i % 2 == 0 ? new(0.16f, 0.8f, 1f) : new(0.86f, 0.28f, 1f), 4.6f);
            for (var i = 0; i < 4; i++)
                AddPart(Primitive.Sphere, $"Warden Orbit Node {i + 1}", Around(45f + 90f * i, 0.64f, 0.18f), new(0.14f), default,
                    new(0.28f, 1f, 0.86f), 4.2f);
        }
        else
        {
            AddPart(Primitive.Sphere, "Ascendant Reward Core", Vector3.Zero, new(0.48f), default, new(0.36f, 1f, 0.78f), 5.2f);
            for (var i = 0; i < 6; i++)
                AddPart(Primitive.Cube, $"Reward Crown {i + 1}", Around(60f * i, 0.82f, 0.16f), new(0.1f, 0.38f, 0.1f), new(24f, -60f * i, 32f),
                    new(1f, 0.75f, 0.18f), 3.8f);
        }

        rewardRoot.ActiveSelf = false;

        // Height follows the sine of twice the angle: at 45 degrees a node sits the full 0.18 up,
        // at 135 degrees the same amount down.
        static Vector3 Around(float degrees, float radius, float height)
        {
            var (sin, cos) = MathF.SinCos(degrees * Maths.DegreesToRadians);
            return new(radius * cos, height * 2f * sin * cos, radius * sin); // it rises and falls twice on its way around
        }
    }

    private void AddPart(Primitive primitive, string name, Vector3 position, Vector3 scale, Vector3 rotation, Color color, float emission)
    {
        var part = Scene.CreatePrimitive(primitive, name, rewardRoot);
        part.SetLocal(position, Rotations.Euler(rotation), scale);
        RuntimeMaterials.ApplyGlow(part.Get<MeshRenderer>(), color, emission);
    }

    private void MoveRelic(float dt)
    {
        // Once collected it stops here, so the closing effects and the sound play a single time.
        if (!rewardRoot.Exists() || RewardCollected || elapsed < RelicRises)
            return;
        rewardRoot.ActiveSelf = true;
        if (elapsed < RelicFlies)
        {
            // The rise is over at 0.84 seconds; until the flight begins at 0.96 the relic hovers,
            // turns and pulses.
            var risen = Maths.SmoothStep((elapsed - RelicRises) / 0.42f);
            // Goes from 1.25 below the centre to 1.53 - 1.25 = 0.28 above it.
            rewardRoot.LocalPosition = Vectors.Up * (1.53f * risen - 1.25f);
            rewardRoot.LocalScale = new(risen * (1f + 0.045f * (float)Math.Sin(5.5 * Clock.UnscaledTime)));
            rewardRoot.Rotate(0f, 56f * dt, 0f);
            return;
        }

        // Runs once, in the first step of the flight. The flag must be set before
        // RewardCollectionProgress is read below, which gives 0 without it.
        if (!attractionStarted)
        {
            attractionStarted = true;
            attractionOrigin = rewardRoot.Position;
            nextTrail = elapsed;
            CombatVfx.Ring(attractionOrigin, RewardAccent, 1.5f, 0.24f);
        }

        // Read again each step, so the relic follows a hero who moves, and still has somewhere to
        // go if the hero is gone.
        var target = rewardTarget.Exists() ? rewardTarget.Position + Vectors.Up * 0.9f : sequenceRoot!.Position + new Vector3(0f, 1f, -3f);
        var way = Maths.SmoothStep(RewardCollectionProgress);
        // The sine is 0 at both ends and 1 halfway, so the arc adds 1.15 at its peak yet starts
        // and lands exactly on the two points.
        rewardRoot.Position = Vector3.Lerp(attractionOrigin, target, way) + Vectors.Up * (1.15f * MathF.Sin(MathF.PI * way));
        rewardRoot.LocalScale = new(1f - 0.84f * way);
        rewardRoot.Rotate(90f * dt, 240f * dt, 45f * dt);
        // At most one burst a step, and the first comes as the flight starts, because nextTrail
        // was set to elapsed.
        if (elapsed >= nextTrail)
        {
            nextTrail = elapsed + (App.IsMobile ? 0.2f : 0.14f);
            CombatVfx.Burst(rewardRoot.Position, RewardAccent, App.IsMobile ? 2 : 3, 0.42f, 0.22f);
        }

        if (elapsed < RelicArrives)
            return;
        RewardCollected = true;
        rewardRoot.ActiveSelf = false;
        CombatVfx.Ring(ArenaFloor.Below(target), RewardAccent, 2.2f, 0.28f);
        CombatVfx.Impact(target, Color.White, 0.34f, 0.16f);
        CombatFeedback.Play(CombatCue.RewardCollect, haptic: false);
    }
}
