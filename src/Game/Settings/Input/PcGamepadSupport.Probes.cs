/*
 * Tests two parts of the gamepad logic inside the running game and returns each result as a bool.
 * The hotplug probe runs the real transitions on the shared state with a made-up pad, then puts
 * back the family, the tracked id and the wait. The prompt probe sends each row of KnownIdentities
 * through SchemeForIdentity and logs the outcome.
 */
namespace Pellwicks.Tovrin.Settings;

// Checks that the screens run on themselves during development.
public sealed partial class PcGamepadSupport
{
    /// <summary>
    /// The rows pin down the order of the checks in SchemeForIdentity: "Steam Deck Xbox 360
    /// Emulated Controller" must stop at Steam Deck, "Xbox Wireless Controller" at Xbox. Null,
    /// empty and unknown names must fall to Xbox, and the rows in capitals check that case is
    /// ignored.
    /// </summary>
    private static readonly (string? Identity, InputPromptScheme Family)[] KnownIdentities =
    [
        (null, InputPromptScheme.Xbox),
        ("", InputPromptScheme.Xbox),
        ("Generic USB Gamepad", InputPromptScheme.Xbox),
        ("Xbox Wireless Controller", InputPromptScheme.Xbox),
        ("XBOX WIRELESS CONTROLLER Microsoft", InputPromptScheme.Xbox),
        ("Xbox One Controller", InputPromptScheme.Xbox),
        ("Xbox Elite Wireless Controller Series 2", InputPromptScheme.Xbox),
        ("XInput Controller", InputPromptScheme.Xbox),
        ("Sony DualSense Wireless Controller", InputPromptScheme.PlayStation),
        ("DUALSHOCK 4 Wireless Controller", InputPromptScheme.PlayStation),
        ("PlayStation 5 Controller", InputPromptScheme.PlayStation),
        ("Wireless Controller", InputPromptScheme.PlayStation),
        ("Valve Steam Deck Controller Neptune", InputPromptScheme.SteamDeck),
        ("Steam Deck Xbox 360 Emulated Controller", InputPromptScheme.SteamDeck),
        ("NEPTUNE", InputPromptScheme.SteamDeck),
    ];

    /// <summary>Plays a lost pad and another one that takes its place. Listeners are told as of real ones.</summary>
    public static bool DevelopmentProbeHotplugTransitions()
    {
        const int id = 4242;
        var state = Here.Value;
        var before = (state.ActiveScheme, state.TrackedId, state.AwaitingReconnect);
        var (disconnects, reconnects) = (GamepadDisconnects, GamepadReconnects);

        (state.ActiveScheme, state.TrackedId, state.AwaitingReconnect) = (InputPromptScheme.Xbox, id, false);
        // Needs the wait cleared beforehand, or the transition would return at once.
        TransitionDisconnected("DEVELOPMENT PAD", id);
        var lost = state.AwaitingReconnect && state.ActiveScheme == InputPromptScheme.KeyboardMouse && GamepadDisconnects == disconnects + 1;
        // Comes back as another family than the lost one, so the check can tell the new pad's
        // family from the remembered one.
        TransitionReconnected(InputPromptScheme.PlayStation, "DEVELOPMENT PAD", id);
        var back = !state.AwaitingReconnect && state.ActiveScheme == InputPromptScheme.PlayStation && GamepadReconnects == reconnects + 1;

        (state.ActiveScheme, state.TrackedId, state.AwaitingReconnect) = before;
        return lost && back;
    }

    /// <summary>Every known pad gets the signs of its family.</summary>
    public static bool DevelopmentProbePromptFamilies()
    {
        var log = App.Current.Log;
        var matched = 0;
        // A mismatch doesn't end the loop, so one run reports every wrong row.
        foreach (var (identity, family) in KnownIdentities)
        {
            var actual = SchemeForIdentity(identity);
            if (actual == family)
                matched++;
            else
                log.Warning($"[GamepadPromptFamilyMismatch] identity='{identity}' expected={family} actual={actual}");
        }

        var passed = matched == KnownIdentities.Length;
        log.Info($"[GamepadPromptFamilies] matched={matched}/{KnownIdentities.Length} passed={passed}");
        return passed;
    }
}
