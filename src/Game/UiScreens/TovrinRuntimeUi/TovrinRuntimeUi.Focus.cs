namespace Pellwicks.Tovrin.UiScreens;

// Keeps one control selected for whoever plays without a mouse, and leads the arrows from one to the next.
public sealed partial class TovrinRuntimeUi
{
    /// <summary>Outlines that show only around the control that has the selection.</summary>
    internal List<UiOutline> PauseFocusOutlines { get; } = [];

    /// <summary>Leads the arrows from one control to the next. A missing target means no way there.</summary>
    public static void SetExplicitNavigation(
        UiSelectable? selectable, UiSelectable? up, UiSelectable? down, UiSelectable? left, UiSelectable? right)
    {
        if (selectable.Exists())
            selectable.Navigation = UiNavigation.Explicit(up, down, left, right);
    }

    /// <summary>Joins the usable choices of a row into a ring, each with the control below it.</summary>
    public static void ConfigureChoiceRow(UiButton?[] choices, UiButton?[]? below)
    {
        for (var i = 0; i < choices.Length; i++)
        {
            if (!IsUsable(choices[i]))
                continue;
            var under = i < below?.Length && IsUsable(below[i]) ? below[i] : choices[i];
            SetExplicitNavigation(choices[i], up: choices[i], under, Next(i, -1), Next(i, 1));
        }

        UiButton? Next(int from, int way)
        {
            for (var step = 1; step < choices.Length; step++)
                if (choices[(from + way * step + choices.Length) % choices.Length] is var next && IsUsable(next))
                    return next;
            return choices[from];
        }
    }

    /// <summary>The panel that holds the gamepad's focus, if any.</summary>
    public UiRect? ActiveDecisionPanel()
    {
        if (TesterConsentVisible)
            return TesterConsentRoot;
        return IsShown(LobbyBrowserPanel) ? LobbyBrowserPanel
            : IsShown(ResultPanel) ? ResultPanel
            : IsShown(RoutePanel) ? RoutePanel
            : IsShown(UpgradePanel) ? UpgradePanel
            : null;
    }

    private static bool IsUsable([NotNullWhen(true)] UiSelectable? control) => control.Exists() && control.IsUsable;

    private static bool IsShown([NotNullWhen(true)] UiRect? panel) => panel.Exists() && panel.Owner.IsActive;

    private static bool IsInside(Component part, UiRect panel) => part.Owner.IsWithin(panel.Owner);

    /// <summary>Keeps a sensible control selected: always for a gamepad, and in a decision for everyone.</summary>
    private void MaintainGamepadFocus()
    {
        if (LanguageOptionsVisible)
            return;
        var panel = SettingsVisible || PauseMenuOpen ? null : ActiveDecisionPanel();
        if (panel == null && !PcGamepadSupport.IsGamepadActive)
            return;
        if (App.Ui.Selected is { IsUsable: true } selected && (panel == null || IsInside(selected, panel)))
            return;

        var target = panel == null ? DefaultControl() : DefaultControlOf(panel);
        if (IsUsable(target))
            target.Select();
        else if (panel != null && panel == ResultPanel)
            App.Ui.Selected = null;
    }

    private UiSelectable? DefaultControl()
    {
        if (SettingsVisible)
            return MasterVolumeSlider;
        if (Game.IsPaused)
            return resumeButton;
        if (Game.ChoosingHero)
            return ShowcaseVisible ? ShowcaseCloseButton : HubVisible ? HubCloseButton : Game.HasCheckpoint ? continueButton : FirstHeroButton;
        if (Game.Player.ShowUpgradeChoices || IsNetworkBlessingPending())
            return FirstUpgradeButton;
        if (Game.ChoosingRoute)
            return Game.NetworkReplicaActive ? null : FirstRouteButton; // the host chooses
        return Game.IsRunOver || Game.IsRunComplete ? RestartButton : null;
    }

    private UiSelectable? DefaultControlOf(UiRect panel)
    {
        if (panel == ResultPanel)
            return ResultFocusFallback();
        if (panel == LobbyBrowserPanel)
            return IsUsable(LobbyFilterButton) ? LobbyFilterButton : panel.Owner.Find("Refresh Lobby Search")?.Get<UiButton>();
        if (panel == RoutePanel)
            return Game.NetworkReplicaActive ? null : FirstRouteButton;
        return panel == UpgradePanel ? FirstUpgradeButton : DefaultControl();
    }

    /// <summary>The party chooses blessings, and this player has not chosen yet.</summary>
    private bool IsNetworkBlessingPending()
        => NetworkSession is { IsRunning: true } session
            && (session.IsHost ? Game.Player.ShowUpgradeChoices : Game.HostChoosingBlessing) && !session.IsLocalBlessingSelected();

    /// <summary>Lets the gamepad out of a text field. True when that has used up the press.</summary>
    private bool HandleTextEntryGamepad(Gamepad? pad)
    {
        if (App.Ui.Edited is not { } field || pad is not ({ Start.WasPressed: true } or { East.WasPressed: true }))
            return false;
        field.StopEditing();
        App.Ui.Selected = null;
        if (Game.ChoosingHero)
        {
            if (IsUsable(FirstHeroButton))
                FirstHeroButton.Select();
        }
        else
        {
            MaintainGamepadFocus();
        }

        PcGamepadSupport.SuppressCombatForCurrentFrame();
        if (!pad.Start.WasPressed)
            return true;
        if (SettingsVisible)
            ToggleSettings();
        else
            TogglePauseMenu();
        return true;
    }

    private void UpdateHeroCardNavigation()
    {
        UiSelectable? above = Game.HasCheckpoint ? continueButton : IsUsable(InternetModeButton) ? InternetModeButton : languageButton;
        var count = heroCardButtons.Length;
        for (var i = 0; i < count; i++)
            SetExplicitNavigation(heroCardButtons[i], above, difficultyButtons[i],
                heroCardButtons[(i + count - 1) % count], heroCardButtons[(i + 1) % count]);
    }

    private void ShowFocusOutlines()
    {
        foreach (var outline in PauseFocusOutlines)
            outline.Enabled = !quitRequested && App.Ui.Selected is { } selected && selected.Owner == outline.Owner && selected.Owner.IsActive;
    }
}
