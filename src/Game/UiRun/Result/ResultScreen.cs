namespace Pellwicks.Tovrin.UiRun;

/// <summary>The end of a run: what it brought, and the way into the next.</summary>
public sealed class ResultScreen : DecisionScreen
{
    private static readonly Vector2 ResultPanelSize = new(1060f, 690f);

    private readonly UiGroup resultCanvas;
    private readonly UiLabel resultTitleText;
    private readonly UiLabel resultBodyText;
    private readonly UiLabel resultRewardText;
    private readonly UiLabel resultMasteryText;
    private readonly UiLabel resultRecordText;
    private readonly UiImage resultMasteryFill;
    private readonly UiGroup resultRewardCard;
    private readonly UiGroup resultMasteryCard;

    private readonly Readout<(bool IsComplete, int Run, int Relic, int Vault)> resultRewardCopy = new(static reward =>
        CombatHudText.ResultReward(reward.IsComplete, reward.Run, reward.Relic, reward.Vault));

    private readonly Readout<(string Hero, int Level, int Gained, int Experience, int? Reached)> resultMasteryCopy = new(static mastery =>
        $"{mastery.Hero.ToUpperInvariant()} 숙련도 {mastery.Level}\n경험치 +{mastery.Gained} · 누적 {mastery.Experience}"
        + (mastery.Reached is { } reached ? $"\n숙련도 {reached} 달성" : ""));

    private readonly UiRect backdrop;
    private double resultRevealStartTime; // on the unscaled clock

    public ResultScreen(TovrinRuntimeUi ui) : base(ui)
    {
        backdrop = CreatePanel("Result World Backdrop", ui.Layer, new(0.012f, 0.018f, 0.035f));
        backdrop.Stretch();
        backdrop.Get<UiImage>()!.CatchesPointer = false;
        backdrop.Owner.MoveToFirst();
        backdrop.Owner.ActiveSelf = false;

        Root = CreateDialog("Run Result", SafeRoot, new(0.035f, 0.045f, 0.11f, 0.98f));
        Root.Size = ResultPanelSize;
        resultCanvas = Root.Add<UiGroup>();
        resultTitleText = CreateText("Title", Root, 30, TextAlignment.MiddleCenter, Color.White);
        resultTitleText.Rect.Place(TopCenter, new(0f, -18f), new(940f, 46f));
        Party = new(ui, Root, Card("Party Contribution", new(-270f, -415f), 140f, new(0.045f, 0.07f, 0.13f, 0.98f)));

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
        resultBodyText = CreateText("Run Statistics", record, 15, TextAlignment.UpperLeft, new(0.84f, 0.87f, 0.96f));
        (resultBodyText.LineSpacing, resultBodyText.HasBestFit, resultBodyText.MinFontSize, resultBodyText.MaxFontSize) = (1.03f, true, 11, 15);
        resultBodyText.Rect.Place(TopCenter, new(0f, -58f), new(456f, 108f));
        Rematch = new(ui, Root);
        Root.Owner.ActiveSelf = false;

        UiRect Card(string name, Vector2 position, float height, Color color)
        {
            var card = CreatePanel(name, Root, color);
            card.Place(TopCenter, position, new(480f, height));
            return card;
        }
    }

    public ResultParty Party { get; }
    public RematchControls Rematch { get; }
    public override UiSelectable? DefaultControl => ResultFocusFallback();

    /// <summary>The session can be left and talked in here too.</summary>
    public override bool Accepts(UiSelectable? selected)
        => base.Accepts(selected)
            || (IsUsable(selected) && (IsInside(selected, Ui.SessionStrip.Root) || IsInside(selected, Ui.InternetRoom.Root)));

    public override void Refresh()
    {
        SetOpen(Game.HasEnded);
        backdrop.Owner.ActiveSelf = Game.HasEnded;
        Party.Refresh();
        if (Game.HasEnded)
        {
            Rematch.Refresh();
            ConfigureResultNavigation();
            UpdateResultRewardPresentation();
        }
    }

    /// <summary>Keeps the cards of the party up to date, also while another dialog lies over them.</summary>
    public override void Watch()
    {
        if (!Game.HasEnded)
            return;
        var isOpening = !Root.Owner.ActiveSelf;
        if (!isOpening && NetworkSession is not { IsRunning: true })
            return; // a party of one machine does not change any more

        if (isOpening)
            resultRevealStartTime = Clock.UnscaledTime;
        if (Party.ReadMembers(isOpening))
            WriteResultTexts(Game.Player);
    }

    /// <summary>The result is final, so its texts are written when it opens, and again when somebody comes back.</summary>
    private void WriteResultTexts(PlayerHero player)
    {
        resultTitleText.Text = CombatHudText.ResultTitle(Game.IsRunComplete);
        resultTitleText.Color = Game.IsRunComplete ? new(0.38f, 0.95f, 0.72f) : new(1f, 0.42f, 0.5f);
        var end = Game.IsRunComplete ? "모든 구역 완료" : EncounterObjectiveText.FailureReason(Game.RunEndReason);
        var ownDeed = Game.ResultRole == HeroRoleId.Ridu ? $"최대 콤보: {player.MaxRiduCombo}/3" : $"받은 피해: {player.DamageTaken:0}";
        var build = player.BuildSummary == PlayerHero.NoBlessings ? "획득 없음" : player.BuildSummary;
        resultBodyText.Text = $"{end}  ·  {ExpeditionDifficultyCatalog.KoreanName(Game.DifficultyId)}  ·  시드 {Game.RunSeed:D6}\n"
            + $"처치 {Game.DefeatedEnemies}  ·  시간 {Game.RunSeconds:0.0}초  ·  공격 {player.AttacksUsed}"
            + $"  ·  대시 {player.DashesUsed}  ·  스킬 {player.SkillsUsed}\n"
            + $"정확한 회피 {player.PerfectDodges}  ·  {ownDeed}\n경로  {Game.RouteHistorySummary}\n축복  {build}";

        var fastest = RunRecordBook.BestClearSeconds > 0f ? $"{RunRecordBook.BestClearSeconds:0.0}초" : "—";
        var hardest = RunRecordBook.Clears > 0 ? ExpeditionDifficultyCatalog.KoreanName(RunRecordBook.HighestClearDifficulty) : "—";
        resultRecordText.Text = $"최고 기록 · 파편 {RunRecordBook.BestShards} · 처치 {RunRecordBook.BestKills} · 완료 {RunRecordBook.Clears}회\n"
            + $"최단 {fastest} · 최고 난이도 {hardest}";
    }

    /// <summary>The panel opens, and the rewards count up one after the other.</summary>
    private void UpdateResultRewardPresentation()
    {
        var elapsed = (float)(Clock.UnscaledTime - resultRevealStartTime);
        var panel = Maths.Clamp01(elapsed / 0.28f);
        resultCanvas.Opacity = panel;
        Fit(Root, SmallPrint, MathF.Max(MathF.Max(RoomTakenBy(Ui.SessionStrip.Root), RoomTakenBy(Ui.InternetRoom.Root)), SideMargin),
            SelectionMarker.RoomTaken);
        Root.Scale *= 0.94f + 0.06f * panel;
        var reward = Maths.Clamp01((elapsed - 0.24f) / 0.72f);
        resultRewardCard.Opacity = reward;
        resultRewardCard.Rect.Scale = new(0.86f + 0.14f * reward);
        var mastery = Maths.Clamp01((elapsed - 0.62f) / 0.78f);
        resultMasteryCard.Opacity = mastery;
        resultMasteryCard.Rect.Scale = new(0.9f + 0.1f * mastery);

        var won = Game.MetaReward;
        resultRewardText.Text = resultRewardCopy.Of((Game.IsRunComplete, Maths.RoundToInt(reward * won.RunShards),
            Maths.RoundToInt(reward * won.RelicShards), Maths.RoundToInt(won.PreviousVault + (won.NewVault - won.PreviousVault) * reward)));
        var experience = Maths.RoundToInt(won.PreviousExperience + (won.NewExperience - won.PreviousExperience) * mastery);
        resultMasteryText.Text = resultMasteryCopy.Of((HeroRoleCatalog.Get(Game.ResultRole).DisplayName,
            mastery >= 1f ? won.NewLevel : won.PreviousLevel, Maths.RoundToInt(mastery * won.Experience), experience,
            won.LeveledUp && mastery >= 0.9f ? won.NewLevel : null));
        resultMasteryFill.Fill = mastery * MetaProgression.GetMasteryProgress(experience);
    }

    private void ConfigureResultNavigation()
    {
        ConfigureChoiceRow(Party.Cards, null);
        ConfigureChoiceRow(Rematch.Buttons, null);
        for (var i = 0; i < ResultParty.ResultCards; i++)
            if (IsUsable(Party.Cards[i]))
            {
                var card = Party.Cards[i];
                SetExplicitNavigation(card, Ui.SessionStrip.FirstControl ?? card, AvailableResultRowTarget(Rematch.Buttons, i) ?? card,
                    card.Navigation.Left, card.Navigation.Right);
            }

        for (var i = 0; i < Rematch.Buttons.Length; i++)
            if (IsUsable(Rematch.Buttons[i]))
                LeadUp(Rematch.Buttons[i], AvailableResultRowTarget(Party.Cards, Rematch.Buttons[i] == Rematch.RestartButton
                    ? Math.Clamp(Party.SelectedIndex, 0, ResultParty.ResultCards - 1) : i) ?? Rematch.Buttons[i]);
        if (Ui.InternetRoom.FirstControl is { } voice)
            LeadUp(Rematch.RestartButton, voice);
    }

    /// <summary>The first usable control of a row, from a place on and around.</summary>
    private static UiButton? AvailableResultRowTarget(UiButton[] row, int start)
    {
        for (var i = 0; i < row.Length; i++)
            if (row[(start + i) % row.Length] is var control && IsUsable(control))
                return control;
        return null;
    }

    /// <summary>The control of the result screen that should have the focus.</summary>
    private UiSelectable? ResultFocusFallback()
    {
        if (AvailableResultRowTarget(Party.Cards, Party.SelectedIndex) is { } card)
            return IsUsable(Party.Cards[Party.SelectedIndex]) ? card : AvailableResultRowTarget(Party.Cards, 0);
        return Rematch.DefaultControl;
    }
}
