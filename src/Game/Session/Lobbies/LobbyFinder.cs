/*
 * Finds lobbies on the platform and leads the player into one. A search turns the chosen filter
 * into lines of text for the screen. A join checks the lobby's version first where the platform
 * can show it beforehand, then enters the lobby, and last connects the transport to the host's
 * address. Searches and joins share session.Operation, so a newer request makes the answer to an
 * older one void.
 */
namespace Pellwicks.Tovrin.Session;

internal enum LobbyBrowserFilterMode : byte { CompatibleOpen, Friends, Ascendant, AllCompatible }

/// <summary>Other players' lobbies on the platform: searching, looking at one, and the way into it.</summary>
internal sealed class LobbyFinder(NetworkSessionLauncher session)
{
    /// <summary>
    /// Indexed by the number of the filter mode, so the rows must keep the order of
    /// LobbyBrowserFilterMode. A null difficulty leaves the search open to any.
    /// </summary>
    private static readonly (string Label, bool FriendsOnly, bool IncludeInProgress, ExpeditionDifficultyId? Difficulty)[] Modes =
    [
        ("참가 가능", false, false, null),
        ("친구", true, true, null),
        ("승천자", false, false, ExpeditionDifficultyId.Ascendant),
        ("전체", false, true, null),
    ];

    private LobbyBrowserFilterMode mode;
    private bool isSearching;

    public string FilterLabel => Modes[(int)mode].Label;
    /// <summary>
    /// Needs both: Operation also serves creating and joining lobbies, and the flag stays set when
    /// a search is dropped without an answer.
    /// </summary>
    public bool IsSearchPending => isSearching && session.Operation.IsPending;
    public (string LobbyId, string Summary)[] Results { get; private set; } = [];

    /// <summary>The lobby that was last looked at or joined, in one line; "" for none.</summary>
    public string PreviewSummary { get; private set; } = "";

    public bool IsPreviewCompatible { get; private set; }

    public void CycleFilter()
    {
        // Wraps around: with four rows, mode 3 goes to (3 + 1) % 4 = 0. The mode changes even when
        // Search then declines to run.
        mode = (LobbyBrowserFilterMode)(((int)mode + 1) % Modes.Length);
        Search();
    }

    public void Search()
    {
        if (!session.IsIdle || PlatformServices.Current is not IAsyncPlatformLobbySearchService search)
            return;

        var (_, friendsOnly, includeInProgress, difficulty) = Modes[(int)mode];
        // Full and incompatible lobbies are left out in every mode; the last mode only adds those
        // in progress.
        var filter = new PlatformLobbySearchFilter(friendsOnly, CompatibleOnly: true, includeInProgress, IncludeFull: false, difficulty,
            NetworkSessionLauncher.GameVersion, NetworkSessionLauncher.CurrentProtocolVersion);
        isSearching = true;
        session.SessionNotice = "Steam 방 검색 중";
        search.SearchLobbiesAsync(filter, session.Operation.Begin<PlatformLobbyListing[]>((found, error) =>
        {
            isSearching = false;
            // A null answer means failure and an empty one no match. Either way the earlier
            // results are cleared.
            Results = [.. (found ?? []).Select(static listing => (listing.Lobby.Id, SummaryOf(listing)))];
            session.SessionNotice = found == null ? SessionTexts.FormatPlatformError(error)
                : found.Length == 0 ? "조건에 맞는 방이 없습니다"
                : $"방 {found.Length}개 발견";
        }));
    }

    public void AbandonSearch() => isSearching = false;

    public void ClearPreview() => (PreviewSummary, IsPreviewCompatible) = ("", false);

    /// <summary>Joins the lobby of this id and connects to its host. What is no lobby of the platform is taken for an address.</summary>
    public void Join(string target)
    {
        // With an asynchronous lobby service the target counts only as a lobby id. The fallback to
        // an address exists just for platforms that join at once and refuse the target.
        var platform = PlatformServices.Current;
        if (platform is IAsyncPlatformLobbyService lobbies)
        {
            if (platform is IAsyncPlatformLobbyPreflightService preflight)
                BeginLobbyPreflight(preflight, lobbies, target);
            else
                BeginAsyncLobbyJoin(lobbies, target);
        }
        else if (platform.TryJoinLobby(target, out var lobby))
        {
            Enter(lobby);
        }
        else
        {
            session.StartClientTransport(target);
        }
    }

    private void BeginLobbyPreflight(IAsyncPlatformLobbyPreflightService preflight, IAsyncPlatformLobbyService lobbies, string lobbyId)
    {
        session.SessionNotice = "CHECKING STEAM LOBBY";
        ClearPreview();
        preflight.RequestLobbyDetailsAsync(lobbyId, UnlessFailed(lobby =>
        {
            // An incompatible lobby is not joined, and the notice from Preview stays as the
            // reason.
            if (Preview(lobby))
                BeginAsyncLobbyJoin(lobbies, lobbyId);
        }));
    }

    private void BeginAsyncLobbyJoin(IAsyncPlatformLobbyService lobbies, string lobbyId)
    {
        session.SessionNotice = "JOINING STEAM LOBBY";
        lobbies.JoinLobbyAsync(lobbyId, UnlessFailed(Enter));
    }

    private void Enter(PlatformLobby joined)
    {
        // The player is already in the lobby by now, so it must be left again if the versions
        // differ or the transport does not start. The check is repeated because a platform without
        // preflight has not made it yet.
        if (!Preview(joined) || !session.StartClientTransport(joined.ConnectAddress))
            PlatformServices.Current.LeaveLobby();
    }

    private bool Preview(PlatformLobby lobby)
    {
        IsPreviewCompatible = PlatformLobbyCompatibility.TryValidate(
            lobby, NetworkSessionLauncher.GameVersion, NetworkSessionLauncher.CurrentProtocolVersion, out var error);
        PreviewSummary = $"{DetailsOf(lobby)} · {(IsPreviewCompatible ? "참가 가능" : SessionTexts.FormatPlatformError(error))}";
        // Only a mismatch replaces the notice, so a compatible lobby leaves the progress text
        // standing.
        if (!IsPreviewCompatible)
            session.SessionNotice = SessionTexts.FormatPlatformError(error);
        return IsPreviewCompatible;
    }

    /// <summary>
    /// Each call begins a new operation. When the preflight's answer starts the join, Operation has
    /// already closed the first request, so the join's pending mark is not wiped.
    /// </summary>
    private Action<PlatformLobby?, string> UnlessFailed(Action<PlatformLobby> next) => session.Operation.Begin<PlatformLobby>((lobby, error) =>
    {
        if (lobby == null)
            session.SessionNotice = SessionTexts.FormatPlatformError(error);
        else
            next(lobby);
    });

    private static string SummaryOf(PlatformLobbyListing listing)
        => $"{(listing.IsFriendLobby ? "친구 방" : "공개 방")} · {(listing.HostDisplayName == "" ? "Steam 방장" : listing.HostDisplayName)}"
            + $"  //  {DetailsOf(listing.Lobby)}";

    /// <summary>
    /// A lobby without metadata shows the default difficulty and 0 members.
    /// </summary>
    private static string DetailsOf(PlatformLobby lobby)
        => $"{ExpeditionDifficultyCatalog.KoreanName(lobby.Metadata?.Difficulty ?? default)} · {lobby.Metadata?.MemberCount ?? 0}/{lobby.MaxMembers}"
            + $" · {SessionTexts.LobbyStateDisplayName(lobby.Metadata?.State)}";
}
