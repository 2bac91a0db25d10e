/*
 * Draws a frame round whatever control is selected and a prompt row at the lower edge. The
 * constructor builds both under SafeRoot and hides them; from then on LateRefresh decides in each
 * frame whether they show, moves the frame onto the control and has PlacePrompt set the row. The
 * wording comes from FormatSelectionPrompt and is rebuilt when the tuple kept in shownPrompt
 * changes.
 */
namespace Pellwicks.Tovrin.UiScreens;

/// <summary>The frame around the selected control, and the line that says what it does and which button does it.</summary>
public sealed class SelectionMarker : ScreenPanel
{
    /// <summary>What the line takes of the lower edge.</summary>
    public const float RoomTaken = 70f;

    /// <summary>
    /// Must stay larger than MarkerThickness: the edges grow inwards from the padded rectangle, so
    /// 6 - 4 leaves 2 units between control and frame.
    /// </summary>
    private const float MarkerPadding = 6f;
    private const float MarkerThickness = 4f;
    private const float PromptHeight = 46f;
    private const float WidestPrompt = 1100f;
    private const float NarrowestPrompt = 300f;

    private static readonly Color MarkerColor = new(0.65f, 1f, 0.35f);

    private readonly UiGroup frame, line;
    private (string Label, bool IsTextEntry, InputPromptScheme Scheme, bool IsProgressSaved) shownPrompt;

    public SelectionMarker(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreateRect("Menu Selection Frame", SafeRoot);
        frame = Root.Add<UiGroup>();
        (frame.IsInteractable, frame.CatchesPointer) = (false, false);
        Edge("Top", TopLeft, TopRight, new(0f, -MarkerThickness), Vector2.Zero);
        Edge("Bottom", BottomLeft, BottomRight, Vector2.Zero, new(0f, MarkerThickness));
        Edge("Left", BottomLeft, TopLeft, Vector2.Zero, new(MarkerThickness, 0f));
        Edge("Right", BottomRight, TopRight, new(-MarkerThickness, 0f), Vector2.Zero);

        PromptRow = CreatePanel("Menu Selection Prompt", SafeRoot, new(0.012f, 0.02f, 0.035f, 0.96f));
        // The row can lie over other controls, so pointer input has to pass through it.
        PromptRow.Get<UiImage>()!.CatchesPointer = false;
        line = PromptRow.Add<UiGroup>();
        Prompt = CreateText("Selected Action", PromptRow, 22, TextAlignment.MiddleCenter, MarkerColor);
        Prompt.Rect.Stretch(6f);
        WorldUi.RegisterEdgeGuidanceHud(PromptRow);
        ShowMarker(false);

        void Edge(string name, Vector2 from, Vector2 to, Vector2 offsetMin, Vector2 offsetMax)
        {
            var edge = CreatePanel(name, Root, MarkerColor);
            edge.Get<UiImage>()!.Rounding = 0f;
            (edge.AnchorMin, edge.AnchorMax) = (from, to);
            edge.SetOffsets(offsetMin, offsetMax);
        }
    }

    public UiRect PromptRow { get; }
    public UiLabel Prompt { get; }

    public static string FormatSelectionPrompt(string label, bool textEntry, InputPromptScheme scheme, bool mobile)
    {
        if (mobile)
            return $"선택: {label}   |   터치: {(textEntry ? "입력" : "실행")}";
        // A scheme not named here gets the A/B/≡ signs. The middle value is used for text fields
        // alone.
        var (submit, leave, menu) = scheme switch
        {
            InputPromptScheme.KeyboardMouse => ("Enter", "Esc", "Esc"),
            InputPromptScheme.PlayStation => ("×", "○", "OPTIONS"),
            _ => ("A", "B", "≡"),
        };
        var action = textEntry ? $"{submit}: 입력 시작 · {leave}: 입력 종료" : $"{submit}: 실행";
        return $"선택: {label}   |   {action}   |   {menu}: 메뉴";
    }

    public override void LateRefresh()
    {
        var holder = Ui.Focus.Holder;
        // During the hero choice a missing focus holder is no reason to hide; a usable selection
        // is required in every case.
        if ((!Game.ChoosingHero && holder == null) || Ui.Settings.IsOpen || Ui.Pause.IsOpen || Ui.Quit.IsOpen
            || Ui.ShowcaseLaunch.ShowcaseExpeditionConfirming
            || App.Ui.Selected is not { IsUsable: true } selected)
        {
            ShowMarker(false);
            return;
        }

        ShowMarker(true);
        frame.Opacity = line.Opacity = holder?.Root.Get<UiGroup>()?.Opacity ?? 1f; // both fade in with their screen
        var around = selected.Rect.RectIn(SafeRoot).Expand(MarkerPadding);
        // With SafeRoot's pivot as anchor and the frame's centre as its own pivot, the centre
        // measured in SafeRoot can serve as the offset unchanged.
        Root.Place(SafeRoot.Pivot, around.Center, around.Size, Center);
        PlacePrompt();

        var prompt = (selected.Title, selected is UiTextField, PcGamepadSupport.ActiveScheme, SaveGameRepository.IsSaved);
        // Place and opacity were already updated above, since the control can move or fade while
        // its text stays the same.
        if (prompt == shownPrompt)
            return;
        shownPrompt = prompt;
        var choice = FormatSelectionPrompt(shownPrompt.Label, shownPrompt.IsTextEntry, shownPrompt.Scheme, App.IsMobile);
        Prompt.Text = shownPrompt.IsProgressSaved ? choice : $"진행 저장 실패   |   {choice}"; // the game saves between fights, where this line stands
    }

    /// <summary>
    /// The row is a sibling of Root and not its child, so it has to be switched along with it.
    /// </summary>
    private void ShowMarker(bool isShown)
        => Root.Owner.ActiveSelf = PromptRow.Owner.ActiveSelf = isShown;

    private void PlacePrompt()
    {
        var isCentered = !Ui.ControllerDiagnostics.IsShown || !IsShown(Ui.InternetRoom.Root); // or the raised line would end beneath it
        // A safe width of 1280 gives 1236 when centred, cut to 1100, and 704 at the left. The
        // lower bound wins in a narrow area: 320 gives 300, not 276.
        var width = Math.Clamp(SafeRoot.Width - (isCentered ? 44f : 576f), NarrowestPrompt, WidestPrompt);
        PromptRow.Place(isCentered ? BottomCenter : BottomLeft,
            new(isCentered ? 0f : 22f, Ui.ControllerDiagnostics.IsShown ? 116f : 18f), new(width, PromptHeight));
    }
}
