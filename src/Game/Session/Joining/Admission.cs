namespace Pellwicks.Tovrin.Session;

/// <summary>The host's door: decides who may join, gives each hero its identity, and keeps the heroes of those who are away.</summary>
public sealed class Admission(NetworkSessionLauncher session)
{
    public const string IncompatibleClient = "INCOMPATIBLE_OR_INVALID_CLIENT";
    public const string LobbyLocked = "LOBBY_LOCKED";
    public const string LobbyFull = "LOBBY_FULL";
    public const string IdentityAlreadyConnected = "IDENTITY_ALREADY_CONNECTED";
    public const string KickedByHost = "KICKED_BY_HOST";

    private const int Seats = NetworkSessionLauncher.MaximumPlayers;
    private const float SpawnRadius = 2.4f;
    private const float RemovalSeconds = 45f; // longer than a game that has lost its line goes on calling by itself

    private readonly Dictionary<string, double> removals = []; // by user id, on the real-time clock

    private NetworkHandshake? approved; // a client's connect callback follows its approval at once

    /// <summary>The heroes of those who are away, by user id.</summary>
    public Dictionary<string, NetworkReconnectState> ReconnectStates { get; } = [];

    public int LateResultReturns { get; private set; }

    private Log Log => session.App.Log;

    internal ConnectionApproval ApproveConnection(ApprovalRequest request)
    {
        approved = null;
        var connected = session.ConnectedPlayers;
        if (!NetworkHandshake.TryRead(request.Payload, out var handshake))
            return ConnectionApproval.Refuse(IncompatibleClient);
        var isConnected = NetworkSessionLauncher.FindPlayerByUserId(handshake.UserId).Exists(); // a lost line counts until it times out
        if (session.IsLobbyLocked && !isConnected && !ReconnectStates.ContainsKey(handshake.UserId))
            return ConnectionApproval.Refuse(LobbyLocked);
        if (IsRemoved(handshake.UserId))
            return ConnectionApproval.Refuse(KickedByHost);
        if (connected + session.Manager.AwaitingApproval > Seats)
            return ConnectionApproval.Refuse(LobbyFull);
        if (isConnected)
            return ConnectionApproval.Refuse(IdentityAlreadyConnected);

        approved = handshake with { DisplayName = DistinctName(handshake) };
        Log.Info($"Network player approved: slot {connected + 1}/{Seats}, {approved.DisplayName}");
        var (sin, cos) = MathF.SinCos(MathF.Tau * connected / Seats);
        var place = new Vector3(SpawnRadius * sin, 1f, SpawnRadius * cos);
        return ConnectionApproval.Admit(place, Rotations.Look(-place));
    }

    internal void AssignIdentityAndRestore(ulong clientId)
    {
        if (approved is not { } handshake || CoopNetworkPlayer.OfClient(clientId) is not { } player)
            return;

        player.ServerAssignIdentity(handshake.UserId, handshake.DisplayName);
        if (ReconnectStates.Remove(handshake.UserId, out var state) && state.IsFresh(session.Clock))
            Restore(player, state);
        if (NetworkExpeditionState.Active is { } shared && shared.ServerReconcileSpecialistPartyBoons(player) is > 0 and var stacks)
            Log.Info($"Network late join party boons restored: {player.DisplayName}, stacks {stacks}, code 0x{shared.SpecialistPartyBoonCode:X8}.");
    }

    internal void ForgetParty()
    {
        ReconnectStates.Clear();
        removals.Clear();
    }

    internal void Kick(ulong clientId)
    {
        var userId = CoopNetworkPlayer.OfClient(clientId)?.UserId ?? "";
        session.Manager.DisconnectClient(clientId, KickedByHost);
        ReconnectStates.Remove(userId); // which the hero has just left behind
        session.Rematch.Roster.Remove(userId);
        removals[userId] = session.Clock.RealTime; // whoever has no line does not hear of it, and calls again
        session.SessionNotice = $"PLAYER {clientId} REMOVED";
        Log.Info($"Network player removed by host: client {clientId}.");
    }

    /// <summary>For the guests, of whom one may be the next host.</summary>
    internal NetworkAbsentMembers CaptureAbsentMembers()
    {
        if (ReconnectStates.Count == 0 && removals.Count == 0)
            return default;
        var away = ReconnectStates.Where(member => member.Value.IsFresh(session.Clock));
        return new([.. removals.Keys.Where(IsRemoved).Select(static userId => (userId, (NetworkReconnectState?)null)),
            .. away.Select(static member => (member.Key, member.Value))]);
    }

    /// <summary>On a new host: a member of its predecessor's party gets the hero back on coming here. Without one, it had been removed.</summary>
    internal void Expect(string userId, NetworkReconnectState? hero)
    {
        if (hero == null)
        {
            removals[userId] = session.Clock.RealTime;
            return;
        }

        hero.SavedAt = hero.DownedCapturedAt = (float)session.Clock.RealTime; // nobody bleeds while the party recovers
        ReconnectStates[userId] = hero;
    }

    /// <summary>The party plays again. Whoever is away still belongs to it, and has kept the role alone.</summary>
    internal void PrepareRematch()
    {
        foreach (var (userId, last) in ReconnectStates)
            ReconnectStates[userId] = new()
            {
                DisplayName = last.DisplayName, Role = last.Role, Health = float.MaxValue, Position = Vectors.Up, SavedAt = last.SavedAt,
            };
    }

    /// <summary>
    /// Players of equal names get a number up to that of the seats. It comes first, because many a screen cuts the end of a name.
    /// </summary>
    private string DistinctName(NetworkHandshake handshake)
    {
        var name = DisplayNameText.Sanitize(handshake.DisplayName);
        var free = Enumerable.Range(1, Seats)
            .Select(number => new FixedText64(number == 1 ? name : $"P{number} {name}").ToString()) // which is all that is kept of it
            .Except(CoopNetworkPlayer.ActivePlayers.Select(static player => player.DisplayName), StringComparer.OrdinalIgnoreCase)
            .ToArray();
        var away = ReconnectStates.Where(away => away.Key != handshake.UserId).Select(static away => away.Value.DisplayName);
        return free.Except(away, StringComparer.OrdinalIgnoreCase).FirstOrDefault() ?? free[0]; // who is away may find the number taken
    }

    private bool IsRemoved(string userId) => removals.TryGetValue(userId, out var since) && session.Clock.RealTime - since < RemovalSeconds;

    private void Restore(CoopNetworkPlayer player, NetworkReconnectState state)
    {
        var cameTooLate = state.ResultLobbyOnly
            || (session.Game is { IsRunOver: true, RunEndReason: TovrinGame.PartyDefeated }
                && NetworkExpeditionState.Active?.PartyDefeatState.Phase == NetworkPartyDefeatPhase.Expired);
        player.ServerRestoreState(state, cameTooLate);
        Log.Info($"Network player restored after reconnect: {player.DisplayName}, build 0x{state.BuildCode:X8}.");
        if (!cameTooLate)
            return;

        LateResultReturns++;
        session.SessionNotice = $"LATE RETURN · {player.DisplayName.ToUpperInvariant()}";
        Log.Info($"[LateResultReturn] user={player.UserId} role={player.RoleId} health={player.Health:F1} "
            + $"combatLocked={player.IsLateResultReturn} returns={LateResultReturns}");
    }
}
