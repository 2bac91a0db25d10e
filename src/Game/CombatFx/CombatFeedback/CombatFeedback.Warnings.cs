namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatFeedback
{
    private sealed partial class Shared
    {
        public Action<EnemyWarningAudioEvent>? WarningRaised;
        public int WarningSequence;
        public int LastRuneAdapt;
    }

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
        var attack = EnemyAttackCatalog.Get(action);
        PlayAt(attack.Cue, position);
        if (action is NetworkEnemyAction.BossPrismCage or NetworkEnemyAction.BossPrismSweep)
            Pulse(action == NetworkEnemyAction.BossPrismCage ? CombatHaptic.Heavy : CombatHaptic.Medium);

        var shared = State.Value;
        shared.WarningRaised?.Invoke(new(action, position, CombatHudText.AttackWarning(action, specialistPhaseTwo),
            attack.SoundPriority, ++shared.WarningSequence, source));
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
        var cue = EnemyAttackCatalog.Get(action).Cue;
        if (sequence <= shared.LastRuneAdapt || TryGetInstance() is not { } service || !service.CanPlay(cue)
            || !service.PlayOnVoice(cue, position, BossBlend, BossNear, BossFar))
            return false;
        shared.LastRuneAdapt = sequence;
        return true;
    }
}
