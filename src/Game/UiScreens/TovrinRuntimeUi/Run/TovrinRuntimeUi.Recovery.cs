/*
 * Exposes the recovery panel as a reference that may be null, so callers must check it.
 */
namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal UiRect? RecoveryTransitionPanel { get; private set; }

    private void BuildRecoveryTransitionOverlay() { }

    private void UpdateRecoveryTransitionOverlay() { }

    private void LayoutRecoveryCompleteNotice() { }
}
