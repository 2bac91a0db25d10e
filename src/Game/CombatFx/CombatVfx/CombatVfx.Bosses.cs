/*
 * Draws what bosses leave behind: a spray at a core, cracks along a lane, the end of a rune and
 * two signal rings for a sweep. BossFissure leaves the ground itself to GroundFissureVfx and adds
 * either one WardenCoreAccent or two bursts on top. The methods here keep no state. Where a
 * presentation age is given it travels on to each effect, so that one reported late starts partway
 * through.
 */
namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatVfx
{
    private const float CoreAccentSeconds = 0.22f;

    /// <summary>A small spray at the core of the warden.</summary>
    public static void WardenCoreAccent(Vector3 position, Color color, float presentationAge = 0f)
    {
        // The spheres below are only the fallback for when no authored effect was spawned. An age
        // of 0.22 s or more ends here too, because Configure would release each sphere at once,
        // after it had taken a unit of the budget.
        if (AuthoredCombatVfx.TrySpawn(CombatVfxSlot.Burst, position, Quaternion.Identity, new(0.75f), color, CoreAccentSeconds,
            presentationAge, emissionScale: 0.6f, particleDensity: 0.35f, playbackSpeed: 3f) || presentationAge >= CoreAccentSeconds)
            return;
        var count = App.Current.IsMobile ? 3 : 5;
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / count);
            // Five spheres stand 72 degrees apart, 0.16 from the middle, and drift out at 0.8 per
            // second, so they end near 0.34 after 0.22 s. Create gives null when the budget has no
            // room, and then just this sphere is missing.
            Create(Primitive.Sphere, "Warden Core Accent", position + new Vector3(cos * 0.16f, 0.048f, sin * 0.16f), color,
                CombatVfxPriority.Decorative)?
                .Configure(new(0.1f), new(0.025f), CoreAccentSeconds, new(cos * 0.8f, 0.24f, sin * 0.8f), presentationAge);
        }
    }

    /// <summary>Cracks the ground along a lane.</summary>
    public static void BossFissure(Vector3 origin, Vector3 direction, float length, float width, Color color,
        bool compactDecoration = false, float presentationAge = 0f)
    {
        var flat = direction.FlatDirection(Vectors.Forward);
        GroundFissureVfx.Play(origin, flat, length, width, color, presentationAge);
        if (compactDecoration)
        {
            WardenCoreAccent(origin + flat * (0.58f * length) + Vectors.Up * 1.2f, color, presentationAge);
            return;
        }

        var isMobile = App.Current.IsMobile;
        // On a lane of length 10 the two bursts stand 3.8 and 7.8 from the origin; the farther one
        // has fewer sparks and leans towards orange.
        Burst(origin + flat * (0.38f * length) + Vectors.Up * 0.12f, color, isMobile ? 3 : 6, 1.25f, 0.22f, presentationAge);
        Burst(origin + flat * (0.78f * length) + Vectors.Up * 0.1f, Color.Lerp(color, new(1f, 0.28f, 0.08f), 0.35f), isMobile ? 2 : 5, 0.9f,
            0.22f, presentationAge);
    }

    /// <summary>How a boss rune ended. False when there is nothing to show, or no longer.</summary>
    public static bool BossRuneResult(Vector3 position, Color roleColor, bool hit, bool dodged, bool intercepted,
        float presentationAge = 0f)
    {
        var age = MathF.Max(presentationAge, 0f);
        if (age >= BossRunePresentationTiming.MaximumLateAge)
            return false;

        var isMobile = App.Current.IsMobile;
        Vector3 low = ArenaFloor.Below(position, 0.08f), high = position + Vectors.Up * 0.82f;
        // The order settles overlapping flags: an interception hides a dodge, and a dodge hides a
        // hit.
        if (intercepted)
        {
            var color = Color.Lerp(roleColor, new(0.22f, 1f, 0.9f), 0.62f);
            Ring(low, color, 1.55f, 0.58f, age, critical: true);
            Ring(low + Vectors.Up * 0.08f, new(1f, 0.78f, 0.18f), 0.84f, 0.48f, age, critical: true);
            Burst(high, color, isMobile ? 5 : 9, 1.55f, 0.54f, age, critical: true);
            Slash(high + Vectors.Up * 0.1f, Color.White, 1, 1.12f, 0.5f, age, critical: true);
            Slash(high + Vectors.Up * 0.1f, color, 2, 1.12f, 0.5f, age, critical: true);
        }
        else if (dodged)
        {
            var color = Color.Lerp(roleColor, new(0.18f, 0.9f, 1f), 0.55f);
            Ring(low, color, 1.4f, 0.54f, age, critical: true);
            Ring(low + Vectors.Up * 0.08f, Color.White, 0.64f, 0.46f, age, critical: true);
            Burst(high, color, isMobile ? 4 : 7, 1.22f, 0.52f, age, critical: true);
        }
        else if (hit)
        {
            var color = Color.Lerp(roleColor, new(1f, 0.2f, 0.06f), 0.48f);
            Impact(high, color, 0.66f, 0.5f, age, critical: true);
            Ring(low, color, 1.02f, 0.5f, age, critical: true);
            Burst(high, color, isMobile ? 5 : 9, 1.34f, 0.54f, age, critical: true);
            Slash(high + Vectors.Up * 0.06f, color, 3, 1.02f, 0.5f, age, critical: true);
        }

        // With no flag set nothing was drawn above. True says that there was a result to show, not
        // that the budget had room for it.
        return hit || dodged || intercepted;
    }

    public static void PrismSweepSafeArrival(Vector3 position)
        => Ring(ArenaFloor.Below(position, 0.035f), new(0.5f, 1f, 0.38f), 1.42f, 0.34f, critical: true);

    public static void PrismSweepSafetyLost(Vector3 position)
        => Ring(ArenaFloor.Below(position, 0.035f), new(1f, 0.36f, 0.12f), 1.32f, 0.28f, critical: true);
}
