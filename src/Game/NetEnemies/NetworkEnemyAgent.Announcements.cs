namespace Pellwicks.Tovrin.NetEnemies;

// News of the fight, shared by all enemies. Times are real seconds, and never below 0.
public sealed partial class NetworkEnemyAgent
{
    public static float RoleSynergyAnnouncementRemaining => 0f;

    /// <summary>Which roles have charged the synergy; empty when none has.</summary>
    public static string RoleSynergyChargeSummary => "";

    public static float TrinityClearAnnouncementRemaining => 0f;
    public static float TrinityBreakAnnouncementRemaining => 0f;
    public static float FinalExecutionAnnouncementRemaining => 0f;
    public static float FinalExecutionTimeoutAnnouncementRemaining => 0f;

    // How a boss answers the party's way with its runes. The numbers are 0 when there is no such news.
    public static float BossRuneAdaptAnnouncementRemaining => 0f;
    public static int BossRuneAdaptAnnouncementSequence => 0;
    public static Vector3 BossRuneAdaptAnnouncementPosition => default;
    public static NetworkEnemyAction BossRuneAdaptAnnouncementAction => NetworkEnemyAction.None;
    public static string BossRuneAdaptSummary => "";

    /// <summary>1 while a boss holds back for a rescue, otherwise 0.</summary>
    public static float BossRecoveryPacingAnnouncementRemaining => 0f;

    public static Vector3 BossRecoveryPacingAnnouncementPosition => default;
    public static bool BossRecoveryQueuedFollowUpPreserved => false;
    public static float BossRecoveryResumeAnnouncementRemaining => 0f;
    public static int BossRecoveryResumeAnnouncementSequence => 0;
    public static float BossRecoveryResumeGraceRemaining => 0f;
    public static NetworkEnemyAction BossRecoveryResumeFollowUpAction => NetworkEnemyAction.None;

    /// <summary>The colour of the attack with which a boss answers.</summary>
    public static Color BossRuneAdaptColor(NetworkEnemyAction action) => action switch
    {
        NetworkEnemyAction.BossPrismSweep => new(0.28f, 1f, 0.86f),
        NetworkEnemyAction.BossPrismCage => new(0.82f, 0.42f, 1f),
        _ => new(1f, 0.3f, 0.38f),
    };

    public static bool PresentBossRecoveryPacingLocal(
        EnemyAgent boss, bool active, bool queuedFollowUpPreserved, int sequence, float duration, float resumeGraceDuration,
        float presentationAge) => false;

    public static void PresentLocalFinalExecution(Vector3 point)
    {
    }

    public static void PresentLocalFinalExecutionTimeout(Vector3 point)
    {
    }
}
