namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>The party side by side: each hero steps forward when picked, with its sound and vibration, and all wear each cosmetic.</summary>
internal sealed class LineupPhase(TovrinRuntimeUi ui) : SelfTestScript(ui)
{
    private const float StepForwardSeconds = 0.18f;
    private const float LeastZoomRange = 0.65f; // metres
    private const float LeastPulseScale = 0.9f;

    private readonly Verdict selectionBound = new(), cosmeticsBound = new(), sensory = new();
    private (int Signals, int Requests, int Dispatched) before;
    private int selectionMask, roleMask, cosmeticCoverage;
    private float zoomRange;

    public Verdict Ready { get; } = new();

    /// <summary>Its part of the log line.</summary>
    public string Detail { get; private set; } = "";

    /// <summary>What the feedback's counters have gained in this phase.</summary>
    private (int Signals, int Requests, int Dispatched) Rise => (
        CombatFeedback.LineupSelectionSignalsPlayed - before.Signals,
        CombatFeedback.LineupSelectionHapticRequests - before.Requests,
        CombatFeedback.LineupSelectionHapticsDispatched - before.Dispatched);

    public override IEnumerable<Wait> Steps()
    {
        Showcase.SetShowcaseLineup(true);
        yield return Wait.NextFrame;

        before = Rise;
        foreach (var role in HeroRoleCatalog.All)
        {
            var selector = role.DisplayName + " Lineup Select";
            Widget<UiButton>(selector).Click();
            yield return Wait.RealSeconds(StepForwardSeconds);
            CheckSelection(role.Id, Widget<UiLabel>(selector));
        }

        roleMask = Stage.LineupRoleMask;
        foreach (var cosmetic in PellwickCosmeticCatalog.All)
        {
            Showcase.SelectShowcaseCosmetic(cosmetic.Id);
            yield return Wait.NextFrame;
            cosmeticCoverage |= Stage.LineupCosmeticMask;
            cosmeticsBound.Require(Stage.LineupCosmeticMask == Bit(cosmetic.Id));
        }

        zoomRange = MeasureZoomRange();
        Stage.RotateShowcase(12f);
        Stage.PlayShowcaseSkill();
        yield return Wait.RealSeconds(PoseSeconds);

        CheckFeedback();
        CheckLineup();
        Detail = Describe();
        Showcase.SetShowcaseLineup(false);
    }

    private void CheckSelection(HeroRoleId role, UiLabel caption)
    {
        selectionMask |= Bit(Showcase.ShowcaseRole);
        selectionBound.Require(Stage.ShowcaseLineupVisible && Showcase.ShowcaseRole == role && Stage.LineupSelectedRole == role);
        selectionBound.Require(Stage.LineupSelectionHighlightReady);
        selectionBound.Require(Stage.LineupSelectionDepthReady);
        selectionBound.Require(Stage.LineupRolePoseReady);
        selectionBound.Require(Stage.LineupSelectionEffectReady);
        selectionBound.Require(CombatFeedback.LastLineupSelectionRole == role);
        selectionBound.Require(caption.Text.Contains("선택됨"));
    }

    private void CheckFeedback()
    {
        sensory.Require(Rise == (3, 3, CombatFeedback.HapticsEnabled ? 3 : 0));
        sensory.Require(CombatFeedback.LineupSelectionRoleMask == AllThree);
        sensory.Require(CombatFeedback.LineupSelectionPrewarmRequests >= 1 && CombatFeedback.LineupSelectionPrewarmedCueMask == AllThree);
    }

    private void CheckLineup()
    {
        Ready.Require(selectionBound.Holds && cosmeticsBound.Holds && sensory.Holds);
        Ready.Require(Stage.ShowcaseLineupVisible && Stage.LineupModelCount == 3);
        Ready.Require(roleMask == AllThree && selectionMask == AllThree && cosmeticCoverage == AllThree);
        Ready.Require(Stage.LineupSelectionDepthRoleMask == AllThree);
        Ready.Require(CharacterVisual.LineupSelectionPoseRoleMask == AllThree && CharacterVisual.LineupCompanionIdleRoleMask == AllThree);
        Ready.Require(Stage.LineupSelectionEffectRoleMask == AllThree && Stage.LineupSelectionEffectPeakScale >= LeastPulseScale);
        Ready.Require(Showcase.ShowcaseLineupSelectionLayoutReady && Showcase.ShowcaseLineupDragForwardersReady);
        Ready.Require(Stage.LineupLightingReady && Stage.LineupEquipmentReady);
        Ready.Require(Stage.LineupScreenOrderReady);
        Ready.Require(Stage.LineupFramingReady);
        Ready.Require(zoomRange >= LeastZoomRange);
    }

    private string Describe()
        => $"lineup={Ready}/{roleMask}/{cosmeticCoverage}/{cosmeticsBound}"
            + $"/{Stage.LineupModelCount}/{Stage.LineupLightingReady}/{Stage.LineupEquipmentReady}"
            + $"/select:{selectionMask}-{selectionBound}-{Showcase.ShowcaseLineupSelectionLayoutReady}"
            + $"-{Showcase.ShowcaseLineupDragForwardersReady}-{Stage.LineupSelectionChanges}-{Stage.LineupSelectionHighlightReady}"
            + $"/depth:{Stage.LineupSelectionDepthReady}-{Stage.LineupSelectionDepthRoleMask}-{Stage.LineupSelectionDepthTransitions}"
            + $"/pose:{Stage.LineupRolePoseReady}-{CharacterVisual.LineupSelectionPoseRoleMask}-{CharacterVisual.LineupCompanionIdleRoleMask}"
            + $"/effect:{Stage.LineupSelectionEffectReady}-{Stage.LineupSelectionEffectsPlayed}-{Stage.LineupSelectionEffectsEnded}"
            + $"-{Stage.LineupSelectionEffectRoleMask}-{Stage.LineupSelectionEffectPeakScale:0.00}"
            + $"/selectionSensory:{sensory}-{Rise.Signals}-{Rise.Requests}-{Rise.Dispatched}"
            + $"-{CombatFeedback.LineupSelectionRoleMask}-{CombatFeedback.LineupSelectionPrewarmedCueMask}"
            + $"/order:{Stage.LineupScreenOrderReady}-{Stage.LineupScreenOrderDiagnostic}/{zoomRange:0.00}m/{Stage.LineupFramingDiagnostic}"
            + $"/adaptive:{Stage.LineupAdaptiveFramingCorrections}-{Stage.LineupMaximumViewportOverflow:0.000}";
}
