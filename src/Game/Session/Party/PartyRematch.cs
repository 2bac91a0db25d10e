namespace Pellwicks.Tovrin.Session;

/// <summary>What a member of the last run does about the next one.</summary>
public enum RematchParticipantState : byte { Left, NotReady, Ready, Reconnect, Missing, LateReturn }

public readonly record struct RematchRosterIdentity(string DisplayName, HeroRoleId Role);

/// <summary>The party's next run: whom the host waits for, and the start once all of them are ready.</summary>
internal sealed class PartyRematch(NetworkSessionLauncher session)
{
    public const float RematchReadyHoldSeconds = 0.5f;
    public const float RematchReconnectGraceSeconds = 15f;

    private double? allReadySince;
    private double graceUntil;
    private int starts;

    /// <summary>Those who ended the run together, by user id. Only the host knows them.</summary>
    public Dictionary<string, RematchRosterIdentity> Roster { get; } = [];

    public int Missing
    {
        get
        {
            var missing = Roster.Count;
            foreach (var player in CoopNetworkPlayer.ActivePlayers)
                missing -= Roster.ContainsKey(player.UserId) ? 1 : 0;
            return missing;
        }
    }

    public int ReadyCount
    {
        get
        {
            var ready = 0;
            foreach (var player in CoopNetworkPlayer.ActivePlayers)
                ready += player.RematchReady ? 1 : 0;
            return ready;
        }
    }

    public float GraceRemaining => Missing > 0 ? (float)Math.Max(graceUntil - Now, 0) : 0f;
    public bool CanExclude => session.IsHost && session.Game.HasEnded && Missing > 0 && GraceRemaining == 0f;

    private double Now => session.Clock.UnscaledTime;

    public RematchParticipantState StateOf(string userId) => NetworkSessionLauncher.FindPlayerByUserId(userId) switch
    {
        { IsLateResultReturn: true } => RematchParticipantState.LateReturn,
        { } player => player.RematchReady ? RematchParticipantState.Ready : RematchParticipantState.NotReady,
        _ when !Roster.ContainsKey(userId) => RematchParticipantState.Left,
        _ => GraceRemaining > 0f ? RematchParticipantState.Reconnect : RematchParticipantState.Missing,
    };

    public void Reset()
    {
        Roster.Clear();
        (allReadySince, graceUntil) = (null, 0);
    }

    /// <summary>On a new host of an ended run: the others get some time to follow before they count as missing.</summary>
    public void Expect(IEnumerable<KeyValuePair<string, NetworkReconnectState>> members)
    {
        foreach (var (userId, state) in members)
            Roster[userId] = new(state.DisplayName, state.Role);
        graceUntil = Now + RematchReconnectGraceSeconds;
    }

    public bool Configure(ExpeditionDifficultyId difficulty, int seed)
    {
        seed = Math.Max(seed, 1);
        if (!session.Game.HasEnded || NetworkExpeditionState.Active?.ConfigureRematch(difficulty, seed) != true)
            return false;
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            player.ServerClearRematchReady();
        session.SessionNotice = $"다음 탐험: {ExpeditionDifficultyCatalog.KoreanName(difficulty)} / {seed:D6}";
        return true;
    }

    public bool Exclude(string userId)
    {
        if (!CanExclude || NetworkSessionLauncher.FindPlayerByUserId(userId).Exists() || !Roster.Remove(userId, out var member))
            return false;

        session.Admission.ReconnectStates.Remove(userId);
        NetworkExpeditionState.Active?.SetLobbyLocked(true); // nobody else takes the seat
        var name = string.IsNullOrWhiteSpace(member.DisplayName) ? DisplayNameText.Sanitize(userId) : member.DisplayName;
        session.SessionNotice = $"{name.ToUpperInvariant()} EXCLUDED · {Roster.Count} READY SLOTS";
        session.App.Log.Info($"[ServerRematchMemberExcluded] user={userId} expected={Roster.Count} lobbyLocked={session.IsLobbyLocked}");
        return true;
    }

    /// <summary>On the host, after the run.</summary>
    public void TryStartPartyRematch(NetworkExpeditionState shared)
    {
        var players = CoopNetworkPlayer.ActivePlayers;
        if (players.Count + Missing > NetworkSessionLauncher.MaximumPlayers)
            Roster.Clear(); // a newcomer has a missing member's seat, and with it the card by which the host would exclude it
        EnsureRematchExpectedRoster();
        if (!shared.InitializeRematch(session.Game.DifficultyId, session.Game.RunSeed) || ReadyCount < players.Count || Missing > 0)
            allReadySince = null;
        else if (Now - (allReadySince ??= Now) >= RematchReadyHoldSeconds && session.LocalPlayer is { } host)
            Start(shared, host.RoleId);
    }

    private void EnsureRematchExpectedRoster()
    {
        if (Roster.Count > 0)
            return;
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (player.UserId != "")
                Roster[player.UserId] = new(player.DisplayName, player.RoleId);
    }

    private void Start(NetworkExpeditionState shared, HeroRoleId hostRole)
    {
        allReadySince = null;
        session.Standby.Cancel();
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            player.ServerPrepareRematch();
        session.Admission.PrepareRematch();

        var (difficulty, seed) = (shared.RematchDifficulty, shared.RematchSeed);
        var hasStarted = session.Game.RestartNetworkRun(hostRole, difficulty, seed);
        if (hasStarted)
        {
            starts++;
            session.ForgetLastRun();
            shared.ClearRematchConfiguration();
        }

        session.SessionNotice = hasStarted ? "PARTY REMATCH STARTED" : "PARTY REMATCH FAILED";
        session.App.Log.Info($"[ServerPartyRematch] players={CoopNetworkPlayer.ActivePlayers.Count} role={hostRole} difficulty={difficulty} "
            + $"seed={seed} started={hasStarted} count={starts}");
    }
}
