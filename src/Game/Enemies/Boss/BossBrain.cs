namespace Pellwicks.Tovrin.Enemies;

/// <summary>
/// What makes an enemy a boss: three phases, patterns between its blows, a weak point and a final execution. Its agent walks, strikes
/// and takes hits like any other, and asks here first.
/// </summary>
public sealed partial class BossBrain(EnemyAgent boss)
{
    public const int LastPhase = 3;
    public const float TrinityBreakHealingFraction = 0.03f;
    public const float TrinityBreakNextPatternDelay = 0.65f;

    public static readonly Color TrinityRetaliationColor = new(1f, 0.12f, 0.2f);

    // The part of its health at which a phase begins, and the seconds for which that opens the weak point.
    private const float SecondPhaseHealth = 0.66f, SecondPhaseOpening = 2.6f;
    private const float LastPhaseHealth = 0.33f, LastPhaseOpening = 2.2f;

    // Seconds until the next pattern.
    private const float PhaseRiseCooldown = 0.25f;
    private const float LostTargetCooldown = 0.65f;
    private const float StaggerCooldown = 1.15f;
    private const float ShortestRetaliationDelay = 0.35f;
    private const float LongestRetaliationDelay = 1.5f;

    private const float MostTrinityHealing = 0.1f;

    private readonly BossOrders orders = new(boss.Archetype == EnemyArchetype.RiftWarden);
    private readonly BossRecoveryPacing pacing = new();
    private float residualHazardRemaining; // its runes are still in the air

    public BossFissure Fissure { get; } = new(boss);
    public WeakPoint WeakPoint { get; } = new(boss);
    public FinalExecution FinalExecution { get; } = new();

    /// <summary>The health below which no hit takes the boss now.</summary>
    public float HealthFloor
        => IsInLastPhase && !FinalExecution.IsActive ? MathF.Max(1f, FinalExecution.HealthGate * boss.Health.Max) : 0f;

    /// <summary>Seconds for which a blow in its windup still waits, since the party has only just recovered.</summary>
    public float BlowDelay => IsPatternRunning ? 0f : pacing.ResumeGraceRemaining;

    private bool IsPatternRunning => EnemyAttackTiming.IsBossPattern(boss.Windup.Attack.Kind);
    private int Phase => boss.AuthoritativeBossPhase;
    private bool IsInLastPhase => Phase >= LastPhase;

    /// <summary>Only Vevi Vavedi in its last phase answers volleys and holds back for a rescue.</summary>
    private bool IsAdaptive => boss.Archetype == EnemyArchetype.RiftWarden && IsInLastPhase;

    public float DamageFactor(bool hitsWeakPoint)
        => (hitsWeakPoint ? WeakPoint.DamageFactor : 1f) * (FinalExecution.IsActive ? FinalExecution.DamageFactor : 1f);

    /// <summary>Remembers how the boss answers a volley of runes. False when it takes no such order now.</summary>
    public bool QueueBossRuneFollowUp(NetworkEnemyAction action, int volleySequence)
        => IsAdaptive && !boss.IsDying && !FinalExecution.IsActive && orders.TryQueueFollowUp(action, volleySequence);

    public void ExtendBossWeakPoint(float bonus)
    {
        if (bonus > 0f)
            WeakPoint.Open(WeakPoint.Remaining + bonus);
    }

    /// <summary>Lets the boss recover and retaliate after a volley that the party failed.</summary>
    /// <returns>The part of its health that it got back.</returns>
    public float ApplyTrinityBreakRecovery(float healingFraction, float nextPatternDelay)
    {
        if (!IsInLastPhase || boss.IsDying || FinalExecution.IsActive)
            return 0f;
        WeakPoint.Close();
        orders.IsRetaliationPending = true;
        orders.Cooldown = MathF.Min(orders.Cooldown, Math.Clamp(nextPatternDelay, ShortestRetaliationDelay, LongestRetaliationDelay));
        boss.Body?.PlaySkill(0f, 0f, elapsed: 0f);
        return boss.Health.Heal(Math.Clamp(healingFraction, 0f, MostTrinityHealing));
    }

    /// <summary>Counts down what runs on while the boss is stunned. True while the final execution holds it still.</summary>
    internal bool StepWindows(float dt)
    {
        WeakPoint.Step(dt);
        if (FinalExecution.IsActive)
        {
            FinalExecution.Step(dt);
            if (FinalExecution.IsActive)
                return true;
            SurviveFinalExecution();
        }

        residualHazardRemaining = MathF.Max(residualHazardRemaining - dt, 0f);
        if (IsAdaptive && pacing.Follow(boss.Game!.Party))
            AnnouncePacing();
        return false;
    }

    /// <summary>Runs the pattern, or begins the next. False when the boss has time to hunt.</summary>
    internal bool StepPatterns(float dt)
    {
        orders.Cooldown -= dt;
        pacing.Step(dt);
        if (IsPatternRunning)
            StepRunningPattern(dt);
        else if (pacing.ResumeGraceRemaining > 0f || residualHazardRemaining > 0f)
            boss.Body?.SetMoving(false);
        else if (orders.Cooldown > 0f)
            return false;
        else if (orders.TakeNext(Phase, pacing.IsActive, boss.Clock.Time) is not NetworkEnemyAction.None and var next)
            BeginPattern(next);
        else
            boss.Body?.SetMoving(false);
        return true;
    }

    /// <param name="damage">With what the health gate held back.</param>
    internal void TakeWeakPointHit(float damage, Vector3 contact)
    {
        boss.Body?.PlayBossWeakPointHit(contact);
        boss.HostTwin?.Boss.PublishWeakPointHit(contact);
        if (IsInLastPhase && FinalExecution.Charge(damage, boss.Health))
            BeginFinalExecution();
    }

    /// <summary>To be told before the boss loses its attack.</summary>
    internal void Stagger()
    {
        if (IsPatternRunning)
            orders.Cooldown = StaggerCooldown;
    }

    /// <summary>Enters the phase that belongs to the boss's health, if that is a later one.</summary>
    internal void RaisePhase()
    {
        var (phase, weakPointSeconds) = boss.Health.Fraction switch
        {
            <= LastPhaseHealth => (LastPhase, LastPhaseOpening),
            <= SecondPhaseHealth => (2, SecondPhaseOpening),
            _ => (1, 0f),
        };
        if (phase <= Phase)
            return;
        boss.Body?.PlaySkill(0f, 0f, elapsed: 0f);
        EnterPhase(phase);
        orders.Cooldown = IsAdaptive ? EnemyAttackTiming.RiftWardenPhaseTransitionRecovery : PhaseRiseCooldown;
        WeakPoint.Open(weakPointSeconds);
    }

    internal void Die()
    {
        if (FinalExecution.IsActive)
            boss.HostTwin?.Boss.PublishFinalExecution(new() { Completed = true });
        FinalExecution.End();
        WeakPoint.Close();
    }

    private Vector3 NextPrismDirection() => PrismGeometry.PrismSweepDirection(boss.Forward, orders.PatternStep, Phase);

    private void EnterPhase(int phase)
    {
        boss.AuthoritativeBossPhase = phase;
        orders.PatternStep = 0;
        boss.Windup.Cancel();
        boss.Body?.SetBossPhase(phase, dramatic: true);
    }

    private void BeginPattern(NetworkEnemyAction pattern)
    {
        var seconds = pattern == NetworkEnemyAction.BossFissure
            ? EnemyAttackTiming.BossFissure(boss.BossPhase).Windup
            : EnemyAttackCatalog.Get(pattern).Windup;
        BeginPattern(pattern, NextPrismDirection(), seconds, seconds, volley: default);
    }

    /// <param name="prismDirection">Where it points, if it is a prism.</param>
    /// <param name="volley">The heroes that a fissure was meant for. Without any it chooses its own.</param>
    private void BeginPattern(
        NetworkEnemyAction pattern, Vector3 prismDirection, float duration, float remaining, in BossRuneVolleyPlan volley)
    {
        var isPrism = pattern is NetworkEnemyAction.BossPrismSweep or NetworkEnemyAction.BossPrismCage;
        boss.Windup.Begin(new(pattern, boss.Position, isPrism ? prismDirection : boss.Forward, boss.Position), duration, remaining);
        if (pattern == NetworkEnemyAction.BossRetaliation)
            CombatVfx.Ring(ArenaFloor.Below(boss.Position, 0.08f), new(1f, 0.34f, 0.12f), 2.4f, 0.38f);

        if (pattern != NetworkEnemyAction.BossFissure)
            boss.HostTwin?.Actions.PublishAction(boss.Windup.Attack, duration, presentationAge: duration - remaining);
        else if (volley.TargetCount > 0)
            Fissure.Resume(volley, duration, duration - remaining);
        else
            Fissure.Begin(remaining);
    }

    private void StepRunningPattern(float dt)
    {
        if (boss.Windup.Attack.Kind == NetworkEnemyAction.BossFissure && !Fissure.KeepsItsTargets())
        {
            boss.Windup.Cancel();
            orders.Cooldown = LostTargetCooldown;
            return;
        }

        boss.Body?.SetMoving(false);
        var landed = boss.StepWindup(dt);
        if (landed == NetworkEnemyAction.None)
            return;

        orders.Resolved(landed, Phase, boss.Clock.Time);
        if (landed == NetworkEnemyAction.BossFissure)
            residualHazardRemaining = EnemyAttackTiming.BossFissure(Phase).ProjectileLifetime
                + EnemyAttackTiming.BossResidualHazardGap(Phase);
        if (WeakPoint.SecondsAfter(landed, Phase) is > 0f and var seconds)
            WeakPoint.Open(seconds);
    }

    private void BeginFinalExecution()
    {
        orders.DropOrders();
        residualHazardRemaining = 0f;
        boss.Windup.Cancel();
        WeakPoint.Open(FinalExecution.Duration);
        boss.Body?.PlaySkill(0f, 0f, elapsed: 0f);
        boss.HostTwin?.Boss.PublishFinalExecution(new() { Active = true, Duration = FinalExecution.Duration });
        BossMoments.PresentLocalFinalExecution(boss);
    }

    private void SurviveFinalExecution()
    {
        boss.Health.Heal(FinalExecution.TimeoutHealing);
        WeakPoint.Close();
        boss.RegainFooting();
        orders.IsRetaliationPending = true;
        orders.Cooldown = TrinityBreakNextPatternDelay;
        boss.HostTwin?.Boss.PublishFinalExecution(new() { TimedOut = true });
        BossMoments.PresentLocalFinalExecutionTimeout(boss);
    }

    private void AnnouncePacing()
    {
        var change = new NetworkBossRecoveryPacingState
        {
            Active = pacing.IsActive,
            QueuedFollowUpPreserved = orders.HasFollowUp,
            Duration = BossRecoveryPacing.PresentationSeconds,
            ResumeGraceDuration = pacing.IsActive ? 0f : pacing.ResumeGraceRemaining,
        };
        if (!pacing.IsActive)
            orders.WaitAtLeast(pacing.ResumeGraceRemaining);
        boss.HostTwin?.Boss.PublishBossRecoveryPacing(change);
        BossMoments.PresentBossRecoveryPacingLocal(boss, change, presentationAge: 0f);
    }
}
