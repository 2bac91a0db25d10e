/*
 * Answers the hero intro checks with fixed results: readiness, shadow validation and the aspect
 * probe are false, while the mask starts at 0 and the diagnostic at "unavailable".
 */
namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    public bool HeroIntroIdentityContrastReady => false;
    public bool HeroIntroIdentityLayoutReady => false;
    public int HeroIntroIdentityAspectMask { get; private set; }
    public string HeroIntroIdentityLayoutDiagnostic { get; private set; } = "unavailable";

    public static bool ValidateHeroIntroContactShadows(TovrinGame targetGame) => false;
    public bool ProbeHeroIntroIdentityAspects() => false;

    private void BuildHeroIntroOverlay() { }
}
