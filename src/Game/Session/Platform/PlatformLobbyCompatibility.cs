namespace Pellwicks.Tovrin.Session;

/// <summary>Whether this copy of the game can play in a lobby.</summary>
public static class PlatformLobbyCompatibility
{
    public static bool TryValidate(PlatformLobby lobby, string gameVersion, ushort protocolVersion, out string error)
    {
        error = lobby.Metadata is not { IsValid: true } metadata ? "LOBBY_METADATA_MISSING"
            : metadata.GameVersion != gameVersion.Trim() ? "GAME_VERSION_MISMATCH"
            : metadata.ProtocolVersion != protocolVersion ? "NETWORK_PROTOCOL_MISMATCH"
            : "";
        return error == "";
    }
}
