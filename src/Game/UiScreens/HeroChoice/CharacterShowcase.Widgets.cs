/*
 * Builds the dialog in which a hero is looked at before a run, and checks that its rows of buttons
 * fit. The constructor makes the root first, then the picture frame with the party selectors, then
 * the column of choices on the right. Clicks go to the selection methods of this class, to the
 * preview stage that is bound to the picture, or to the launch. The selection methods write into
 * the label and button arrays kept here, which are indexed by role or cosmetic id, so the first
 * selection has to wait until the widgets exist. A refresh afterwards does no more than fit the
 * dialog to the screen.
 */
namespace Pellwicks.Tovrin.UiScreens;

// What the showcase is made of: the picture on the left, the choices on the right.
public sealed partial class CharacterShowcase
{
    private const float RoomBelowShowcase = 90f; // for the line that names the selected control
    private const float SelectorWidth = 134f; // as far apart as the heroes of the party stand
    /// <summary>
    /// The picture frame ends at 30 + 510 = 540, so the choices begin 40 further right. The x
    /// values given to Add count from here.
    /// </summary>
    public const float RightHalf = 580f;

    /// <summary>
    /// These titles are looked up by role or cosmetic id, like the button arrays below. Ids must
    /// therefore run from 0 without gaps, and a new hero or palette needs an entry here, or the
    /// constructor fails with an index out of range.
    /// </summary>
    private static readonly string[] RoleTitles = ["루미 캐릭터", "브람 캐릭터", "녹스 캐릭터"];
    private static readonly string[] SelectorTitles = ["루미 선택", "브람 선택", "녹스 선택"];
    private static readonly string[] CosmeticTitles = ["기본 외형 미리보기", "광휘 외형 미리보기", "월식 외형 미리보기"];
    private static readonly Vector2 ShowcaseSize = new(1120f, 700f);

    private readonly UiButton[] showcaseRoleButtons = new UiButton[HeroRoleCatalog.All.Count];
    private readonly UiLabel[] showcaseRoleButtonTexts = new UiLabel[HeroRoleCatalog.All.Count];
    private readonly UiButton[] showcaseLineupRoleButtons = new UiButton[HeroRoleCatalog.All.Count];
    private readonly UiLabel[] showcaseLineupRoleTexts = new UiLabel[HeroRoleCatalog.All.Count];
    private readonly UiButton[] showcaseCosmeticButtons = new UiButton[PellwickCosmeticCatalog.All.Count];
    private readonly UiLabel[] showcaseCosmeticTexts = new UiLabel[PellwickCosmeticCatalog.All.Count];
    private readonly UiLabel showcaseRoleText;
    /// <summary>
    /// These widgets come from BuildShowcaseFrame, and C# lets no method but the constructor itself
    /// assign a readonly field. They stay null until that call, so nothing before it may touch
    /// them.
    /// </summary>
    private UiRect showcaseFrame = null!;
    private UiButton showcaseLineupButton = null!;
    private UiLabel showcaseLineupText = null!;
    private UiLabel showcaseControlHintText = null!;

    public CharacterShowcase(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreateDialog("Interactive Character Showcase", SafeRoot, new(0.012f, 0.02f, 0.065f, 0.992f));
        Root.Place(Center, Vector2.Zero, ShowcaseSize);
        Write("Title", "캐릭터 살펴보기", 30, new(0.84f, 0.92f, 1f), new(30f, -20f), new(720f, 44f));
        CloseButton = CreateButton("Close Showcase", Root, new(0.2f, 0.25f, 0.42f, 0.98f), out var label, "캐릭터 보기 닫기");
        CloseButton.Rect.Place(TopRight, new(-28f, -22f), new(120f, 42f));
        CloseButton.Clicked += Close;
        label.Text = "뒤로";

        BuildShowcaseFrame();
        foreach (var role in HeroRoleCatalog.All)
        {
            // Steps of 166 with a width of 150 leave gaps of 16: the three buttons start at 0, 166
            // and 332. Add also puts the new button's label into the local variable label, which
            // the next line stores.
            var button = Add(role.DisplayName + " Showcase", RoleTitles[(int)role.Id], role.DisplayName.ToUpperInvariant(),
                Color.Lerp(new(0.08f, 0.1f, 0.2f), role.AccentColor, 0.38f),
                166f * (int)role.Id, -90f, new(150f, 48f), () => SelectShowcaseRole(role.Id));
            (showcaseRoleButtons[(int)role.Id], showcaseRoleButtonTexts[(int)role.Id]) = (button, label);
        }

        // The text stays empty until the first selection describes a hero. Its box ends at 150 +
        // 160 = 310 below the top, 8 above the next heading, so a long description shrinks towards
        // size 14 instead of growing downwards.
        showcaseRoleText = Write("Role Detail", "", 18, Color.White, new(RightHalf, -150f), new(500f, 160f));
        (showcaseRoleText.Alignment, showcaseRoleText.LineSpacing) = (TextAlignment.UpperLeft, 1.02f);
        (showcaseRoleText.HasBestFit, showcaseRoleText.MinFontSize, showcaseRoleText.MaxFontSize) = (true, 14, 18);

        Write("Palette Preview", "외형 미리보기 · 장착 상태는 바뀌지 않습니다", 18, new(0.68f, 0.82f, 1f), new(RightHalf, -318f), new(498f, 24f));
        foreach (var cosmetic in PellwickCosmeticCatalog.All)
        {
            // The label starts empty because RefreshShowcaseCosmetics writes it, depending on
            // whether the hero on show owns the palette. The font limits set after this call
            // replace the ones that Add has just given.
            var button = Add(cosmetic.DisplayName + " Showcase", CosmeticTitles[(int)cosmetic.Id], "", new(0.16f, 0.2f, 0.34f, 0.98f),
                166f * (int)cosmetic.Id, -346f, new(150f, 38f), () => SelectShowcaseCosmetic(cosmetic.Id));
            (label.FontSize, label.HasBestFit, label.MinFontSize, label.MaxFontSize) = (17, true, 12, 17);
            (showcaseCosmeticButtons[(int)cosmetic.Id], showcaseCosmeticTexts[(int)cosmetic.Id]) = (button, label);
        }

        Write("Animation Test", "동작 미리보기", 19, new(0.68f, 0.82f, 1f), new(RightHalf, -395f), new(300f, 28f));
        // Both rows of buttons keep gaps of 12 and end at 372 + 126 = 498, the width of the start
        // button below. The play methods are bound to the stage right here, not at the click, so
        // the stage must exist before the showcase is built.
        Add("Showcase Idle", "대기 동작", "대기", new(0.18f, 0.24f, 0.38f, 0.98f), 0f, -430f, new(112f, 42f), HeroPreviewStage.PlayShowcaseIdle);
        Add("Showcase Attack", "공격 동작", "공격", new(0.42f, 0.2f, 0.3f, 0.98f), 124f, -430f, new(112f, 42f), HeroPreviewStage.PlayShowcaseAttack);
        Add("Showcase Dash", "대시 동작", "대시", new(0.14f, 0.4f, 0.62f, 0.98f), 248f, -430f, new(112f, 42f), HeroPreviewStage.PlayShowcaseDash);
        Add("Showcase Skill", "고유 스킬 동작", "고유 스킬", new(0.4f, 0.24f, 0.62f, 0.98f), 372f, -430f, new(126f, 42f), HeroPreviewStage.PlayShowcaseSkill);
        Add("Rotate Left", "왼쪽 회전", "◀ 회전", new(0.14f, 0.19f, 0.34f, 0.98f), 0f, -486f, new(116f, 40f), () => HeroPreviewStage.RotateShowcase(-30f));
        Add("Zoom Out", "축소", "축소 −", new(0.12f, 0.24f, 0.36f, 0.98f), 128f, -486f, new(110f, 40f), () => HeroPreviewStage.ZoomShowcase(-0.18f));
        Add("Zoom In", "확대", "확대 +", new(0.12f, 0.3f, 0.42f, 0.98f), 250f, -486f, new(110f, 40f), () => HeroPreviewStage.ZoomShowcase(0.18f));
        Add("Rotate Right", "오른쪽 회전", "회전 ▶", new(0.14f, 0.19f, 0.34f, 0.98f), 372f, -486f, new(126f, 40f), () => HeroPreviewStage.RotateShowcase(30f));

        var start = CreateButton("Start Selected Hero", Root, new(0.12f, 0.55f, 0.44f, 0.99f), out label, "선택한 캐릭터로 원정 시작");
        start.Rect.Place(BottomLeft, new(RightHalf, 36f), new(498f, 62f));
        // The start button is handed over together with its action instead of getting a Clicked
        // handler here, so StartButtons decides how the action is run.
        Ui.StartButtons.Add(start, () => Ui.ShowcaseLaunch.BeginShowcaseExpeditionConfirmation(commitExpedition: true));
        (label.Text, label.FontSize) = ("원정 시작", 19);
        Gamepad = new(ui);
        // This fills the role text, the palette labels, the lineup texts and the colours, so it
        // must follow the creation of those widgets. The palette is still the enum's default here;
        // Open replaces it with the one the hero wears.
        SelectShowcaseRole(HeroRoleId.Ridu);
        Root.Owner.ActiveSelf = false;

        UiLabel Write(string name, string text, int size, Color color, Vector2 position, Vector2 room)
        {
            var written = CreateText(name, Root, size, TextAlignment.MiddleLeft, color);
            written.Text = text;
            written.Rect.Place(TopLeft, position, room);
            return written;
        }

        // Besides returning the button, this overwrites the constructor's variable label with the
        // label of the new button. Code that wants that label must use it before the next call.
        UiButton Add(string name, string title, string text, Color color, float x, float y, Vector2 size, Action clicked)
        {
            var button = CreateButton(name, Root, color, out label, title);
            button.Rect.Place(TopLeft, new(RightHalf + x, y), size);
            button.Clicked += clicked;
            (label.Text, label.HasBestFit, label.MinFontSize, label.MaxFontSize) = (text, true, 12, 18);
            return button;
        }
    }

    public UiImage Picture { get; private set; } = null!;
    public UiButton CloseButton { get; }
    /// <summary>
    /// Measures the labels as they read now. A palette the hero does not own has a longer label, so
    /// the answer can change with the role on show.
    /// </summary>
    public bool ShowcaseCosmeticLayoutReady => StandsApart(showcaseCosmeticButtons, showcaseCosmeticTexts, Root, 8f);
    public bool ShowcaseLineupSelectionLayoutReady => StandsApart(showcaseLineupRoleButtons, showcaseLineupRoleTexts, showcaseFrame, 7f);

    /// <summary>
    /// False as soon as one selector lacks the drag component or its stage; without them a drag
    /// that begins on a selector would not reach the picture.
    /// </summary>
    public bool ShowcaseLineupDragForwardersReady
        => Array.TrueForAll(showcaseLineupRoleButtons, static selector => selector.Get<HeroShowcaseDrag>() is { Stage: not null });

    public override void Layout()
    {
        // The strip and the language button share the room above, so the larger of the two counts,
        // not their sum.
        Fit(Root, SmallPrint, MathF.Max(RoomTakenBy(Ui.SessionStrip.Root), RoomTakenBy(Ui.Languages.Button.Rect)), RoomBelowShowcase);
    }

    public override void Refresh()
    {
        // Texts and colours are left alone here, as they change with a selection or on opening. A
        // hidden dialog needs no fitting.
        if (IsShown(Root))
            Layout();
    }

    /// <summary>
    /// Needs Root, and must run before the first selection, which writes to the toggle and the
    /// selectors made here.
    /// </summary>
    private void BuildShowcaseFrame()
    {
        showcaseFrame = CreatePanel("Showcase Frame", Root, new(0.025f, 0.045f, 0.1f));
        showcaseFrame.Place(TopLeft, new(30f, -80f), new(510f, 508f));
        var render = CreatePanel("Full Character Render", showcaseFrame, Color.White);
        render.Stretch(8f);
        Picture = render.Get<UiImage>()!;
        Picture.Rounding = 0f;
        HeroPreviewStage.BindShowcase(Picture);

        foreach (var role in HeroRoleCatalog.All)
        {
            var selector = CreateButton(role.DisplayName + " Lineup Select", showcaseFrame, role.AccentColor.WithAlpha(0.025f), out var label,
                SelectorTitles[(int)role.Id]);
            // Centres lie 134 + 7 = 141 apart, at -141, 0 and 141, which leaves the gap of 7 that
            // ShowcaseLineupSelectionLayoutReady asks for. The top edge is at 48 + 380 = 428 of
            // 508, below the toggle, which reaches down to 462.
            selector.Rect.Place(new Vector2(0.5f, 0f), new((SelectorWidth + 7f) * ((int)role.Id - 1f), 48f), new(SelectorWidth, 380f));
            selector.Clicked += () => SelectLineupRole(role.Id);
            selector.Add<HeroShowcaseDrag>().Initialize(HeroPreviewStage); // a drag may begin on it
            // Dark ground for the name, since the selector itself is nearly clear. It must not
            // catch the pointer, or presses on the name would miss the selector.
            var backdrop = CreatePanel("Lineup Label Backdrop", selector.Rect, new(0.012f, 0.02f, 0.05f, 0.94f));
            backdrop.Place(BottomCenter, new(0f, 4f), new(SelectorWidth - 8f, 48f));
            backdrop.Get<UiImage>()!.CatchesPointer = false;
            (label.FontSize, label.Alignment) = (16, TextAlignment.MiddleCenter);
            label.Rect.Place(BottomCenter, new(0f, 4f), new(SelectorWidth - 12f, 48f));
            // The backdrop was created after the label and would cover it, so the label moves in
            // front.
            label.Owner.MoveToLast();
            (showcaseLineupRoleButtons[(int)role.Id], showcaseLineupRoleTexts[(int)role.Id]) = (selector, label);
        }

        showcaseLineupButton = CreateButton("Party Lineup Toggle", showcaseFrame, new(0.2f, 0.3f, 0.5f, 0.96f), out showcaseLineupText);
        showcaseLineupButton.Rect.Place(TopRight, new(-12f, -12f), new(126f, 34f));
        showcaseLineupButton.Clicked += ToggleShowcaseLineup;
        (showcaseLineupText.HasBestFit, showcaseLineupText.MinFontSize, showcaseLineupText.MaxFontSize) = (true, 12, 18);

        // Open fills in the text, to suit the active control scheme. The box reaches up to 16 + 80
        // = 96, and the picture frame ends at 700 - 588 = 112.
        showcaseControlHintText = CreateText("Rotation Hint", Root, 20, TextAlignment.MiddleLeft, new(0.84f, 0.91f, 1f));
        showcaseControlHintText.Rect.Place(BottomLeft, new(30f, 16f), new(510f, 80f));
        showcaseControlHintText.LineSpacing = 1.15f;
        (showcaseControlHintText.HasBestFit, showcaseControlHintText.MinFontSize, showcaseControlHintText.MaxFontSize) = (true, 13, 20);
    }

    /// <summary>Buttons of a row lie within a panel, keep their distance, and have room for their labels.</summary>
    private static bool StandsApart(UiButton[] row, UiLabel[] labels, UiRect panel, float distance)
    {
        // The first button has no neighbour on its left, and minus infinity lets it pass the
        // distance test. The panel is widened by 1 so that rounding at its edges does not count as
        // a miss.
        var (end, room) = (float.NegativeInfinity, panel.LocalRect.Expand(1f));
        for (var i = 0; i < row.Length; i++)
        {
            var area = row[i].Rect.RectIn(panel);
            // The row must be ordered from left to right, since each button is measured against
            // the end of the one before. With a distance of 7, a button that ends at 100 lets the
            // next begin at 106.9 or later.
            if (!room.Contains(area.Min) || !room.Contains(area.Max) || area.X < end + distance - 0.1f
                || labels[i].PreferredWidth > row[i].Rect.Width)
                return false;
            end = area.Max.X;
        }

        return true;
    }
}
