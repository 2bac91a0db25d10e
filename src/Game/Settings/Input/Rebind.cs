namespace Pellwicks.Tovrin.Settings;

/// <summary>
/// One attempt to give an action another button. The next press becomes the new one, unless it is a menu button or serves another
/// of these actions. It ends once: accepted, refused, cancelled or timed out.
/// </summary>
internal sealed class Rebind
{
    private const float TimeoutSeconds = 10f;

    private const float MatchSeconds = 0.12f;

    private readonly TovrinInputRouter router;
    private readonly RebindableAction target;
    private readonly InputBinding binding;
    private readonly ControlLayout deviceKind;
    private readonly BindingListener? listener; // none where the devices are polled
    private readonly long startFrame;

    /// <param name="isPolled">Reads the devices in <see cref="Step"/>, as on phones, instead of listening to the input system.</param>
    public Rebind(TovrinInputRouter router, RebindableAction target, InputBinding binding, bool gamepad, bool isPolled)
    {
        (this.router, this.target, this.binding) = (router, target, binding);
        deviceKind = gamepad ? ControlLayout.Gamepad : ControlLayout.Keyboard;
        (startFrame, Deadline) = (router.Clock.Frame, router.Clock.UnscaledTime + TimeoutSeconds);
        router.ActionFor(target).Enabled = false; // it must not act while the player tries buttons
        listener = isPolled ? null : new BindingListener(router.App.Input)
        {
            Under = deviceKind,
            CancelControl = gamepad ? "start" : "escape",
            MatchWait = MatchSeconds,
            Completed = Propose,
            Cancelled = Cancel,
        }.Start();
    }

    /// <summary>Gets the message for the settings screen.</summary>
    public Action<string>? Completed { get; set; }

    /// <summary>On the unscaled clock.</summary>
    public double Deadline { get; }

    public bool IsRunning { get; private set; } = true;
    public long EndFrame { get; private set; } = -1;

    /// <summary>Why an action cannot have this button; "" when it can.</summary>
    public static string Objection(TovrinInputRouter router, RebindableAction target, string candidate)
    {
        var path = TovrinInputRouter.CanonicalPath(candidate);
        if (TovrinInputRouter.IsReserved(path))
            return "메뉴 버튼은 변경 불가";
        if (path == "")
            return "입력 인식 실패 · 다시 시도";

        var gamepad = path.StartsWith("gamepad/", StringComparison.Ordinal);
        foreach (var other in Enum.GetValues<RebindableAction>())
            if (other != target && TovrinInputRouter.CanonicalPath(router.PrimaryBinding(other, gamepad)?.EffectivePath) == path)
                return TovrinInputRouter.ActionLabel(other) + "에 사용 중 · 다른 버튼 선택";
        return InputBindingRestore.MovesHero(router.ActionFor(target).Map!, path) ? "이동에 사용 중 · 다른 버튼 선택" : "";
    }

    public void Step()
    {
        if (router.Clock.UnscaledTime >= Deadline)
            EndUnchanged("시간 초과");
        else if (listener == null && router.Clock.Frame > startFrame)
            Poll();
    }

    public void Cancel() => EndUnchanged("입력 변경 취소");

    private void Poll()
    {
        foreach (var device in router.App.Input.Devices)
        {
            if (!device.IsUsable || !device.Layout.Is(deviceKind))
                continue;
            foreach (var button in device.Buttons)
            {
                if (!button.WasPressed)
                    continue;
                if (TovrinInputRouter.IsReserved(TovrinInputRouter.CanonicalPath(button.BindingPath)))
                    Cancel();
                else
                    Propose(button);
                return;
            }
        }
    }

    private void Propose(ButtonControl button)
    {
        if (Objection(router, target, button.BindingPath) is not "" and var objection)
        {
            EndUnchanged(objection);
            return;
        }

        binding.OverridePath = button.BindingPath;
        End(router.SaveOverrides() ? "조작 키 저장 완료" : "조작 적용 · 저장 실패");
    }

    private void EndUnchanged(string reason) => End(reason + " · 기존 조작 복구");

    private void End(string message)
    {
        (IsRunning, EndFrame) = (false, router.Clock.Frame);
        listener?.Stop();
        router.ActionFor(target).Enabled = true;
        PcGamepadSupport.SuppressCombatForCurrentFrame(); // the press that ended this must not strike
        Completed?.Invoke(message);
    }
}
