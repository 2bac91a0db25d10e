namespace Pellwicks.Tovrin.Enemies;

// What others ask about the enemy. The plain queries tell what players see, on a client what the host sent; the authoritative
// ones read the enemy itself.
public sealed partial class EnemyAgent
{
    private const float ReplicaShieldShare = 0.35f; // a client does not know the size of a shield

    /// <summary>A client shows what the host decides about this enemy.</summary>
    public bool UsesReplicatedAction => Replica != null;

    public float HealthFraction => Replica?.ReplicatedHealthFraction ?? AuthoritativeHealthFraction;
    public float PoiseFraction => Replica?.ReplicatedPoiseFraction ?? AuthoritativePoiseFraction;
    public float ShieldFraction => Replica?.ReplicatedShieldFraction ?? AuthoritativeShieldFraction;

    /// <summary>Health and shield as one bar.</summary>
    public float CombatDurabilityFraction => Replica is { } twin
        ? Maths.Clamp01(twin.ReplicatedHealthFraction + ReplicaShieldShare * twin.ReplicatedShieldFraction)
        : Health.DurabilityFraction;

    /// <summary>From 1 to 3. Room specialists have two.</summary>
    public int BossPhase => Replica?.ReplicatedBossPhase ?? AuthoritativeBossPhase;

    public bool SpecialistPhaseTwo => IsRoomSpecialist && BossPhase > 1;
    public Color BossPhaseColor => PhaseColors.Primary;
    public Color BossPhaseSecondaryColor => PhaseColors.Secondary;

    public bool IsRiftMarked => RiftMarkRemaining > 0f;
    public float RiftMarkRemaining => Replica?.ReplicatedRiftMarkRemaining ?? riftMark.Remaining;
    public bool HasRiftMarkVisual => riftMark.HasGlyph;
    public bool IsWeakPointExposed => WeakPointRemaining > 0f;
    public float WeakPointRemaining => Replica?.Boss.ReplicatedWeakPointRemaining ?? Boss?.WeakPoint.Remaining ?? 0f;
    public float WeakPointFraction => Replica?.Boss.ReplicatedWeakPointFraction ?? Boss?.WeakPoint.Fraction ?? 0f;
    public bool IsFinalExecutionActive => FinalExecutionRemaining > 0f;
    public float FinalExecutionRemaining => Replica?.Boss.ReplicatedFinalExecutionRemaining ?? Boss?.FinalExecution.Remaining ?? 0f;

    /// <summary>The attack that the enemy warns of now.</summary>
    public NetworkEnemyAction CurrentWarningAction => Windup.Attack.Kind;

    public bool IsTelegraphingAttack => CurrentWarningAction != NetworkEnemyAction.None;
    public bool IsTelegraphingSpecial => IsTelegraphingAttack && CurrentWarningAction == Kind.SpecialAttack;

    /// <summary>How much of the warning is over, from 0 to 1.</summary>
    public float AttackTelegraphProgress => Windup.Progress;

    public float AttackTelegraphRemaining => Windup.Remaining;

    /// <summary>Changes with every new warning.</summary>
    public int CurrentWarningPresentationRevision => Windup.Revision;

    /// <summary>The warning in the player's words.</summary>
    public string AttackWarning
        => IsTelegraphingAttack ? CombatHudText.AttackWarning(CurrentWarningAction, SpecialistPhaseTwo) : "";

    /// <summary>From 1 to 5, or 0 for what needs no warning.</summary>
    public int AttackWarningPriority => EnemyAttackCatalog.Get(CurrentWarningAction).SignPriority;

    /// <summary>The shape of the attack in a word, for the marks at the edge of the screen.</summary>
    public string AttackShapeCode => EnemyAttackCatalog.Get(CurrentWarningAction).ShapeCode;

    public Vector3 CurrentPrismCenter => Windup.Attack.Origin;

    /// <summary>Over the ground, one long.</summary>
    public Vector3 CurrentPrismDirection => Windup.Attack.Direction.FlatDirection(Forward);

    public float AuthoritativeHealthFraction => Health.Fraction;
    public float AuthoritativePoiseFraction => poise?.Fraction ?? 1f;
    public float AuthoritativeShieldFraction => Health.ShieldFraction;
    public int AuthoritativeBossPhase { get; internal set; } = 1;
    public int AuthoritativeRiftMarkRevision => riftMark.Revision;

    /// <summary>Seconds until the attack lands that the enemy warns of now, with those for which its windup stands still.</summary>
    internal float AuthoritativeSecondsToLanding
        => AttackTelegraphRemaining + MathF.Max(SpawnDelay, 0f) + MathF.Max(stunRemaining, 0f) + (Boss?.BlowDelay ?? 0f);

    /// <summary>The twin on a guest's machine, where it knows more than the enemy itself.</summary>
    private NetworkEnemyAgent? Replica => networkEnemy is { IsDestroyed: false, IsSpawned: true, IsServer: false } ? networkEnemy : null;

    private (Color Primary, Color Secondary) PhaseColors => BossPhase switch
    {
        _ when Archetype != EnemyArchetype.RiftWarden
            => (BossPhasePresentation.Primary(BossPhase), BossPhasePresentation.Secondary(BossPhase)),
        1 => (new(0.12f, 0.72f, 1f), new(0.52f, 0.92f, 1f)),
        2 => (new(0.28f, 0.48f, 1f), new(0.28f, 1f, 0.86f)),
        _ => (new(0.58f, 0.32f, 1f), new(0.9f, 0.48f, 1f)),
    };

    /// <summary>Where a companion of this role is safe from the prism that the boss warns of now.</summary>
    public bool TryGetPrismSafetyPosition(HeroRoleId role, out Vector3 safetyPosition)
    {
        var safe = PrismGeometry.SafetyPosition(CurrentWarningAction, CurrentPrismCenter, CurrentPrismDirection, role);
        safetyPosition = safe.GetValueOrDefault();
        return safe.HasValue;
    }
}
