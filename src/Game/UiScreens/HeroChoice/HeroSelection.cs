/*
 * Builds the dialog for hero, difficulty and seed, and decides which of that dialog, the hub and
 * the showcase is on show. The constructor makes the controls once and leaves the dialog inactive;
 * then Refresh notices when a hero choice begins, updates the dialog while it lasts and shows or
 * hides the three panels. Session state is applied on each such refresh, the longer texts only
 * when the HeroPanelFacts differ from the last ones. A hero card commits the seed before it
 * selects its role. Role and difficulty numbers serve as array indices, so they must match the
 * catalogues' order.
 */
namespace Pellwicks.Tovrin.UiScreens;

/// <summary>The first screen of every expedition: hero, difficulty and seed. The hub and the showcase open from it.</summary>
public sealed class HeroSelection : ScreenPanel
{
    private const float RoomAboveHeroPanel = 168f; // at least: for the languages
    private const float CardShare = 0.28f, ChosenCardShare = 0.45f; // of the role's colour

    private static readonly Vector2 HeroPanelSize = new(860f, 560f);
    private static readonly Color CardBase = new(0.08f, 0.1f, 0.16f, 0.98f);
    private static readonly Color UnchosenTint = new(0.3f, 0.32f, 0.4f);
    private static readonly Color FocusOutlineColor = new(0.55f, 0.95f, 1f);
    public static readonly string[] RoleCardTypes = ["기동 근접 · 콤보", "수호 · 방어", "장거리 · 제어"];

    private readonly UiButton[] heroCardButtons = new UiButton[HeroRoleCatalog.All.Count];
    private readonly UiLabel[] roleCardTexts = new UiLabel[HeroRoleCatalog.All.Count];
    private readonly UiButton[] difficultyButtons = new UiButton[ExpeditionDifficultyCatalog.All.Count];
    private readonly UiLabel descriptionText, metaProgressionText;
    private readonly UiButton showcaseOpenButton;
    private readonly UiButton hubOpenButton;
    private UiButton continueButton = null!;
    private UiLabel continueText = null!;
    private UiLabel difficultyDescriptionText = null!;
    private UiTextField runSeedInput = null!;
    private HeroPanelFacts? shownHeroFacts;
    /// <summary>
    /// The run seed the field last stood for. Comparing it with Game.RunSeed tells a seed changed
    /// elsewhere from one still being typed.
    /// </summary>
    private int seedInField;
    private bool wasChoosingHero;

    /// <summary>What the texts of the screen are made of. They are written again only when one of these changes.</summary>
    private readonly record struct HeroPanelFacts(
        string? Checkpoint, ExpeditionDifficultyId Difficulty, int Shards, int SaveVersion,
        int RiduExperience, int ZiduExperience, int NoxExperience);

    public HeroSelection(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreateDialog("Hero Selection", SafeRoot, new(0.035f, 0.045f, 0.11f, 0.97f));
        Root.Size = HeroPanelSize;

        Write("Title", "함께할 캐릭터를 선택하세요", 27, TextAlignment.MiddleCenter, new(0.82f, 0.88f, 1f))
            .Place(TopCenter, new(-30f, -22f), new(370f, 42f));
        descriptionText = CreateText("Description", Root, 19, TextAlignment.MiddleCenter, new(0.72f, 0.76f, 0.9f));
        descriptionText.Rect.Place(TopCenter, new(0f, -70f), new(720f, 32f));
        var progress = Write("Meta Progression", "", 14, TextAlignment.MiddleRight, new(0.96f, 0.78f, 0.3f));
        progress.Place(TopRight, new(-22f, -20f), new(250f, 44f));
        metaProgressionText = progress.Get<UiLabel>()!;
        BuildContinueButton();
        foreach (var role in HeroRoleCatalog.All)
            CreateRoleButton(role);
        BuildDifficultyChoice();
        BuildSeedField();

        showcaseOpenButton = CreateButton("Character Showcase", Root, new(0.12f, 0.42f, 0.62f, 0.98f), out var label);
        (label.Text, label.FontSize) = ("캐릭터 보기", 16);
        showcaseOpenButton.Rect.Place(BottomLeft, new(570f, 20f), new(116f, 42f));
        showcaseOpenButton.Clicked += () => Ui.Showcase.Open();
        hubOpenButton = CreateButton("Expedition Hub", Root, new(0.42f, 0.26f, 0.62f, 0.96f), out label, "거점 보기");
        (label.Text, label.FontSize) = ("거점 보기 [H]", 16);
        hubOpenButton.Rect.Place(BottomLeft, new(698f, 20f), new(138f, 42f));
        hubOpenButton.Clicked += () => Ui.Hub.Open();
        Root.Owner.ActiveSelf = false;

        UiRect Write(string name, string text, int size, TextAlignment alignment, Color color)
        {
            var written = CreateText(name, Root, size, alignment, color);
            written.Text = text;
            return written.Rect;
        }
    }

    public UiButton FirstHeroButton => heroCardButtons[(int)HeroRoleId.Ridu];

    /// <summary>
    /// Null outside the hero choice. An open showcase comes before an open hub, and this dialog's
    /// own control is used only when both are closed.
    /// </summary>
    public override UiSelectable? DefaultControl
        => !Game.ChoosingHero ? null : Ui.Showcase.IsOpen ? Ui.Showcase.CloseButton : Ui.Hub.IsOpen ? Ui.Hub.CloseButton : FirstControl;

    private UiButton FirstControl => CanContinue ? continueButton : FirstHeroButton;
    /// <summary>
    /// A checkpoint can be resumed only outside a session. The button's visibility, the first
    /// selection and the cards' way up all follow from this.
    /// </summary>
    private bool CanContinue => Game.HasCheckpoint && !Game.IsInSession;

    /// <summary>Takes the seed from its field, even while that is being edited.</summary>
    public void CommitSeed()
    {
        Game.SetRunSeed(runSeedInput.Text);
        // Read back from the game rather than taken from the text, so the next refresh finds no
        // difference and leaves the typed text alone.
        seedInField = Game.RunSeed;
    }

    /// <summary>
    /// The room above is the larger of two: if the session panels take 120, the 168 minimum holds;
    /// if they take 200, it is 200.
    /// </summary>
    public override void Layout()
        => Fit(Root, SmallPrint, MathF.Max(RoomTakenBy(Ui.LowestSessionPanel), RoomAboveHeroPanel), SelectionMarker.RoomTaken + 4f,
            Ui.Party.Root, Ui.InternetRoom.Root);

    /// <summary>East leads out of the showcase or the hub; H and C open and close them. While somebody types they are letters.</summary>
    public override bool TakeInput(Gamepad? pad)
    {
        if (PcGamepadSupport.IsCombatSuppressed) // the press has done something already
            return false;
        // Called before the test for a hero choice, because the showcase's gamepad code clears its
        // trigger state when that choice has ended. Its result is always false and not needed.
        Ui.Showcase.Gamepad.TakeInput(pad);
        if (!Game.ChoosingHero)
            return false;
        if (pad is { East.WasPressed: true } && (Ui.Showcase.IsOpen || Ui.Hub.IsOpen))
        {
            Ui.Showcase.Close();
            Ui.Hub.Close();
            return true;
        }

        if (App.Input.Keyboard[Key.H].WasPressed)
            Ui.Hub.Toggle();
        if (App.Input.Keyboard[Key.C].WasPressed)
            Ui.Showcase.Toggle();
        return false;
    }

    public override void Refresh()
    {
        var isChoosing = Game.ChoosingHero;
        // True on the one refresh in which a choice begins, the very first one included, since
        // wasChoosingHero starts false. The old value must be compared before it is overwritten
        // below.
        if (isChoosing && !wasChoosingHero)
            BeginHeroChoice();
        wasChoosingHero = isChoosing;
        if (isChoosing)
            RefreshHeroPanel();
        HeroPreviewStage.SetVisible(isChoosing);
        // Runs outside a choice as well, because that is what hides the three panels once the
        // choice is over.
        UpdateSetupPanels();
    }

    /// <summary>Shows this screen, the hub or the showcase, as the state asks.</summary>
    private void UpdateSetupPanels()
    {
        // Open settings hide all three panels but leave the hub's and the showcase's own IsOpen
        // alone, so the same panel returns afterwards.
        var isOpen = Game.ChoosingHero && !Ui.Settings.IsOpen;
        Show(Root, isOpen && !Ui.Hub.IsOpen && !Ui.Showcase.IsOpen && !IsShown(Ui.Lobbies.Root), FirstControl);
        Show(Ui.Hub.Root, isOpen && Ui.Hub.IsOpen, Ui.Hub.CloseButton);
        Show(Ui.Showcase.Root, isOpen && Ui.Showcase.IsOpen, Ui.Showcase.CloseButton);

        void Show(UiRect panel, bool isShown, UiButton first)
        {
            // Must be read before ActiveSelf is set. Selecting only on the appearance keeps later
            // refreshes from pulling the selection back to the first control.
            var appears = isShown && !panel.Owner.ActiveSelf;
            panel.Owner.ActiveSelf = isShown;
            if (appears && !IsMenuOpen)
                first.Select();
        }
    }

    private void BuildContinueButton()
    {
        continueButton = CreateButton("Continue Expedition", Root, new(0.16f, 0.5f, 0.48f, 0.98f), out continueText,
            "이전 탐험 계속하기");
        continueButton.Rect.Place(TopLeft, new(16f, -14f), new(220f, 50f));
        continueText.LineSpacing = 0.92f;
        LocalizedUiText.ConfigureCompactButtonLabel(continueText, 11, 14, bottomInset: 4f);
        Ui.StartButtons.Add(continueButton, () => Game.ContinueCheckpoint());
    }

    private void CreateRoleButton(HeroRoleDefinition role)
    {
        var card = CreateButton(role.DisplayName, Root, Color.Lerp(CardBase, role.AccentColor, CardShare), out var label,
            CombatHudText.RoleName(role.Id));
        // Ids 0, 1 and 2 give x = -270, 0 and 270: cards 220 wide with gaps of 50, centred on the
        // middle one.
        card.Rect.Place(TopCenter, new(270f * (int)role.Id - 270f, -122f), new(220f, 278f));
        Ui.Focus.AddOutline(card, FocusOutlineColor, width: 5f);

        (label.FontSize, label.MinFontSize, label.MaxFontSize, label.HasBestFit) = (17, 14, 17, true);
        (label.LineSpacing, label.Alignment) = (0.92f, TextAlignment.UpperCenter);
        label.Rect.Stretch(new Vector2(8f, 6f), new Vector2(-8f, -128f));

        var preview = CreateRect("3D Preview", card.Rect);
        preview.Place(TopCenter, new(0f, -8f), new(204f, 116f));
        var picture = preview.Add<UiImage>();
        picture.CatchesPointer = false;
        HeroPreviewStage.Bind(role, picture);
        label.Owner.MoveToLast();

        Ui.StartButtons.Add(card, () =>
        {
            // First the seed, since a field still being edited has not reported its text yet and
            // SelectHero would go ahead with the old one.
            CommitSeed();
            Game.SelectHero(role.Id);
        });
        heroCardButtons[(int)role.Id] = card;
        roleCardTexts[(int)role.Id] = label;
    }

    private void BuildDifficultyChoice()
    {
        var caption = CreateText("Difficulty Label", Root, 17, TextAlignment.MiddleLeft, new(0.72f, 0.8f, 0.95f));
        caption.Text = "원정 난이도";
        caption.Rect.Place(BottomLeft, new(24f, 116f), new(220f, 30f));
        for (var i = 0; i < difficultyButtons.Length; i++)
        {
            var difficulty = ExpeditionDifficultyCatalog.All[i];
            var name = ExpeditionDifficultyCatalog.KoreanName(difficulty.Id);
            var button = difficultyButtons[i] = CreateButton(name, Root, difficulty.Color, out var label);
            label.Text = name;
            button.Rect.Place(BottomLeft, new(250f + 190f * i, 108f), new(176f, 42f));
            // Only the game's value changes here. Colours and description follow when the next
            // panel refresh finds another difficulty in its facts.
            button.Clicked += () => Game.SetDifficulty(difficulty.Id);
        }

        difficultyDescriptionText = CreateText("Difficulty Description", Root, 15, TextAlignment.MiddleLeft, new(0.7f, 0.76f, 0.88f));
        difficultyDescriptionText.Rect.Place(BottomLeft, new(24f, 72f), new(810f, 28f));
    }

    private void BuildSeedField()
    {
        var caption = CreateText("Seed Label", Root, 17, TextAlignment.MiddleLeft, new(0.72f, 0.8f, 0.95f));
        caption.Text = "원정 시드";
        caption.Rect.Place(BottomLeft, new(24f, 24f), new(100f, 34f));
        runSeedInput = CreateInputField("Run Seed", Root, "원정 시드", $"{Game.RunSeed}", "원정 시드 입력");
        runSeedInput.Content = UiTextContent.LettersAndDigits;
        runSeedInput.Rect.Place(BottomLeft, new(128f, 24f), new(180f, 34f));
        runSeedInput.EditingEnded += _ => CommitSeed();
        var hint = CreateText("Seed Hint", Root, 14, TextAlignment.MiddleLeft, new(0.6f, 0.68f, 0.82f));
        hint.Text = "같은 시드는 동일한 조우를 재현합니다.";
        hint.Rect.Place(BottomLeft, new(326f, 24f), new(235f, 34f));
    }

    private void BeginHeroChoice()
    {
        ShowSeed();
        Ui.Hub.Close();
        Ui.Showcase.Close();
        if (IsShown(Ui.Result.Root))
            App.Ui.IgnorePresses(SettleSeconds); // a key pressed twice on "new expedition" would begin one with whoever comes first
    }

    private void ShowSeed() => (runSeedInput.Text, seedInField) = ($"{Game.RunSeed}", Game.RunSeed);

    /// <summary>In a session everyone chooses a role here, and the host's choice starts the run.</summary>
    private void ShowWhoDecides()
    {
        var isGuest = !Game.LeadsRun; // and only sees the host's difficulty and seed
        // The first case that holds wins: a guest, the leader of a session, a player whose session
        // was lost and whose notice is still the latest, and last the plain invitation.
        descriptionText.Text = isGuest ? "역할을 선택하세요. 방장이 탐험을 시작합니다."
            : Game.IsInSession ? "파티가 모이면 역할을 선택해 탐험을 시작하세요."
            : NetworkSession is { WasLost: true, SessionNotice: not "" and var reason } && reason == Game.LastRoomEffect // the latest news
                ? SessionStatusText.NetworkNoticeForDisplay(reason)
            : "역할을 선택하면 두 명의 AI 동료와 첫 균열 탐험을 시작합니다.";
        continueButton.Owner.ActiveSelf = CanContinue;
        runSeedInput.IsInteractable = !isGuest;
        // With 42 in the game and 99 half typed, both sides here are still 42 and the typing
        // survives. When the host's seed turns to 7 they differ, and the field shows 7.
        if (Game.RunSeed != seedInField)
            ShowSeed();
        for (var i = 0; i < difficultyButtons.Length; i++)
        {
            difficultyButtons[i].IsInteractable = !isGuest;
            // The disabled tint shows only for guests, whose buttons are locked: white leaves the
            // host's choice in its full colour, the others are dimmed.
            difficultyButtons[i].Tints = difficultyButtons[i].Tints with { Disabled = i == (int)Game.DifficultyId ? Color.White : UnchosenTint };
        }

        // Null for whoever leads the run. No index equals null, so then no card is highlighted.
        var chosen = isGuest ? (int?)Game.Player.RoleId : null;
        for (var i = 0; i < heroCardButtons.Length; i++)
            heroCardButtons[i].Get<UiImage>()!.Color = Color.Lerp(CardBase, HeroRoleCatalog.All[i].AccentColor,
                i == chosen ? ChosenCardShare : CardShare);
    }

    private void RefreshHeroPanel()
    {
        // These three run on every panel refresh, ahead of the early return, because session and
        // role changes are not part of the facts.
        ShowWhoDecides();
        Layout();
        UpdateHeroCardNavigation();

        // Whatever the texts below are made of has to be in here; a value left out would stay
        // stale on screen until one of the others changed.
        var facts = new HeroPanelFacts(Game.HasCheckpoint ? Game.CheckpointSummary : null,
            Game.DifficultyId, MetaProgression.BankedShards, MetaProgression.SaveVersion, MetaProgression.GetRoleExperience(HeroRoleId.Ridu),
            MetaProgression.GetRoleExperience(HeroRoleId.Zidu), MetaProgression.GetRoleExperience(HeroRoleId.Nox));
        if (facts == shownHeroFacts)
            return;
        shownHeroFacts = facts;
        if (facts.Checkpoint is { } checkpoint)
            continueText.Text = "원정 이어하기\n" + checkpoint;
        ShowDifficulty(Game.Difficulty);
        metaProgressionText.Text = $"보관 파편 {facts.Shards}\n저장 데이터 v{facts.SaveVersion}";
        foreach (var role in HeroRoleCatalog.All)
            roleCardTexts[(int)role.Id].Text = $"{role.DisplayName.ToUpperInvariant()}\n{RoleCardTypes[(int)role.Id]}\n{role.KoreanSkillName}\n"
                + $"체력 {role.MaxHealth:0}  ·  공격 {role.BaseDamage:0}\n{MetaProgression.RoleSummary(role.Id)}";
    }

    private void ShowDifficulty(ExpeditionDifficultyDefinition difficulty)
    {
        difficultyDescriptionText.Text = $"{ExpeditionDifficultyCatalog.KoreanName(difficulty.Id)}  //  {difficulty.Description}"
            + $"  ·  적 전투력 ×{difficulty.EnemyPower:0.00}  ·  보상 ×{difficulty.RewardMultiplier:0.00}";
        for (var i = 0; i < difficultyButtons.Length; i++)
            SetButtonColor(difficultyButtons[i], i == (int)difficulty.Id
                ? difficulty.Color.Lighten(0.25f)
                : Color.Lerp(difficulty.Color, Color.Black, 0.35f));
    }

    private void UpdateHeroCardNavigation()
    {
        // Way up from the cards: the continue button if it is shown, else the first of the three
        // fallbacks that is not null.
        var above = CanContinue ? continueButton : Ui.ControlBelowSessionStrip ?? Ui.SessionStrip.FirstControl ?? Ui.Languages.Button;
        var count = heroCardButtons.Length;
        // Left and right wrap: with three cards, card 0 has (0 + 3 - 1) % 3 = 2 on its left and
        // card 2 has 3 % 3 = 0 on its right. Down leads to the difficulty of the same index, so
        // there must be at least as many difficulties as heroes. Guests go to the showcase button,
        // as their difficulty buttons are locked.
        for (var i = 0; i < count; i++)
            SetExplicitNavigation(heroCardButtons[i], above, Game.LeadsRun ? difficultyButtons[i] : showcaseOpenButton,
                heroCardButtons[(i + count - 1) % count], heroCardButtons[(i + 1) % count]);
    }
}
