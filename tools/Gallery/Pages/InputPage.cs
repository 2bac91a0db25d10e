/*
 * Shows live what the input router and the gamepad support report: a row for each query with a
 * lamp, its buttons and a count, and two fields for the sticks. Created builds the board and its
 * rows, and LateStep asks each query anew in every frame and writes the answers to the labels.
 * When the app runs with a fixed step, a gamepad made up by the page is connected, and Step plays
 * on it. Otherwise the page just listens to the real devices.
 */
namespace Pellwicks.Tovrin.Gallery;

/// <summary>
/// What the game hears of keyboard, mouse and gamepad, as it happens. A press lasts one frame, so its lamp goes out slowly and
/// a number counts along.
/// </summary>
public sealed class InputPage : Page
{
    private const float RowHeight = 66f;
    private const float AfterglowSeconds = 0.5f;

    /// <summary>
    /// Places are measured from the upper left corner of the parent, so y is negative further down.
    /// </summary>
    private static readonly Vector2 TopLeft = new(0f, 1f);
    private static readonly Color Dark = new(0.09f, 0.11f, 0.18f);
    private static readonly Color Lit = new(0.28f, 1f, 0.58f);

    /// <summary>
    /// Buttons stays empty for a row without an Action, since there is no binding to look up. Glow,
    /// Times and WasSo are the row's memory from frame to frame.
    /// </summary>
    private sealed record Row(Func<bool> Query, RebindableAction? Action, UiImage Lamp, UiLabel Buttons, UiLabel Count)
    {
        public float Glow;
        public int Times;
        public bool WasSo;
    }

    private readonly List<Row> rows = [];
    private readonly UiFont? font = UiFont.Load("Fonts/Pretendard/Pretendard-Medium");
    private UiRect board = null!;
    private UiRect move = null!, filteredMove = null!, aim = null!, filteredAim = null!;
    private UiLabel device = null!, news = null!, guide = null!;
    /// <summary>
    /// Null while a person plays, which also keeps Step from doing anything.
    /// </summary>
    private Gamepad? demonstration;

    protected override void Created()
    {
        GameLocalization.Initialize();
        // No game is started here, so the page brings along the router and the gamepad support
        // that its rows ask.
        Scene.Create<TovrinInputRouter>("Input");
        Scene.Create<PcGamepadSupport>("Gamepads");
        var screen = Add<UiScreen>();
        board = Panel("Board", screen, new(0.035f, 0.045f, 0.11f));
        board.Place(new(0.5f, 0.5f), Vector2.Zero, new(1800f, 980f));

        AddRow("Attack", TovrinInputRouter.AttackPressed, RebindableAction.Attack);
        AddRow("Dash", TovrinInputRouter.DashPressed, RebindableAction.Dash);
        AddRow("Skill", TovrinInputRouter.SkillPressed, RebindableAction.Skill);
        AddRow("Revive (held)", TovrinInputRouter.ReviveHeld, RebindableAction.Revive);
        AddRow("Focus", TovrinInputRouter.FocusPressed);
        AddRow("Rally", TovrinInputRouter.RallyPressed);
        AddRow("Danger", TovrinInputRouter.DangerPressed);
        AddRow("Pause", TovrinInputRouter.PausePressed);
        AddRow("Combat input dropped in this frame", () => PcGamepadSupport.IsCombatSuppressed);
        AddRow("Combat input held by a screen", () => PcGamepadSupport.IsUiCombatBlocked);

        (move, filteredMove) = AddStick("Move", 940f);
        (aim, filteredAim) = AddStick("Aim", 1370f);
        device = Text("Device", new(940f, -520f), 820f, 24);
        news = Text("News", new(940f, -565f), 820f, 24);
        guide = Text("Guide", new(40f, -880f), 1720f, 22);
        // The event belongs to the class and not to an object, so it outlives the page. Destroyed
        // has to take the handler off again, or it would keep the page alive and write to its
        // label.
        PcGamepadSupport.GamepadConnectionChanged += TellOfGamepad;

        if (App.Options.FixedStep > 0f) // a picture has no player
            demonstration = App.Input.ConnectGamepad("DualSense Wireless Controller", GamepadFamily.PlayStation);
    }

    protected override void Destroyed() => PcGamepadSupport.GamepadConnectionChanged -= TellOfGamepad;

    protected override void Step(float dt)
    {
        // Acts once in 20 frames: South is tapped at frames 40, 80 and so on, East at 20, 60 and
        // so on.
        if (demonstration == null || Clock.Frame % 20 != 0)
            return;
        // The left stick leans by about 0.78 and the right one by about 0.16, so that the filter
        // can be seen on a strong and on a weak lean.
        App.Input.Lean(demonstration.LeftStick, new(0.5f, 0.6f));
        App.Input.Lean(demonstration.RightStick, new(-0.15f, 0.05f));
        App.Input.Tap(Clock.Frame % 40 == 0 ? demonstration.South : demonstration.East);
    }

    protected override void LateStep(float dt)
    {
        foreach (var row in rows)
        {
            var isSo = row.Query();
            // A lit lamp takes AfterglowSeconds to go dark: a frame of 0.05 seconds takes off 0.1.
            // Unscaled time keeps the fading independent of the game's time scale.
            row.Glow = isSo ? 1f : MathF.Max(row.Glow - Clock.UnscaledDelta / AfterglowSeconds, 0f);
            row.Lamp.Color = Color.Lerp(Dark, Lit, row.Glow);
            // Counts only the change from no to yes, so a button held for many frames adds one.
            if (isSo && !row.WasSo)
                row.Count.Text = $"{++row.Times}";
            row.WasSo = isSo;
            // Looked up again in every frame, so that a changed binding or another active device
            // shows at once.
            if (row.Action is { } action)
                row.Buttons.Text = $"{TovrinInputRouter.BindingLabel(action, gamepad: false)}  /  {TovrinInputRouter.BindingLabel(action, gamepad: true)}"
                    + $"  →  {TovrinInputRouter.PromptLabel(action, PcGamepadSupport.ActiveScheme)}";
        }

        Point(move, filteredMove, TovrinInputRouter.ReadMove());
        Point(aim, filteredAim, TovrinInputRouter.ReadAim());
        device.Text = $"{PcGamepadSupport.ActiveScheme}  ·  {PcGamepadSupport.ActiveGamepad?.DisplayName ?? "no gamepad in use"}  ·  deadzone {PcGamepadSupport.StickDeadzone:0.00}";
        guide.Text = GameLocalization.TranslateUi(PcGamepadSupport.CombatGuide);
    }

    private void TellOfGamepad(bool isThere, InputPromptScheme family, string name)
        => news.Text = $"{name} ({family}) {(isThere ? "is back" : "was pulled out")}";

    private void AddRow(string name, Func<bool> query, RebindableAction? action = null)
    {
        // The place follows from the rows there are so far: the first is at -40, the third at
        // -172. The new row must therefore be added to the list only after y is worked out.
        var y = -40f - RowHeight * rows.Count;
        var lamp = Panel(name, board, Dark);
        lamp.Place(TopLeft, new(40f, y), new(44f, 44f));
        Text(name, new(104f, y), 400f, 24).Text = name;
        rows.Add(new(query, action, lamp.Get<UiImage>()!, Text("Buttons", new(430f, y), 330f, 20), Text("Count", new(800f, y), 80f, 24)));
    }

    /// <summary>The way as the device tells it, and in front of it the way that the game goes.</summary>
    private (UiRect Raw, UiRect Filtered) AddStick(string name, float x)
    {
        Text(name, new(x, -40f), 380f, 24).Text = name;
        var field = Panel(name, board, Dark);
        field.Place(TopLeft, new(x, -96f), new(390f, 390f));
        // The raw dot is made first and is larger, so the filtered one lies in front and leaves a
        // rim of it visible when both agree.
        return (Dot(new(0.42f, 0.5f, 0.72f), 34f), Dot(Lit, 20f));

        UiRect Dot(Color color, float size)
        {
            var dot = Panel("Way", field, color);
            dot.Place(new(0.5f, 0.5f), Vector2.Zero, new(size, size));
            return dot;
        }
    }

    private static void Point(UiRect raw, UiRect filtered, Vector2 way)
    {
        // A full lean of length 1 moves the dot by 170. With half its size, 17, that makes 187 and
        // stays within the 195 from the middle of the field to its edge.
        raw.AnchoredPosition = way * 170f;
        filtered.AnchoredPosition = PcGamepadSupport.FilterStick(way) * 170f;
    }

    private UiRect Panel(string name, UiRect parent, Color color)
    {
        var image = Scene.Create<UiImage>(name, parent.Owner);
        image.Color = color;
        return image.Rect;
    }

    private UiLabel Text(string name, Vector2 at, float width, int size)
    {
        // Parented to the board, so the places given by callers are measured from the board's
        // corner and not from the screen's.
        var label = Scene.Create<UiLabel>(name, board.Owner);
        (label.Font, label.FontSize, label.Alignment) = (font, size, TextAlignment.MiddleLeft);
        label.Rect.Place(TopLeft, at, new(width, 44f));
        return label;
    }
}
