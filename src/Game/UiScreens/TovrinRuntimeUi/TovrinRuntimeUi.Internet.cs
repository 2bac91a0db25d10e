/*
 * Creates the internet room's rect under SafeRoot, hidden from the start; InternetModeButton may
 * be null, so hero card navigation checks it before use.
 */
namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal UiRect InternetRoomRoot { get; private set; } = null!;
    internal UiButton? InternetModeButton { get; private set; }

    private void BuildInternetControls()
    {
        InternetRoomRoot = CreateRect("Internet Room and Voice", SafeRoot);
        InternetRoomRoot.Owner.ActiveSelf = false;
    }

    private void UpdateInternetControls() { }
}
