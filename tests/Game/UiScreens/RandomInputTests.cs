namespace Pellwicks.Tovrin.Tests.UiScreens;

/// <summary>
/// Whatever was pressed, a calm player gets back into a fight. For a long run, set TOVRIN_RANDOM_GAMES to the number of games,
/// and TOVRIN_RANDOM_SEED to the first one's seed.
/// </summary>
public sealed class RandomInputTests(ITestOutputHelper output)
{
    private const int Bouts = 8;
    private const int FramesPerBout = 800;
    private const int MostCalmSteps = 50; // a downed hero bleeds out within them
    private const float CalmSeconds = 1.1f; // longer than a party waits before its rematch, and hands rest after a lost one

    // What leads on, where it can be clicked.
    private static readonly string[] WaysOn
        = ["Leave or Rejoin", "Close Hub", "Close Showcase", "Ridu", "Route 1", "Blessing 1", "Restart", "Party Ready"];

    public static TheoryData<int> Seeds => [.. Enumerable.Range(Setting("TOVRIN_RANDOM_SEED", 1), Setting("TOVRIN_RANDOM_GAMES", 2))];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void RandomInputAlwaysLeavesAWayOn(int seed)
    {
        using var test = new TestApp(options: new() { Seed = seed, Machine = new MemoryLine(seed).AddMachine() });
        GameStart.Begin(test.App);
        var ui = test.Scene.First<TovrinRuntimeUi>()!;
        var player = new RandomPlayer(test.App, ui.Game, seed);
        var stops = new List<string>();
        for (var bout = 0; bout < Bouts && !test.App.IsQuitting; bout++)
        {
            player.Play(FramesPerBout);
            player.LetGo();
            stops.Add($"{ui.Game.Phase}:{ui.Game.Wave}");
            Assert.True(TryReachFight(test, ui), $"Stuck after bout {bout} in {ui.Game.Phase}, paused {ui.Game.IsPaused}, "
                + $"in a session {ui.Game.IsInSession}, with {string.Join(", ", Clickable(ui).Select(static button => button.Name))}.");
        }

        output.WriteLine($"{test.App.Clock.Frame} frames; {string.Join(" ", stops)}");
    }

    private static int Setting(string name, int otherwise)
        => int.TryParse(Environment.GetEnvironmentVariable(name), out var value) ? value : otherwise;

    /// <summary>Clicks what leads on, and presses Escape where nothing does. True once the hero walks, or the player has quit.</summary>
    private static bool TryReachFight(TestApp test, TovrinRuntimeUi ui)
    {
        var (game, input) = (ui.Game, test.App.Input);
        test.App.Clock.FixedStep = 1f / 60f;
        for (var step = 0; step < MostCalmSteps && !test.App.IsQuitting; step++)
        {
            test.Run(CalmSeconds);
            var buttons = Clickable(ui);
            if (WaysOn.Select(name => buttons.Find(button => button.Name == name)).FirstOrDefault(LeadsOn) is { } way)
            {
                input.MoveMouse(way.Rect.ScreenRect.Center);
                input.Tap(input.Mouse.LeftButton);
            }
            else if (!game.IsFightOn || ui.Pause.IsOpen || ui.Settings.IsOpen || ui.Quit.IsOpen)
            {
                input.Tap(Key.Escape);
            }
            else if (Walks(test, game.Player))
            {
                return true;
            }
        }

        return test.App.IsQuitting;

        bool LeadsOn(UiButton? button) => button?.Name switch
        {
            null => false,
            "Leave or Rejoin" => game.IsInSession && !game.LeadsRun,
            "Party Ready" => game.ShowUpgradeChoices && NetworkSessionLauncher.Active is { IsLocalReady: false },
            _ => true,
        };
    }

    private static bool Walks(TestApp test, PlayerHero hero)
    {
        var (from, key) = (hero.Position, hero.Position.X < 0f ? Key.D : Key.A);
        test.App.Input.Press(key);
        test.Run(seconds: 0.2f);
        test.App.Input.Release(key);
        return !hero.IsDowned && Vector3.Distance(from, hero.Position) > 0.3f;
    }

    private static List<UiButton> Clickable(TovrinRuntimeUi ui)
    {
        var buttons = new List<UiButton>();
        ui.Owner.GetInChildren(buttons);
        return buttons.FindAll(button => button.IsUsable && ui.App.Ui.ObjectAt(button.Rect.ScreenRect.Center)?.IsWithin(button.Owner) == true);
    }
}
