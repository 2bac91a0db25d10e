/*
 * Turns a kept checkpoint into a hosted session. Begin prepares the local game, registers the
 * heroes to be given back, starts hosting, and then restores the rematch settings, lobby lock,
 * relic vote and party defeat. If the preparation or the start fails, the session ends. A boss
 * fight is restored afterwards by a routine, because the boss and the players it aimed at need
 * time to appear.
 */
namespace Pellwicks.Tovrin.Session;

/// <summary>A successor that has claimed the lobby rebuilds the run from its checkpoint and hosts it. The room starts again.</summary>
internal sealed class HostTakeover(NetworkSessionLauncher session, MigrationCheckpoint checkpoint)
{
    private const float BossSeconds = 3f;
    private const float FissureTargetsSeconds = 3.5f;

    private double Now => session.Clock.RealTime;
    /// <summary>
    /// Read anew at each use. The boss routine may wait up to 6.5 s, and the age it passes on
    /// includes that wait.
    /// </summary>
    private float PayloadAge => (float)(Now - checkpoint.CapturedAt);

    /// <summary>The party voted on the relic of this room's specialist. The room starts again, and will bring another vote.</summary>
    private bool IsSpecialistBack => session.Game.IsFightOn && checkpoint.Snapshot.Phase == RunPhase.Fight
        && EnemyCatalog.SpecialistOf(session.Game.CurrentRoom.Type)?.Archetype == checkpoint.RelicVote.Archetype;

    public void Begin()
    {
        // The local hero is null if the roster does not hold this user.
        if (!session.Game.PrepareHostMigration(checkpoint.Snapshot, checkpoint.Roster.GetValueOrDefault(checkpoint.LocalUserId)))
        {
            session.EndSession("HOST MIGRATION RESTORE FAILED");
            return;
        }

        // Must come before Host, so that the heroes are already expected when the first player,
        // this one included, is admitted.
        ExpectParty();
        session.Transition.Enter(HostRecoveryTransitionStage.Restoring);
        if (session.Host(checkpoint.Snapshot) is not { } shared)
        {
            session.EndSession("HOST MIGRATION START FAILED");
            return;
        }

        shared.RestoreRematchConfiguration(checkpoint.Snapshot);
        shared.SetLobbyLocked(checkpoint.IsLobbyLocked);
        // A settled vote would stand in the way of the one that the returning specialist brings,
        // so it is restored just when that specialist is not back.
        if (!IsSpecialistBack)
            shared.SettleRelicVote(checkpoint.RelicVote);
        session.Defeat.ResumeMigratedWait(checkpoint.PartyDefeat, PayloadAge);
        session.Lobby.PublishLobbyMetadata(force: true);
        session.SessionNotice = "HOST MIGRATION COMPLETE";
        if (checkpoint.BossFight.Valid)
            session.Run(RestoreMigratedBossRunes());
    }

    /// <summary>Everybody gets the hero back as one who has reconnected, this player too.</summary>
    private void ExpectParty()
    {
        session.ForgetLastParty();
        // Members who were already absent at the checkpoint keep their claim to a hero as well.
        foreach (var (userId, hero) in checkpoint.Absent.All)
            session.Admission.Expect(userId, hero);
        foreach (var (userId, hero) in checkpoint.Roster)
            session.Admission.Expect(userId, hero);

        // The old host may still reclaim a hero, but is left out of those the party waits for.
        // Otherwise the rematch or the blessings would be held for somebody who has dropped out or
        // left.
        var staying = checkpoint.Roster.Where(static member => !member.Value.WasSessionHost).ToArray();
        if (session.Game.HasEnded)
            session.Rematch.Expect(staying);
        else
            session.Blessings.HoldFor(staying.Select(static member => member.Key));
    }

    private IEnumerator<Wait> RestoreMigratedBossRunes()
    {
        // Gives up after 3 s. The rest still runs without a boss, so the log line below is written
        // either way.
        for (var deadline = Now + BossSeconds; FindBoss() == null && Now < deadline;)
            yield return Wait.NextFrame;
        var boss = FindBoss();
        boss?.Agent.Body?.EndArrival();
        // The volley's targets get their own 3.5 s, counted from here. After that the fight is
        // restored even if somebody is missing.
        for (var deadline = Now + FissureTargetsSeconds; !MigratedFissureTargetsAvailable() && Now < deadline;)
            yield return Wait.NextFrame;

        // The boss may have vanished during the second wait, so it is checked again. Zero runes
        // are then reported.
        var runes = boss.Exists() ? boss.RestoreBossRuneMigrationState(checkpoint.BossFight, PayloadAge) : 0;
        session.App.Log.Info($"[BossRuneHostMigrationRestore] valid={checkpoint.BossFight.Valid} sequence={checkpoint.BossFight.Sequence} "
            + $"elapsed={PayloadAge:0.000}s active={runes} target={(boss.Exists() ? boss.NetworkObjectId : 0)}");
    }

    /// <summary>
    /// A boss of another archetype than the checkpoint's counts as none, so its state cannot land
    /// on the wrong enemy.
    /// </summary>
    private NetworkEnemyAgent? FindBoss()
        => NetworkEnemyAgent.ServerBoss is { Agent.Boss: not null } boss && (int)boss.Agent.Archetype == checkpoint.BossFight.Archetype ? boss : null;

    /// <summary>A volley that was aimed at players waits for them. The old host will not come.</summary>
    private bool MigratedFissureTargetsAvailable()
    {
        if (checkpoint.BossFight.Boss.PendingAction != NetworkEnemyAction.BossFissure)
            return true;
        var volley = checkpoint.BossFight.PendingFissurePlan;
        for (var i = 0; i < volley.TargetCount; i++)
        {
            var userId = volley.GetTargetUserId(i);
            // Holds the volley back for a roster member who is missing or downed. With targets A,
            // B and the old host, A standing and B not yet connected, B gives false; once B
            // stands, the result is true. Targets outside the roster are not waited for.
            if (checkpoint.Roster.GetValueOrDefault(userId) is { WasSessionHost: false }
                && NetworkSessionLauncher.FindPlayerByUserId(userId) is not { IsDowned: false })
                return false;
        }

        return true;
    }
}
