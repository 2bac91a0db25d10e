/*
 * Asks for a pause in frames where the run cannot simply stop, and checks the phase, the pause
 * flag and the clock scale afterwards. TestRun drives the game frame by frame, so a request can be
 * placed in an exact frame. The panel order is read from a Screens instance instead, without
 * beginning a run.
 */
using Pellwicks.Tovrin.Tests.Run;

namespace Pellwicks.Tovrin.Tests.UiScreens;

/// <summary>A pause that is asked for at a moment at which the run cannot stop.</summary>
public sealed class PauseTests
{
    [Theory]
    [InlineData(RunPhase.HeroIntro, true)]
    [InlineData(RunPhase.HeroIntro, false)]
    [InlineData(RunPhase.Transition, true)]
    [InlineData(RunPhase.Transition, false)]
    public void TheFightWaitsForAPlayerWhoOpenedTheMenuOrLostTheGamepad(RunPhase during, bool losesPad)
    {
        using var run = new TestRun();
        var (game, input) = (run.Game, run.App.Input);
        var pad = input.ConnectGamepad("Pad");
        run.Frame();
        input.Tap(pad.LeftShoulder);
        run.Frame();
        if (during == RunPhase.HeroIntro)
        {
            game.SelectHero(HeroRoleId.Ridu);
        }
        else
        {
            run.Begin().ClearRoom();
            game.ChooseRoute(0);
            game.ChooseBlessing(0);
        }

        run.Frame();
        Assert.Equal(during, game.Phase);
        if (losesPad)
            input.Unplug(pad);
        else
            input.Tap(Key.Escape);
        // Read before the next frame passes: in the six seconds that follow, the run's clock may
        // move by no more than 0.05 s.
        var seconds = game.RunSeconds;
        run.Run(seconds: 6f);
        Assert.True(game.IsPaused);
        Assert.False(run.Scene.First<TovrinRuntimeUi>()!.HeroIntro.Root.Owner.IsActive); // what has ended does not stay behind the menu
        Assert.Equal(seconds, game.RunSeconds, tolerance: 0.05f);

        input.Tap(Key.Escape);
        run.Run(seconds: 0.5f);
        Assert.True(game.IsFightOn);
    }

    [Fact]
    public void MenuAndSettingsLieOverTheBarsOfTheIntroduction()
    {
        using var screens = new Screens();
        var panels = screens.Find("Safe Area").Children.ToArray();
        // IndexOf gives -1 for a panel that is no direct child of the safe area, and the lower
        // bound of 0 rejects it. With the menu at 7 and the settings at 9, the introduction has to
        // stand within 0 and 6.
        Assert.InRange(Place("Hero Introduction"), 0, Math.Min(Place("Pause Modal Backdrop"), Place("Settings Backdrop")) - 1);

        int Place(string panel) => Array.IndexOf(panels, screens.Find(panel));
    }

    [Fact]
    public void EscapeInTheFrameInWhichTheRouteChoiceOpensLeavesAWayOn()
    {
        var frames = 0;
        // The rehearsal counts the frames until the room is cleared; the second run repeats them
        // and taps Escape before the last. If the 201st check is the first to return true, that is
        // before frame 200. Both runs have to take the same course.
        using (var rehearsal = new TestRun().Begin())
            for (; !TestRun.StepTowardClear(rehearsal.Game) && frames < 3600; frames++)
                rehearsal.Frame();

        using var run = new TestRun().Begin();
        for (; frames > 0; frames--)
        {
            Assert.False(TestRun.StepTowardClear(run.Game));
            if (frames == 1)
                run.App.Input.Tap(Key.Escape);
            run.Frame();
        }

        Assert.Equal((true, false, 1f), (run.Game.ChoosingRoute, run.Game.IsPaused, run.App.Clock.Scale));
    }

    [Fact]
    public void APauseInTheFrameInWhichTheResultOpensDoesNotLast()
    {
        using var run = new TestRun().Begin();
        run.Game.TogglePause();
        run.Game.PlayerDefeated();
        Assert.Equal((true, false, 1f), (run.Game.IsRunOver, run.Game.IsPaused, run.App.Clock.Scale));
    }
}
