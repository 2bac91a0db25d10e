namespace Pellwicks.Tovrin;

/// <summary>What happens up to the first scene, in order. The program, the tests and the tools all begin a game here.</summary>
public static class GameStart
{
    private static readonly Action[] Preparations = [PrepareHeroes, PrepareRooms, PrepareSky, TesterDiagnostics.Install, GameLocalization.Initialize];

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

    /// <summary>The first room stands in the first scene.</summary>
    private static void PrepareRooms() => RoomModel.ReadAhead(App.Current.Assets);

    /// <summary>The first screen shows all three.</summary>
    private static void PrepareHeroes() => CharacterVisual.ReadModelsAhead(App.Current.Assets);

    /// <summary>The picture of the sky takes longer to read than the rest of the scene to build.</summary>
    private static void PrepareSky() => App.Current.Graphics.PrepareSky(MaterialTemplates.TempleSky);
}
