/*
 * Turns a change in a boss fight into announcements, sounds, rings and bursts around the boss. The
 * methods read no replicated value themselves, so the caller decides when a moment is due.
 * BossStates calls them as such values change, and for pacing it passes the age too, so that a
 * late viewer joins partway through.
 */
namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>The moments of a boss fight that look and sound the same alone, on the host and on a guest.</summary>
public static class BossMoments
{
    public static void PresentLocalFinalExecution(EnemyAgent boss)
    {
        EnemyAnnouncements.AnnounceFinalExecution();
        CombatFeedback.PlayTrinityClear();
        AttackEffects.GroundRing(boss.Position, new(1f, 0.78f, 0.2f), 6.4f, 0.55f);
        CombatVfx.Burst(boss.Position + Vectors.Up * 1.35f, new(0.5f, 1f, 0.92f), 12, 3.4f);
        CombatCameraFeedback.Impulse(0.22f, 0.3f, 2.1f, 0.05f);
    }

    public static void PresentLocalFinalExecutionTimeout(EnemyAgent boss)
    {
        EnemyAnnouncements.AnnounceFinalExecutionTimeout();
        CombatFeedback.PlayTrinityBreak();
        AttackEffects.GroundRing(boss.Position, new(1f, 0.12f, 0.22f), 6.4f, 0.5f);
        CombatVfx.Burst(boss.Position + Vectors.Up * 1.2f, new(1f, 0.22f, 0.08f), 10, 3.1f);
    }

    /// <summary>Vevi Vavedi begins to hold back for a rescue, or counts down to its next attack.</summary>
    public static void PresentBossRecoveryPacingLocal(EnemyAgent boss, in NetworkBossRecoveryPacingState pacing, float presentationAge)
    {
        if (boss.Archetype != EnemyArchetype.RiftWarden)
            return;
        EnemyAnnouncements.AnnounceBossRecoveryPacing(boss, pacing, presentationAge);
        boss.Body?.PresentBossRecoveryPacing(pacing.Active, pacing.Duration, presentationAge);
        // One indicator is kept on the boss and reused, so a new hold can cancel the countdown
        // that an earlier resume started.
        var countdown = boss.Owner.GetOrAdd<BossRecoveryResumeWorldIndicator>();
        if (pacing.Active)
            countdown.Cancel();
        else
            countdown.Present(pacing.ResumeGraceDuration, presentationAge);
        // By now the announcement, body and countdown have been updated, whatever the age. A
        // change seen too late, such as at age 2.5 with a duration of 2, gets no ring or sound.
        if (presentationAge >= pacing.Duration)
            return;

        if (pacing.Active)
        {
            AttackEffects.GroundRing(boss.Position, new(0.28f, 0.58f, 0.82f), 3.8f, 0.42f);
            CombatFeedback.PlayBossRecoveryPacing(boss.Position, presentationAge);
        }
        else
        {
            AttackEffects.GroundRing(boss.Position, new(0.42f, 1f, 0.86f), 4.4f, 0.42f);
            CombatFeedback.PlayBossRecoveryResume(boss.Position, presentationAge);
        }
    }
}
