/*
 * Asks whether the game should really end, and ends it after a yes. RequestQuitGame opens the
 * question over the pause menu, UpdateQuitConfirmation arms the yes button and holds the focus
 * while it is open, and CancelQuitGame leads back to the menu. ConfirmQuitGame sets quitRequested,
 * which shuts every way back, and starts the routine that closes the game. The pause code reads
 * QuitConfirmationVisible and quitRequested to hide its menu and block the fight, so both are set
 * before it is refreshed.
 */
namespace Pellwicks.Tovrin.UiScreens;

// The question before the game ends.
public sealed partial class TovrinRuntimeUi
{
    private const float QuitArmSeconds = 0.3f; // a press that is still held from before must not confirm

    private static readonly Vector2 QuitPanelSize = new(580f, 330f);

    private UiRect quitBackdrop = null!;
    private UiRect quitConfirmationPanel = null!;
    private UiLabel quitBodyText = null!;
    private UiButton quitCancelButton = null!;
    private UiButton quitConfirmButton = null!;
    private double quitConfirmReadyAt; // on the unscaled clock
    private bool quitRequested; // and nothing can undo it

    internal bool QuitConfirmationVisible { get; private set; }

    private void BuildQuitConfirmation()
    {
        quitBackdrop = CreatePanel("Quit Confirmation Backdrop", SafeRoot, new(0f, 0f, 0f, 0.78f));
        quitBackdrop.Stretch();
        quitConfirmationPanel = CreateDialog("Quit Confirmation", quitBackdrop, new(0.04f, 0.05f, 0.09f));
        quitConfirmationPanel.Place(Center, Vector2.Zero, QuitPanelSize);
        var title = CreateText("Quit Title", quitConfirmationPanel, 28, TextAlignment.MiddleCenter, Color.White);
        title.Text = "게임을 종료하시겠습니까?";
        title.Rect.Place(TopCenter, new(0f, -25f), new(520f, 45f));
        quitBodyText = CreateText("Quit Detail", quitConfirmationPanel, 19, TextAlignment.MiddleCenter, new(0.83f, 0.87f, 0.95f));
        quitBodyText.Rect.Place(Center, new(0f, 15f), new(520f, 130f));

        // The centres lie 266 apart and each button is 240 wide, which leaves a gap of 26 between
        // them.
        quitCancelButton = Choice("Cancel Quit", "취소", new(0.18f, 0.42f, 0.7f), x: -133f, CancelQuitGame);
        quitConfirmButton = Choice("Confirm Quit", "게임 종료", new(0.58f, 0.2f, 0.24f), x: 133f, ConfirmQuitGame);
        // With only two buttons every direction leads to the other one, so a stick or key cannot
        // carry the selection out of the question.
        SetExplicitNavigation(quitCancelButton, quitConfirmButton, quitConfirmButton, quitConfirmButton, quitConfirmButton);
        SetExplicitNavigation(quitConfirmButton, quitCancelButton, quitCancelButton, quitCancelButton, quitCancelButton);
        UpdateQuitConfirmationCompactScale();

        UiButton Choice(string name, string text, Color color, float x, Action action)
        {
            var button = CreateButton(name, quitConfirmationPanel, color, out var label);
            label.Text = text;
            button.Rect.Place(BottomCenter, new(x, 30f), new(240f, 55f));
            button.Clicked += action;
            AddFocusOutline(button, MenuOutlineColor, width: 3f);
            return button;
        }
    }

    private void UpdateQuitConfirmationCompactScale()
    {
        if (quitConfirmationPanel.Exists())
            quitConfirmationPanel.Scale = new(ReadableScale(QuitPanelSize, SmallPrint, SafeRoot.Size - new Vector2(44f)));
    }

    private void RequestQuitGame()
    {
        // A second request while the question is open would start the wait anew and take the
        // selection back to cancel.
        if (!PauseMenuOpen || quitRequested || QuitConfirmationVisible)
            return;
        QuitConfirmationVisible = true;
        // Counted on the unscaled clock, because the question is asked over a menu that may have
        // stopped the game.
        quitConfirmReadyAt = Clock.UnscaledTime + QuitArmSeconds;
        quitConfirmButton.IsInteractable = false;
        // The relay case is asked first, so its warning about closing the room wins over the
        // general one for a session. Each part ends with its own line break, so an empty one
        // leaves no blank line in the text.
        var online = NetworkSession is { UsesPrivateRelay: true } ? "방장이 종료하면 모든 참가자의 방이 닫힙니다.\n"
            : HasActiveNetworkSession() ? "온라인 연결이 종료됩니다.\n방장 이양은 먼저 원정 나가기를 이용하세요.\n"
            : "";
        var delivery = TesterDiagnostics.AutomaticDeliveryEnabled ? "진단 전송에 최대 8초가 걸릴 수 있습니다.\n" : "";
        quitBodyText.Text = $"저장하지 않은 진행은 사라질 수 있습니다.\n{online}{delivery}ESC / B: 취소";

        // QuitConfirmationVisible is already true here, so this hides the menu and keeps the fight
        // blocked before the question is shown.
        RefreshPausePresentation();
        quitBackdrop.Owner.ActiveSelf = true;
        quitBackdrop.Owner.MoveToLast();
        // Cancel is selected first, so a hasty second press goes back instead of ending the game.
        quitCancelButton.Select();
        PcGamepadSupport.SuppressCombatForCurrentFrame();
    }

    private void UpdateQuitConfirmation(Gamepad? pad)
    {
        quitBackdrop.Owner.MoveToLast();
        // Opened at 10.0, the button can be pressed from 10.3 on.
        quitConfirmButton.IsInteractable = Clock.UnscaledTime >= quitConfirmReadyAt;
        // A selection that is lost or lies outside the question is brought back to cancel.
        if (App.Ui.Selected is not { } selected || !IsInside(selected, quitBackdrop))
            quitCancelButton.Select();
        if (BackPressed(pad))
            CancelQuitGame();
    }

    private void CancelQuitGame()
    {
        if (!QuitConfirmationVisible || quitRequested)
            return;
        // Cleared before the refresh, which would otherwise keep the menu hidden.
        QuitConfirmationVisible = false;
        quitBackdrop.Owner.ActiveSelf = false;
        RefreshPausePresentation();
        // The refresh selects Resume when the menu reappears, so this has to come after it to put
        // the player back on the quit row.
        pauseQuitButton.Select();
        PcGamepadSupport.SuppressCombatForCurrentFrame();
    }

    private void ConfirmQuitGame()
    {
        // The time is checked here too, so the wait holds however this method is reached.
        if (!QuitConfirmationVisible || quitRequested || Clock.UnscaledTime < quitConfirmReadyAt)
            return;
        quitRequested = true;
        quitCancelButton.IsInteractable = quitConfirmButton.IsInteractable = false;
        // Three endings: diagnostics that are sent, diagnostics that are only stored on the
        // device, and none at all.
        quitBodyText.Text = TesterDiagnostics.AutomaticDeliveryEnabled
            ? "종료 중…\n동의하신 진단 정보를 저장합니다.\n자동 전송에 최대 8초가 걸릴 수 있습니다.\n실패한 전송은 다음 동의 실행에서 재시도합니다."
            : TesterDiagnostics.IsAvailable ? "종료 중…\n동의하신 진단 정보를 기기에 저장합니다." : "종료 중…";
        PcGamepadSupport.SetUiCombatBlocked(true);
        PcGamepadSupport.SuppressCombatForCurrentFrame();
        Run(QuitAfterPresentation());
    }

    /// <summary>Lets the last words be seen before the game begins to close.</summary>
    private IEnumerator<Wait> QuitAfterPresentation()
    {
        // The new text is set in this frame, so its end has to pass before the game is told to
        // quit.
        yield return Wait.EndOfFrame;
        yield return Wait.NextFrame;
        App.Quit();
    }
}
