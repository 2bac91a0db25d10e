namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>A run without a player that the command line asks for. It ends the game, with its verdict as the exit code.</summary>
internal abstract class ShowcaseSelfTest(TovrinRuntimeUi ui, int failureCode) : SelfTestScript(ui)
{
    /// <summary>Set by the last of the steps.</summary>
    protected bool HasPassed { get; set; }

    public static void StartIfAsked(TovrinRuntimeUi ui)
    {
        ShowcaseSelfTest? test = ui.App.Options.HasArgument("-tovrinCharacterShowcaseSmoke") ? new ShowcaseSmoke(ui)
            : ui.App.Options.HasArgument("-tovrinCharacterShowcaseCapture") ? new ShowcaseCapture(ui)
            : null;
        if (test == null)
            return;
        ExpeditionCheckpoint.StopSaving(); // its expeditions must not replace the player's
        ui.Run(test.RunAndQuit());
    }

    private IEnumerator<Wait> RunAndQuit()
    {
        using var steps = Steps().GetEnumerator();
        while (TryAdvance(steps))
        {
            yield return steps.Current;
            yield return Wait.EndOfFrame; // what it has waited for may end later in the same frame, above all in a long one
        }

        App.Quit(HasPassed ? 0 : failureCode);
    }

    private bool TryAdvance(IEnumerator<Wait> steps)
    {
        try
        {
            return steps.MoveNext();
        }
        catch (Exception fault)
        {
            App.Log.Fault(fault);
            HasPassed = false;
            return false;
        }
    }
}
