namespace Pellwicks.Tovrin.UiScreens;

/// <summary>A button that has to be held for a while before it does something that cannot be undone.</summary>
public sealed class HoldConfirmButton : Component
{
    public float Progress { get; private set; }
    public int CancellationCount { get; private set; }

    public void Initialize(UiButton targetButton, UiImage targetFill, UiLabel targetLabel, float holdDuration,
        Action onConfirmed, Action onCanceled) { }

    public void CancelHold() { }
}
