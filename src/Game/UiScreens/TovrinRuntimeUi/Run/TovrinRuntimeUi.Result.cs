/*
 * Builds the result screen and drives it while the run is over or complete.
 * RefreshResultPartyState has to run before UpdateResultPanel: it recognises the opening by
 * resultWasVisible still being false, then stores the start time, the party and the texts, whereas
 * UpdateResultPanel sets that flag at its end. UpdateResultPanel then refreshes the stage, the
 * rematch controls and the navigation, and advances the reveal. The animation is computed from the
 * time since opening, so it keeps no progress of its own.
 */
using System.Globalization;

namespace Pellwicks.Tovrin.UiScreens;

// The end of a run: what it brought, and the way into the next.
public sealed partial class TovrinRuntimeUi
{
    private static readonly Vector2 ResultPanelSize = new(1060f, 690f);

    private UiButton[] resultActionRow = [];
    private UiGroup resultCanvas = null!;
    private UiLabel resultTitleText = null!;
    private UiLabel resultBodyText = null!;
    private UiLabel resultRewardText = null!;
    private UiLabel resultMasteryText = null!;
    private UiLabel resultRecordText = null!;
    private UiImage resultMasteryFill = null!;
    private UiGroup resultRewardCard = null!;
    private UiGroup resultMasteryCard = null!;
    private double resultRevealStartTime; // on the unscaled clock
    /// <summary>
    /// The due state as of the last UpdateResultPanel. The difference from IsResultDue tells
    /// RefreshResultPartyState that the screen is just opening.
    /// </summary>
    private bool resultWasVisible;

    private readonly Readout<(bool IsComplete, int Run, int Relic, int Vault)> resultRewardCopy = new(static reward =>
        CombatHudText.ResultReward(reward.IsComplete, reward.Run, reward.Relic, reward.Vault));

    /// <summary>
    /// The third line appears only with HasRisen, which the caller holds back until the count is
    /// nearly done.
    /// </summary>
    private readonly Readout<(string Hero, int Level, int Gained, int Experience, bool HasRisen)> resultMasteryCopy = new(static mastery =>
        $"{mastery.Hero} 숙련도 {mastery.Level}\n경험치 +{mastery.Gained} · 누적 {mastery.Experience}"
        + (mastery.HasRisen ? $"\n숙련도 {mastery.Level} 달성" : ""));

    internal UiRect ResultPanel { get; private set; } = null!;
    internal UiRect ResultBackdrop { get; private set; } = null!;
    internal UiButton RestartButton { get; private set; } = null!;

    private bool IsResultDue => Game.IsRunOver || Game.IsRunComplete;

    /// <summary>A name on one line, in capitals, cut to a number of characters as a reader counts them.</summary>
    public static string CompactResultName(string? name, int maximum)
    {
        // Angle brackets are dropped so that a name cannot open a tag in the rich text around it,
        // and line breaks become spaces so that it stays on one line. Null becomes an empty
        // string.
        name = (name ?? "").Replace("<", "").Replace(">", "").Replace('\n', ' ').Replace('\r', ' ').Trim().ToUpperInvariant();
        var visible = new StringInfo(name);
        // The ellipsis counts towards the maximum: ABCDEFGHIJ cut to 9 becomes ABCDEFGH…. Text
        // elements keep a letter and its combining marks together. The maximum must be at least 1.
        return visible.LengthInTextElements > maximum ? visible.SubstringByTextElements(0, maximum - 1) + "…" : name;
    }

    private void BuildResultPanel()
    {
        // Hangs from the screen and not from SafeRoot, so that it also covers the margins outside
        // the safe area. It is moved to first among its siblings and lets the pointer through.
        ResultBackdrop = CreatePanel("Result World Backdrop", screen, new(0.012f, 0.018f, 0.035f));
        ResultBackdrop.Stretch();
        ResultBackdrop.Get<UiImage>()!.CatchesPointer = false;
        ResultBackdrop.Owner.MoveToFirst();
        ResultBackdrop.Owner.ActiveSelf = false;

        ResultPanel = CreateDialog("Run Result", SafeRoot, new(0.035f, 0.045f, 0.11f, 0.98f));
        ResultPanel.Place(Center, Vector2.Zero, ResultPanelSize);
        // This group fades the whole panel; the reward and mastery cards get groups of their own
        // so that they can appear later than the rest.
        resultCanvas = ResultPanel.Add<UiGroup>();
        resultTitleText = CreateText("Title", ResultPanel, 30, TextAlignment.MiddleCenter, Color.White);
        resultTitleText.Rect.Place(TopCenter, new(0f, -18f), new(940f, 46f));
        BuildResultParty();

        resultContributionCard = Card("Party Contribution", new(-270f, -415f), 140f, new(0.045f, 0.07f, 0.13f, 0.98f));
        // Rich text is needed here because UpdateResultMemberDetail colours the names with tags.
        resultContributionText = CreateText("Role Contribution", resultContributionCard, 17, TextAlignment.MiddleLeft, new(0.82f, 0.9f, 1f));
        (resultContributionText.Font, resultContributionText.IsRich) = (TovrinUiFonts.Emphasis, true);
        resultContributionText.Rect.Stretch(12f);

        var reward = Card("Ascendant Relic Reward", new(270f, -91f), 144f, new(0.055f, 0.18f, 0.16f, 0.96f));
        resultRewardCard = reward.Add<UiGroup>();
        resultRewardText = CreateText("Reward Breakdown", reward, 18, TextAlignment.MiddleCenter, new(0.64f, 1f, 0.82f));
        resultRewardText.Font = TovrinUiFonts.Emphasis;
        resultRewardText.Rect.Stretch(12f);

        var mastery = Card("Role Mastery Reward", new(270f, -255f), 144f, new(0.09f, 0.085f, 0.2f, 0.96f));
        resultMasteryCard = mastery.Add<UiGroup>();
        resultMasteryText = CreateText("Mastery Breakdown", mastery, 17, TextAlignment.UpperCenter, new(0.86f, 0.8f, 1f));
        resultMasteryText.Rect.Place(TopCenter, new(0f, -12f), new(324f, 82f));
        var track = CreatePanel("Mastery Progress Track", mastery, new(0.025f, 0.03f, 0.07f));
        track.Place(BottomCenter, new(0f, 20f), new(310f, 18f));
        var fill = CreatePanel("Mastery Progress Fill", track, new(0.68f, 0.38f, 1f));
        fill.Stretch(2f);
        resultMasteryFill = fill.Get<UiImage>()!;

        var record = Card("Expedition Record", new(270f, -410f), 174f, new(0.055f, 0.07f, 0.14f, 0.96f));
        resultRecordText = CreateText("Record Summary", record, 16, TextAlignment.MiddleCenter, new(0.68f, 0.76f, 0.94f));
        resultRecordText.Rect.Place(TopCenter, new(0f, -8f), new(456f, 42f));
        // The route and the blessings vary in length, so best fit may shrink this text from 15
        // down to 11.
        resultBodyText = CreateText("Run Statistics", record, 15, TextAlignment.UpperLeft, new(0.84f, 0.87f, 0.96f));
        (resultBodyText.LineSpacing, resultBodyText.HasBestFit, resultBodyText.MinFontSize, resultBodyText.MaxFontSize) = (1.03f, true, 11, 15);
        resultBodyText.Rect.Place(TopCenter, new(0f, -58f), new(456f, 108f));
        // Comes after the contribution card, whose height UpdateResultRematchButton adjusts, and
        // creates the restart button that focus and navigation rely on.
        BuildResultRematch();

        // Cards stand in two columns at offsets -270 and 270. At 480 wide they span -510 to -30
        // and 30 to 510, within a panel that reaches 530 to each side.
        UiRect Card(string name, Vector2 position, float height, Color color)
        {
            var card = CreatePanel(name, ResultPanel, color);
            card.Place(TopCenter, position, new(480f, height));
            return card;
        }
    }

    /// <summary>The result is final, so its texts are written when it opens, and again when somebody comes back.</summary>
    private void WriteResultTexts(PlayerHero player)
    {
        resultTitleText.Text = CombatHudText.ResultTitle(Game.IsRunComplete);
        resultTitleText.Color = Game.IsRunComplete ? new(0.38f, 0.95f, 0.72f) : new(1f, 0.42f, 0.5f);
        var end = Game.IsRunComplete ? "모든 구역 완료" : EncounterObjectiveText.FailureReason(Game.RunEndReason);
        // One role is measured by its best combo out of 3, the others by the damage they took.
        var ownDeed = player.Role.Id == HeroRoleId.Ridu ? $"최대 콤보: {player.MaxRiduCombo}/3" : $"받은 피해: {player.DamageTaken:0}";
        // NoBlessings is a marker text in the summary, so it is swapped for the wording of this
        // screen.
        var build = player.BuildSummary == PlayerHero.NoBlessings ? "획득 없음" : player.BuildSummary;
        resultBodyText.Text = $"{end}  ·  {ExpeditionDifficultyCatalog.KoreanName(Game.DifficultyId)}  ·  시드 {Game.RunSeed:D6}\n"
            + $"처치 {Game.DefeatedEnemies}  ·  시간 {Game.RunSeconds:0.0}초  ·  공격 {player.AttacksUsed}"
            + $"  ·  대시 {player.DashesUsed}  ·  스킬 {player.SkillsUsed}\n"
            + $"정확한 회피 {player.PerfectDodges}  ·  {ownDeed}\n경로  {Game.RouteHistorySummary}\n축복  {build}";

        // Zero stands for no recorded clear, so a dash is shown instead of a time of 0.0. The
        // difficulty goes by the number of clears in the same way.
        var fastest = RunRecordBook.BestClearSeconds > 0f ? $"{RunRecordBook.BestClearSeconds:0.0}초" : "—";
        var hardest = RunRecordBook.Clears > 0 ? ExpeditionDifficultyCatalog.KoreanName(RunRecordBook.HighestClearDifficulty) : "—";
        resultRecordText.Text = $"최고 기록 · 파편 {RunRecordBook.BestShards} · 처치 {RunRecordBook.BestKills} · 완료 {RunRecordBook.Clears}회\n"
            + $"최단 {fastest} · 최고 난이도 {hardest}";
        UpdateResultMemberDetail();
    }

    private void UpdateResultPanel(PlayerHero player)
    {
        // The selected member's card is offered for the focus while it is active, otherwise the
        // restart button.
        SetDecision(ResultPanel, IsResultDue, resultMemberButtons[selectedResultMember] is { Owner.ActiveSelf: true } card ? card : RestartButton);
        resultVictoryStage.SetOutcome(Game.IsRunComplete);
        resultVictoryStage.SetVisible(IsResultDue);
        if (IsResultDue)
        {
            // A failed run still has its contribution text, but the stage is given an MVP only
            // after a completed one.
            if (Game.IsRunComplete)
                resultVictoryStage.SetMvpParticipant(resultMvp.ParticipantId, resultMvp.Role);
            // Has to precede the navigation, because it changes which buttons are shown and
            // interactable, and the links skip unusable ones.
            UpdateResultRematchButton();
            ConfigureResultNavigation();
            UpdateResultRewardPresentation(player);
        }

        // Stays last: setting it earlier in the frame than RefreshResultPartyState would hide the
        // opening from that method, and the party and start time would not be set.
        resultWasVisible = IsResultDue;
    }

    /// <summary>The panel opens, and the rewards count up one after the other.</summary>
    private void UpdateResultRewardPresentation(PlayerHero player)
    {
        // The stages overlap: the panel runs from 0 to 0.28 seconds, the relic reward from 0.24 to
        // 0.96, and the mastery from 0.62 to 1.4. At 0.6 seconds the reward stands at 0.36 / 0.72,
        // or half.
        var elapsed = (float)(Clock.UnscaledTime - resultRevealStartTime);
        var panel = Maths.Clamp01(elapsed / 0.28f);
        resultCanvas.Opacity = panel;
        // The reveal grows from 94 to 100 percent and is multiplied by the readability scale, so
        // both share the panel's one Scale.
        ResultPanel.Scale = new((0.94f + 0.06f * panel) * ResultReadabilityScale());
        var reward = Maths.Clamp01((elapsed - 0.24f) / 0.72f);
        resultRewardCard.Opacity = reward;
        resultRewardCard.Rect.Scale = new(0.86f + 0.14f * reward);
        var mastery = Maths.Clamp01((elapsed - 0.62f) / 0.78f);
        resultMasteryCard.Opacity = mastery;
        resultMasteryCard.Rect.Scale = new(0.9f + 0.1f * mastery);

        var won = Game.MetaReward;
        // Gains count up from zero, while the vault moves from its old total to the new one. At
        // half way, 40 shards read 20, and a vault going from 100 to 160 reads 130.
        resultRewardText.Text = resultRewardCopy.Of((Game.IsRunComplete, Maths.RoundToInt(reward * won.RunShards),
            Maths.RoundToInt(reward * won.RelicShards), Maths.RoundToInt(won.PreviousVault + (won.NewVault - won.PreviousVault) * reward)));
        var experience = Maths.RoundToInt(won.PreviousExperience + (won.NewExperience - won.PreviousExperience) * mastery);
        resultMasteryText.Text = resultMasteryCopy.Of((player.Role.DisplayName.ToUpperInvariant(),
            mastery >= 1f ? won.NewLevel : won.PreviousLevel, Maths.RoundToInt(mastery * won.Experience), experience, won.LeveledUp && mastery >= 0.9f));
        // Multiplied by the animation's progress as well, so the bar starts empty even for a hero
        // who already had experience.
        resultMasteryFill.Fill = mastery * MetaProgression.GetMasteryProgress(experience);
    }

    /// <summary>Enlarges the panel in a small window, as far as there is room.</summary>
    private float ResultReadabilityScale()
    {
        // Mobile and windows at least 900 high keep the plain size.
        if (App.IsMobile || App.Screen.Height >= 900)
            return 1f;
        var scale = SafeRoot.ScaleFactor;
        var safe = App.Screen.SafeArea;
        // Units kept free above the panel, more while diagnostics are visible. The panel is
        // centred, so the same room is taken off below, hence the factor 2.
        var top = DiagnosticsVisible ? 162f : 64f;
        // Both components of each vector are equal, so X of the minimum is the tighter fit. With a
        // safe area of 1280 by 720, a scale factor of 0.8 and no diagnostics, the height allows
        // 593.6 / 552, about 1.08, and the width 1232 / 848, about 1.45; the result is 1.08. The
        // clamp keeps the panel from shrinking below its normal size.
        var room = Vector2.Min(new((safe.Height - (scale * top + 12f) * 2f) / (scale * ResultPanelSize.Y)),
            new((safe.Width - 48f) / (scale * ResultPanelSize.X)));
        return Math.Clamp(room.X, 1f, 1.3f);
    }

    private void ConfigureResultNavigation()
    {
        // Both rows are set up first, because the links between them, made below, read back the
        // navigation that the cards already have.
        ConfigureChoiceRow(resultMemberButtons, null);
        ConfigureChoiceRow(resultActionRow, null);
        for (var i = 0; i < ResultCards; i++)
            if (IsUsable(resultMemberButtons[i]))
            {
                var card = resultMemberButtons[i];
                // Down leads to the action at the same index or the next usable one. If there is
                // none, the card points to itself, so the focus stays put.
                SetExplicitNavigation(card, card.Navigation.Up, AvailableResultRowTarget(resultActionRow, i) ?? card, card.Navigation.Left,
                    card.Navigation.Right);
            }

        // Up from the restart button returns to the selected card, as it has no card at its own
        // index; the other actions go to the card of the same index or the next usable one.
        for (var i = 0; i < resultActionRow.Length; i++)
            if (IsUsable(resultActionRow[i]))
                LeadUp(resultActionRow[i], AvailableResultRowTarget(resultMemberButtons, resultActionRow[i] == RestartButton
                    ? Math.Clamp(selectedResultMember, 0, ResultCards - 1) : i) ?? resultActionRow[i]);
    }

    /// <summary>The first usable control of a row, from a place on and around.</summary>
    private static UiButton? AvailableResultRowTarget(UiButton[] row, int start)
    {
        // Wraps round the end: four controls from place 2 are tried as 2, 3, 0, 1. An empty row
        // gives null without reaching the remainder, and start must not be negative.
        for (var i = 0; i < row.Length; i++)
            if (row[(start + i) % row.Length] is var control && IsUsable(control))
                return control;
        return null;
    }

    /// <summary>The control of the result screen that should have the focus.</summary>
    private UiSelectable? ResultFocusFallback()
    {
        // Prefers the selected card. If that one is unusable, the search starts again from the
        // first card and not from the one after the selection. Without any usable card it falls to
        // the role button, then to restart, and at last to null.
        if (AvailableResultRowTarget(resultMemberButtons, selectedResultMember) is { } card)
            return IsUsable(resultMemberButtons[selectedResultMember]) ? card : AvailableResultRowTarget(resultMemberButtons, 0);
        return IsUsable(resultRematchRoleButton) ? resultRematchRoleButton : IsUsable(RestartButton) ? RestartButton : null;
    }
}
