namespace Pellwicks.Tovrin.Run;

// Taking the run over from a host that has gone, or following the one who does.
public sealed partial class TovrinGame
{
    private const float MigrationProtection = 3f;

    /// <summary>
    /// Rebuilds the run here, because this player becomes the host. A choice stays open and a fight starts again.
    /// False, with nothing changed, when the snapshot or the hero's state is of no use.
    /// </summary>
    public bool PrepareHostMigration(ExpeditionNetworkSnapshot state, NetworkReconnectState? localState)
    {
        if (localState == null || state.Revision < 1 || !NetworkHeroBuildCodec.IsStructurallyValid(localState.BuildCode))
            return false;
        if (NetworkReplicaActive && hostState.Revision > state.Revision)
            state = hostState; // the party must not go back behind what it has seen, and be paid twice for one result

        ApplyNetworkExpeditionSnapshot(state);
        NetworkReplicaActive = hasFinishedRoom = false;
        SetPaused(false);
        ClearArena();
        Player.RestoreCheckpoint(
            HeroRoleCatalog.Get(localState.Role), NetworkHeroBuildCodec.Decode(localState.BuildCode), MathF.Max(localState.Health, 1f));
        if (IsUnderWay)
            ResumeRun(state);
        return true;
    }

    private void ResumeRun(in ExpeditionNetworkSnapshot state)
    {
        SpawnProtectionRemaining = MigrationProtection;
        var isBossCounted = state is { Phase: RunPhase.Fight, Objective: EncounterObjectiveType.HuntBoss, ObjectiveProgress: >= 1f };
        if (isBossCounted || hasBossFallen)
        {
            if (!isBossCounted) // its death came after the last snapshot
                CountDefeat(BossReward);
            hasBossFallen = true;
            CallLater(CompleteRun, CompletionDelay);
            return;
        }

        LastRoomEffect = "HOST MIGRATION RESTORED  ·  ROOM RESTART";
        if (Phase == RunPhase.BlessingChoice)
            OfferBlessings();
        else if (state is { Phase: RunPhase.Fight, RouteCount: > 0 })
            OfferRoutes(); // they are drawn when the room is paid, and that must not happen again
        else if (!ChoosingRoute)
        {
            Enter(RunPhase.Fight);
            EndBossPresentations();
            SpawnWave(hasSeenArrival: state.Phase == RunPhase.Fight);
        }
    }
}
