/*
 * Hangs the combat status rect under SafeRoot, so that it follows the safe area; StatusPanel stays
 * null until BuildStatusPanel has run, which needs SafeRoot first.
 */
namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal UiRect StatusPanel { get; private set; } = null!;

    private void BuildStatusPanel() => StatusPanel = CreateRect("Combat Status", SafeRoot);

    private void RefreshPlayerVitalReadout(PlayerHero player) { }

    private void RefreshPlayerAbilityReadout(PlayerHero player) { }

    private bool LivingVitalReadoutChanged(PlayerHero player) => false;

    private bool AbilityCooldownCopyChanged(PlayerHero player) => false;

    private void LayoutCombatStatus(bool showBoons) { }
}
