/*
 * Compares the volley plan of the running fissure with that of the next, to find the heroes
 * dropped and those newly aimed at. Present pairs them in lane order, spawns an effect for each
 * full pair and has the heroes it finds play a pose. Then it tells the local player if its own
 * part changed. The running state must still be the one from before the change, or no difference
 * shows.
 */
namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>On a guest: shows who lost a boss's rune to whom, when a fissure turns to other heroes in its windup.</summary>
internal static class RemoteFissureHandoff
{
    public static void Present(NetworkEnemyAgent twin, in NetworkEnemyActionState running, in NetworkEnemyActionState next)
    {
        ref readonly var before = ref running.BossRuneVolley;
        ref readonly var after = ref next.BossRuneVolley;
        // The spans hold lane numbers: those in released belong to the plan before, those in
        // acquired to the plan after. Mixing them up would look up the wrong hero.
        var released = TargetsOnlyOf(before, after, stackalloc int[BossRuneVolleyPlan.MaximumTargets]);
        var acquired = TargetsOnlyOf(after, before, stackalloc int[BossRuneVolleyPlan.MaximumTargets]);
        // With lanes 0 and 2 released and lane 1 acquired, the first round pairs 0 with 1. The
        // second has only lane 2, whose hero gets a pose but no effect.
        for (var i = 0; i < Math.Max(released.Length, acquired.Length); i++)
        {
            var from = i < released.Length ? twin.FindActionTargetPlayer(before.GetTargetClientId(released[i])) : null;
            var to = i < acquired.Length ? twin.FindActionTargetPlayer(after.GetTargetClientId(acquired[i])) : null;
            var (fromPoint, toPoint) = (next.Origin, next.Origin); // a hero without a counterpart turns to the boss
            if (i < released.Length && i < acquired.Length)
            {
                (fromPoint, toPoint) = (before.GetTargetPoint(released[i]), after.GetTargetPoint(acquired[i]));
                BossRuneHandoffVfx.Spawn(
                    from?.Owner, to?.Owner, fromPoint, toPoint, before.GetTargetRole(released[i]), after.GetTargetRole(acquired[i]));
            }

            from?.Visual.PlayBossRuneTargetHandoffPose(acquired: false, to?.Position ?? toPoint);
            to?.Visual.PlayBossRuneTargetHandoffPose(acquired: true, from?.Position ?? fromPoint);
        }

        twin.Counters.CountHandoff(released.Length, acquired.Length);
        PresentToOwnPlayer(twin, running, next);
    }

    /// <summary>The lanes of one plan whose heroes the other plan does not aim at.</summary>
    private static Span<int> TargetsOnlyOf(in BossRuneVolleyPlan plan, in BossRuneVolleyPlan other, Span<int> lanes)
    {
        var count = 0;
        for (var i = 0; i < plan.TargetCount; i++)
            if (!other.AimsAt(plan.GetTargetClientId(i)))
                lanes[count++] = i;
        return lanes[..count];
    }

    private static void PresentToOwnPlayer(NetworkEnemyAgent twin, in NetworkEnemyActionState running, in NetworkEnemyActionState next)
    {
        var own = twin.LocalClientId;
        var isTarget = AimsAt(next, own);
        // Aimed at both before and after, or neither time, is no change for this player, even if
        // its lane moved.
        if (isTarget == AimsAt(running, own))
            return;

        var hero = twin.FindActionTargetPlayer(own);
        var role = hero?.RoleId ?? WireRole.Clamped(isTarget ? next.TargetRole : running.TargetRole);
        CombatFeedback.PlayLocalBossTargetHandoff(isTarget, role, hero?.Position ?? next.TargetPoint);
        if (isTarget)
            twin.Counters.RemoteLocalBossTargetAcquires++;
        else
            twin.Counters.RemoteLocalBossTargetReleases++;
    }

    /// <summary>
    /// A fissure without a plan names its hero in TargetClientId alone, so both places are checked.
    /// </summary>
    private static bool AimsAt(in NetworkEnemyActionState fissure, ulong clientId)
        => fissure.TargetClientId == clientId || fissure.BossRuneVolley.AimsAt(clientId);
}
