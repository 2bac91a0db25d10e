/*
 * Answers hits and deaths of enemies with shapes chosen by surface. SurfaceDeath either makes one
 * small burst, dimmed by RegisterDeathExposure, or a full picture that ends in a SurfaceImpact at
 * full strength. The exposure comes from a fixed ring of recent deaths that the running game
 * shares, and reading it also records the new death.
 */
namespace Pellwicks.Tovrin.CombatFx;

// What hitting and ending an enemy throws up, by what the enemy is made of.
public sealed partial class CombatVfx
{
    private const float DeathMemorySeconds = 0.22f;
    private const float DeathReach = 2.5f;

    private sealed partial class Shared
    {
        /// <summary>
        /// Places not yet written have an ExpiresAt of 0 and so count as expired. More than 32
        /// deaths within 0.22 s push out some that are still fresh.
        /// </summary>
        public readonly RoleEffectPulse[] RecentDeaths = new RoleEffectPulse[32]; // a ring: the newest replaces the oldest
        public int NextDeath;
    }

    /// <summary>
    /// Indexed by the number of the surface, so the enum values must run from 0 without gaps.
    /// </summary>
    private static readonly string[] HitShardNames = [.. Enum.GetNames<EnemySurfaceType>().Select(surface => surface + " Hit Shard")];

    /// <param name="strength">0 to 1.</param>
    public static void SurfaceImpact(Vector3 position, Vector3 direction, EnemySurfaceType surface, float strength,
        bool poiseBroken)
    {
        // Keeps the shards from flying downwards. A blow straight down becomes (0, 0.08, 0), whose
        // squared length of 0.0064 falls under the limit below, so it turns into Forward, as a
        // zero direction does.
        direction.Y = MathF.Max(direction.Y, 0.08f);
        direction = direction.LengthSquared() < 0.01f ? Vectors.Forward : direction.Normalized();
        strength = Maths.Clamp01(strength);
        var color = EnemySurfaceFeedback.Primary(surface);
        var quality = CombatVfxQuality.Active;

        Impact(position, color, (poiseBroken ? 1.3f : 1f) * (0.42f + 0.48f * strength));
        if (surface == EnemySurfaceType.Shield)
            Ring(position - Vectors.Up * 0.12f, color, 0.65f + 0.6f * strength, 0.16f);

        var across = Vector3.Cross(direction, Vectors.Up);
        // A nearly upright direction leaves almost nothing of the cross product, and normalizing
        // that would give no usable side.
        across = across.LengthSquared() < 0.01f ? Vectors.Right : across.Normalized();
        var shape = surface is EnemySurfaceType.Automatic or EnemySurfaceType.Flesh ? Primitive.Sphere : Primitive.Cube;
        var size = ShardSize(surface) * quality.ImpactScale;
        // Gives 4 to 6 shards on a desktop and 2 to 3 on a phone, as the strength goes from 0 to
        // 1. The minimum of 2 also keeps count - 1 below from being zero.
        var count = Math.Max(2, Maths.RoundToInt((0.65f + 0.35f * strength) * (App.Current.IsMobile ? 3f : 6f)));
        for (var i = 0; i < count; i++)
        {
            var side = 2f * i / (count - 1) - 1f;
            if (Create(shape, HitShardNames[(int)surface], position + across * (side * 0.08f), color.Lighten(i % 2 == 0 ? 0.28f : 0.08f),
                CombatVfxPriority.Decorative) is not { } shard)
                continue;
            // Three heights in turn, 0.16, 0.27 and 0.38, keep the shards from rising as one flat
            // sheet.
            var lift = 0.16f + 0.11f * (i % 3);
            var drift = direction * (1.15f + 1.65f * strength) + across * (side * 1.65f) + Vectors.Up * (lift * 2.2f);
            shard.Rotation = Rotations.Look(drift);
            shard.Configure(size, size * 0.28f, (0.15f + 0.12f * strength) * quality.LifetimeScale, drift);
        }
    }

    /// <param name="stage">How far a boss had come.</param>
    /// <param name="compact">One of many small enemies, which leaves the picture to the others.</param>
    public static void SurfaceDeath(Vector3 position, Vector3 direction, EnemySurfaceType surface, bool boss,
        int stage, bool compact = false)
    {
        var color = EnemySurfaceFeedback.Primary(surface);
        // A boss or any stage above 0 gets the full picture even when compact is asked for.
        if (compact && stage == 0 && !boss)
        {
            var exposure = RegisterDeathExposure(position, (float)App.Current.Clock.Time);
            Burst(position + Vectors.Up * 0.7f, color, 4, 0.55f, particleDensity: 0.5f * exposure, playbackSpeed: 2.4f, emissionScale: 0.6f);
            return;
        }

        // A boss at stage 2 reaches 5.6, a common enemy at stage 1 reaches 1.55. Armor and stone
        // take 0.72 of this for their burst, with more sparks closer to the ground.
        var radius = boss ? 3.4f + 1.1f * stage : 1.25f + 0.3f * stage;
        if (boss || surface == EnemySurfaceType.Rift)
            Ring(ArenaFloor.Below(position), color, radius, boss ? 0.42f : 0.28f);
        if (surface is EnemySurfaceType.Armor or EnemySurfaceType.Stone)
            Burst(position + Vectors.Up * (boss ? 1.2f : 0.65f), color, boss ? 12 : 7, radius * 0.72f);
        else
            Burst(position + Vectors.Up * (boss ? 1.35f : 0.8f), color, boss ? 10 : 6, radius);
        SurfaceImpact(position + Vectors.Up * (boss ? 1.35f : 0.78f), direction, surface, 1f, poiseBroken: true);
    }

    /// <summary>Remembers a death and returns how strongly its effects may shine among the others.</summary>
    public static float RegisterDeathExposure(Vector3 position, float now)
    {
        var shared = State.Value;
        var near = 0;
        foreach (var death in shared.RecentDeaths)
            if (now < death.ExpiresAt && Vector3.DistanceSquared(death.Position, position) <= DeathReach * DeathReach)
                near++;
        // Written after the count, so that a death does not dim itself.
        shared.RecentDeaths[shared.NextDeath] = new(position, now + DeathMemorySeconds);
        shared.NextDeath = (shared.NextDeath + 1) % shared.RecentDeaths.Length;
        // Alone a death gets 1, with one neighbour about 0.71, with two about 0.56; from five on
        // the floor of 0.35 holds.
        return MathF.Max(0.35f, 1f / (1f + 0.4f * near));
    }

    private static Vector3 ShardSize(EnemySurfaceType surface) => surface switch
    {
        EnemySurfaceType.Armor => new(0.035f, 0.035f, 0.22f),
        EnemySurfaceType.Stone => new(0.14f),
        EnemySurfaceType.Rift => new(0.055f, 0.055f, 0.26f),
        EnemySurfaceType.Shield => new(0.03f, 0.12f, 0.18f),
        _ => new(0.11f),
    };
}
