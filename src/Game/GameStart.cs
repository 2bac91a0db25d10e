namespace Pellwicks.Tovrin;

/// <summary>What happens up to the first scene, in order. The program, the tests and the tools all begin a game here.</summary>
public static class GameStart
{
    private static readonly Action[] Steps = [PrepareRooms, PrepareSky, TesterDiagnostics.Install, GameLocalization.Initialize, TovrinBootstrap.CreateDemo];

    public static void Begin(App app)
    {
        using var entered = app.Enter();
        foreach (var step in Steps)
        {
            try
            {
                step();
            }
            catch (Exception fault)
            {
                app.Log.Fault(fault, step.Method);
            }
        }
    }

    /// <summary>The first room stands in the first scene.</summary>
    private static void PrepareRooms() => RoomModel.ReadAhead(App.Current.Assets);

    /// <summary>The picture of the sky takes longer to read than the rest of the scene to build.</summary>
    private static void PrepareSky() => App.Current.Graphics.PrepareSky(MaterialTemplates.TempleSky);
}
