/*
 * Runs the lower part of the result screen, where role, difficulty, seed and readiness for the
 * next expedition are set. BuildResultPanel calls the build method once ResultPanel exists; after
 * that UpdateResultPanel refreshes the controls while a result is due, and RefreshResultPartyState
 * refreshes the status on the cards. A running network session decides between a shared rematch
 * and a plain restart. The seed button has two uses, since it rerolls the seed while nobody is
 * missing and otherwise excludes the member whose card is selected.
 */
namespace Pellwicks.Tovrin.UiScreens;

// The next expedition, agreed on while the result still shows. Whoever plays alone simply starts again.
public sealed partial class TovrinRuntimeUi
{
    private static readonly Color RestartColor = new(0.28f, 0.2f, 0.48f, 0.96f);

    private UiRect resultRematchRoot = null!;
    private UiLabel resultRematchConfigText = null!;
    private UiButton resultRematchRoleButton = null!, resultRematchDifficultyButton = null!, resultRematchSeedButton = null!;
    private UiLabel resultRematchRoleText = null!, resultRematchDifficultyText = null!, resultRematchSeedText = null!, resultRestartText = null!;

    /// <summary>Only the host changes the seed, or excludes whoever stays away.</summary>
    public static bool CanUseResultSeedControl(bool host, int missing, bool canExclude, bool selectedMissing)
        => host && (missing <= 0 || (canExclude && selectedMissing));

    private void BuildResultRematch()
    {
        resultRematchRoot = CreatePanel("Next Expedition Configuration", ResultPanel, new(0.05f, 0.075f, 0.14f, 0.98f));
        resultRematchRoot.Place(BottomCenter, new(-270f, 24f), new(480f, 86f));
        resultRematchConfigText = CreateText("Configuration", resultRematchRoot, 12, TextAlignment.UpperCenter, new(0.7f, 0.82f, 1f));
        resultRematchConfigText.Rect.Place(TopCenter, new(0f, -5f), new(450f, 22f));
        // The session is looked up at the click, not while building, so one that starts later is
        // still reached. Without a session the click does nothing.
        resultRematchRoleButton = Choice("Next Role", -152f, new(0.16f, 0.3f, 0.42f, 0.98f), () => NetworkSession?.CycleLocalRematchRole(),
            out resultRematchRoleText);
        resultRematchDifficultyButton = Choice("Next Difficulty", 0f, new(0.3f, 0.2f, 0.48f, 0.98f),
            () => NetworkSession?.CycleHostRematchDifficulty(), out resultRematchDifficultyText);
        resultRematchSeedButton = Choice("Next Seed", 152f, new(0.25f, 0.28f, 0.38f, 0.98f), HandleRematchSeedOrMissing,
            out resultRematchSeedText);

        RestartButton = CreateButton("Restart", ResultPanel, RestartColor, out resultRestartText);
        RestartButton.Rect.Place(BottomCenter, new(270f, 30f), new(480f, 62f));
        RestartButton.Clicked += HandleResultContinue;
        // The order matters to ConfigureResultNavigation, which pairs the first controls with the
        // member cards by index and treats the restart button separately.
        resultActionRow = [resultRematchRoleButton, resultRematchDifficultyButton, resultRematchSeedButton, RestartButton];

        // Builds one of the choices; x is the offset from the middle of the root. At 142 wide and
        // 152 apart they leave gaps of 10.
        UiButton Choice(string name, float x, Color color, Action action, out UiLabel label)
        {
            var button = CreateButton(name, resultRematchRoot, color, out label);
            label.FontSize = 14;
            button.Rect.Place(BottomCenter, new(x, 8f), new(142f, 50f));
            button.Clicked += action;
            return button;
        }
    }

    private void UpdateResultPartyStatuses()
    {
        // Members and cards may differ in number, so the loop stops at the smaller count.
        for (var i = 0; i < Math.Min(resultPartyMembers.Length, ResultCards); i++)
        {
            var member = resultPartyMembers[i];
            if (!member.IsParticipant)
                continue;
            var state = RematchStateOf(member.ParticipantId);
            var color = RematchStateColor(state);
            // The whole label is written again on each refresh, because the status can contain the
            // remaining reconnect time. The card's label is rich text, so the colour tag takes
            // effect.
            resultMemberButtonTexts[i].Text = $"{ResultMemberIdentityLabel(member)}\n<color=#{Hex(color)}>"
                + $"{CombatHudText.ResultParticipantStatus(state, NetworkSession?.RematchReconnectGraceRemaining ?? 0f)}</color>";
            resultVictoryStage.SetParticipantStatus(member.ParticipantId, state, color);
        }
    }

    private RematchParticipantState RematchStateOf(string participantId)
    {
        // Looked at before the session's own state, so that a spawned player flagged as a late
        // return is shown as such whatever the session reports. Without a running session
        // everybody counts as ready.
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (player is { IsSpawned: true, IsLateResultReturn: true } && player.UserId == participantId)
                return RematchParticipantState.LateReturn;
        return NetworkSession is { IsRunning: true } session ? session.GetRematchParticipantState(participantId) : RematchParticipantState.Ready;
    }

    private static Color RematchStateColor(RematchParticipantState state) => state switch
    {
        RematchParticipantState.Left => new(0.55f, 0.58f, 0.65f),
        RematchParticipantState.Ready => new(0.3f, 1f, 0.65f),
        RematchParticipantState.Reconnect => new(1f, 0.72f, 0.2f),
        RematchParticipantState.Missing => new(1f, 0.28f, 0.32f),
        RematchParticipantState.LateReturn => new(0.72f, 0.48f, 1f),
        _ => new(0.55f, 0.78f, 1f),
    };

    private void UpdateResultRematchButton()
    {
        resultRematchRoot.Owner.ActiveSelf = NetworkSession is { IsRunning: true };
        // The card begins 415 below the panel's top. At 140 it ends at 555, above the rematch
        // controls that begin at 580; at 245 it ends at 660, still inside the panel's 690.
        resultContributionCard.Height = resultRematchRoot.Owner.ActiveSelf ? 140f : 245f; // takes the room of what is not there
        if (NetworkSession is not { IsRunning: true } session)
        {
            resultRestartText.Text = ResultRestartSelectionLabel = "새 탐험 시작";
            SetButtonColor(RestartButton, RestartColor);
            return;
        }

        var missing = session.RematchMissingParticipants;
        // The name of the selected member if that member is missing, otherwise an empty string,
        // which the code below reads as no valid selection. The length check covers an empty
        // party, where the index is 0.
        var selected = selectedResultMember < resultPartyMembers.Length
            && session.GetRematchParticipantState(resultPartyMembers[selectedResultMember].ParticipantId) == RematchParticipantState.Missing
                ? resultPartyMembers[selectedResultMember].DisplayName
                : "";
        SetResultRematchLabels(session, missing, selected);
        // Difficulty belongs to the host. The role button is left alone here, since it changes the
        // local player's own role.
        resultRematchDifficultyButton.IsInteractable = session.IsHost;
        // A host with nobody missing may reroll. With one missing, the button works only if the
        // session allows exclusion and the selected card is that missing member's.
        resultRematchSeedButton.IsInteractable = CanUseResultSeedControl(session.IsHost, missing,
            session.CanExcludeMissingRematchParticipants, selected != "");
        // Green once the local player is ready, violet before.
        SetButtonColor(RestartButton, session.IsLocalRematchReady ? new(0.14f, 0.58f, 0.4f) : new(0.34f, 0.23f, 0.58f));
    }

    /// <summary>
    /// Writes the texts together with the selection labels that describe the same action. The seed
    /// button's wording is chosen in order: the seed if nobody is missing, the countdown while
    /// grace remains, a request to pick a member, and last the name of the one to exclude.
    /// </summary>
    private void SetResultRematchLabels(NetworkSessionLauncher session, int missing, string selectedMissing)
    {
        // Rounded up, so that 0.2 seconds left still reads as 1 and the countdown ends only when
        // no time remains.
        var grace = MathF.Ceiling(session.RematchReconnectGraceRemaining);
        var difficulty = ExpeditionDifficultyCatalog.KoreanName(session.RematchDifficulty);
        // The seed is padded to six digits, so 42 reads 000042. The number of missing members is
        // added only when there are some.
        resultRematchConfigText.Text = $"다음 탐험 · {difficulty} · 시드 {session.RematchSeed:D6}{(missing > 0 ? $" · 대기 {missing}명" : "")}";
        resultRematchRoleText.Text = "내 역할\n" + HeroRoleCatalog.Get(session.LocalRematchRole).DisplayName.ToUpperInvariant();
        resultRematchDifficultyText.Text = "난이도\n" + difficulty;
        (resultRematchSeedText.Text, ResultSeedSelectionLabel) = missing <= 0 ? ($"시드\n{session.RematchSeed:D6}", "다음 탐험 시드 변경")
            : grace > 0f ? ($"재접속 {missing}명\n{grace:0}초 남음", "동료 재접속 대기")
            : selectedMissing == "" ? ($"연결 끊김 {missing}명\n동료 선택", "제외할 동료 선택")
            : ("제외 대상\n" + CompactResultName(selectedMissing, 8), "선택한 동료 제외");
        (resultRestartText.Text, ResultRestartSelectionLabel) = session.IsLocalRematchReady
            ? ($"준비 완료 ✓ · {session.RematchReadyCount}/{session.ConnectedPlayers}\n다시 누르면 취소", "다시 탐험 준비 취소")
            : ($"다시 탐험 준비 · {session.RematchReadyCount}/{session.ConnectedPlayers}", "다시 탐험 준비");
    }

    /// <summary>
    /// In a running session the click only toggles the local player's readiness, so a second click
    /// takes it back. The run is restarted from here only without such a session.
    /// </summary>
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
        // Asked again at the click, because somebody may have left or returned since the label was
        // written. This is the same test that SetResultRematchLabels uses for the wording.
        if (session.RematchMissingParticipants <= 0)
            session.RerollHostRematchSeed();
        else if (selectedResultMember < resultPartyMembers.Length)
            session.ExcludeMissingRematchParticipant(resultPartyMembers[selectedResultMember].ParticipantId);
    }
}
