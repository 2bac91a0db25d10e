/*
 * Runs the five phases of the showcase test in a fixed order and joins their verdicts with its own
 * checks of the stage into HasPassed, which the base class turns into the exit code, 11 on
 * failure. Each phase keeps its results in its own object, and these are read once all have run. A
 * failed check does not stop the run, so the two log lines at the end cover all the phases. An
 * exception in a phase ends the run before they are written.
 */
namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>Uses every control of the showcase once, sets off with Nox, and logs what it found.</summary>
internal sealed class ShowcaseSmoke : ShowcaseSelfTest
{
    private const int FailureCode = 11;
    private const float HoldSeconds = 12f;

    private readonly Verdict overall = new();
    private readonly SelectionPhase selection;
    private readonly HeroesPhase heroes;
    private readonly LineupPhase lineup;
    private readonly LaunchPhase launches;
    private readonly IntroPhase intro;

    public ShowcaseSmoke(TovrinRuntimeUi ui) : base(ui, FailureCode)
    {
        (selection, heroes, lineup, launches) = (new(ui), new(ui), new(ui), new(ui));
        // Needs the launch phase that the line above creates, so the two cannot change places.
        intro = new(ui, launches);
    }

    public override IEnumerable<Wait> Steps()
    {
        yield return Wait.NextFrame;
        Showcase.Open();
        yield return Wait.NextFrame;

        // Concat asks a phase for its first step only when the one before has no more, so each
        // phase finds the showcase as its predecessor left it.
        foreach (var wait in selection.Steps().Concat(heroes.Steps()).Concat(lineup.Steps()).Concat(launches.Steps()))
            yield return wait;
        // Read before the introduction phase, so that they describe the showcase while it should
        // still be on screen. The results are kept for the log.
        var cosmeticLayout = overall.Require(Showcase.ShowcaseCosmeticLayoutReady);
        var stayedVisible = overall.Require(Showcase.CharacterShowcaseVisible);
        foreach (var wait in intro.Steps())
            yield return wait;

        // Adds to the overall verdict, so it must come before HasPassed is worked out. Both log
        // lines print HasPassed and must come after it.
        CheckStage();
        HasPassed = overall.Holds && selection.Ready.Holds && heroes.HasPassed && lineup.Ready.Holds && launches.Ready.Holds
            && intro.Committed.Holds && intro.Performance.Holds && intro.Released.Holds;
        LogDetail(stayedVisible, cosmeticLayout);
        App.Log.Info($"[CharacterShowcaseSmokeSummary] selectionLabels={selection.Ready} lineup={lineup.Ready} confirmation={launches.Ready} "
            + $"intro={intro.Committed}/{intro.HasStage}/{intro.HasLighting}/{intro.HasContactShadows} "
            + $"performance={intro.Performance}/{intro.FrameTimes} passed={HasPassed}");
        // The base class quits only when the steps have ended, so this wait keeps the final state
        // on screen. The verdict is already set and does not change.
        if (App.Options.HasArgument("-tovrinCharacterShowcaseHold"))
            yield return Wait.RealSeconds(HoldSeconds);
    }

    /// <summary>Everything that the phases asked for has reached the stage.</summary>
    private void CheckStage()
    {
        overall.Require(Stage.ShowcaseLightingReady && Stage.ShowcaseEquipmentIsolated && Stage.ShowcaseRole == HeroRoleId.Nox);
        // Totals over all the phases, with strict limits: three role changes, three rotations and
        // six zoom changes are the least that pass. A phase that loses some of its actions can
        // fail here although its own checks hold.
        overall.Require(Stage.ShowcaseRoleChanges > 2 && Stage.ShowcaseRotations > 2 && Stage.ShowcaseZoomChanges > 5);
        overall.Require(Stage.ShowcaseActionsPlayed > 8 && Stage.ShowcaseAuthoredTriggersPlayed > 8 && Stage.ShowcaseIdlePoses > 5);
    }

    /// <summary>
    /// The two parameters were read before the introduction phase. The stage's values are read now,
    /// after it.
    /// </summary>
    private void LogDetail(bool stayedVisible, bool cosmeticLayout)
    {
        var pad = Showcase.Gamepad;
        App.Log.Info($"[CharacterShowcaseSmoke] visible={stayedVisible} roles={heroes.RoleMask} "
            + $"cosmetics={heroes.CosmeticMask}/{heroes.CosmeticBindings} cosmeticLayout={cosmeticLayout} "
            + $"cosmeticChanges={Stage.ShowcaseCosmeticChanges} {lineup.Detail} {launches.Detail}/{intro.Detail} "
            + $"final={Stage.ShowcaseRole}/{Stage.ShowcaseCosmetic} models={heroes.ModelsVisible} sockets={heroes.SocketContracts} "
            + $"threePointLight={Stage.ShowcaseLightingReady} equipmentIsolated={Stage.ShowcaseEquipmentIsolated} "
            + $"actions={Stage.ShowcaseActionsPlayed} authored={Stage.ShowcaseAuthoredTriggersPlayed} idle={Stage.ShowcaseIdlePoses} "
            + $"rotations={Stage.ShowcaseRotations} zoomChanges={Stage.ShowcaseZoomChanges} "
            + $"gamepad={heroes.GamepadControls}/{pad.ShowcaseGamepadRoleCommands}-{pad.ShowcaseGamepadCosmeticCommands}"
            + $"-{pad.ShowcaseGamepadLineupCommands}-{pad.ShowcaseGamepadActionCommands}-{pad.ShowcaseGamepadViewCommands} "
            + $"prompts={pad.ShowcasePromptSchemesValidated} minZoomRange={heroes.MinimumZoomRange:0.00}m "
            + $"framing={heroes.Framing}/{heroes.FramingDiagnostics} passed={HasPassed}");
    }
}
