namespace Pellwicks.Tovrin.Settings;

// Checks that the screens run on themselves during development. Each leaves the player's buttons as it found them.
public sealed partial class TovrinInputRouter
{
    /// <summary>Menu buttons and taken buttons are refused, free ones accepted.</summary>
    public static bool DevelopmentProbeRebindSafety()
    {
        if (Idle is not { } router)
            return false;
        var before = router.gameplay.OverridesText();
        var dashKey = router.PrimaryBinding(RebindableAction.Dash, gamepad: false)?.EffectivePath ?? "";
        return Refuses("<Keyboard>/escape", "메뉴 버튼")
            && Refuses(dashKey, "대시")
            && Rebind.Objection(router, RebindableAction.Attack, "<Keyboard>/p") == ""
            && Refuses("<Gamepad>/start", "메뉴 버튼")
            && Rebind.TimeoutSeconds == 10f
            && router.gameplay.OverridesText() == before;

        bool Refuses(string path, string word)
            => Rebind.Objection(router, RebindableAction.Attack, path).Contains(word, StringComparison.Ordinal);
    }

    /// <summary>Starts a rebind whose time is already over, and tells whether it ended as it should.</summary>
    public static bool DevelopmentBeginRebindTimeoutProbe(Action<bool> completed)
    {
        if (Idle is not { } router)
            return false;
        var before = router.gameplay.OverridesText();
        BeginRebind(RebindableAction.Attack, gamepad: false, message => completed(
            message.StartsWith("시간 초과", StringComparison.Ordinal) && !IsRebinding && router.gameplay.OverridesText() == before));
        RunningRebind?.Deadline = router.Clock.UnscaledTime - 0.01;
        return IsRebinding;
    }

    /// <summary>Resetting the keyboard leaves the gamepad alone.</summary>
    public static bool DevelopmentProbeProfileResetIsolation() => ProbeReset(static () => ResetBindings(gamepad: false), padKeeps: true);

    /// <summary>Resetting everything resets both.</summary>
    public static bool DevelopmentProbeAllResetRestore() => ProbeReset(ResetBindings, padKeeps: false);

    private static bool ProbeReset(Action reset, bool padKeeps)
    {
        if (Idle is not { } router)
            return false;
        var before = router.gameplay.OverridesText();
        var key = router.PrimaryBinding(RebindableAction.Attack, gamepad: false)!;
        var button = router.PrimaryBinding(RebindableAction.Attack, gamepad: true)!;
        key.OverridePath = "<Keyboard>/p";
        button.OverridePath = "<Gamepad>/rightShoulder";
        reset();
        var passed = key.OverridePath == null && CanonicalPath(button.OverridePath) == (padKeeps ? "gamepad/rightshoulder" : "");

        InputBindingRestore.TryRestore(router.gameplay, before, out _);
        router.SaveOverrides();
        return passed && router.gameplay.OverridesText() == before;
    }
}
