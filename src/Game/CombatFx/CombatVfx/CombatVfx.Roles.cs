/*
 * Shows the large signs of the roles and the smaller marks of their basic blows. RoleEffect limits
 * the size of an authored effect and dims it by what RegisterRoleEffectExposure returns; that
 * method counts recent pulses nearby in a list shared by the running game, then adds its own. Each
 * call therefore makes the place more crowded, so it belongs once to each effect. RoleImpact
 * throws pooled cubes instead, except for Nox, whose blow goes to RoleSkillVfx.
 */
namespace Pellwicks.Tovrin.CombatFx;

// The effects of the three roles. Where several heroes fight close together, each further one shines less.
public sealed partial class CombatVfx
{
    private sealed partial class Shared
    {
        /// <summary>
        /// Pruned only while the next effect registers, so expired pulses may lie here until then.
        /// </summary>
        public readonly List<RoleEffectPulse> RecentRoleEffects = [];
    }

    /// <summary>
    /// Built once, so that a blow makes no new strings. Indexed by the number of the role, which
    /// needs enum values that run from 0 without gaps.
    /// </summary>
    private static readonly string[] ImpactShardNames = [.. Enum.GetNames<HeroRoleId>().Select(role => role + " Impact Shard")];

    /// <summary>One of the large signs of a role. Without an authored effect nothing is shown.</summary>
    public static void RoleEffect(CombatVfxSlot slot, Vector3 position, Quaternion rotation, float scale, Color color,
        float lifetime, float presentationAge = 0f, float particleDensity = 1f, float playbackSpeed = 1f,
        float emissionScale = 1f)
    {
        // Relies on the order of the enum: the five basic effects come before RiduMoonfall. They
        // leave before the registration, so they do not dim the others.
        if (slot < CombatVfxSlot.RiduMoonfall)
            return;
        var (cap, factor) = slot switch
        {
            CombatVfxSlot.RiduMoonfall => (3f, 0.78f),
            CombatVfxSlot.ZiduAegis => (1.5f, 0.66f),
            _ => (1.35f, 0.78f),
        };
        // An Aegis asked for at scale 2 is shown at 1.32; at scale 3 it would be 1.98 and stops at
        // 1.5.
        var shown = MathF.Min(cap, factor * scale);
        var exposure = RegisterRoleEffectExposure(position);
        var alpha = exposure * MathF.Min(color.A, App.Current.IsMobile ? 0.58f : 0.68f);
        AuthoredCombatVfx.TrySpawn(slot, position, rotation, new(shown), color.WithAlpha(alpha), lifetime, presentationAge,
            emissionScale: exposure * emissionScale, particleDensity: particleDensity, playbackSpeed: playbackSpeed);
    }

    /// <summary>Remembers a role effect and returns how strongly it may shine among the others, above 0 and up to 1.</summary>
    public static float RegisterRoleEffectExposure(Vector3 position)
    {
        var shared = State.Value;
        var now = (float)App.Current.Clock.UnscaledTime;
        var (reach, memory, floor) = App.Current.IsMobile ? (2.4f, 0.16f, 0.52f) : (2.8f, 0.2f, 0.46f);
        var crowd = 1;
        // Runs backwards because RemoveAt moves the later pulses down; forwards, the one after
        // each removal would be skipped.
        for (var i = shared.RecentRoleEffects.Count - 1; i >= 0; i--)
        {
            var other = shared.RecentRoleEffects[i];
            if (other.ExpiresAt <= now)
                shared.RecentRoleEffects.RemoveAt(i);
            else if (Vector3.DistanceSquared(other.Position, position) <= reach * reach)
                crowd++;
        }

        shared.RecentRoleEffects.Add(new(position, now + memory));
        // Two effects together stay at full strength. A third gets 1 / 1.24, about 0.81, a fourth
        // about 0.68, and the floor holds from the seventh on a desktop and from the sixth on a
        // phone.
        return crowd <= 2 ? 1f : MathF.Max(floor, 1f / (1f + 0.24f * (crowd - 2)));
    }

    /// <summary>What a hero's basic blow throws up where it lands.</summary>
    public static void RoleImpact(HeroRoleId role, Vector3 contact, Vector3 ground, Vector3 direction, Color color,
        float scale = 1f, bool includeRoleRing = true)
    {
        if (role == HeroRoleId.Nox)
        {
            NoxImpact(contact, direction, color, empowered: false);
            return;
        }

        var isRidu = role == HeroRoleId.Ridu;
        var quality = CombatVfxQuality.Active;
        var flat = direction.FlatDirection(Vectors.Forward);
        var across = Vector3.Cross(Vectors.Up, flat);
        var from = ground + Vectors.Up * 0.055f;
        var size = quality.ImpactScale * scale;
        Impact(contact, color.Lighten(isRidu ? 0.42f : 0.18f), (isRidu ? 0.56f : 0.84f) * scale);

        var count = (isRidu ? 5 : 6) - (App.Current.IsMobile ? 2 : 0);
        for (var i = 0; i < count; i++)
        {
            // Spreads the shards evenly from -1 to 1, for five of them -1, -0.5, 0, 0.5 and 1. The
            // count is at least 3, so the divisor is never zero.
            var side = 2f * i / (count - 1) - 1f;
            if (Create(Primitive.Cube, ImpactShardNames[(int)role], from + across * (side * 0.12f), color.Lighten(i % 2 == 0 ? 0.5f : 0.12f),
                CombatVfxPriority.Decorative) is not { } shard)
                continue;

            Vector3 drift, shape;
            if (isRidu) // a fan of blades
            {
                drift = flat * (2.7f + 0.14f * i) + across * (side * 2.15f) + Vectors.Up * (0.24f + 0.16f * MathF.Abs(side));
                shape = new(0.025f, 0.035f, 0.24f);
            }
            else // a spray of splinters
            {
                drift = (flat * 0.72f + across * side).Normalized() * (1.35f + 0.75f * MathF.Abs(side)) + Vectors.Up * (0.65f + 0.22f * (i % 2));
                shape = new(i % 2 == 0 ? 0.11f : 0.145f);
            }

            // The blades are longest in their third measure, so turning them to their drift makes
            // them fly lengthwise.
            shard.Rotation = Rotations.Look(drift);
            shard.Configure(shape * size, shape * (size * (isRidu ? 0.18f : 0.3f)), (isRidu ? 0.2f : 0.28f) * quality.LifetimeScale, drift);
        }

        if (!isRidu && includeRoleRing)
            Ring(from, color, size * 1.25f, 0.18f);
    }

    public static void NoxImpact(Vector3 contact, Vector3 direction, Color color, bool empowered,
        float presentationAge = 0f) => RoleSkillVfx.PlayNoxDetonation(contact, direction, color, empowered, presentationAge);
}
