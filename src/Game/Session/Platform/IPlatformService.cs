namespace Pellwicks.Tovrin.Session;

[Flags]
public enum PlatformCapability { None = 0, Identity = 1, Achievements = 2, Lobbies = 4, Invites = 8, CloudStorage = 16 }

/// <summary>
/// The store or launcher that the game runs under. What only some of them offer stands in interfaces of its own: test for
/// those at run time.
/// </summary>
public interface IPlatformService
{
    string ProviderName { get; }

    /// <summary>Names the player on this platform, the same in every session.</summary>
    string LocalUserId { get; }

    string LocalDisplayName { get; }
    bool IsInitialized { get; }
    PlatformCapability Capabilities { get; }

    /// <summary>Can be called again without harm.</summary>
    void Initialize();

    /// <returns>True when the platform has the achievement now.</returns>
    bool UnlockAchievement(string achievementId);

    // A platform without lobbies leaves the next four as they are.

    /// <summary>The lobby that this game created or joined.</summary>
    PlatformLobby? CurrentLobby => null;

    /// <summary>Platforms that only create lobbies in the background answer false.</summary>
    bool TryCreateLobby(int maxMembers, string connectAddress, [NotNullWhen(true)] out PlatformLobby? lobby)
    {
        lobby = null;
        return false;
    }

    bool TryJoinLobby(string lobbyId, [NotNullWhen(true)] out PlatformLobby? lobby)
    {
        lobby = null;
        return false;
    }

    void LeaveLobby()
    {
    }

    /// <param name="message">Why not.</param>
    bool TryInvite(string userId, out string message);

    /// <returns>False when the cloud has no such file.</returns>
    /// <exception cref="IOException">The file cannot be read now, or nobody knows whether there is one.</exception>
    bool TryReadCloudFile(string fileName, [NotNullWhen(true)] out byte[]? data);

    bool TryWriteCloudFile(string fileName, byte[] data);
}
