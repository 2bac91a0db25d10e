/*
 * Drops the listings that fail the filter, sorts the rest and keeps the first few. Passes must run
 * before the sort, whose keys read Metadata without a null check. States sort by their enum value,
 * so Open precedes InProgress, and remaining ties go by lobby id. A maximumResults of 0 or less
 * still allows one result.
 */
namespace Pellwicks.Tovrin.Session;

/// <summary>Chooses what the lobby browser shows of all that a platform found.</summary>
public static class PlatformLobbySearch
{
    /// <summary>Friends first, then lobbies that are still gathering, then the fullest.</summary>
    public static PlatformLobbyListing[] FilterAndSort(
        IEnumerable<PlatformLobbyListing> candidates, PlatformLobbySearchFilter filter, int maximumResults = 3)
        =>
        [
            .. candidates
                .Where(listing => Passes(listing, filter))
                .OrderByDescending(listing => listing.IsFriendLobby)
                .ThenBy(listing => listing.Lobby.Metadata!.State)
                .ThenByDescending(listing => listing.Lobby.Metadata!.MemberCount)
                .ThenBy(listing => listing.Lobby.Id, StringComparer.OrdinalIgnoreCase)
                .Take(Math.Max(1, maximumResults)),
        ];

    /// <summary>
    /// Without IncludeInProgress only Open passes, which drops Results and Migrating as well. A
    /// lobby with 3 members and MaxMembers 3 counts as full.
    /// </summary>
    private static bool Passes(PlatformLobbyListing listing, PlatformLobbySearchFilter filter)
        => listing.Lobby is { IsValid: true, Metadata: { IsValid: true } metadata } lobby
            && (!filter.FriendsOnly || listing.IsFriendLobby)
            && (!filter.CompatibleOnly || PlatformLobbyCompatibility.TryValidate(lobby, filter.GameVersion, filter.ProtocolVersion, out _))
            && (filter.IncludeInProgress || metadata.State == PlatformLobbyState.Open)
            && (filter.IncludeFull || metadata.MemberCount < lobby.MaxMembers)
            && (filter.Difficulty == null || filter.Difficulty == metadata.Difficulty);
}
