/*
 * Covers the screen while the session recovers its host, with a card that shows the stage, four
 * steps and a progress bar, and a small notice once the fight can go on. LateRefresh drives it all
 * from the session's current stage: it fades the group in, chooses between card and notice, turns
 * the runes and fills in the texts. The notice must be laid out before ShowStage, because it
 * compares the session's transition sequence with the one that ShowStage stores. WorldUi also
 * holds the notice's layout method as a callback.
 */
using Stage = Pellwicks.Tovrin.Session.HostRecoveryTransitionStage;

namespace Pellwicks.Tovrin.UiRun;

/// <summary>While the party looks for a new host: shows that the game is not frozen, how far it has come, and when it can be played again.</summary>
public sealed class HostRecoveryOverlay : ScreenPanel
{
    private const float FadePerSecond = 5f;
    private const float ProgressPerSecond = 0.8f;
    private const float TextLeft = 245f;

    private static readonly Vector2 CardSize = new(790f, 310f);
    private static readonly Vector2 NoticeSize = new(450f, 100f);
    private static readonly Vector2 RunePlace = new(132f, 0f);
    private static readonly Color WorkingColor = new(0.25f, 0.86f, 1f);
    private static readonly Color CompleteColor = new(0.3f, 1f, 0.66f);
    private static readonly Color FailedColor = new(1f, 0.3f, 0.42f);
    private static readonly Color PendingStepColor = new(0.35f, 0.42f, 0.58f);
    private static readonly string[] StepNames = ["01 연결", "02 방장", "03 파티", "04 복원"];

    private readonly UiGroup group;
    private readonly UiImage backdrop, progressFill;
    private readonly UiRect card, recoveryGlyphOuter, recoveryGlyphInner, recoveryCompletePanel;
    private readonly UiLabel titleText, stageText, detailText, inputText;
    private readonly UiLabel[] stepTexts = new UiLabel[StepNames.Length];
    /// <summary>
    /// The sequence that ShowStage handled last. A different number in the session marks a
    /// transition not yet shown; both the notice and the reset of the bar depend on it.
    /// </summary>
    private int lastRecoveryTransitionSequence;

    public HostRecoveryOverlay(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreatePanel("Host Recovery Transition", SafeRoot, new(0.006f, 0.01f, 0.035f));
        Root.Stretch();
        (backdrop, group) = (Root.Get<UiImage>()!, Root.Add<UiGroup>());
        (backdrop.Rounding, group.Opacity) = (0f, 0f);

        card = CreatePanel("Recovery Frame", Root, new(0.018f, 0.035f, 0.09f, 0.98f));
        card.Size = CardSize;
        CreatePanel("Top Rift Accent", card, new(0.22f, 0.86f, 1f)).Place(TopCenter, Vector2.Zero, new(CardSize.X, 4f));
        CreatePanel("Bottom Rift Accent", card, new(0.48f, 0.3f, 1f, 0.9f)).Place(BottomCenter, Vector2.Zero, new(CardSize.X, 3f));
        // Both frames and the core share one centre, RunePlace, left of the texts, which begin at
        // TextLeft.
        recoveryGlyphOuter = BuildRecoveryRuneFrame("Outer Recovery Rune", 154f, new(0.2f, 0.85f, 1f, 0.9f), thickness: 4f);
        recoveryGlyphInner = BuildRecoveryRuneFrame("Inner Recovery Rune", 104f, new(0.55f, 0.34f, 1f, 0.9f), thickness: 3f);
        var core = CreatePanel("Recovery Rune Core", card, new(0.3f, 0.92f, 1f, 0.92f));
        core.Place(MiddleLeft, RunePlace, new(18f), Center);
        (core.Angle, core.Get<UiImage>()!.Rounding) = (45f, 0f);

        titleText = Line("Recovery Title", card, 27, Color.White, TopLeft, new(TextLeft, -34f), new(520f, 48f));
        stageText = Line("Recovery Stage", card, 18, new(0.42f, 0.9f, 1f), TopLeft, new(TextLeft, -90f), new(520f, 36f));
        detailText = Line("Recovery Detail", card, 16, new(0.7f, 0.78f, 0.94f), TopLeft, new(TextLeft, -131f), new(520f, 32f));
        inputText = Line("Recovery Input Lock", card, 14, new(0.8f, 0.84f, 0.96f), BottomLeft, new(TextLeft, 16f), new(520f, 32f));
        var track = CreatePanel("Recovery Progress", card, new(0.035f, 0.055f, 0.12f));
        track.Place(TopLeft, new(TextLeft, -181f), new(500f, 13f));
        progressFill = CreatePanel("Recovery Progress Fill", track, WorkingColor).Get<UiImage>()!;
        progressFill.Rect.Stretch(1f);
        progressFill.Fill = 0f;
        // Steps stand 125 apart and are 118 wide, at x = 245, 370, 495 and 620, which leaves a gap
        // of 7 and ends at 738 inside the card's 790.
        for (var i = 0; i < stepTexts.Length; i++)
        {
            stepTexts[i] = Line($"Recovery Step {i + 1}", card, 14, PendingStepColor, BottomLeft, new(TextLeft + 125f * i, 82f), new(118f, 26f));
            (stepTexts[i].Text, stepTexts[i].Alignment) = (StepNames[i], TextAlignment.MiddleCenter);
        }

        var notice = recoveryCompletePanel = CreatePanel("Recovery Complete Notice", Root, new(0.018f, 0.07f, 0.065f, 0.96f));
        notice.Place(TopRight, new(-28f, -190f), NoticeSize);
        Line("Complete Title", notice, 24, new(0.55f, 1f, 0.78f), TopLeft, new(18f, -10f), new(414f, 36f)).Text = "파티 연결 복구 완료";
        Line("Complete Body", notice, 16, new(0.85f, 0.95f, 0.92f), BottomLeft, new(18f, 16f), new(414f, 30f)).Text
            = "이동·공격을 다시 사용할 수 있습니다";
        CreatePanel("Complete Progress", notice, CompleteColor).Place(BottomCenter, Vector2.Zero, new(NoticeSize.X, 3f));
        // Both start hidden. The notice's own flag matters later, as it decides whether a notice
        // already up may stay.
        Root.Owner.ActiveSelf = notice.Owner.ActiveSelf = false;
        // The same method runs from LateRefresh, so it must give a correct result whenever it is
        // called.
        WorldUi.RegisterRecoveryNoticeHud(notice, LayoutRecoveryCompleteNotice);

        static UiLabel Line(string name, UiRect parent, int size, Color color, Vector2 corner, Vector2 position, Vector2 room)
        {
            var line = CreateText(name, parent, size, TextAlignment.MiddleLeft, color);
            line.Rect.Place(corner, position, room);
            return line;
        }
    }

    /// <summary>It has no control, so no gamepad can press what lies beneath its card.</summary>
    public override bool HoldsFocus => IsRecoveryLocked || CurrentStage == Stage.Failed;

    /// <summary>
    /// Without a session there is no stage, and the overlay stays hidden.
    /// </summary>
    private static Stage CurrentStage => NetworkSession?.RecoveryTransitionStage ?? Stage.None;

    /// <summary>
    /// The number is the step that is lit in the row below. Waiting for a host and becoming one are
    /// two forms of step 2, so a player sees one or the other caption with the same number.
    /// </summary>
    public static string RecoveryStageCaption(Stage stage) => stage switch
    {
        Stage.Synchronizing => "복구 1/4 · 저장 지점 확인",
        Stage.WaitingForHost => "복구 2/4 · 새 방장 연결 대기",
        Stage.BecomingHost => "복구 2/4 · 새 방장 준비",
        Stage.Reconnecting => "복구 3/4 · 파티 다시 참가",
        Stage.Restoring => "복구 4/4 · 저장 지점 복원",
        Stage.Complete => "원정 진행 복원 완료",
        Stage.Failed => "안전한 대기실로 돌아갑니다",
        _ => "",
    };

    public override void Layout()
    {
        Fit(card, SmallPrint, SideMargin, SideMargin);
        // The notice shrinks to fit the safe area less 28 on each side, the same distance that it
        // keeps from the right edge.
        recoveryCompletePanel.Scale = new(FittingScale(NoticeSize, SmallPrint, SafeRoot.Size - new Vector2(56f)));
    }

    public override void LateRefresh()
    {
        var stage = CurrentStage;
        // The overlay stays active at Complete and Failed too, since both still have something to
        // show.
        Root.Owner.ActiveSelf = stage != Stage.None;
        if (stage == Stage.None)
        {
            group.Opacity = 0f; // the next one fades in from nothing
            return;
        }

        // A full fade takes 0.2 seconds, on the unscaled clock, so that it runs even when game
        // time is slowed or stopped.
        group.Opacity = Maths.MoveTowards(group.Opacity, 1f, FadePerSecond * Clock.UnscaledDelta);
        // Input is caught only while recovery locks the controls. After that, touches and clicks
        // reach the game although the overlay may still be visible.
        group.CatchesPointer = group.IsInteractable = IsRecoveryLocked;
        // At Complete the card and the dark backdrop make way, and only the notice can remain over
        // the fight.
        card.Owner.ActiveSelf = backdrop.Enabled = stage != Stage.Complete;
        // Ranges from 0.72 to 0.97 with the camera's fade, so the backdrop is never quite opaque.
        backdrop.Color = backdrop.Color.WithAlpha(0.72f + 0.25f * Maths.Clamp01(CombatCameraFeedback.RecoveryFadeAlpha));
        LayoutRecoveryCompleteNotice();
        TurnRunes();
        ShowStage(NetworkSession!, stage);
    }

    /// <summary>
    /// Restoring, Complete and Failed all count as 4, so a failure lights every step, in the colour
    /// of failure.
    /// </summary>
    private static int StepsReached(Stage stage) => stage switch
    {
        Stage.Synchronizing => 1,
        Stage.WaitingForHost or Stage.BecomingHost => 2,
        Stage.Reconnecting => 3,
        _ => 4,
    };

    /// <summary>
    /// Four thin panels make a hollow square. They are children of the frame, so turning or scaling
    /// the frame carries them along.
    /// </summary>
    private UiRect BuildRecoveryRuneFrame(string name, float size, Color color, float thickness)
    {
        var frame = CreateRect(name, card);
        frame.Place(MiddleLeft, RunePlace, new(size), Center);
        CreatePanel("Top", frame, color).Place(TopCenter, Vector2.Zero, new(size, thickness));
        CreatePanel("Bottom", frame, color).Place(BottomCenter, Vector2.Zero, new(size, thickness));
        CreatePanel("Left", frame, color).Place(MiddleLeft, Vector2.Zero, new(thickness, size));
        CreatePanel("Right", frame, color).Place(new(1f, 0.5f), Vector2.Zero, new(thickness, size));
        return frame;
    }

    private void LayoutRecoveryCompleteNotice()
    {
        // Holds only until ShowStage stores the number. The notice must therefore appear when
        // Complete arrives with a new number; if no fight is on at that moment, the number is
        // stored and a later fight does not bring the notice up.
        var isNew = NetworkSession?.RecoveryTransitionSequence != lastRecoveryTransitionSequence; // a fight that begins later needs no notice
        // Once shown, the notice stays by its own flag until the stage changes, the fight ends or
        // the replica is no longer active. After that the old number cannot bring it back.
        recoveryCompletePanel.Owner.ActiveSelf = CurrentStage == Stage.Complete && (isNew || recoveryCompletePanel.Owner.ActiveSelf)
            && Game is { IsFightOn: true, NetworkReplicaActive: true }; // a new host is alone, and its party not restored yet
        if (!IsShown(recoveryCompletePanel))
            return;
        // Placed first, then tested against the party panel, because the overlap depends on the
        // new place. If they touch, only the height changes and the notice goes below the panel.
        WorldUi.PlaceRecoveryNoticeBelowEncounter(recoveryCompletePanel);
        if (IsShown(Ui.Party.Root) && recoveryCompletePanel.ScreenRect.Overlaps(Ui.Party.Root.ScreenRect))
            recoveryCompletePanel.AnchoredPosition = recoveryCompletePanel.AnchoredPosition with { Y = -RoomTakenBy(Ui.Party.Root) };
    }

    private void TurnRunes()
    {
        var time = Clock.UnscaledTime;
        // The remainder is taken in double before the cast, so the turn stays smooth when the
        // clock has grown large. The outer frame turns 34 degrees each second, the inner one 51
        // the other way.
        recoveryGlyphOuter.Angle = (float)((45.0 - 34.0 * time) % 360.0);
        recoveryGlyphInner.Angle = (float)((45.0 + 51.0 * time) % 360.0);
        // The remainder runs from 0 to 0.36, so its distance from 0.18 goes from 0.18 to 0 and
        // back. The scale swings between 0.82 and 1 once every 1.125 seconds.
        recoveryGlyphInner.Scale = new(1f - MathF.Abs((float)(0.32 * time % 0.36) - 0.18f));
    }

    private void ShowStage(NetworkSessionLauncher session, Stage stage)
    {
        // Only a new recovery empties the bar. Later stages carry on from where it stands, and
        // this must be tested before the number is stored below.
        if (stage == Stage.Synchronizing && session.RecoveryTransitionSequence != lastRecoveryTransitionSequence)
            progressFill.Fill = 0f;
        lastRecoveryTransitionSequence = session.RecoveryTransitionSequence;
        // The bar glides to the session's progress by at most 0.8 each second, so a jump from 0 to
        // 0.4 takes half a second. Complete fills it at once, without the glide.
        progressFill.Fill = stage == Stage.Complete
            ? 1f
            : Maths.MoveTowards(progressFill.Fill, session.RecoveryTransitionProgress, ProgressPerSecond * Clock.UnscaledDelta);

        (titleText.Text, stageText.Text, detailText.Text)
            = (session.RecoveryTransitionTitle, RecoveryStageCaption(stage), session.RecoveryTransitionDetail);
        (inputText.Text, progressFill.Color) = stage switch
        {
            Stage.Complete => ("복구 완료 · 조작을 다시 사용할 수 있습니다", CompleteColor),
            Stage.Failed => ("복구 종료 · 대기실로 돌아갑니다", FailedColor),
            _ => ("조작 잠김 · 연결 복구를 기다려 주세요", WorkingColor),
        };
        titleText.Color = Color.Lerp(Color.White, progressFill.Color, 0.42f);
        // Steps already reached take a lighter tint of the bar's colour, so this loop must come
        // after that colour is set. At Reconnecting the first three are lit and the fourth stays
        // dull.
        for (var i = 0; i < stepTexts.Length; i++)
            stepTexts[i].Color = i < StepsReached(stage) ? progressFill.Color.Lighten(0.25f) : PendingStepColor;
    }
}
