/*
 * Looks for a known part inside a code and returns the line that belongs to it. A blank code gets
 * a fixed line, and an unknown one is shown itself, cut and sanitized. The Refusals table serves
 * twice: it words a disconnect, and a match in it also makes that disconnect one not to retry.
 */
namespace Pellwicks.Tovrin.Session;

/// <summary>Turns the codes of platform, transport and host into lines for the player.</summary>
public static class SessionTexts
{
    private const int LongestLine = 72;

    /// <summary>
    /// The order counts, because the first row whose part occurs in the code wins: a code with both
    /// PENDING and PREFLIGHT is told as pending.
    /// </summary>
    private static readonly (string Part, string Line)[] PlatformErrors =
    [
        ("NOT_INITIALIZED", "STEAM NOT INITIALIZED"),
        ("PENDING", "STEAM OPERATION ALREADY PENDING"),
        ("PREFLIGHT", "LOBBY DETAILS UNAVAILABLE"),
        ("METADATA_MISSING", "LOBBY DATA IS INCOMPLETE"),
        ("METADATA_INVALID", "LOBBY DATA IS INCOMPLETE"),
        ("GAME_VERSION_MISMATCH", "GAME VERSION DOES NOT MATCH"),
        ("NETWORK_PROTOCOL_MISMATCH", "NETWORK PROTOCOL DOES NOT MATCH"),
    ];

    private static readonly (string Part, string Line)[] TransportErrors =
    [
        ("MISMATCH", "NETWORK TRANSPORT COMPONENT MISMATCH"),
        ("UNAVAILABLE", "NETWORK TRANSPORT UNAVAILABLE"),
    ];

    private static readonly (string Part, string Line)[] Refusals =
    [
        (Admission.LobbyFull, "LOBBY FULL"),
        (Admission.LobbyLocked, "LOBBY LOCKED BY HOST"),
        (Admission.KickedByHost, "REMOVED BY HOST"),
        (Admission.IdentityAlreadyConnected, "ACCOUNT ALREADY CONNECTED"),
        (Admission.IncompatibleClient, "VERSION OR IDENTITY MISMATCH"),
    ];

    public static string FormatPlatformError(string? error) => Format(error, PlatformErrors, blank: "PLATFORM LOBBY FAILED");

    public static string FormatTransportError(string? error) => Format(error, TransportErrors, blank: "NETWORK TRANSPORT FAILED");

    /// <summary>
    /// A refusal goes before silence, so a reason that holds a refusal code and also "Timeout" is
    /// worded from Refusals. A null reason is neither and gets the blank line.
    /// </summary>
    public static string FormatDisconnectReason(string? reason)
        => IsRetryableDisconnect(reason) && IsSilence(reason) ? "CONNECTION TIMED OUT" : Format(reason, Refusals, blank: "HOST CONNECTION LOST");

    /// <summary>False when the host has refused or removed this player.</summary>
    public static bool IsRetryableDisconnect(string? reason) => LineFor(reason ?? "", Refusals) == null;

    /// <summary>Nobody answered: the connection timed out, or never came about.</summary>
    public static bool IsSilence(string? reason) => reason != null
        && (reason.Contains("Timeout", StringComparison.OrdinalIgnoreCase) || reason.Contains("attempt", StringComparison.OrdinalIgnoreCase));

    /// <summary>
    /// Null and states without an arm of their own share the last line.
    /// </summary>
    public static string LobbyStateDisplayName(PlatformLobbyState? state) => state switch
    {
        PlatformLobbyState.Open => "대기 중",
        PlatformLobbyState.InProgress => "진행 중",
        PlatformLobbyState.Results => "결과 확인 중",
        PlatformLobbyState.Migrating => "방장 변경 중",
        _ => "상태 확인 중",
    };

    /// <summary>Somebody else's words as one short line.</summary>
    internal static string Shortened(string text) => DisplayNameText.Sanitize(text[..Math.Min(text.Length, LongestLine)]);

    private static string Format(string? code, (string Part, string Line)[] table, string blank)
        => string.IsNullOrWhiteSpace(code) ? blank : LineFor(code, table) ?? Shortened(code);

    /// <summary>
    /// Without a match, Array.Find returns a default tuple whose Line is null, and both Format and
    /// IsRetryableDisconnect depend on that null. Case matters here, unlike in IsSilence.
    /// </summary>
    private static string? LineFor(string code, (string Part, string Line)[] table)
        => Array.Find(table, row => code.Contains(row.Part, StringComparison.Ordinal)).Line;
}
