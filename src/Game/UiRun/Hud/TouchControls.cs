/*
 * Builds the joystick and the combat buttons that feed Ui.MobileInput, and keeps their state and
 * captions in step with the hero. The constructor records each control's place and font size at a
 * scale of 1, and Layout multiplies these records by the scale from the settings. Refresh shows
 * the whole set only in the touch layout, while the player can act and no relic vote is open, then
 * updates the four buttons that depend on the hero. LateRefresh can still take the revive button
 * away.
 */
using System.Text;

namespace Pellwicks.Tovrin.UiRun;

/// <summary>The controls on the screen, for whoever plays with the fingers.</summary>
public sealed class TouchControls : ScreenPanel
{
    private const float EarlyDashSeconds = 0.18f; // a dash pressed so soon before it is ready is kept

    /// <summary>
    /// Filled during construction and only read afterwards. A new control must be added here, or
    /// Layout will neither place nor scale it.
    /// </summary>
    private readonly List<(UiRect Rect, Vector2 Anchor, Vector2 Position, Vector2 Size)> touchLayout = []; // at the scale of 1
    private readonly List<(UiLabel Label, int Size)> touchFonts = [];
    private readonly UiButton attackButton, dashButton, skillButton, reviveButton;
    private readonly UiLabel attackText, dashText, skillText, reviveText;

    public TouchControls(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreateRect("Touch Controls", SafeRoot);
        Root.Stretch();
        BuildJoystick();

        attackButton = Button("Attack", "공격", BottomRight, new(-30f, 48f), new(190f, 62f), new(0.42f, 0.5f, 0.68f, 0.94f),
            Ui.MobileInput.Attack, out attackText);
        dashButton = Button("Dash", "", BottomRight, new(-30f, 120f), new(190f, 62f), new(0.15f, 0.55f, 0.82f, 0.94f), Ui.MobileInput.Dash,
            out dashText);
        skillButton = Button("Skill", "", BottomRight, new(-30f, 192f), new(190f, 62f), new(0.5f, 0.25f, 0.72f, 0.94f), Ui.MobileInput.Skill,
            out skillText);
        reviveButton = Button("Revive", "길게 눌러 소생", BottomRight, new(-30f, 264f), new(176f, 62f), new(0.18f, 0.65f, 0.56f, 0.96f), null,
            out reviveText, size: 14);
        // The button has no click action; this component reports press and release instead,
        // because a revive lasts as long as the finger stays down.
        reviveButton.Add<HoldReviveButton>().Initialize(Ui.MobileInput);
        Button("Focus Command", "집중 공격", BottomLeft, new(225f, 52f), new(206f, 48f), new(0.72f, 0.18f, 0.3f, 0.94f),
            Ui.MobileInput.FocusCommand, out var focusText);
        Button("Rally Command", "집결", BottomLeft, new(441f, 52f), new(124f, 48f), new(0.12f, 0.48f, 0.7f, 0.94f), Ui.MobileInput.RallyCommand,
            out _);
        Button("Danger Command", "회피", BottomLeft, new(575f, 52f), new(124f, 48f), new(0.78f, 0.38f, 0.12f, 0.94f),
            Ui.MobileInput.DangerCommand, out _);
        foreach (var label in (ReadOnlySpan<UiLabel>)[attackText, dashText, skillText, reviveText])
            label.LineSpacing = 1.05f;
        foreach (var label in (ReadOnlySpan<UiLabel>)[attackText, dashText, skillText, focusText])
            ((LocalizedUiText)label).HorizontalGeometryInset = 6f;

        // Comes after all controls are built, since it places only what the two lists already
        // hold.
        Layout();
        Root.Owner.ActiveSelf = false;
        if (App.IsMobile)
            foreach (var (control, _, _, _) in touchLayout)
                if (control.Parent == Root)
                    WorldUi.RegisterEdgeGuidanceHud(control);

        // Creates a button and records it for Layout, which gives it its place and size later. A
        // null action leaves the click without effect.
        UiButton Button(string name, string text, Vector2 anchor, Vector2 position, Vector2 room, Color color, Action? action,
            out UiLabel label, int size = 18)
        {
            var button = CreateButton(name, Root, color, out label);
            label.Text = text;
            touchLayout.Add((button.Rect, anchor, position, room));
            touchFonts.Add((label, size));
            if (action != null)
                button.Clicked += action;
            return button;
        }
    }

    /// <summary>Whether a label shows its whole text, with signs that its font has.</summary>
    public static bool MobileTextFits(UiLabel? label)
    {
        // One unit of overflow is allowed in each direction, so that rounding does not count as
        // cut text. A missing label does not fit.
        if (!label.Exists() || label.PreferredWidth > label.Rect.Width + 1f || label.PreferredHeight > label.Rect.Height + 1f)
            return false;
        // Control signs and white space need no glyph. A label without a font passes this check,
        // since null is not equal to false.
        foreach (var rune in label.ShownSpan.EnumerateRunes())
            if (!Rune.IsControl(rune) && !Rune.IsWhiteSpace(rune) && label.ShownFont?.Has(rune.Value) == false)
                return false;
        return true;
    }

    public override void Layout()
    {
        // Works from the recorded values and not from the current ones, so repeated calls do not
        // add up. At 1.25 a button of 190 by 62 becomes 237.5 by 77.5 and moves away from its
        // corner by the same factor.
        var scale = UiScaleSettings.TouchControlScale;
        foreach (var (rect, anchor, position, size) in touchLayout)
            rect.Place(anchor, position * scale, size * scale);
        foreach (var (label, size) in touchFonts)
            label.FontSize = Maths.RoundToInt(size * scale);
    }

    public override void Refresh()
    {
        // Hidden controls are not refreshed, so their captions may be old until the set is shown
        // again.
        Root.Owner.ActiveSelf = Ui.IsTouchLayout && CanAct && !Ui.RelicVote.IsOpen;
        if (Root.Owner.ActiveSelf)
            RefreshTouchButtons(Game.Player);
    }

    public override void LateRefresh()
    {
        // The hero may go down after Refresh. Hiding the button also ends a hold, through
        // HoldReviveButton.TurnedOff.
        if (!CanAct || Game.Player.IsDowned)
            reviveButton.Owner.ActiveSelf = false;
    }

    private void BuildJoystick()
    {
        var area = CreatePanel("Move Joystick", Root, new(0.06f, 0.08f, 0.16f, 0.78f));
        // The area and its knob are both recorded, so they keep their proportion at every scale.
        // The knob's resting place is the centre of the area, which VirtualJoystick moves it from.
        touchLayout.Add((area, BottomLeft, new(32f, 50f), new(170f)));
        var label = CreateText("Move Label", area, 18, TextAlignment.UpperCenter, new(0.75f, 0.82f, 0.96f));
        (label.Text, label.Font) = ("이동", TovrinUiFonts.Emphasis);
        label.Rect.Stretch(12f);
        touchFonts.Add((label, 18));
        var knob = CreatePanel("Knob", area, new(0.22f, 0.58f, 0.9f, 0.9f));
        touchLayout.Add((knob, Center, Vector2.Zero, new(54f)));
        area.Get<UiImage>()!.Rounding = knob.Get<UiImage>()!.Rounding = float.MaxValue;
        area.Add<VirtualJoystick>().Initialize(Ui.MobileInput, knob);
    }

    private void RefreshTouchButtons(PlayerHero player)
    {
        var isBlocked = player.IsDowned || IsRecoveryLocked;
        attackButton.IsInteractable = !isBlocked;
        // The dash button opens 0.18 seconds before the cooldown ends: at 0.15 left it can be
        // pressed, at 0.2 it cannot. The skill has no such allowance and waits for zero.
        dashButton.IsInteractable = !isBlocked && player.DashCooldownRemaining <= EarlyDashSeconds;
        skillButton.IsInteractable = !isBlocked && player.SkillCooldownRemaining <= 0f;
        // Stays up during a revive even if the target is no longer reported, so that the finger
        // does not lose its button halfway.
        reviveButton.Owner.ActiveSelf = !isBlocked && (player.HasReviveTarget || player.IsReviving);

        attackText.SetText(CombatHudText.MobileAttack(isBlocked, player.IsAttackQueued, player.Role.Id, player.RiduComboStacks));
        dashText.SetText(CombatHudText.MobileDash(isBlocked, player.IsDashQueued, player.DashCooldownRemaining));
        skillText.SetText(CombatHudText.MobileSkill(player.Role.KoreanSkillName, isBlocked, player.SkillCooldownRemaining));
        // Reads the flag set above, so this must follow it. The text is emptied while the button
        // is hidden.
        reviveText.SetText(reviveButton.Owner.ActiveSelf
            ? RescueHudText.Mobile(player.ReviveSelectionLabel, player.IsApproachingRevive, player.IsReviving, player.ReviveSelectionProgress)
            : "");
    }
}
