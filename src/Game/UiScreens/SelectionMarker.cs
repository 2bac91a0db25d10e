namespace Pellwicks.Tovrin.UiScreens;

/// <summary>The frame around the selected control, and the line that says what it does and which button does it.</summary>
public sealed class SelectionMarker : ScreenPanel
{
    /// <summary>What the line takes of the lower edge.</summary>
    public const float RoomTaken = 70f;

    private const float MarkerPadding = 6f;
    private const float MarkerThickness = 4f;
    private const float PromptHeight = 46f;
    private const float WidestPrompt = 1100f;
    private const float NarrowestPrompt = 300f;

    private static readonly Color MarkerColor = new(0.65f, 1f, 0.35f);

    private readonly UiGroup frame, line;
    private (string Label, bool IsTextEntry, InputPromptScheme Scheme) shownPrompt;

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
        PromptRow.Get<UiImage>()!.CatchesPointer = false;
        line = PromptRow.Add<UiGroup>();
        Prompt = CreateText("Selected Action", PromptRow, 22, TextAlignment.MiddleCenter, MarkerColor);
        Prompt.Rect.Stretch(6f);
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

    public static string LanguageChoiceSelectionLabel(GameLanguage language) => language switch
    {
        GameLanguage.Korean => "한국어로 표시",
        GameLanguage.English => "영어로 표시",
        GameLanguage.Japanese => "일본어로 표시",
        GameLanguage.Spanish => "스페인어로 표시",
        _ => throw new ArgumentOutOfRangeException(nameof(language), language, "Add its label here."),
    };

    public static string FormatSelectionPrompt(string label, bool textEntry, InputPromptScheme scheme, bool mobile)
    {
        if (mobile)
            return $"선택: {label}   |   터치: {(textEntry ? "입력" : "실행")}";
        var (submit, leave, menu) = scheme switch
        {
            InputPromptScheme.KeyboardMouse => ("Enter", "Esc", "Esc"),
            InputPromptScheme.PlayStation => ("×", "○", "OPTIONS"),
            _ => ("A", "B", "≡"),
        };
        var action = textEntry ? $"{submit}: 입력 시작 · {leave}: 입력 종료" : $"{submit}: 실행";
        return $"선택: {label}   |   {action}   |   {menu}: 메뉴";
    }

    /// <summary>What a control does, by its object's name. A name that is not listed stands for itself.</summary>
    public static string MenuSelectionLabel(string name) => name switch
    {
        "Continue Expedition" => "이전 탐험 계속하기",
        "Ridu" => "루미",
        "Zidu" => "브람",
        "Nox" => "녹스",
        "Run Seed" => "원정 시드",
        "Character Showcase" => "캐릭터 보기",
        "Expedition Hub" => "거점 보기",
        "Settings" => "설정",
        "Ridu Hub" => "루미 외형",
        "Zidu Hub" => "브람 외형",
        "Nox Hub" => "녹스 외형",
        "Origin" => "기본 외형",
        "Radiant" => "광휘 외형",
        "Eclipse" => "월식 외형",
        "Close Hub" => "원정 선택으로",
        "Ridu Showcase" => "루미 캐릭터",
        "Zidu Showcase" => "브람 캐릭터",
        "Nox Showcase" => "녹스 캐릭터",
        "Origin Showcase" => "기본 외형 미리보기",
        "Radiant Showcase" => "광휘 외형 미리보기",
        "Eclipse Showcase" => "월식 외형 미리보기",
        "Ridu Lineup Select" => "루미 선택",
        "Zidu Lineup Select" => "브람 선택",
        "Nox Lineup Select" => "녹스 선택",
        "Party Lineup Toggle" => "함께 보기",
        "Showcase Idle" => "대기 동작",
        "Showcase Attack" => "공격 동작",
        "Showcase Dash" => "대시 동작",
        "Showcase Skill" => "고유 스킬 동작",
        "Rotate Left" => "왼쪽 회전",
        "Rotate Right" => "오른쪽 회전",
        "Zoom In" => "확대",
        "Zoom Out" => "축소",
        "Start Selected Hero" => "선택한 캐릭터로 원정 시작",
        "Close Showcase" => "캐릭터 보기 닫기",
        "Expedition Confirmation Input Lock" => "원정 연출 건너뛰기",

        "Blessing 1" => "첫 번째 강화",
        "Blessing 2" => "두 번째 강화",
        "Blessing 3" => "세 번째 강화",
        "Switch Ridu" => "루미로 변경",
        "Switch Zidu" => "브람으로 변경",
        "Switch Nox" => "녹스로 변경",
        "Route 1" => "왼쪽 경로",
        "Route 2" => "오른쪽 경로",
        "Result Member 1" => "첫 번째 동료 기여도",
        "Result Member 2" => "두 번째 동료 기여도",
        "Result Member 3" => "세 번째 동료 기여도",
        "Next Role" => "다음 탐험 역할 변경",
        "Next Difficulty" => "다음 탐험 난이도 변경",
        "Next Seed" => "다음 탐험 시드 변경",
        "Restart" => "새 탐험 시작",

        "Host" => "방 만들기",
        "Join" => "방 참가",
        "Address" => "연결 주소",
        "Leave or Rejoin" => "방 나가기 또는 다시 참가",
        "Next Microphone" => "마이크 선택",
        "Copy Lobby Code" or "Copy Private Room" => "방 코드 복사",
        "Invite Friends" => "친구 초대",
        "Browse Steam Lobbies" => "Steam 방 찾기",
        "Internet Mode Toggle" => "인터넷 협동 전환",
        "Lobby Search Filter" => "방 검색 조건",
        "Refresh Lobby Search" => "방 목록 새로고침",
        "Close Lobby Browser" => "방 목록 닫기",
        "Lobby Result 1" => "첫 번째 방 참가",
        "Lobby Result 2" => "두 번째 방 참가",
        "Lobby Result 3" => "세 번째 방 참가",
        "Accept Invite" => "초대 수락",
        "Decline Invite" => "초대 거절",
        "UI Language" => "표시 언어",
        "Language ko" => LanguageChoiceSelectionLabel(GameLanguage.Korean),
        "Language en" => LanguageChoiceSelectionLabel(GameLanguage.English),
        "Language ja" => LanguageChoiceSelectionLabel(GameLanguage.Japanese),
        "Language es" => LanguageChoiceSelectionLabel(GameLanguage.Spanish),
        _ => name,
    };

    /// <summary>What the control does right now. The captions of a few change.</summary>
    public string SelectedActionLabel(UiSelectable selected) => selected.Name switch
    {
        "Next Seed" => Ui.Result.Rematch.ResultSeedSelectionLabel,
        "Restart" => Ui.Result.Rematch.ResultRestartSelectionLabel,
        "Party Lineup Toggle" or "Leave or Rejoin" or "Enable Private Microphone" or "Mute Voice Playback"
            => selected.Owner.GetInChildren<UiLabel>()?.Text ?? MenuSelectionLabel(selected.Name),
        _ => MenuSelectionLabel(selected.Name),
    };

    public override void LateRefresh()
    {
        var holder = Ui.Focus.Holder;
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
        Root.Place(SafeRoot.Pivot, around.Center, around.Size, Center);
        Root.Owner.MoveToLast();
        PlacePrompt();

        var prompt = (SelectedActionLabel(selected), selected is UiTextField, PcGamepadSupport.ActiveScheme);
        if (prompt == shownPrompt)
            return;
        shownPrompt = prompt;
        Prompt.Text = FormatSelectionPrompt(prompt.Item1, prompt.Item2, prompt.Item3, App.IsMobile);
    }

    private void ShowMarker(bool isShown)
        => Root.Owner.ActiveSelf = PromptRow.Owner.ActiveSelf = isShown;

    private void PlacePrompt()
    {
        var isCentered = !IsShown(Ui.InternetRoom.Root); // which stands right above the end of the line
        var width = Math.Clamp(SafeRoot.Width - (isCentered ? 44f : 576f), NarrowestPrompt, WidestPrompt);
        PromptRow.Place(isCentered ? BottomCenter : BottomLeft,
            new(isCentered ? 0f : 22f, Ui.ControllerDiagnostics.IsShown ? 116f : 18f), new(width, PromptHeight));
        PromptRow.Owner.MoveToLast();
    }
}
