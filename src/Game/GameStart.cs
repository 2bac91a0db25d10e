namespace Pellwicks.Tovrin;

/// <summary>What happens up to the first scene, in order. The program, the tests and the tools all begin a game here.</summary>
public static class GameStart
{
    private static readonly Action[] Preparations = [PrepareSky, TesterDiagnostics.Install, GameLocalization.Initialize];

    /// <summary>
    /// Begins a game on another thread and throws it away. Most of a start goes into reading assets and preparing code, both done once
    /// in a process, and so they are done while the real game still waits for its window.
    /// </summary>
    public static void Rehearse(string language) => Task.Run(() =>
    {
        var options = new AppOptions { Language = language }; // no window, no sound, and files in memory
        var assets = new Assets(options.AssetFolder, new());
        CharacterVisual.ReadModelsAhead(assets); // these take longest, so they begin first
        Task.Run(() => RoomModel.Load(assets, ExpeditionRoomType.Combat));

        using var app = new App(options);
        using var entered = app.Enter();
        PlatformServices.Install(new LocalPlatformService()); // only the real game may talk to Steam
        if (Begin(app))
            app.Frame();
    });

    /// <returns>False when the scene could not be built; the log says why. The game can do without a preparation that fails.</returns>
    public static bool Begin(App app)
    {
        using var entered = app.Enter();
        foreach (var step in Preparations)
            Try(step);
        return Try(TovrinBootstrap.CreateDemo);
    }

    private static bool Try(Action step)
    {
        try
        {
            step();
            return true;
        }
        catch (Exception fault)
        {
            App.Current.Log.Fault(fault, step.Method);
            return false;
        }
    }

    /// <summary>The picture of the sky takes longer to read than the rest of the scene to build.</summary>
    private static void PrepareSky() => App.Current.Graphics.PrepareSky(MaterialTemplates.TempleSky);
}
