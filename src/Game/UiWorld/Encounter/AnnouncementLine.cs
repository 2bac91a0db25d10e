namespace Pellwicks.Tovrin.UiWorld;

/// <summary>The one line that says what matters most right now.</summary>
internal sealed class AnnouncementLine
{
    private const float Top = -22f;
    private const float LeastHeight = 42f;
    private const float LeastWidthBesideStatus = 420f;
    private const float SecondsToRead = 0.6f; // what would be gone sooner does not begin

    private static readonly Color WaveColor = new(0.9f, 0.92f, 1f);
    private static readonly Color GoldColor = new(1f, 0.84f, 0.28f);
    private static readonly Color SuccessColor = new(0.48f, 1f, 0.88f);
    private static readonly Color VictoryColor = new(0.48f, 1f, 0.82f);
    private static readonly Color VoteColor = new(0.86f, 0.76f, 1f);

    private readonly OverlayCanvas canvas;
    private readonly TovrinGame game;
    private readonly SweepGuidance sweep;
    private readonly UiRect contrast; // the sky behind the line can be as bright as the line
    private readonly UiLabel line;
    private readonly RelicVoteLine vote;
    private Notice announced;

    private enum Notice { None, AttackWarning, Boss, Room, SpawnProtection, Other }

    public AnnouncementLine(OverlayCanvas canvas, SweepGuidance sweep)
    {
        (this.canvas, game, this.sweep) = (canvas, canvas.Game, sweep);
        contrast = OverlayCanvas.CreatePanel("Announcement Contrast", canvas.Root, new(0.012f, 0.018f, 0.045f, 0.72f)).Rect;
        line = canvas.CreateRimmedText("Rift Announcement", 22, rim: 2f, rimAlpha: 0.96f);
        vote = new(isShort: canvas.IsMobile || game.App.Options.HasArgument("-tovrinSpecialistRelicVoteVisualCapture"));
        canvas.Hud.Register(HudKind.Urgent, line.Rect);
    }

    public UiRect Rect => line.Rect;

    public bool BossAttackWarningActive => announced == Notice.AttackWarning;

    /// <summary>The line gets the room beside the status panel, which in a small window reaches the middle of the screen.</summary>
    public bool IsCombatNotice => announced is Notice.AttackWarning or Notice.Boss || (announced != Notice.None && !canvas.IsMobile);

    public void Update()
    {
        line.Rect.Place(OverlayCanvas.TopCenter, new(0f, Top), new(1080f, LeastHeight));
        var last = announced;
        announced = Notice.None;
        line.Owner.ActiveSelf = AnnounceBossScene() || AnnounceVote() || AnnounceAttack() || AnnounceBossState() || AnnounceRoom(last);
        FitContrast();
    }

    /// <summary>Gives the line the room between the status panel and a right edge, and returns its lower edge.</summary>
    public float LayoutAsCombatNotice(float right)
    {
        if (!canvas.IsMobile)
            line.FontSize = canvas.ReadableSize(22, 32, pixels: 16f);
        var safe = canvas.Safe;
        var (left, y) = (safe.X + 18f, Top);
        if (canvas.Hud.TryFind(HudKind.Status, out var status))
        {
            left = MathF.Max(left, status.Max.X + 16f);
            if (right - left < LeastWidthBesideStatus)
                (left, y) = (safe.X + 18f, MathF.Min(y, status.Y - safe.Max.Y - 16f));
        }

        Rect.Width = MathF.Max(right - left, 1f);
        Rect.Height = MathF.Max(LeastHeight, MathF.Ceiling(line.PreferredHeight) + 8f);
        Rect.AnchoredPosition = new((left + right) * 0.5f, y);
        FitContrast();
        return y - Rect.Height;
    }

    private void FitContrast()
    {
        contrast.Owner.ActiveSelf = line.Owner.ActiveSelf;
        contrast.Place(OverlayCanvas.TopCenter, Rect.AnchoredPosition, Rect.Size with { X = MathF.Min(Rect.Width, line.PreferredWidth + 24f) });
    }

    private bool Announce(Notice notice, ReadOnlySpan<char> text, Color color, int size = 22)
    {
        announced = notice;
        line.SetText(text);
        (line.Color, line.FontSize) = (color, size);
        return true;
    }

    private bool AnnounceBossScene()
    {
        if (game.IsBossCinematicPlaying)
            return Announce(Notice.Other, CombatHudText.VictoryAnnouncement(game.IsBossFinisherActive && !game.BossFinisherImpactTriggered,
                game.IsBossRewardCollected, game.IsBossRewardAttracting, game.BossKoreanName, game.BossRewardDisplayName, game.BossReward),
                game.BossFinisherImpactTriggered ? VictoryColor : new(1f, 0.82f, 0.24f));
        if (game.IsRiftWardenArrivalActive)
        {
            var progress = Maths.Clamp01(game.RiftWardenArrivalProgress);
            return Announce(Notice.Other, game.RiftWardenArrivalTitle, new(0.25f + 0.57f * progress, 0.88f - 0.46f * progress, 1f));
        }

        if (game.IsSpecialistArrivalActive)
            return Announce(Notice.Boss, game.SpecialistArrival.Title, game.SpecialistArrival.Color, 20);
        if (game.BossArrivalRemaining > 0f)
            return Announce(Notice.Boss, CombatHudText.BossArrival(game.BossKoreanName), new(1f, 0.45f, 0.58f));
        return game.IsSpecialistPurificationActive && Announce(Notice.Boss, game.SpecialistPurification.Title, game.SpecialistPurification.Color, 20);
    }

    private bool AnnounceVote() => NetworkExpeditionState.Active switch
    {
        { SpecialistRelicVote.Active: true } party => Announce(Notice.Other, vote.Question(party), VoteColor, 18),
        { SpecialistRelicVote: { Resolved: true, Winner: >= 0 and <= 2 } won, SpecialistRelicVoteRemaining: > 0f }
            => Announce(Notice.Other, RelicVoteLine.Result(won.Offer(won.Winner)), VictoryColor, 20),
        _ => false,
    };

    /// <summary>Of all warnings the most urgent one.</summary>
    private bool AnnounceAttack()
    {
        EnemyAgent? attacker = null;
        foreach (var enemy in game.Enemies)
            if (enemy.Exists() && enemy.IsTelegraphingAttack
                && (attacker == null || enemy.AttackWarningPriority > attacker.AttackWarningPriority))
                attacker = enemy;
        if (attacker == null)
            return false;

        var isSweep = attacker.CurrentWarningAction == NetworkEnemyAction.BossPrismSweep;
        var header = FrameText.Of($"! {sweep.PresentedBossAttackWarning(attacker)} // {Maths.RoundToInt(attacker.AttackTelegraphProgress * 100f)}%");
        if (isSweep && attacker.AttackTelegraphRemaining > 0f)
            header = FrameText.Of($"{header}\n{CombatHudText.SweepWarningRemaining(attacker.AttackTelegraphRemaining)}");
        if (isSweep && sweep.SweepSafeRouteVisibilityHint(attacker) is not "" and var hint)
            header = FrameText.Of($"{header}\n{hint}");
        return Announce(Notice.AttackWarning, header, attacker.AttackWarningPriority >= 5 ? new(1f, 0.68f, 0.28f) : new(1f, 0.78f, 0.38f));
    }

    private bool AnnounceBossState()
    {
        if (game.IsSpecialistPhasePresentationActive)
            return Announce(Notice.Boss, game.SpecialistPhase.Title, game.SpecialistPhase.Color, 20);
        foreach (var enemy in game.Enemies)
            if (enemy.Exists() && enemy is { IsBoss: true, IsDying: false, IsFinalExecutionActive: true, FinalExecutionRemaining: > 0f })
                return Announce(Notice.Boss, CombatHudText.ExecutionOpportunity(enemy.FinalExecutionRemaining), GoldColor);
        if (EnemyAnnouncements.FinalExecutionTimeoutAnnouncementRemaining > 0f)
            return Announce(Notice.Boss, CombatHudText.ExecutionTimeout, new(1f, 0.24f, 0.3f));

        var followUp = EnemyAnnouncements.BossRuneAdaptSummary;
        var trinitySize = string.IsNullOrEmpty(followUp) ? 22 : 19;
        if (EnemyAnnouncements.TrinityBreakAnnouncementRemaining > 0f)
            return Announce(Notice.Boss, CombatHudText.TrinityResult(cleared: false, followUp), new(1f, 0.3f, 0.38f), trinitySize);
        if (EnemyAnnouncements.TrinityClearAnnouncementRemaining > 0f)
            return Announce(Notice.Boss, CombatHudText.TrinityResult(cleared: true, followUp), SuccessColor, trinitySize);
        if (EnemyAnnouncements.BossRecoveryResumeGraceRemaining > 0f)
            return Announce(Notice.Boss, CombatHudText.BossResume(EnemyAnnouncements.BossRecoveryResumeGraceRemaining),
                SuccessColor, 19);
        if (EnemyAnnouncements.IsBossRecoveryPacingActive)
            return Announce(Notice.Boss, CombatHudText.BossRecovery(EnemyAnnouncements.BossRecoveryQueuedFollowUpPreserved),
                new(0.42f, 0.72f, 1f), 19);
        return EnemyAnnouncements.BossRuneAdaptAnnouncementRemaining > 0f
            && Announce(Notice.Boss, FrameText.Of($"{CombatHudText.BossAdaptTitle} · {followUp}"), new(0.72f, 0.48f, 1f), 19);
    }

    private bool AnnounceRoom(Notice last)
    {
        if (CanBeRead(Notice.Room, game.WaveStartRemaining))
            return Announce(Notice.Room, FrameText.Of($"구역 {game.Wave} · {game.CurrentRoomKoreanName}"), WaveColor);
        if (CanBeRead(Notice.SpawnProtection, game.SpawnProtectionRemaining)) // it outlasts the room's name
            return Announce(Notice.SpawnProtection, CombatHudText.SpawnProtection(game.SpawnProtectionRemaining), new(0.68f, 1f, 1f));
        return game.PartyCommandRemaining > 0f && Announce(Notice.Other,
            CombatHudText.PartyCommandNotice(game.PartyCommandKind, game.IsReviveCommand, game.PartyCommandRemaining), new(0.42f, 0.9f, 1f));

        bool CanBeRead(Notice notice, float remaining) => remaining > (notice == last ? 0f : SecondsToRead);
    }
}
