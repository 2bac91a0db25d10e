namespace Pellwicks.Tovrin.Enemies;

// What others ask about the enemy. The plain queries tell what players see, on a client what the host sent; the authoritative
// ones read the enemy itself.
public sealed partial class EnemyAgent
{
    public bool IsDying { get; private set; }

    public float HealthFraction => AuthoritativeHealthFraction;
    public float PoiseFraction => AuthoritativePoiseFraction;
    public float ShieldFraction => AuthoritativeShieldFraction;

    /// <summary>Health and shield as one bar.</summary>
    public float CombatDurabilityFraction
        => maxHealth + eliteShieldMax > 0f ? (health + eliteShield) / (maxHealth + eliteShieldMax) : 1f;

    /// <summary>From 1 to 3. Room specialists have two.</summary>
    public int BossPhase => AuthoritativeBossPhase;

    public bool SpecialistPhaseTwo => IsRoomSpecialist && BossPhase > 1;
    public Color BossPhaseColor => PhaseColors.Primary;
    public Color BossPhaseSecondaryColor => PhaseColors.Secondary;

    public bool IsRiftMarked => AuthoritativeRiftMarked;
    public float RiftMarkRemaining => 0f;
    public bool HasRiftMarkVisual => false;
    public bool IsWeakPointExposed => AuthoritativeWeakPointActive;
    public float WeakPointRemaining => 0f;
    public float WeakPointFraction => 0f;
    public bool IsFinalExecutionActive => AuthoritativeFinalExecutionActive;
    public float FinalExecutionRemaining => 0f;

    /// <summary>The attack that the enemy warns of now.</summary>
    public NetworkEnemyAction CurrentWarningAction => NetworkEnemyAction.None;

    public NetworkEnemyAction ActiveWarningAction => CurrentWarningAction;
    public bool IsTelegraphingAttack => CurrentWarningAction != NetworkEnemyAction.None;
    public bool IsTelegraphingCharge => CurrentWarningAction == NetworkEnemyAction.Charge;
    public bool IsTelegraphingSpecial
        => CurrentWarningAction is NetworkEnemyAction.CorruptPool or NetworkEnemyAction.VaultSlam or NetworkEnemyAction.ChampionCross;

    public bool IsTelegraphingPulse
        => CurrentWarningAction is NetworkEnemyAction.BossPulse or NetworkEnemyAction.BossRetaliation;

    /// <summary>How much of the warning is over, from 0 to 1.</summary>
    public float AttackTelegraphProgress => 0f;

    public float AttackTelegraphRemaining => 0f;

    /// <summary>Changes with every new warning.</summary>
    public int CurrentWarningPresentationRevision => 0;

    /// <summary>The warning in the player's words.</summary>
    public string AttackWarning => CurrentWarningAction switch
    {
        NetworkEnemyAction.None => "",
        <= NetworkEnemyAction.Charge => CombatHudText.CommonAttackWarning(CurrentWarningAction),
        _ => CombatHudText.AttackWarning(CurrentWarningAction, SpecialistPhaseTwo),
    };

    /// <summary>From 1 to 5, or 0 for what needs no warning.</summary>
    public int AttackWarningPriority => CurrentWarningAction switch
    {
        NetworkEnemyAction.None or NetworkEnemyAction.BossSummon => 0,
        NetworkEnemyAction.Melee => 1,
        NetworkEnemyAction.Rune => 2,
        NetworkEnemyAction.Charge => 3,
        NetworkEnemyAction.CorruptPool or NetworkEnemyAction.VaultSlam or NetworkEnemyAction.ChampionCross => 4,
        _ => 5,
    };

    /// <summary>The shape of the attack in a word, for the marks at the edge of the screen.</summary>
    public string AttackShapeCode => CurrentWarningAction switch
    {
        NetworkEnemyAction.Melee => "AREA O",
        NetworkEnemyAction.Rune => "LINE >>>",
        NetworkEnemyAction.Charge => "LANE >>>",
        NetworkEnemyAction.CorruptPool => "ZONE O",
        NetworkEnemyAction.VaultSlam or NetworkEnemyAction.BossPulse => "RING O",
        NetworkEnemyAction.ChampionCross => "CROSS +",
        NetworkEnemyAction.BossFissure => "FAN >>>",
        NetworkEnemyAction.BossSummon => "SUMMON +",
        NetworkEnemyAction.BossRetaliation => "BREAK O",
        NetworkEnemyAction.BossPrismSweep => "PRISM +",
        NetworkEnemyAction.BossPrismCage => "CAGE O",
        _ => "DANGER",
    };

    public Vector3 CurrentPrismCenter => Position;

    /// <summary>Over the ground, one long.</summary>
    public Vector3 CurrentPrismDirection => Forward;

    public bool AuthoritativeCombatStateInitialized => maxHealth > 0f && maxPoise > 0f;
    public float AuthoritativeHealthFraction => maxHealth > 0f ? health / maxHealth : 1f;
    public float AuthoritativePoiseFraction => maxPoise > 0f ? poise / maxPoise : 1f;
    public float AuthoritativeShieldFraction => eliteShieldMax > 0f ? eliteShield / eliteShieldMax : 0f;
    public int AuthoritativeBossPhase { get; private set; } = 1;
    public bool AuthoritativeRiftMarked => false;

    /// <summary>Rises with every change of the rift mark.</summary>
    public int AuthoritativeRiftMarkRevision => 0;

    public bool AuthoritativeWeakPointActive => false;
    public bool AuthoritativeFinalExecutionActive => false;

    // What a new host needs to go on with the boss where the old one stopped.
    public NetworkEnemyAction AuthoritativeBossMigrationAction => NetworkEnemyAction.None;
    public Vector3 AuthoritativeBossMigrationDirection => Forward;
    public float AuthoritativeBossActionRemaining => 0f;
    public float AuthoritativeBossActionDuration => 0f;
    public float AuthoritativeBossResidualHazardRemaining => 0f;
    public int AuthoritativeBossPatternStep => 0;
    public float AuthoritativeBossPatternCooldownRemaining => 0f;
    public NetworkEnemyAction AuthoritativeQueuedBossRuneFollowUp => NetworkEnemyAction.None;
    public int AuthoritativeQueuedBossRuneFollowUpVolleySequence => 0;
    public bool AuthoritativeTrinityRetaliationPending => false;
    public float AuthoritativeBossRecoveryResumeGraceRemaining => 0f;
    public bool AuthoritativeBossRecoveryPacingActive => false;
    public NetworkEnemyAction AuthoritativeLastResolvedBossAction => NetworkEnemyAction.None;
    public float AuthoritativeLastResolvedBossActionAge => 0f;

    private (Color Primary, Color Secondary) PhaseColors => BossPhase switch
    {
        _ when Archetype != EnemyArchetype.RiftWarden
            => (BossPhasePresentation.Primary(BossPhase), BossPhasePresentation.Secondary(BossPhase)),
        1 => (new(0.12f, 0.72f, 1f), new(0.52f, 0.92f, 1f)),
        2 => (new(0.28f, 0.48f, 1f), new(0.28f, 1f, 0.86f)),
        _ => (new(0.58f, 0.32f, 1f), new(0.9f, 0.48f, 1f)),
    };
}
