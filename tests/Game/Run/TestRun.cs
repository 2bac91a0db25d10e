namespace Pellwicks.Tovrin.Tests.Run;

/// <summary>A run that a test leads from room to room. Its enemies fall when told to, and nobody fights beside the hero.</summary>
public sealed class TestRun : IDisposable
{
    private readonly string folder;
    private readonly bool ownsFolder;
    private readonly TestApp app;

    /// <param name="after">A run whose program ended without a word, as when the power fails. This one finds what it left on the disk.</param>
    /// <param name="options">Another screen than usual, or an option of the command line.</param>
    public TestRun(TestRun? after = null, AppOptions? options = null)
    {
        ownsFolder = after == null;
        folder = after?.folder ?? Directory.CreateTempSubdirectory("tovrin-").FullName;
        app = new(options: (options ?? new()) with { DataFolder = folder });
        GameStart.Begin(app.App);
        Game = app.Scene.First<TovrinGame>()!;
    }

    public TovrinGame Game { get; }
    public App App => app.App;
    public PlayerHero Hero => Game.Player;
    public Scene Scene => app.Scene;

    /// <summary>Starts a run and waits until it can be played.</summary>
    public TestRun Begin(HeroRoleId role = HeroRoleId.Ridu, string seed = "12345",
        ExpeditionDifficultyId difficulty = ExpeditionDifficultyId.Standard, bool companions = false)
    {
        Game.SetDifficulty(difficulty);
        Game.SetRunSeed(seed);
        Game.SelectHero(role);
        if (!companions)
        {
            foreach (var companion in Game.Companions)
                companion.Owner.Destroy();
            Game.Companions.Clear();
        }

        Until(() => !Game.IsHeroIntroPlaying);
        return this;
    }

    public void Run(float seconds) => app.Run(seconds);

    public void Frame() => app.Frame();

    /// <summary>Plays on until something is so, and answers the seconds that it took.</summary>
    public float Until(Func<bool> isSo, float atMost = 30f) => app.Until(isSo, atMost, () => Game.ObjectiveStatus.ToString());

    public void BeatEnemies()
    {
        foreach (var enemy in Game.Enemies.ToArray())
            Game.Defeat(enemy);
    }

    /// <summary>Beats everyone who comes, and does what the room asks, until the next choice or the end.</summary>
    public void ClearRoom() => Until(() => StepTowardClear(Game), atMost: 60f);

    /// <summary>One frame's share of that. True when the room is behind the party.</summary>
    public static bool StepTowardClear(TovrinGame game)
    {
        foreach (var enemy in game.Enemies.ToArray())
            game.Defeat(enemy);
        game.Player.Position = GoalPlace(game);
        return game.ChoosingRoute || game.IsRunComplete;
    }

    /// <summary>Goes on into the next room, with the first blessing.</summary>
    public void EnterRoom(ExpeditionRoomType room)
    {
        Game.ChooseRoute(Array.FindIndex(Game.RouteOptions, option => option.Type == room));
        Assert.Equal(room, Game.CurrentRoom.Type);
        Game.ChooseBlessing(0);
        Until(() => Game.Enemies.Count > 0);
    }

    /// <summary>Leads the run of the usual seed to its boss, who stands still, and waits until the floor begins to break.</summary>
    public EnemyAgent ReachBreakingFloor()
    {
        ExpeditionRoomType[] way = [ExpeditionRoomType.Combat, ExpeditionRoomType.Treasure, ExpeditionRoomType.Recovery, ExpeditionRoomType.Boss];
        foreach (var room in way)
        {
            ClearRoom();
            EnterRoom(room);
        }

        var boss = Game.Enemies[0];
        boss.SpawnDelay = float.MaxValue;
        while (boss.BossPhase < 2)
            boss.TakeDamage(50f, NetworkDamageKind.Basic, 0, boss.Position - boss.Forward);
        Until(() => Game.TryGetBossFloorHazard(out _, out _, out _));
        return boss;
    }

    public SceneObject Ring(int number) => Scene.Find($"Rift Seal Node {number}")!;

    /// <summary>Where the room wants somebody to stand.</summary>
    public static Vector3 GoalPlace(TovrinGame game)
    {
        if (game.ObjectiveType == EncounterObjectiveType.AttuneMoonwell)
            return new(0f, 1f, 6.5f);
        for (var i = 0; i < 3; i++)
            if ((game.ObjectiveSealMask & 1 << i) == 0 && game.Scene.Find($"Rift Seal Node {i + 1}") is { } ring)
                return ring.Position.WithY(1f);
        return new(0f, 1f, 0f);
    }

    public void Dispose()
    {
        app.Dispose();
        if (ownsFolder)
            Directory.Delete(folder, recursive: true);
    }
}
