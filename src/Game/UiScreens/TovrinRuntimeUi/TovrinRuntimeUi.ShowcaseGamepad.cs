/*
 * Offers showcase gamepad counters that other classes can read but not set; Step reaches
 * UpdateShowcaseGamepadInput only after its rebinding, combat suppression and confirmation checks,
 * just before GoBack.
 */
namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    public int ShowcaseGamepadRoleCommands { get; private set; }
    public int ShowcaseGamepadCosmeticCommands { get; private set; }
    public int ShowcaseGamepadActionCommands { get; private set; }
    public int ShowcaseGamepadViewCommands { get; private set; }
    public int ShowcaseGamepadLineupCommands { get; private set; }
    public int ShowcasePromptSchemesValidated { get; private set; }

    public bool ProbeShowcaseGamepadControls() => false;

    private void UpdateShowcaseGamepadInput() { }
}
