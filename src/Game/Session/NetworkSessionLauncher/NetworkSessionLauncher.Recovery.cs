namespace Pellwicks.Tovrin.Session;

// Finding the host again, or going on under a new one.
public sealed partial class NetworkSessionLauncher
{
    public bool IsReconnecting => ReconnectAttempt > 0;

    /// <summary>A first join that nobody answers is repeated too, but has no party to get back to.</summary>
    public bool IsReconnectingToParty => IsReconnecting && Game.NetworkReplicaActive;

    /// <summary>Counts from 1; 0 while no automatic reconnect runs.</summary>
    public int ReconnectAttempt => recovery.Attempt;

    /// <summary>Seconds until the next attempt.</summary>
    public float ReconnectRemaining => recovery.SecondsToAttempt;

    public HostRecoveryTransitionStage RecoveryTransitionStage => Transition.Stage;

    /// <summary>Rises with every stage.</summary>
    public int RecoveryTransitionSequence => Transition.Sequence;

    public bool IsRecoveryTransitionVisible => Transition.Stage != HostRecoveryTransitionStage.None;

    /// <summary>Nobody plays while the party looks for its host.</summary>
    public bool IsRecoveryInputLocked => Transition.IsInputLocked;

    public float RecoveryTransitionProgress => Transition.Progress;
    public string RecoveryTransitionTitle => Transition.Title;

    /// <summary>The room in which the run will go on.</summary>
    public string RecoveryTransitionDetail => Transition.Detail;

    /// <summary>The party knows its next host, in case that this one drops out.</summary>
    public bool HasHostRecoveryStandby => Migration.HasStandby;

    /// <summary>The host has announced that it leaves.</summary>
    public bool HasHostMigrationPlan => Migration.IsAnnounced;

    public bool WillTransferHostOnLeave => IsHost && !UsesPrivateRelay && ConnectedPlayers > 1;
    public bool CanTransferHost => WillTransferHostOnLeave && Transfer.CanBegin;
    public bool IsHostTransferPreparing => Transfer.IsRunning && !HasHostMigrationPlan;
    public bool HostTransferRetryAvailable => Transfer.IsRetryAvailable;

    public bool BeginHostTransfer() => WillTransferHostOnLeave && Transfer.Begin();

    public void CancelHostTransfer() => Transfer.Cancel();

    /// <inheritdoc cref="ConnectionRecovery.IsInAnotherParty"/>
    internal bool IsInAnotherParty => recovery.IsInAnotherParty;
}
