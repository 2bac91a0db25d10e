namespace Pellwicks.Tovrin.Session;

/// <summary>How far a party has come in finding a new host.</summary>
public enum HostRecoveryTransitionStage : byte
{
    None, Synchronizing, WaitingForHost, BecomingHost, Reconnecting, Restoring, Complete, Failed,
}

// Going on under a new host.
public sealed partial class NetworkSessionLauncher
{
    public HostRecoveryTransitionStage RecoveryTransitionStage { get; private set; }

    /// <summary>Rises with every stage.</summary>
    public int RecoveryTransitionSequence { get; private set; }

    public bool IsRecoveryTransitionVisible => RecoveryTransitionStage != HostRecoveryTransitionStage.None;

    /// <summary>Nobody plays while the party looks for its host.</summary>
    public bool IsRecoveryInputLocked
        => RecoveryTransitionStage is >= HostRecoveryTransitionStage.Synchronizing and <= HostRecoveryTransitionStage.Restoring;

    public float RecoveryTransitionProgress => RecoveryTransitionStage switch
    {
        HostRecoveryTransitionStage.Synchronizing => 0.14f,
        HostRecoveryTransitionStage.WaitingForHost => 0.3f,
        HostRecoveryTransitionStage.BecomingHost => 0.48f,
        HostRecoveryTransitionStage.Reconnecting => 0.65f,
        HostRecoveryTransitionStage.Restoring => 0.84f,
        HostRecoveryTransitionStage.Complete or HostRecoveryTransitionStage.Failed => 1f,
        _ => 0f,
    };

    public string RecoveryTransitionTitle => RecoveryTransitionStage switch
    {
        HostRecoveryTransitionStage.Synchronizing => "파티 연결을 복구합니다",
        HostRecoveryTransitionStage.WaitingForHost => "새 방장을 기다립니다",
        HostRecoveryTransitionStage.BecomingHost => "새 방장으로 전환합니다",
        HostRecoveryTransitionStage.Reconnecting => "파티에 다시 연결합니다",
        HostRecoveryTransitionStage.Restoring => "원정 진행을 복원합니다",
        HostRecoveryTransitionStage.Complete => "파티 연결이 복구되었습니다",
        HostRecoveryTransitionStage.Failed => "연결을 복구하지 못했습니다",
        _ => "",
    };

    /// <summary>The room in which the run will go on.</summary>
    public string RecoveryTransitionDetail => "";

    /// <summary>The party knows its next host.</summary>
    public bool HasHostMigrationPlan => false;

    public bool WillTransferHostOnLeave => false;
    public bool CanTransferHost => false;
    public bool IsHostTransferPreparing => false;
    public bool HostTransferRetryAvailable => false;

    public bool BeginHostTransfer() => false;

    public void CancelHostTransfer()
    {
    }
}
