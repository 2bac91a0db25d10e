/*
 * Drives the settings screen in a simulated application and checks what the player sees, selects
 * and feels. Input goes in through a `Screens` object as clicks, keys, pad and mouse states; `Run`
 * and `Frame` let time pass, and the results are read back as texts, rectangles, the selected
 * control and static settings such as `CombatFeedback`. Controls are looked up by name, some of
 * them Korean captions with a suffix, so renaming a control or moving its text breaks these tests.
 * Only the column test needs no application, as it calls the layout calculation directly.
 */
namespace Pellwicks.Tovrin.Tests.UiScreens;

public sealed class SettingsScreenTests
{
    /// <summary>
    /// Walks through three ways into the settings: from the hero choice, where no run can be
    /// paused; from a run, which pauses and goes on again; and from the pause menu, where closing
    /// them must not resume the run.
    /// </summary>
    [Fact]
    public void TheGameStandsStillWhileItsSettingsAreOpen()
    {
        using var screens = new Screens();
        Assert.False(screens.IsShown("Settings")); // the hero choice has them in its menu
        screens.OpenSettings(); // there is nothing to stop yet
        Assert.False(screens.Game.IsPaused);
        screens.Click("Close Settings");
        // With the settings closed, Escape has to leave the hero choice open.
        screens.Press(Key.Escape);
        Assert.Equal("heroes", screens.Open);

        screens.BeginRun();
        screens.Click("Settings");
        Assert.True(screens.Game.IsPaused);
        screens.Run(seconds: 0.5f); // or it would be a double click
        screens.Click("Close Settings");
        Assert.False(screens.Game.IsPaused);
        // Nothing may stay selected after closing, or the next confirm key in the run would still
        // press a button.
        Assert.Null(screens.Selected);

        screens.Press(Key.Escape);
        screens.Click("Pause Settings");
        screens.Press(Key.Escape);
        Assert.True(screens.Game.IsPaused); // it was before
    }

    /// <summary>
    /// Follows changes from the control to the live value, the hint line and the stored preference.
    /// </summary>
    [Fact]
    public void EveryChangeHoldsAtOnceAndIsStored()
    {
        using var screens = new Screens();
        screens.OpenSettings();
        // The master volume has the focus on opening, so one step left takes it from 1 to 0.95
        // without a click.
        screens.Press(Key.LeftArrow);
        Assert.Equal(0.95f, CombatFeedback.MasterVolume, tolerance: 0.001f);
        Assert.Equal("전체 음량 95% · 확인음", screens.TextOf("Rebind Hint"));
        screens.Press(Key.DownArrow);
        screens.Press(Key.RightArrow);
        Assert.Equal(0.85f, CombatFeedback.SfxVolume, tolerance: 0.001f);
        // The fallback is 0, so a value that was not stored fails here instead of passing by its
        // default.
        Assert.Equal(0.85f, screens.App.Preferences.GetFloat(CombatFeedback.SfxVolumeKey, 0f), tolerance: 0.001f);

        screens.Click("Motion Feedback");
        Assert.Equal((MotionFeedbackLevel.Off, "움직임 · 끔"), (AccessibilitySettings.MotionLevel, screens.TextOf("Motion Feedback")));
        screens.Click("Color Vision");
        Assert.Equal("색각 · 적록", screens.TextOf("Color Vision"));
        // The preview swatch is compared with the palette's own danger colour after the switch, so
        // it must have been repainted for the new mode.
        Assert.Equal(AccessibilitySettings.SemanticColor(SemanticColorPurpose.Danger), screens.Find("Meaning Preview 2").Get<UiImage>()!.Color);
        // Messages about a change are temporary: 1.4 seconds later the hint line names the input
        // device again.
        screens.Run(seconds: 1.4f);
        Assert.Equal("키보드 조작", screens.TextOf("Rebind Hint"));
    }

    /// <summary>
    /// Switching off has to give a last pulse too, so the loop clicks the same toggle twice, first
    /// to off and then to on.
    /// </summary>
    [Fact]
    public void VibrationIsFeltWheneverItIsSwitched()
    {
        using var screens = new Screens();
        screens.Press(screens.Pad.LeftShoulder);
        screens.Ui.Settings.Toggle();
        screens.Run(seconds: 0.1f);
        foreach (var isEnabled in (bool[])[false, true])
        {
            // Checked before each click: on the second pass it also proves that the first pulse
            // ended within the 0.2 seconds.
            Assert.Equal(0f, screens.Pad.LowMotor);
            screens.Find("Haptics").Get<UiToggle>()!.Click();
            Assert.Equal(isEnabled, CombatFeedback.HapticsEnabled);
            Assert.True(screens.Pad.LowMotor > 0f);
            screens.Run(seconds: 0.2f);
        }
    }

    /// <summary>
    /// The stick leans along Y, yet the bars fill along X, so the meter shows how far it leans and
    /// not where to. At 0.1 the raw bar stands at 0.1 and the filtered one at exactly 0; at 0.6 the
    /// filtered one lies between 0.3 and 0.59, as the deadzone takes its share.
    /// </summary>
    [Theory]
    [InlineData(0.1f, false)]
    [InlineData(0.6f, true)]
    public void TheMeterShowsTheStickBeforeAndAfterItsDeadzone(float lean, bool counts)
    {
        using var screens = new Screens();
        screens.Press(screens.Pad.LeftShoulder);
        screens.Ui.Settings.Toggle();
        screens.Input.Lean(screens.Pad.LeftStick, new(0f, lean));
        screens.Frame();

        Assert.Equal(lean, screens.Rect("Raw Stick Input").AnchorMax.X, tolerance: 0.01f);
        Assert.InRange(screens.Rect("Filtered Stick Input").AnchorMax.X, counts ? 0.3f : 0f, counts ? lean - 0.01f : 0f);
        Assert.Equal(PcGamepadSupport.StickDeadzone, screens.Rect("Deadzone Threshold").AnchorMin.X);
    }

    /// <summary>
    /// The top margin is 12% of the height, for example 1080 × 0.12 = 129.6. The rows fix one
    /// column at 920 × 760 and two at 1024 × 600, but not where between them the change happens.
    /// </summary>
    [Theory]
    //          safe area   phone  columns  top
    [InlineData(1920, 1080, false, true, 129.6f)]
    [InlineData(920, 760, false, false, 91.2f)]
    [InlineData(780, 640, true, false, 76.8f)]
    [InlineData(1024, 600, false, true, 72f)]
    public void ColumnsStandSideBySideWhereThereIsRoom(int width, int height, bool mobile, bool twoColumns, float topMargin)
    {
        var layout = SettingsScreen.EvaluateSettingsLayout(new(width, height), mobile);
        Assert.Equal(twoColumns, layout.TwoColumns);
        Assert.Equal(topMargin, layout.TopMargin, tolerance: 0.001f);
    }

    [Theory]
    [InlineData(5120, 1440, 0f)] // as wide as two screens
    [InlineData(2400, 1080, 420f)]
    [InlineData(1334, 750, 326f)]
    public void TheSettingsFitOnUnusualScreens(int width, int height, float phoneDpi)
    {
        using var screens = new Screens(width, height, phoneDpi: phoneDpi);
        screens.Ui.Settings.Toggle();
        screens.Frame();
        var panel = screens.Rect("Settings Panel").ScreenRect;
        // Screen Y grows upwards: the panel must start at or above the lower edge and end below
        // the close button.
        Assert.True(panel.Y >= 0f && panel.Max.Y <= screens.Rect("Close Settings").ScreenRect.Y);
        Assert.Empty(screens.FindFlaws());
    }

    /// <summary>
    /// Resizing takes away the control that has the focus. The selection must move to one that is
    /// still shown, or keyboard and gamepad would have nothing to start from.
    /// </summary>
    [Fact]
    public void ANarrowWindowHidesTheGraphicsAndTheirSelection()
    {
        using var screens = new Screens();
        screens.OpenSettings();
        screens.Click("화질 Button");
        screens.App.Screen.Resize(380, 900);
        screens.Frame();
        Assert.False(screens.IsShown("화질 Button"));
        Assert.Equal("전체 음량 Volume", screens.Selected);
        Assert.Empty(screens.FindFlaws(smallestPixels: 5f)); // no window is narrower than a phone
    }

    /// <summary>
    /// The graphics are changed from outside while the screen is open. Its rows must follow within
    /// a frame, and a click must step on from the new value: 75% goes to 90%, not to what would
    /// follow the old 100%.
    /// </summary>
    [Fact]
    public void AFittedPictureShowsAtOnceAndTheNextPressGoesOnFromIt()
    {
        using var screens = new Screens();
        screens.OpenSettings();
        Assert.Equal(("최고 화질", "4×", "100%"), Picture());
        DesktopGraphicsSettings.TryStartWith(FirstPicture.Lightest);
        screens.Frame();
        Assert.Equal(("성능", "꺼짐", "75%"), Picture());
        screens.Click("렌더링 배율 Button");
        Assert.Equal(("성능", "꺼짐", "90%"), Picture());

        (string, string, string) Picture()
            => (screens.TextOf("화질 Button"), screens.TextOf("계단 현상 완화 Button"), screens.TextOf("렌더링 배율 Button"));
    }

    /// <summary>
    /// Covers both ends of a trial: no answer brings the old mode back, a confirmation keeps the
    /// new one.
    /// </summary>
    [Fact]
    public void ANewDisplayModeStaysOnlyWhenThePlayerSaysSo()
    {
        using var screens = new Screens();
        var before = screens.App.Screen.Mode;
        screens.OpenSettings();
        screens.Click("화면 모드 Button");
        // The focus starts on the button that reverts, so a hasty confirm cannot keep a mode the
        // player may not be able to see.
        Assert.Equal("Revert Display", screens.Selected);
        Assert.Equal("15초 후 자동 복원 · ESC / B 취소", screens.TextOf("Display Revert Countdown"));
        var tried = screens.App.Screen.Mode;
        Assert.NotEqual(before, tried);

        screens.Run(seconds: 15f);
        // When the time is up, the mode and the focus both return to where they were before the
        // click.
        Assert.Equal((before, "화면 모드 Button"), (screens.App.Screen.Mode, screens.Selected));

        // Enter starts the same trial from the same mode, so it arrives at `tried` again. Right
        // then moves from reverting to keeping, and the second Enter confirms.
        screens.Press(Key.Enter);
        screens.Press(Key.RightArrow);
        screens.Press(Key.Enter);
        Assert.Equal("settings", screens.Open);
        // Waits out the full countdown once more, since a timer left running would undo the
        // confirmed mode only now.
        screens.Run(seconds: 15f);
        Assert.Equal(tried, screens.App.Screen.Mode);
    }

    /// <summary>
    /// Takes one action through a successful change, a conflict and the resets of the two device
    /// profiles.
    /// </summary>
    [Fact]
    public void AKeyIsChangedByPressingTheNewOne()
    {
        using var screens = new Screens();
        screens.OpenSettings();
        screens.Click("Rebind Dash");
        // While a key is awaited, resetting everything is locked, so it cannot change the bindings
        // in the middle of a rebind.
        Assert.False(screens.Find("Reset All Bindings").Get<UiButton>()!.IsUsable);
        screens.Run(seconds: 2.1f);
        // The hint counts down while it waits: with 2.1 seconds gone, 8 are shown as left.
        Assert.Equal("대시 · 키 입력 · ESC 취소 · 8초", screens.TextOf("Rebind Hint"));
        screens.Press(Key.P);
        screens.Run(seconds: 0.2f);
        Assert.Equal("조작 키 저장 완료", screens.TextOf("Rebind Hint"));
        Assert.Equal("대시  ·  P", screens.TextOf("Rebind Dash"));

        screens.Click("Rebind Dash");
        // Space already belongs to the attack. The press is refused, the hint names the action
        // that uses it, and the dash keeps P.
        screens.Press(Key.Space);
        screens.Run(seconds: 0.2f);
        Assert.Equal("공격에 사용 중 · 다른 버튼 선택 · 기존 조작 복구", screens.TextOf("Rebind Hint"));
        Assert.Equal("대시  ·  P", screens.TextOf("Rebind Dash"));

        screens.Click("Gamepad Binding Profile");
        Assert.Equal("대시  ·  BUTTON EAST", screens.TextOf("Rebind Dash"));
        // P must survive this reset, which shows that the profiles are stored apart; only the
        // reset with the keyboard selected brings back Left Shift.
        screens.Click("Reset Selected Profile"); // of the gamepad
        screens.Click("Keyboard Binding Profile");
        Assert.Equal("대시  ·  P", screens.TextOf("Rebind Dash"));
        screens.Click("Reset Selected Profile");
        Assert.Equal("대시  ·  LEFT SHIFT", screens.TextOf("Rebind Dash"));
    }

    [Fact]
    public void ResettingEverythingHasToBeHeld()
    {
        using var screens = new Screens();
        screens.OpenSettings();
        // Dash is moved to P first, so that a reset can be told from none by its caption.
        screens.Click("Rebind Dash");
        screens.Press(Key.P);
        screens.Run(seconds: 0.2f);
        var hold = screens.Find("Reset All Bindings").Get<HoldConfirmButton>()!;
        var mouse = screens.Input.Mouse.LeftButton;

        screens.Input.MoveMouse(screens.Rect("Reset All Bindings").ScreenRect.Center);
        screens.Input.Press(mouse);
        screens.Run(seconds: 0.6f);
        // Half the progress after 0.6 seconds means a whole hold of about 1.2 seconds. The
        // one-second holds below depend on that: each alone is too short, both together would be
        // enough.
        Assert.InRange(hold.Progress, 0.45f, 0.55f);
        Assert.StartsWith("계속 누르기 · ", screens.TextOf("Reset All Bindings"));
        // The pointer leaves while the mouse button is still down. That alone has to cancel the
        // hold and empty its progress.
        screens.Input.MoveMouse(Vector2.One);
        screens.Frame();
        Assert.Equal((0f, 1), (hold.Progress, hold.CancellationCount));
        Assert.Equal("전체 초기화 취소 · 길게 눌러 확정", screens.TextOf("Rebind Hint"));
        Assert.Equal("대시  ·  P", screens.TextOf("Rebind Dash"));
        screens.Input.Release(mouse);
        screens.Frame();

        // Another button takes over: it begins anew.
        hold.Get<UiButton>()!.Select();
        screens.Input.Press(screens.Pad.South);
        screens.Run(seconds: 1f);
        // South is still held when Enter comes. The second cancellation and the unchanged P prove
        // that the first second was not carried over.
        screens.Input.Press(Key.Enter);
        screens.Run(seconds: 1f);
        Assert.Equal(2, hold.CancellationCount);
        Assert.Equal("대시  ·  P", screens.TextOf("Rebind Dash"));
        screens.Run(seconds: 3f); // once, however long it is held
        // The keys are still down after the reset, so a hold that started over by itself would
        // show progress here.
        Assert.Equal(0f, hold.Progress);
        Assert.Equal("대시  ·  LEFT SHIFT", screens.TextOf("Rebind Dash"));
    }

    /// <summary>
    /// The D-pad direction is both the new binding and a navigation input. While it is being bound,
    /// the second must not happen.
    /// </summary>
    [Fact]
    public void ADirectionThatIsBeingBoundMovesNothingAndItsRowKeepsTheFocus()
    {
        using var screens = new Screens();
        screens.OpenSettings();
        screens.Click("Gamepad Binding Profile");
        screens.Find("Rebind Attack").Get<UiButton>()!.Select();
        screens.Press(screens.Pad.South);
        screens.Run(seconds: 0.5f);
        Assert.True(TovrinInputRouter.IsRebinding);

        // Held for a whole second, so that repeated navigation steps would show too, not just the
        // first.
        screens.Input.Press(screens.Pad.Dpad.Left);
        screens.Run(seconds: 1f);
        screens.Input.Release(screens.Pad.Dpad.Left);
        screens.Run(seconds: 0.1f);
        Assert.Equal((false, 1f, "Rebind Attack"), (TovrinInputRouter.IsRebinding, CombatFeedback.MasterVolume, screens.Selected));
        // Navigation works again after the binding, and it continues from the row that was bound.
        screens.Press(screens.Pad.Dpad.Down);
        Assert.Equal("Rebind Dash", screens.Selected);
    }

    /// <summary>
    /// Walks from the footer over the close button to the language list. At each stop the indicator
    /// must surround the whole control, not merely be visible.
    /// </summary>
    [Fact]
    public void TheFocusShowsOutsideThePanelToo()
    {
        using var screens = new Screens();
        screens.OpenSettings();
        screens.Find("Font Notices").Get<UiButton>()!.Select();
        foreach (var (key, control) in ((Key, string)[])[(Key.UpArrow, "Close Settings"), (Key.UpArrow, "UI Language"), (Key.Enter, "Language ko")])
        {
            screens.Press(key);
            Assert.Equal(control, screens.Selected);
            Assert.True(screens.IsShown("Settings Focus Indicator"), control);
            Assert.True(screens.Rect("Settings Focus Indicator").ScreenRect.Encloses(screens.Rect(control).ScreenRect), control);
        }
    }
}
