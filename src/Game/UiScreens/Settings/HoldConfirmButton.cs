namespace Pellwicks.Tovrin.UiScreens;

/// <summary>
/// Makes a button be held for a while before it does something that cannot be undone. It takes the mouse or a finger, Enter, Space and
/// a gamepad's South button, and has to be let go before it can confirm again.
/// </summary>
public sealed class HoldConfirmButton : Component, IPointerDown, IPointerUp, IPointerExit
{
    private const float ShortestHold = 0.25f;
    private const int Pointer = -1; // devices have other numbers
    private const int Nobody = 0;

    private UiButton button = null!;
    private UiImage progressFill = null!;
    private UiLabel label = null!;
    private Action? confirmed, canceled;
    private string idleLabel = "";
    private float duration;
    private double holdStarted; // on the unscaled clock
    private bool pointerHeld, holding, awaitingRelease;
    private int holdInputSource;

    /// <summary>0 while nobody holds the button, 1 when it confirms.</summary>
    public float Progress { get; private set; }

    public int CancellationCount { get; private set; }

    public void Initialize(UiButton targetButton, UiImage targetFill, UiLabel targetLabel, float holdDuration,
        Action? onConfirmed, Action? onCanceled)
    {
        (button, progressFill, label, confirmed, canceled) = (targetButton, targetFill, targetLabel, onConfirmed, onCanceled);
        duration = MathF.Max(holdDuration, ShortestHold);
        idleLabel = targetLabel.Text;
        ApplyProgress(0f);
    }

    /// <summary>Ends a hold before its time.</summary>
    public void CancelHold()
    {
        holding = false;
        CancellationCount++;
        ApplyProgress(0f);
        canceled?.Invoke();
    }

    void IPointerDown.PointerDown(PointerEvent pointer) => pointerHeld = true;

    void IPointerUp.PointerUp(PointerEvent pointer) => pointerHeld = false;

    /// <summary>Whoever slides off the button has changed their mind.</summary>
    void IPointerExit.PointerExit(PointerEvent pointer) => pointerHeld = false;

    protected override void Step(float dt)
    {
        var source = HoldingDevice();
        if (holding && source != Nobody && source != holdInputSource)
            CancelHold(); // another device took over, and starts from the beginning
        holdInputSource = source;
        Tick(isPressed: source != Nobody);
    }

    protected override void TurnedOff()
    {
        pointerHeld = holding = awaitingRelease = false;
        holdInputSource = Nobody;
        ApplyProgress(0f);
    }

    private int HoldingDevice()
    {
        if (!button.IsUsable)
            return Nobody;
        if (pointerHeld)
            return Pointer;
        if (!button.IsSelected || !App.Ui.IsNavigable)
            return Nobody;
        var keyboard = App.Input.Keyboard;
        if (keyboard[Key.Enter].IsHeld || keyboard[Key.Space].IsHeld)
            return keyboard.Id;
        return PcGamepadSupport.PollActiveGamepad() is { South.IsHeld: true } pad ? pad.Id : Nobody;
    }

    private void Tick(bool isPressed)
    {
        if (awaitingRelease)
        {
            awaitingRelease = isPressed;
            return;
        }

        if (!isPressed)
        {
            if (holding)
                CancelHold();
            return;
        }

        if (!holding)
            (holding, holdStarted) = (true, Clock.UnscaledTime);
        ApplyProgress((float)(Clock.UnscaledTime - holdStarted) / duration);
        if (Progress < 1f)
            return;
        (holding, awaitingRelease) = (false, true);
        ApplyProgress(0f);
        confirmed?.Invoke();
    }

    private void ApplyProgress(float progress)
    {
        Progress = Maths.Clamp01(progress);
        progressFill.Fill = Progress;
        label.SetText(Progress > 0f ? FrameText.Of($"계속 누르기 · {Maths.RoundToInt(Progress * 100f)}%") : idleLabel);
    }
}
