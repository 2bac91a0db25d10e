namespace Pellwicks.Tovrin.HeroVisuals;

public sealed partial class HeroPreviewStage
{
    public HeroRoleId ShowcaseLaunchRole { get; private set; }
    public PellwickCosmeticId ShowcaseLaunchCosmetic { get; private set; }
    public int ShowcaseLaunchPoses { get; private set; }
    public int ShowcaseLaunchEffectsPlayed { get; private set; }
    public int ShowcaseLaunchEffectsEnded { get; private set; }
    public int ShowcaseLaunchEffectRoleMask { get; private set; }
    public int ShowcaseLaunchPrewarmCount { get; private set; }
    public int ShowcaseLaunchPeakParts { get; private set; }
    public int ShowcaseLaunchAspectMask { get; private set; }
    public bool ShowcaseLaunchFramingReady { get; private set; }
    public string ShowcaseLaunchFramingDiagnostic { get; private set; } = "unavailable";

    /// <summary>The launched hero's height in the picture, 0 to 1. The introduction of the run goes on from there.</summary>
    public float ShowcaseLaunchHeroHeight { get; private set; }

    public Vector2 ShowcaseLaunchHeroCenter { get; private set; } = new(0.5f);
    public bool ShowcaseLaunchEffectActive => false;
    public bool ShowcaseLaunchEffectReady => false;

    /// <summary>Builds the launch effect ahead. True when it is ready.</summary>
    public bool PrewarmShowcaseLaunch() => false;
    public void PrepareShowcaseLaunch(HeroRoleId role, PellwickCosmeticId cosmetic) { }
    public void EndShowcaseLaunchEffect() { }
    public bool ProbeShowcaseLaunchAspects() => false;
}
