/*
 * Turns party commands, the party's defeat phases and the stages of a host recovery into cues and
 * pulses. Each method returns at once on None, chooses with switches and hands the result to Play
 * or PlayAt and to Pulse. The last arm of each switch takes whatever is not named above it, so a
 * new enum value lands there without any error until it gets an arm of its own.
 */
namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatFeedback
{
    /// <summary>A call to the party, in the voice of the hero who gives it.</summary>
    public static void PlayPartyCommand(NetworkPartyCommandKind kind, HeroRoleId role, Vector3 position)
    {
        if (kind == NetworkPartyCommandKind.None)
            return;
        PlayAt(kind switch
        {
            NetworkPartyCommandKind.Focus => CombatCue.PartyFocus,
            NetworkPartyCommandKind.Rally => CombatCue.PartyRally,
            _ => CombatCue.PartyEvade,
        }, position);
        PlayRoleAttackAccent(role, position);
        // The role decides first: Ridu is felt as Light and Zidu as Heavy, whatever the command.
        // For another role the command counts, so Nox calling Evade gives Critical and calling
        // Focus gives Medium.
        Pulse(role switch
        {
            HeroRoleId.Ridu => CombatHaptic.Light,
            HeroRoleId.Zidu => CombatHaptic.Heavy,
            _ => kind == NetworkPartyCommandKind.Evade ? CombatHaptic.Critical : CombatHaptic.Medium,
        });
    }

    /// <summary>The whole party lies on the ground, is saved, or is lost.</summary>
    public static void PresentPartyDefeatState(NetworkPartyDefeatPhase phase)
    {
        if (phase == NetworkPartyDefeatPhase.None)
            return;
        var (cue, haptic) = phase switch
        {
            NetworkPartyDefeatPhase.Waiting => (CombatCue.PartyRescueWaiting, CombatHaptic.Medium),
            NetworkPartyDefeatPhase.Recovered => (CombatCue.PartyRescueReturned, CombatHaptic.Critical),
            _ => (CombatCue.PartyRescueExpired, CombatHaptic.Damage),
        };
        // The haptic flag of Play stays off, because it would give Medium for each phase and no
        // pulse at all when the cue cannot play.
        Play(cue);
        Pulse(haptic);
    }

    public static void PresentHostRecoveryTransition(HostRecoveryTransitionStage stage, Vector3 position)
    {
        if (stage == HostRecoveryTransitionStage.None)
            return;
        var (cue, haptic) = stage switch
        {
            HostRecoveryTransitionStage.Synchronizing => (CombatCue.RecoveryInterrupted, CombatHaptic.Damage),
            HostRecoveryTransitionStage.WaitingForHost or HostRecoveryTransitionStage.BecomingHost
                => (CombatCue.RecoveryHostElection, CombatHaptic.Medium),
            HostRecoveryTransitionStage.Reconnecting => (CombatCue.RecoveryPartyReconnect, CombatHaptic.Light),
            HostRecoveryTransitionStage.Restoring => (CombatCue.RecoveryRestore, CombatHaptic.Light),
            HostRecoveryTransitionStage.Complete => (CombatCue.RecoveryComplete, CombatHaptic.Critical),
            _ => (CombatCue.RecoveryFailed, CombatHaptic.Heavy),
        };
        PlayAt(cue, position);
        Pulse(haptic);
    }
}
