/*
 * Asks the player for consent to diagnostics and passes the answer to TesterDiagnostics. The
 * constructor builds the card once and hides it; Open writes the text for the current state, shows
 * the card and selects No. Button clicks, Escape and the gamepad's East button all end in Choose,
 * which ignores them until a short delay has passed. An accepted choice closes the dialog and
 * gives the selection back. A refused one leaves it open with an explanation, and No then closes
 * it without another attempt to save.
 */
namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>
/// Says what the diagnostics record, and whether they send it, and asks the player. It opens only from the settings, never by itself.
/// </summary>
public sealed class TesterConsentDialog : ScreenPanel
{
    private const float ArmSeconds = 0.5f; // the press that opened it must not answer it
    private const float SmallestFont = 18f;
    private const string YesText = "예 · 동의하고 자동 전송", NoText = "아니오 · 전송 없이 플레이";

    private const string Question = "오류·성능 정보를 개발팀에 자동 전송할까요?";

    private const string Explanation = """
        실행/빌드 번호, 진행 단계·역할·시드, 해상도·FPS·멈춤, 오류 종류·게임 코드 위치를 보냅니다.
        원본 로그·계정·채팅·음성·화면은 보내지 않습니다. 서버 접속 과정에서 IP가 처리될 수 있습니다.
        서버 보관은 최대 약 31일입니다. 실패한 전송은 PC에 보류했다가 다음 동의 실행에서 재시도합니다.

        선택은 이 PC에 저장됩니다. 설정 → 진단 수집·전송에서 변경/철회할 수 있습니다.
        철회는 새 수집·전송을 중단합니다. 이미 접수된 보고서는 삭제되지 않습니다.
        """;

    // Where no server is set.
    private const string LocalQuestion = "오류·성능 정보를 이 PC에 기록할까요?";
    private const string LocalYesText = "예 · 이 PC에 기록", LocalNoText = "아니오 · 기록 없이 플레이";

    private const string LocalExplanation = """
        실행/빌드 번호, 진행 단계·역할·시드, 해상도·FPS·멈춤, 오류 종류·게임 코드 위치를 기록합니다.
        아무것도 전송하지 않습니다. F9 키를 누르면 보고서가 이 PC에 저장됩니다.

        선택은 이 PC에 저장됩니다. 설정 → 진단 수집·전송에서 변경/철회할 수 있습니다.
        """;

    private const string SaveFailure = """
        현재 실행의 수집·전송은 중단했습니다. 다만 선택을 PC에 저장하지 못했습니다.

        다음 실행에는 이전 동의가 적용되어 자동 전송이 다시 시작될 수 있습니다.
        저장 공간과 폴더 쓰기 권한을 확인한 뒤, 설정에서 철회를 다시 저장해 주세요.

        아니오 버튼을 누르면 이번 실행은 수집 없이 계속합니다. 저장 실패를 동의 철회 완료로 처리하지 않습니다.
        """;

    private static readonly Vector2 CardSize = new(1100f, 620f);

    private readonly UiRect card;
    private readonly UiLabel title, body, yesLabel, noLabel;
    private readonly UiButton yes, no;
    private UiSelectable? previousSelection;
    /// <summary>
    /// Unscaled, so that a paused or slowed game does not keep the answers locked.
    /// </summary>
    private double readyAt; // on the unscaled clock
    /// <summary>
    /// Changes what No means: it then closes the dialog without calling SetInGameConsent.
    /// </summary>
    private bool saveFailed;

    public TesterConsentDialog(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreatePanel("Test Diagnostics Consent", SafeRoot, new(0.01f, 0.015f, 0.03f, 0.99f));
        Root.Stretch();
        card = CreateDialog("Consent Card", Root, new(0.04f, 0.065f, 0.12f));
        card.Size = CardSize;

        title = CreateText("Consent Title", card, 32, TextAlignment.MiddleCenter, Color.White);
        (title.HasBestFit, title.MinFontSize, title.MaxFontSize) = (true, 24, 32);
        title.Rect.Place(TopCenter, new(0f, -22f), new(1040f, 64f));
        body = CreateText("Consent Details", card, 24, TextAlignment.UpperLeft, Color.White);
        (body.Font, body.HasBestFit, body.MinFontSize, body.MaxFontSize) = (TovrinUiFonts.Body, true, (int)SmallestFont, 24);
        body.Rect.Place(TopCenter, new(0f, -104f), new(1000f, 364f));

        // The choices are bound here for good. Open changes only the words, so this button passes
        // ConsentMode.Send even under the local question.
        yes = Choice(YesText, x: -250f, ConsentMode.Send, out yesLabel);
        no = Choice(NoText, x: 250f, ConsentMode.Off, out noLabel);
        LinkPair(yes, no);
        Root.Owner.ActiveSelf = false;

        UiButton Choice(string text, float x, ConsentMode choice, out UiLabel label)
        {
            var button = CreateButton(text, card, new(0.13f, 0.24f, 0.34f), out label);
            label.FontSize = 24;
            // Centres at -250 and 250 with a width of 460 put the buttons at -480 to -20 and 20 to
            // 480, which leaves a gap of 40.
            button.Rect.Place(BottomCenter, new(x, 58f), new(460f, 74f));
            button.Clicked += () => Choose(choice);
            Ui.Focus.AddOutline(button, MenuOutlineColor, width: 3f);
            return button;
        }
    }

    public bool IsOpen => IsShown(Root);
    public override bool HoldsFocus => IsOpen;
    public override UiSelectable? DefaultControl => no; // an answer that nobody thought about is no consent

    /// <summary>
    /// Opened at 100.0, the dialog takes answers from 100.5 on.
    /// </summary>
    private bool IsArmed => Clock.UnscaledTime >= readyAt;

    public void Open()
    {
        // A second call would remember the dialog's own button as the previous selection and start
        // the delay again.
        if (IsOpen)
            return;
        // Sending is tested first, because the second text says that sending is off.
        var state = TesterDiagnostics.AutomaticDeliveryEnabled ? "현재: 자동 전송 켜짐. 선택을 바꾸기 전까지 기존 설정이 유지됩니다."
            : TesterDiagnostics.IsAvailable ? "현재: 이 PC에만 기록 중. 자동 전송은 꺼져 있습니다."
            : "현재: 수집·전송 꺼짐. 동의 전에는 시작하지 않으며, 거절해도 플레이할 수 있습니다.";
        (title.Text, yesLabel.Text, noLabel.Text, body.Text) = TesterAutoUpload.Endpoint is { } endpoint
            ? (Question, YesText, NoText, $"{state}\n\n자동 전송: Tarnu의 {endpoint.Authority}{endpoint.AbsolutePath}\n{Explanation}")
            : (LocalQuestion, LocalYesText, LocalNoText, $"{state}\n\n{LocalExplanation}");
        // Otherwise No would close a newly opened dialog without saving, because of a failure the
        // last time.
        saveFailed = false;

        // Must be read before No is selected below, or closing would give the selection back to
        // the dialog itself.
        previousSelection = App.Ui.Selected;
        readyAt = Clock.UnscaledTime + ArmSeconds;
        Root.Owner.ActiveSelf = true;
        LeadUp(yes, Ui.Languages.Button);
        LeadUp(no, Ui.Languages.Button);
        no.Select();
    }

    /// <summary>Whoever cannot read the question may change its language.</summary>
    public override bool Accepts(UiSelectable? selected) => selected == Ui.Languages.Button || base.Accepts(selected);

    public override void Layout() => Fit(card, SmallestFont, SideMargin, SideMargin);

    public override bool TakeInput(Gamepad? pad)
    {
        if (!IsOpen)
            return false;
        // Set again on each call, so the buttons unlock by themselves once the delay is over.
        yes.IsInteractable = no.IsInteractable = IsArmed;
        if (App.Input.Keyboard[Key.Escape].WasPressed || pad is { East.WasPressed: true })
            Choose(ConsentMode.Off);
        // True for as long as the dialog was open when called, whether or not a key was pressed,
        // and also when Choose has just closed it.
        return true;
    }

    private void Choose(ConsentMode choice)
    {
        // Escape and East come here without passing through a button, so locking the buttons alone
        // would not hold them back.
        if (!IsOpen || !IsArmed)
            return;
        // The order matters: after a failed save, No is accepted before SetInGameConsent is
        // reached, so the player can leave although the disk refuses. Yes still tries to save
        // again.
        if ((saveFailed && choice == ConsentMode.Off) || TesterDiagnostics.SetInGameConsent(choice))
        {
            Root.Owner.ActiveSelf = false;
            // The press that gave the answer must not also act in the game once the dialog is
            // gone.
            Game.Player.ClearTransientInput();
            PcGamepadSupport.SuppressCombatForCurrentFrame();
            App.Ui.Selected = previousSelection;
            return;
        }

        (body.Text, noLabel.Text, saveFailed) = (SaveFailure, "아니오 · 이번 실행만 전송 없이", true);
        // The dialog stays open. The failed answer may have been Yes, so the selection is moved
        // back to No, which now closes it.
        no.Select();
    }
}
