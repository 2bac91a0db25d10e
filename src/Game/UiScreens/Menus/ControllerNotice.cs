namespace Pellwicks.Tovrin.UiScreens;

/// <summary>
/// A controller that is lost in the fight must not cost it: the game stops, and says what to do. One that comes back may still be held
/// down, so a paused game waits until its buttons are released.
/// </summary>
public sealed class ControllerNotice : ScreenPanel
{
    private const float ReconnectNoticeSeconds = 2.6f;
    private const float KeyboardNoticeSeconds = 2.2f;
    private const double FirstReportSeconds = 0.25; // until a new controller has told what is held
    private const float StickAtRest = 0.25f;
    private const float CornerButtonsWidth = 182f; // kept free beside the notice
    private const float NarrowestCornerNotice = 260f;
    private const float WidestNotice = 620f;

    private readonly UiLabel controllerConnectionTitleText;
    private readonly UiLabel controllerConnectionBodyText;
    private readonly UiImage controllerConnectionAccent;
    private double controllerConnectionVisibleUntil; // on the unscaled clock
    private bool controllerFallbackAcknowledged; // the player goes on with the keyboard
    private bool controllerNoticeConnected;
    private bool isPauseDue; // the controller was lost, and the fight has not stopped for it yet
    private Gamepad? reconnectResumeDevice;
    private double reconnectReportedAt;

    public ControllerNotice(TovrinRuntimeUi ui) : base(ui)
    {
        var panel = Root = CreatePanel("Controller Connection Notice", SafeRoot, new(0.025f, 0.04f, 0.1f, 0.97f));
        panel.Place(TopCenter, new(0f, -26f), new(620f, 94f));
        var accent = CreatePanel("Connection Accent", panel, Color.White);
        (accent.AnchorMin, accent.AnchorMax, accent.Pivot) = (BottomLeft, TopLeft, new(0f, 0.5f));
        accent.SetOffsets(new(5f, 9f), new(12f, -9f));
        controllerConnectionAccent = accent.Get<UiImage>()!;
        controllerConnectionTitleText = CreateText("Connection Title", panel, 21, TextAlignment.MiddleCenter, Color.White);
        controllerConnectionBodyText = CreateText("Connection Detail", panel, 14, TextAlignment.MiddleCenter, new(0.72f, 0.82f, 0.96f));
        panel.Owner.ActiveSelf = false;
        WorldUi.RegisterConnectionNoticeHud(panel, LateRefresh);
    }

    /// <summary>A controller came back, and its buttons have to be let go before they count again.</summary>
    public bool ReconnectResumeNeedsNeutral { get; private set; }

    private bool IsStandingStill => Game.IsPaused || Ui.Settings.IsOpen;

    public void HandleGamepadConnectionChanged(bool connected, InputPromptScheme scheme, string displayName)
    {
        if (App.IsMobile)
            return;
        TovrinInputRouter.CancelRebind();
        PcGamepadSupport.SuppressCombatForCurrentFrame();
        Root.Owner.ActiveSelf = true;
        controllerFallbackAcknowledged = false;
        controllerNoticeConnected = connected;
        OpenReconnectGate();
        if (connected)
            PresentReconnect(scheme);
        else
            PresentDisconnect();
        RefreshControllerConnectionBody();
    }

    /// <summary>Lets the returned controller act again once nothing on it is held.</summary>
    public void UpdateReconnectResumeGate()
    {
        if (!ReconnectResumeNeedsNeutral)
            return;
        PcGamepadSupport.RefreshGamepadActivity();
        if (PcGamepadSupport.ActiveGamepad is { } active && active != reconnectResumeDevice)
        {
            reconnectResumeDevice = active;
            controllerConnectionTitleText.Text = ReconnectTitle(PcGamepadSupport.ActiveScheme);
        }

        var isWaiting = IsStandingStill && reconnectResumeDevice is { IsAdded: true };
        if (isWaiting && (Clock.UnscaledTime < reconnectReportedAt || IsHeldDown(reconnectResumeDevice!)))
            return;
        OpenReconnectGate();
        ShowConnectionNoticeFor(ReconnectNoticeSeconds);
        if (isWaiting)
            PcGamepadSupport.SuppressCombatForCurrentFrame();
    }

    public void OpenReconnectGate()
    {
        if (ReconnectResumeNeedsNeutral)
            App.Ui.IsNavigable = true;
        (ReconnectResumeNeedsNeutral, reconnectResumeDevice) = (false, null);
    }

    public override void Watch()
    {
        UpdateReconnectResumeGate();
        PauseWhenDue();
        if (!Root.Owner.ActiveSelf)
            return;
        var isClicked = App.Input.Mouse.LeftButton.WasPressed || App.Input.Mouse.RightButton.WasPressed;
        if (PcGamepadSupport.IsGamepadReconnectPending && !controllerFallbackAcknowledged
            && (isClicked || App.Input.Keyboard.AnyKeyWasPressed))
        {
            controllerFallbackAcknowledged = true;
            controllerConnectionTitleText.Text = "키보드 조작 사용 중";
            ShowConnectionNoticeFor(KeyboardNoticeSeconds);
        }

        RefreshControllerConnectionBody();
        if (isClicked || Clock.UnscaledTime >= controllerConnectionVisibleUntil) // a click may be meant for what lies beneath
            Root.Owner.ActiveSelf = false;
    }

    /// <summary>Beside the corner buttons or the settings, below the hero's panel in the fight, and always large enough to read.</summary>
    public override void LateRefresh()
    {
        if (!IsShown(Root))
            return;
        controllerConnectionAccent.Color = AccessibilitySettings.SemanticColor(SemanticColorPurpose.Safe);

        var scale = WorldUi.EncounterCanvasScale;
        controllerConnectionTitleText.FontSize = (int)MathF.Max(21f, MathF.Ceiling(18f / scale));
        controllerConnectionBodyText.FontSize = (int)MathF.Max(14f, MathF.Ceiling(14f / scale));

        var safe = SafeRoot.LocalRect;
        var status = IsShown(Ui.Status.Root) ? Ui.Status.Root.RectIn(SafeRoot) : (Rect?)null;
        var isInFight = status != null && !IsStandingStill;
        var languages = Ui.Languages.Button.Rect;
        var room = Ui.Settings.IsOpen ? RoomBesideSettings()
            : status != null ? safe.Max.X - CornerButtonsWidth - status.Value.Max.X - 24f
            : IsShown(languages) ? RoomLeftOf(languages)
            : 0f;
        var hasRoom = !isInFight && room >= NarrowestCornerNotice;
        var size = SizeConnectionNotice(Math.Clamp(safe.Width - 44f, 1f, hasRoom ? MathF.Min(room, WidestNotice) : WidestNotice));
        if (isInFight)
            Root.Place(TopLeft, new(
                Math.Clamp(status!.Value.X - safe.X, 22f, MathF.Max(22f, safe.Width - size.X - 22f)),
                MathF.Max(status.Value.Y - 24f - safe.Max.Y, size.Y + 12f - safe.Height)), size);
        else if (!hasRoom)
            Root.Place(TopCenter, new(0f, -26f), size);
        else if (Ui.Settings.IsOpen)
            Root.Place(TopLeft, new(22f, -26f), size);
        else if (status != null)
            Root.Place(TopRight, new(-CornerButtonsWidth, -26f), size);
        else // as near to the middle as the language button allows
            Root.Place(TopCenter, new(MathF.Min(languages.RectIn(SafeRoot).X - PanelGap - 0.5f * size.X - safe.Center.X, 0f), -26f), size);
    }

    private void PresentDisconnect()
    {
        controllerConnectionTitleText.Text = "컨트롤러 연결 끊김";
        controllerConnectionVisibleUntil = double.PositiveInfinity;
        isPauseDue = true;
        PauseWhenDue();
    }

    /// <summary>During the introduction and between rooms the game cannot stop: it does when the fight begins.</summary>
    private void PauseWhenDue()
    {
        isPauseDue &= !controllerNoticeConnected && !controllerFallbackAcknowledged && Game.IsUnderWay && !Game.IsInSession;
        if (isPauseDue && Game.IsFightOn)
            Game.TogglePause();
        isPauseDue &= !Game.IsPaused;
    }

    private void PresentReconnect(InputPromptScheme scheme)
    {
        controllerConnectionTitleText.Text = ReconnectTitle(scheme);
        ShowConnectionNoticeFor(ReconnectNoticeSeconds);
        if (IsStandingStill && PcGamepadSupport.ActiveGamepad is { } pad)
        {
            (ReconnectResumeNeedsNeutral, reconnectResumeDevice) = (true, pad);
            reconnectReportedAt = Clock.UnscaledTime + FirstReportSeconds;
            controllerConnectionVisibleUntil = double.PositiveInfinity;
            App.Ui.IsNavigable = !Ui.Settings.IsOpen;
        }

        Ui.Settings.Bindings.Refresh();
    }

    private static string ReconnectTitle(InputPromptScheme scheme) => scheme switch
    {
        InputPromptScheme.PlayStation => "플레이스테이션 컨트롤러 재연결",
        InputPromptScheme.SteamDeck => "스팀 덱 조작 복구",
        _ => "컨트롤러 재연결",
    };

    private void ShowConnectionNoticeFor(float seconds) => controllerConnectionVisibleUntil = Clock.UnscaledTime + seconds;

    /// <summary>In the settings every button and stick could move something. Elsewhere only two buttons lead on.</summary>
    private bool IsHeldDown(Gamepad pad)
    {
        if (pad.South.IsHeld || pad.Start.IsHeld)
            return true;
        if (!Ui.Settings.IsOpen)
            return false;
        if (pad.LeftStick.Value.Length() > StickAtRest || pad.RightStick.Value.Length() > StickAtRest)
            return true;
        foreach (var button in pad.Buttons)
            if (button.IsHeld)
                return true;
        return false;
    }

    private void RefreshControllerConnectionBody()
        => controllerConnectionBodyText.Text = controllerFallbackAcknowledged ? KeyboardFallbackBody()
            : controllerNoticeConnected ? ReconnectBody()
            : DisconnectBody();

    private string KeyboardFallbackBody()
        => Ui.Settings.IsOpen ? "키보드로 설정을 변경할 수 있습니다 · 컨트롤러는 다시 연결해 주세요"
            : Game.IsPaused ? "일시정지 중입니다 · Enter로 계속하거나 컨트롤러를 다시 연결해 주세요"
            : "키보드로 계속하세요 · 컨트롤러는 언제든 다시 연결할 수 있습니다";

    private string ReconnectBody()
        => ReconnectResumeNeedsNeutral
            ? Ui.Settings.IsOpen ? "버튼을 놓고 스틱을 중앙으로 돌려주세요" : "A/×와 메뉴 버튼을 놓은 뒤 다시 눌러 계속하세요"
            : Ui.Settings.IsOpen ? "조작 복구 완료 · 설정을 변경할 수 있습니다"
            : Game.IsPaused ? "조작 복구 완료 · A/× 또는 Enter를 눌러 계속하세요"
            : "조작 복구 완료 · 컨트롤러 설정이 적용되었습니다";

    private string DisconnectBody()
        => Ui.Settings.IsOpen ? "연결이 끊겼습니다 · 키보드로 설정을 변경할 수 있습니다"
            : Game.IsPaused ? "일시정지 중입니다 · 키보드로 계속하거나 컨트롤러를 다시 연결해 주세요"
            : Game.IsInSession ? "협동은 계속됩니다 · 키보드로 플레이하거나 다시 연결해 주세요"
            : "컨트롤러를 다시 연결하거나 키보드로 조작해 주세요";

    /// <summary>The width beside the settings, or where those fill a narrow window, above them and beside the language button.</summary>
    private float RoomBesideSettings()
        => RoomLeftOf(Ui.Settings.Panel) is >= NarrowestCornerNotice and var room ? room : RoomLeftOf(Ui.Languages.Button.Rect);

    private float RoomLeftOf(UiRect panel) => panel.RectIn(SafeRoot).X - (SafeRoot.LocalRect.X + 44f);

    /// <summary>Wraps the texts into a width, and returns the size of the notice around them.</summary>
    private Vector2 SizeConnectionNotice(float width)
    {
        var (title, body) = (controllerConnectionTitleText, controllerConnectionBodyText);
        title.Rect.Width = body.Rect.Width = MathF.Max(width - 40f, 1f); // the heights follow from it
        var titleHeight = MathF.Max(MathF.Ceiling(title.PreferredHeight), 30f);
        var bodyHeight = MathF.Max(MathF.Ceiling(body.PreferredHeight), 34f);
        title.Rect.Place(TopCenter, new(0f, -12f), new(title.Rect.Width, titleHeight));
        body.Rect.Place(BottomCenter, new(0f, 12f), new(body.Rect.Width, bodyHeight));
        return new(width, titleHeight + bodyHeight + 30f);
    }
}
