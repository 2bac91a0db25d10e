using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Pellwicks.Tovrin.Session;

/// <summary>Who asks to join, as JSON. A party trusts its members' identities.</summary>
public sealed record NetworkHandshake(string GameVersion, string UserId, string DisplayName)
{
    private const int MostBytes = 1024;
    private const int LongestName = 64;

    private static readonly JsonSerializerOptions Json = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, // names stay UTF-8; this is no web page
    };

    public static NetworkHandshake OfLocalPlayer()
        => new(NetworkSessionLauncher.GameVersion, PlatformServices.Current.LocalUserId, PlatformServices.Current.LocalDisplayName);

    /// <summary>False for anything but a whole handshake of this version of the game.</summary>
    public static bool TryRead(ReadOnlySpan<byte> payload, [NotNullWhen(true)] out NetworkHandshake? handshake)
    {
        try
        {
            handshake = payload.Length is > 0 and <= MostBytes ? JsonSerializer.Deserialize<NetworkHandshake>(payload, Json) : null;
        }
        catch (JsonException)
        {
            handshake = null;
        }

        return handshake?.GameVersion == NetworkSessionLauncher.GameVersion
            && !string.IsNullOrWhiteSpace(handshake.UserId) && Encoding.UTF8.GetByteCount(handshake.UserId) <= FixedText64.Capacity
            && !handshake.UserId.Any(char.IsControl) // it is written to the log
            && !string.IsNullOrWhiteSpace(handshake.DisplayName) && handshake.DisplayName.Length <= LongestName;
    }

    public byte[] ToBytes() => JsonSerializer.SerializeToUtf8Bytes(this, Json);
}
