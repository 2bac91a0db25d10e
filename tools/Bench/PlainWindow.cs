using Pellwicks.Tovrin.Settings;

namespace Pellwicks.Tovrin.Bench;

/// <summary>A window in which every game is drawn as on a machine without a graphics card.</summary>
internal static class PlainWindow
{
    public static App Open(string title)
    {
        var app = new App(new() { Title = title, HasWindow = true, FixedStep = 1f / 60f, Seed = 1 });
        using var entered = app.Enter();
        foreach (var setting in (ReadOnlySpan<string>)["quality", "msaa", "renderScale", "vsync"])
            app.Preferences.SetInt(DesktopGraphicsSettings.Prefix + setting, 0); // a run that begins here reads them anew
        DesktopGraphicsSettings.ApplySaved(useSavedDisplay: false);
        return app;
    }
}
