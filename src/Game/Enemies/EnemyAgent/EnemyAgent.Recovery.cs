/*
 * Watches whether the boss should hold back and acts only when the answer changes.
 * StepBossRecovery compares IsBossHoldingBack with partyRecoveryPresentationActive, flips that
 * flag and has PresentRecoveryPacing show the change. When the pause ends, a grace period also
 * delays the next pattern through patternCooldown.
 */
namespace Pellwicks.Tovrin.Enemies;

// Vevi Vavedi holds back its large patterns in the last phase while a hero is being rescued.
public sealed partial class EnemyAgent
{
    private const float PacingSeconds = 2.6f;

    private float bossRecoveryResumeGraceRemaining;
    private float bossRecoveryMigrationHoldRemaining; // gives those who lost the host time to come back
    private bool partyRecoveryPresentationActive;

    /// <summary>
    /// The migration hold is asked first, so the pause lasts through it even if nobody in the party
    /// is found to be down.
    /// </summary>
    private bool IsBossHoldingBack
        => IsWarden && BossPhase >= 3 && (bossRecoveryMigrationHoldRemaining > 0f || IsPartyRecovering());

    private void StepBossRecovery(float dt)
    {
        // Runs before the boss check, so this timer falls at each step whether or not the pause
        // changes.
        bossResidualHazardRemaining = MathF.Max(bossResidualHazardRemaining - dt, 0f);
        // Equal values mean no change. A boss that is no Warden never holds back, so its flag
        // stays false and it leaves here.
        if (!IsBoss || partyRecoveryPresentationActive == IsBossHoldingBack)
            return;
        partyRecoveryPresentationActive = !partyRecoveryPresentationActive;
        if (!partyRecoveryPresentationActive)
        {
            bossRecoveryResumeGraceRemaining = EnemyAttackTiming.RiftWardenRecoveryResumeGrace;
            patternCooldown = MathF.Max(patternCooldown, bossRecoveryResumeGraceRemaining);
        }

        PresentRecoveryPacing(partyRecoveryPresentationActive);
    }

    private void PresentRecoveryPacing(bool active)
    {
        var isFollowUpKept = queuedBossRuneFollowUp != NetworkEnemyAction.None;
        // A spawned twin on the server publishes the change; without one it is shown on this
        // machine alone, as sequence 0 and with no age.
        if (Twin is { IsSpawned: true, IsServer: true } twin)
            twin.PublishBossRecoveryPacing(active, isFollowUpKept);
        else
            NetworkEnemyAgent.PresentBossRecoveryPacingLocal(this, active, isFollowUpKept, sequence: 0, PacingSeconds,
                active ? 0f : EnemyAttackTiming.RiftWardenRecoveryResumeGrace, presentationAge: 0f);
    }

    /// <summary>Somebody is down, is being revived, revives, or has just come back.</summary>
    private bool IsPartyRecovering()
    {
        if (!Game.Exists())
            return false;
        if (Game.Player is { IsDestroyed: false } hero
            && (hero.IsDowned || hero.IsBeingRevived || hero.IsReviving || hero.IsReviveProtected))
            return true;
        foreach (var companion in Game.Companions)
            if (companion.Exists() && (companion.IsDowned || companion.ReviveProgress > 0.001f || companion.IsRescuingCompanion))
                return true;
        // Only the host goes on to the network players; elsewhere the local hero and the
        // companions decide.
        if (!IsHost)
            return false;
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (player.Exists() && player.IsSpawned && (player.IsDowned || player.ReviveProgress > 0.001f || player.IsReviveProtected))
                return true;
        return false;
    }
}
