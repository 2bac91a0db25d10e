namespace Pellwicks.Tovrin.Run;

// Who rescues whom, and when the party is beaten.
public sealed partial class TovrinGame
{
    private const string LostToTheRift = "PELLWICK LOST TO THE RIFT";
    public const string PartyDefeated = "PELLWICK PARTY DEFEATED";
    private const float EqualDistance = 0.01f; // square metres

    private CoopCompanion? playerRescueAssignee;

    /// <summary>Why the run was lost, as a code that <see cref="EncounterObjectiveText.FailureReason"/> explains.</summary>
    public string RunEndReason { get; private set; } = "";

    /// <summary>The companion that is on its way to the fallen hero.</summary>
    public CoopCompanion? PlayerRescueAssignee => playerRescueAssignee.IsStanding() ? playerRescueAssignee : null;

    /// <summary>How often a fallen rescuer was replaced in this run.</summary>
    public int PlayerRescueHandoffs { get; private set; }

    public string PlayerRescueHandoffLabel { get; private set; } = "";

    /// <summary>In a session the host's twins bleed out instead, and the session decides whether the party is beaten.</summary>
    private bool IsPlayerDownInRun => Player.IsDefeated && !HasEnded && !IsInSession;

    public void PlayerDowned()
    {
        AssignPlayerRescuer();
        EvaluatePartyDefeat();
    }

    public void PlayerRevived() => playerRescueAssignee = null;

    public bool IsDesignatedPlayerRescuer(CoopCompanion companion)
    {
        if (!playerRescueAssignee.IsStanding())
            AssignPlayerRescuer();
        return companion.Exists() && companion == playerRescueAssignee;
    }

    /// <summary>Ends the run when nobody stands.</summary>
    public void EvaluatePartyDefeat()
    {
        if (!IsPlayerDownInRun)
            return;
        if (!Party.IsAnyoneStanding)
            PlayerDefeated();
        else if (!playerRescueAssignee.IsStanding())
            AssignPlayerRescuer();
    }

    public void PlayerBleedoutExpired()
    {
        if (IsPlayerDownInRun)
            LoseRun(LostToTheRift);
    }

    public void NetworkPlayerBleedoutExpired(CoopNetworkPlayer player)
    {
        if (player.Exists() && player.IsDowned)
            LoseRun(LostToTheRift);
    }

    public void NetworkDisconnectedPlayerBleedoutExpired(string userId)
    {
        if (NetworkReplicaActive || HasEnded)
            return;
        App.Log.Info($"[NetworkDisconnectedBleedout] user={userId} result={LostToTheRift}");
        LoseRun(LostToTheRift);
    }

    public void PlayerDefeated() => LoseRun(PartyDefeated);

    public void ObjectiveFailed(string reason) => LoseRun(reason);

    private void LoseRun(string reason)
    {
        if (NetworkReplicaActive || HasEnded || IsVictoryCertain)
            return;
        CancelCalls();
        RunEndReason = reason;
        EndRun(RunPhase.Lost);
    }

    /// <summary>Sends the nearest companion that stands. Of two that are equally near, the lower role goes.</summary>
    private void AssignPlayerRescuer()
    {
        var previous = playerRescueAssignee;
        playerRescueAssignee = null;
        if (!IsPlayerDownInRun)
            return;

        var best = float.MaxValue;
        foreach (var companion in Companions)
        {
            if (!companion.IsStanding())
                continue;
            var distance = Vector3.DistanceSquared(companion.Position, Player.Position);
            if (distance > best + EqualDistance)
                continue;
            if (playerRescueAssignee != null && MathF.Abs(distance - best) <= EqualDistance)
            {
                if (companion.Role.Id <= playerRescueAssignee.Role.Id)
                    playerRescueAssignee = companion;
                continue;
            }

            (playerRescueAssignee, best) = (companion, distance);
        }

        if (previous is { IsDestroyed: false, IsDowned: true } && playerRescueAssignee != null)
            AnnounceHandoff(previous.Role, playerRescueAssignee);
    }

    private void AnnounceHandoff(HeroRoleDefinition fallen, CoopCompanion next)
    {
        PlayerRescueHandoffs++;
        PlayerRescueHandoffLabel = $"{fallen.DisplayName.ToUpperInvariant()} → {next.Role.DisplayName.ToUpperInvariant()}";
        LastRoomEffect = "RESCUE HANDOFF // " + PlayerRescueHandoffLabel;
        CombatVfx.Ring(ArenaFloor.Below(next.Position), next.Role.AccentColor, radius: 1.35f, duration: 0.2f);
    }
}
