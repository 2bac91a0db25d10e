namespace Pellwicks.Tovrin.UiRun;

/// <summary>Revives an ally for as long as it is held.</summary>
public sealed class HoldReviveButton : Component
{
    public void Initialize(MobileCombatInput targetInput) { }
}
