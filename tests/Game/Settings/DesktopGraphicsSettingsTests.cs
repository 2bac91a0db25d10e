namespace Pellwicks.Tovrin.Tests.Settings;

/// <summary>The picture and the window, as the player chose them. Without a window every request takes effect at once.</summary>
public sealed class DesktopGraphicsSettingsTests : IDisposable
{
    private readonly TestApp game = new(options: new() { Width = 1280, Height = 720, FollowsDisplaySettings = true });

    private Screen Screen => game.App.Screen;
    private Preferences Preferences => game.App.Preferences;
    private (int, int, WindowMode) Shown => (Screen.Requested.Width, Screen.Requested.Height, Screen.Mode);

    public DesktopGraphicsSettingsTests()
    {
        Screen.Desktop = new(1920, 1080);
        Screen.Resolutions = [new(1280, 720), new(1920, 1080, 60f), new(1920, 1080, 144f), new(2560, 1440), new(0, 0)];
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void NewPlayersSeeTheBestPictureOnTheWholeDisplay()
    {
        DesktopGraphicsSettings.ApplySaved();
        Assert.Equal((5, 4, 1f, true), (game.App.Graphics.QualityLevel, game.App.Graphics.Samples, game.App.Graphics.RenderScale, Screen.VSync));
        Assert.Equal((1920, 1080, WindowMode.Borderless), Shown);
        Assert.Equal("최고 화질 · 1920 × 1080 · 테두리 없는 창 · 켜짐 · 4× · 100%", Labels);
        Assert.False(Preferences.Has("tovrin.graphics.quality"));
    }

    [Fact]
    public void ChoicesHoldAtOnceAndAfterARestart()
    {
        DesktopGraphicsSettings.CycleQuality();
        DesktopGraphicsSettings.CycleQuality();
        DesktopGraphicsSettings.CycleMsaa();
        DesktopGraphicsSettings.CycleRenderScale();
        DesktopGraphicsSettings.ToggleVSync();
        Assert.Equal((4, 8, 1.15f, false), (game.App.Graphics.QualityLevel, game.App.Graphics.Samples, game.App.Graphics.RenderScale, Screen.VSync));

        game.App.Graphics.QualityLevel = 0;
        DesktopGraphicsSettings.ApplySaved();
        Assert.Equal(4, game.App.Graphics.QualityLevel);
        Assert.Equal("고화질 · 1920 × 1080 · 테두리 없는 창 · 꺼짐 · 8× · 115%", Labels);
    }

    [Theory]
    [InlineData(13, 60f, "최고 화질 · 4× · 100%")]
    [InlineData(13, 144f, "최고 화질 · 4× · 100%")] // smooth enough, also where the display could show more
    [InlineData(25, 30f, "최고 화질 · 4× · 100%")] // a card that rests between two pictures takes its time
    [InlineData(16, 60f, "고화질 · 4× · 100%")]
    [InlineData(40, 60f, "성능 · 꺼짐 · 100%")]
    [InlineData(160, 60f, "성능 · 꺼짐 · 75%")] // the same machine with four times the pixels
    public void WhoeverHasChosenNothingStartsWithAPictureThatTheirMachineDrawsInTime(double roomMs, float refreshRate, string expected)
    {
        DesktopGraphicsSettings.ApplySaved();
        DesktopGraphicsSettings.TryStartWith(FirstPicture.For(roomMs, refreshRate));
        Assert.Equal(expected, Picture);
        Assert.Equal(expected.StartsWith("최고", StringComparison.Ordinal), DesktopGraphicsSettings.IsBestOnTrial);
        Assert.False(game.App.Files.Exists("preferences.json"));
    }

    [Fact]
    public void AChoiceKeepsThePictureThatItWasMadeIn()
    {
        DesktopGraphicsSettings.ApplySaved();
        DesktopGraphicsSettings.TryStartWith(FirstPicture.Lightest);
        DesktopGraphicsSettings.CycleRenderScale();
        Assert.Equal("성능 · 꺼짐 · 90%", Picture);
        DesktopGraphicsSettings.ApplySaved();
        Assert.Equal("성능 · 꺼짐 · 90%", Picture);
        Assert.False(DesktopGraphicsSettings.IsBestOnTrial);

        DesktopGraphicsSettings.TryStartWith(FirstPicture.High);
        Assert.Equal("성능 · 꺼짐 · 90%", Picture);
    }

    [Fact]
    public void StoredChoicesThatDoNotExistHereBecomeTheNearest()
    {
        Preferences.SetInt("tovrin.graphics.quality", 9);
        Preferences.SetInt("tovrin.graphics.msaa", -1);
        Preferences.SetInt("tovrin.graphics.width", 2500);
        Preferences.SetInt("tovrin.graphics.height", 1400);
        Preferences.SetInt("tovrin.graphics.display", 7);
        DesktopGraphicsSettings.ApplySaved();
        Assert.Equal((2560, 1440, WindowMode.Exclusive), Shown);
        Assert.Equal("최고 화질 · 2560 × 1440 · 전용 전체 화면 · 켜짐 · 꺼짐 · 100%", Labels);
        Assert.Equal(2500, Preferences.GetInt("tovrin.graphics.width"));
    }

    [Fact]
    public void ANewResolutionHoldsOnlyWhenConfirmed()
    {
        DesktopGraphicsSettings.CycleResolution();
        DesktopGraphicsSettings.CycleResolution(); // one at a time
        Assert.Equal((1280, 720, WindowMode.Borderless), Shown);
        Assert.Equal(15, DesktopGraphicsSettings.DisplayConfirmationSecondsLeft);
        PassSeconds(15);
        Assert.Equal((1920, 1080, WindowMode.Borderless), Shown);
        Assert.False(DesktopGraphicsSettings.ConfirmDisplayChange());
        Assert.False(Preferences.Has("tovrin.graphics.width"));

        DesktopGraphicsSettings.CycleDisplayMode();
        PassSeconds(14);
        Assert.True(DesktopGraphicsSettings.ConfirmDisplayChange());
        PassSeconds(14);
        Assert.Equal((1920, 1080, WindowMode.Exclusive), Shown);
        Assert.Equal((1920, 1080, 2), DisplayPreferenceStorage.Read("tovrin.graphics.", default));

        void PassSeconds(int count)
        {
            for (var i = 0; i < count * 60; i++)
            {
                game.Frame();
                DesktopGraphicsSettings.TickDisplayConfirmation();
            }
        }
    }

    /// <summary>Only a plain window and an exclusive one that may change the display really take the size.</summary>
    [Fact]
    public void WhereTheDisplayKeepsItsResolutionALowerOneDrawsASmallerScene()
    {
        Preferences.SetInt("tovrin.graphics.renderScale", 0);
        Preferences.SetInt("tovrin.graphics.width", 1280);
        Preferences.SetInt("tovrin.graphics.height", 720);
        DesktopGraphicsSettings.ApplySaved();
        Assert.Equal(0.75f * 720f / 1080f, game.App.Graphics.RenderScale);

        foreach (var (keepsResolution, scale) in ((bool, float)[])[(false, 0.75f), (true, 0.75f * 720f / 1080f)])
        {
            Screen.KeepsResolution = keepsResolution;
            DesktopGraphicsSettings.CycleDisplayMode();
            Assert.Equal((1280, 720, WindowMode.Exclusive), Shown);
            Assert.Equal(scale, game.App.Graphics.RenderScale);
            DesktopGraphicsSettings.RevertDisplayChange();
        }

        var desktop = Screen.Desktop;
        Screen.Desktop = new(1280, 720); // the player has changed it outside the game
        DesktopGraphicsSettings.RefreshDisplayAvailability(force: true);
        Assert.Equal(0.75f, game.App.Graphics.RenderScale);
        Screen.Desktop = desktop;

        DesktopGraphicsSettings.CycleResolution(); // the largest, which is more than the display has
        Assert.Equal((2560, 1440, WindowMode.Borderless), Shown);
        Assert.Equal(0.75f, game.App.Graphics.RenderScale);
    }

    [Fact]
    public void AnotherMonitorEndsTheTrial()
    {
        DesktopGraphicsSettings.CycleResolution();
        DesktopGraphicsSettings.RefreshDisplayAvailability(force: false);
        Assert.True(DesktopGraphicsSettings.DisplayConfirmationPending);
        Screen.Resolutions = [new(1600, 900), new(1024, 768)];
        DesktopGraphicsSettings.RefreshDisplayAvailability(force: false); // asked again after a second
        Assert.True(DesktopGraphicsSettings.DisplayConfirmationPending);
        Assert.False(DesktopGraphicsSettings.ConfirmDisplayChange());
        Assert.Equal((1600, 900, WindowMode.Borderless), Shown);

        Screen.Resolutions = [];
        Screen.Desktop = default;
        DesktopGraphicsSettings.RefreshDisplayAvailability(force: true);
        Assert.Equal("1600 × 900", DesktopGraphicsSettings.ResolutionLabel); // what the screen shows right now
        DesktopGraphicsSettings.CycleResolution();
        Assert.False(DesktopGraphicsSettings.DisplayConfirmationPending); // there is no other to try
    }

    private static string Picture
        => $"{DesktopGraphicsSettings.QualityLabel} · {DesktopGraphicsSettings.MsaaLabel} · {DesktopGraphicsSettings.RenderScaleLabel}";

    private static string Labels => string.Join(" · ", DesktopGraphicsSettings.QualityLabel, DesktopGraphicsSettings.ResolutionLabel,
        DesktopGraphicsSettings.DisplayLabel, DesktopGraphicsSettings.VSyncLabel, DesktopGraphicsSettings.MsaaLabel,
        DesktopGraphicsSettings.RenderScaleLabel);
}
