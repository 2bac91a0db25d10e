namespace Pellwicks.Tovrin.Enemies;

// What others ask about the enemy. The plain queries tell what players see, on a client what the host sent; the authoritative
// ones read the enemy itself.
public sealed partial class EnemyAgent
{
    /// <summary>A client shows what the host decides about this enemy.</summary>
    public bool UsesReplicatedAction => Twin is { IsSpawned: true, IsServer: false };

    public float HealthFraction => Replica?.ReplicatedHealthFraction ?? AuthoritativeHealthFraction;
    public float PoiseFraction => Replica?.ReplicatedPoiseFraction ?? AuthoritativePoiseFraction;
    public float ShieldFraction => Replica?.ReplicatedShieldFraction ?? AuthoritativeShieldFraction;

    /// <summary>Health and shield as one bar.</summary>
    public float CombatDurabilityFraction
        => Replica is { } twin ? Maths.Clamp01(twin.ReplicatedHealthFraction + 0.35f * twin.ReplicatedShieldFraction)
            : maxHealth + eliteShieldMax > 0f ? (health + eliteShield) / (maxHealth + eliteShieldMax)
            : 1f;

    /// <summary>From 1 to 3. Room specialists have two.</summary>
    public int BossPhase => Replica?.ReplicatedBossPhase ?? AuthoritativeBossPhase;

    public bool SpecialistPhaseTwo => IsRoomSpecialist && BossPhase > 1;
    public Color BossPhaseColor => PhaseColors.Primary;
    public Color BossPhaseSecondaryColor => PhaseColors.Secondary;

    public bool IsRiftMarked => Replica?.ReplicatedRiftMarked ?? AuthoritativeRiftMarked;
    public float RiftMarkRemaining => MathF.Max(riftMarkRemaining, 0f);
    public bool HasRiftMarkVisual => riftMarkVisual is { IsDestroyed: false, Active: true };
    public bool IsWeakPointExposed => Replica?.ReplicatedWeakPointActive ?? AuthoritativeWeakPointActive;
    public float WeakPointRemaining => Replica?.ReplicatedWeakPointRemaining ?? MathF.Max(weakPointRemaining, 0f);
    public float WeakPointFraction => Replica?.ReplicatedWeakPointFraction
        ?? (weakPointDuration > 0f ? Maths.Clamp01(weakPointRemaining / weakPointDuration) : 0f);

    public bool IsFinalExecutionActive => Replica?.ReplicatedFinalExecutionActive ?? finalExecutionActive;
    public float FinalExecutionRemaining => Replica?.ReplicatedFinalExecutionRemaining ?? MathF.Max(finalExecutionRemaining, 0f);

    /// <summary>The attack that the enemy warns of now.</summary>
    public NetworkEnemyAction CurrentWarningAction
        => Replica?.ActiveAction ?? (bossAction != NetworkEnemyAction.None ? bossAction : pendingAttack);

    public NetworkEnemyAction ActiveWarningAction => CurrentWarningAction;
    public bool IsTelegraphingAttack => CurrentWarningAction != NetworkEnemyAction.None;
    public bool IsTelegraphingSpecial => IsSpecialAttack(CurrentWarningAction);

    /// <summary>How much of the warning is over, from 0 to 1.</summary>
    public float AttackTelegraphProgress => Replica?.ActionProgress
        ?? (bossAction != NetworkEnemyAction.None ? BossActionProgress
            : attackWindupDuration > 0f ? 1f - attackWindup / attackWindupDuration
            : 0f);

    public float AttackTelegraphRemaining => Replica is { } twin
        ? EnemyAttackTiming.Windup(twin.ActiveAction, IsBoss) * (1f - twin.ActionProgress)
        : MathF.Max(bossAction != NetworkEnemyAction.None ? bossActionWindup : attackWindup, 0f);

    /// <summary>Changes with every new warning.</summary>
    public int CurrentWarningPresentationRevision => Replica?.ActiveActionSequence ?? bossNavigationActionRevision;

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

    public Vector3 CurrentPrismCenter => Replica?.ActiveActionOrigin ?? Position;

    /// <summary>Over the ground, one long.</summary>
    public Vector3 CurrentPrismDirection
    {
        get
        {
            var direction = (Replica?.ActiveActionDirection ?? bossPrismDirection).Flat();
            return direction.LengthSquared() > 0.01f ? Vector3.Normalize(direction) : Forward;
        }
    }

    public bool AuthoritativeCombatStateInitialized => maxHealth > 0f && maxPoise > 0f;
    public float AuthoritativeHealthFraction => maxHealth > 0f ? health / maxHealth : 1f;
    public float AuthoritativePoiseFraction => maxPoise > 0f ? poise / maxPoise : 1f;
    public float AuthoritativeShieldFraction => eliteShieldMax > 0f ? eliteShield / eliteShieldMax : 0f;
    public int AuthoritativeBossPhase { get; private set; } = 1;
    public bool AuthoritativeRiftMarked => riftMarkRemaining > 0f;

    /// <summary>Rises with every change of the rift mark.</summary>
    public int AuthoritativeRiftMarkRevision => riftMarkRevision;

    public bool AuthoritativeWeakPointActive => IsBoss && weakPointRemaining > 0f;
    public bool AuthoritativeFinalExecutionActive => finalExecutionActive;

    // What a new host needs to go on with the boss where the old one stopped.
    public NetworkEnemyAction AuthoritativeBossMigrationAction => bossAction;
    public Vector3 AuthoritativeBossMigrationDirection
        => bossPrismDirection.LengthSquared() > 0.01f ? Vector3.Normalize(bossPrismDirection) : Forward;
    public float AuthoritativeBossActionRemaining => MathF.Max(bossActionWindup, 0f);
    public float AuthoritativeBossActionDuration => MathF.Max(bossActionDuration, 0f);
    public float AuthoritativeBossResidualHazardRemaining => MathF.Max(bossResidualHazardRemaining, 0f);
    public int AuthoritativeBossPatternStep => bossPatternStep;
    public float AuthoritativeBossPatternCooldownRemaining => MathF.Max(patternCooldown, 0f);
    public NetworkEnemyAction AuthoritativeQueuedBossRuneFollowUp => queuedBossRuneFollowUp;
    public int AuthoritativeQueuedBossRuneFollowUpVolleySequence => queuedBossRuneFollowUpVolleySequence;
    public bool AuthoritativeTrinityRetaliationPending => trinityRetaliationPending;
    public float AuthoritativeBossRecoveryResumeGraceRemaining => MathF.Max(bossRecoveryResumeGraceRemaining, 0f);
    public bool AuthoritativeBossRecoveryPacingActive => partyRecoveryPresentationActive;
    public NetworkEnemyAction AuthoritativeLastResolvedBossAction => lastResolvedBossAction;
    public float AuthoritativeLastResolvedBossActionAge => SinceLastBossAction;

    /// <summary>The twin, where it knows more than the enemy itself.</summary>
    private NetworkEnemyAgent? Replica => UsesReplicatedAction ? networkEnemy : null;

    private (Color Primary, Color Secondary) PhaseColors => BossPhase switch
    {
        _ when Archetype != EnemyArchetype.RiftWarden
            => (BossPhasePresentation.Primary(BossPhase), BossPhasePresentation.Secondary(BossPhase)),
        1 => (new(0.12f, 0.72f, 1f), new(0.52f, 0.92f, 1f)),
        2 => (new(0.28f, 0.48f, 1f), new(0.28f, 1f, 0.86f)),
        _ => (new(0.58f, 0.32f, 1f), new(0.9f, 0.48f, 1f)),
    };
}
