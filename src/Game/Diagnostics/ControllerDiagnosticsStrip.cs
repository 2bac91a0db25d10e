/*
 * Counts the stages of a controller press and writes them into a strip at the bottom of the
 * screen. LateRefresh runs the cycle: it toggles the strip on F8, lets Count compare this frame's
 * input with the last, and rebuilds the text only while the strip is shown. Clicks come from
 * outside through RecordClick. When one total rises and the next does not, the press was lost
 * between those two stages. Where the constructor returns early, no text exists and LateRefresh
 * does nothing.
 */
namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>
/// In a development build, F8 shows how far a press gets: from the device over its action and the selection to a click.
/// </summary>
public sealed class ControllerDiagnosticsStrip : ScreenPanel
{
    /// <summary>
    /// Compared with the length of the stick's or the pad's vector, so a diagonal push counts like
    /// a straight one.
    /// </summary>
    private const float Deflection = 0.2f;
    private const int LongestBuildLabel = 80;

    private readonly UiLabel? text; // none in other builds
    private readonly string build = "";
    /// <summary>
    /// The selection at the last Count. It may have been destroyed since, hence the Exists check
    /// before its name is read.
    /// </summary>
    private UiSelectable? lastSelection;
    private string lastClick = "NONE";
    private bool isStickHeld;
    private int moves, menus, actions, selections, rawSubmits, submits, clicks;

    public ControllerDiagnosticsStrip(TovrinRuntimeUi ui) : base(ui)
    {
        if (!App.Options.IsDevelopment || App.IsMobile)
            return;
        // Read once, since the text is rebuilt in each frame that shows it.
        build = ReadBuildLabel();
        Root = CreatePanel("Controller Diagnostic Strip", SafeRoot, new(0.015f, 0.022f, 0.04f, 0.96f));
        Root.Get<UiImage>()!.CatchesPointer = false;
        text = CreateText("Controller State", Root, 14, TextAlignment.MiddleLeft, Color.White);
        text.Rect.Stretch(8f);
        Root.Owner.ActiveSelf = false;
    }

    public bool IsShown => MenuNavigation.IsShown(Root);

    /// <summary>
    /// The first match wins, so the order matters: settings opened over a pause menu read as
    /// SETTINGS, and the route, blessing and result screens are told apart only while something
    /// holds the focus.
    /// </summary>
    private string ScreenName
        => Ui.Settings.IsOpen ? "SETTINGS"
            : Ui.Pause.IsOpen ? "MENU"
            : Game.ChoosingHero ? "HERO"
            : Ui.Focus.Holder == null ? "PLAY"
            : Game.ChoosingRoute ? "ROUTE"
            : Game.Phase == RunPhase.BlessingChoice ? "BLESSING"
            : "RESULT";

    public void RecordClick(string controlName) => (lastClick, clicks) = (controlName, clicks + 1);

    public override void LateRefresh()
    {
        if (text == null)
            return;
        if (App.Input.Keyboard[Key.F8].WasPressed)
            Root.Owner.ActiveSelf = !IsShown;
        var pad = App.Input.CurrentGamepad;
        // Runs while the strip is hidden too, so that presses made before F8 are in the totals and
        // a held stick is not taken for a new move.
        Count(pad);
        if (!IsShown)
            return;

        var isBesideRoom = MenuNavigation.IsShown(Ui.InternetRoom.Root);
        // Beside the internet room 576 units stay free. A safe width of 1280 gives 704 there and
        // 1236 otherwise; 1920 gives 1876 otherwise, which is cut to 1240.
        var width = Math.Clamp(SafeRoot.Width - (isBesideRoom ? 576f : 44f), 300f, 1240f);
        Root.Place(isBesideRoom ? BottomLeft : BottomCenter, new(isBesideRoom ? 22f : 0f, 8f), new(width, 100f));

        var (stick, move) = (pad?.LeftStick.Value ?? default, App.Input.Navigation.Move.Direction);
        var selected = !lastSelection.Exists() ? "NONE" : lastSelection.Name + (lastSelection.Owner.IsActive ? "" : " (HIDDEN)");
        text.Text = $"COOP-UI5 | {build} | {ScreenName} | 창 포커스 {App.HasFocus}\n"
            + $"패드 {App.Input.Gamepads.Length} / 조이스틱 {App.Input.JoystickCount} | {pad?.Layout.ToString() ?? "NONE"} | "
            + $"L {stick.X:0.00},{stick.Y:0.00} | UI {move.X:0.00},{move.Y:0.00}\n"
            + $"입력 이동 {moves} / ≡ {menus} / 메뉴액션 {actions} | 선택 {selections}: {selected}\n"
            + $"A {rawSubmits} / UI확인 {submits} / 실행 {clicks}:{lastClick} | NAV {App.Ui.IsNavigable} / 편집 {App.Ui.Edited.Exists()} / "
            + $"재연결대기 {Ui.ControllerNotice.ReconnectResumeNeedsNeutral}";
    }

    private void Count(Gamepad? pad)
    {
        var isDeflected = pad != null && (pad.LeftStick.Value.Length() > Deflection || pad.Dpad.Value.Length() > Deflection);
        // Counts the push, not the frames it is held. Going from stick to pad without a neutral
        // frame between them stays one move.
        moves += isDeflected && !isStickHeld ? 1 : 0;
        menus += pad is { Start.WasPressed: true } ? 1 : 0;
        rawSubmits += pad is { South.WasPressed: true } ? 1 : 0;
        submits += App.Input.Navigation.Submit.WasPressed ? 1 : 0;
        actions += TovrinInputRouter.PausePressed() ? 1 : 0;
        // Losing the selection counts as a change as well.
        selections += App.Ui.Selected != lastSelection ? 1 : 0;
        (isStickHeld, lastSelection) = (isDeflected, App.Ui.Selected);
    }

    /// <summary>Whoever hands a build to testers may name it in a file beside the assets.</summary>
    private string ReadBuildLabel()
    {
        // A file that is missing or cannot be read gives an empty label, as does one with other
        // characters or too much text.
        var label = ReportFolder.Try(() => File.ReadAllText(Path.Combine(App.Options.AssetFolder, "..", "tester-build-id.txt")))?.Trim() ?? "";
        return label.Length <= LongestBuildLabel && label.All(c => char.IsLetterOrDigit(c) || c == '-') ? label : "";
    }
}
