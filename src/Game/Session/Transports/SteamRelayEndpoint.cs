using System.Globalization;

namespace Pellwicks.Tovrin.Session;

/// <summary>The address of a player behind Steam's relay, "steam://ID/PORT", for the transport provider of a Steam bridge.</summary>
public static class SteamRelayEndpoint
{
    public const string Prefix = "steam://";

    private const ushort LastVirtualPort = 999;

    /// <returns>"" for an id or a port that cannot be.</returns>
    public static string Format(ulong steamId, ushort virtualPort = 0)
        => steamId == 0 || virtualPort > LastVirtualPort ? "" : $"{Prefix}{steamId}/{virtualPort}";

    public static bool TryParse(string? endpoint, out ulong steamId, out ushort virtualPort)
    {
        if (endpoint != null && endpoint.StartsWith(Prefix, StringComparison.OrdinalIgnoreCase)
            && endpoint[Prefix.Length..].Split('/') is [var id, var port]
            && ulong.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out steamId) && steamId != 0
            && ushort.TryParse(port, NumberStyles.None, CultureInfo.InvariantCulture, out virtualPort) && virtualPort <= LastVirtualPort)
            return true;
        (steamId, virtualPort) = (0, 0);
        return false;
    }
}
