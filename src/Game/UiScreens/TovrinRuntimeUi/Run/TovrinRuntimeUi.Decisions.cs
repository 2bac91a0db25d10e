/*
 * Builds and refreshes three dialogs of a run: the blessing choice with its role switches, the
 * route choice and the room transition. The Build methods must run before UpdateModalPanels, which
 * decides from the game's state what is open and refreshes only the open ones. Both choices open
 * through SetDecision, which stores the time in decisionOpenedAt and ignores presses for
 * SettleSeconds; LayoutDecisionPanel fades the panel in from that same moment. The transition
 * offers no choice, so it goes straight through SetPanel. Clicks only pass the choice to Game, and
 * a later refresh shows the result.
 */
namespace Pellwicks.Tovrin.UiScreens;

// Between two rooms: the next room, a blessing for the hero, and the gate that leads on.
public sealed partial class TovrinRuntimeUi
{
    /// <summary>
    /// The second card mirrors this value. At a width of 350 the cards span -370 to -20 and 20 to
    /// 370, which leaves a gap of 40 inside the 820 wide panel.
    /// </summary>
    private const float RouteCardLeft = -195f;
    private const int DecisionPrint = 18; // the smallest font of these screens
    private const float RoomForPrompt = 76f; // at the lower edge
    private const float SettleSeconds = 0.35f; // of real time: as long as somebody who still fights may go on striking

    /// <summary>
    /// Width and height taken off the safe area before a panel is scaled to fit it.
    /// </summary>
    private static readonly Vector2 RoomAroundDecisions = new(44f, 120f);

    private readonly ChoiceCard[] blessingCards = new ChoiceCard[3];
    private readonly UiButton[] blessingButtons = new UiButton[3];
    /// <summary>
    /// Indexed by the numeric value of the role's id, so the ids must run from 0 to Count - 1
    /// without gaps.
    /// </summary>
    private readonly UiButton[] roleSwitchButtons = new UiButton[HeroRoleCatalog.All.Count];
    private readonly ChoiceCard[] routeCards = new ChoiceCard[2];
    private readonly UiButton[] routeButtons = new UiButton[2];
    private UiLabel routeHistoryText = null!;
    /// <summary>
    /// Shared by the blessing and the route dialog: whichever opened last sets it, and the fade of
    /// both reads it.
    /// </summary>
    private double decisionOpenedAt; // on the unscaled clock
    private UiLabel roomTransitionTitleText = null!;
    private UiLabel roomTransitionBodyText = null!;

    private readonly Readout<(string Description, string Risk, float Remaining)> roomTransitionCopy = new(static room =>
        $"{room.Description}\n{room.Risk}  ·  {room.Remaining:0.0}초 뒤 진입");

    private readonly Readout<(int Wave, string Room)> roomTitleCopy = new(static room => $"구역 {room.Wave}  ·  {room.Room}");

    internal UiRect UpgradePanel { get; private set; } = null!;
    internal UiRect RoutePanel { get; private set; } = null!;
    internal UiRect RoomTransitionPanel { get; private set; } = null!;
    internal UiButton FirstUpgradeButton => blessingButtons[0];
    internal UiButton FirstRouteButton => routeButtons[0];

    /// <summary>The party of a session chooses its blessings.</summary>
    private bool IsNetworkBlessingOpen
        => NetworkSession is { IsRunning: true } session && (session.IsHost ? Game.Player.ShowUpgradeChoices : Game.HostChoosingBlessing);

    private void BuildUpgradePanel()
    {
        UpgradePanel = CreateDialog("Upgrade Selection", SafeRoot, new(0.035f, 0.045f, 0.11f, 0.97f));
        // LayoutDecisionPanel sets the opacity of this group and relies on it being there; the
        // route panel needs one for the same reason.
        UpgradePanel.Add<UiGroup>();
        UpgradePanel.Place(Center, Vector2.Zero, new(760f, App.IsMobile ? 410f : 450f));
        var title = CreateText("Title", UpgradePanel, 27, TextAlignment.MiddleCenter, new(0.82f, 0.88f, 1f));
        title.Text = "균열의 축복 — 강화를 하나 선택하세요";
        title.Rect.Place(TopCenter, new(0f, -20f), new(700f, 40f));
        // The cards are centred on -240, 0 and 240. With a width of 210 they stand 30 apart, and
        // the outer edges at 345 stay within the panel's half width of 380.
        for (var i = 0; i < blessingButtons.Length; i++)
            CreateBlessingButton(i, new(240f * (i - 1), -82f));

        var caption = CreateText("Switch Label", UpgradePanel, DecisionPrint, TextAlignment.MiddleLeft, new(0.7f, 0.75f, 0.9f));
        caption.Text = "웨이브 사이 역할 변경";
        caption.Rect.Place(BottomLeft, new(25f, 22f), new(190f, 34f));
        // The position follows from the id's value, not from the order in the catalog: 0 starts at
        // 225 and 3 at 600, where a 112 wide button ends at 712 of 760.
        foreach (var role in HeroRoleCatalog.All)
            CreateRoleSwitchButton(role.Id, 225f + 125f * (int)role.Id);
    }

    /// <summary>
    /// The index arrives as a parameter, so each click handler keeps its own and passes it on to
    /// ChooseBlessing.
    /// </summary>
    private void CreateBlessingButton(int index, Vector2 position)
    {
        var card = blessingCards[index] = new($"Blessing {index + 1}", UpgradePanel, fontSize: 20, bandHeight: 40f);
        blessingButtons[index] = card.Button;
        card.Button.Rect.Place(TopCenter, position, new(210f, App.IsMobile ? 220f : 260f));
        card.Button.Clicked += () => Game.ChooseBlessing(index);
    }

    private void CreateRoleSwitchButton(HeroRoleId id, float x)
    {
        var role = HeroRoleCatalog.Get(id);
        var button = CreateButton("Switch " + role.DisplayName, UpgradePanel, Color.Lerp(new(0.08f, 0.1f, 0.16f), role.AccentColor, 0.25f),
            out var label);
        label.Text = role.DisplayName;
        button.Rect.Place(BottomLeft, new(x, 18f), new(112f, 42f));
        button.Clicked += () => Game.SelectHero(id);
        roleSwitchButtons[(int)id] = button;
    }

    private void BuildRoutePanel()
    {
        RoutePanel = CreateDialog("Expedition Route", SafeRoot, new(0.025f, 0.035f, 0.09f, 0.985f));
        RoutePanel.Add<UiGroup>();
        RoutePanel.Place(Center, Vector2.Zero, new(820f, 500f));
        var title = CreateText("Title", RoutePanel, 28, TextAlignment.MiddleCenter, new(0.84f, 0.9f, 1f));
        title.Text = "다음 경로를 선택하세요";
        title.Rect.Place(TopCenter, new(0f, -24f), new(720f, 42f));
        routeHistoryText = CreateText("Route History", RoutePanel, DecisionPrint, TextAlignment.MiddleCenter, new(0.64f, 0.72f, 0.9f));
        routeHistoryText.Rect.Place(TopCenter, new(0f, -72f), new(750f, 50f));
        for (var i = 0; i < routeButtons.Length; i++)
        {
            // The handler needs its own copy. A for loop has one variable for all its rounds, so
            // without the copy both buttons would ask for route 2 once the loop has ended.
            var option = i;
            var card = routeCards[i] = new($"Route {i + 1}", RoutePanel, fontSize: 22, bandHeight: 56f);
            routeButtons[i] = card.Button;
            card.Button.Rect.Place(TopCenter, new(i == 0 ? RouteCardLeft : -RouteCardLeft, -140f), new(350f, 260f));
            card.Button.Clicked += () => Game.ChooseRoute(option);
        }

        var hint = CreateText("Hint", RoutePanel, DecisionPrint, TextAlignment.MiddleCenter, new(0.7f, 0.78f, 0.92f));
        hint.Text = "선택한 경로는 되돌릴 수 없습니다. 같은 시드는 같은 경로 후보를 생성합니다.";
        hint.Rect.Place(BottomCenter, new(0f, 30f), new(720f, 36f));
    }

    private void BuildRoomTransitionOverlay()
    {
        RoomTransitionPanel = CreateDialog("Room Transition", SafeRoot, new(0.018f, 0.025f, 0.075f, 0.96f));
        RoomTransitionPanel.Place(Center, Vector2.Zero, new(760f, 230f));
        roomTransitionTitleText = CreateText("Room Title", RoomTransitionPanel, 32, TextAlignment.MiddleCenter, Color.White);
        roomTransitionTitleText.Rect.Place(TopCenter, new(0f, -34f), new(690f, 52f));
        roomTransitionBodyText = CreateText("Room Description", RoomTransitionPanel, 19, TextAlignment.MiddleCenter, new(0.75f, 0.82f, 0.96f));
        roomTransitionBodyText.Rect.Place(Center, new(0f, -12f), new(680f, 86f));
        var gate = CreateText("Gate Status", RoomTransitionPanel, DecisionPrint, TextAlignment.MiddleCenter, new(0.48f, 0.9f, 1f));
        gate.Text = "균열 관문 동기화 중";
        gate.Rect.Place(BottomCenter, new(0f, 18f), new(650f, 30f));
    }

    /// <summary>Shows the dialogs that the state of the run asks for.</summary>
    private void UpdateModalPanels(PlayerHero player)
    {
        HeroPreviewStage.SetVisible(Game.ChoosingHero);
        UpdateSetupPanels();
        if (Game.ChoosingHero && HubVisible)
            UpdateHub();

        // Choosing a hero, a lost run and a completed run each close all three dialogs below,
        // whatever their own conditions say.
        var isPlaying = !Game.ChoosingHero && !Game.IsRunOver && !Game.IsRunComplete;
        // When a session's blessing is open, IsNetworkBlessingPending decides; otherwise the
        // player's own flag does.
        SetDecision(UpgradePanel, isPlaying && (IsNetworkBlessingOpen ? IsNetworkBlessingPending() : player.ShowUpgradeChoices),
            FirstUpgradeButton);
        if (UpgradePanel.Owner.ActiveSelf)
            RefreshBlessings(player);
        // A replica gets no default selection, because the host chooses the route and
        // RefreshRoutes disables the buttons there.
        SetDecision(RoutePanel, isPlaying && Game.ChoosingRoute, Game.NetworkReplicaActive ? null : FirstRouteButton);
        if (RoutePanel.Owner.ActiveSelf)
            RefreshRoutes();
        SetPanel(RoomTransitionPanel, isPlaying && Game.IsRoomTransitioning);
        if (RoomTransitionPanel.Owner.ActiveSelf)
            RefreshRoomTransition();
        UpdateResultPanel(player);

        RefreshPausePresentation();
    }

    /// <summary>Shows or hides a screen that opens by itself, in the middle of whatever the player does. No last blow must choose there.</summary>
    private void SetDecision(UiRect panel, bool isOpen, UiSelectable? defaultSelection)
    {
        // Only the change from closed to open counts. The test must come before SetPanel, which
        // makes the panel active; a repeated call while it is open must not restart the fade or
        // the ignored presses.
        if (isOpen && !panel.Owner.ActiveSelf)
        {
            // The unscaled clock lets the fade go on while game time is slowed or stopped.
            decisionOpenedAt = Clock.UnscaledTime;
            App.Ui.IgnorePresses(SettleSeconds);
        }

        SetPanel(panel, isOpen, defaultSelection);
    }

    private void RefreshBlessings(PlayerHero player)
    {
        LayoutDecisionPanel(UpgradePanel);
        var offers = IsNetworkBlessingOpen ? NetworkSession!.GetLocalBlessingOffers() : Game.BlessingOffers;
        // With fewer than three offers the spare cards are hidden; offers beyond the third card
        // are not shown.
        for (var i = 0; i < blessingCards.Length; i++)
        {
            blessingCards[i].IsShown = i < offers.Length;
            if (i < offers.Length)
                blessingCards[i].Show(offers[i].Label(player.GetBlessingStacks(offers[i].Id)), offers[i].RarityColor);
        }

        // Links the blessings to the role switches below them. The loop after these calls must
        // come last, since LeadUp keeps the other three directions as it finds them. With two
        // offers, the first two switches lead up to their own blessing and the rest to the first.
        ConfigureChoiceRow(blessingButtons, roleSwitchButtons);
        ConfigureChoiceRow(roleSwitchButtons, null);
        for (var i = 0; i < roleSwitchButtons.Length; i++)
            LeadUp(roleSwitchButtons[i], i < offers.Length ? blessingButtons[i] : FirstUpgradeButton);
    }

    private void RefreshRoutes()
    {
        LayoutDecisionPanel(RoutePanel);
        routeHistoryText.Text = $"완료  ·  {Game.RouteHistorySummary}\n{Game.LastRoomEffect}";
        var options = Game.RouteOptions;
        for (var i = 0; i < routeButtons.Length; i++)
        {
            routeCards[i].IsShown = i < options.Length;
            if (i >= options.Length)
                continue;
            var label = Game.RoomRouteLabel(options[i]);
            routeCards[i].Show(Game.NetworkReplicaActive ? "호스트 선택 대기\n" + label : label,
                Game.IsRiftWardenBossRoom(options[i]) ? TovrinGame.PrismSanctumColor : options[i].Color);
            routeButtons[i].IsInteractable = !Game.NetworkReplicaActive;
            // A single route stands in the middle; two take the mirrored places. It is set on each
            // refresh, since the number of options can differ from one choice to the next.
            routeButtons[i].Rect.AnchoredPosition = new(options.Length == 1 ? 0f : i == 0 ? RouteCardLeft : -RouteCardLeft, -140f);
        }

        ConfigureChoiceRow(routeButtons, null);
    }

    private void RefreshRoomTransition()
    {
        // Only scaled: it stays centred and skips LayoutDecisionPanel, as it has neither a fade
        // nor a group.
        RoomTransitionPanel.Scale = new(ReadableScale(RoomTransitionPanel.Size, DecisionPrint, SafeRoot.Size - RoomAroundDecisions));
        roomTransitionTitleText.Text = roomTitleCopy.Of((Game.Wave, Game.CurrentRoomKoreanName));
        roomTransitionTitleText.Color = Color.Lerp(Color.White, Game.CurrentRoomColor, 0.62f);
        // The remaining time goes through Readout.Tenths first, to match the one decimal that the
        // text shows.
        roomTransitionBodyText.Text = roomTransitionCopy.Of(
            (Game.CurrentRoomDescription, Game.CurrentRoom.Risk, Readout.Tenths(Game.RoomTransitionRemaining)));
    }

    /// <summary>Enlarges the panel in a small window, below what the hero has already. It is solid once it can be used.</summary>
    private void LayoutDecisionPanel(UiRect panel)
    {
        // The scale comes first, because half the panel's size on screen depends on it.
        panel.Scale = new(ReadableScale(panel.Size, DecisionPrint, SafeRoot.Size - RoomAroundDecisions));
        var half = panel.Size * panel.Scale * 0.5f;
        var status = StatusPanel.RectIn(SafeRoot);
        // The furthest the panel may move down while RoomForPrompt stays free at the lower edge.
        // For a half height of 225 in a safe area 720 high it is 225 + 76 - 360 = -59. In one 560
        // high the sum would be 21, and the cap at 0 keeps Clamp from throwing over a minimum
        // above its maximum.
        var lowest = MathF.Min(half.Y + RoomForPrompt - SafeRoot.Height * 0.5f, 0f);
        // A status panel that ends left of the dialog leaves it centred. Otherwise the dialog
        // moves to 12 below the status: with the status edge at 200 and a half height of 225 that
        // is -37, which is within -59 to 0.
        panel.AnchoredPosition = new(0f, status.Max.X < -half.X ? 0f : Math.Clamp(status.Y - 12f - half.Y, lowest, 0f));
        // Rises from 0 to 1 over SettleSeconds, so after 0.07 seconds it is 0.2. The panel turns
        // solid just as presses count again.
        panel.Get<UiGroup>()!.Opacity = (float)(Clock.UnscaledTime - decisionOpenedAt) / SettleSeconds;
    }

    /// <summary>Changes where the way up leads, and nothing else.</summary>
    private static void LeadUp(UiSelectable control, UiSelectable target)
        => SetExplicitNavigation(control, target, control.Navigation.Down, control.Navigation.Left, control.Navigation.Right);
}
