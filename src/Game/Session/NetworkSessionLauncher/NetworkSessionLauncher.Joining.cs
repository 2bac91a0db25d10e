namespace Pellwicks.Tovrin.Session;

// Hosting, joining, removing and leaving.
public sealed partial class NetworkSessionLauncher
{
    /// <summary>Where to join: an address, the id of a lobby or a room code.</summary>
    public string ClientAddress { get; private set; } = "127.0.0.1";

    /// <summary>The last session was a joined one, and can be joined again.</summary>
    public bool CanRejoin => false;

    public bool IsReconnecting => false;
    public bool IsLobbyLocked => false;
    public bool CanManageParty => false;

    public void SetClientAddress(string? address) => ClientAddress = address?.Trim() ?? "";

    public void StartHost()
    {
    }

    public void StartClient()
    {
    }

    public void RejoinLastSession()
    {
    }

    public bool LeaveSession() => false;

    public void ToggleLobbyLock()
    {
    }

    public bool CanKickPartyMember(ulong clientId) => false;

    public void KickPartyMember(ulong clientId)
    {
    }
}
