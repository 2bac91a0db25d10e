/*
 * Answers for a platform that is absent: it keeps no state, and its requests fail at once without
 * an exception. It offers no asynchronous lobby, search or metadata service, so callers that test
 * for those take their plain branch or return.
 */
namespace Pellwicks.Tovrin.Session;

/// <summary>The platform of a game that was started without any.</summary>
public sealed class LocalPlatformService : IPlatformService
{
    public string ProviderName => "LOCAL MOCK";
    public string LocalUserId => "";
    public string LocalDisplayName => "LOCAL PELLWICK";
    public bool IsInitialized => false;
    public PlatformCapability Capabilities => PlatformCapability.None;
    /// <summary>
    /// Null makes HostedLobby.PublishLobbyMetadata return before it builds a listing.
    /// </summary>
    public PlatformLobby? CurrentLobby => null;

    public void Initialize()
    {
    }

    public bool UnlockAchievement(string achievementId) => false;

    public bool TryCreateLobby(int maxMembers, string connectAddress, [NotNullWhen(true)] out PlatformLobby? lobby)
    {
        lobby = null;
        return false;
    }

    /// <summary>
    /// The refusal makes LobbyFinder.Join hand the same text to the transport as an address.
    /// </summary>
    public bool TryJoinLobby(string lobbyId, [NotNullWhen(true)] out PlatformLobby? lobby)
    {
        lobby = null;
        return false;
    }

    public void LeaveLobby()
    {
    }

    public bool TryInvite(string userId, out string message)
    {
        message = "";
        return false;
    }

    public bool TryReadCloudFile(string fileName, [NotNullWhen(true)] out byte[]? data)
    {
        data = null;
        return false;
    }

    public bool TryWriteCloudFile(string fileName, byte[] data) => false;
}
