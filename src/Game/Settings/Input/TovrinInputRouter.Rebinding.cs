namespace Pellwicks.Tovrin.Settings;

// Changing the buttons of the actions, one at a time, and resetting them.
public sealed partial class TovrinInputRouter
{
    private Rebind? rebind; // the running one, or the last
    private RebindableAction rebindTarget;

    public static bool IsRebinding => RunningRebind != null;

    /// <summary>A screen ignores the press that ended a rebind.</summary>
    public static bool RebindEndedThisFrame => Current is { rebind: { } last } router && last.EndFrame == router.Clock.Frame;

    /// <summary>The action that is being rebound, or was last.</summary>
    public static RebindableAction ActiveRebindAction => Current?.rebindTarget ?? RebindableAction.Attack;

    public static float RebindRemainingSeconds
        => RunningRebind is { } running ? (float)Math.Max(running.Deadline - Current!.Clock.UnscaledTime, 0) : 0f;

    private static Rebind? RunningRebind => Current?.rebind is { IsRunning: true } running ? running : null;

    /// <summary>The router, unless a rebind is running.</summary>
    private static TovrinInputRouter? Idle => IsRebinding ? null : Current;

    public static string ActionLabel(RebindableAction action) => action switch
    {
        RebindableAction.Attack => "공격",
        RebindableAction.Dash => "대시",
        RebindableAction.Skill => "스킬",
        _ => "소생",
    };

    /// <param name="completed">Told once how it ended. Never called when the rebind cannot start.</param>
    public static void BeginRebind(RebindableAction target, bool gamepad, Action<string>? completed)
        => BeginRebind(target, gamepad, completed, App.Current.IsMobile);

    public static void BeginRebind(RebindableAction target, bool gamepad, Action<string>? completed, bool mobile)
    {
        if (Idle is not { } router || router.PrimaryBinding(target, gamepad) is not { } binding)
            return;
        router.rebindTarget = target;
        router.rebind = new(router, target, binding, gamepad, isPolled: mobile) { Completed = completed };
    }

    public static void CancelRebind() => RunningRebind?.Cancel();

    /// <summary>Gives the actions their built-in buttons back, on one family of devices.</summary>
    public static void ResetBindings(bool gamepad)
    {
        if (Idle is not { } router)
            return;
        foreach (var target in Enum.GetValues<RebindableAction>())
            if (router.PrimaryBinding(target, gamepad) is { } binding)
                binding.OverridePath = null;
        router.SaveOverrides();
    }

    /// <summary>Gives every action its built-in buttons back.</summary>
    public static void ResetBindings()
    {
        if (Idle is not { } router)
            return;
        router.gameplay.RemoveOverrides();
        Store(() => router.App.Preferences.Delete(OverridesKey));
    }

    /// <summary>The form in which paths are compared.</summary>
    public static string CanonicalPath(string? path)
        => string.IsNullOrWhiteSpace(path) ? "" : path.Replace("<", "").Replace(">", "").TrimStart('/').ToLowerInvariant();

    /// <summary>Menu buttons serve nothing else.</summary>
    internal static bool IsReserved(string canonicalPath) => canonicalPath is "keyboard/escape" or "gamepad/start";

    internal InputBinding? PrimaryBinding(RebindableAction target, bool gamepad)
    {
        var action = ActionFor(target);
        var at = FindPrimaryBinding(action, gamepad ? Gamepad : KeyboardMouse);
        return at < 0 ? null : action.Bindings[at];
    }

    private void DropRebind()
    {
        if (rebind is not { IsRunning: true })
            return;
        rebind.Completed = null;
        rebind.Cancel();
    }
}
