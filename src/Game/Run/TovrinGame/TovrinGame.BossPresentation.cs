/*
 * Stages what the party sees around bosses and room specialists, and tells the rest of the game
 * through flags and countdowns what is playing. An arrival takes two steps: QueueArrival stores
 * who comes and where, and StartBossArrivalPresentation later consumes that and sets
 * BossArrivalRemaining. A defeat enters through PresentDefeat and goes to the finisher, the
 * victory or the purification. StepBossPresentations runs the three countdowns down, and the
 * properties that report an arrival, purification or second phase test them against zero.
 * ForgetRun calls EndBossPresentations so that nothing carries over into the next run.
 */
namespace Pellwicks.Tovrin.Run;

// The arrival, the second phase and the end of bosses and room specialists, as the party sees them.
public sealed partial class TovrinGame
{
    private const float SpecialistArrivalSeconds = 1.15f;
    private const float SwarmArrivalSeconds = 1.65f;
    private const float WardenArrivalSeconds = 2.2f;
    private const float PurificationSeconds = 1.45f;
    private const float PhaseBannerSeconds = 1.35f;

    private static readonly Color SwarmColor = new(1f, 0.18f, 0.45f);
    private static readonly Color WardenColor = new(0.24f, 0.9f, 1f);

    /// <summary>
    /// PrewarmBossFissureMarkers calls each entry with 1, 2 and so on up to Most, one call a frame.
    /// </summary>
    private static readonly (Func<int, bool> Prewarm, int Most)[] BossPools =
    [
        (EnemyAttackTelegraph.PrewarmBossRuneLine, 4),
        (BossSafeLaneIndicator.Prewarm, 2),
        (BossFissureTargetIndicator.Prewarm, 2),
        (EnemyProjectile.Prewarm, 4),
    ];

    /// <summary>
    /// Set by StartRun and cleared by CompleteHeroIntroPresentation, which does nothing while it is
    /// false, so the stage is taken down once.
    /// </summary>
    private bool isHeroIntroStaged;
    private bool bossArrivalPending;
    private bool hasBossFallen; // a guest knows it from the presentation, a moment before a snapshot says so
    /// <summary>
    /// Stays set after the arrival has begun, because IsSpecialistArrivalActive looks it up for as
    /// long as the countdown runs.
    /// </summary>
    private EnemyArchetype bossArrivalArchetype;
    private Vector3 bossArrivalTarget;
    /// <summary>
    /// Kept so that a second arrival does not start the prewarming again while it still runs.
    /// </summary>
    private Routine? bossMarkerPrewarm;

    /// <summary>Seconds left of the arrival of a boss or a room specialist.</summary>
    public float BossArrivalRemaining { get; private set; }

    public float SpecialistPurificationRemaining { get; private set; }
    public float SpecialistPhaseRemaining { get; private set; }

    /// <summary>The warden waits above the room until the party looks.</summary>
    public bool ShouldHoldRiftWardenArrival => bossArrivalPending || IsHeroIntroPlaying;

    /// <summary>
    /// Bosses and specialists share the countdown, so it cannot tell the warden by itself; the
    /// planned boss and the room's own animation must agree.
    /// </summary>
    public bool IsRiftWardenArrivalActive => BossArrivalRemaining > 0f && PlannedBossArchetype == EnemyArchetype.RiftWarden
        && roomEnvironment.RiftWardenArrivalActive;

    /// <summary>From 0 to 1.</summary>
    public float RiftWardenArrivalProgress => roomEnvironment.RiftWardenArrivalProgress;

    /// <summary>
    /// The bounds belong to the later title: 0.3 already shows the second and 0.72 the third.
    /// </summary>
    public string RiftWardenArrivalTitle => RiftWardenArrivalProgress switch
    {
        < 0.3f => "PRISM SANCTUM // CROWN AWAKENING",
        < 0.72f => "RIFT CONVERGENCE // WARDEN DESCENDING",
        _ => "VEVI VAVEDI // THE SANCTUM OPENS",
    };

    public bool IsSpecialistArrivalActive => BossArrivalRemaining > 0f && EnemyCatalog.Get(bossArrivalArchetype).Specialist != null;
    /// <summary>
    /// Keeps its last value when the countdown ends, so read it only while
    /// IsSpecialistArrivalActive is true.
    /// </summary>
    public SpecialistMoment SpecialistArrival { get; private set; }
    public bool IsSpecialistPurificationActive => SpecialistPurificationRemaining > 0f;
    public SpecialistMoment SpecialistPurification { get; private set; }
    public bool IsSpecialistPhasePresentationActive => SpecialistPhaseRemaining > 0f;
    public SpecialistMoment SpecialistPhase { get; private set; }

    public bool IsBossFinisherActive => bossFinisherPresentation.Active;
    public bool BossFinisherImpactTriggered => bossFinisherPresentation.ImpactTriggered;
    public bool IsBossVictorySequencePlaying => bossVictoryPresentation.Active;
    public bool IsBossRewardAttracting => bossVictoryPresentation.RewardAttracting;
    public bool IsBossRewardCollected => bossVictoryPresentation.RewardCollected;
    public string BossRewardDisplayName => bossVictoryPresentation.RewardDisplayName;
    public bool IsBossCinematicPlaying => IsBossFinisherActive || IsBossVictorySequencePlaying;
    public bool IsBossPresentationPlaying => IsBossCinematicPlaying || IsRiftWardenArrivalActive
        || (IsVictoryCertain && Phase == RunPhase.Fight); // also from the end of the victory scene to the result

    /// <summary>Shows on a client the arrival that the host saw.</summary>
    public void PlayReplicatedBossArrival(EnemyArchetype archetype, Vector3 position)
    {
        // An arrival that is still waiting to start is kept, and the newer message is dropped.
        if (!NetworkReplicaActive || bossArrivalPending)
            return;
        // A message repeated during the arrival must not restart it. Of the archetypes without
        // specialist data only the warden gets through; the others queue nothing here.
        if (EnemyCatalog.Get(archetype).Specialist != null
                ? !IsSpecialistArrivalActive
                : archetype == EnemyArchetype.RiftWarden && !IsRiftWardenArrivalActive)
            QueueArrival(archetype, position);
    }

    /// <summary>What the fall of a boss or a room specialist sets off around it.</summary>
    public void PresentDefeat(EnemyAgent enemy, bool byFinalExecution)
    {
        // Only one of the two boss scenes is started here, since the finisher leads into the
        // victory; starting both would play the victory twice over.
        if (enemy.IsBoss && byFinalExecution)
            PlayBossFinisherPresentation(enemy.Position, enemy.Archetype);
        else if (enemy.IsBoss)
            PlayBossVictoryPresentation(enemy.Position + Vectors.Up * 1.2f, enemy.Archetype);
        else
            PlaySpecialistPurification(enemy.Archetype, enemy.Position);
    }

    public void PlaySpecialistPurification(EnemyArchetype archetype, Vector3 position)
    {
        // Archetypes without specialist data end here, so PresentDefeat may pass on whatever is
        // not a boss.
        if (EnemyCatalog.Get(archetype).Specialist is not { Purification: var moment })
            return;

        SpecialistPurification = moment;
        SpecialistPurificationRemaining = PurificationSeconds;

        // An enemy may fall above the floor; the room effect, relic and ring need the point
        // beneath it.
        var ground = ArenaFloor.Below(position);
        roomEnvironment.PlaySpecialistPurification(archetype, ground);
        SpecialistRelicPresentation.Play(this, archetype, ground);
        CombatVfx.Ring(ground, moment.Color, moment.Radius, duration: 0.42f);
        CombatVfx.Burst(ground + Vectors.Up * 0.8f, moment.Color, moment.Sparks, radius: 3.1f, lifetime: 0.38f);
        CombatCameraFeedback.Impulse(shake: 0.055f, duration: 0.28f, zoom: 0.65f, hitStop: 0f);
    }

    public void PlaySpecialistPhaseTransition(EnemyAgent specialist)
    {
        // The existence check comes first because Kind is read from the enemy right after it.
        if (!specialist.Exists() || specialist.Kind.Specialist is not { SecondPhase: var moment })
            return;
        SpecialistPhase = moment;
        SpecialistPhaseRemaining = PhaseBannerSeconds;
    }

    /// <summary>The joint last blow. It hands over to the victory by itself.</summary>
    public void PlayBossFinisherPresentation(Vector3 position, EnemyArchetype archetype)
    {
        hasBossFallen = true;
        bossFinisherPresentation.Play(position, bossVictoryPresentation, templeState, archetype);
    }

    public void PlayBossVictoryPresentation(Vector3 position, EnemyArchetype archetype)
    {
        // Set here as well as in the finisher, because a boss that falls to an ordinary blow comes
        // straight to this method.
        hasBossFallen = true;
        bossVictoryPresentation.Play(position, templeState, archetype);
    }

    /// <summary>
    /// Holds a single arrival: a second call before the start replaces the first.
    /// </summary>
    private void QueueArrival(EnemyArchetype archetype, Vector3 position)
    {
        bossArrivalArchetype = archetype;
        bossArrivalTarget = ArenaFloor.Below(position);
        bossArrivalPending = true;
    }

    /// <summary>
    /// Plays whatever was queued last without looking at bossArrivalPending, so the caller has to
    /// check that first.
    /// </summary>
    private void StartBossArrivalPresentation()
    {
        var (archetype, target) = (bossArrivalArchetype, bossArrivalTarget);
        var isWarden = archetype == EnemyArchetype.RiftWarden;
        // Leaves before the pending flag is cleared, so the arrival stays queued and
        // ShouldHoldRiftWardenArrival stays true until the sanctum is ready.
        if (isWarden && !roomEnvironment.PrismSanctumReady)
            return; // the next frame tries again

        bossArrivalPending = false;
        templeState.PlayBossArrival();
        roomEnvironment.PlayBossArrival(archetype, target);
        CombatFeedback.PlayBossArrival();
        // Specialists branch off here: they have a shorter arrival and camera focus of their own,
        // and need no boss pools.
        if (EnemyCatalog.Get(archetype).Specialist is { Arrival: var moment })
        {
            PresentSpecialistArrival(moment, target);
            return;
        }

        // Must be set before the camera call below, which takes it as the length of its focus: 2.2
        // seconds for the warden, 1.65 for another boss.
        BossArrivalRemaining = isWarden ? WardenArrivalSeconds : SwarmArrivalSeconds;
        if (bossMarkerPrewarm is null or { IsDone: true })
            bossMarkerPrewarm = Run(PrewarmBossFissureMarkers());
        CombatCameraFeedback.PlayBossArrivalFocus(target + Vectors.Up * 1.2f, BossArrivalRemaining);
        CombatVfx.Ring(target, isWarden ? WardenColor : SwarmColor, radius: isWarden ? 4.8f : 3.8f, duration: 0.38f);
    }

    private void PresentSpecialistArrival(SpecialistMoment moment, Vector3 target)
    {
        SpecialistArrival = moment;
        BossArrivalRemaining = SpecialistArrivalSeconds;
        CombatCameraFeedback.PlaySpecialistArrivalFocus(target + Vectors.Up * 1.05f, BossArrivalRemaining);
        CombatVfx.Burst(target + Vectors.Up * 0.9f, moment.Color, moment.Sparks, moment.Radius, lifetime: 0.3f);
        CombatVfx.Ring(target, moment.Color, radius: 2.55f, duration: 0.28f);
    }

    /// <summary>Fills the pools of the boss fight one object a frame, so that its first volley brings no hitch.</summary>
    private static IEnumerator<Wait> PrewarmBossFissureMarkers()
    {
        // Leaves the frame in which the arrival starts free of pool work. With 4, 2, 2 and 4 pool
        // calls the routine waits 14 times: here, after each of the 12 calls, and between the two
        // warnings.
        yield return Wait.NextFrame;
        foreach (var (prewarm, most) in BossPools)
            for (var count = 1; count <= most; count++)
            {
                prewarm(count);
                yield return Wait.NextFrame;
            }

        CombatFeedback.PrewarmBossWarning(NetworkEnemyAction.BossPulse);
        yield return Wait.NextFrame;
        CombatFeedback.PrewarmBossWarning(NetworkEnemyAction.BossFissure);
    }

    private void StepBossPresentations(float dt)
    {
        BossArrivalRemaining = Less(BossArrivalRemaining, dt);
        SpecialistPurificationRemaining = Less(SpecialistPurificationRemaining, dt);
        SpecialistPhaseRemaining = Less(SpecialistPhaseRemaining, dt);
    }

    /// <summary>
    /// Also drops an arrival that is queued but not started, which would otherwise play in the next
    /// run. The stored moments and archetype may stay, as they count only while a countdown runs;
    /// hasBossFallen is cleared by ForgetRun itself.
    /// </summary>
    private void EndBossPresentations()
    {
        bossArrivalPending = false;
        BossArrivalRemaining = SpecialistPurificationRemaining = SpecialistPhaseRemaining = 0f;
    }
}
