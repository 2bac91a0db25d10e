/*
 * Offers the hero's poses for introductions, line-ups and result portraits, with readings by which
 * a stage can follow them. The play calls and SetResultPortrait have empty bodies, while the role
 * masks and readiness answers are fixed expressions that no call alters. The masks are static and
 * so belong to all heroes together; the counts and last roles belong to one body.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

public sealed partial class CharacterVisual
{
    // One bit for each role that has shown the pose since the start.
    public static int HeroIntroPoseRoleMask => 0;
    public static int HeroIntroCompanionIdleRoleMask => 0;
    public static int HeroIntroSignatureVfxRoleMask => 0;
    public static int LineupSelectionPoseRoleMask => 0;
    public static int LineupCompanionIdleRoleMask => 0;
    public int HeroIntroPosePresentations { get; private set; }
    public int HeroIntroCompanionIdlePresentations { get; private set; }
    public int HeroIntroSignatureVfxPresentations { get; private set; }
    public int LastHeroIntroSignatureVfxParts { get; private set; }
    public int LineupSelectionPosePresentations { get; private set; }
    public int LineupCompanionIdlePresentations { get; private set; }
    /// <summary>
    /// Holds the default of HeroRoleId until it is set, so it means something only once
    /// HeroIntroPosePresentations is above zero.
    /// </summary>
    public HeroRoleId LastHeroIntroPoseRole { get; private set; }
    public HeroRoleId LastLineupSelectionPoseRole { get; private set; }
    public bool HeroIntroPoseReady => false;
    public bool HeroIntroSignatureVfxReady => false;
    public bool LineupSelectionPoseReady => false;
    public bool LineupCompanionIdleReady => false;

    /// <summary>Metres from the ground to the top of the head.</summary>
    public float PresentationHeight => 1.8f;

    public void PlayHeroIntroPose() { }
    public void PlayHeroIntroCompanionIdle() { }
    public void PlayLineupSelectionPose() { }
    public void PlayLineupCompanionIdle() { }

    /// <param name="subdued">The bowed pose of a defeat.</param>
    public void SetResultPortrait(bool subdued) { }
    /// <summary>
    /// Answers false for either portrait, so a caller that waits for it needs a limit.
    /// </summary>
    public bool ResultPortraitReady(bool subdued) => false;
    public bool ResultPortraitArmsReady() => false;
}
