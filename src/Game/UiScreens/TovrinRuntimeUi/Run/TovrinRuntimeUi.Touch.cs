/*
 * Builds the on-screen controls for touch play and a panel for voting on one of three relic
 * offers. BuildMobileControls needs SafeRoot; it and BuildJoystick record positions, sizes and
 * fonts at scale 1 in touchLayout and touchFonts. LayoutTouchControls multiplies those records by
 * the current touch scale, once while building and again from ApplyUiScale. Presses go to
 * MobileInput, votes to the active NetworkExpeditionState. Both roots start hidden.
 */
namespace Pellwicks.Tovrin.UiScreens;

// The controls on the screen, for whoever plays with the fingers.
public sealed partial class TovrinRuntimeUi
{
    /// <summary>
    /// Kept unscaled because each layout pass multiplies these values afresh; storing scaled ones
    /// would compound the factor with each change of scale.
    /// </summary>
    private readonly List<(UiRect Rect, Vector2 Anchor, Vector2 Position, Vector2 Size)> touchLayout = []; // at the scale of 1
    private readonly List<(UiLabel Label, int Size)> touchFonts = [];
    private UiRect mobileRoot = null!;
    private UiButton attackButton = null!, dashButton = null!, skillButton = null!, reviveButton = null!;
    private UiLabel attackText = null!, dashText = null!, skillText = null!, reviveText = null!;
    private UiRect specialistRelicVoteRoot = null!;
    private UiLabel specialistRelicVoteTitle = null!;
    private readonly UiButton[] specialistRelicVoteButtons = new UiButton[3];
    private readonly UiLabel[] specialistRelicVoteTexts = new UiLabel[3];

    /// <summary>The fingers play: on a phone, or where somebody wants to see it on a desktop.</summary>
    private bool IsTouchLayout => App.IsMobile || hasTouchOption;

    /// <summary>
    /// Read from the arguments once, in BuildMobileControls; until then IsTouchLayout depends on
    /// App.IsMobile alone.
    /// </summary>
    private bool hasTouchOption;

    private void BuildMobileControls()
    {
        hasTouchOption = App.Options.HasArgument("-tovrinSpecialistRelicVoteVisualCapture");
        mobileRoot = CreateRect("Touch Controls", SafeRoot);
        mobileRoot.Stretch();
        BuildJoystick();

        attackButton = Button("Attack", "공격", BottomRight, new(-30f, 48f), new(190f, 62f), new(0.42f, 0.5f, 0.68f, 0.94f),
            MobileInput.Attack, out attackText);
        dashButton = Button("Dash", "", BottomRight, new(-30f, 120f), new(190f, 62f), new(0.15f, 0.55f, 0.82f, 0.94f), MobileInput.Dash,
            out dashText);
        skillButton = Button("Skill", "", BottomRight, new(-30f, 192f), new(190f, 62f), new(0.5f, 0.25f, 0.72f, 0.94f), MobileInput.Skill,
            out skillText);
        // The null action leaves Clicked without a handler, because this button works by holding:
        // HoldReviveButton gets MobileInput instead.
        reviveButton = Button("Revive", "길게 눌러 소생", BottomRight, new(-30f, 264f), new(176f, 62f), new(0.18f, 0.65f, 0.56f, 0.96f), null,
            out reviveText, size: 14);
        reviveButton.Add<HoldReviveButton>().Initialize(MobileInput);
        Button("Focus Command", "집중 공격", BottomLeft, new(225f, 52f), new(206f, 48f), new(0.72f, 0.18f, 0.3f, 0.94f),
            MobileInput.FocusCommand, out var focusText);
        Button("Rally Command", "집결", BottomLeft, new(441f, 52f), new(124f, 48f), new(0.12f, 0.48f, 0.7f, 0.94f), MobileInput.RallyCommand,
            out _);
        Button("Danger Command", "회피", BottomLeft, new(575f, 52f), new(124f, 48f), new(0.78f, 0.38f, 0.12f, 0.94f),
            MobileInput.DangerCommand, out _);
        foreach (var label in (ReadOnlySpan<UiLabel>)[attackText, dashText, skillText, reviveText])
            label.LineSpacing = 1.05f;
        // The cast throws if CreateButton ever hands out a label that is not a LocalizedUiText.
        foreach (var label in (ReadOnlySpan<UiLabel>)[attackText, dashText, skillText, focusText])
            ((LocalizedUiText)label).HorizontalGeometryInset = 6f;

        // Has to follow the Button and BuildJoystick calls, which only record their places; a
        // control added later would stay unplaced until the next change of scale.
        LayoutTouchControls();
        mobileRoot.Owner.ActiveSelf = false;
        BuildRelicVotePanel();
        // Only direct children of mobileRoot are registered. The joystick's knob is in touchLayout
        // too, but its parent is the joystick area, so it is skipped.
        if (App.IsMobile)
            foreach (var (control, _, _, _) in touchLayout)
                if (control.Parent == mobileRoot)
                    WorldUi.RegisterEdgeGuidanceHud(control);

        // Creates a button under mobileRoot and records its unscaled place and font instead of
        // applying them; a null action adds no click handler.
        UiButton Button(string name, string text, Vector2 anchor, Vector2 position, Vector2 room, Color color, Action? action,
            out UiLabel label, int size = 18)
        {
            var button = CreateButton(name, mobileRoot, color, out label);
            label.Text = text;
            touchLayout.Add((button.Rect, anchor, position, room));
            touchFonts.Add((label, size));
            if (action != null)
                button.Clicked += action;
            return button;
        }
    }

    private void BuildJoystick()
    {
        var area = CreatePanel("Move Joystick", mobileRoot, new(0.06f, 0.08f, 0.16f, 0.78f));
        touchLayout.Add((area, BottomLeft, new(32f, 50f), new(170f)));
        var label = CreateText("Move Label", area, 18, TextAlignment.UpperCenter, new(0.75f, 0.82f, 0.96f));
        (label.Text, label.Font) = ("이동", TovrinUiFonts.Emphasis);
        label.Rect.Stretch(12f);
        touchFonts.Add((label, 18));
        var knob = CreatePanel("Knob", area, new(0.22f, 0.58f, 0.9f, 0.9f));
        touchLayout.Add((knob, Center, Vector2.Zero, new(54f)));
        area.Get<UiImage>()!.Rounding = knob.Get<UiImage>()!.Rounding = float.MaxValue;
        area.Add<VirtualJoystick>().Initialize(MobileInput, knob);
    }

    /// <summary>
    /// Placed directly rather than through touchLayout, so the touch scale does not change this
    /// panel.
    /// </summary>
    private void BuildRelicVotePanel()
    {
        specialistRelicVoteRoot = CreatePanel("Specialist Relic Vote", SafeRoot, new(0.025f, 0.035f, 0.09f, 0.97f));
        specialistRelicVoteRoot.Place(BottomCenter, new(0f, 32f), new(680f, 126f));
        specialistRelicVoteTitle = CreateText("Relic Vote Title", specialistRelicVoteRoot, 18, TextAlignment.MiddleCenter,
            new(0.78f, 0.65f, 1f));
        specialistRelicVoteTitle.Rect.Place(TopCenter, new(0f, -8f), new(650f, 28f));
        for (var i = 0; i < specialistRelicVoteButtons.Length; i++)
        {
            // A for loop shares one variable among its lambdas; without this copy each button
            // would submit 3, the value of i after the loop.
            var offer = i;
            var button = specialistRelicVoteButtons[i] = CreateButton($"Relic Vote {i + 1}", specialistRelicVoteRoot,
                new(0.28f, 0.2f, 0.52f, 0.98f), out specialistRelicVoteTexts[i]);
            specialistRelicVoteTexts[i].FontSize = 15;
            // The offsets are -215, 0 and 215; with a width of 200 that leaves gaps of 15, and the
            // row takes 630 of the panel's 680.
            button.Rect.Place(BottomCenter, new(215f * (i - 1), 10f), new(200f, 72f));
            // The active state is looked up at the click, not while building; with none active the
            // click does nothing.
            button.Clicked += () => NetworkExpeditionState.Active?.SubmitSpecialistRelicVote(offer);
        }

        specialistRelicVoteRoot.Owner.ActiveSelf = false;
    }

    /// <summary>
    /// Position and size grow by the same factor, so the gaps grow along with the buttons. At a
    /// scale of 1.5 the attack button goes from (-30, 48) and 190 by 62 to (-45, 72) and 285 by 93,
    /// and its font from 18 to 27.
    /// </summary>
    private void LayoutTouchControls()
    {
        var scale = UiScaleSettings.TouchControlScale;
        foreach (var (rect, anchor, position, size) in touchLayout)
            rect.Place(anchor, position * scale, size * scale);
        foreach (var (label, size) in touchFonts)
            label.FontSize = Maths.RoundToInt(size * scale);
    }
}
