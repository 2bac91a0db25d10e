/*
 * Holds the current lobby in memory beside a copy in LocalPreferences, while ownsCurrentLobby
 * decides who may change that copy. Creating a lobby and ending a migration both go through Own,
 * which sets memory and copy together; joining reads the copy and takes no ownership. Preparing a
 * migration writes the successor into the copy and gives ownership up, after which cancelling
 * restores the former lobby and completing takes the ticket's. A standby ticket only stores a
 * token and leaves ownership alone.
 */
namespace Pellwicks.Tovrin.Session;

// One lobby, kept in the preferences, so that a second game on the same data folder finds it by its id. Every callback is made
// before its call returns.
public sealed partial class LocalPlatformService
    : IAsyncPlatformHostMigrationService, IAsyncPlatformHostRecoveryStandbyService, IPlatformLobbyMetadataService
{
    private const string IdKey = "Lobby.Id", OwnerKey = "Lobby.Owner", AddressKey = "Lobby.Address", SizeKey = "Lobby.Size";
    private const string GameVersionKey = "Lobby.GameVersion", ProtocolKey = "Lobby.Protocol", DifficultyKey = "Lobby.Difficulty";
    private const string MembersKey = "Lobby.Members", StateKey = "Lobby.State", TransferTokenKey = "Lobby.TransferToken";
    private const string DefaultAddress = "127.0.0.1:7777";
    private const string NotOwned = "LOCAL_LOBBY_NOT_OWNED";
    private const int LargestLobby = 4;

    private bool ownsCurrentLobby;
    private PlatformLobby? migrationSourceLobby; // as it was before a migration was prepared; null while none is

    public PlatformLobby? CurrentLobby { get; private set; }

    /// <summary>
    /// Null for a joined lobby as well as for none, so one check refuses both. It is null after a
    /// prepared migration too, so a second preparation fails until the first is cancelled.
    /// </summary>
    private PlatformLobby? OwnLobby => ownsCurrentLobby ? CurrentLobby : null;

    public bool TryCreateLobby(int maxMembers, string connectAddress, [NotNullWhen(true)] out PlatformLobby? lobby)
    {
        Initialize();
        // The first six hex digits of a token, in capitals: 3fa9c1... gives LOCAL-3FA9C1.
        var id = $"LOCAL-{NewToken()[..6].ToUpperInvariant()}";
        lobby = new(id, LocalUserId, TrimmedOr(connectAddress, DefaultAddress), Math.Clamp(maxMembers, 1, LargestLobby));
        Own(lobby);
        return true;
    }

    public bool TryJoinLobby(string lobbyId, [NotNullWhen(true)] out PlatformLobby? lobby)
    {
        Initialize();
        lobby = null;
        if (string.IsNullOrWhiteSpace(lobbyId) || !IsSame(LocalPreferences.GetString(IdKey), lobbyId.Trim()))
            return false;

        // The clamp keeps a stored number from wrapping in the cast: 70000 becomes 65535, not
        // 4464. If the owner has published nothing and the keys are absent, the protocol reads 0
        // and the metadata is not null but invalid.
        var metadata = new PlatformLobbyMetadata(
            LocalPreferences.GetString(GameVersionKey),
            (ushort)Math.Clamp(LocalPreferences.GetInt(ProtocolKey), 0, ushort.MaxValue),
            (ExpeditionDifficultyId)LocalPreferences.GetInt(DifficultyKey),
            LocalPreferences.GetInt(MembersKey, 1),
            (PlatformLobbyState)LocalPreferences.GetInt(StateKey));
        CurrentLobby = lobby = new(
            LocalPreferences.GetString(IdKey),
            LocalPreferences.GetString(OwnerKey),
            LocalPreferences.GetString(AddressKey, DefaultAddress),
            LocalPreferences.GetInt(SizeKey, PlatformLobbyMetadata.MostMembers),
            metadata);
        // A guest's LeaveLobby then clears memory alone, and the stored lobby stays for its host.
        ownsCurrentLobby = false;
        return true;
    }

    public bool TryUpdateLobbyMetadata(PlatformLobbyMetadata metadata, out string error)
    {
        error = OwnLobby == null ? NotOwned : !metadata.IsValid ? "LOBBY_METADATA_INVALID" : "";
        if (error != "")
            return false;
        CurrentLobby = CurrentLobby!.WithMetadata(metadata);
        // The casts matter: Save stores strings and ints and deletes the key for any other value,
        // so a bare ushort or enum would erase its entry.
        LocalPreferences.Save(
            (GameVersionKey, metadata.GameVersion), (ProtocolKey, (int)metadata.ProtocolVersion), (DifficultyKey, (int)metadata.Difficulty),
            (MembersKey, metadata.MemberCount), (StateKey, (int)metadata.State));
        return true;
    }

    public void LeaveLobby()
    {
        // The stored id is compared because another game on this data folder may have stored its
        // own lobby since, and that one must survive.
        if (OwnLobby is { } lobby && IsSame(lobby.Id, LocalPreferences.GetString(IdKey)))
        {
            LocalPreferences.Save(
                (IdKey, null), (OwnerKey, null), (AddressKey, null), (SizeKey, null),
                (GameVersionKey, null), (ProtocolKey, null), (DifficultyKey, null), (MembersKey, null), (StateKey, null));
        }

        CurrentLobby = migrationSourceLobby = null; // or a later cancellation would bring back a lobby that was left
        ownsCurrentLobby = false;
    }

    public void PrepareHostMigrationAsync(
        string successorUserId, string successorConnectAddress, Action<PlatformHostMigrationTicket?, string> completed)
        => PrepareHostRecoveryStandbyAsync(successorUserId, successorConnectAddress, (ticket, error) =>
        {
            if (ticket != null)
            {
                // Whoever joins by id from now on reads the successor's address. The tuple below
                // evaluates its right side first, so migrationSourceLobby receives the lobby as it
                // was before the ticket's replaces it.
                LocalPreferences.Save((OwnerKey, ticket.SuccessorUserId), (AddressKey, ticket.ConnectAddress));
                (migrationSourceLobby, CurrentLobby, ownsCurrentLobby) = (CurrentLobby, ticket.ToLobby(), false);
            }

            completed(ticket, error);
        });

    public void CancelHostMigrationPreparation()
    {
        // Owning the former lobby again also writes its owner and address back over the
        // successor's.
        if (migrationSourceLobby != null)
            EndMigration(migrationSourceLobby);
    }

    public void CompleteHostMigrationAsync(PlatformHostMigrationTicket ticket, Action<PlatformLobby?, string> completed)
    {
        Initialize();
        if (!ticket.IsValid)
        {
            completed(null, "LOCAL_MIGRATION_TICKET_INVALID");
            return;
        }

        // ToLobby carries no metadata, so it stays null here until the new host publishes some.
        EndMigration(ticket.ToLobby() with { MaxMembers = Math.Clamp(ticket.MaximumMembers, 1, LargestLobby) });
        completed(CurrentLobby, "");
    }

    public void PrepareHostRecoveryStandbyAsync(
        string successorUserId, string successorConnectAddress, Action<PlatformHostMigrationTicket?, string> completed)
    {
        if (OwnLobby is not { } lobby || string.IsNullOrWhiteSpace(successorUserId))
        {
            completed(null, NotOwned);
            return;
        }

        var token = NewToken();
        // Each preparation overwrites the token, so only the latest ticket can still be cancelled.
        LocalPreferences.Save((TransferTokenKey, token));
        completed(new(lobby.Id, successorUserId.Trim(), TrimmedOr(successorConnectAddress, lobby.ConnectAddress), token, lobby.MaxMembers), "");
    }

    public void CancelHostRecoveryStandby(PlatformHostMigrationTicket ticket)
    {
        // An older ticket must not remove the token of a newer one. Without an own lobby the id is
        // null and matches no valid ticket.
        if (ticket.IsValid && IsSame(OwnLobby?.Id, ticket.LobbyId) && LocalPreferences.GetString(TransferTokenKey) == ticket.TransferToken)
            LocalPreferences.Save((TransferTokenKey, null));
    }

    private void EndMigration(PlatformLobby lobby)
    {
        migrationSourceLobby = null;
        Own(lobby);
        LocalPreferences.Save((TransferTokenKey, null));
    }

    /// <summary>
    /// Leaves the metadata keys to TryUpdateLobbyMetadata, so a cancelled migration finds them
    /// unchanged.
    /// </summary>
    private void Own(PlatformLobby lobby)
    {
        (CurrentLobby, ownsCurrentLobby) = (lobby, true);
        LocalPreferences.Save((IdKey, lobby.Id), (OwnerKey, lobby.OwnerId), (AddressKey, lobby.ConnectAddress), (SizeKey, lobby.MaxMembers));
    }

    private static string NewToken() => Guid.NewGuid().ToString("n");

    private static string TrimmedOr(string text, string fallback) => string.IsNullOrWhiteSpace(text) ? fallback : text.Trim();

    private static bool IsSame(string? id, string other) => string.Equals(id, other, StringComparison.OrdinalIgnoreCase);
}
