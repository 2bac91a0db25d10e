namespace Pellwicks.Tovrin.Session;

// Lobbies of the platform: searching, looking, inviting.
public sealed partial class NetworkSessionLauncher
{
    /// <summary>Leads friends to the lobby. Empty without a platform that they share: nobody else would find a local lobby.</summary>
    public string LobbyCode => PlatformServices.Current is LocalPlatformService ? "" : PlatformServices.Current.CurrentLobby?.Id ?? "";

    public bool HasLobbyPreview => finder.PreviewSummary != "";
    public bool LobbyPreviewCompatible => finder.IsPreviewCompatible;
    public string LobbyPreviewSummary => finder.PreviewSummary;

    public bool CanSearchLobbies => IsIdle && PlatformServices.Current is IAsyncPlatformLobbySearchService;
    public bool IsLobbySearchPending => finder.IsSearchPending;
    public int LobbySearchResultCount => finder.Results.Length;
    public string LobbySearchFilterLabel => finder.FilterLabel;

    public bool CanInviteFriends
        => Invites != null && (PlatformServices.Current.Capabilities & PlatformCapability.Invites) != 0 && LobbyCode != "";

    public bool HasPendingInvite => PendingInvite != null;
    public PlatformInvite? PendingInvite => Invites?.PendingInvite is { IsValid: true } invite ? invite : null;

    private static IPlatformInviteService? Invites => PlatformServices.Current as IPlatformInviteService;

    public void CopyLobbyCode()
    {
        if (LobbyCode != "")
            App.Clipboard.Text = LobbyCode;
        SessionNotice = LobbyCode != "" ? "방 코드를 복사했습니다" : "방 코드를 사용할 수 없습니다";
    }

    public void SearchSteamLobbies() => finder.Search();

    public void CycleLobbySearchFilter() => finder.CycleFilter();

    public string LobbySearchResultSummary(int index) => (uint)index < LobbySearchResultCount ? finder.Results[index].Summary : "";

    public void JoinLobbySearchResult(int index)
    {
        if (!IsIdle || (uint)index >= LobbySearchResultCount)
            return;
        SetClientAddress(finder.Results[index].LobbyId);
        StartClient();
    }

    public void OpenInviteOverlay()
        => SessionNotice = !CanInviteFriends ? "친구 초대를 사용할 수 없습니다"
            : !Invites!.TryOpenInviteOverlay(out var message) ? SessionTexts.FormatPlatformError(message)
            : string.IsNullOrWhiteSpace(message) ? "Steam 친구 초대 창이 열렸습니다"
            : message;

    public void AcceptPendingInvite()
    {
        if (PendingInvite is not { } invite)
            return;
        if (!IsIdle)
        {
            SessionNotice = "현재 방에서 먼저 나가세요";
            return;
        }

        Invites!.ClearPendingInvite();
        SetClientAddress(invite.LobbyId);
        StartClient();
    }

    public void DeclinePendingInvite()
    {
        if (!HasPendingInvite)
            return;
        Invites!.ClearPendingInvite();
        SessionNotice = "INVITE DECLINED";
    }
}
