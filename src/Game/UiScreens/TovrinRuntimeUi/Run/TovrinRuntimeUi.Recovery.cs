namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    private void BuildRecoveryTransitionOverlay() { }

    private void UpdateRecoveryTransitionOverlay() { }

    private void LayoutRecoveryCompleteNotice() { }
}
