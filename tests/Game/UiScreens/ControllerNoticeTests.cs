/*
 * Unplugs and returns a gamepad in fights and menus and follows the notice that appears. Screens
 * drives the game, and the tests read the notice's text, its place and whether the game is paused.
 * They share one order: use the pad, unplug it, let a frame pass so that the loss is noticed, and
 * only then plug it in or turn to another device.
 */
namespace Pellwicks.Tovrin.Tests.UiScreens;

public sealed class ControllerNoticeTests
{
    private const string Notice = "Controller Connection Notice";

    [Fact]
    public void ALostControllerStopsTheFightUntilThePlayerIsReady()
    {
        using var screens = new Screens();
        screens.BeginRun();
        screens.Press(screens.Pad.LeftShoulder);
        screens.Input.Unplug(screens.Pad);
        screens.Frame();
        Assert.True(screens.Game.IsPaused);
        Assert.Equal("컨트롤러 연결 끊김", screens.TextOf(Notice));
        // With no input from another device the notice has no time limit.
        screens.Run(seconds: 10f);
        Assert.True(screens.IsShown(Notice));

        screens.Press(Key.Q);
        Assert.Equal("키보드 조작 사용 중", screens.TextOf(Notice));
        screens.Run(seconds: 2.3f);
        Assert.False(screens.IsShown(Notice));
        // The notice goes by itself, but the pause does not: the player has to end it, here with
        // Escape.
        Assert.True(screens.Game.IsPaused);

        screens.Press(Key.Escape);
        screens.Input.PlugIn(screens.Pad); // in the fight nothing waits for it
        screens.Frame();
        Assert.Equal("조작 복구 완료 · 컨트롤러 설정이 적용되었습니다", screens.TextOf("Connection Detail"));
        screens.Run(seconds: 2.7f);
        Assert.False(screens.IsShown(Notice) || screens.Game.IsPaused);
    }

    [Fact]
    public void AClickEndsTheNoticeWithoutPressingWhatLiesBeneath()
    {
        using var screens = new Screens();
        screens.Click("Host");
        screens.Press(screens.Pad.LeftShoulder);
        screens.Input.Unplug(screens.Pad);
        // The notice must still be there after five seconds, or the click below would reach the
        // button directly.
        screens.Run(seconds: 5f);
        // A precondition of the test: unless the button lies under the notice, the first click
        // proves nothing.
        Assert.True(screens.Rect(Notice).ScreenRect.Contains(screens.Rect("Leave or Rejoin").ScreenRect.Center));

        // Both clicks hit the same spot. The notice takes the first, so the session still runs,
        // and the second reaches the button and ends it.
        screens.Click("Leave or Rejoin");
        Assert.False(screens.IsShown(Notice));
        Assert.True(Screens.Launcher.IsRunning);
        screens.Click("Leave or Rejoin");
        Assert.False(Screens.Launcher.IsRunning);
    }

    /// <summary>
    /// Small, upright and strongly scaled windows, where space is scarcest.
    /// </summary>
    [Theory]
    [InlineData(800, 600, UiScaleSettings.Default)]
    [InlineData(600, 1024, UiScaleSettings.Default)]
    [InlineData(960, 1080, UiScaleSettings.ExtraLarge)]
    public void TheLanguageButtonCoversNoPartOfTheNotice(int width, int height, int uiSize)
    {
        using var screens = new Screens(width, height);
        UiScaleSettings.Set(uiSize);
        screens.Press(screens.Pad.LeftShoulder);
        screens.Input.Unplug(screens.Pad);
        screens.Run(seconds: 0.1f);
        var notice = screens.Rect(Notice).ScreenRect;
        Assert.False(notice.Overlaps(screens.Rect("UI Language").ScreenRect));
        Assert.True(screens.Rect("Safe Area").ScreenRect.Encloses(notice));
    }

    /// <summary>A thumb that still lies on the button must not throw the player back into the fight.</summary>
    [Fact]
    public void AReturnedControllerIsHeardOnceItWasLetGo()
    {
        using var screens = new Screens();
        screens.BeginRun();
        screens.Press(screens.Pad.LeftShoulder);
        screens.Input.Unplug(screens.Pad);
        screens.Frame();
        screens.Input.PlugIn(screens.Pad);
        // Goes down only after the pad is back and stays down for a second, which must neither
        // continue the fight nor count later.
        screens.Input.Press(screens.Pad.South);
        screens.Run(seconds: 1f);
        Assert.Equal("A/×와 메뉴 버튼을 놓은 뒤 다시 눌러 계속하세요", screens.TextOf("Connection Detail"));
        Assert.True(screens.Game.IsPaused);

        screens.Input.Release(screens.Pad.South);
        screens.Run(seconds: 0.1f);
        Assert.Equal("조작 복구 완료 · A/× 또는 Enter를 눌러 계속하세요", screens.TextOf("Connection Detail"));
        // A fresh press after the release is what ends the pause.
        screens.Press(screens.Pad.South);
        Assert.False(screens.Game.IsPaused);
    }

    [Fact]
    public void InTheSettingsALeaningStickMovesNothing()
    {
        using var screens = new Screens();
        screens.OpenSettings();
        screens.Press(screens.Pad.LeftShoulder);
        screens.Input.Unplug(screens.Pad);
        screens.Frame();
        screens.Input.PlugIn(screens.Pad);
        // Leans far enough to move a selection and stays so for a second, yet the first slider
        // must remain selected.
        screens.Input.Lean(screens.Pad.LeftStick, new(0f, -0.9f));
        screens.Run(seconds: 1f);
        Assert.Equal("전체 음량 Volume", screens.Selected);

        // The stick has to come to rest before the pad is heard again. Then one press moves
        // exactly one slider on.
        screens.Input.Lean(screens.Pad.LeftStick, Vector2.Zero);
        screens.Run(seconds: 0.1f);
        screens.Press(screens.Pad.Dpad.Down);
        Assert.Equal("효과음 Volume", screens.Selected);

        // One that rests from the start sends nothing, and must not lock the keyboard out.
        screens.Input.Unplug(screens.Pad);
        // Without this frame the unplugging and the return would fall together and the loss might
        // go unnoticed.
        screens.Frame();
        screens.Input.PlugIn(screens.Pad);
        screens.Run(seconds: 0.4f);
        screens.Press(Key.DownArrow);
        Assert.Equal("배경음 Volume", screens.Selected);
        screens.Press(Key.Escape);
        // Escape must close only the settings and leave the menu open beneath them.
        Assert.Equal("heroes + menu", screens.Open);
    }
}
