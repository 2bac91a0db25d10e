namespace Pellwicks.Tovrin.UiRun;

/// <summary>Revives an ally for as long as it is held.</summary>
public sealed class HoldReviveButton : Component, IPointerDown, IPointerUp
{
    private MobileCombatInput? input;

    public void Initialize(MobileCombatInput targetInput) => input = targetInput;

    void IPointerDown.PointerDown(PointerEvent pointer) => Hold(true);

    void IPointerUp.PointerUp(PointerEvent pointer) => Hold(false);

    /// <summary>No hold outlives its button.</summary>
    protected override void TurnedOff() => Hold(false);

    private void Hold(bool isHeld)
    {
        if (input.Exists())
            input.SetReviveHeld(isHeld);
    }
}
