namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatFeedback
{
    private sealed partial class Shared
    {
        public Action<EnemyWarningAudioEvent>? WarningRaised;
        public int WarningSequence;
        public int LastRuneAdapt;
    }

    // Built once: a fight warns all the time.
    private static readonly string[] WarningTexts =
    [
        .. Enum.GetValues<NetworkEnemyAction>().SelectMany(action => new[] { WarningText(action, false), WarningText(action, true) }),
    ];

    /// <summary>Tells of every warning, heard or not.</summary>
    public static event Action<EnemyWarningAudioEvent>? EnemyWarningRaised
    {
        add => State.Value.WarningRaised += value;
        remove => State.Value.WarningRaised -= value;
    }

    public static void PlayEnemyWarning(NetworkEnemyAction action, Vector3 position, bool specialistPhaseTwo,
        EnemyAgent? source)
    {
        if (action == NetworkEnemyAction.None)
            return;
        PlayAt(WarningCue(action), position);
        if (action is NetworkEnemyAction.BossPrismCage or NetworkEnemyAction.BossPrismSweep)
            Pulse(action == NetworkEnemyAction.BossPrismCage ? CombatHaptic.Heavy : CombatHaptic.Medium);

        var shared = State.Value;
        shared.WarningRaised?.Invoke(new(action, position, WarningTexts[(int)action * 2 + (specialistPhaseTwo ? 1 : 0)],
            WarningPriority(action), ++shared.WarningSequence, source));
    }

    /// <summary>A boss appears. Whatever it announces is numbered from 1 again.</summary>
    public static void PlayBossArrival()
    {
        State.Value.LastRuneAdapt = 0;
        Play(CombatCue.BossArrival, haptic: true);
    }

    /// <summary>Tells by ear with which attack a boss answers, while it is out of the picture. Each announcement sounds once.</summary>
    /// <param name="sequence">The number of the announcement, from 1.</param>
    public static bool PlayBossRuneAdaptOffscreen(NetworkEnemyAction action, Vector3 position, int sequence)
    {
        var shared = State.Value;
        var cue = WarningCue(action);
        if (sequence <= shared.LastRuneAdapt || TryGetInstance() is not { } service || !service.CanPlay(cue)
            || !service.PlayOnVoice(cue, position, BossBlend, BossNear, BossFar))
            return false;
        shared.LastRuneAdapt = sequence;
        return true;
    }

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

    /// <summary>1 to 5, the last the most urgent.</summary>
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

    public static string WarningLabel(NetworkEnemyAction action) => action switch
    {
        NetworkEnemyAction.Melee or NetworkEnemyAction.Rune or NetworkEnemyAction.Charge
            => CombatHudText.CommonAttackWarning(action).ToString(),
        >= NetworkEnemyAction.CorruptPool and <= NetworkEnemyAction.BossPrismCage => CombatHudText.AttackWarning(action, false).ToString(),
        _ => "MELEE IMPACT // STEP OUT",
    };

    private static string WarningText(NetworkEnemyAction action, bool phaseTwo)
        => CombatHudText.AttackName(action, phaseTwo) != "" ? CombatHudText.AttackWarning(action, phaseTwo).ToString() : WarningLabel(action);
}
