/*
 * Tallies what the replication of networked enemies did, at two levels: totals for the whole game,
 * reached through a static property, and a set of counters for one enemy. Other code reports an
 * event by calling a counting method or by raising an internally settable property. The methods
 * turn conditions into sums, bit masks, maxima and last-seen values. A second group of properties
 * stores nothing and reads the enemy's replicated records, body and indicators at the moment of
 * the call. Order matters in two places: an adaptation must be counted before the actions that
 * follow it, and a hero's counts must be captured before its reaction.
 */
namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>What the replication of all enemies of one game did. It outlives them.</summary>
public sealed class SharedEnemyCounters
{
    /// <summary>
    /// Keyed by refusal code. A code that was never refused has no entry, so a reader must treat a
    /// missing key as zero. The public property exposes this same dictionary, so a reference kept
    /// by a reader goes on changing.
    /// </summary>
    private readonly Dictionary<string, int> hitsRefused = [];

    /// <summary>An enemy leaves the session: the last chance to read its counters.</summary>
    public event Action<EnemyCounters>? Finished;

    /// <summary>On a guest: the hits, rift marks and knockbacks that it asked the host for.</summary>
    public int HitsSent { get; internal set; }

    /// <summary>On the host: how many it refused with each code.</summary>
    public IReadOnlyDictionary<string, int> HitsRefused => hitsRefused;

    public int RemoteDeathsReceived { get; internal set; }
    public int RemoteBossPhaseTransitions { get; internal set; }
    public int RemoteWeakPointWindows { get; internal set; }
    public int RemoteWeakPointHits { get; internal set; }
    public int RemoteRoleSynergyBursts { get; internal set; }
    public int RemoteRoleSynergyChargeUpdates { get; internal set; }
    public int RemoteTrinityClears { get; internal set; }
    public int RemoteTrinityBreaks { get; internal set; }
    public int RemoteBossRuneAdapts { get; internal set; }
    public int RemoteBossRecoveryPacingPresentations { get; internal set; }
    public int RemoteBossRecoveryPacingResumes { get; internal set; }
    public int RemoteFinalExecutionUpdates { get; internal set; }
    public int RemoteSpecialistInitialConfigurationMask { get; internal set; }
    /// <summary>
    /// This mask and the next gain their bits in CountAdapt, one from the reason and one from the
    /// announced follow-up, whether or not the boss then carries it out.
    /// </summary>
    public int RemoteBossRuneAdaptReasonMask { get; internal set; }
    public int RemoteBossRuneAdaptActionMask { get; internal set; }

    // The boss was seen to do what its last adaptation announced.
    public int RemoteBossRuneAdaptFollowUpOrders { get; internal set; }
    /// <summary>
    /// A subset of the follow-up orders above: it rises with them when the adaptation's required
    /// roles were not the full role mask.
    /// </summary>
    public int RemoteReducedBossRuneAdaptFollowUpOrders { get; internal set; }
    public int RemoteBossRuneAdaptPulseOrders { get; internal set; }
    public int RemoteBossRuneAdaptCageOrders { get; internal set; }
    public int RemoteBossRuneAdaptSweepOrders { get; internal set; }
    /// <summary>
    /// Gains the bit of a matched follow-up's kind, so it also records kinds that have no counter
    /// of their own here.
    /// </summary>
    public int RemoteBossRuneAdaptFollowUpOrderMask { get; internal set; }
    /// <summary>
    /// Counted apart from the follow-up orders. One action can raise this or the follow-up count,
    /// but not both.
    /// </summary>
    public int RemoteBossRuneAdaptRetaliationOrders { get; internal set; }

    /// <summary>
    /// A missing code reads as 0, so its first refusal stores 1 and its second stores 2. The code
    /// must not be null, because the dictionary rejects a null key.
    /// </summary>
    internal void CountRefusal(string code) => hitsRefused[code] = hitsRefused.GetValueOrDefault(code) + 1;

    /// <summary>
    /// Handlers run inside this call, so they can read the counters before the caller goes on. With
    /// no subscriber nothing happens, and an exception in a handler reaches the caller.
    /// </summary>
    internal void Finish(EnemyCounters counters) => Finished?.Invoke(counters);
}

/// <summary>
/// What the replication of one enemy did, for tests and reports. Nothing in the game is decided by it. A mask has one bit for each
/// value of its enum that was seen.
/// </summary>
public sealed class EnemyCounters(NetworkEnemyAgent twin)
{
    /// <summary>
    /// The comparison is strict: an age of exactly 0.001 counts as a start from the beginning, and
    /// 0.002 counts as a seek.
    /// </summary>
    private const float SeekAge = 0.001f; // an older effect starts part of the way through
    /// <summary>
    /// The widest spread between three presentation ages that still counts as in step, limit
    /// included. Ages of 0.120, 0.125 and 0.128 spread by 0.008 and pass; with 0.135 as the last
    /// the spread is 0.015 and they don't.
    /// </summary>
    private const float SynchronizedSkew = 0.01f;
    private const float AnimationTolerance = 0.08f; // seconds between a clip's contact and the end of the warning
    /// <summary>
    /// Each counted convergence stands for this many segments. The segment total is derived from it
    /// on reading and isn't counted separately.
    /// </summary>
    private const int ConvergenceSegments = 2;

    private static readonly PerApp<SharedEnemyCounters> State = new();

    /// <summary>
    /// Set by CountAdapt and reset by CountAction on a match, so that one adaptation is credited
    /// with at most one follow-up.
    /// </summary>
    private NetworkBossRuneAdaptState expected; // the last adaptation, until its follow-up is seen
    /// <summary>
    /// While this is true, CountAction waits for a retaliation and doesn't compare actions with the
    /// expected follow-up. A retaliation or the next adaptation changes it.
    /// </summary>
    private bool expectsRetaliation;

    /// <summary>A hero's own counts, read before its reaction so that the reaction's share can be told.</summary>
    internal readonly record struct HeroSigns(int Accents, int Trails, int Glyphs, int Sockets, int Afterimages, int Holds, int LateHolds)
    {
        /// <summary>
        /// The seven values are all integers and are passed by position, so they must stay in the
        /// order of the record's parameters. Swapping two would still compile and would credit one
        /// effect's count to another.
        /// </summary>
        public static HeroSigns Of(CharacterVisual hero) => new(
            hero.BossRuneSocketAccentPresentations, hero.BossRuneSocketTrailPresentations, hero.BossRuneRoleGlyphPresentations,
            hero.BossRuneContactSocketPresentations, hero.BossRuneDodgeAfterimagePresentations, hero.BossRuneImpactHolds,
            hero.BossRuneImpactHoldLateSkips);
    }

    /// <summary>
    /// The totals live outside the single enemy's counters, so that they can still be read when
    /// that enemy has gone.
    /// </summary>
    public static SharedEnemyCounters Shared => State.Value;

    // Actions on a guest.
    public int RemoteActionsReceived { get; private set; }
    public int RemoteLateActionsRecovered { get; internal set; }
    public int RemoteLateActionMask { get; internal set; }
    public int RemoteStaleActionsDiscarded { get; private set; }
    /// <summary>
    /// A subset of the stale actions above, not an addition to them.
    /// </summary>
    public int RemoteStaleBossFissureActionsDiscarded { get; private set; }
    public int RemoteDuplicateActionsDiscarded { get; private set; }
    public int RemoteActionResolutions { get; internal set; }
    public int RemoteDuplicateResolutionsPrevented { get; internal set; }
    public int DevelopmentDroppedActionCancels { get; private set; }
    public int RemoteAnimationTimingSamples { get; private set; }
    public int RemoteAnimationTimingPassedSamples { get; private set; }
    public int RemoteAnimationTimingActionMask { get; private set; }
    /// <summary>
    /// A bit here means that at least one sample of that action passed. A later failure doesn't
    /// clear it, so compare the sample counts to find failures.
    /// </summary>
    public int RemoteAnimationTimingPassedActionMask { get; private set; }
    /// <summary>
    /// Stays at -1 until the first sample, because 0 would look like a perfectly timed one.
    /// </summary>
    public float LastRemoteAnimationTimingDelta { get; private set; } = -1f;

    // Fissures on a guest.
    public int RemoteBossFissureTargetHandoffs { get; private set; }
    /// <summary>
    /// Slots released and acquired in the same change, paired one to one. The two counters below
    /// hold the unpaired totals.
    /// </summary>
    public int RemoteBossFissureSlotHandoffs { get; private set; }
    public int RemoteBossFissureSlotReleases { get; private set; }
    public int RemoteBossFissureSlotAcquires { get; private set; }
    /// <summary>
    /// Released slots for which the same change acquired no replacement.
    /// </summary>
    public int RemoteBossRuneFallbackPressureConversions { get; private set; }
    public int RemoteLocalBossTargetAcquires { get; internal set; }
    public int RemoteLocalBossTargetReleases { get; internal set; }
    public int RemoteDistributedBossRuneVolleys { get; private set; }
    public int RemoteDistributedBossRuneTargets { get; private set; }
    public int RemoteBossRuneTargetLaneCount { get; private set; }
    public int RemoteBossRunePressureLaneCount { get; private set; }

    // Other players' hits.
    public int RemotePoiseBreakPresentations { get; internal set; }
    public int RemoteDuplicateHitsDiscarded { get; internal set; }
    public int RemoteRoleSkillHitPresentations { get; private set; }
    public int RemoteRoleSkillHitTimelineSeeks { get; private set; }
    /// <summary>
    /// Together with the presentations this accounts for each counted hit: a hit is either shown or
    /// skipped as late.
    /// </summary>
    public int RemoteRoleSkillHitLateSkipped { get; private set; }
    public int RemoteRoleSkillHitRoleMask { get; private set; }
    public int RemoteRoleSkillHitResultMask { get; private set; }
    public int RemoteDuplicateRoleSkillHitsDiscarded { get; internal set; }
    /// <summary>
    /// Includes the age of hits that were skipped, so it can exceed the age of anything that was
    /// shown.
    /// </summary>
    public float MaximumRemoteRoleSkillHitAge { get; private set; }
    public Vector3 LastRemoteRoleSkillHitPoint { get; private set; }
    public int RemoteNoxRiftMarkApplications { get; private set; }
    public float LastRemoteNoxRiftMarkDuration { get; private set; }
    public int RemoteBasicAttackHitPresentations { get; private set; }
    public int RemoteBasicAttackHitTimelineSeeks { get; private set; }
    public int RemoteBasicAttackHitLateSkipped { get; private set; }
    public int RemoteDuplicateBasicAttackHitsDiscarded { get; internal set; }
    public int RemoteBasicAttackHitRoleMask { get; private set; }
    public int RemoteBasicAttackHitResultMask { get; private set; }
    public int RemoteBasicAttackHitComboMask { get; private set; }
    public float MaximumRemoteBasicAttackHitAge { get; private set; }
    public Vector3 LastRemoteBasicAttackHitPoint { get; private set; }
    /// <summary>
    /// Sound is counted apart from the visual presentation, since a hit may be seen but not heard,
    /// or the reverse.
    /// </summary>
    public int RemoteBasicAttackAudioPresentations { get; private set; }
    public int RemoteBasicAttackAudioLateSkipped { get; private set; }
    public int RemoteBasicAttackContactTrails { get; internal set; }
    public int RemoteBasicAttackHitStops { get; internal set; }
    public int RemoteBasicAttackHitStopLateSkipped { get; internal set; }
    public int NetworkBasicRiftMarkConsumePresentations { get; private set; }
    public int NetworkBasicRiftMarkConsumeLateSkipped { get; private set; }
    public float LastNetworkRiftMarkBonusDamage { get; private set; }

    // Runes on a guest.
    public int RemoteRuneProjectilesSpawned { get; private set; }
    /// <summary>
    /// Also written for a spawn that was skipped as late, so it needn't belong to a projectile that
    /// was shown.
    /// </summary>
    public float LastRemoteRuneProjectileElapsed { get; private set; }
    public int RemoteLateRuneProjectileSpawnsSkipped { get; private set; }
    public int RemoteRuneProjectileResolutions { get; private set; }
    public int RemoteHistoricalRuneResolutionsSuppressed { get; internal set; }
    public int RemoteRuneProjectileHits { get; private set; }
    public int RemoteRuneProjectileDodges { get; private set; }
    public int RemoteRuneProjectileExpirations { get; private set; }
    public Vector3 LastRemoteRuneProjectileHitPoint { get; private set; }
    public Vector3 LastRemoteRuneProjectileDodgePoint { get; private set; }
    /// <summary>
    /// Describes the newest resolution, together with the resolution point below. The separate hit
    /// and dodge points above follow the order of the calls instead.
    /// </summary>
    public bool LastRemoteRuneProjectileHit { get; private set; }
    public Vector3 LastRemoteRuneProjectileResolutionPoint { get; private set; }

    // The runes of volleys on a guest.
    public int RemoteBossRuneSlotResults { get; private set; }
    /// <summary>
    /// Results of runes that were aimed at a role. It can exceed the sum of the four counters
    /// below, because an aimed rune that neither hit nor was dodged is counted here alone.
    /// </summary>
    public int RemoteTargetedBossRuneResults { get; private set; }
    public int RemoteIntendedBossRuneHits { get; private set; }
    public int RemoteIntendedBossRuneDodges { get; private set; }
    public int RemoteInterceptedBossRuneHits { get; private set; }
    public int RemoteInterceptedBossRuneDodges { get; private set; }
    public int RemoteLocalBossRuneResults { get; private set; }
    public int RemoteLocalBossRuneHits { get; private set; }
    public int RemoteLocalBossRuneDodges { get; private set; }
    public int RemoteLocalBossRuneClears { get; private set; }
    /// <summary>
    /// Holds the enum's zero value until the first result, so check that RemoteLocalBossRuneResults
    /// is above 0 before trusting it.
    /// </summary>
    public HeroRoleId LastRemoteLocalBossRuneRole { get; private set; }

    // The heroes' reactions to them.
    public int RemoteBossRuneHitStaggerPresentations { get; private set; }
    public int RemoteBossRuneDodgeRecoveryPresentations { get; private set; }
    public int RemoteBossRuneInterceptGuardPresentations { get; private set; }
    public int RemoteBossRuneAuthoredReactionTriggers { get; private set; }
    public int RemoteBossRunePlayerSynchronizedPresentations { get; private set; }
    public float MaximumBossRunePlayerPresentationSkew { get; private set; }
    public int RemoteBossRuneSocketAccents { get; private set; }
    public int RemoteBossRuneSocketTrails { get; private set; }
    public int RemoteBossRuneSocketRoleMask { get; private set; }
    public int RemoteBossRuneContactSockets { get; private set; }
    public int RemoteBossRuneContactSocketMask { get; private set; }
    public int RemoteBossRuneImpactHolds { get; private set; }
    public int RemoteBossRuneImpactHoldLateSkips { get; private set; }
    public int RemoteBossRuneContactAudioSignals { get; private set; }
    public int RemoteBossRuneContactAudioLateSkips { get; private set; }
    /// <summary>
    /// Sounds that weren't played although the contact was not over yet.
    /// </summary>
    public int RemoteBossRuneContactAudioDuplicateSuppressions { get; private set; }
    public int RemoteBossRuneContactAudioRoleMask { get; private set; }
    public float MaximumRemoteBossRuneContactAudioSocketError { get; private set; }
    public int RemoteBossRuneSocketConvergences { get; private set; }
    public int RemoteBossRuneSocketConvergenceLateSkips { get; private set; }
    public int RemoteBossRuneSocketConvergenceRoleMask { get; private set; }
    public float MaximumRemoteBossRuneSocketConvergenceEndpointError { get; private set; }
    public int RemoteBossRuneDodgeAfterimages { get; private set; }
    public int RemoteBossRuneRoleGlyphs { get; private set; }
    public int RemoteBossRuneReadabilityLayouts { get; private set; }
    public int RemoteBossRuneReadabilityPlayers { get; private set; }

    // The boss's reactions to them.
    public int RemoteBossRuneSurfaceReactions { get; private set; }
    public int RemoteBossRuneBossAudioSignals { get; private set; }
    public int RemoteBossRuneCoreFlareAudioSignals { get; private set; }
    public int RemoteBossRuneEnergyBackflowAudioSignals { get; private set; }
    public int RemoteBossRuneShieldCrackAudioSignals { get; private set; }
    public int RemoteBossRuneBossReactions { get; private set; }
    public int RemoteBossRuneCoreFlares { get; private set; }
    public int RemoteBossRuneEnergyBackflows { get; private set; }
    public int RemoteBossRuneShieldCracks { get; private set; }
    /// <summary>
    /// Counts reactions whose surface, sound and drawn effect all took place and whose ages lay
    /// within the tolerance. Partial reactions are left out of this and of the maximum skew.
    /// </summary>
    public int RemoteBossRuneSynchronizedPresentations { get; private set; }
    public float MaximumBossRunePresentationAge { get; private set; }
    public float MaximumBossRunePresentationSkew { get; private set; }

    // On the host.
    public int AcceptedRewoundHits { get; internal set; }
    public int RejectedCombatRequests { get; private set; }
    /// <summary>
    /// Holds the reason given with the latest refusal, not its code. Counts by code are kept in the
    /// shared totals.
    /// </summary>
    public string LastCombatRejection { get; private set; } = "";
    public float LastApprovedRemoteDamage { get; internal set; }
    public int ServerNoxRiftMarkApplications { get; internal set; }
    public float LastServerNoxRiftMarkDuration { get; internal set; }
    public int ServerRuneProjectileCapacityRejections { get; internal set; }
    public int ServerRuneProjectileSlotReuses { get; internal set; }

    // What follows from the counts above.
    public bool RemoteAnimationTimingPassed => RemoteAnimationTimingPassedSamples > 0;
    /// <summary>
    /// Derived on the basis that spawns beyond the number of slots must have reused one: with a
    /// capacity of C, C + 3 spawns give 3. The floor keeps it at 0 while there are fewer spawns
    /// than slots.
    /// </summary>
    public int RemoteRuneProjectileSlotReuses => Math.Max(RemoteRuneProjectilesSpawned - NetworkRuneProjectileBatchState.Capacity, 0);
    public int RemoteBossRuneSocketConvergenceSegments => RemoteBossRuneSocketConvergences * ConvergenceSegments;

    // The rift mark's glyph.
    public int RemoteRiftMarkPresentations => Glyph?.Presentations ?? 0;
    public int RemoteRiftMarkTimelineSeeks => Glyph?.TimelineSeeks ?? 0;
    public int RemoteRiftMarkLateJoinRestores => Glyph?.LateJoinRestores ?? 0;
    public int RemoteRiftMarkRenewals => Glyph?.Renewals ?? 0;
    public int RemoteRiftMarkExpirations => Glyph?.Expirations ?? 0;
    public int RemoteRiftMarkCancellations => Glyph?.Cancellations ?? 0;
    public bool RemoteRiftMarkVisualActive => twin.Agent.HasRiftMarkVisual;

    // The body.
    public int BossRecoveryPacingVisualPresentations => Body?.CoreResponse.PacingPresentations ?? 0;
    public int BossRecoveryPacingPrismResponses => Body?.CoreResponse.PacingPrismResponses ?? 0;
    public bool BossRecoveryPacingVisualActive => Body?.CoreResponse.IsPacing ?? false;
    public int BossRuneBossReactionReadabilityMask => Body?.CoreResponse.ReadabilityMask ?? 0;
    public float MinimumBossRuneBossReactionScreenDiameter => Body?.CoreResponse.MinimumScreenDiameter ?? 0f;
    public float MinimumBossRuneBossReactionLineWidth => Body?.CoreResponse.MinimumLineWidth ?? 0f;
    public float MaximumBossRuneBossReactionLodScale => Body?.CoreResponse.MaximumLodScale ?? 0f;
    public int BossRuneSurfaceReactionMask => Body?.CoreResponse.ReactionMask ?? 0;
    public int BossRuneSurfaceCoreRendererResponses => Body?.CoreResponse.CoreRendererResponses ?? 0;
    public int BossRuneSurfaceShellRendererResponses => Body?.CoreResponse.ShellRendererResponses ?? 0;
    public float MaximumBossRuneSurfaceEmissionBoost => Body?.CoreResponse.MaximumEmissionBoost ?? 0f;
    public float MaximumBossRuneSurfaceRimBoost => Body?.CoreResponse.MaximumRimBoost ?? 0f;
    public bool BossRuneSurfaceSharedMaterialsStable => Body?.BossRuneSurfaceSharedMaterialsStable ?? false;
    public Vector3 BossCoreVfxPosition => twin.Agent.CoreVfxPosition;

    // The signs in the world.
    public bool BossRecoveryResumeWorldActive => Countdown?.Active ?? false;
    /// <summary>
    /// Without a countdown this reads 0, the same as one that has run out.
    /// </summary>
    public float BossRecoveryResumeWorldRemaining => Countdown?.Remaining ?? 0f;
    public bool WorldSynergyIndicatorReady => twin.Synergy.Indicator.Exists();
    public int WorldSynergyIndicatorUpdates => twin.Synergy.Indicator?.StateUpdateCount ?? 0;
    public int WorldSynergyIndicatorPeakMask => twin.Synergy.Indicator?.PeakPresentedMask ?? 0;
    public int WorldSynergyIndicatorPeakRoles => twin.Synergy.Indicator?.PeakPresentedRoleCount ?? 0;

    // The heroes' own clips.
    public int RemoteBossRuneAuthoredSeekApplications => ReactedHeroes.Sum(static hero => hero.BossRuneAuthoredReactionSeekApplications);
    /// <summary>
    /// The cast to a nullable float matters: Max over an empty sequence of plain floats throws,
    /// while over nullable ones it returns null, which becomes 0 when no hero has reacted.
    /// </summary>
    public float MaximumBossRuneAuthoredSeekError => ReactedHeroes.Max(static hero => (float?)hero.MaximumBossRuneAuthoredReactionSeekError) ?? 0f;

    // The newest records.
    public int LastDeathSequence => Replicated.Death.Value.Sequence;
    public int LastRoleSynergySequence => Replicated.RoleSynergy.Value.Sequence;
    public int LastRoleSynergyChargeSequence => Replicated.RoleSynergyCharge.Value.Sequence;
    public int LastTrinityClearSequence => Replicated.TrinityClear.Value.Sequence;
    public int LastTrinityClearVolleySequence => Replicated.TrinityClear.Value.VolleySequence;
    public int LastTrinityBreakSequence => Replicated.TrinityBreak.Value.Sequence;
    public int LastTrinityBreakVolleySequence => Replicated.TrinityBreak.Value.VolleySequence;
    public int LastBossRuneAdaptSequence => Replicated.BossRuneAdapt.Value.Sequence;
    public int LastBossRuneAdaptVolleySequence => Replicated.BossRuneAdapt.Value.VolleySequence;
    public NetworkEnemyAction LastBossRuneAdaptFollowUp => Replicated.BossRuneAdapt.Value.FollowUp;
    public BossRuneAdaptReason LastBossRuneAdaptReason => Replicated.BossRuneAdapt.Value.Reason;
    public int LastBossRuneAdaptRequiredRoleMask => Replicated.BossRuneAdapt.Value.RequiredRoleMask;
    public int LastBossRecoveryPacingSequence => Replicated.BossRecoveryPacing.Value.Sequence;
    public bool LastBossRecoveryPacingActive => Replicated.BossRecoveryPacing.Value.Active;
    public float LastBossRecoveryResumeGraceDuration => Replicated.BossRecoveryPacing.Value.ResumeGraceDuration;
    public bool LastBossRecoveryQueuedFollowUpPreserved => Replicated.BossRecoveryPacing.Value.QueuedFollowUpPreserved;
    /// <summary>
    /// Comes from the volley outcome held by the twin, unlike the adaptation's required role mask
    /// above, which comes from a replicated record.
    /// </summary>
    public int DevelopmentBossRuneRequiredRoleMask => twin.Volleys.Outcome.RequiredRoleMask;

    /// <summary>
    /// Evaluated afresh on each read. Heroes that have shown no role glyph are left out, and so is
    /// a player who is no longer active, so the figures built on this can fall as well as rise.
    /// </summary>
    private static IEnumerable<CharacterVisual> ReactedHeroes
        => CoopNetworkPlayer.ActivePlayers.Select(static player => player.PresentationVisual)
            .Where(static hero => hero.BossRuneRoleGlyphPresentations > 0);

    private NetworkEnemyAgent.Variables Replicated => twin.Replicated;
    private EnemyVisual? Body => twin.Agent.Body;
    private RiftMarkWorldIndicator? Glyph => twin.Get<RiftMarkWorldIndicator>();
    private BossRecoveryResumeWorldIndicator? Countdown => twin.Get<BossRecoveryResumeWorldIndicator>();

    /// <returns>How many of this enemy's requests were refused so far.</returns>
    internal int CountRefusal(string code, string reason)
    {
        // The code feeds the totals for all enemies, while the reason and the number stay with
        // this enemy.
        Shared.CountRefusal(code);
        LastCombatRejection = reason;
        // The prefix increment makes the result include the present refusal: the first one returns
        // 1.
        return ++RejectedCombatRequests;
    }

    /// <summary>
    /// Sorts an action that the caller has already decided not to show, so pass one that is no
    /// newer than the shown sequence. With 7 shown, sequence 5 is stale and 7 is a duplicate.
    /// </summary>
    internal void CountDiscardedAction(in NetworkEnemyActionState action, int shownSequence)
    {
        var isStale = action.Sequence < shownSequence;
        // A sequence of 0 with 0 shown is counted as neither, so an empty record doesn't look like
        // a duplicate.
        RemoteDuplicateActionsDiscarded += One(!isStale && action.Sequence > 0);
        RemoteStaleActionsDiscarded += One(isStale);
        RemoteStaleBossFissureActionsDiscarded += One(isStale && action.Kind == NetworkEnemyAction.BossFissure);
    }

    /// <summary>
    /// Counts a received action and checks it against what the last adaptation led to expect. It
    /// changes that expectation, so it must run once for an action and in the order of arrival.
    /// </summary>
    internal void CountAction(in NetworkEnemyActionState action, bool isAnotherRunning)
    {
        var kind = action.Kind;
        RemoteActionsReceived++;
        // A None action that finds no other action running had nothing to cancel here, which is
        // taken as a sign that the action itself was dropped.
        DevelopmentDroppedActionCancels += One(kind == NetworkEnemyAction.None && !isAnotherRunning);
        RemoteBossFissureTargetHandoffs += One(kind == NetworkEnemyAction.BossFissure && action.TargetHandoff);
        // The retaliation comes first. After a full-role adaptation for a hit that announced
        // BossPulse, an early pulse changes nothing; BossRetaliation adds a retaliation order; the
        // next pulse adds the follow-up order. The expected follow-up survives the retaliation
        // because this branch leaves it alone.
        if (expectsRetaliation)
        {
            expectsRetaliation = kind != NetworkEnemyAction.BossRetaliation;
            Shared.RemoteBossRuneAdaptRetaliationOrders += One(!expectsRetaliation);
        }
        else if (kind != NetworkEnemyAction.None && kind == expected.FollowUp)
        {
            Shared.RemoteBossRuneAdaptFollowUpOrders++;
            Shared.RemoteReducedBossRuneAdaptFollowUpOrders += One(expected.RequiredRoleMask != WireRole.AllMask);
            Shared.RemoteBossRuneAdaptPulseOrders += One(kind == NetworkEnemyAction.BossPulse);
            Shared.RemoteBossRuneAdaptCageOrders += One(kind == NetworkEnemyAction.BossPrismCage);
            Shared.RemoteBossRuneAdaptSweepOrders += One(kind == NetworkEnemyAction.BossPrismSweep);
            Shared.RemoteBossRuneAdaptFollowUpOrderMask |= 1 << (int)kind;
            // Clearing comes last, because the reduced-role count above still needs the required
            // roles. Without it, a repeat of the same action would be credited to the same
            // adaptation again.
            expected = default;
        }
    }

    internal void CountAnimationTiming(NetworkEnemyAction kind, float delta)
    {
        // Kept as 0 or 1 so that it can serve both as an addend and as a bit. For an action of
        // value 3, a delta of 0.05 adds 8 to both masks; a delta of 0.10 adds 8 to the sample mask
        // and nothing to the passed one.
        var passed = One(delta <= AnimationTolerance);
        LastRemoteAnimationTimingDelta = delta;
        RemoteAnimationTimingSamples++;
        RemoteAnimationTimingActionMask |= 1 << (int)kind;
        RemoteAnimationTimingPassedSamples += passed;
        RemoteAnimationTimingPassedActionMask |= passed << (int)kind;
    }

    /// <summary>
    /// Replaces the whole expectation. If an earlier adaptation is still waiting for its follow-up
    /// or retaliation, it is dropped and stays uncounted. A retaliation is expected when the reason
    /// is a hit and all roles were required.
    /// </summary>
    internal void CountAdapt(in NetworkBossRuneAdaptState adapt)
    {
        Shared.RemoteBossRuneAdapts++;
        Shared.RemoteBossRuneAdaptReasonMask |= 1 << (int)adapt.Reason;
        // A shift of an int uses the low five bits of its count, so enum values must stay from 0
        // to 31 to have a bit of their own. The same holds for the other masks built this way.
        Shared.RemoteBossRuneAdaptActionMask |= 1 << (int)adapt.FollowUp;
        (expected, expectsRetaliation) = (adapt, adapt is { Reason: BossRuneAdaptReason.Hit, RequiredRoleMask: WireRole.AllMask });
    }

    /// <summary>
    /// Splits a volley's directions into those with a target and the rest, which count as pressure
    /// lanes. A plan with 5 directions and 3 targets adds 3 targets, 3 target lanes and 2 pressure
    /// lanes.
    /// </summary>
    internal void CountVolley(in BossRuneVolleyPlan plan)
    {
        RemoteDistributedBossRuneVolleys++;
        RemoteDistributedBossRuneTargets += plan.TargetCount;
        RemoteBossRuneTargetLaneCount += plan.TargetCount;
        RemoteBossRunePressureLaneCount += plan.DirectionCount - plan.TargetCount;
    }

    /// <summary>
    /// With 3 slots released and 1 acquired, this adds 1 handoff and 2 conversions. With 1 released
    /// and 2 acquired, it adds 1 handoff and no conversion, since the floor at 0 stops extra
    /// acquisitions from lowering the count.
    /// </summary>
    internal void CountHandoff(int released, int acquired)
    {
        RemoteBossFissureSlotHandoffs += Math.Min(released, acquired);
        RemoteBossFissureSlotReleases += released;
        RemoteBossFissureSlotAcquires += acquired;
        RemoteBossRuneFallbackPressureConversions += Math.Max(released - acquired, 0);
    }

    internal void CountRoleSkillHit(in NetworkRoleSkillHitState hit, float age, bool isShown)
    {
        RemoteRoleSkillHitPresentations += One(isShown);
        RemoteRoleSkillHitLateSkipped += One(!isShown);
        // A skipped hit is never counted as a seek, however old it is.
        RemoteRoleSkillHitTimelineSeeks += One(isShown && age > SeekAge);
        RemoteRoleSkillHitRoleMask |= WireRole.Bit(WireRole.Clamped(hit.SourceRole));
        RemoteRoleSkillHitResultMask |= 1 << (int)hit.Result;
        MaximumRemoteRoleSkillHitAge = MathF.Max(MaximumRemoteRoleSkillHitAge, age);
        LastRemoteRoleSkillHitPoint = hit.Position;
        // Without this return, a hit that applied no mark would raise the count and overwrite the
        // duration of the last real mark.
        if (!hit.RiftMarkApplied)
            return;
        RemoteNoxRiftMarkApplications++;
        LastRemoteNoxRiftMarkDuration = hit.RiftMarkDuration;
    }

    /// <summary>
    /// Takes being shown and being heard as separate facts, so one call adds to one visual counter
    /// and to one audio counter. Roles, results, combo steps and age are recorded even if both were
    /// skipped.
    /// </summary>
    internal void CountBasicAttackHit(in NetworkBasicAttackHitState hit, int comboStep, float age, bool isShown, bool isHeard)
    {
        RemoteBasicAttackHitPresentations += One(isShown);
        RemoteBasicAttackHitLateSkipped += One(!isShown);
        RemoteBasicAttackHitTimelineSeeks += One(isShown && age > SeekAge);
        RemoteBasicAttackAudioPresentations += One(isHeard);
        RemoteBasicAttackAudioLateSkipped += One(!isHeard);
        RemoteBasicAttackHitRoleMask |= WireRole.Bit(WireRole.Clamped(hit.SourceRole));
        RemoteBasicAttackHitResultMask |= 1 << (int)hit.Result;
        RemoteBasicAttackHitComboMask |= 1 << comboStep;
        MaximumRemoteBasicAttackHitAge = MathF.Max(MaximumRemoteBasicAttackHitAge, age);
        LastRemoteBasicAttackHitPoint = hit.Position;
    }

    internal void CountBasicRiftMarkConsume(in NetworkBasicAttackHitState hit, bool isShown)
    {
        NetworkBasicRiftMarkConsumePresentations += One(isShown);
        NetworkBasicRiftMarkConsumeLateSkipped += One(!isShown);
        // Recorded even if the effect came too late to be shown. A negative bonus is stored as 0.
        LastNetworkRiftMarkBonusDamage = MathF.Max(hit.RiftMarkBonusDamage, 0f);
    }

    internal void CountRuneSpawn(float elapsed, bool isLate)
    {
        RemoteRuneProjectilesSpawned += One(!isLate);
        RemoteLateRuneProjectileSpawnsSkipped += One(isLate);
        LastRemoteRuneProjectileElapsed = elapsed;
    }

    /// <summary>
    /// Counts one ended rune, first by result and then, if it was aimed at a role, by whether
    /// another hero intercepted it. An intercepted hit on an aimed volley rune adds 1 to the
    /// resolutions, hits, slot results, targeted results and intercepted hits.
    /// </summary>
    internal void CountRuneResolution(in NetworkRuneProjectileState rune, bool isNewest)
    {
        RemoteRuneProjectileResolutions++;
        RemoteRuneProjectileHits += One(rune.Hit);
        RemoteRuneProjectileDodges += One(rune.Dodged);
        // Whatever neither hit nor was dodged is taken as expired, so a rune's result falls into
        // at least one of the three counts.
        RemoteRuneProjectileExpirations += One(!rune.Hit && !rune.Dodged);
        if (rune.Hit)
            LastRemoteRuneProjectileHitPoint = rune.ResolutionPoint;
        if (rune.Dodged)
            LastRemoteRuneProjectileDodgePoint = rune.ResolutionPoint;
        // Resolutions may be counted out of order. The caller's flag keeps an older one from
        // replacing the result of the newest.
        if (isNewest)
            (LastRemoteRuneProjectileHit, LastRemoteRuneProjectileResolutionPoint) = (rune.Hit, rune.ResolutionPoint);

        RemoteBossRuneSlotResults += One(rune.IsOfVolley);
        // A rune with no aimed role can't be intended or intercepted, so the counts below don't
        // apply to it.
        if (rune.AimedRole == null)
            return;
        RemoteTargetedBossRuneResults++;
        RemoteIntendedBossRuneHits += One(rune.Hit && !rune.IsIntercepted);
        RemoteIntendedBossRuneDodges += One(rune.Dodged && !rune.IsIntercepted);
        RemoteInterceptedBossRuneHits += One(rune.Hit && rune.IsIntercepted);
        RemoteInterceptedBossRuneDodges += One(rune.Dodged && rune.IsIntercepted);
    }

    /// <summary>
    /// Counts on top of CountRuneResolution and doesn't touch its totals. The caller decides that
    /// the result is the local hero's and supplies the role.
    /// </summary>
    internal void CountOwnRuneResult(in NetworkRuneProjectileState rune, HeroRoleId role)
    {
        RemoteLocalBossRuneResults++;
        RemoteLocalBossRuneHits += One(rune.Hit);
        RemoteLocalBossRuneDodges += One(rune.Dodged);
        RemoteLocalBossRuneClears += One(!rune.Hit && !rune.Dodged);
        LastRemoteLocalBossRuneRole = role;
    }

    internal void CountLayout(int heroes)
    {
        RemoteBossRuneReadabilityLayouts++;
        RemoteBossRuneReadabilityPlayers += heroes;
    }

    /// <summary>
    /// The surface, the sound and the drawn effect of a reaction may each be missing, so each has
    /// its own total. The counts by kind follow the sound or the drawing, not the surface.
    /// </summary>
    internal void CountBossReaction(BossRuneBossReaction reaction, float age, bool isOnSurface, bool isHeard, bool isDrawn)
    {
        RemoteBossRuneSurfaceReactions += One(isOnSurface);
        RemoteBossRuneBossAudioSignals += One(isHeard);
        RemoteBossRuneCoreFlareAudioSignals += One(isHeard && reaction == BossRuneBossReaction.CoreFlare);
        RemoteBossRuneEnergyBackflowAudioSignals += One(isHeard && reaction == BossRuneBossReaction.EnergyBackflow);
        RemoteBossRuneShieldCrackAudioSignals += One(isHeard && reaction == BossRuneBossReaction.ShieldCrack);
        RemoteBossRuneBossReactions += One(isDrawn);
        RemoteBossRuneCoreFlares += One(isDrawn && reaction == BossRuneBossReaction.CoreFlare);
        RemoteBossRuneEnergyBackflows += One(isDrawn && reaction == BossRuneBossReaction.EnergyBackflow);
        RemoteBossRuneShieldCracks += One(isDrawn && reaction == BossRuneBossReaction.ShieldCrack);
        MaximumBossRunePresentationAge = MathF.Max(MaximumBossRunePresentationAge, age);
        // The skew compares the ages of all three parts. If one didn't play, its last age would
        // belong to an earlier reaction and distort the result.
        if (!isOnSurface || !isHeard || !isDrawn)
            return;
        // The body is taken to exist, since a surface reaction was reported. The other two ages
        // are static and shared between enemies, so this must run right after the reaction, before
        // another one overwrites them.
        var skew = Spread(Body!.CoreResponse.LastPresentationAge, CombatFeedback.LastBossRuneBossReactionPlaybackOffset,
            BossRuneBossReactionVfx.LastPresentationAge);
        MaximumBossRunePresentationSkew = MathF.Max(MaximumBossRunePresentationSkew, skew);
        RemoteBossRuneSynchronizedPresentations += One(skew <= SynchronizedSkew);
    }

    /// <summary>
    /// Finds what one reaction produced by comparing the hero's running counts now with those
    /// captured before it. If accents went from 4 to 6, 2 are added. A snapshot taken after the
    /// reaction would give 0 throughout.
    /// </summary>
    internal void CountHeroReaction(IPartyMember hero, BossRuneCharacterReaction reaction, in HeroSigns before, float age)
    {
        var (visual, after) = (hero.Visual, HeroSigns.Of(hero.Visual));
        RemoteBossRuneAuthoredReactionTriggers++;
        RemoteBossRuneHitStaggerPresentations += One(reaction == BossRuneCharacterReaction.HitStagger);
        RemoteBossRuneDodgeRecoveryPresentations += One(reaction == BossRuneCharacterReaction.DodgeRecovery);
        RemoteBossRuneInterceptGuardPresentations += One(reaction == BossRuneCharacterReaction.InterceptGuard);
        RemoteBossRuneSocketAccents += after.Accents - before.Accents;
        RemoteBossRuneSocketTrails += after.Trails - before.Trails;
        RemoteBossRuneRoleGlyphs += after.Glyphs - before.Glyphs;
        RemoteBossRuneContactSockets += after.Sockets - before.Sockets;
        RemoteBossRuneDodgeAfterimages += after.Afterimages - before.Afterimages;
        RemoteBossRuneImpactHolds += after.Holds - before.Holds;
        RemoteBossRuneImpactHoldLateSkips += after.LateHolds - before.LateHolds;
        // Merges the whole mask that the hero's visual holds, not a difference as in the lines
        // above.
        RemoteBossRuneContactSocketMask |= visual.BossRuneContactSocketMask;
        // The shifted value is 0 when no accent was added, so a role gets its bit from an accent
        // that appeared during this reaction.
        RemoteBossRuneSocketRoleMask |= One(after.Accents > before.Accents) << (int)hero.RoleId;
        // Without a new glyph, the glyph's last age would describe an earlier reaction, so no skew
        // is measured.
        if (after.Glyphs == before.Glyphs)
            return;
        var skew = Spread(age, visual.LastBossRunePresentationAge, visual.LastBossRuneRoleGlyphPresentationAge);
        MaximumBossRunePlayerPresentationSkew = MathF.Max(MaximumBossRunePlayerPresentationSkew, skew);
        RemoteBossRunePlayerSynchronizedPresentations += One(skew <= SynchronizedSkew);
    }

    /// <param name="contact">Where the trail ended and the sound was played.</param>
    internal void CountRuneContact(IPartyMember hero, BossRuneCharacterReaction reaction, Vector3 contact, float age, bool converges, bool isHeard)
    {
        // A silent contact has one of two causes: its time was over, or the sound was held back as
        // a duplicate. Heard, late and duplicate therefore exclude each other, and one call raises
        // exactly one of them.
        var isLate = !isHeard && CombatFeedback.IsBossRuneContactOver(reaction, hero.RoleId, age);
        RemoteBossRuneSocketConvergences += One(converges);
        RemoteBossRuneSocketConvergenceLateSkips += One(!converges);
        // Set even if the trail didn't converge, as the audio role mask below is set even without
        // a sound. Both tell which roles had a contact, not which succeeded.
        RemoteBossRuneSocketConvergenceRoleMask |= WireRole.Bit(hero.RoleId);
        RemoteBossRuneContactAudioSignals += One(isHeard);
        RemoteBossRuneContactAudioLateSkips += One(isLate);
        RemoteBossRuneContactAudioDuplicateSuppressions += One(!isHeard && !isLate);
        RemoteBossRuneContactAudioRoleMask |= WireRole.Bit(hero.RoleId);
        // Measured against the hero's contact position at the time of this call, so a delay in
        // which the hero moves would appear as error. The distance enters a maximum only if the
        // matching effect took place.
        var error = Vector3.Distance(contact, hero.Visual.GetBossRuneContactPosition(reaction));
        if (converges)
            MaximumRemoteBossRuneSocketConvergenceEndpointError = MathF.Max(MaximumRemoteBossRuneSocketConvergenceEndpointError, error);
        if (isHeard)
            MaximumRemoteBossRuneContactAudioSocketError = MathF.Max(MaximumRemoteBossRuneContactAudioSocketError, error);
    }

    /// <summary>
    /// Lets a condition be added to a counter or shifted into a mask without a branch, so both
    /// sides of a split can be counted in adjacent lines.
    /// </summary>
    private static int One(bool happened) => happened ? 1 : 0;

    /// <summary>
    /// The distance between the largest and the smallest of three values, in any order: 0.10, 0.13
    /// and 0.12 give 0.03. Equal values give 0.
    /// </summary>
    private static float Spread(float a, float b, float c) => MathF.Max(a, MathF.Max(b, c)) - MathF.Min(a, MathF.Min(b, c));
}
