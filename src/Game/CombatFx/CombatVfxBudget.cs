namespace Pellwicks.Tovrin.CombatFx;

/// <summary>
/// Counts the live effects. Whoever shows one acquires a unit first and releases it exactly once, so that a crowded
/// fight keeps room for the effects that matter.
/// </summary>
public static class CombatVfxBudget
{
    private sealed class Counts
    {
        public int Active, Peak, Rejected, CriticalRejected;
    }

    private static readonly PerApp<Counts> State = new();

    public static int ActiveCount => State.Value.Active;
    public static int PeakActiveCount => State.Value.Peak;
    public static int RejectedCount => State.Value.Rejected;
    public static int CriticalRejectedCount => State.Value.CriticalRejected;

    public static bool TryAcquire(CombatVfxPriority priority = CombatVfxPriority.Standard)
    {
        var quality = CombatVfxQuality.Active;
        var limit = priority switch
        {
            CombatVfxPriority.Critical => quality.MaxActiveEffects,
            CombatVfxPriority.Standard => quality.MaxActiveEffects - quality.ReservedCriticalEffects,
            _ => quality.MaxActiveEffects - quality.ReservedCriticalEffects - quality.ReservedStandardEffects,
        };
        var counts = State.Value;
        if (counts.Active >= limit)
        {
            counts.Rejected++;
            if (priority == CombatVfxPriority.Critical)
                counts.CriticalRejected++;
            return false;
        }

        counts.Active++;
        counts.Peak = Math.Max(counts.Peak, counts.Active);
        return true;
    }

    public static void Release() => State.Value.Active = Math.Max(State.Value.Active - 1, 0);
}
