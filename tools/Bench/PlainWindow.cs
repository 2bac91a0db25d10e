using Pellwicks.Tovrin.Settings;

namespace Pellwicks.Tovrin.Bench;

/// <summary>
/// A window in which every game is drawn at the performance level, with all its pixels: as the game itself starts on a machine
/// without a graphics card.
/// </summary>
internal static class PlainWindow
{
    public static App Open(string title)
    {
        var app = new App(new() { Title = title, HasWindow = true, FixedStep = 1f / 60f, Seed = 1 });
        using var entered = app.Enter();
        const int AllPixels = 2; // among the choices of the settings screen
        foreach (var (setting, choice) in (ReadOnlySpan<(string, int)>)[("quality", 0), ("msaa", 0), ("renderScale", AllPixels), ("vsync", 0)])
            app.Preferences.SetInt(DesktopGraphicsSettings.Prefix + setting, choice); // a run that begins here reads them anew
        DesktopGraphicsSettings.ApplySaved();
        if (app.Graphics.RenderScale != 1f)
            throw new InvalidOperationException("The settings no longer offer all pixels as their third choice.");
        return app;
    }
}
