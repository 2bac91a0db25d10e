/*
 * Reports that no menu feedback was played, requested or loaded: the counters and masks stay at 0,
 * and the play methods do nothing. Both prewarm methods return false, so a caller must not hold up
 * a menu or launch until they return true.
 */
namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatFeedback
{
    public static int LineupSelectionSignalsPlayed => 0;
    public static int LineupSelectionRoleMask => 0;
    public static int LineupSelectionHapticRequests => 0;
    public static int LineupSelectionHapticsDispatched => 0;
    public static int LineupSelectionPrewarmRequests => 0;
    public static int LineupSelectionPrewarmedCueMask => 0;
    public static int HeroLaunchSignalsPlayed => 0;
    public static int HeroLaunchRoleMask => 0;
    public static int HeroLaunchHapticRequests => 0;
    public static int HeroLaunchPrewarmRequests => 0;
    public static int HeroLaunchPrewarmedCueMask => 0;
    /// <summary>
    /// Returns the role with value 0 even though nothing was selected; LineupSelectionSignalsPlayed
    /// at 0 tells the difference.
    /// </summary>
    public static HeroRoleId LastLineupSelectionRole => default;
    public static HeroRoleId LastHeroLaunchRole => default;

    /// <summary>Loads the sounds of a launch ahead. True when they are there.</summary>
    public static bool PrewarmHeroLaunchFeedback() => false;

    /// <inheritdoc cref="PrewarmHeroLaunchFeedback"/>
    public static bool PrewarmLineupSelectionFeedback() => false;
    public static void PlayHeroLaunch(HeroRoleId role) { }
    public static void PlayLineupSelection(HeroRoleId role) { }
}
