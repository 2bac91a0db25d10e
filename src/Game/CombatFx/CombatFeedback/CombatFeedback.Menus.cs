/*
 * Plays the cue and pulse for picking a hero in the line-up and for launching one, and keeps a
 * tally of each. Both kinds work alike: the Play methods count the signal, find the cue by adding
 * the role's number to the first cue of a run, then ask for a pulse. Prewarm loads such a run of
 * three beforehand. The tallies sit in the shared state, so they can be read and counted without
 * an instance.
 */
namespace Pellwicks.Tovrin.CombatFx;

// The sounds of choosing a hero. The counters are for the self-test of that screen.
public sealed partial class CombatFeedback
{
    /// <summary>
    /// One bit per role, for role numbers 0 to 2. A fourth role needs another bit here and another
    /// turn of the loop in Prewarm.
    /// </summary>
    private const int AllRoles = 0b111;

    /// <summary>What one kind of signal has done so far.</summary>
    private sealed class SignalCounts
    {
        /// <summary>
        /// The masks hold bit 1 &lt;&lt; role. HapticsDispatched grows only for the line-up; a
        /// launch counts just its requests.
        /// </summary>
        public int Played, RoleMask, HapticRequests, HapticsDispatched, PrewarmRequests, PrewarmedMask;
        /// <summary>
        /// Holds the enum's zero value until the first signal, so it means something only once
        /// Played is above 0.
        /// </summary>
        public HeroRoleId LastRole;
    }

    private sealed partial class Shared
    {
        public readonly SignalCounts Lineup = new(), Launch = new();
    }

    public static int LineupSelectionSignalsPlayed => State.Value.Lineup.Played;
    public static int LineupSelectionRoleMask => State.Value.Lineup.RoleMask;
    public static int LineupSelectionHapticRequests => State.Value.Lineup.HapticRequests;
    public static int LineupSelectionHapticsDispatched => State.Value.Lineup.HapticsDispatched;
    public static int LineupSelectionPrewarmRequests => State.Value.Lineup.PrewarmRequests;
    public static int LineupSelectionPrewarmedCueMask => State.Value.Lineup.PrewarmedMask;
    public static int HeroLaunchSignalsPlayed => State.Value.Launch.Played;
    public static int HeroLaunchRoleMask => State.Value.Launch.RoleMask;
    public static int HeroLaunchHapticRequests => State.Value.Launch.HapticRequests;
    public static int HeroLaunchPrewarmRequests => State.Value.Launch.PrewarmRequests;
    public static int HeroLaunchPrewarmedCueMask => State.Value.Launch.PrewarmedMask;
    public static HeroRoleId LastLineupSelectionRole => State.Value.Lineup.LastRole;
    public static HeroRoleId LastHeroLaunchRole => State.Value.Launch.LastRole;

    /// <summary>Loads the sounds of a launch ahead. True when they are there.</summary>
    public static bool PrewarmHeroLaunchFeedback() => Prewarm(CombatCue.HeroLaunchRidu, State.Value.Launch);

    /// <summary>Loads the sounds of the line-up ahead. True when they are there.</summary>
    public static bool PrewarmLineupSelectionFeedback() => Prewarm(CombatCue.HeroSelectRidu, State.Value.Lineup);

    public static void PlayHeroLaunch(HeroRoleId role)
    {
        var counts = State.Value.Launch;
        // Counted before playing, so Played is the number of calls, even when no sound could
        // start.
        Count(counts, role);
        // Needs the three launch cues to stand next to each other in the enum, in the order of the
        // role numbers. The HeroSelect cues follow the same rule.
        Play(CombatCue.HeroLaunchRidu + (int)role);
        counts.HapticRequests++;
        Pulse(MenuHaptic(role));
    }

    public static void PlayLineupSelection(HeroRoleId role)
    {
        var counts = State.Value.Lineup;
        Count(counts, role);
        Play(CombatCue.HeroSelectRidu + (int)role);
        counts.HapticRequests++;
        // Leaving here keeps HapticsDispatched to pulses asked for while haptics are on. Pulse can
        // still drop one that comes within 0.035 s of the last.
        if (!HapticsEnabled)
            return;
        counts.HapticsDispatched++;
        Pulse(MenuHaptic(role));
    }

    private static CombatHaptic MenuHaptic(HeroRoleId role)
        => role switch { HeroRoleId.Ridu => CombatHaptic.Light, HeroRoleId.Zidu => CombatHaptic.Heavy, _ => CombatHaptic.Medium };

    private static void Count(SignalCounts counts, HeroRoleId role)
    {
        counts.Played++;
        // Repeats change nothing: roles 0, 2 and 2 again give 0b101.
        counts.RoleMask |= 1 << (int)role;
        counts.LastRole = role;
    }

    /// <summary>
    /// Expects the first cue of a run of three in role order.
    /// </summary>
    private static bool Prewarm(CombatCue first, SignalCounts counts)
    {
        // Counted even when there is no instance yet, so requests can outnumber actual loads.
        counts.PrewarmRequests++;
        if (TryGetInstance() is not { } service)
            return false;
        for (var role = 0; role < 3; role++)
        {
            // Loads or generates the clip before returning, so this cost falls on the caller.
            service.Preload(first + role);
            counts.PrewarmedMask |= 1 << role;
        }

        // The loop has set all three bits by now, so a false result comes from the missing
        // instance above, and calling again later can succeed.
        return counts.PrewarmedMask == AllRoles;
    }
}
