/*
 * Picks the one announcement of the frame and shows a short confirmation when an enemy falls.
 * UpdateAnnouncement asks the Announce methods in order of priority; the first with something to
 * say writes the label and its kind through Announce, and the rest are not asked. OnEnemyDefeated
 * fills the confirmation and sets its deadline, and UpdateKillConfirmation finds it a free place
 * and fades it out. The reward of an executed boss skips the confirmation and waits in
 * finisherBossReward for the cinematic line. Both labels have to be built before the other methods
 * run.
 */
namespace Pellwicks.Tovrin.UiWorld;

// The one line that says what matters most right now, and the word about whom the party has just beaten.
public sealed partial class TovrinWorldUi
{
    private const float AnnouncementTop = -22f;
    private const float BossConfirmationSeconds = 1.8f;
    private const float ConfirmationSeconds = 1.05f;
    private const float ConfirmationFadeSeconds = 0.28f;

    private static readonly Color WaveColor = new(0.9f, 0.92f, 1f);
    private static readonly Color GoldColor = new(1f, 0.84f, 0.28f);
    private static readonly Color SuccessColor = new(0.48f, 1f, 0.88f);

    private UiLabel announcement = null!;
    private UiLabel killConfirmation = null!;
    /// <summary>
    /// Holds the kind chosen by the last UpdateAnnouncement, so whoever reads IsCombatNotice
    /// earlier in a frame gets the answer of the frame before.
    /// </summary>
    private Notice announced;
    private double killConfirmationVisibleUntil; // on the unscaled clock
    private int finisherBossReward;
    private bool hasShortVote;

    /// <summary>
    /// A remaining time above 0 adds a second line. AnnounceAttack passes 0 for anything but the
    /// sweep, which leaves the warning and its percentage alone.
    /// </summary>
    private readonly Readout<(string Warning, int Percent, float Remaining)> attackHeaderCopy = new(static attack =>
        $"! {attack.Warning} // {attack.Percent}%"
        + (attack.Remaining > 0f ? "\n" + CombatHudText.SweepWarningRemaining(attack.Remaining) : ""));

    private readonly Readout<(string Header, string Hint)> hintedAttackCopy = new(static attack => $"{attack.Header}\n{attack.Hint}");
    private readonly Readout<(int Wave, string Room)> waveCopy = new(static wave => $"구역 {wave.Wave} · {wave.Room}");
    private readonly Readout<float> spawnProtectionCopy = new(CombatHudText.SpawnProtection);
    private readonly Readout<float> executionOpportunityCopy = new(CombatHudText.ExecutionOpportunity);
    private readonly Readout<float> bossResumeCopy = new(CombatHudText.BossResume);

    private readonly Readout<(NetworkPartyCommandKind Kind, bool IsRevive, float Remaining)> partyCommandCopy = new(static command =>
        CombatHudText.PartyCommandNotice(command.Kind, command.IsRevive, command.Remaining));

    private readonly Readout<(int Responses, int Voters)> shortVoteCopy = new(static vote => $"파티 강화 투표 · {vote.Responses}/{vote.Voters}명 응답");

    /// <summary>
    /// Remaining arrives already in tenths, to match the one decimal that is printed.
    /// </summary>
    private readonly Readout<VoteFacts> voteCopy = new(static vote =>
        $"파티 강화 투표 {vote.Remaining:0.0}초 · {vote.Responses}/{vote.Voters}명 응답 · [1] {BlessingCatalog.KoreanVoteName(vote.A)}"
        + $"  [2] {BlessingCatalog.KoreanVoteName(vote.B)}  [3] {BlessingCatalog.KoreanVoteName(vote.C)}");

    private readonly record struct VoteFacts(float Remaining, int Responses, int Voters, BlessingId A, BlessingId B, BlessingId C);

    /// <summary>What the line tells. Notices of the fight get the room beside the status panel.</summary>
    private enum Notice
    {
        None, Other, BossArrival, Specialist, AttackWarning, BossOutcome, EntryProtection, PartyCommand,
    }

    /// <summary>
    /// The pattern's own "or" binds tighter than the "and" before it, so the mobile test covers
    /// both kinds: on mobile neither entry protection nor a party command counts as a combat
    /// notice.
    /// </summary>
    private bool IsCombatNotice => announced is Notice.BossArrival or Notice.Specialist or Notice.AttackWarning or Notice.BossOutcome
        || (!App.IsMobile && announced is Notice.EntryProtection or Notice.PartyCommand);

    private void BuildAnnouncement()
    {
        announcement = CreateRimmedText("Rift Announcement", 22, rim: 2f, rimAlpha: 0.96f);
        // Decided once, when the label is built. The short form leaves out the time and the names
        // of the offers.
        hasShortVote = App.IsMobile || App.Options.HasArgument("-tovrinSpecialistRelicVoteVisualCapture");
    }

    private void BuildKillConfirmation()
    {
        killConfirmation = CreateRimmedText("Defeat Confirmation", 24, rim: 2f, rimAlpha: 0.95f, isBold: true);
        killConfirmation.Rect.Place(Center, new(0f, 176f), new(640f, 42f));
        Show(killConfirmation, false);
    }

    private void UpdateAnnouncement()
    {
        announcement.Rect.Place(TopCenter, new(0f, AnnouncementTop), new(1080f, 42f));
        // Cleared first, so that a frame with nothing to say does not keep the kind of the last
        // one.
        announced = Notice.None;
        // The order is the priority, and the first true ends the search: a boss scene silences a
        // vote, and a vote silences attack warnings. AnnounceAttack also resets the hint of the
        // safe route, and that does not happen while an earlier method speaks.
        Show(announcement, AnnounceBossScene() || AnnounceVote() || AnnounceAttack() || AnnounceBossState() || AnnounceRoom());
    }

    /// <summary>
    /// Returns true whatever it is given, so callers can end with it and thereby stop the search.
    /// </summary>
    private bool Announce(Notice notice, string text, Color color, int size = 22)
    {
        announced = notice;
        (announcement.Text, announcement.Color, announcement.FontSize) = (text, color, size);
        return true;
    }

    private bool AnnounceBossScene()
    {
        // The impact changes both the story and the colour: until then the line is golden,
        // afterwards green. The reward is the one that OnEnemyDefeated stored.
        if (game.IsBossCinematicPlaying)
            return Announce(Notice.Other, CombatHudText.VictoryAnnouncement(game.IsBossFinisherActive && !game.BossFinisherImpactTriggered,
                game.IsBossRewardCollected, game.IsBossRewardAttracting, game.BossDisplayName, game.BossRewardDisplayName, finisherBossReward),
                game.BossFinisherImpactTriggered ? new(0.48f, 1f, 0.82f) : new(1f, 0.82f, 0.24f));
        if (game.IsRiftWardenArrivalActive)
        {
            var progress = Maths.Clamp01(game.RiftWardenArrivalProgress);
            // The colour slides from cyan to violet: (0.25, 0.88, 1) at the start, (0.535, 0.65,
            // 1) halfway and (0.82, 0.42, 1) at the end. The clamp above keeps it between these.
            return Announce(Notice.Other, game.RiftWardenArrivalTitle, new(0.25f + 0.57f * progress, 0.88f - 0.46f * progress, 1f));
        }

        if (game.IsSpecialistArrivalActive)
            return Announce(Notice.Specialist, CombatHudText.SpecialistNotice(game.SpecialistArrivalTitle), game.SpecialistArrivalColor, 20);
        if (game.BossArrivalRemaining > 0f)
            return Announce(Notice.BossArrival, CombatHudText.BossArrival(game.BossDisplayName), new(1f, 0.45f, 0.58f));
        return game.IsSpecialistPurificationActive && Announce(Notice.Specialist,
            CombatHudText.SpecialistNotice(game.SpecialistPurificationTitle), game.SpecialistPurificationColor, 20);
    }

    private bool AnnounceVote()
    {
        if (NetworkExpeditionState.Active is not { } party)
            return false;
        var vote = party.SpecialistRelicVote;
        if (vote.Active)
            return Announce(Notice.Other, hasShortVote
                ? shortVoteCopy.Of((party.SpecialistRelicResponseCount, party.SpecialistRelicVoterCount))
                : voteCopy.Of(new(Readout.Tenths(party.SpecialistRelicVoteRemaining), party.SpecialistRelicResponseCount,
                    party.SpecialistRelicVoterCount, vote.Offer0, vote.Offer1, vote.Offer2)), new(0.72f, 0.52f, 1f), 18);
        // Once the vote is resolved, its remaining time limits how long the result stands. A
        // winner outside 0 to 2 matches none of the three offers and is not announced.
        return vote is { Resolved: true, Winner: >= 0 and <= 2 } && party.SpecialistRelicVoteRemaining > 0f
            && Announce(Notice.Other, $"파티 강화 · {BlessingCatalog.KoreanVoteName(vote.Offer(vote.Winner))} 획득", new(0.48f, 1f, 0.82f), 20);
    }

    /// <summary>Of all warnings the most urgent one.</summary>
    private bool AnnounceAttack()
    {
        EnemyAgent? attacker = null;
        // The comparison is strict, so the earlier enemy keeps the line on a tie: of the
        // priorities 3, 5 and 5, the second enemy is announced.
        foreach (var enemy in game.Enemies)
            if (enemy.Exists() && enemy.IsTelegraphingAttack
                && (attacker == null || enemy.AttackWarningPriority > attacker.AttackWarningPriority))
                attacker = enemy;
        if (attacker == null)
            return false;

        var isSweep = attacker.CurrentWarningAction == NetworkEnemyAction.BossPrismSweep;
        // Progress is rounded to whole percent, so 0.456 reads 46%.
        var header = attackHeaderCopy.Of((PresentedBossAttackWarning(attacker), Maths.RoundToInt(attacker.AttackTelegraphProgress * 100f),
            isSweep ? Readout.Tenths(attacker.AttackTelegraphRemaining) : 0f));
        // Another attack ends the time of the safe route's hint. For the sweep, an empty hint
        // leaves the header as it is. With no attacker at all the method has already returned, and
        // the hint's time stays untouched.
        if (!isSweep)
            sweepSafeRouteHintVisibleUntil = 0;
        else if (SweepSafeRouteVisibilityHint(attacker) is not "" and var hint)
            header = hintedAttackCopy.Of((header, hint));
        return Announce(Notice.AttackWarning, header, attacker.AttackWarningPriority >= 5 ? new(1f, 0.68f, 0.28f) : new(1f, 0.78f, 0.38f));
    }

    private bool AnnounceBossState()
    {
        if (game.IsSpecialistPhasePresentationActive)
            return Announce(Notice.Specialist, CombatHudText.SpecialistNotice(game.SpecialistPhaseTitle), game.SpecialistPhaseColor, 20);
        // The first boss in the list with an open execution window and time left is told, with a
        // countdown in tenths.
        foreach (var enemy in game.Enemies)
            if (enemy.Exists() && enemy is { IsBoss: true, IsDying: false, IsFinalExecutionActive: true, FinalExecutionRemaining: > 0f })
                return Announce(Notice.BossOutcome, executionOpportunityCopy.Of(Readout.Tenths(enemy.FinalExecutionRemaining)), GoldColor);
        if (NetworkEnemyAgent.FinalExecutionTimeoutAnnouncementRemaining > 0f)
            return Announce(Notice.BossOutcome, CombatHudText.ExecutionTimeout, new(1f, 0.24f, 0.3f));

        // The summary lengthens the trinity line, so the font drops from 22 to 19 when there is
        // one. The rune line at the end uses it too.
        var followUp = NetworkEnemyAgent.BossRuneAdaptSummary;
        var trinitySize = string.IsNullOrEmpty(followUp) ? 22 : 19;
        // If both counters run, the break is told and the clear has to wait.
        if (NetworkEnemyAgent.TrinityBreakAnnouncementRemaining > 0f)
            return Announce(Notice.BossOutcome, CombatHudText.TrinityResult(cleared: false, followUp), new(1f, 0.3f, 0.38f), trinitySize);
        if (NetworkEnemyAgent.TrinityClearAnnouncementRemaining > 0f)
            return Announce(Notice.BossOutcome, CombatHudText.TrinityResult(cleared: true, followUp), SuccessColor, trinitySize);
        // Two counters are at work: one decides how long the line stands, the other is the number
        // written in it.
        if (NetworkEnemyAgent.BossRecoveryResumeAnnouncementRemaining > 0f)
            return Announce(Notice.BossOutcome, bossResumeCopy.Of(Readout.Tenths(NetworkEnemyAgent.BossRecoveryResumeGraceRemaining)),
                SuccessColor, 19);
        if (NetworkEnemyAgent.BossRecoveryPacingAnnouncementRemaining > 0f)
            return Announce(Notice.BossOutcome, CombatHudText.BossRecovery(NetworkEnemyAgent.BossRecoveryQueuedFollowUpPreserved),
                new(0.42f, 0.72f, 1f), 19);
        return NetworkEnemyAgent.BossRuneAdaptAnnouncementRemaining > 0f
            && Announce(Notice.BossOutcome, $"{CombatHudText.BossAdaptTitle} · {followUp}", new(0.72f, 0.48f, 1f), 19);
    }

    private bool AnnounceRoom()
    {
        // Entry protection hides the name of the room, and that hides a party command, for as long
        // as their times run.
        if (game.IsSpawnProtected)
            return Announce(Notice.EntryProtection, spawnProtectionCopy.Of(Readout.Tenths(game.SpawnProtectionRemaining)), new(0.68f, 1f, 1f));
        if (game.WaveStartRemaining > 0f)
            return Announce(Notice.Other, waveCopy.Of((game.Wave, game.CurrentRoomKoreanName)), WaveColor);
        return game.PartyCommandRemaining > 0f && Announce(Notice.PartyCommand,
            partyCommandCopy.Of((game.PartyCommandKind, game.IsReviveCommand, Readout.Tenths(game.PartyCommandRemaining))), new(0.42f, 0.9f, 1f));
    }

    /// <summary>Leaves the picture to the film of the boss. The announcement stays and tells its story.</summary>
    private void SuppressCombatHudForFinisher()
    {
        // Pieces are switched off one by one, and the announcement is left out on purpose. A new
        // piece of the combat display must be added here, or it stays over the film.
        foreach (var element in (ReadOnlySpan<UiRect>)[bossPanel, objectivePanel, bossPhaseBanner, targetLabel.Rect, targetLabelBackdrop,
            killConfirmation.Rect, localHeroOcclusionPanel])
            Show(element, false);
        HideAudioSubtitle();
        HideGuidance();
        foreach (var bar in enemyBars)
            Show(bar.Root, false);
        HideCompanionLabels();
        foreach (var indicator in dangerIndicators)
            indicator.Hide();
        foreach (var indicator in bossRuneLaneIndicators)
            indicator.Hide();
    }

    private void OnEnemyDefeated(EnemyAgent enemy, int reward)
    {
        // Both conditions are needed: a boss beaten without an execution goes on to the ordinary
        // confirmation.
        if (enemy is { IsBoss: true, IsFinalExecutionActive: true })
        {
            finisherBossReward = reward; // told at the end of its film
            Show(killConfirmation, false);
            return;
        }

        killConfirmation.Text = CombatHudText.Purification(enemy.IsBoss, enemy.IsRoomSpecialist, enemy.IsElite, reward);
        killConfirmation.Color = enemy.IsBoss ? new(1f, 0.55f, 0.78f)
            : enemy.IsRoomSpecialist || enemy.IsElite ? new(1f, 0.72f, 0.28f)
            : game.Player.Role.AccentColor;
        // A further defeat overwrites text, colour and deadline, so of several quick ones the last
        // is seen.
        killConfirmationVisibleUntil = Clock.UnscaledTime + (enemy.IsBoss ? BossConfirmationSeconds : ConfirmationSeconds);
        Show(killConfirmation, true);
    }

    /// <summary>Looks for the first free place below the status panel, from there down.</summary>
    private void UpdateKillConfirmation()
    {
        // The doubles are subtracted before the cast, so a clock that has run for long costs no
        // precision.
        var remaining = (float)(killConfirmationVisibleUntil - Clock.UnscaledTime);
        // Hidden until a place is found. If the whole column is blocked, it stays hidden for this
        // frame while its time runs on.
        Show(killConfirmation, false);
        if (remaining <= 0f)
            return;

        var safe = safeRoot.LocalRect;
        var rect = killConfirmation.Rect;
        (killConfirmation.FontSize, killConfirmation.Alignment) = (ReadableSize(12f, 18, 28), TextAlignment.MiddleLeft);
        // The width follows the font chosen above, so a line holds about as much text at each
        // size: 400 at size 18, 600 at 27, as far as the safe area allows. The height is measured
        // after it.
        rect.Width = MathF.Min(400f * killConfirmation.FontSize / 18f, safe.Width - 32f);
        rect.Height = MathF.Max(30f, MathF.Ceiling(killConfirmation.PreferredHeight));
        // Opaque until the last 0.28 seconds, then fading: with 0.14 left, alpha is 0.5.
        killConfirmation.Color = killConfirmation.Color.WithAlpha(Maths.Clamp01(remaining / ConfirmationFadeSeconds));
        // Starts 16 below the status panel, or 250 below the safe top when that panel yields no
        // rectangle.
        var (left, top) = (safe.X + 24f, TryHudRect(combatStatusHud, out var status) ? status.Y - 16f : safe.Max.Y - 250f);
        // Steps down by its own height plus 16 and stays 140 above the safe bottom. With a height
        // of 30, a start at 200 and a safe bottom of -360, the tops tried are 200, 154, 108 and so
        // on to -168.
        for (; top - rect.Height >= safe.Y + 140f; top -= rect.Height + 16f)
        {
            var place = new Rect(left, top - rect.Height, rect.Width, rect.Height);
            if (IsRewardNoticeBlocked(place.Expand(HudPadding)))
                continue;
            // The label has been anchored to the centre since it was built, so the centre of the
            // free place can be written as it is.
            rect.AnchoredPosition = place.Center;
            Show(killConfirmation, true);
            return;
        }
    }

    /// <summary>
    /// One overlap is enough to refuse a place. A panel that rewards must not cover has to be
    /// reached by one of these tests.
    /// </summary>
    private bool IsRewardNoticeBlocked(Rect candidate)
        => OverlapsEncounterPanel(candidate) || OverlapsUrgentEncounterGuidance(candidate) || Overlaps(combatStatusHud, candidate)
            || OverlapsRegisteredHud(candidate);
}
