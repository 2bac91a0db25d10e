/*
 * Points from the edge of the screen at boss events whose place in the world lies outside the
 * picture. Each update method reads the state that the enemy code publishes, turns a world
 * position into a viewport point, and hides its sign when there is no camera or nothing unseen to
 * point at; otherwise it makes the sign on first use, writes it and places it. The resume sign has
 * two stages: a countdown fills the handoff fields, and once it is over the handoff method keeps
 * the same sign on the announced attack. PlaceEdgeGuidance reserves each place it gives, so
 * earlier callers get the better ones.
 */
namespace Pellwicks.Tovrin.UiWorld;

// Signs for what a boss does outside the picture: at whom it aims, how it will answer, and when it attacks again.
public sealed partial class TovrinWorldUi
{
    private const float HandoffNetworkWait = 0.65f; // for the announced attack to arrive from the host
    /// <summary>
    /// How far along a lane from its origin the point lies at which the lane's sign aims.
    /// </summary>
    private const float LaneReach = 8.6f;
    private const float BossLift = 1f;

    private static readonly Color ResumeColor = new(0.42f, 1f, 0.86f);
    private static readonly Color PressureColor = new(1f, 0.38f, 0.08f);

    private readonly List<BossFissureTargetIndicator.ActiveTarget> bossTargets = [];
    private readonly List<BossRuneLaneSnapshot> bossRuneLanes = [];
    private readonly List<DangerIndicator> bossRuneLaneIndicators = [];
    private DangerIndicator? bossTargetIndicator;
    private DangerIndicator? bossRuneAdaptIndicator;
    private DangerIndicator? bossRecoveryResumeIndicator;

    // The attack with which a boss resumes, from its announcement to its end.
    private NetworkEnemyAction handoffAction;
    /// <summary>
    /// Where the boss stood in the last countdown frame that showed the sign. It stands in when no
    /// boss is found during the handoff.
    /// </summary>
    private Vector3 handoffPosition;
    /// <summary>
    /// The sign's last place, handed back as the desired one, so that it stays put while that place
    /// is free.
    /// </summary>
    private Vector2 handoffEdge;
    private double handoffUntil; // on the unscaled clock
    /// <summary>
    /// Set once the announced attack has been seen to telegraph. From then on the end of the
    /// telegraph ends the sign, while before it the sign may still wait.
    /// </summary>
    private bool hasHandoffStarted;
    /// <summary>
    /// True only while the sign shows the running attack itself, not the countdown or the wait
    /// before it.
    /// </summary>
    private bool isHandoffShown;

    /// <summary>
    /// The lambdas of these readouts are static and can capture nothing, so whatever the text
    /// depends on has to be part of the value given to Of.
    /// </summary>
    private readonly Readout<(string Direction, HeroRoleId Role, bool IsLocal)> bossTargetCopy = new(static target => target.IsLocal
        ? $"[{target.Direction}] 나를 노림\n{CombatHudText.RoleName(target.Role)} · 보스 표적\n범위 밖으로 회피"
        : $"[{target.Direction}] 보스 표적\n{CombatHudText.RoleName(target.Role)} · 동료 위치 확인\n범위 밖으로 회피");

    /// <summary>
    /// Only the part of the summary before the arrow is used: "A → B" gives "A", and a summary
    /// without an arrow stays whole.
    /// </summary>
    private readonly Readout<(string Direction, string Summary, NetworkEnemyAction Action)> adaptCopy = new(static answer =>
        $"[{answer.Direction}] {answer.Summary.Split('→')[0].Trim()}\n{CombatHudText.AttackWarning(answer.Action, phaseTwo: false)}");

    private readonly Readout<(string Direction, float Remaining)> resumeCopy = new(static resume =>
        $"[{resume.Direction}] {CombatHudText.BossResumeTitle}\n공격까지 {resume.Remaining:0.0}초 · 대열 정비");

    private readonly Readout<(string Direction, string Attack)> imminentCopy = new(static attack =>
        $"[{attack.Direction}] 공격 임박\n{attack.Attack} · 대비하세요");

    private readonly Readout<(string Direction, string Attack, string Advice, int Percent)> handoffCopy = new(static attack =>
        $"[{attack.Direction}] {attack.Attack}\n{attack.Advice} · {attack.Percent}%");

    private void UpdateBossTargetIndicator()
    {
        BossFissureTargetIndicator.CopyActiveTargets(bossTargets);
        if (App.Graphics.GameCamera is not { } camera || FindUnseenTarget(camera) is not { } target)
        {
            bossTargetIndicator?.Hide();
            return;
        }

        var sign = bossTargetIndicator ??= new(overlayRoot, "Offscreen Boss Target", new(0.055f, 0.018f, 0.035f, 0.97f), bar: 9f,
            TovrinUiFonts.Emphasis);
        var direction = ScreenDirection(camera.WorldToViewport(target.Position));
        sign.Show();
        sign.Accent.Color = HeroRoleCatalog.Get(target.Role).AccentColor;
        sign.Label.Text = bossTargetCopy.Of((ScreenDirectionKorean(direction), target.Role, target.Local));
        sign.Label.FontSize = App.IsMobile ? 20 : ReadableSize(14f, 18, 28);
        sign.Fit(292f, MathF.Min(safeRoot.Width - 32f, 500f), 64f);
        Pulse(sign, full: 0.055f, reduced: 0.016f, speed: 8.5f);
        PlaceAtEdge(sign, direction, aside: -68f, new(142f, 82f), new(142f, 122f));
    }

    /// <summary>The player's own hero comes first.</summary>
    private BossFissureTargetIndicator.ActiveTarget? FindUnseenTarget(Camera camera)
    {
        // An unseen ally is only remembered, because the local hero may still follow in the list.
        // With an unseen ally first and the unseen local hero second, the second is returned; null
        // means that each target is in view.
        BossFissureTargetIndicator.ActiveTarget? other = null;
        foreach (var target in bossTargets)
        {
            if (IsInsideCombatViewport(camera.WorldToViewport(target.Position)))
                continue;
            if (target.Local)
                return target;
            other ??= target;
        }

        return other;
    }

    private void UpdateBossRuneAdaptOffscreen()
    {
        var sequence = NetworkEnemyAgent.BossRuneAdaptAnnouncementSequence;
        var position = NetworkEnemyAgent.BossRuneAdaptAnnouncementPosition;
        // The pattern with var matches any value, so it only names the viewport point. When the
        // whole condition is false, the point has been computed and can be used below.
        if (sequence <= 0 || App.Graphics.GameCamera is not { } camera || camera.WorldToViewport(position) is var seen
                && IsInsideCombatViewport(seen))
        {
            bossRuneAdaptIndicator?.Hide();
            return;
        }

        var sign = bossRuneAdaptIndicator ??= new(overlayRoot, "Offscreen Boss Rune Adapt", new(0.045f, 0.018f, 0.065f, 0.97f), bar: 9f, font);
        var (direction, action) = (ScreenDirection(seen), NetworkEnemyAgent.BossRuneAdaptAnnouncementAction);
        sign.Show();
        sign.Accent.Color = NetworkEnemyAgent.BossRuneAdaptColor(action);
        sign.Label.Text = adaptCopy.Of((ScreenDirectionKorean(direction), NetworkEnemyAgent.BossRuneAdaptSummary, action));
        ShowAnnouncementSign(sign, direction, aside: 76f, pulse: (0.05f, 0.015f, 8f), side: 170f);
        CombatFeedback.PlayBossRuneAdaptOffscreen(action, position, sequence); // sounds once for each announcement
    }

    private void UpdateBossRecoveryResumeOffscreen()
    {
        // While grace time remains, this method owns the sign. In the first frame without it the
        // handoff takes over, and it also runs when nothing was announced, where it finds no shown
        // sign and only clears its state.
        var remaining = NetworkEnemyAgent.BossRecoveryResumeGraceRemaining;
        if (NetworkEnemyAgent.BossRecoveryResumeAnnouncementSequence <= 0 || remaining <= 0f)
        {
            UpdateBossRecoveryResumeAttackHandoff();
            return;
        }

        var position = FindBoss()?.Position ?? default;
        if (App.Graphics.GameCamera is not { } camera || camera.WorldToViewport(position) is var seen && IsInsideCombatViewport(seen))
        {
            // A sign hidden here stays hidden after the countdown too, since the handoff only
            // continues one that is still shown. A boss in view when the grace ends therefore gets
            // no sign for its attack.
            bossRecoveryResumeIndicator?.Hide();
            return;
        }

        var sign = bossRecoveryResumeIndicator ??= new(overlayRoot, "Offscreen Warden Resume", new(0.018f, 0.052f, 0.065f, 0.97f), bar: 9f,
            font);
        var direction = ScreenDirection(seen);
        // Has to come before Show. A sign that was hidden until now begins a new announcement and
        // drops the mark of an earlier attack; with the mark left standing, the handoff would end
        // before the new telegraph arrives.
        hasHandoffStarted &= sign.IsShown;
        sign.Show();
        sign.Accent.Color = ResumeColor;
        sign.Label.Text = resumeCopy.Of((ScreenDirectionKorean(direction), Readout.Tenths(remaining)));
        ShowAnnouncementSign(sign, direction, aside: -76f, pulse: (0.04f, 0.012f, 10f), side: 168f);
        // Only these two attacks are followed beyond the countdown. Any other leaves the field as
        // it is, and if that is None, the handoff hides the sign in its first frame.
        if (NetworkEnemyAgent.BossRecoveryResumeFollowUpAction is var next and (NetworkEnemyAction.BossPrismSweep or NetworkEnemyAction.BossPrismCage))
            handoffAction = next;
        (handoffPosition, handoffEdge, isHandoffShown) = (position, sign.Root.AnchoredPosition, false);
        // Renewed in each countdown frame that shows the sign. At time 10 with 0.5 s remaining,
        // the attack has until 11.15 to begin.
        handoffUntil = Clock.UnscaledTime + remaining + HandoffNetworkWait;
    }

    /// <summary>Sizes a sign of two short lines, and keeps it off the corners.</summary>
    private void ShowAnnouncementSign(DangerIndicator sign, Vector2 direction, float aside, (float Full, float Reduced, float Speed) pulse,
        float side)
    {
        sign.Label.FontSize = App.IsMobile ? 15 : ReadableSize(14f, 15, 28);
        sign.Fit(304f, MathF.Min(safeRoot.Width - 32f, 560f), 64f);
        Pulse(sign, pulse.Full, pulse.Reduced, pulse.Speed);
        var (low, high) = App.IsMobile ? (310f, 280f) : (96f, 136f);
        PlaceAtEdge(sign, direction, aside, new(side, low), new(side, high));
    }

    /// <summary>Keeps pointing at the boss until the announced attack has run.</summary>
    private void UpdateBossRecoveryResumeAttackHandoff()
    {
        // Cleared before any return, so that a sign which ends or still waits no longer claims the
        // attack for itself.
        isHandoffShown = false;
        if (bossRecoveryResumeIndicator is not { IsShown: true } sign)
        {
            // Forgets the attack, so that a later countdown does not follow an old one.
            handoffAction = NetworkEnemyAction.None;
            return;
        }

        var boss = FindBoss();
        // The action has to match as well: another attack of the boss does not count as the
        // announced one.
        var isAttacking = boss != null && boss.IsTelegraphingAttack && boss.CurrentWarningAction == handoffAction;
        // Three things end the sign: no attack to follow, a deadline that has passed, or a
        // telegraph that was seen and is now over. Before the telegraph has been seen, its absence
        // only means waiting.
        var hasEnded = handoffAction == NetworkEnemyAction.None || Clock.UnscaledTime > handoffUntil || (hasHandoffStarted && !isAttacking);
        // Coming into view ends the sign as well, and for good, since a hidden sign is not taken
        // up again by this method.
        if (hasEnded || App.Graphics.GameCamera is not { } camera
            || camera.WorldToViewport(boss != null ? boss.Position + Vectors.Up * BossLift : handoffPosition) is var seen
                && IsInsideCombatViewport(seen))
        {
            sign.Hide();
            return;
        }

        var direction = ScreenDirection(seen);
        var (sector, attack) = (ScreenDirectionKorean(direction), CombatHudText.AttackName(handoffAction, phaseTwo: false));
        sign.Accent.Color = isAttacking ? NetworkEnemyAgent.BossRuneAdaptColor(handoffAction) : ResumeColor;
        sign.Label.Text = isAttacking
            ? handoffCopy.Of((sector, attack, HandoffAdvice(boss!), Maths.RoundToInt(boss!.AttackTelegraphProgress * 100f)))
            : imminentCopy.Of((sector, attack));
        // The new place is stored as the next desired one. The direction only steers the search
        // for another place when this one is taken.
        sign.Root.AnchoredPosition = handoffEdge = PlaceEdgeGuidance(sign.Root, handoffEdge, direction, out _);
        Pulse(sign, full: 0.05f, reduced: 0.015f, speed: 9f);
        // While waiting, the deadline is left alone, so an attack that does not come lets the sign
        // run out.
        if (!isAttacking)
            return;
        isHandoffShown = hasHandoffStarted = true;
        // Moved ahead in each attacking frame, by at least 0.2 s, so that the deadline of the wait
        // does not cut off a running telegraph. Its end is noticed through hasHandoffStarted
        // instead.
        handoffUntil = Clock.UnscaledTime + MathF.Max(EnemyAttackTiming.Windup(handoffAction, boss: true), 0.2f);
    }

    /// <summary>
    /// Called only while the attack telegraphs, so the action is the cage or the sweep. The cage
    /// has one fixed answer, while the sweep names the quadrant to move to, worked out from where
    /// the player stands now.
    /// </summary>
    private string HandoffAdvice(EnemyAgent boss)
    {
        if (handoffAction == NetworkEnemyAction.BossPrismCage)
            return CombatHudText.AttackCounter(handoffAction, phaseTwo: false);
        var hero = game.Player.Position;
        string quadrant;
        // The marker in the world is asked when it belongs to this boss, otherwise the geometry is
        // asked directly. Both also give the name of the quadrant.
        var safe = boss == bossPrismSweepWorldMarkerSource && bossPrismSweepWorldMarker.Exists()
            ? bossPrismSweepWorldMarker.ResolveSafePosition(boss.CurrentPrismCenter, boss.CurrentPrismDirection, hero, out quadrant)
            : PrismGeometry.NearestPrismSweepSafePosition(boss.CurrentPrismCenter, boss.CurrentPrismDirection, hero, out quadrant);
        // A place outside the arena cannot be walked to, so the general counter is shown instead
        // of a quadrant.
        return BossPrismSweepSafeMarker.IsInsidePlayableArena(safe)
            ? CombatHudText.SweepMove(quadrant)
            : CombatHudText.AttackCounter(handoffAction, phaseTwo: false);
    }

    /// <summary>The sign of the boss's return shows this attack already.</summary>
    private bool IsBossRecoveryResumeHandoffThreat(EnemyAgent enemy)
        => isHandoffShown && enemy.IsBoss && enemy.CurrentWarningAction == handoffAction;

    /// <summary>
    /// Signs are pooled by their index in the list of lanes. Those beyond the current count are
    /// hidden, not removed, and without a camera the count is zero, which hides them all.
    /// </summary>
    private void UpdateBossRuneLaneGuidance()
    {
        EnemyAttackTelegraph.CopyActiveBossRuneLanes(bossRuneLanes);
        var camera = App.Graphics.GameCamera;
        var count = camera == null ? 0 : bossRuneLanes.Count;
        var targets = 0;
        for (var i = 0; i < count; i++)
            ShowRuneLane(i, bossRuneLanes[i], camera!, ref targets);
        for (var i = count; i < bossRuneLaneIndicators.Count; i++)
            bossRuneLaneIndicators[i].Hide();
    }

    /// <summary>
    /// The count of target lanes is passed by reference through all calls of one update, because
    /// the phone layout puts the first target sign to the left and later ones to the right.
    /// </summary>
    private void ShowRuneLane(int index, in BossRuneLaneSnapshot lane, Camera camera, ref int targets)
    {
        while (bossRuneLaneIndicators.Count <= index)
            bossRuneLaneIndicators.Add(new(overlayRoot, "Boss Rune Edge Guidance", new(0.035f, 0.022f, 0.06f, 0.96f), bar: 7f,
                TovrinUiFonts.Emphasis));
        var sign = bossRuneLaneIndicators[index];
        var seen = camera.WorldToViewport(lane.Origin + lane.Direction * LaneReach + Vectors.Up * GroundLift);
        // A point behind the camera is projected mirrored, so the way is turned round: a viewport
        // X of 0.7 with negative depth gives -0.2, to the left.
        var way = new Vector2(seen.X - 0.5f, seen.Y - 0.5f) * (seen.Z < 0f ? -1f : 1f);
        // When the point falls almost on the middle of the picture, the lane's own direction on
        // the ground is used, with its X and Z as right and up.
        var direction = way.LengthSquared() >= 0.001f ? way.Normalized() : new Vector2(lane.Direction.X, lane.Direction.Z).Normalized();

        var isTarget = lane.Kind == BossRuneLaneKind.Target;
        sign.Show();
        sign.Accent.Color = isTarget ? HeroRoleCatalog.Get(lane.Role).AccentColor : PressureColor;
        sign.Label.Text = CombatHudText.RuneLane(lane.Kind, lane.Role, ScreenDirectionKorean(direction));
        sign.Label.FontSize = App.IsMobile ? 18 : ReadableSize(14f, 18, 28);
        sign.Fit(260f, MathF.Min(safeRoot.Width - 32f, 500f), 60f);
        Pulse(sign, full: 0.032f, reduced: 0.01f, speed: 7.5f, offset: index);

        var half = safeRoot.Size * 0.5f;
        var (low, high) = App.IsMobile ? (286f, 260f) : (110f, 150f);
        // Moves neighbours apart across their direction, so that lanes pointing the same way do
        // not ask for the same spot. For a direction straight to the right, even indexes go 30
        // down and odd ones 30 up.
        var edge = ProjectToSafeEdge(direction) + new Vector2(-direction.Y, direction.X) * (index % 2 == 0 ? -30f : 30f);
        var desired = new Vector2(Fit(edge.X, 112f - half.X, half.X - 112f), Fit(edge.Y, low - half.Y, half.Y - high));
        // The clamp above stops at half.Y - high, so a difference of at most 1 means that the sign
        // wants the upper edge. Target signs then go near the middle, the others to the side and
        // farther down.
        if (App.IsMobile && half.Y - high - desired.Y <= 1f) // on a phone the upper edge has little room
            desired = isTarget ? desired with { X = targets == 0 ? -118f : 118f }
                : new((direction.X < 0f ? -1f : 1f) * (half.X - 112f), half.Y - 350f);
        // Counted only after the place was chosen, so the first target still sees zero.
        if (isTarget)
            targets++;
        sign.Root.AnchoredPosition = PlaceEdgeGuidance(sign.Root, desired, direction, out _, BottomClearance);
    }
}
