/*
 * Turns the input of a gamepad into commands for the showcase: turning and zooming, another role
 * or look, the lineup and the preview moves. TakeInput first clears the remembered trigger and
 * selection state if the showcase is closed, no pad is there or another pad took over, then lets
 * ReadShowcaseCommands act and KeepSelection hold the selected control. The Apply methods do the
 * work and count themselves; the sum of their counters tells whether anything acted, so a new
 * command must count too. The probe drives the same methods and checks selections and counters
 * afterwards.
 */
namespace Pellwicks.Tovrin.UiScreens;

/// <summary>A gamepad turns, dresses and tries out the hero of the showcase directly, whichever control has the selection.</summary>
public sealed class ShowcaseGamepad : ScreenPanel
{
    private const float TriggerPoint = 0.55f;
    private const float StickDegreesPerSecond = 90f;
    private const float StickZoomPerSecond = 0.65f;

    private UiSelectable? showcaseSelection;
    private int showcaseTriggerDeviceId = -1;
    private bool showcaseLeftTriggerHeld;
    private bool showcaseRightTriggerHeld;

    public enum ShowcasePreviewAction { Idle, Attack, Dash, Skill }

    public ShowcaseGamepad(TovrinRuntimeUi ui) : base(ui) { }

    public int ShowcaseGamepadRoleCommands { get; private set; }
    public int ShowcaseGamepadCosmeticCommands { get; private set; }
    public int ShowcaseGamepadActionCommands { get; private set; }
    public int ShowcaseGamepadViewCommands { get; private set; }
    public int ShowcaseGamepadLineupCommands { get; private set; }
    public int ShowcasePromptSchemesValidated { get; private set; }

    private int CommandCount => ShowcaseGamepadRoleCommands + ShowcaseGamepadCosmeticCommands + ShowcaseGamepadActionCommands
        + ShowcaseGamepadViewCommands + ShowcaseGamepadLineupCommands;

    public static string ShowcaseControlHint(InputPromptScheme scheme) => scheme switch
    {
        InputPromptScheme.Xbox => "오른쪽 스틱: 회전·확대 · LB/RB: 캐릭터\n방향키 ←/→: 외형 · VIEW: 함께 보기\nY 대기 · X 공격 · LT 대시 · RT 스킬",
        InputPromptScheme.PlayStation => "오른쪽 스틱: 회전·확대 · L1/R1: 캐릭터\n방향키 ←/→: 외형 · SHARE: 함께 보기\n△ 대기 · □ 공격 · L2 대시 · R2 스킬",
        InputPromptScheme.SteamDeck => "오른쪽 스틱: 회전·확대 · L1/R1: 캐릭터\n방향키 ←/→: 외형 · VIEW: 함께 보기\nY 대기 · X 공격 · L2 대시 · R2 스킬",
        _ => "드래그: 회전 · 휠 / 두 손가락: 확대·축소\n외형·동작은 오른쪽 메뉴에서 선택하세요",
    };

    /// <summary>Plays through all commands and back. True when everything answered and stands as before.</summary>
    public bool ProbeShowcaseGamepadControls()
    {
        // Taken before the first command. Each step on is followed by a step back and the lineup
        // is switched twice, so role and look should end where they began.
        var (role, cosmetic, before) = (Ui.Showcase.ShowcaseRole, Ui.Showcase.ShowcaseCosmetic, Counts());
        ApplyShowcaseGamepadRole(1);
        ApplyShowcaseGamepadRole(-1);
        ApplyShowcaseGamepadCosmetic(1);
        ApplyShowcaseGamepadCosmetic(-1);
        ApplyShowcaseGamepadLineup();
        ApplyShowcaseGamepadLineup();
        foreach (var action in Enum.GetValues<ShowcasePreviewAction>())
            ApplyShowcaseGamepadAction(action);
        // Counts as one view command though both axes move: 0.7 × 90 × 0.2 = 12.6 degrees of turn
        // and -0.6 × 0.65 × 0.2 = -0.078 of zoom.
        ApplyShowcaseGamepadView(new(0.7f, -0.6f), 0.2f);
        ShowcasePromptSchemesValidated = Enum.GetValues<InputPromptScheme>().Count(HintIsWhole);
        Ui.Showcase.RefreshShowcaseControlHint();

        // The numbers repeat the calls above: two each for role, look and lineup, one per preview
        // action, one view. A changed sequence, a fifth prompt scheme or another action needs them
        // changed as well.
        return (Ui.Showcase.ShowcaseRole, Ui.Showcase.ShowcaseCosmetic) == (role, cosmetic)
            && (HeroPreviewStage.ShowcaseRole, HeroPreviewStage.ShowcaseCosmetic) == (role, cosmetic)
            && !HeroPreviewStage.ShowcaseLineupVisible && ShowcasePromptSchemesValidated == 4
            && Counts() == (before.Roles + 2, before.Cosmetics + 2, before.Lineups + 2, before.Actions + 4, before.Views + 1);

        (int Roles, int Cosmetics, int Lineups, int Actions, int Views) Counts() => (ShowcaseGamepadRoleCommands,
            ShowcaseGamepadCosmeticCommands, ShowcaseGamepadLineupCommands, ShowcaseGamepadActionCommands, ShowcaseGamepadViewCommands);

        static bool HintIsWhole(InputPromptScheme scheme)
        {
            var hint = ShowcaseControlHint(scheme);
            return scheme == InputPromptScheme.KeyboardMouse
                ? hint.Contains("드래그") && hint.Contains("확대")
                : hint.Contains("캐릭터") && hint.Contains("외형") && hint.Contains("함께 보기") && hint.Contains("스킬");
        }
    }

    public void ResetShowcaseTriggerOwner()
        => (showcaseTriggerDeviceId, showcaseLeftTriggerHeld, showcaseRightTriggerHeld, showcaseSelection) = (-1, false, false, null);

    /// <summary>Its commands leave the input to the screens.</summary>
    public override bool TakeInput(Gamepad? pad)
    {
        if (!Game.ChoosingHero || !Ui.Showcase.IsOpen)
        {
            ResetShowcaseTriggerOwner();
            return false;
        }

        // Before the test for a pad, so the hint is kept up to date without one too.
        Ui.Showcase.RefreshShowcaseControlHint();
        if (pad == null)
        {
            ResetShowcaseTriggerOwner();
            return false;
        }

        if (pad.Id != showcaseTriggerDeviceId)
        {
            ResetShowcaseTriggerOwner();
            showcaseTriggerDeviceId = pad.Id;
        }

        // The suppression, not the return value, tells the rest of the frame that the press is
        // used up.
        if (ReadShowcaseCommands(pad))
            PcGamepadSupport.SuppressCombatForCurrentFrame();
        KeepSelection(pad);
        return false;
    }

    /// <summary>True when any command acted.</summary>
    private bool ReadShowcaseCommands(Gamepad pad)
    {
        var before = CommandCount;
        // Unscaled time keeps the turning at one speed when the game's time is slowed or stopped.
        // A full stick turns 90 degrees a second, or 1.5 in a frame of 1/60 s.
        ApplyShowcaseGamepadView(PcGamepadSupport.FilterStick(pad.RightStick.Value), Clock.UnscaledDelta);
        if (pad.LeftShoulder.WasPressed)
            ApplyShowcaseGamepadRole(-1);
        if (pad.RightShoulder.WasPressed)
            ApplyShowcaseGamepadRole(1);
        if (pad.Dpad.Left.WasPressed)
            ApplyShowcaseGamepadCosmetic(-1);
        if (pad.Dpad.Right.WasPressed)
            ApplyShowcaseGamepadCosmetic(1);
        if (pad.Select.WasPressed)
            ApplyShowcaseGamepadLineup();
        if (pad.North.WasPressed)
            ApplyShowcaseGamepadAction(ShowcasePreviewAction.Idle);
        if (pad.West.WasPressed)
            ApplyShowcaseGamepadAction(ShowcasePreviewAction.Attack);

        // Triggers report a position, so a pull is found by comparing with the last read. Values
        // of 0.3, 0.6, 0.8, 0.4 and 0.6 fire at the second and the fifth.
        var (left, right) = (pad.LeftTrigger.Value >= TriggerPoint, pad.RightTrigger.Value >= TriggerPoint);
        if (left && !showcaseLeftTriggerHeld)
            ApplyShowcaseGamepadAction(ShowcasePreviewAction.Dash);
        if (right && !showcaseRightTriggerHeld)
            ApplyShowcaseGamepadAction(ShowcasePreviewAction.Skill);
        (showcaseLeftTriggerHeld, showcaseRightTriggerHeld) = (left, right);
        return CommandCount != before;
    }

    private void ApplyShowcaseGamepadView(Vector2 rightStick, float dt)
    {
        // Leaves before the counter goes up, so a stick at rest (length 0.01 or less) neither
        // counts as a command nor suppresses anything.
        if (rightStick.LengthSquared() <= 0.0001f)
            return;
        if (MathF.Abs(rightStick.X) > 0.001f)
            HeroPreviewStage.RotateShowcase(rightStick.X * StickDegreesPerSecond * dt);
        if (MathF.Abs(rightStick.Y) > 0.001f)
            HeroPreviewStage.ZoomShowcase(rightStick.Y * StickZoomPerSecond * dt);
        ShowcaseGamepadViewCommands++;
    }

    private void ApplyShowcaseGamepadRole(int direction)
    {
        // Adding the count keeps the sum from going negative, where % would give a negative
        // number. Of three roles, one back from 0 is (0 - 1 + 3) % 3 = 2.
        var role = (HeroRoleId)Next((int)Ui.Showcase.ShowcaseRole, direction, HeroRoleCatalog.All.Count);
        if (HeroPreviewStage.ShowcaseLineupVisible)
            Ui.Showcase.SelectLineupRole(role);
        else
            Ui.Showcase.SelectShowcaseRole(role);
        ShowcaseGamepadRoleCommands++;
    }

    private void ApplyShowcaseGamepadCosmetic(int direction)
    {
        var cosmetic = (PellwickCosmeticId)Next((int)Ui.Showcase.ShowcaseCosmetic, direction, PellwickCosmeticCatalog.All.Count);
        Ui.Showcase.SelectShowcaseCosmetic(cosmetic);
        ShowcaseGamepadCosmeticCommands++;
    }

    private void ApplyShowcaseGamepadLineup()
    {
        Ui.Showcase.ToggleShowcaseLineup();
        ShowcaseGamepadLineupCommands++;
    }

    private void ApplyShowcaseGamepadAction(ShowcasePreviewAction action)
    {
        switch (action)
        {
            case ShowcasePreviewAction.Idle:
                HeroPreviewStage.PlayShowcaseIdle();
                break;
            case ShowcasePreviewAction.Attack:
                HeroPreviewStage.PlayShowcaseAttack();
                break;
            case ShowcasePreviewAction.Dash:
                HeroPreviewStage.PlayShowcaseDash();
                break;
            // Stands for Skill; a new action would land here too until it gets a case of its own.
            default:
                HeroPreviewStage.PlayShowcaseSkill();
                break;
        }

        ShowcaseGamepadActionCommands++;
    }

    /// <summary>Left and right on the directional pad choose looks here, so the selection stays where it was. The stick still leads it.</summary>
    private void KeepSelection(Gamepad pad)
    {
        // The held state, not the press, is asked, so the remembered control is selected again for
        // as long as the direction is down. One that is no longer usable is replaced by the
        // current selection.
        if ((pad.Dpad.Left.IsHeld || pad.Dpad.Right.IsHeld) && IsUsable(showcaseSelection))
            showcaseSelection.Select();
        else
            showcaseSelection = App.Ui.Selected;
    }

    /// <summary>The next number in a ring.</summary>
    private static int Next(int from, int way, int count) => (from + way + count) % count;
}
