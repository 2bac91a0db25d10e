/*
 * Builds its dialog once, hidden, with three blessing cards above a row of role buttons, and
 * leaves the rest to Refresh. Refresh decides from the game's state whether the screen is open,
 * then fills the cards with the offers of the network session or of the local game. Clicks go
 * straight to Game and change nothing here, so the screen follows a choice only at a later
 * Refresh.
 */
namespace Pellwicks.Tovrin.UiRun;

/// <summary>Between two rooms: a blessing for the hero, and the chance to become another.</summary>
public sealed class BlessingScreen : DecisionScreen
{
    private static readonly string[] CardTitles = ["첫 번째 강화", "두 번째 강화", "세 번째 강화"];
    /// <summary>
    /// Indexed by the number of the role's id, so the order must follow HeroRoleId.
    /// </summary>
    private static readonly string[] SwitchTitles = ["루미로 변경", "브람으로 변경", "녹스로 변경"];

    private readonly ChoiceCard[] blessingCards = new ChoiceCard[3];
    private readonly UiButton[] blessingButtons = new UiButton[3];
    private readonly Readout<(BlessingDefinition Offer, int Stacks)>[] cardCopies = new Readout<(BlessingDefinition, int)>[3];
    private readonly UiButton[] roleSwitchButtons = new UiButton[HeroRoleCatalog.All.Count];

    public BlessingScreen(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreateDialog("Upgrade Selection", SafeRoot, new(0.035f, 0.045f, 0.11f, 0.97f));
        // LayoutDecisionPanel sets the opacity of this group and fails if the root has none.
        Root.Add<UiGroup>();
        Root.Place(Center, Vector2.Zero, new(760f, App.IsMobile ? 410f : 450f));
        var title = CreateText("Title", Root, 27, TextAlignment.MiddleCenter, new(0.82f, 0.88f, 1f));
        title.Text = "균열의 축복 — 강화를 하나 선택하세요";
        title.Rect.Place(TopCenter, new(0f, -20f), new(700f, 40f));
        // The cards are centred at x = -240, 0 and 240; at 210 wide they leave gaps of 30.
        for (var i = 0; i < blessingButtons.Length; i++)
            CreateBlessingButton(i, new(240f * (i - 1), -82f));

        var caption = CreateText("Switch Label", Root, DecisionPrint, TextAlignment.MiddleLeft, new(0.7f, 0.75f, 0.9f));
        caption.Text = "웨이브 사이 역할 변경";
        caption.Rect.Place(BottomLeft, new(25f, 22f), new(190f, 34f));
        // Placed by id, not by order in the catalog: ids 0, 1 and 2 give x = 225, 350 and 475.
        foreach (var role in HeroRoleCatalog.All)
            CreateRoleSwitchButton(role.Id, 225f + 125f * (int)role.Id);
        // SetOpen notes the opening time only when a hidden root is shown, so the screen has to
        // start hidden for its first fade.
        Root.Owner.ActiveSelf = false;
    }

    public override UiSelectable? DefaultControl => FirstUpgradeButton;

    private UiButton FirstUpgradeButton => blessingButtons[0];

    /// <summary>The party of a session chooses its blessings.</summary>
    private bool IsNetworkBlessingOpen
        => NetworkSession is { IsRunning: true } && Game.Phase == RunPhase.BlessingChoice;

    public override void Refresh()
    {
        // In a party's blessing phase the session decides alone, and ShowUpgradeChoices is not
        // asked. The screen closes once this player has chosen, even while the phase lasts for the
        // others.
        SetOpen(Game.IsUnderWay && (IsNetworkBlessingOpen ? IsNetworkBlessingPending() : Game.Player.ShowUpgradeChoices));
        if (Root.Owner.ActiveSelf)
            RefreshBlessings(Game.Player);
    }

    /// <summary>The party chooses blessings, and this player has not chosen yet.</summary>
    private bool IsNetworkBlessingPending() => IsNetworkBlessingOpen && !NetworkSession!.IsLocalBlessingSelected();

    private void CreateBlessingButton(int index, Vector2 position)
    {
        var card = blessingCards[index] = new($"Blessing {index + 1}", CardTitles[index], Root, fontSize: 20, bandHeight: 40f);
        blessingButtons[index] = card.Button;
        cardCopies[index] = new(static blessing => blessing.Offer.Label(blessing.Stacks));
        card.Button.Rect.Place(TopCenter, position, new(210f, App.IsMobile ? 220f : 260f));
        // Captures the parameter, so each card keeps its own number. A lambda in the constructor's
        // for loop would share one counter among the cards.
        card.Button.Clicked += () => Game.ChooseBlessing(index);
    }

    private void CreateRoleSwitchButton(HeroRoleId id, float x)
    {
        var role = HeroRoleCatalog.Get(id);
        var button = CreateButton("Switch " + role.DisplayName, Root, Color.Lerp(new(0.08f, 0.1f, 0.16f), role.AccentColor, 0.25f),
            out var label, SwitchTitles[(int)id]);
        label.Text = role.DisplayName;
        button.Rect.Place(BottomLeft, new(x, 18f), new(112f, 42f));
        button.Clicked += () => Game.SelectHero(id);
        roleSwitchButtons[(int)id] = button;
    }

    private void RefreshBlessings(PlayerHero player)
    {
        LayoutDecisionPanel();
        var offers = IsNetworkBlessingOpen ? NetworkSession!.GetLocalBlessingOffers() : Game.BlessingOffers;
        for (var i = 0; i < blessingCards.Length; i++)
        {
            // With two offers the third card is hidden; offers beyond the number of cards are not
            // shown.
            blessingCards[i].IsShown = i < offers.Length;
            if (i < offers.Length)
                blessingCards[i].Show(cardCopies[i].Of((offers[i], player.GetBlessingStacks(offers[i].Id))), offers[i].RarityColor);
        }

        ConfigureChoiceRow(blessingButtons, roleSwitchButtons);
        ConfigureChoiceRow(roleSwitchButtons, null);
        // Each role button leads up to the card of the same index. With two offers the third card
        // is hidden, so the third button leads to the first card instead.
        for (var i = 0; i < roleSwitchButtons.Length; i++)
            LeadUp(roleSwitchButtons[i], i < offers.Length ? blessingButtons[i] : FirstUpgradeButton);
    }
}
