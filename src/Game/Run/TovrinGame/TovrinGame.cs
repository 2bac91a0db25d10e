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

    private readonly RunLedger ledger = new();
    private RunProgress progress = RunProgress.Start(seed: 1, ExpeditionDifficultyId.Standard);

    public PlayerHero Player { get; private set; } = null!; // built with the scene, and never destroyed

    /// <summary>The living enemies, in the order in which they came.</summary>
    public List<EnemyAgent> Enemies { get; } = [];

    /// <summary>The heroes that the game plays. In network play there are none.</summary>
    public List<CoopCompanion> Companions { get; } = [];

    public Party Party => field ??= new(Player, Companions);

    /// <summary>An enemy was beaten, and brought so many shards.</summary>
    public event Action<EnemyAgent, int>? EnemyDefeated;

    public RunProgress Progress => progress;

    /// <summary>The number of the room, from 1 to 5.</summary>
    public int Wave => progress.Wave;

    public int Shards => progress.Shards;
    public int DefeatedEnemies => progress.DefeatedEnemies;

    /// <summary>Seconds of play, without choices and pauses.</summary>
    public float RunSeconds => progress.RunSeconds;

    public ExpeditionDifficultyId DifficultyId => progress.Difficulty;
    public ExpeditionDifficultyDefinition Difficulty => ExpeditionDifficultyCatalog.Get(DifficultyId);

    public float SpawnProtectionRemaining { get; private set; }
    public float WaveStartRemaining { get; private set; }

    /// <summary>Nobody in the party can be hurt yet.</summary>
    public bool IsSpawnProtected => SpawnProtectionRemaining > 0f;

    /// <summary>The latest event of the run, in one line.</summary>
    public string LastRoomEffect { get; private set; } = "";

    public bool HasCheckpoint => ExpeditionCheckpoint.HasCheckpoint;
    public string CheckpointSummary => ExpeditionCheckpoint.Summary;

    /// <summary>The nearest point of the arena, at the same height.</summary>
    public Vector3 ClampToArena(Vector3 position)
        => Vectors.ClampLength(position.Flat(), ArenaRadius).WithY(position.Y);

    protected override void Step(float dt)
    {
        StepPhase(dt);
        if (IsHeroIntroPlaying)
            return; // the run begins when the introduction ends
        if (bossArrivalPending && !IsRoomTransitioning)
            StartBossArrivalPresentation();
        if (!IsFightOn && !NetworkReplicaActive)
            return;

        StepBossPresentations(dt);
        StepPartyCommand(dt);
        SpawnProtectionRemaining = Less(SpawnProtectionRemaining, dt);
        WaveStartRemaining = Less(WaveStartRemaining, dt);
        if (!NetworkReplicaActive) // a replica's comes from the host
            progress.RunSeconds += dt;
    }

    protected override void Quitting() => SettleVictory();

    private static float Less(float remaining, float dt) => MathF.Max(remaining - dt, 0f);
}
