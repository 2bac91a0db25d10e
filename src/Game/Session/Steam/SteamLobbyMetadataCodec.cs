/*
 * Converts between a PlatformLobby and seven texts under fixed keys. TrySerialize checks the lobby
 * before it writes. TryDeserialize checks the arguments, the schema, the presence of the fields,
 * the texts and the numbers in that order, then asks the metadata whether it is valid. Both stop
 * at the first failure with false, a null result and an error code. The lobby's id, owner and
 * member limit are not among the fields, so the reader has to supply them.
 */
using System.Globalization;

namespace Pellwicks.Tovrin.Session;

/// <summary>
/// Turns a lobby into the pairs of texts that Steam keeps for it, and back. Strangers write these pairs, so reading is strict.
/// </summary>
public static class SteamLobbyMetadataCodec
{
    public const string SchemaKey = "tovrin_schema";
    public const string GameVersionKey = "tovrin_game_version";
    public const string ProtocolKey = "tovrin_protocol";
    public const string DifficultyKey = "tovrin_difficulty";
    public const string MemberCountKey = "tovrin_members";
    public const string StateKey = "tovrin_state";
    public const string ConnectAddressKey = "tovrin_connect";
    /// <summary>
    /// TryDeserialize accepts this exact text and nothing else, so changing it shuts out lobbies
    /// written with the former value.
    /// </summary>
    public const string SchemaVersion = "1";
    public const int FieldCount = 7;
    public const int MaximumGameVersionLength = 32;
    public const int MaximumConnectAddressLength = 256;

    private const string DataInvalid = "STEAM_LOBBY_DATA_INVALID";
    private const string TextInvalid = "STEAM_LOBBY_TEXT_INVALID";

    public static bool TrySerialize(PlatformLobby lobby, [NotNullWhen(true)] out Dictionary<string, string>? fields, out string error)
    {
        // The pattern also refuses a null lobby or null metadata.
        if (lobby is not { IsValid: true, Metadata: { IsValid: true } metadata })
            return Fail(DataInvalid, out fields, out error);
        if (!AreSafe(metadata.GameVersion, lobby.ConnectAddress))
            return Fail(TextInvalid, out fields, out error);
        // The limit must hold those already inside: three places for four members is refused.
        if (lobby.MaxMembers > PlatformLobbyMetadata.MostMembers || lobby.MaxMembers < metadata.MemberCount)
            return Fail("STEAM_LOBBY_CAPACITY_INVALID", out fields, out error);

        fields = new(FieldCount, StringComparer.Ordinal)
        {
            [SchemaKey] = SchemaVersion,
            [GameVersionKey] = metadata.GameVersion,
            [ProtocolKey] = Digits(metadata.ProtocolVersion),
            [DifficultyKey] = Digits((int)metadata.Difficulty),
            [MemberCountKey] = Digits(metadata.MemberCount),
            [StateKey] = Digits((int)metadata.State),
            [ConnectAddressKey] = lobby.ConnectAddress,
        };
        error = "";
        return true;
    }

    public static bool TryDeserialize(
        string lobbyId, string? ownerId, int maximumMembers, IReadOnlyDictionary<string, string>? fields,
        [NotNullWhen(true)] out PlatformLobby? lobby, out string error)
    {
        if (fields == null || maximumMembers is < 1 or > PlatformLobbyMetadata.MostMembers || string.IsNullOrWhiteSpace(lobbyId))
            return Fail(DataInvalid, out lobby, out error);
        // Comes before the other fields, so a lobby of another layout is told as a mismatch and
        // not as missing data. A lobby without the key ends here too.
        if (fields.GetValueOrDefault(SchemaKey) != SchemaVersion)
            return Fail("STEAM_LOBBY_SCHEMA_MISMATCH", out lobby, out error);
        if (!TryRead(fields, GameVersionKey, out var version) || !TryRead(fields, ProtocolKey, out var protocolText)
            || !TryRead(fields, DifficultyKey, out var difficultyText) || !TryRead(fields, MemberCountKey, out var membersText)
            || !TryRead(fields, StateKey, out var stateText) || !TryRead(fields, ConnectAddressKey, out var address))
            return Fail("STEAM_LOBBY_DATA_MISSING", out lobby, out error);
        if (!AreSafe(version, address))
            return Fail(TextInvalid, out lobby, out error);
        // The type sets the range: a protocol of 65536 does not fit a ushort and is refused.
        if (!TryParse(protocolText, out ushort protocol) || !TryParse(difficultyText, out int difficulty)
            || !TryParse(membersText, out int members) || !TryParse(stateText, out int state))
            return Fail("STEAM_LOBBY_NUMBER_INVALID", out lobby, out error);

        // A cast from a number to an enum does not check that the value is defined, so difficulty,
        // state and member count are still unjudged until IsValid is read.
        var metadata = new PlatformLobbyMetadata(version, protocol, (ExpeditionDifficultyId)difficulty, members, (PlatformLobbyState)state);
        if (!metadata.IsValid || maximumMembers < members)
            return Fail(DataInvalid, out lobby, out error);
        (lobby, error) = (new(lobbyId.Trim(), ownerId?.Trim() ?? "", address, maximumMembers, metadata), "");
        return true;
    }

    /// <summary>
    /// Text with outer spaces is refused, not trimmed, and control characters such as line breaks
    /// are refused too. The length counts UTF-16 units, not bytes.
    /// </summary>
    public static bool IsSafeText(string value, int maximumLength)
        => !string.IsNullOrWhiteSpace(value) && value.Length <= maximumLength && value == value.Trim() && !value.Any(char.IsControl);

    private static bool TryRead(IReadOnlyDictionary<string, string> fields, string key, out string value)
    {
        // A missing field and a blank one count as the same, and value is never null.
        value = fields.GetValueOrDefault(key) ?? "";
        return !string.IsNullOrWhiteSpace(value);
    }

    private static bool AreSafe(string gameVersion, string connectAddress)
        => IsSafeText(gameVersion, MaximumGameVersionLength) && IsSafeText(connectAddress, MaximumConnectAddressLength);

    private static string Digits(int number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// NumberStyles.None takes digits alone, so "-1", "+1" and " 1" fail while "007" gives 7. The
    /// invariant culture matches Digits, whatever the player's system uses.
    /// </summary>
    private static bool TryParse<T>(string digits, out T number) where T : struct, INumberBase<T>
        => T.TryParse(digits, NumberStyles.None, CultureInfo.InvariantCulture, out number);

    /// <summary>
    /// Generic because the two callers have different results. The class constraint lets each of
    /// them be set to null.
    /// </summary>
    private static bool Fail<T>(string code, out T? result, out string error) where T : class
    {
        (result, error) = (null, code);
        return false;
    }
}
