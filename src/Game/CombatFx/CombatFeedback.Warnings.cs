/*
 * Translates an enemy action into a warning's cue, rank and text, and lets listeners subscribe to
 * warnings. The three translations are separate switches that need no component in the scene. Each
 * has a fallback arm, so a new action compiles without being listed and is then treated like a
 * plain melee attack; check all three when adding one.
 */
namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatFeedback
{
    public static event Action<EnemyWarningAudioEvent>? EnemyWarningRaised
    {
        // Handlers are kept in the shared state and not in the component, so they can be added
        // before one exists and outlive it. A listener has to remove itself, or it stays
        // referenced.
        add => State.Value.WarningRaised += value;
        remove => State.Value.WarningRaised -= value;
    }

    public static void PlayEnemyWarning(NetworkEnemyAction action, Vector3 position, bool specialistPhaseTwo,
        EnemyAgent? source) { }

    public static bool PlayBossRuneAdaptOffscreen(NetworkEnemyAction action, Vector3 position, int sequence) => false;

    /// <summary>
    /// Melee has no arm of its own and reaches the fallback.
    /// </summary>
    public static CombatCue WarningCue(NetworkEnemyAction action) => action switch
    {
        NetworkEnemyAction.Rune => CombatCue.EnemyRuneCast,
        NetworkEnemyAction.Charge => CombatCue.EnemyChargeWindup,
        NetworkEnemyAction.CorruptPool or NetworkEnemyAction.VaultSlam => CombatCue.EnemyAreaWindup,
        NetworkEnemyAction.ChampionCross => CombatCue.EnemyCrossWindup,
        NetworkEnemyAction.BossPulse or NetworkEnemyAction.BossRetaliation => CombatCue.BossPulseWindup,
        NetworkEnemyAction.BossFissure => CombatCue.BossFissureWindup,
        NetworkEnemyAction.BossSummon => CombatCue.BossSummonWindup,
        NetworkEnemyAction.BossPrismSweep => CombatCue.BossPrismSweepWindup,
        NetworkEnemyAction.BossPrismCage => CombatCue.BossPrismCageWindup,
        _ => CombatCue.EnemyMeleeWindup,
    };

    /// <summary>
    /// Ranks run from 1 to 5 and do not follow the cues: CorruptPool and ChampionCross both rank 4
    /// but sound different.
    /// </summary>
    public static int WarningPriority(NetworkEnemyAction action) => action switch
    {
        NetworkEnemyAction.Rune => 2,
        NetworkEnemyAction.Charge => 3,
        NetworkEnemyAction.CorruptPool or NetworkEnemyAction.VaultSlam or NetworkEnemyAction.ChampionCross
            or NetworkEnemyAction.BossSummon => 4,
        NetworkEnemyAction.BossPulse or NetworkEnemyAction.BossFissure or NetworkEnemyAction.BossRetaliation
            or NetworkEnemyAction.BossPrismSweep or NetworkEnemyAction.BossPrismCage => 5,
        _ => 1,
    };

    /// <summary>
    /// The second arm is a range over the numeric order of NetworkEnemyAction, so moving a member
    /// across either end changes where its text comes from.
    /// </summary>
    public static string WarningLabel(NetworkEnemyAction action) => action switch
    {
        NetworkEnemyAction.Melee or NetworkEnemyAction.Rune or NetworkEnemyAction.Charge
            => CombatHudText.CommonAttackWarning(action),
        >= NetworkEnemyAction.CorruptPool and <= NetworkEnemyAction.BossPrismCage => CombatHudText.AttackWarning(action, false),
        _ => "MELEE IMPACT // STEP OUT",
    };
}
