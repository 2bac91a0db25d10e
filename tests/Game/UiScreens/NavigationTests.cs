/*
 * Checks that the screens can be used without a mouse: where the selection starts, where arrows
 * and the gamepad take it, and where it returns when a dialog closes. The tests press through
 * Screens and compare Screens.Selected, while AssertAllReached looks for controls that the
 * selection cannot get to. Others guard against presses that come twice or faster than a frame.
 * One builds bare buttons and examines the links that MenuNavigation.ConfigureChoiceRow gives
 * them.
 */
namespace Pellwicks.Tovrin.Tests.UiScreens;

public sealed class NavigationTests
{
    [Fact]
    public void AClickBesideTheLanguageListClosesItAndCounts()
    {
        using var screens = new Screens();
        screens.Click("Expedition Hub");
        screens.Click("UI Language");
        // One click has to do both: close the list and press the button that lies beside it.
        screens.Click("Close Hub");
        Assert.Equal("heroes", screens.Open);
    }

    [Theory]
    [InlineData(false, "Ridu")]
    [InlineData(true, "Continue Expedition")]
    public void AGamepadReachesEveryControl(bool hasCheckpoint, string first)
    {
        // SavedRun is an argument, so it is finished and its own Screens disposed of before these
        // are made. With a saved run the selection starts on the button that continues it.
        using var screens = hasCheckpoint ? new Screens(saved: SavedRun()) : new Screens();
        Assert.Equal(first, screens.Selected);
        screens.AssertAllReached();
        screens.Press(Key.H);
        Assert.Equal("Close Hub", screens.Selected);
        screens.AssertAllReached();
        screens.Press(Key.C);
        Assert.Equal("Close Showcase", screens.Selected);
        screens.AssertAllReached();
        screens.Click("Party Lineup Toggle");
        screens.AssertAllReached();
        screens.Press(Key.C);
        screens.Press(screens.Pad.Start);
        Assert.Equal("Resume", screens.Selected);
        screens.AssertAllReached("Paused");
        screens.Click("Pause Settings");
        Assert.Equal("전체 음량 Volume", screens.Selected);
        screens.AssertAllReached("Settings Backdrop", "UI Language");
        screens.Press(screens.Pad.East);

        // The focus goes back to where it was. A mouse may drop it; a gamepad finds it again.
        screens.Press(screens.Pad.Start);
        Assert.Equal(first, screens.Selected);
        // There is nothing to click in this corner, so the press takes the selection away. The
        // shoulder button moves nothing by itself, but it shows that a gamepad is in use, and that
        // brings the selection back.
        screens.Input.MoveMouse(new(3f, 3f));
        screens.Frame();
        screens.Press(screens.Input.Mouse.LeftButton);
        Assert.Null(screens.Selected);
        screens.Press(screens.Pad.LeftShoulder);
        Assert.Equal(first, screens.Selected);
    }

    [Theory]
    [InlineData(Key.Escape, true, Key.RightArrow)]
    [InlineData(Key.Escape, false, Key.Escape, Key.Escape)]
    [InlineData(Key.H, true, Key.LeftArrow)]
    [InlineData(Key.C, false, Key.RightArrow)]
    public void PressingTwiceOnWhatClosesAMenuBeginsNoRun(Key menu, bool byPad, params Key[] between)
    {
        using var screens = new Screens();
        var submit = byPad ? screens.Pad.South : screens.Input.Keyboard[Key.Enter];
        screens.Press(menu);
        // The first press lands on the button that closes the menu. The second would land on the
        // hero behind it and begin a run, so it has to be ignored.
        screens.Press(submit);
        screens.Press(submit);
        Assert.Equal("heroes", screens.Open);

        // Whoever presses something else between need not wait.
        foreach (var key in between)
            screens.Press(key);
        // After another key the same press counts at once. In the row with two Escapes, the first
        // opens the menu and the second closes it again.
        screens.Press(submit);
        Assert.False(screens.Game.ChoosingHero);
    }

    [Fact]
    public void HeroCardsFormARingAboveTheDifficulties()
    {
        using var screens = new Screens();
        // Starts on Ridu. Left wraps round to Nox, Right comes back to Ridu and goes on to Zidu.
        // Down reaches the difficulties, Up returns to the same hero, and Up again leaves the
        // cards for the toggle above. Walk yields lazily, so each press is made just before its
        // result is compared.
        Assert.Equal(["Nox", "Ridu", "Zidu", "표준", "Zidu", "Internet Mode Toggle"], Walk(
            screens.Pad.Dpad.Left, screens.Pad.Dpad.Right, screens.Pad.Dpad.Right, screens.Pad.Dpad.Down, screens.Pad.Dpad.Up, screens.Pad.Dpad.Up));

        IEnumerable<string?> Walk(params ButtonControl[] presses)
        {
            foreach (var press in presses)
            {
                screens.Press(press);
                yield return screens.Selected;
            }
        }
    }

    [Fact]
    public void RowsSkipWhatCannotBeUsed()
    {
        using var game = new TestApp();
        var screen = game.Scene.Create<UiScreen>("Screen");
        UiButton[] row = [Button("A"), Button("B"), Button("C")], below = [Button("D"), Button("E")];
        row[1].IsInteractable = below[0].IsInteractable = false;

        // B cannot be used, so A and C are each other's neighbour on both sides. The second link
        // is the way down: D lies below A but is disabled, so A points to itself there and not to
        // E.
        MenuNavigation.ConfigureChoiceRow(row, below);
        Assert.Equal(UiNavigation.Explicit(row[0], row[0], row[2], row[2]), row[0].Navigation);
        Assert.Equal(UiNavigation.Explicit(row[2], row[2], row[0], row[0]), row[2].Navigation);
        Assert.False(row[1].Navigation.IsExplicit);

        row[2].IsInteractable = false;
        below[0].IsInteractable = true;
        // The links are worked out by the call, so it is made again after the change. A is now
        // alone in its row and points to itself sideways, while its way down leads to D.
        MenuNavigation.ConfigureChoiceRow(row, below);
        Assert.Equal(UiNavigation.Explicit(row[0], below[0], row[0], row[0]), row[0].Navigation);

        UiButton Button(string name) => Widgets.CreateButton(name, screen, Color.White, out _);
    }

    [Fact]
    public void AFrameAndALineNameTheSelectedControl()
    {
        using var screens = new Screens();
        screens.Press(screens.Pad.Dpad.Right);
        Assert.Equal("선택: 브람   |   A: 실행   |   ≡: 메뉴", screens.TextOf("Menu Selection Prompt"));
        Assert.Equal((false, true), (HasRim("Ridu"), HasRim("Zidu")));
        // Both are measured within the safe area, so the numbers can be compared. With the same
        // centre and 12 more in width, the frame stands 6 beyond the card on either side.
        var (card, frame) = (screens.Rect("Zidu").RectIn(screens.Rect("Safe Area")),
            screens.Rect("Menu Selection Frame").RectIn(screens.Rect("Safe Area")));
        Assert.Equal(card.Center, frame.Center);
        Assert.Equal(card.Width + 12f, frame.Width, tolerance: 0.01f);

        screens.App.Files.RefusesWrites = true;
        SaveGameRepository.Save();
        screens.Frame();
        Assert.Equal("진행 저장 실패   |   선택: 브람   |   A: 실행   |   ≡: 메뉴", screens.TextOf("Menu Selection Prompt"));
        screens.App.Files.RefusesWrites = false;
        // A save that succeeds takes the warning away again; the next prompt is expected without
        // it.
        SaveGameRepository.Save();

        screens.Click("Run Seed");
        Assert.Equal("선택: 원정 시드   |   Enter: 입력 시작 · Esc: 입력 종료   |   Esc: 메뉴", screens.TextOf("Menu Selection Prompt"));
        // The other wordings are asked for directly, with no such device at hand. On mobile the
        // touch text wins, although the scheme handed over is Xbox.
        Assert.Equal("선택: 원정 시드   |   ×: 입력 시작 · ○: 입력 종료   |   OPTIONS: 메뉴",
            SelectionMarker.FormatSelectionPrompt("원정 시드", textEntry: true, InputPromptScheme.PlayStation, mobile: false));
        Assert.Equal("선택: 원정 시드   |   터치: 입력",
            SelectionMarker.FormatSelectionPrompt("원정 시드", textEntry: true, InputPromptScheme.Xbox, mobile: true));

        screens.Press(screens.Pad.Start); // ends the writing, and opens the menu
        Assert.Equal("heroes + menu", screens.Open);
        Assert.False(screens.IsShown("Menu Selection Frame"));
        screens.Press(screens.Pad.Start);
        Assert.Equal("Ridu", screens.Selected);

        bool HasRim(string name) => screens.Find(name).Get<UiOutline>()!.Enabled;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AnArrowTapShorterThanAFrameCounts(bool isSubmittedInTheSameFrame)
    {
        using var screens = new Screens();
        screens.Press(Key.Escape);
        screens.Click("Quit Game");
        // The question ignores an answer given too soon after it opens, so the test waits before
        // it taps.
        screens.Run(seconds: 0.5f);
        // The selection is on cancel, and the arrow must take it to confirm before Enter is
        // handled, even when both come in one frame. If the tap were lost, Enter would cancel and
        // nothing would quit.
        screens.Input.Tap(Key.RightArrow);
        if (!isSubmittedInTheSameFrame)
            screens.Frame();
        screens.Input.Tap(Key.Enter);
        screens.Frame();
        Assert.True(screens.Ui.Quit.IsQuitting);
    }

    [Theory]
    [InlineData(false, "Ridu")]
    [InlineData(true, "전체 음량 Volume")]
    public void AfterAClickOnEmptySpaceTheFirstArrowSelectsTheDefault(bool inSettings, string expected)
    {
        using var screens = new Screens();
        if (inSettings)
            screens.OpenSettings();
        screens.Input.MoveMouse(new(2f, 540f));
        screens.Press(screens.Input.Mouse.LeftButton);
        Assert.Null(screens.Selected);
        // With nothing selected, the arrow only brings the selection back. In the settings that is
        // the volume, which must stay at 1 and not be turned down by the same press.
        screens.Press(Key.LeftArrow);
        Assert.Equal((expected, 1f), (screens.Selected, CombatFeedback.MasterVolume));
    }

    /// <summary>
    /// Beginning a run leaves a checkpoint in the save data. The data is taken before the screens
    /// are disposed of, and the caller hands it to new ones.
    /// </summary>
    private static TovrinSaveData SavedRun()
    {
        using var screens = new Screens();
        screens.BeginRun();
        return SaveGameRepository.Data;
    }

    /// <summary>Walks every way from the selected control, and finds all that a mouse could click.</summary>
}
