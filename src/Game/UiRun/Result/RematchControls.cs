namespace Pellwicks.Tovrin.UiRun;

/// <summary>The next expedition, agreed on while the result still shows. Whoever plays alone simply starts again.</summary>
public sealed class RematchControls : ScreenPanel
{
    private static readonly Color RestartColor = new(0.28f, 0.2f, 0.48f, 0.96f);

    private readonly UiLabel resultRematchConfigText;
    private readonly UiButton resultRematchRoleButton, resultRematchDifficultyButton, resultRematchSeedButton;
    private readonly UiLabel resultRematchRoleText, resultRematchDifficultyText, resultRematchSeedText, resultRestartText;
    private RematchFacts? shown;

    /// <summary>What the labels are made of. They are written again only when one of these changes.</summary>
    private readonly record struct RematchFacts(HeroRoleId Role, ExpeditionDifficultyId Difficulty, int Seed, int Missing, int Grace,
        string SelectedMissing, bool IsReady, int ReadyCount, int Connected);

    public RematchControls(TovrinRuntimeUi ui, UiRect panel) : base(ui)
    {
        Root = CreatePanel("Next Expedition Configuration", panel, new(0.05f, 0.075f, 0.14f, 0.98f));
        Root.Place(BottomCenter, new(-270f, 24f), new(480f, 86f));
        resultRematchConfigText = CreateText("Configuration", Root, 15, TextAlignment.UpperCenter, new(0.7f, 0.82f, 1f));
        resultRematchConfigText.Rect.Place(TopCenter, new(0f, -5f), new(472f, 22f));
        (resultRematchConfigText.HasBestFit, resultRematchConfigText.MinFontSize, resultRematchConfigText.MaxFontSize) = (true, 12, 15);
        resultRematchRoleButton = Choice("Next Role", "다음 탐험 역할 변경", -152f, new(0.16f, 0.3f, 0.42f, 0.98f),
            () => NetworkSession?.CycleLocalRematchRole(), out resultRematchRoleText);
        resultRematchDifficultyButton = Choice("Next Difficulty", "다음 탐험 난이도 변경", 0f, new(0.3f, 0.2f, 0.48f, 0.98f),
            () => NetworkSession?.CycleHostRematchDifficulty(), out resultRematchDifficultyText);
        resultRematchSeedButton = Choice("Next Seed", null, 152f, new(0.25f, 0.28f, 0.38f, 0.98f), HandleRematchSeedOrMissing,
            out resultRematchSeedText);

        RestartButton = CreateButton("Restart", panel, RestartColor, out resultRestartText);
        RestartButton.Rect.Place(BottomCenter, new(270f, 30f), new(480f, 62f));
        RestartButton.Clicked += HandleResultContinue;
        RestartButton.TakesDoubleClicks = false; // or a double click would leave the player unready
        Buttons = [resultRematchRoleButton, resultRematchDifficultyButton, resultRematchSeedButton, RestartButton];

        UiButton Choice(string name, string? title, float x, Color color, Action action, out UiLabel label)
        {
            var button = CreateButton(name, Root, color, out label, title);
            label.FontSize = 15;
            button.Rect.Place(BottomCenter, new(x, 8f), new(142f, 50f));
            DimWhenDisabled.Apply(button, label);
            button.Clicked += action;
            return button;
        }
    }

    /// <summary>From left to right.</summary>
    public UiButton[] Buttons { get; }

    public UiButton RestartButton { get; }

    public override UiSelectable? DefaultControl
        => IsUsable(resultRematchRoleButton) ? resultRematchRoleButton : IsUsable(RestartButton) ? RestartButton : null;

    /// <summary>Only the host changes the seed, or excludes whoever stays away.</summary>
    public static bool CanUseResultSeedControl(bool host, int missing, bool canExclude, bool selectedMissing)
        => host && (missing <= 0 || (canExclude && selectedMissing));

    public override void Refresh()
    {
        Root.Owner.ActiveSelf = NetworkSession is { IsRunning: true };
        if (NetworkSession is not { IsRunning: true } session)
        {
            resultRestartText.Text = RestartButton.Title = "새 탐험 시작";
            SetButtonColor(RestartButton, RestartColor);
            shown = null;
            return;
        }

        var missing = session.RematchMissingParticipants;
        var selected = Ui.Result.Party.SelectedMember is { } member
            && session.GetRematchParticipantState(member.ParticipantId) == RematchParticipantState.Missing
                ? member.DisplayName
                : "";
        SetResultRematchLabels(new(session.LocalRematchRole, session.RematchDifficulty, session.RematchSeed, missing,
            Maths.CeilToInt(session.RematchReconnectGraceRemaining), selected, session.IsLocalRematchReady, session.RematchReadyCount,
            session.ConnectedPlayers));
        resultRematchDifficultyButton.IsInteractable = session.IsHost;
        resultRematchSeedButton.IsInteractable = CanUseResultSeedControl(session.IsHost, missing,
            session.CanExcludeMissingRematchParticipants, selected != "");
        SetButtonColor(RestartButton, session.IsLocalRematchReady ? new(0.14f, 0.58f, 0.4f) : new(0.34f, 0.23f, 0.58f));
    }

    private void SetResultRematchLabels(RematchFacts next)
    {
        if (next == shown)
            return;
        shown = next;
        var difficulty = ExpeditionDifficultyCatalog.KoreanName(next.Difficulty);
        resultRematchConfigText.Text = $"다음 탐험 · {difficulty} · 시드 {next.Seed:D6}{(next.Missing > 0 ? $" · 대기 {next.Missing}명" : "")}";
        resultRematchRoleText.Text = "내 역할\n" + HeroRoleCatalog.Get(next.Role).DisplayName.ToUpperInvariant();
        resultRematchDifficultyText.Text = "난이도\n" + difficulty;
        (resultRematchSeedText.Text, resultRematchSeedButton.Title) = next.Missing <= 0 ? ($"시드\n{next.Seed:D6}", "다음 탐험 시드 변경")
            : next.Grace > 0 ? ($"재접속 {next.Missing}명\n{next.Grace}초 남음", "동료 재접속 대기")
            : next.SelectedMissing == "" ? ($"연결 끊김 {next.Missing}명\n동료 선택", "제외할 동료 선택")
            : ("제외 대상\n" + ResultParty.CompactResultName(next.SelectedMissing, 8), "선택한 동료 제외");
        (resultRestartText.Text, RestartButton.Title) = next.IsReady
            ? ($"준비 완료 ✓ · {next.ReadyCount}/{next.Connected}\n다시 누르면 취소", "다시 탐험 준비 취소")
            : ($"다시 탐험 준비 · {next.ReadyCount}/{next.Connected}", "다시 탐험 준비");
    }

    private void HandleResultContinue()
    {
        if (NetworkSession is { IsRunning: true } session)
            session.SetLocalRematchReady(!session.IsLocalRematchReady);
        else
            Game.RestartRun();
    }

    private void HandleRematchSeedOrMissing()
    {
        if (NetworkSession is not { } session)
            return;
        if (session.RematchMissingParticipants <= 0)
            session.RerollHostRematchSeed();
        else if (Ui.Result.Party.SelectedMember is { } member)
            session.ExcludeMissingRematchParticipant(member.ParticipantId);
    }
}
