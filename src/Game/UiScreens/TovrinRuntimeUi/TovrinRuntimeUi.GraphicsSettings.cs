namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    private void BuildGraphicsSettingsPanel() { }

    private void RefreshGraphicsLabels() { }

    /// <summary>Runs the trial of a new display mode. While it lasts, nothing else takes input.</summary>
    private bool UpdateDisplayConfirmation(Gamepad? pad)
    {
        if (SettingsVisible && DesktopGraphicsSettings.RefreshDisplayAvailability(force: false))
            RefreshGraphicsLabels();
        if (DesktopGraphicsSettings.DisplayConfirmationPending)
            FitToScreen();
        RefreshDisplayConfirmation();
        if (!DesktopGraphicsSettings.DisplayConfirmationPending)
            return false;

        if (BackPressed(pad))
        {
            DesktopGraphicsSettings.RevertDisplayChange();
            RefreshDisplayConfirmation();
            PcGamepadSupport.SuppressCombatForCurrentFrame();
        }

        return true;
    }

    /// <summary>Asks whether a new display mode can be seen, and counts down to the old one.</summary>
    private void RefreshDisplayConfirmation() { }
}
