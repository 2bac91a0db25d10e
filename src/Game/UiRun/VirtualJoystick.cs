namespace Pellwicks.Tovrin.UiRun;

/// <summary>Moves the hero with a thumb on the screen.</summary>
public sealed class VirtualJoystick : Component
{
    public void Initialize(MobileCombatInput targetInput, UiRect targetKnob) { }
}
