namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    private void BuildMobileControls() { }

    private void LayoutTouchControls() { }
}
