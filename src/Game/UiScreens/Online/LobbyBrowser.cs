/*
 * Lists up to three lobbies found by the launcher's search and joins the one that is pressed.
 * Toggle, called from the session strip, flips the wish to see the list and starts a search on
 * opening. Watch turns that wish into actual visibility and, while the list is shown, refreshes
 * rows, texts and navigation from the launcher. Joining, the close button and the gamepad's East
 * button end in Close.
 */
namespace Pellwicks.Tovrin.UiScreens;

/// <summary>The open lobbies that the platform has found. It takes the place of the hero choice.</summary>
public sealed class LobbyBrowser : ScreenPanel
{
    private const int Rows = 3;

    /// <summary>
    /// One title for each row. The constructor indexes this by row, so it needs at least as many
    /// entries as Rows.
    /// </summary>
    private static readonly string[] ResultTitles = ["첫 번째 방 참가", "두 번째 방 참가", "세 번째 방 참가"];

    private readonly UiButton[] lobbyResultButtons = new UiButton[Rows];
    private readonly UiLabel[] lobbyResultTexts = new UiLabel[Rows];
    private readonly UiButton lobbyFilterButton, refreshButton, closeButton;
    private readonly UiLabel lobbyFilterText, emptyText;
    /// <summary>
    /// What the player wants, as opposed to what is shown. It stays true while another screen hides
    /// the list, which then comes back by itself.
    /// </summary>
    private bool lobbyBrowserVisible;
    /// <summary>
    /// Set when the filter is pressed, and cleared once the selection has been put back on it.
    /// </summary>
    private bool returnsToFilter; // which cannot keep the selection while its search runs

    public LobbyBrowser(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreateDialog("Steam Lobby Browser", SafeRoot, new(0.025f, 0.04f, 0.105f, 0.97f));
        Root.Size = new(SessionStrip.Width, 190f);
        var title = CreateText("Lobby Browser Title", Root, 17, TextAlignment.MiddleLeft, new(0.72f, 0.84f, 1f));
        title.Text = "Steam 균열 방 · 호환되는 버전만 표시";
        title.Rect.Place(TopLeft, new(14f, -12f), new(560f, 30f));
        lobbyFilterButton = Button("Lobby Search Filter", "", new(0.25f, 0.28f, 0.5f, 0.96f), new(590f, -12f), new(128f, 30f), CycleFilter,
            "방 검색 조건");
        lobbyFilterText = lobbyFilterButton.Owner.GetInChildren<UiLabel>()!;
        refreshButton = Button("Refresh Lobby Search", "새로고침", new(0.15f, 0.42f, 0.55f, 0.96f), new(726f, -12f), new(104f, 30f),
            static session => session.SearchSteamLobbies(), "방 목록 새로고침");
        closeButton = Button("Close Lobby Browser", "닫기", new(0.45f, 0.2f, 0.26f, 0.96f), new(838f, -12f), new(84f, 30f), _ => Close(),
            "방 목록 닫기");
        emptyText = CreateText("Lobby Search State", Root, 17, TextAlignment.MiddleCenter, new(0.62f, 0.7f, 0.86f));
        emptyText.Rect.Place(TopLeft, new(14f, -52f), new(908f, 124f));

        for (var i = 0; i < Rows; i++)
        {
            // The handler needs its own copy. The loop variable is shared by all the lambdas and
            // stands at 3 after the loop, so each row would ask for result 3.
            var index = i;
            // Rows start at -52, -96 and -140. With a height of 36 that leaves gaps of 8, and the
            // last one ends at 176 of the panel's 190.
            lobbyResultButtons[i] = Button($"Lobby Result {i + 1}", "", new(0.08f, 0.13f, 0.24f, 0.98f), new(14f, -52f - 44f * i), new(908f, 36f),
                session =>
                {
                    session.JoinLobbySearchResult(index);
                    Close();
                }, ResultTitles[i]);
            lobbyResultTexts[i] = lobbyResultButtons[i].Owner.GetInChildren<UiLabel>()!;
            lobbyResultTexts[i].Alignment = TextAlignment.MiddleLeft;
            lobbyResultTexts[i].Rect.Stretch(new Vector2(12f, 2f), new Vector2(-12f, -2f));
        }

        Root.Owner.ActiveSelf = false;

        UiButton Button(string name, string text, Color color, Vector2 position, Vector2 size, Action<NetworkSessionLauncher> action, string title)
        {
            var button = SessionStrip.CreateSessionButton(name, Root, text, color, action, title);
            button.Rect.Place(TopLeft, position, size);
            return button;
        }
    }

    public override bool HoldsFocus => IsShown(Root);
    /// <summary>
    /// The filter is disabled while a search is pending, so the refresh button takes its place.
    /// </summary>
    public override UiSelectable? DefaultControl => IsUsable(lobbyFilterButton) ? lobbyFilterButton : refreshButton;

    public void Toggle()
    {
        lobbyBrowserVisible = !lobbyBrowserVisible;
        if (lobbyBrowserVisible)
            NetworkSession?.SearchSteamLobbies();
    }

    public override void Watch()
    {
        // These conditions drop the wish itself, so the list does not return when they end. Those
        // below hide it for as long as they last.
        if (NetworkSession is { IsRunning: true } or { UsesPrivateRelay: true } || !Game.ChoosingHero)
            lobbyBrowserVisible = false;
        Root.Owner.ActiveSelf = lobbyBrowserVisible && IsShown(Ui.SessionStrip.Root) && !Ui.Hub.IsOpen && !Ui.Showcase.IsOpen
            && NetworkSession is { IsReconnecting: false };
        if (Root.Owner.ActiveSelf)
            ShowResults(NetworkSession!);
    }

    public override bool TakeInput(Gamepad? pad)
    {
        // A press made while combat input is suppressed is not taken, and the list stays open.
        if (!HoldsFocus || pad is not { East.WasPressed: true } || PcGamepadSupport.IsCombatSuppressed)
            return false;
        Close();
        return true;
    }

    /// <summary>
    /// Clears both the wish and the visibility, so the panel goes at once and Watch does not bring
    /// it back.
    /// </summary>
    private void Close() => Root.Owner.ActiveSelf = lobbyBrowserVisible = false;

    private void CycleFilter(NetworkSessionLauncher session)
    {
        returnsToFilter = true;
        session.CycleLobbySearchFilter();
    }

    private void ShowResults(NetworkSessionLauncher session)
    {
        Ui.SessionStrip.PlaceBelow(Root, Ui.LowestSessionPanel);
        lobbyFilterText.Text = session.LobbySearchFilterLabel;
        lobbyFilterButton.IsInteractable = !session.IsLobbySearchPending;
        // Waits until the search has ended and the filter can be selected again. If the focus has
        // gone to another panel, the flag stays set and the selection is not pulled away.
        if (returnsToFilter && lobbyFilterButton.IsInteractable && Ui.Focus.Holder == this)
        {
            returnsToFilter = false;
            lobbyFilterButton.Select();
        }

        // With 5 results 3 are shown, with 1 the other two rows are hidden.
        var count = Math.Min(session.LobbySearchResultCount, Rows);
        emptyText.Text = count == 0 ? SessionStatusText.NetworkNoticeForDisplay(session.SessionNotice) : "";
        for (var i = 0; i < Rows; i++)
        {
            lobbyResultButtons[i].Owner.ActiveSelf = i < count;
            lobbyResultButtons[i].IsInteractable = !session.IsConnectionPending;
            lobbyResultTexts[i].Text = session.LobbySearchResultSummary(i);
            // Up and down run through the visible rows. With two results, the first row leads up
            // to the filter and down to the second, and the second leads down to the close button.
            SetExplicitNavigation(lobbyResultButtons[i], i > 0 ? lobbyResultButtons[i - 1] : lobbyFilterButton,
                i + 1 < count ? lobbyResultButtons[i + 1] : closeButton, null, null);
        }

        var first = lobbyResultButtons[0];
        // Left and right run in a ring through filter, refresh and close, and down leads from each
        // to the first row.
        SetExplicitNavigation(lobbyFilterButton, closeButton, first, closeButton, refreshButton);
        SetExplicitNavigation(refreshButton, lobbyFilterButton, first, lobbyFilterButton, closeButton);
        SetExplicitNavigation(closeButton, refreshButton, first, refreshButton, lobbyFilterButton);
    }
}
