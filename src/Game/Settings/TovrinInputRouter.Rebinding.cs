/*
 * Carries one rebind from BeginRebind to FinishRebind, with a non-null rebindAction as the mark
 * that it is running. StartRebind notes the binding's override, disables the action and then
 * either starts a BindingListener or, on mobile, leaves the listening to PollRebind. StepRebind
 * has to be called again and again, since it alone checks the deadline and drives that polling. A
 * heard button is judged by ValidateCandidate, while a cancel or timeout puts the old override
 * back; both ways end in FinishRebind, which clears the state, enables the action and reports a
 * message.
 */
namespace Pellwicks.Tovrin.Settings;

// The player changes the button of one action at a time: the next press becomes the new one, unless it is a menu button
// or serves another of these actions.
public sealed partial class TovrinInputRouter
{
    private const float RebindTimeoutSeconds = 10f;
    private const float MatchSeconds = 0.12f;

    private BindingListener? rebindOperation; // none on phones, where the router asks the devices itself
    private bool mobileRebindGamepad;
    /// <summary>
    /// Polling waits for a later frame, so the press that opened the rebind isn't taken as the new
    /// button.
    /// </summary>
    private long mobileRebindStartFrame;
    private long rebindCompletedFrame = -1;
    private InputAction? rebindAction;
    private Action<string>? rebindCompleted;
    private RebindableAction rebindTarget;
    /// <summary>
    /// Index into rebindAction.Bindings, or -1 while no rebind runs.
    /// </summary>
    private int rebindBindingIndex = -1;
    /// <summary>
    /// Null is a valid value here: the binding had no override, and restoring null gives it its
    /// built-in button back.
    /// </summary>
    private string? rebindPreviousOverride;
    private string rebindCancelMessage = "";
    private double rebindDeadline;

    public static int RebindConflictsRejected => Here.Value.Counts.ConflictsRejected;
    public static int RebindReservedRejected => Here.Value.Counts.ReservedRejected;
    public static int RebindTimeouts => Here.Value.Counts.Timeouts;
    public static int RebindCompletions => Here.Value.Counts.Completions;
    public static int ProfileBindingResets => Here.Value.Counts.ProfileResets;
    public static int AllBindingResets => Here.Value.Counts.AllResets;

    public static bool IsRebinding => Current?.rebindAction != null;

    /// <summary>A screen ignores the press that ended a rebind.</summary>
    public static bool RebindEndedThisFrame => Current is { } router && router.rebindCompletedFrame == router.Clock.Frame;

    /// <summary>The action that is being rebound, or was last.</summary>
    public static RebindableAction ActiveRebindAction => Current?.rebindTarget ?? RebindableAction.Attack;

    /// <summary>
    /// Held at 0 because the deadline can pass before StepRebind notices it.
    /// </summary>
    public static float RebindRemainingSeconds
        => Current is { rebindAction: not null } router ? (float)Math.Max(router.rebindDeadline - router.Clock.UnscaledTime, 0) : 0f;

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
        // A second request during a rebind is dropped along with its callback; the running one
        // goes on undisturbed.
        if (!IsRebinding)
            Current?.StartRebind(target, gamepad, completed, mobile);
    }

    public static void CancelRebind()
    {
        if (IsRebinding)
            Current!.EndRebindAsCancelled();
    }

    /// <summary>Gives the actions their built-in buttons back, on one family of devices.</summary>
    public static void ResetBindings(bool gamepad)
    {
        // The pattern fails without a router and also during a rebind. A reset in the middle of
        // one would be undone for that binding if it were cancelled, as the override noted at its
        // start is written back.
        if (Current is not { rebindAction: null } router)
            return;
        // Touches one binding per action, the primary one of the chosen family, so the other
        // family keeps its overrides.
        foreach (var target in Enum.GetValues<RebindableAction>())
            if (router.PrimaryBinding(target, gamepad) is { } binding)
                binding.OverridePath = null;
        router.SaveOverrides();
        Here.Value.Counts.ProfileResets++;
    }

    /// <summary>Gives every action its built-in buttons back.</summary>
    public static void ResetBindings()
    {
        if (Current is not { rebindAction: null } router)
            return;
        router.gameplay.RemoveOverrides();
        // The stored overrides are deleted rather than saved again, as none are left.
        Store(() => router.App.Preferences.Delete(OverridesKey));
        Here.Value.Counts.AllResets++;
    }

    /// <summary>The form in which paths are compared.</summary>
    public static string CanonicalPath(string? path)
        => string.IsNullOrWhiteSpace(path) ? "" : path.Replace("<", "").Replace(">", "").TrimStart('/').ToLowerInvariant();

    /// <summary>Menu buttons serve nothing else.</summary>
    internal static bool IsReserved(string canonicalPath) => canonicalPath is "keyboard/escape" or "gamepad/start";

    private InputBinding? PrimaryBinding(RebindableAction target, bool gamepad)
    {
        var action = ActionFor(target);
        var at = FindPrimaryBinding(action, gamepad ? Gamepad : KeyboardMouse);
        return at < 0 ? null : action.Bindings[at];
    }

    private void StartRebind(RebindableAction target, bool gamepad, Action<string>? completed, bool mobile)
    {
        var action = ActionFor(target);
        var at = FindPrimaryBinding(action, gamepad ? Gamepad : KeyboardMouse);
        // Leaves before any field is set, so IsRebinding stays false and the action stays enabled.
        if (at < 0)
            return;

        (rebindAction, rebindTarget, rebindBindingIndex, rebindCompleted) = (action, target, at, completed);
        // Must be read before the listener starts, because the listener writes the candidate into
        // this same override.
        rebindPreviousOverride = action.Bindings[at].OverridePath;
        rebindCancelMessage = "입력 변경 취소 · 기존 조작 복구";
        rebindDeadline = Clock.UnscaledTime + RebindTimeoutSeconds;
        action.Enabled = false; // it must not act while the player tries buttons

        if (mobile)
        {
            mobileRebindGamepad = gamepad;
            mobileRebindStartFrame = Clock.Frame;
            return;
        }

        // The menu button of the chosen family is the cancel control here, so pressing it ends
        // with the cancel message instead of a rejection. A heard button is in the override
        // already, hence apply: false.
        rebindOperation = new BindingListener(App.Input, action.Bindings[at])
        {
            Under = gamepad ? ControlLayout.Gamepad : ControlLayout.Keyboard,
            CancelControl = gamepad ? "start" : "escape",
            MatchWait = MatchSeconds,
            Completed = heard => FinishCandidateRebind(heard.Chosen!.BindingPath, apply: false),
            Cancelled = _ => FinishCancelledRebind(),
        }.Start();
    }

    private void StepRebind()
    {
        if (rebindAction == null)
            return;
        // Checked before polling, so a press polled in the frame of the deadline comes too late.
        // The message has to be replaced before the cancel, which reads it.
        if (Clock.UnscaledTime >= rebindDeadline)
        {
            Here.Value.Counts.Timeouts++;
            rebindCancelMessage = "시간 초과 · 기존 조작 복구";
            EndRebindAsCancelled();
        }
        else if (rebindOperation == null && Clock.Frame > mobileRebindStartFrame)
        {
            PollRebind();
        }
    }

    private void PollRebind()
    {
        var kind = mobileRebindGamepad ? ControlLayout.Gamepad : ControlLayout.Keyboard;
        foreach (var device in App.Input.Devices)
        {
            if (!device.IsUsable || !device.Layout.Is(kind))
                continue;
            foreach (var button in device.Buttons)
            {
                if (!button.WasPressed)
                    continue;
                // Treated as a cancel, as with the listener, so ReservedRejected does not grow.
                if (IsReserved(CanonicalPath(button.BindingPath)))
                    EndRebindAsCancelled();
                else
                    FinishCandidateRebind(button.BindingPath, apply: true);
                // One press ends the rebind. Going on to another pressed button would work on a
                // rebindAction that is already null.
                return;
            }
        }
    }

    private void EndRebindAsCancelled()
    {
        // With a listener, its Cancelled callback does the finishing; without one, it is done here
        // directly.
        if (rebindOperation != null)
            rebindOperation.Cancel();
        else
            FinishCancelledRebind();
    }

    private void DropRebind()
    {
        // Cleared first, so the cancel still restores the binding and enables the action but tells
        // nobody.
        rebindCompleted = null;
        if (rebindAction != null)
            EndRebindAsCancelled();
    }

    /// <param name="apply">False when the candidate is the binding's override already.</param>
    private void FinishCandidateRebind(string candidate, bool apply)
    {
        if (ValidateCandidate(rebindTarget, candidate, out var reason, out var reserved))
        {
            // A polled press has not touched the binding yet, so it is written only once it has
            // been accepted.
            if (apply)
                rebindAction!.Bindings[rebindBindingIndex].OverridePath = candidate;
            Here.Value.Counts.Completions++;
            FinishRebind("조작 키 저장 완료", save: true);
            return;
        }

        if (reserved)
            Here.Value.Counts.ReservedRejected++;
        else
            Here.Value.Counts.ConflictsRejected++;
        // Needed after a listener, which has left the rejected button in the override. After
        // polling it just writes the same value again.
        RestorePreviousBinding();
        FinishRebind(reason + " · 기존 조작 복구", save: false);
    }

    private void FinishCancelledRebind()
    {
        RestorePreviousBinding();
        FinishRebind(rebindCancelMessage, save: false);
    }

    private void RestorePreviousBinding()
    {
        // Works only before FinishRebind, which clears the action, the index and the noted
        // override.
        if (rebindAction != null && rebindBindingIndex >= 0)
            rebindAction.Bindings[rebindBindingIndex].OverridePath = rebindPreviousOverride;
    }

    private void FinishRebind(string message, bool save)
    {
        // Copied out because the fields are cleared before the callback runs. By then IsRebinding
        // is false, so the callback may begin the next rebind.
        var (action, completed) = (rebindAction, rebindCompleted);
        (rebindOperation, rebindAction, rebindCompleted, rebindPreviousOverride) = (null, null, null, null);
        (rebindBindingIndex, rebindDeadline) = (-1, 0);
        rebindCompletedFrame = Clock.Frame;
        action!.Enabled = true;
        PcGamepadSupport.SuppressCombatForCurrentFrame(); // the press that ended this must not strike
        // A failed save does not take the new button back: it works for now, and the message says
        // that only the saving failed.
        if (save && !SaveOverrides())
            message = "조작 적용 · 저장 실패";
        completed?.Invoke(message);
    }

    private bool ValidateCandidate(RebindableAction target, string candidate, out string reason, out bool reserved)
    {
        // "<Gamepad>/start" becomes "gamepad/start", which is reserved; a blank path becomes ""
        // and is refused as not recognised.
        var path = CanonicalPath(candidate);
        reserved = IsReserved(path);
        reason = reserved ? "메뉴 버튼은 변경 불가" : path == "" ? "입력 인식 실패 · 다시 시도" : "";
        if (reason != "")
            return false;

        // The family comes from the candidate itself. A path outside "gamepad/" is compared with
        // the keyboard and mouse bindings.
        var gamepad = path.StartsWith("gamepad/", StringComparison.Ordinal);
        foreach (var other in Enum.GetValues<RebindableAction>())
        {
            // The target is skipped, so pressing the button it already has counts as a success. An
            // action without a binding in this family cannot conflict.
            if (other == target || PrimaryBinding(other, gamepad) is not { } taken || CanonicalPath(taken.EffectivePath) != path)
                continue;
            reason = ActionLabel(other) + "에 사용 중 · 다른 버튼 선택";
            return false;
        }

        return true;
    }

    private struct RebindCounts
    {
        public int ConflictsRejected, ReservedRejected, Timeouts, Completions, ProfileResets, AllResets;
    }
}
