/*
 * Builds the two route cards once and keeps the dialog closed until Refresh finds a run that is
 * under way and waiting for a route. RefreshRoutes then fills one card for each offered room,
 * hides the rest and hands the row to ConfigureChoiceRow. A click passes the card's index to
 * Game.ChooseRoute, so card order must match the order of Game.RouteOptions.
 */
namespace Pellwicks.Tovrin.UiRun;

/// <summary>Between two rooms: which room comes next. In a session the host chooses, and the guests look on.</summary>
public sealed class RouteScreen : DecisionScreen
{
    /// <summary>
    /// The right card uses the negated value. With cards 350 wide the inner edges stand at -20 and
    /// 20, which leaves a gap of 40.
    /// </summary>
    private const float RouteCardLeft = -195f;

    private static readonly string[] Sides = ["왼쪽 경로", "오른쪽 경로"];

    private readonly ChoiceCard[] routeCards = new ChoiceCard[2];
    private readonly UiButton[] routeButtons = new UiButton[2];
    private readonly UiLabel routeHistoryText;
    /// <summary>
    /// Boss and difficulty travel with the room although the text function reads just the room.
    /// </summary>
    private readonly Readout<(ExpeditionRoomDefinition Room, EnemyArchetype Boss, ExpeditionDifficultyId)>[] cardCopies
        = new Readout<(ExpeditionRoomDefinition, EnemyArchetype, ExpeditionDifficultyId)>[2];
    private readonly Readout<(string Route, string Effect)> historyCopy
        = new(static past => $"{past.Route}\n{SessionStatusText.NetworkNoticeForDisplay(past.Effect)}");

    public RouteScreen(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreateDialog("Expedition Route", SafeRoot, new(0.025f, 0.035f, 0.09f, 0.985f));
        Root.Add<UiGroup>();
        Root.Place(Center, Vector2.Zero, new(820f, 500f));
        var title = CreateText("Title", Root, 28, TextAlignment.MiddleCenter, new(0.84f, 0.9f, 1f));
        title.Text = "다음 경로를 선택하세요";
        title.Rect.Place(TopCenter, new(0f, -24f), new(720f, 42f));
        routeHistoryText = CreateText("Route History", Root, DecisionPrint, TextAlignment.MiddleCenter, new(0.64f, 0.72f, 0.9f));
        routeHistoryText.Rect.Place(TopCenter, new(0f, -72f), new(790f, 50f));
        for (var i = 0; i < routeButtons.Length; i++)
        {
            // The handler needs its own copy: a for loop has one shared variable, so both cards
            // would otherwise choose route 2, past the end.
            var option = i;
            var card = routeCards[i] = new($"Route {i + 1}", Sides[i], Root, fontSize: 22, bandHeight: 56f);
            routeButtons[i] = card.Button;
            cardCopies[i] = new(route => Game.RoomRouteLabel(route.Room));
            card.Button.Rect.Place(TopCenter, new(i == 0 ? RouteCardLeft : -RouteCardLeft, -140f), new(350f, 260f));
            card.Button.Clicked += () => Game.ChooseRoute(option);
        }

        var hint = CreateText("Hint", Root, DecisionPrint, TextAlignment.MiddleCenter, new(0.7f, 0.78f, 0.92f));
        hint.Text = "선택한 경로는 되돌릴 수 없습니다. 같은 시드는 같은 경로 후보를 생성합니다.";
        hint.Rect.Place(BottomCenter, new(0f, 30f), new(720f, 36f));
        Root.Owner.ActiveSelf = false;
    }

    /// <summary>
    /// A guest gets no default control, since its buttons cannot be pressed.
    /// </summary>
    public override UiSelectable? DefaultControl => Game.NetworkReplicaActive ? null : routeButtons[0];

    public override void Refresh()
    {
        SetOpen(Game.IsUnderWay && Game.ChoosingRoute);
        if (Root.Owner.ActiveSelf)
            RefreshRoutes();
    }

    private void RefreshRoutes()
    {
        LayoutDecisionPanel();
        routeHistoryText.Text = historyCopy.Of((Game.RouteHistorySummary, Game.LastRoomEffect));
        var options = Game.RouteOptions;
        for (var i = 0; i < routeButtons.Length; i++)
        {
            // A hidden card is skipped before options is indexed, so a single offer does not read
            // past the end.
            routeCards[i].IsShown = i < options.Length;
            if (i >= options.Length)
                continue;
            routeCards[i].Note = Game.NetworkReplicaActive ? "호스트 선택 대기" : "";
            routeCards[i].Show(cardCopies[i].Of((options[i], Game.PlannedBossArchetype, Game.DifficultyId)),
                Game.IsRiftWardenBossRoom(options[i]) ? TovrinGame.PrismSanctumColor : options[i].Color);
            routeButtons[i].IsInteractable = !Game.NetworkReplicaActive;
            routeButtons[i].Title = options.Length == 1 ? Game.RoomKoreanName(options[i]) : Sides[i];
            // Set on each refresh, because an earlier single offer may have moved the first card
            // to the centre.
            routeButtons[i].Rect.AnchoredPosition = new(options.Length == 1 ? 0f : i == 0 ? RouteCardLeft : -RouteCardLeft, -140f);
        }

        ConfigureChoiceRow(routeButtons, null);
    }
}
