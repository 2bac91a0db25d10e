namespace Pellwicks.Tovrin.Session;

public enum LobbyBrowserFilterMode : byte { CompatibleOpen, Friends, Ascendant, AllCompatible }

// Lobbies of the platform: searching, looking, inviting.
public sealed partial class NetworkSessionLauncher
{
    public string LobbyCode => PlatformServices.Current.CurrentLobby?.Id ?? "";
    public bool HasLobbyPreview => false;
    public bool LobbyPreviewCompatible => false;
    public string LobbyPreviewSummary => "";

    public bool CanSearchLobbies => false;
    public bool IsLobbySearchPending => false;
    public int LobbySearchResultCount => 0;
    public LobbyBrowserFilterMode LobbySearchFilter { get; private set; }

    public string LobbySearchFilterLabel => LobbySearchFilter switch
    {
        LobbyBrowserFilterMode.CompatibleOpen => "참가 가능",
        LobbyBrowserFilterMode.Friends => "친구",
        LobbyBrowserFilterMode.Ascendant => "승천자",
        _ => "전체",
    };

    public bool CanInviteFriends => false;
    public bool HasPendingInvite => PendingInvite != null;
    public PlatformInvite? PendingInvite => null;

    public void CopyLobbyCode()
    {
    }

    public void SearchSteamLobbies()
    {
    }

    public void CycleLobbySearchFilter()
    {
    }

    public string LobbySearchResultSummary(int index) => "";

    public void JoinLobbySearchResult(int index)
    {
    }

    public void OpenInviteOverlay()
    {
    }

    public void AcceptPendingInvite()
    {
    }

    public void DeclinePendingInvite()
    {
    }
}
