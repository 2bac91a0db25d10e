namespace Pellwicks.Tovrin.HeroVisuals;

public sealed partial class HeroPreviewStage
{
    public HeroRoleId LineupSelectedRole { get; private set; }
    public int LineupAdaptiveFramingCorrections { get; private set; }
    public int LineupSelectionChanges { get; private set; }
    public int LineupSelectionDepthRoleMask { get; private set; }
    public int LineupSelectionDepthTransitions { get; private set; }
    public int LineupSelectionEffectsPlayed { get; private set; }
    public int LineupSelectionEffectsEnded { get; private set; }
    public int LineupSelectionEffectRoleMask { get; private set; }
    public float LineupMaximumViewportOverflow { get; private set; }
    public float LineupSelectionEffectPeakScale { get; private set; }
    public int LineupRoleMask => 0;
    public int LineupCosmeticMask => 0;
    public int LineupModelCount => 0;
    public bool LineupLightingReady => false;
    public bool LineupScreenOrderReady => false;
    public bool LineupFramingReady => false;
    public bool LineupPreviewIsolationReady => false;
    public bool LineupEquipmentReady => false;
    public bool LineupSelectionHighlightReady => false;
    public bool LineupSelectionDepthReady => false;
    public bool LineupRolePoseReady => false;
    public bool LineupSelectionEffectActive => false;
    public bool LineupSelectionEffectReady => false;
    public string LineupScreenOrderDiagnostic => "unavailable";
    public string LineupFramingDiagnostic => "unavailable";
    public string LineupDepthDiagnostic => "unavailable";

    public void SetLineupSelection(HeroRoleId role) => LineupSelectedRole = role;
}
