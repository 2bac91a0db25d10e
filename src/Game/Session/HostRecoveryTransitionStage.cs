namespace Pellwicks.Tovrin.Session;

/// <summary>How far a party has come in finding a new host.</summary>
public enum HostRecoveryTransitionStage : byte
{
    None, Synchronizing, WaitingForHost, BecomingHost, Reconnecting, Restoring, Complete, Failed,
}

/// <summary>What a member of the last run does about the next one.</summary>
public enum RematchParticipantState : byte { Left, NotReady, Ready, Reconnect, Missing, LateReturn }

public enum LobbyBrowserFilterMode : byte { CompatibleOpen, Friends, Ascendant, AllCompatible }
