/*
 * Runs the game's built-in showcase check from its command-line option to its exit code.
 * GameStart.Begin starts it, ExitCodeOf lets frames pass until the game quits, and the log then
 * tells which checks failed. A test that disturbs the run does so between these two steps, after
 * the screens exist and before the check has reached them. Code 0 stands for a pass, 11 for a
 * failed check or an exception.
 */
using Pellwicks.Tovrin.Tests.UiScreens;

namespace Pellwicks.Tovrin.Tests.Diagnostics;

public sealed class SelfTestTests
{
    private const string Smoke = "-tovrinCharacterShowcaseSmoke";
    private const string Capture = "-tovrinCharacterShowcaseCapture";
    private const string Compact = "-tovrinShowcaseCompactSelectionCapture";

    [Theory]
    [InlineData("ko", Smoke, Capture)] // the smoke run wins
    [InlineData("ko", Smoke, Compact)]
    [InlineData("es", Smoke, Compact)]
    public void TheSmokeRunPasses(string language, params string[] arguments)
    {
        using var game = new TestApp(options: new() { Arguments = arguments, Language = language });
        GameStart.Begin(game.App);

        Assert.True(ExitCodeOf(game) == 0, string.Join('\n', game.Lines.Select(static line => line.Message)));
        Assert.Empty(FailedChecks(game));
        // At the default 60 frames a second a frame takes 16.67 ms, so average and peak are the
        // same.
        Assert.EndsWith("performance=True/16.67/16.67ms passed=True", game.Lines[^1].Message);
        Assert.Equal((1280, 720), (game.App.Screen.Width, game.App.Screen.Height));
    }

    /// <summary>
    /// From 30 to 300 ms a frame, the average frame time is the one check that fails; the others
    /// must not depend on how many frames a phase gets.
    /// </summary>
    [Theory]
    [InlineData(0.03f)]
    [InlineData(0.07f)]
    [InlineData(0.15f)]
    [InlineData(0.3f)]
    public void ASlowMachineFailsForItsFrameTimesAlone(float frameSeconds)
    {
        using var game = Begin(Smoke, frameSeconds);

        Assert.Equal(11, ExitCodeOf(game));
        Assert.Contains("ShowcaseLaunchAverageFrameMs", Assert.Single(FailedChecks(game)));
    }

    [Fact]
    public void ItPassesWithVibrationSwitchedOff()
    {
        using var game = Begin(Smoke);
        // Switched off after the start, so the run meets the setting in force and has to pass
        // without a single pulse.
        CombatFeedback.SetHaptics(false);

        Assert.Equal(0, ExitCodeOf(game));
        Assert.Contains("selectionSensory:True-3-3-0-", game.Lines[^2].Message);
    }

    [Fact]
    public void ItPassesOnAPhone()
    {
        using var game = new TestApp(options: new() { Arguments = [Smoke], IsMobile = true, Language = "ko", Width = 2400, Height = 1080 });
        GameStart.Begin(game.App);

        Assert.True(ExitCodeOf(game) == 0, string.Join('\n', FailedChecks(game)));
    }

    [Fact]
    public void ItStaysOpenAfterItsVerdictWhenAsked()
    {
        using var game = new TestApp(options: new() { Arguments = [Smoke, "-tovrinCharacterShowcaseHold"] });
        GameStart.Begin(game.App);
        game.Until(() => game.Lines.Any(static line => line.Message.EndsWith("passed=True")), atMost: 30f);

        // Until returns the time it waited, here the 12 s from the verdict to the exit.
        Assert.Equal(12f, game.Until(() => game.App.IsQuitting, atMost: 13f), tolerance: 0.1f);
        Assert.Equal(0, game.App.ExitCode);
    }

    [Fact]
    public void AButtonThatDoesNothingFailsItsPhaseAndTheRunGoesOn()
    {
        using var game = Begin(Smoke);
        // Found by name and disabled before the run presses it. Only the lineup phase turns False;
        // the phases after it are still judged.
        game.Scene.First<TovrinRuntimeUi>()!.Owner.Find("Zidu Lineup Select")!.Get<UiButton>()!.IsInteractable = false;

        Assert.Equal(11, ExitCodeOf(game));
        Assert.Contains("selectionLabels=True lineup=False confirmation=True intro=True", game.Lines[^1].Message);
    }

    [Fact]
    public void AnExceptionEndsTheRun()
    {
        using var game = Begin(Smoke);
        // Set before any frame runs, as the exception would otherwise fail the test itself.
        game.AllowFaults = true;
        game.Scene.First<TovrinRuntimeUi>()!.Owner.Find("Nox Lineup Select")!.Get<UiButton>()!.Clicked
            += static () => throw new InvalidOperationException("Broken");

        Assert.Equal(11, ExitCodeOf(game));
        Assert.Equal("InvalidOperationException: Broken", game.App.Log.FirstFault);
    }

    [Theory]
    [InlineData(Smoke, 0)]
    [InlineData(Capture, 12)] // without a window there are no pictures
    public void ThePlayersSavedRunStays(string option, int exitCode)
    {
        // The checkpoint is a real one, made by playing as Zidu. The check plays as Nox, so a run
        // resumed from the save would show in the hero's role.
        ExpeditionCheckpointData saved;
        using (var earlier = new Screens())
        {
            earlier.BeginRun("Zidu");
            saved = SaveGameRepository.Data.Checkpoint!;
        }

        using var game = new TestApp(options: new() { Arguments = [option] });
        // Put in place before the start, where a saved run could be picked up. Assert.Same then
        // compares the reference, so even an equal copy would fail.
        SaveGameRepository.Data.Checkpoint = saved;
        GameStart.Begin(game.App);

        Assert.Equal(exitCode, ExitCodeOf(game));
        Assert.Equal(HeroRoleId.Nox, game.Scene.First<TovrinGame>()!.Player.Role.Id);
        Assert.Same(saved, SaveGameRepository.Data.Checkpoint);
    }

    private static TestApp Begin(string option, float frameSeconds = 1f / 60f)
    {
        var game = new TestApp(frameSeconds, new() { Arguments = [option] });
        GameStart.Begin(game.App);
        return game;
    }

    /// <summary>
    /// The limit is 30 s of game time.
    /// </summary>
    private static int ExitCodeOf(TestApp game)
    {
        game.Until(() => game.App.IsQuitting, atMost: 30f);
        return game.App.ExitCode;
    }

    private static IEnumerable<string> FailedChecks(TestApp game)
        => game.Lines.Select(static line => line.Message).Where(static line => line.Contains("] failed: "));
}
