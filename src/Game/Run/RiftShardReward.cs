/*
 * Shows reward crystals as pooled objects. SpawnBurst takes crystals from the pool, or creates
 * them, and Throw sets each one up in full and switches it on. Step then lets it fall for a short
 * time and afterwards steers it to the hero with FlyTo. Release switches it off and returns it to
 * the pool, on arrival or when the hero is gone. isFlying is true from Throw to Release and guards
 * the pool.
 */
namespace Pellwicks.Tovrin.Run;

/// <summary>
/// A crystal that springs from a beaten enemy, falls a little and flies to the hero. It only shows the reward: the shards count
/// from the moment of the defeat.
/// </summary>
public sealed class RiftShardReward : Component
{
    private const float Gravity = 4.5f;
    private const float HomingAcceleration = 15f;
    private const float ShrinkPerSecond = 0.38f;
    private const float SmallestSize = 0.07f;
    private const float CollectDistanceSquared = 0.08f;

    private static readonly PerApp<Stack<RiftShardReward>> Pool = new();

    private MeshRenderer body = null!;
    private SceneObject? target;
    private RewardPickupAccent? accent; // of the small crystals alone
    private Vector3 velocity;
    private float fallRemaining;
    private float homingSpeed;
    private bool isFlying;

    /// <param name="compact">Small crystals, for all but room specialists.</param>
    public static void SpawnBurst(TovrinGame game, Vector3 origin, bool boss, bool compact)
    {
        if (!game.Player.Exists())
            return;
        // A boss burst is never compact, whatever the caller asks.
        compact &= !boss;
        var isMobile = game.App.IsMobile;
        var count = boss ? (isMobile ? 7 : 12) : isMobile ? 2 : 4;
        Color first = boss ? new(1f, 0.55f, 0.18f) : new(0.25f, 0.88f, 1f), second = boss ? new(1f, 0.2f, 0.55f) : new(0.72f, 0.3f, 1f);

        CombatVfx.Burst(origin + Vectors.Up, first, count: boss ? 9 : 4, radius: boss ? 1.8f : compact ? 0.45f : 0.8f, lifetime: 0.22f,
            particleDensity: compact ? 0.45f : 1f, playbackSpeed: compact ? 2f : 1f, emissionScale: compact ? 0.65f : 1f);
        // The colours alternate with the index, which also sets each crystal's direction, delay
        // and rotation in Throw.
        for (var i = 0; i < count; i++)
            Take().Throw(game.Player.Owner, origin, i, count, boss, i % 2 == 0 ? first : second, compact);
    }

    /// <summary>Puts the crystal away for the next enemy.</summary>
    public void Release()
    {
        // A second Release would push the crystal twice, and two later throws could then get the
        // same one.
        if (!isFlying)
            return;
        isFlying = false;
        (target, accent) = (null, null);
        Owner.ActiveSelf = false;
        Pool.Value.Push(this);
    }

    protected override void Created() => body = Owner.Get<MeshRenderer>()!;

    protected override void Step(float dt)
    {
        if (dt <= 0f)
            return;
        Owner.Rotate(180f * dt, 260f * dt, 120f * dt);
        // The fall runs on a timer and doesn't look for the ground. The velocity matters only
        // until it ends.
        fallRemaining -= dt;
        if (fallRemaining > 0f)
        {
            velocity.Y -= Gravity * dt;
            Position += velocity * dt;
        }
        else if (target.Exists())
        {
            FlyTo(target.Position + Vectors.Up * 0.78f, dt);
        }
        else
        {
            // The hero is gone, so the crystal goes back without a flash or a sound.
            Release();
        }
    }

    /// <summary>
    /// A later Release then does nothing, so a destroyed crystal doesn't enter the pool.
    /// </summary>
    protected override void Destroyed() => isFlying = false;

    private static RiftShardReward Take() => Pool.Value.TryTake(out var waiting)
        ? waiting
        : App.Current.Scene.CreatePrimitive(Primitive.Cube, "Rift Reward Shard").Add<RiftShardReward>();

    private void Throw(SceneObject hero, Vector3 origin, int index, int count, bool boss, Color color, bool compact)
    {
        // Spreads the crystals evenly around a circle: 12 of them stand 30 degrees apart. The
        // upward part repeats 0.7, 0.88 and 1.06 of the speed, so neighbours rise differently.
        var (sin, cos) = MathF.SinCos(index * MathF.Tau / count);
        var speed = boss ? 3.5f : 2.25f;
        velocity = new(speed * cos, speed * (0.7f + 0.18f * (index % 3)), speed * sin);
        // Later crystals turn to the hero later, so they arrive one after another: index 0 falls
        // for 0.14 seconds, index 11 for 0.525.
        fallRemaining = 0.14f + 0.035f * index;
        homingSpeed = boss ? 11f : 8.5f;
        target = hero;
        // All small crystals of one hero share this component, and through it the limit on
        // flashes.
        accent = compact ? hero.GetOrAdd<RewardPickupAccent>() : null;

        Owner.SetLocal(origin + Vectors.Up * (boss ? 1.4f : 0.75f), Rotations.Euler(31f * index, 47f * index, 19f * index),
            new(boss ? 0.26f : 0.16f));
        // A pooled crystal may have had the other shape last time, so the mesh is set on every
        // throw.
        body.Mesh = compact ? RewardShardGeometry.Crystal : Primitives.MeshOf(Primitive.Cube);
        if (compact)
        {
            RuntimeMaterials.ApplyGlow(body, (color * 0.65f).WithAlpha(1f), 0.6f);
            body.Material.Values.Smoothness = 0.38f;
            body.Material.Values.RimStrength = 0.1f;
        }
        else
        {
            RuntimeMaterials.ApplyGlow(body, color, boss ? 2f : 1.5f);
        }

        isFlying = true;
        Owner.ActiveSelf = true;
    }

    private void FlyTo(Vector3 aim, float dt)
    {
        // The speed keeps growing, so the crystal also catches up with a hero who runs away. From
        // 8.5 it reaches 11.5 after 0.2 seconds.
        homingSpeed += HomingAcceleration * dt;
        Position = Vectors.MoveTowards(Position, aim, homingSpeed * dt);
        // A size of 0.16 shrinks to 0.07 in about 0.24 seconds, and a boss crystal's 0.26 takes
        // 0.5.
        Owner.LocalScale = Vectors.MoveTowards(Owner.LocalScale, new(SmallestSize), ShrinkPerSecond * dt);
        // Compares squares to save the root; 0.08 is a distance of about 0.28.
        if (Vector3.DistanceSquared(Position, aim) > CollectDistanceSquared)
            return;

        // No accent means a large crystal, which flashes on every arrival. A small one flashes
        // only if the shared interval has passed, but the sound and the release below follow in
        // both cases.
        if (accent == null)
            CombatVfx.Impact(aim, new(0.42f, 0.9f, 1f), size: 0.18f, lifetime: 0.16f);
        else if (accent.Exists() && accent.TryAcquire(Clock.Time))
            CombatVfx.Burst(aim, new(0.25f, 0.78f, 1f), count: 2, radius: 0.18f, lifetime: 0.22f, particleDensity: 0.25f, playbackSpeed: 2f,
                emissionScale: 0.45f);
        CombatFeedback.Play(CombatCue.RewardCollect);
        Release();
    }
}
