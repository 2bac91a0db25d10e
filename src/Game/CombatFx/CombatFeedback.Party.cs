/*
 * Accepts party commands, defeat phases and recovery stages without any effect, so callers need no
 * check of their own.
 */
namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatFeedback
{
    public static void PlayPartyCommand(NetworkPartyCommandKind kind, HeroRoleId role, Vector3 position) { }
    public static void PresentPartyDefeatState(NetworkPartyDefeatPhase phase) { }
    public static void PresentHostRecoveryTransition(HostRecoveryTransitionStage stage, Vector3 position) { }
}
