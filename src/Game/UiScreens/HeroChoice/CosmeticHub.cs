/*
 * Shows each hero's palettes and lets the player unlock or equip them with banked shards. The
 * constructor builds the cards; choosing a role card sets the hero that the palette cards then
 * refer to. Ownership, levels and shards are not kept here but read from MetaProgression whenever
 * UpdateHub runs, which happens after a click and on each refresh while the hub is open and a hero
 * is being chosen. Opening the hub closes the showcase, and opening the showcase closes the hub,
 * so the two do not compete for the screen.
 */
namespace Pellwicks.Tovrin.UiScreens;

/// <summary>Where shards from earlier runs become new colours. They change looks and nothing else.</summary>
public sealed class CosmeticHub : ScreenPanel
{
    private const float RoomAroundHub = 80f; // for the languages above and the line below that names the selected control

    /// <summary>
    /// Looked up by role or cosmetic id, so the order must follow the ids and a new entry in a
    /// catalog needs a title here.
    /// </summary>
    private static readonly string[] RoleTitles = ["루미 외형", "브람 외형", "녹스 외형"];
    private static readonly string[] CosmeticTitles = ["기본 외형", "광휘 외형", "월식 외형"];
    private static readonly Vector2 HubSize = new(900f, 600f);

    private readonly UiButton[] hubRoleButtons = new UiButton[HeroRoleCatalog.All.Count];
    private readonly UiLabel[] hubRoleNames = new UiLabel[HeroRoleCatalog.All.Count];
    private readonly UiButton[] cosmeticButtons = new UiButton[PellwickCosmeticCatalog.All.Count];
    private readonly UiLabel[] cosmeticTexts = new UiLabel[PellwickCosmeticCatalog.All.Count];
    private readonly Readout<int> hubVaultCopy = new(static shards => $"보관 파편 {shards}");

    /// <summary>
    /// The lambda does not read Experience, but it belongs to the key: when it grows, the summary
    /// reads differently and has to be written again. The separators of the summary become line
    /// breaks because the box is only 212 wide.
    /// </summary>
    private readonly Readout<(HeroRoleId Role, int Experience)> hubRoleCopy = new(static hero
        => $"{HeroRoleCatalog.Get(hero.Role).DisplayName.ToUpperInvariant()}\n{MetaProgression.RoleSummary(hero.Role).Replace("  ·  ", "\n")}");

    /// <summary>
    /// Each palette has its own readout. With a shared one, the differing facts of the cards would
    /// follow one another in every update and the text would be written anew each time.
    /// </summary>
    private readonly Readout<CosmeticFacts>[] cosmeticCopies
        = [.. PellwickCosmeticCatalog.All.Select(static _ => new Readout<CosmeticFacts>(CosmeticText))];

    private readonly UiLabel hubVaultText;
    private readonly UiLabel hubRoleText;
    private readonly UiLabel hubMessageText;
    /// <summary>
    /// Survives closing, so the hub opens again on the hero that was chosen last.
    /// </summary>
    private HeroRoleId hubRole;

    /// <summary>
    /// Holds what can change in a card's text; mastery and cost follow from the id through the
    /// catalog. A new condition in CosmeticText needs a field here, or the card would keep its old
    /// text.
    /// </summary>
    private readonly record struct CosmeticFacts(PellwickCosmeticId Id, bool IsEquipped, bool IsOwned, bool IsMastered);

    public CosmeticHub(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreateDialog("Pellwick Hub", SafeRoot, new(0.025f, 0.035f, 0.09f, 0.985f));
        Root.Place(Center, Vector2.Zero, HubSize);
        Write("Title", 28, TextAlignment.MiddleLeft, new(0.84f, 0.89f, 1f), TopLeft, new(28f, -22f), new(560f, 42f)).Text
            = "펠윅 보관소 · 외형 팔레트";
        hubVaultText = Write("Vault", 18, TextAlignment.MiddleRight, new(1f, 0.78f, 0.3f), TopRight, new(-28f, -22f), new(250f, 42f));
        Write("Description", 16, TextAlignment.MiddleLeft, new(0.66f, 0.74f, 0.9f), TopLeft, new(28f, -67f), new(820f, 30f)).Text
            = "전투 능력치는 바뀌지 않습니다. 숙련도와 파편으로 외형 색상을 해금하세요.";
        foreach (var role in HeroRoleCatalog.All)
            hubRoleButtons[(int)role.Id] = CreateHubRoleCard(role);

        hubRoleText = Write("Selected Role", 19, TextAlignment.UpperLeft, Color.White, BottomLeft, new(30f, 104f), new(212f, 124f));
        (hubRoleText.HasBestFit, hubRoleText.MinFontSize, hubRoleText.MaxFontSize) = (true, 14, 19);
        foreach (var cosmetic in PellwickCosmeticCatalog.All)
        {
            var card = CreateButton(cosmetic.DisplayName, Root, new(0.16f, 0.2f, 0.34f, 0.96f), out var text,
                CosmeticTitles[(int)cosmetic.Id]);
            cosmeticButtons[(int)cosmetic.Id] = card;
            // Steps of 208 with a width of 200 leave gaps of 8: the cards start at 250, 458 and
            // 666, and the last ends at 866 of 900.
            card.Rect.Place(BottomLeft, new(250f + 208f * (int)cosmetic.Id, 104f), new(200f, 128f));
            card.Clicked += () => AcquireOrEquipCosmetic(cosmetic.Id);
            card.TakesDoubleClicks = false; // or a key pressed twice on what closes a menu would buy one
            (text.FontSize, text.LineSpacing) = (16, 1.05f);
            (text.HasBestFit, text.MinFontSize, text.MaxFontSize) = (true, 13, 16);
            cosmeticTexts[(int)cosmetic.Id] = text;
            var rim = card.Add<UiOutline>(); // a palette that cannot be had yet is nearly as dark as the panel
            (rim.Color, rim.Offset) = (new(0.3f, 0.4f, 0.58f, 0.6f), new(1.5f, -1.5f));
        }

        hubMessageText = Write("Hub Message", 16, TextAlignment.MiddleLeft, new(0.55f, 0.9f, 0.82f), BottomLeft,
            new(250f, 34f), new(430f, 34f));
        CloseButton = CreateButton("Close Hub", Root, new(0.22f, 0.25f, 0.4f, 0.96f), out var label);
        CloseButton.Rect.Place(BottomRight, new(-26f, 24f), new(170f, 44f));
        CloseButton.Clicked += Close;
        label.Text = "원정 선택으로";
        Root.Owner.ActiveSelf = false;

        UiLabel Write(string name, int size, TextAlignment alignment, Color color, Vector2 corner, Vector2 position, Vector2 room)
        {
            var text = CreateText(name, Root, size, alignment, color);
            text.Rect.Place(corner, position, room);
            return text;
        }
    }

    public UiButton CloseButton { get; }

    /// <summary>The player wants to see the hub. It shows while a hero is chosen.</summary>
    public bool IsOpen { get; private set; }

    public void Open()
    {
        // Close only clears the showcase's state and does not open anything, so the two Open
        // methods cannot call each other in a circle.
        Ui.Showcase.Close();
        IsOpen = true;
        // Selecting the same hero again clears the message of the last visit and brings the cards
        // up to date before the first refresh.
        SelectHubRole(hubRole);
    }

    /// <summary>
    /// Only the wish to see the hub is withdrawn. Neither the chosen hero nor the visibility of
    /// Root changes here.
    /// </summary>
    public void Close() => IsOpen = false;

    public void SelectHubRole(HeroRoleId role)
    {
        // Set before UpdateHub, which reads it for the role text and for each palette card.
        hubRole = role;
        hubMessageText.Text = "";
        UpdateHub();
    }

    public void Toggle()
    {
        if (IsOpen)
            Close();
        else
            Open();
    }

    public override void Layout()
    {
        // Leaves at least 80 above, and more if the session strip needs it: a strip that takes 60
        // still gives 80, one that takes 100 gives 100.
        Fit(Root, SettingsScreen.SettingsSmallPrint, MathF.Max(RoomTakenBy(Ui.SessionStrip.Root), RoomAroundHub), RoomAroundHub);
    }

    public override void Refresh()
    {
        if (!Game.ChoosingHero || !IsOpen)
            return;
        Layout();
        UpdateHub();
    }

    private UiButton CreateHubRoleCard(HeroRoleDefinition role)
    {
        var card = CreateButton(role.DisplayName + " Hub", Root, role.AccentColor, out var label, RoleTitles[(int)role.Id]);
        // Centres at -270, 0 and 270 with a width of 220 leave gaps of 50.
        card.Rect.Place(TopCenter, new(270f * (int)role.Id - 270f, -108f), new(220f, 220f));
        card.Clicked += () => SelectHubRole(role.Id);
        (label.Text, label.FontSize, label.Alignment) = (role.DisplayName.ToUpperInvariant(), 20, TextAlignment.LowerCenter);
        // Keeps the name in the lowest part of the card: 220 - 8 - 168 leaves it a height of 44,
        // under the preview.
        label.Rect.Stretch(new Vector2(6f, 8f), new Vector2(-6f, -168f));
        var preview = CreateRect(role.DisplayName + " Hub Preview", card.Rect);
        preview.Place(TopCenter, new(0f, -5f), new(208f, 164f));
        var picture = preview.Add<UiImage>();
        // The picture covers most of the card and would otherwise take the clicks meant for it.
        picture.CatchesPointer = false;
        HeroPreviewStage.Bind(role, picture);
        // The preview was added after the label and reaches down to 169, one unit into it, so the
        // name moves in front.
        label.Owner.MoveToLast();
        hubRoleNames[(int)role.Id] = label;
        return card;
    }

    /// <summary>Shows what the save says now. Nothing is written anew while it stays the same.</summary>
    private void UpdateHub()
    {
        hubVaultText.Text = hubVaultCopy.Of(MetaProgression.BankedShards);
        hubRoleText.Text = hubRoleCopy.Of((hubRole, MetaProgression.GetRoleExperience(hubRole)));
        for (var i = 0; i < hubRoleButtons.Length; i++)
        {
            // The index serves both as the place in the catalog and as the role id, so the catalog
            // must list the heroes in the order of their ids.
            var (accent, isChosen) = (HeroRoleCatalog.All[i].AccentColor, i == (int)hubRole);
            SetButtonColor(hubRoleButtons[i], isChosen ? accent.Lighten(0.22f) : Color.Lerp(accent, Color.Black, 0.55f));
            hubRoleNames[i].Color = isChosen ? DarkInk : Color.White;
        }

        for (var i = 0; i < cosmeticButtons.Length; i++)
            ShowCosmetic(PellwickCosmeticCatalog.All[i], cosmeticButtons[i], cosmeticTexts[i]);
    }

    private void ShowCosmetic(PellwickCosmeticDefinition cosmetic, UiButton card, UiLabel text)
    {
        var facts = new CosmeticFacts(cosmetic.Id, MetaProgression.GetEquippedCosmetic(hubRole) == cosmetic.Id,
            MetaProgression.OwnsCosmetic(hubRole, cosmetic.Id), MetaProgression.GetRoleLevel(hubRole) >= cosmetic.RequiredMastery);
        // An owned palette can be used whatever the balance. Any other needs both the level and
        // the shards: at a cost of 50, a hero of sufficient level can buy with 50 shards but not
        // with 49.
        card.IsInteractable = facts.IsOwned || (facts.IsMastered && MetaProgression.BankedShards >= cosmetic.Cost);
        SetButtonColor(card, facts.IsEquipped
            ? PellwickCosmeticCatalog.Accent(HeroRoleCatalog.Get(hubRole), cosmetic.Id)
            : new(0.18f, 0.22f, 0.36f));
        text.Text = cosmeticCopies[(int)cosmetic.Id].Of(facts);
        // Tested in this order: dark ink for the equipped palette, white for what can be clicked,
        // grey for the rest. Eclipse is left out of the first case, so when equipped and owned it
        // falls through to white.
        text.Color = facts.IsEquipped && cosmetic.Id != PellwickCosmeticId.Eclipse ? DarkInk
            : card.IsInteractable ? Color.White
            : new(0.62f, 0.68f, 0.82f);
    }

    private static string CosmeticText(CosmeticFacts facts)
    {
        var cosmetic = PellwickCosmeticCatalog.Get(facts.Id);
        // The first condition that holds decides. An equipped palette is not also called owned,
        // and the price appears only once the level is reached, even if the shards do not suffice
        // yet.
        var status = facts.IsEquipped ? "장착 중"
            : facts.IsOwned ? "보유 · 장착하기"
            : !facts.IsMastered ? $"숙련 {cosmetic.RequiredMastery} 필요"
            : $"해금 · {cosmetic.Cost} 파편";
        return $"{cosmetic.KoreanName}\n{cosmetic.Description}\n{status}";
    }

    private void AcquireOrEquipCosmetic(PellwickCosmeticId cosmetic)
    {
        MetaProgression.TryAcquireOrEquipCosmetic(hubRole, cosmetic, out var message);
        // The message is shown whether the attempt succeeded or not, and stays until the next
        // attempt or until a hero is selected.
        hubMessageText.Text = message;
        // Must follow the attempt, so that the balance, the status and the buttons reflect it at
        // once.
        UpdateHub();
    }
}
