/*
 * Keeps a bare rectangle for the party panel, created under SafeRoot by BuildPartyPanel.
 */
namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal UiRect PartyPanel { get; private set; } = null!;

    private void BuildPartyPanel() => PartyPanel = CreateRect("Network Party", SafeRoot);

    private void UpdatePartyPanel() { }
}
