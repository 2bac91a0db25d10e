namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    /// <summary>The pause menu and the party panel, side by side.</summary>
    private void RefreshPartyPausePresentation() { }
}
