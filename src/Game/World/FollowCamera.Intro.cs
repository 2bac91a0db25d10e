namespace Pellwicks.Tovrin.World;

public sealed partial class FollowCamera
{
    public bool HeroIntroBridgeReady { get; private set; }
    public bool HeroIntroPartyStagingReady { get; private set; }
    public float HeroIntroBridgeHeightError { get; private set; }
    public float HeroIntroBridgeCenterError { get; private set; }
    public float HeroIntroPartyMinimumSpacing { get; private set; }
    public int HeroIntroPartyStagingRoleMask { get; private set; }
    public int HeroIntroPartyIdlePresentations { get; private set; }
    public string HeroIntroBridgeDiagnostic { get; private set; } = "";
    public string HeroIntroPartyStagingDiagnostic { get; private set; } = "";

    /// <summary>Orbits the hero, starting from the framing in which it was chosen.</summary>
    /// <param name="sourceViewportHeight">The hero's height in that picture, 0 to 1.</param>
    /// <param name="sourceCenterY">The height of its centre there, 0 to 1.</param>
    public void PlayHeroIntro(float duration, float sourceViewportHeight, float sourceCenterY) { }

    /// <summary>Places the companions in the picture.</summary>
    public void StageHeroIntroParty(IReadOnlyList<CoopCompanion> companions) { }
    public void PlayRoomTransition(float duration) { }
}
