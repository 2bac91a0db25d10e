namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    /// <summary>The pause menu shows, whether or not the game stands still.</summary>
    public bool PauseMenuOpen => false;

    public void TogglePauseMenu() { }

    /// <summary>Whether other players are in the game, or about to be.</summary>
    public bool HasActiveNetworkSession() => false;
    public void DevelopmentTogglePauseMenu() => TogglePauseMenu();

    private void BuildPauseButton() { }

    private void BuildPausePanel() { }

    private void RefreshPausePresentation() { }
}
