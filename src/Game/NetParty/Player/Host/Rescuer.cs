namespace Pellwicks.Tovrin.NetParty;

/// <summary>On the host: turns a player's held revive into work on one fallen ally, and stops it when the player moves, acts or is hit.</summary>
internal sealed class Rescuer(CoopNetworkPlayer twin)
{
    private const float StanceTolerance = 0.18f; // beyond the place where the hero kneels
    private const float StillDistance = 0.12f; // the most that a reviving hero moves from one message to the next
    private const float EqualDistance = 0.001f;

    // A message counts for the time since the last, up to this much. After a longer gap it counts for nothing.
    private const double LongestCredit = 0.12;
    private const double LongestGap = 0.25;

    private readonly CoopNetworkPlayer.Variables state = twin.State;
    private CoopNetworkPlayer? target;
    private double lastMessage = CoopNetworkPlayer.Never;
    private double blockedUntil = CoopNetworkPlayer.Never;

    /// <param name="moved">Metres since the last message.</param>
    public void Submit(NetworkCombatAction action, float moved)
    {
        if (action == NetworkCombatAction.None)
            CancelOwnedReviveChannel(NetworkReviveInterruptionReason.None);
        else if (action != NetworkCombatAction.Revive)
            CancelOwnedReviveChannel(NetworkReviveInterruptionReason.Action);
        else if (moved > StillDistance && target != null) // the last step up to the ally interrupts nothing
            CancelOwnedReviveChannel(NetworkReviveInterruptionReason.Moved);
        else if (!twin.IsDowned && twin.ServerTime >= blockedUntil)
            ChannelLockedDownedPlayer();
    }

    public void SubmitApproach(bool isApproaching) => state.ReviveApproaching.Value
        = isApproaching && !twin.IsLateResultReturn && !twin.IsDowned && twin.RevivePresentationTargetId == CoopNetworkPlayer.Nobody;

    /// <summary>Stops the revive. With a reason a new one has to wait, and a player whose work counted is told.</summary>
    public void CancelOwnedReviveChannel(NetworkReviveInterruptionReason reason)
    {
        blockedUntil = Math.Max(blockedUntil, twin.ServerTime + BlockSeconds(reason));
        if (target.Exists() && target.Bleedout.ReleaseReviveOwner(twin.OwnerClientId) && reason != NetworkReviveInterruptionReason.None)
            state.ReviveInterruption.Value = new()
            {
                Reason = reason, TargetObjectId = target.NetworkObjectId, ServerTime = twin.ServerTime,
                Sequence = state.ReviveInterruption.Value.Sequence + 1,
            };
        target = null;
        Pause();
    }

    public float DistanceTo(CoopNetworkPlayer other) => Vector3.Distance(twin.Validator.Position, other.Validator.Position);

    private void ChannelLockedDownedPlayer()
    {
        if (!target.IsFallen() || DistanceTo(target) > PlayerHero.ReviveReach)
            target = NearestFallen();
        if (target == null || DistanceTo(target) > twin.Stats.ReviveDistance + StanceTolerance)
        {
            Pause();
            return;
        }

        state.RevivePresentationTargetId.Value = target.NetworkObjectId;
        var gap = twin.ServerTime - lastMessage;
        lastMessage = twin.ServerTime;
        if (target.Bleedout.ReceiveReviveChannel(twin, gap > LongestGap ? 0f : (float)Math.Min(gap, LongestCredit)))
            CancelOwnedReviveChannel(NetworkReviveInterruptionReason.None);
    }

    private void Pause() => (state.RevivePresentationTargetId.Value, lastMessage) = (CoopNetworkPlayer.Nobody, CoopNetworkPlayer.Never);

    /// <summary>Of two equally near ones, the one who came first.</summary>
    private CoopNetworkPlayer? NearestFallen()
    {
        CoopNetworkPlayer? nearest = null;
        var best = PlayerHero.ReviveReach + EqualDistance;
        foreach (var ally in CoopNetworkPlayer.ActivePlayers)
            if (ally.IsDowned && DistanceTo(ally) is var distance && distance < best)
                (nearest, best) = (ally, distance - EqualDistance);
        return nearest;
    }

    private static double BlockSeconds(NetworkReviveInterruptionReason reason) => reason switch
    {
        NetworkReviveInterruptionReason.Moved => 0.18,
        NetworkReviveInterruptionReason.Action => 0.4,
        NetworkReviveInterruptionReason.Hit => 0.65,
        _ => 0,
    };
}
