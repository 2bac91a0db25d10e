/*
 * Publishes two kinds of party signal from the host, an order and a stage of the wait for a
 * rescuer, and shows them on the peers. Each publish method writes one whole value into a shared
 * variable with a Sequence above the one before. The variable's change handler then compares the
 * two numbers and presents only a newer value. How long an order or a signal still shows is worked
 * out from the ServerTime stored in the value.
 */
namespace Pellwicks.Tovrin.NetParty;

// What every peer shows once when the host publishes it: an order to the party, and the wait for a rescuer.
public sealed partial class NetworkExpeditionState
{
    private const float DefeatSignalSeconds = 1.6f;
    /// <summary>
    /// A wait that is taken over with 0 or fewer seconds left still gets a deadline just after the
    /// present, not one in the past.
    /// </summary>
    private const float ShortestWait = 0.001f;

    public NetworkPartyCommandState PartyCommand => partyCommand.Value;
    public NetworkPartyDefeatState PartyDefeatState => partyDefeatState.Value;
    public float PartyDefeatGraceRemaining => ServerRemaining(PartyDefeatState.Deadline);

    /// <summary>
    /// A wait shows until its deadline, however long that is. Recovered and Expired have no
    /// deadline to go by and show for 1.6 seconds after they were published.
    /// </summary>
    public bool PartyDefeatSignalVisible => PartyDefeatState.Phase switch
    {
        NetworkPartyDefeatPhase.None => false,
        NetworkPartyDefeatPhase.Waiting => PartyDefeatGraceRemaining > 0f,
        _ => AgeOf(PartyDefeatState.ServerTime) <= DefeatSignalSeconds,
    };

    public bool PublishPartyCommand(
        CoopNetworkPlayer issuer, NetworkPartyCommandKind kind, Vector3 position, Vector3 direction, ulong targetObjectId)
    {
        if (!IsServer || !issuer.IsSpawned || kind == NetworkPartyCommandKind.None)
            return false;
        // The number must rise with each order: ShowPartyCommand drops a value whose Sequence is
        // not above the previous one, and two orders with the same number count as equal.
        partyCommand.Value = new()
        {
            Kind = kind, IssuerRole = issuer.RoleId, IssuerClientId = issuer.OwnerClientId,
            Position = position, Direction = direction, TargetObjectId = targetObjectId,
            ServerTime = ServerTime, Duration = TovrinGame.SecondsOf(kind), Sequence = PartyCommand.Sequence + 1,
        };
        App.Log.Info($"[ServerPartyCommand] sequence={PartyCommand.Sequence} kind={kind} issuer={issuer.OwnerClientId}/{issuer.RoleId} "
            + $"target={targetObjectId} position={position}");
        return true;
    }

    /// <summary>
    /// Numbers the new state one above the current one. None is refused, so this cannot be used to
    /// take a signal back.
    /// </summary>
    public bool PublishPartyDefeatState(NetworkPartyDefeatPhase phase, double deadline, string? rescuerName)
        => phase != NetworkPartyDefeatPhase.None && PublishPartyDefeat(phase, deadline, rescuerName, after: PartyDefeatState.Sequence);

    /// <summary>Goes on with a wait that the former host began.</summary>
    public bool RestoreMigratedPartyDefeatWait(int previousSequence, float remaining, string? rescuerName)
        => PublishPartyDefeat(NetworkPartyDefeatPhase.Waiting, ServerTime + MathF.Max(remaining, ShortestWait), rescuerName,
            after: Math.Max(PartyDefeatState.Sequence, previousSequence));

    /// <summary>
    /// The new number is after + 1. When a wait is taken over with 2 here and 7 at the former host,
    /// it becomes 8, which is above both.
    /// </summary>
    private bool PublishPartyDefeat(NetworkPartyDefeatPhase phase, double deadline, string? rescuerName, int after)
    {
        if (IsServer)
            partyDefeatState.Value = new()
            {
                Phase = phase, RescuerName = string.IsNullOrWhiteSpace(rescuerName) ? "" : rescuerName,
                ServerTime = ServerTime, Deadline = deadline, Sequence = after + 1,
            };
        return IsServer;
    }

    private void ShowPartyCommand(NetworkPartyCommandState previous, NetworkPartyCommandState command)
    {
        // Whoever receives an order late shows it only for the rest of its time: a Duration of 4
        // at an age of 1.5 leaves 2.5 seconds, and at an age of 4 nothing is shown.
        var remaining = command.Duration - AgeOf(command.ServerTime);
        // The enemy is passed as null when the target id finds no object here.
        if (command.Sequence > previous.Sequence && remaining > 0f)
            game.ApplyNetworkPartyCommand(command, remaining, Manager!.FindObject(command.TargetObjectId)?.Get<EnemyAgent>());
    }

    private static void SignalPartyDefeat(NetworkPartyDefeatState previous, NetworkPartyDefeatState current)
    {
        if (current.Sequence > previous.Sequence)
            CombatFeedback.PresentPartyDefeatState(current.Phase);
    }
}
