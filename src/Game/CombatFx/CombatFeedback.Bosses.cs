/*
 * Answers boss feedback requests without playing, drawing or remembering anything. The properties
 * return constants, and the methods either have empty bodies or return false. Since both sequences
 * stay at 0, a display that waits for growth finds nothing new and has no reason to read the
 * labels, roles or ages beside them.
 */
namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatFeedback
{
    // What just happened to the local hero. The displays show a new one when its sequence has grown.
    public static int LocalBossRuneResultSequence => 0;
    /// <summary>
    /// Counts separately from the rune results, so a display has to remember the last number it saw
    /// of each.
    /// </summary>
    public static int LocalBossTargetHandoffSequence => 0;
    public static string LastLocalBossRuneResultLabel => "";
    public static string LastLocalBossRuneResultTitle => "";
    public static string LastLocalBossTargetHandoffLabel => "";
    /// <summary>
    /// The default is the role with value 0, not a sign for "nobody"; only the sequence tells
    /// whether there is a result to show.
    /// </summary>
    public static HeroRoleId LastLocalBossRuneRole => default;
    public static HeroRoleId LastLocalBossTargetHandoffRole => default;
    public static bool LastLocalBossRuneResultIntercepted => false;
    public static bool LastLocalBossTargetHandoffAcquired => false;
    public static CombatHaptic LastLocalBossRuneResultHaptic => default;
    public static float LastLocalBossRuneResultPresentationAge => 0f;
    public static float LastBossRuneBossReactionPlaybackOffset => 0f;

    public static void PlayPrismResolution(NetworkEnemyAction action, Vector3 position) { }
    public static void PlayPrismSweepSafeArrival(Vector3 position) { }
    public static void PlayPrismSweepSafetyLost(Vector3 position) { }
    /// <summary>
    /// False tells the caller that nothing was presented, whatever the age.
    /// </summary>
    public static bool PlayBossRecoveryPacing(Vector3 position, float presentationAge) => false;
    public static bool PlayBossRecoveryResume(Vector3 position, float presentationAge) => false;
    public static void PlayBossWeakPointOpen(EnemyArchetype archetype, Vector3 position) { }
    public static void PlayBossWeakPointHit(EnemyArchetype archetype, Vector3 position) { }
    public static void PlayBossPoisePresentation(EnemyArchetype archetype, bool broken, Vector3 position) { }
    public static void PlayLocalBossTargetLock() { }

    /// <summary>
    /// Neither the role nor the sequence is kept, so LocalBossTargetHandoffSequence does not follow
    /// the number passed in.
    /// </summary>
    public static bool PlayLocalBossTargetHandoff(bool acquired, HeroRoleId role, Vector3 position, int sequence)
        => false;

    public static bool PlayLocalBossRuneResult(HeroRoleId targetRole, HeroRoleId? resolvedRole, bool hit, bool dodged,
        bool intercepted, Vector3 point, float presentationAge) => false;

    public static bool PlayLocalBossRuneResultAudio(CombatCue cue, float presentationAge) => false;

    public static bool PlayBossRuneBossReaction(BossRuneBossReaction reaction, Vector3 position,
        float presentationAge) => false;

    public static bool PlayBossRuneContact(BossRuneCharacterReaction reaction, HeroRoleId role, Vector3 position,
        float presentationAge) => false;

    public static void PlayTrinityClear() { }
    public static void PlayTrinityBreak() { }
    public static void PresentTrinityRetaliationDodge(HeroRoleId role, Vector3 position, bool local) { }
}
