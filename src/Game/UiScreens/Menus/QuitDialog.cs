/*
 * Asks the player to confirm quitting, on a panel that can open only while the pause menu is open.
 * RequestQuitGame fills in the warnings and shows it with the confirm button off, and TakeInput
 * turns that button on once the arming time has passed. Cancelling hands the selection back to the
 * pause menu. Confirming sets IsQuitting, which is never cleared, and starts a coroutine that ends
 * the game. IsOpen and IsQuitting together guard each entry point, so repeated presses do nothing.
 */
namespace Pellwicks.Tovrin.UiScreens;

/// <summary>The question before the game ends.</summary>
public sealed class QuitDialog : ScreenPanel
{
    private const float QuitArmSeconds = 0.3f; // a press that is still held from before must not confirm

    private static readonly Vector2 QuitPanelSize = new(580f, 330f);

    private readonly UiRect quitConfirmationPanel;
    private readonly UiLabel quitBodyText;
    private readonly UiButton quitCancelButton;
    private readonly UiButton quitConfirmButton;
    /// <summary>
    /// Set on each opening. Opened at 10.0, the dialog refuses a confirmation until 10.3, whatever
    /// the time scale of the game.
    /// </summary>
    private double quitConfirmReadyAt; // on the unscaled clock

    public QuitDialog(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreatePanel("Quit Confirmation Backdrop", SafeRoot, new(0f, 0f, 0f, 0.78f));
        Root.Stretch();
        quitConfirmationPanel = CreateDialog("Quit Confirmation", Root, new(0.04f, 0.05f, 0.09f));
        quitConfirmationPanel.Size = QuitPanelSize;
        var title = CreateText("Quit Title", quitConfirmationPanel, 28, TextAlignment.MiddleCenter, Color.White);
        title.Text = "게임을 종료하시겠습니까?";
        title.Rect.Place(TopCenter, new(0f, -25f), new(520f, 45f));
        quitBodyText = CreateText("Quit Detail", quitConfirmationPanel, 19, TextAlignment.MiddleCenter, new(0.83f, 0.87f, 0.95f));
        quitBodyText.Rect.Place(Center, new(0f, 15f), new(520f, 130f));

        quitCancelButton = Choice("Cancel Quit", "취소", new(0.18f, 0.42f, 0.7f), x: -133f, CancelQuitGame);
        quitConfirmButton = Choice("Confirm Quit", "게임 종료", new(0.58f, 0.2f, 0.24f), x: 133f, ConfirmQuitGame);
        LinkPair(quitCancelButton, quitConfirmButton);
        Root.Owner.ActiveSelf = false;

        UiButton Choice(string name, string text, Color color, float x, Action action)
        {
            var button = CreateButton(name, quitConfirmationPanel, color, out var label);
            label.Text = text;
            button.Rect.Place(BottomCenter, new(x, 30f), new(240f, 55f));
            button.Clicked += action;
            Ui.Focus.AddOutline(button, MenuOutlineColor, width: 3f);
            return button;
        }
    }

    /// <summary>The player has confirmed, and nothing can undo it.</summary>
    public bool IsQuitting { get; private set; }

    public bool IsOpen { get; private set; }
    public override bool HoldsFocus => IsOpen;
    public override UiSelectable? DefaultControl => quitCancelButton;

    public void RequestQuitGame()
    {
        // A second request while the dialog is open would start the arming time afresh, so it is
        // dropped here.
        if (!Ui.Pause.IsOpen || IsQuitting || IsOpen)
            return;
        IsOpen = true;
        quitConfirmReadyAt = Clock.UnscaledTime + QuitArmSeconds;
        quitConfirmButton.IsInteractable = false;
        // The relay is tested first, because such a session can also count as being in a session.
        // Each warning ends with its own line break, so one left out leaves no blank line.
        var online = NetworkSession is { UsesPrivateRelay: true } ? "방장이 종료하면 모든 참가자의 방이 닫힙니다.\n"
            : Game.IsInSession ? "온라인 연결이 종료됩니다.\n방장 이양은 먼저 원정 나가기를 이용하세요.\n"
            : "";
        var delivery = TesterDiagnostics.AutomaticDeliveryEnabled ? "진단 전송에 최대 8초가 걸릴 수 있습니다.\n" : "";
        quitBodyText.Text = $"저장하지 않은 진행은 사라질 수 있습니다.\n{online}{delivery}ESC / B: 취소";

        Ui.Pause.Refresh();
        Root.Owner.ActiveSelf = true;
        quitCancelButton.Select();
        PcGamepadSupport.SuppressCombatForCurrentFrame();
    }

    public void CancelQuitGame()
    {
        if (!IsOpen || IsQuitting)
            return;
        IsOpen = false;
        Root.Owner.ActiveSelf = false;
        Ui.Pause.Refresh();
        Ui.Pause.SelectQuit();
        PcGamepadSupport.SuppressCombatForCurrentFrame();
    }

    public override void Layout() => Fit(quitConfirmationPanel, SmallPrint, SideMargin, SideMargin);

    public override bool TakeInput(Gamepad? pad)
    {
        // Closed, this returns false and leaves the input to others. Once quitting it returns
        // true, so input stays taken until the game ends.
        if (!IsOpen || IsQuitting)
            return IsQuitting;
        quitConfirmButton.IsInteractable = Clock.UnscaledTime >= quitConfirmReadyAt;
        if (BackPressed(pad))
            CancelQuitGame();
        // Also true when the back press has just closed the dialog, so the same press is not
        // offered further.
        return true;
    }

    private void ConfirmQuitGame()
    {
        // The clock is checked again because the button's state is only as fresh as the last
        // TakeInput.
        if (!IsOpen || IsQuitting || Clock.UnscaledTime < quitConfirmReadyAt)
            return;
        IsQuitting = true;
        quitCancelButton.IsInteractable = quitConfirmButton.IsInteractable = false;
        quitBodyText.Text = TesterDiagnostics.AutomaticDeliveryEnabled
            ? "종료 중…\n동의하신 진단 정보를 저장합니다.\n자동 전송에 최대 8초가 걸릴 수 있습니다.\n실패한 전송은 다음 동의 실행에서 재시도합니다."
            : TesterDiagnostics.IsAvailable ? "종료 중…\n동의하신 진단 정보를 기기에 저장합니다." : "종료 중…";
        PcGamepadSupport.SetUiCombatBlocked(true);
        PcGamepadSupport.SuppressCombatForCurrentFrame();
        Ui.Run(QuitAfterPresentation());
    }

    /// <summary>Lets the last words be seen before the game begins to close.</summary>
    private IEnumerator<Wait> QuitAfterPresentation()
    {
        // The frame with the closing text is completed first, then one more begins before the
        // quit. Quitting straight from the click would come before that text was drawn.
        yield return Wait.EndOfFrame;
        yield return Wait.NextFrame;
        App.Quit();
    }
}
