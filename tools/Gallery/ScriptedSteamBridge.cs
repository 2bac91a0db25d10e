using System.Diagnostics.CodeAnalysis;

namespace Pellwicks.Tovrin.Gallery;

/// <summary>The lobbies that the scripted bridges of one test or page share, kept as Steam keeps them: as pairs of texts.</summary>
public sealed class ScriptedSteam
{
    public sealed record Lobby(string OwnerId, string HostName, int MaxMembers, bool IsFriend, IReadOnlyDictionary<string, string>? Fields);

    public Dictionary<string, Lobby> Lobbies { get; } = [];

    /// <summary>Adds the lobby of a player who is not there.</summary>
    public void Add(string id, string hostName, PlatformLobbyMetadata metadata, bool isFriend = false, string address = "127.0.0.1:7777")
    {
        if (!SteamLobbyMetadataCodec.TrySerialize(new(id, hostName, address, 3, metadata), out var fields, out var error))
            throw new ArgumentException(error);
        Lobbies[id] = new(hostName, hostName, 3, isFriend, fields);
    }

    /// <summary>Puts the running game under this Steam.</summary>
    public ScriptedSteamBridge SignIn(string name)
    {
        var bridge = new ScriptedSteamBridge(this, name);
        PlatformServices.Install(new SteamPlatformService(new() { AppId = 1 }, bridge));
        return bridge;
    }
}

/// <summary>Stands in for a bridge to Steam, which the game does not ship, so that lobbies and invites can be seen and tested.</summary>
public class ScriptedSteamBridge(ScriptedSteam steam, string name)
    : ISteamPlatformBridge, ISteamLobbyMetadataBridge, ISteamLobbyPreflightBridge, ISteamLobbySearchBridge, ISteamCloudChangeBridge,
        ISteamInputGlyphBridge, ISteamAchievementStoreBridge, ISteamDeclaredCapabilities
{
    private readonly Queue<Action> heldAnswers = [];
    private string? lobbyId;

    public ScriptedSteamBridge() : this(new(), "Scripted")
    {
    }

    public event Action<PlatformInvite>? LobbyInviteReceived;
    public event Action<string>? CloudFileChanged;

    public bool IsAvailable { get; set; } = true;
    public string LocalUserId => $"steam-{name}";
    public string LocalDisplayName => name;

    public PlatformCapability Capabilities => DeclaredCapabilities;

    public PlatformCapability DeclaredCapabilities
        => PlatformCapability.Identity | PlatformCapability.Achievements | PlatformCapability.Lobbies | PlatformCapability.Invites
            | PlatformCapability.CloudStorage;

    /// <summary>Makes answers wait for <see cref="Answer"/>, as those of a slow server do.</summary>
    public bool HoldsAnswers { get; set; }

    /// <summary>While set, the start and every lobby operation fail with it.</summary>
    public string? Failure { get; set; }

    public int OverlaysOpened { get; private set; }
    public Dictionary<string, byte[]> Cloud { get; } = [];
    public Dictionary<string, string> Glyphs { get; } = [];
    public HashSet<string> Achievements { get; } = [];

    public void Answer()
    {
        while (heldAnswers.TryDequeue(out var answer))
            answer();
    }

    public void ReceiveInvite(string toLobby, string sender) => LobbyInviteReceived?.Invoke(new(toLobby, sender));

    public void ChangeCloudFile(string fileName) => CloudFileChanged?.Invoke(fileName);

    public bool Initialize(uint appId, out string error) => (error = Failure ?? "") == "";

    public void CreateLobby(int maxMembers, string connectAddress, Action<PlatformLobby?, string> completed) => Reply(completed, () =>
    {
        lobbyId = $"1097{steam.Lobbies.Count:0000}";
        steam.Lobbies[lobbyId] = new(LocalUserId, name, maxMembers, IsFriend: true, Fields: null);
        return new(lobbyId, LocalUserId, connectAddress, maxMembers);
    });

    public void JoinLobby(string id, Action<PlatformLobby?, string> completed) => Reply(completed, () => Read(lobbyId = id));

    public void RequestLobbyDetails(string id, Action<PlatformLobby?, string> completed) => Reply(completed, () => Read(id));

    public void SearchLobbies(bool friendsOnly, Action<PlatformLobbyListing[]?, string> completed) => Reply(completed, () =>
    [
        .. from entry in steam.Lobbies
           let lobby = Read(entry.Key)
           where lobby != null && (entry.Value.IsFriend || !friendsOnly)
           select new PlatformLobbyListing(lobby, entry.Value.HostName, entry.Value.IsFriend),
    ]);

    public bool TrySetLobbyMetadata(PlatformLobby lobby, IReadOnlyDictionary<string, string> fields, out string error)
    {
        if ((error = Failure ?? "") == "")
            steam.Lobbies[lobby.Id] = steam.Lobbies[lobby.Id] with { Fields = fields };
        return error == "";
    }

    public void PrepareHostMigration(string successorUserId, string address, Action<PlatformHostMigrationTicket?, string> completed)
        => Reply(completed, () => lobbyId == null ? null : new(lobbyId, successorUserId, address, "token", steam.Lobbies[lobbyId].MaxMembers));

    public void CancelHostMigrationPreparation() => heldAnswers.Clear();

    public void CompleteHostMigration(PlatformHostMigrationTicket ticket, Action<PlatformLobby?, string> completed) => Reply(completed, () =>
    {
        steam.Lobbies[lobbyId = ticket.LobbyId] = new(LocalUserId, name, ticket.MaximumMembers, IsFriend: true, Fields: null);
        return ticket.ToLobby();
    });

    public void LeaveLobby() => lobbyId = null;

    public bool TryInvite(string userId, out string message) => TryOpenInviteOverlay(out message);

    public bool TryOpenInviteOverlay(out string message)
    {
        message = "";
        OverlaysOpened++;
        return true;
    }

    public bool UnlockAchievement(string achievementId) => Achievements.Add(achievementId) || Achievements.Contains(achievementId);

    public bool StoreAchievementChanges() => Failure == null;

    public bool TryGetDigitalActionGlyph(string actionId, out string absoluteImagePath)
        => (absoluteImagePath = Glyphs.GetValueOrDefault(actionId, "")) != "";

    public bool TryReadCloudFile(string fileName, [NotNullWhen(true)] out byte[]? data) => Cloud.TryGetValue(fileName, out data);

    public bool TryWriteCloudFile(string fileName, byte[] data)
    {
        Cloud[fileName] = data;
        return true;
    }

    private PlatformLobby? Read(string id)
        => steam.Lobbies.TryGetValue(id, out var kept)
            && SteamLobbyMetadataCodec.TryDeserialize(id, kept.OwnerId, kept.MaxMembers, kept.Fields, out var lobby, out _) ? lobby : null;

    private void Reply<T>(Action<T?, string> completed, Func<T?> result) where T : class
    {
        heldAnswers.Enqueue(() =>
        {
            var found = Failure == null ? result() : null;
            completed(found, found != null ? "" : Failure ?? "STEAM_LOBBY_NOT_FOUND");
        });
        if (!HoldsAnswers)
            Answer();
    }
}
