namespace Pellwicks.Tovrin.Tests.Settings;

[Collection(nameof(OneWindow))]
public sealed class SoftwareDrawingTests
{
    /// <summary>The best picture of a machine without a graphics card would be a slide show.</summary>
    [WindowFact]
    public void TheFirstPictureSuitsTheMachine()
    {
        using var game = new TestApp(options: new() { HasWindow = true, Width = 320, Height = 180 });
        var graphics = game.App.Graphics;
        DesktopGraphicsSettings.ApplySaved();
        Assert.Equal(graphics.IsSoftware ? (2, 1, 1f) : (5, 4, 1f), (graphics.QualityLevel, graphics.Samples, graphics.RenderScale));
        Assert.Equal((320, 180), (game.App.Screen.Width, game.App.Screen.Height));
        Assert.False(game.App.Files.Exists("preferences.json"));

        // Whoever asks for more gets it, and keeps it.
        for (var press = 0; press < (graphics.IsSoftware ? 2 : 3); press++)
            DesktopGraphicsSettings.CycleQuality();
        DesktopGraphicsSettings.ApplySaved();
        Assert.Equal(5, graphics.QualityLevel);
    }
}
