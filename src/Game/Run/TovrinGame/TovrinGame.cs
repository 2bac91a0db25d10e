namespace Pellwicks.Tovrin.Run;

/// <summary>Directs the run: its rooms, waves, choices, rewards and end. Here stands what its chapters share.</summary>
public sealed partial class TovrinGame : Component
{
    /// <summary>Everything happens within this distance of the middle of the world.</summary>
    public const float ArenaRadius = 9.5f;

    private const float HeroIntroDuration = 2.2f; // of real time

    private FollowCamera cameraRig = null!; // this and the next five are built with the scene
    private RiftTempleStateController templeState = null!;
    private ExpeditionRoomEnvironment roomEnvironment = null!;
    private EncounterObjectiveController objectiveController = null!;
    private BossVictoryPresentation bossVictoryPresentation = null!;
    private BossFinisherPresentation bossFinisherPresentation = null!;

    private double heroIntroEnd; // on the unscaled clock
    private double roomTransitionEnd; // on a client, on the unscaled clock

    public PlayerHero Player { get; private set; } = null!; // built with the scene, and never destroyed

    /// <summary>The living enemies, in the order in which they came.</summary>
    public List<EnemyAgent> Enemies { get; } = [];

    /// <summary>The heroes that the game plays. In network play there are none.</summary>
    public List<CoopCompanion> Companions { get; } = [];

    /// <summary>An enemy was beaten, and brought so many shards.</summary>
    public event Action<EnemyAgent, int>? EnemyDefeated;

    // Where the run stands. At most one of the choices is open.
    public bool ChoosingHero { get; private set; }
    public bool ChoosingRoute { get; private set; }
    public bool IsPaused { get; private set; }

    /// <summary>The run was lost.</summary>
    public bool IsRunOver { get; private set; }

    /// <summary>The run was won.</summary>
    public bool IsRunComplete { get; private set; }

    /// <summary>The number of the room, from 1 to 5.</summary>
    public int Wave { get; private set; } = 1;

    public int Shards { get; private set; }
    public int DefeatedEnemies { get; private set; }

    /// <summary>Seconds of play, without choices and pauses.</summary>
    public float RunSeconds { get; private set; }

    public ExpeditionDifficultyId DifficultyId { get; private set; } = ExpeditionDifficultyId.Standard;
    public ExpeditionDifficultyDefinition Difficulty => ExpeditionDifficultyCatalog.Get(DifficultyId);

    public float HeroIntroRemaining { get; private set; }
    public float RoomTransitionRemaining { get; private set; }
    public float SpawnProtectionRemaining { get; private set; }
    public float WaveStartRemaining { get; private set; }

    public bool IsHeroIntroPlaying => HeroIntroRemaining > 0f;
    public bool IsRoomTransitioning => RoomTransitionRemaining > 0f;

    /// <summary>Nobody in the party can be hurt yet.</summary>
    public bool IsSpawnProtected => SpawnProtectionRemaining > 0f;

    /// <summary>The latest news of the run, in one line.</summary>
    public string LastRoomEffect { get; private set; } = "";

    public bool HasCheckpoint => ExpeditionCheckpoint.HasCheckpoint;
    public string CheckpointSummary => ExpeditionCheckpoint.Summary;

    /// <summary>A development tool takes pictures, and wants no overlay.</summary>
    public bool DevelopmentPresentationCaptureActive { get; set; }

    /// <summary>The nearest point of the arena, at the same height.</summary>
    public Vector3 ClampToArena(Vector3 position)
        => Vectors.ClampLength(position.Flat(), ArenaRadius).WithY(position.Y);

    /// <summary>Stops or continues a game played alone, if it is at a point where that makes sense.</summary>
    public void TogglePause()
    {
        if (NetworkReplicaActive || IsRunOver || IsRunComplete || IsHeroIntroPlaying || IsRoomTransitioning
            || ChoosingHero || ChoosingRoute || Player.ShowUpgradeChoices)
            return;
        Player.ClearTransientInput();
        IsPaused = !IsPaused;
        Clock.Scale = IsPaused ? 0f : 1f;
    }

    protected override void Step(float dt)
    {
        if (IsHeroIntroPlaying)
        {
            HeroIntroRemaining = Left(heroIntroEnd);
            if (!IsHeroIntroPlaying)
                CompleteHeroIntroPresentation();
            else if (!NetworkReplicaActive)
                return; // the run begins when the introduction ends
        }

        if (NetworkReplicaActive)
            StepReplica(dt);
        else
            StepRun(dt);
    }

    private void StepRun(float dt)
    {
        if (bossArrivalPending)
            StartBossArrivalPresentation();

        if (IsRoomTransitioning && !IsPaused && !IsRunOver && !IsRunComplete)
        {
            RoomTransitionRemaining = Less(RoomTransitionRemaining, dt);
            if (!IsRoomTransitioning)
                CompleteRoomTransition();
        }

        if (ChoosingHero || ChoosingRoute || Player.ShowUpgradeChoices || IsRoomTransitioning || IsRunOver || IsRunComplete || IsPaused)
            return;

        RunSeconds += dt;
        SpawnProtectionRemaining = Less(SpawnProtectionRemaining, dt);
        StepBossPresentations(dt);
        WaveStartRemaining = Less(WaveStartRemaining, dt);
        StepPartyCommand(dt);
    }

    /// <summary>On a client only presentations run by themselves; everything else comes from the host.</summary>
    private void StepReplica(float dt)
    {
        if (IsRoomTransitioning)
            RoomTransitionRemaining = Left(roomTransitionEnd);
        if (bossArrivalPending && !IsRoomTransitioning)
            StartBossArrivalPresentation();
        StepBossPresentations(dt);
    }

    private float Left(double end) => (float)Math.Max(end - Clock.UnscaledTime, 0);

    private static float Less(float remaining, float dt) => MathF.Max(remaining - dt, 0f);
}
