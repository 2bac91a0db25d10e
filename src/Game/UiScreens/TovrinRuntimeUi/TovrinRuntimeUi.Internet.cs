namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal UiRect InternetRoomRoot { get; private set; } = null!;

    private void BuildInternetControls() => InternetRoomRoot = CreateRect("Internet Room and Voice", SafeRoot);
}
