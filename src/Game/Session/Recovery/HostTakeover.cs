namespace Pellwicks.Tovrin.Session;

/// <summary>A successor that has claimed the lobby rebuilds the run from its checkpoint and hosts it. The room starts again.</summary>
internal sealed class HostTakeover(NetworkSessionLauncher session, MigrationCheckpoint checkpoint)
{
    private const float BossSeconds = 3f;
    private const float FissureTargetsSeconds = 3.5f;

    private double Now => session.Clock.RealTime;
    private float PayloadAge => (float)(Now - checkpoint.CapturedAt);

    public void Begin()
    {
        if (!session.Game.PrepareHostMigration(checkpoint.Snapshot, checkpoint.Roster.GetValueOrDefault(checkpoint.LocalUserId)))
        {
            session.EndSession("HOST MIGRATION RESTORE FAILED");
            return;
        }

        ExpectParty();
        session.Transition.Enter(HostRecoveryTransitionStage.Restoring);
        if (session.Host(checkpoint.Snapshot.SpecialistPartyBoonCode) is not { } shared)
        {
            session.EndSession("HOST MIGRATION START FAILED");
            return;
        }

        shared.RestoreRematchConfiguration(checkpoint.Snapshot);
        shared.SetLobbyLocked(checkpoint.IsLobbyLocked);
        session.Defeat.ResumeMigratedWait(checkpoint.PartyDefeat, PayloadAge);
        session.Lobby.PublishLobbyMetadata(force: true);
        session.SessionNotice = "HOST MIGRATION COMPLETE";
    }

    /// <summary>Everybody gets the hero back as one who has reconnected, this player too.</summary>
    private void ExpectParty()
    {
        session.ForgetLastRun();
        foreach (var (userId, state) in checkpoint.Roster)
        {
            state.SavedAt = state.DownedCapturedAt = (float)Now; // nobody bleeds while the party recovers
            session.Admission.ReconnectStates[userId] = state;
        }

        var staying = checkpoint.Roster.Where(static member => !member.Value.WasSessionHost).ToArray();
        if (session.Game.HasEnded)
            session.Rematch.Expect(staying);
        else
            session.Blessings.HoldFor(staying.Select(static member => member.Key));
    }
}
