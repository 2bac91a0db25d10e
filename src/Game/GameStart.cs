namespace Pellwicks.Tovrin;

/// <summary>What happens up to the first scene, in order. The program, the tests and the tools all begin a game here.</summary>
public static class GameStart
{
    private static readonly Action[] Preparations = [PrepareSky, TesterDiagnostics.Install, GameLocalization.Initialize];

    /// <summary>Reads what the first scene needs on other threads. Call it before the window is made, which takes about as long.</summary>
    public static void ReadAhead(string assetFolder) => Task.Run(() =>
    {
        var assets = new Assets(assetFolder, new Log()); // the game logs a damaged file when it asks for it
        CharacterVisual.ReadModelsAhead(assets);
        Task.Run(() => RoomModel.Load(assets, ExpeditionRoomType.Combat));
        SaveGameFileStore.TryDecode(SaveGameFileStore.Encode(new()), out _); // loads the JSON code and the checksum's library
        CombatFeedback.LoadAmbience(assets);
        GameLocalization.LoadCatalog(assets);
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
