namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>
/// What the screens announce of a fight, alone and online. All enemies of a game share it, and the newest event of a kind wins.
/// Times are real seconds, and never below 0.
/// </summary>
public static class EnemyAnnouncements
{
    public const float SynergySeconds = 2.4f;
    public const float FinalExecutionSeconds = 3.2f;
    public const float FinalExecutionTimeoutSeconds = 2.8f;

    private const float TrinitySeconds = 2.8f;
    private const float AdaptSeconds = 4f;
    private const float HeightOverBoss = 1.25f;

    private sealed class Shared
    {
        public double SynergyUntil, ChargeUntil, TrinityClearUntil, TrinityBreakUntil, AdaptUntil, ResumeUntil;
        public double FinalExecutionUntil, FinalExecutionTimeoutUntil;
        public byte ChargeMask;
        public NetworkBossRuneAdaptState Adapt;
        public Vector3 AdaptPosition;
        public string AdaptSummary = "";
        public EnemyAgent? PacingBoss;
        public NetworkBossRecoveryPacingState Pacing;
        public Vector3 PacingPosition;

        // Counted here, since a record's own sequence begins anew with every boss.
        public int Adapts, Pacings;
    }

    private static readonly PerApp<Shared> State = new();

    public static float RoleSynergyAnnouncementRemaining => Remaining(State.Value.SynergyUntil);
    public static float RoleSynergyChargeRemaining => Remaining(State.Value.ChargeUntil);
    public static byte RoleSynergyChargeMask => RoleSynergyChargeRemaining > 0f ? State.Value.ChargeMask : (byte)0;

    /// <summary>Which roles have charged the synergy; empty when none has.</summary>
    public static ReadOnlySpan<char> RoleSynergyChargeSummary => CombatHudText.RoleSynergyCharge(RoleSynergyChargeMask, RoleSynergyChargeRemaining);

    public static float TrinityClearAnnouncementRemaining => Remaining(State.Value.TrinityClearUntil);
    public static float TrinityBreakAnnouncementRemaining => Remaining(State.Value.TrinityBreakUntil);
    public static float FinalExecutionAnnouncementRemaining => Remaining(State.Value.FinalExecutionUntil);
    public static float FinalExecutionTimeoutAnnouncementRemaining => Remaining(State.Value.FinalExecutionTimeoutUntil);

    // How a boss answers the party's way with its runes. Sequence and summary are 0 and empty once the time is over.
    public static float BossRuneAdaptAnnouncementRemaining => Remaining(State.Value.AdaptUntil);
    public static int BossRuneAdaptAnnouncementSequence => BossRuneAdaptAnnouncementRemaining > 0f ? State.Value.Adapts : 0;
    public static string BossRuneAdaptSummary => BossRuneAdaptAnnouncementRemaining > 0f ? State.Value.AdaptSummary : "";
    public static Vector3 BossRuneAdaptAnnouncementPosition => State.Value.AdaptPosition;
    public static NetworkEnemyAction BossRuneAdaptAnnouncementAction => State.Value.Adapt.FollowUp;

    /// <summary>A boss holds back for a rescue. It ends with the boss at the latest.</summary>
    public static bool IsBossRecoveryPacingActive => State.Value is { Pacing.Active: true, PacingBoss: { IsDestroyed: false, IsDying: false } };

    public static Vector3 BossRecoveryPacingAnnouncementPosition => State.Value.PacingPosition;
    public static bool BossRecoveryQueuedFollowUpPreserved => IsBossRecoveryPacingActive && State.Value.Pacing.QueuedFollowUpPreserved;

    /// <summary>Seconds until a boss that held back attacks again. It is announced for just as long.</summary>
    public static float BossRecoveryResumeGraceRemaining => Remaining(State.Value.ResumeUntil);

    public static int BossRecoveryResumeAnnouncementSequence => BossRecoveryResumeGraceRemaining > 0f ? State.Value.Pacings : 0;

    /// <summary>The prism with which it will go on, or None.</summary>
    public static NetworkEnemyAction BossRecoveryResumeFollowUpAction
        => BossRecoveryResumeGraceRemaining > 0f && State.Value is
        {
            Pacing.QueuedFollowUpPreserved: true, Adapt.FollowUp: NetworkEnemyAction.BossPrismSweep or NetworkEnemyAction.BossPrismCage,
        }
            ? State.Value.Adapt.FollowUp
            : NetworkEnemyAction.None;

    /// <summary>The colour of the attack with which a boss answers.</summary>
    public static Color BossRuneAdaptColor(NetworkEnemyAction action) => action switch
    {
        NetworkEnemyAction.BossPrismSweep => new(0.28f, 1f, 0.86f),
        NetworkEnemyAction.BossPrismCage => new(0.82f, 0.42f, 1f),
        _ => new(1f, 0.3f, 0.38f),
    };

    /// <summary>The roles of a mask, as in "RIDU+NOX". Empty for none and for all.</summary>
    public static string BossRuneRoleScopeLabel(byte mask) => (mask & WireRole.AllMask) == WireRole.AllMask
        ? ""
        : string.Join('+', Enum.GetValues<HeroRoleId>().Where(role => (mask & WireRole.Bit(role)) != 0)).ToUpperInvariant();

    internal static void AnnounceRoleSynergy() => State.Value.SynergyUntil = In(SynergySeconds);

    internal static void AnnounceRoleSynergyCharge(byte mask, float remaining)
        => (State.Value.ChargeMask, State.Value.ChargeUntil) = (mask, In(remaining));

    internal static void AnnounceTrinityClear() => State.Value.TrinityClearUntil = In(TrinitySeconds);

    internal static void AnnounceTrinityBreak() => State.Value.TrinityBreakUntil = In(TrinitySeconds);

    internal static void AnnounceFinalExecution() => State.Value.FinalExecutionUntil = In(FinalExecutionSeconds);

    internal static void AnnounceFinalExecutionTimeout() => State.Value.FinalExecutionTimeoutUntil = In(FinalExecutionTimeoutSeconds);

    internal static void AnnounceBossRuneAdapt(EnemyAgent boss, in NetworkBossRuneAdaptState adapt)
    {
        var shared = State.Value;
        shared.Adapts++;
        (shared.Adapt, shared.AdaptUntil, shared.AdaptPosition) = (adapt, In(AdaptSeconds), boss.Position + Vectors.Up * HeightOverBoss);
        var (roles, answer) = (BossRuneRoleScopeLabel(adapt.RequiredRoleMask), CombatHudText.AttackName(adapt.FollowUp, phaseTwo: false));
        shared.AdaptSummary = $"{roles} {CombatHudText.RuneOutcome(adapt.Reason)} → {answer}".TrimStart();
    }

    internal static void AnnounceBossRecoveryPacing(EnemyAgent boss, in NetworkBossRecoveryPacingState pacing, float age)
    {
        var shared = State.Value;
        shared.Pacings++;
        (shared.PacingBoss, shared.Pacing, shared.PacingPosition) = (boss, pacing, boss.Position + Vectors.Up * HeightOverBoss);
        shared.ResumeUntil = In(pacing.ResumeGraceDuration - age);
    }

    private static double In(float seconds) => App.Current.Clock.UnscaledTime + seconds;

    private static float Remaining(double until) => (float)Math.Max(until - App.Current.Clock.UnscaledTime, 0);
}
