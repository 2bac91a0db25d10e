/*
 * Turns the launcher's state and its status codes into the two lines that the session strip shows.
 * Status gives the first line and Detail the second, and in both the first matching case wins, so
 * the order of the cases sets their priority. Codes go through NetworkNoticeForDisplay, which
 * returns unknown ones unchanged. Detail uses that for a running session: a notice is shown only
 * if its translation contains Hangul, so an untranslated code falls through to the later cases.
 */
namespace Pellwicks.Tovrin.UiScreens;

/// <summary>The two lines of the session strip, in Korean.</summary>
public sealed class SessionStatusText
{
    private const int Seats = NetworkSessionLauncher.MaximumPlayers;
    /// <summary>
    /// Only the number after the slash, so a second attempt reads 2/3. Nothing here limits the
    /// attempts.
    /// </summary>
    private const int ReconnectAttempts = 3;
    /// <summary>
    /// The standing notice of relay mode. It is treated like an empty one, or it would hide the
    /// relay's own status for as long as it stood.
    /// </summary>
    private const string RelayModeNotice = "PRIVATE INTERNET · HOST LEAVING CLOSES ROOM";
    /// <summary>
    /// Shared by the exact code for a timeout and by any code that begins with the words for a
    /// failed transfer, whatever details follow.
    /// </summary>
    private const string TransferFailed = "방장 이양 실패 · 다시 시도";

    private readonly Readout<(string Notice, string Status)> relayCopy
        = new(static relay => PrivateRelayStatusForDisplay(relay.Notice, relay.Status));
    /// <summary>
    /// Only the last clause of the summary is translated, and what comes before it is kept as it
    /// is.
    /// </summary>
    private readonly Readout<string> previewCopy = new(static summary =>
    {
        // The 2 steps over the dot and the space. In "Room · LOBBY FULL" the separator is found at
        // 5, so the text is cut at 7: "Room · " is kept and "LOBBY FULL" is translated.
        var verdict = summary.LastIndexOf("· ", StringComparison.Ordinal) + 2; // the last clause may be a code
        return $"방 미리보기 · {summary[..verdict]}{NetworkNoticeForDisplay(summary[verdict..])}";
    });

    /// <summary>
    /// Null until HasRelay is first asked.
    /// </summary>
    private bool? hasRelay;

    /// <summary>The Korean text of a known status code. Any other is shown as it is.</summary>
    public static string NetworkNoticeForDisplay(string notice) => notice switch
    {
        "LOBBY LOCKED" => "방 참가 닫힘",
        "LEFT NETWORK SESSION" => "방에서 나옴",
        "CREATING STEAM LOBBY" => "Steam 방 만드는 중",
        "LOBBY COMPATIBLE" => "참가할 수 있는 방",
        "INVITE DECLINED" => "초대를 거절했습니다",
        "JOINING STEAM LOBBY" => "Steam 방 참가 중",
        "CLIENT START FAILED" => "방 참가 시작 실패",
        "LOCAL / STEAM MODE" => "로컬 / Steam 협동",
        "REJOINING LAST SESSION" => "이전 방 재참가 중",
        "LOBBY OPEN" => "방 참가 가능",
        "INTERNET CONNECTION FAILED · CREATE OR JOIN A NEW ROOM" => "인터넷 연결 실패",
        "INTERNET ROOM CLOSED / CONNECTION LOST" => "인터넷 방 연결 끊김",
        "CHECKING STEAM LOBBY" => "Steam 방 확인 중",
        "HOST SESSION CLOSED" => "방장 종료 · 방 닫힘",
        "LOBBY FULL" => "방이 가득 찼습니다",
        "LOBBY LOCKED BY HOST" => "방장이 방을 잠갔습니다",
        "REMOVED BY HOST" => "방장이 방에서 내보냈습니다",
        "ACCOUNT ALREADY CONNECTED" => "이미 참가 중인 계정입니다",
        "VERSION OR IDENTITY MISMATCH" => "게임 버전이나 계정이 맞지 않습니다",
        "CONNECTION TIMED OUT" => "방장이 응답하지 않습니다",
        "HOST CONNECTION LOST" => "방장과 연결이 끊겼습니다",
        "INVALID_ROOM_CODE" => "방 코드가 올바르지 않습니다",
        "NETWORK TRANSPORT FAILED" => "연결을 시작하지 못했습니다",
        "NETWORK TRANSPORT UNAVAILABLE" => "온라인 플레이를 사용할 수 없습니다",
        "NETWORK TRANSPORT COMPONENT MISMATCH" => "이 연결 방식은 설정되지 않았습니다",
        "PLATFORM LOBBY FAILED" => "방에 연결하지 못했습니다",
        "STEAM NOT INITIALIZED" => "Steam이 실행 중이 아닙니다",
        "STEAM OPERATION ALREADY PENDING" => "Steam이 아직 처리 중입니다",
        "LOBBY DETAILS UNAVAILABLE" => "방 정보를 가져오지 못했습니다",
        "LOBBY DATA IS INCOMPLETE" => "방 정보가 완전하지 않습니다",
        "GAME VERSION DOES NOT MATCH" => "게임 버전이 다른 방입니다",
        "NETWORK PROTOCOL DOES NOT MATCH" => "통신 버전이 다른 방입니다",
        "PREPARING PLATFORM HANDOFF" or "HOST TRANSFER IN PROGRESS" => "방장 이양 준비 중…",
        "HOST TRANSFERRED" => "방장을 넘겼습니다",
        "WAITING FOR NEW HOST" => "새 방장을 기다립니다",
        "BECOMING NEW HOST" => "새 방장으로 전환합니다",
        "PLATFORM HOST MIGRATION UNAVAILABLE" => "이 방은 이어받을 수 없습니다",
        "HOST MIGRATION RESTORE FAILED" => "원정을 복원하지 못했습니다",
        "HOST MIGRATION START FAILED" => "방장을 이어받지 못했습니다",
        "HOST TRANSFER CANCELLED" => "방장 이양을 취소했습니다",
        "HOST TRANSFER UNAVAILABLE · PARTY REMAINS CONNECTED" => "지금은 방장을 넘길 수 없습니다",
        "HOST TRANSFER TIMED OUT · RETRY" => TransferFailed,
        "PARTY REMATCH FAILED" => "다음 탐험을 시작하지 못했습니다",
        "HOST MIGRATION RESTORED  ·  ROOM RESTART" => "새 방장이 원정을 이어받았습니다",
        _ when notice.StartsWith("HOST TRANSFER FAILED", StringComparison.Ordinal) => TransferFailed,
        _ => notice,
    };

    /// <summary>A notice, such as the host's reason for a refusal, comes before the state of the relay.</summary>
    public static string PrivateRelayStatusForDisplay(string notice, string relayStatus)
        => notice is "" or RelayModeNotice ? "인터넷 협동 · " + relayStatus : NetworkNoticeForDisplay(notice);

    /// <summary>
    /// The order matters. A relay session is handled before the general cases, and its notice is
    /// left out once it runs, so that the relay's status shows. A pending connection comes before
    /// the running cases, and the host's case before the check for a missing connection. The plain
    /// running case is thus left for a connected participant. A stopped session shows its last
    /// notice, and with none the names of platform and transport.
    /// </summary>
    public ReadOnlySpan<char> Status(NetworkSessionLauncher? session) => session switch
    {
        null => "연결 기능 없음",
        { UsesPrivateRelay: true } => relayCopy.Of((session.IsRunning ? "" : session.SessionNotice, session.PrivateRelay?.DisplayStatus ?? "")),
        { IsConnectionPending: true } => NetworkNoticeForDisplay(session.SessionNotice),
        { IsReconnectingToParty: true } => FrameText.Of($"재연결 {session.ReconnectAttempt}/{ReconnectAttempts} · {session.ReconnectRemaining:0.0}초"),
        { IsRunning: true, IsHost: true } => FrameText.Of($"방장 {session.ConnectedPlayers}/{Seats} · {session.NetworkDiagnosticsSummary}"),
        { IsReconnecting: true } or { IsRunning: true, Manager.IsConnected: false } => "연결 중…",
        { IsRunning: true } => FrameText.Of($"참가자 · {session.NetworkDiagnosticsSummary}"),
        { SessionNotice: not "" } => NetworkNoticeForDisplay(session.SessionNotice),
        _ => FrameText.Of($"{session.PlatformName} / {session.TransportName}"),
    };

    /// <summary>In a session the first line tells of the connection, so answers to the player, such as "code copied", stand here.</summary>
    public string Detail(NetworkSessionLauncher? session) => session switch
    {
        { IsRunning: true, IsConnectionPending: false, SessionNotice: var code }
            when NetworkNoticeForDisplay(code) is var notice && GameLocalization.HasHangul(notice) => notice,
        { UsesPrivateRelay: true } when !HasRelay => "릴레이가 설정되지 않았습니다 · --relay 옵션으로 시작하세요 (README 참고)",
        { UsesPrivateRelay: true } => "방 코드로 참가 · 최대 3명 · 방장 종료 시 방 닫힘",
        { HasLobbyPreview: true } => previewCopy.Of(session.LobbyPreviewSummary),
        { IsIdle: true } when IsDirect(session) => AdviceFor(session.SessionNotice),
        { IsHost: true } when IsDirect(session) => "같은 네트워크의 친구가 이 PC의 주소를 입력하고 참가합니다 · UDP 7777",
        _ => "",
    };

    /// <summary>
    /// Detail asks each time the strip is refreshed, so the setting is looked up once and the
    /// answer kept. A setting that changes later is not noticed by this object.
    /// </summary>
    private bool HasRelay => hasRelay ??= ServerSetting.Relay != null;

    /// <summary>
    /// Keeps the hints about addresses and the UDP port to direct connections. A missing provider
    /// fails the type test too and gives no hint.
    /// </summary>
    private static bool IsDirect(NetworkSessionLauncher session) => session.Provider is DirectTransportProvider;

    /// <summary>What the player can do about a direct connection that failed.</summary>
    private static string AdviceFor(string notice) => notice switch
    {
        "NETWORK TRANSPORT FAILED" => "UDP 7777 포트를 다른 프로그램이 사용 중일 수 있습니다",
        "CONNECTION TIMED OUT" => "주소와 방장의 UDP 7777 포트가 열려 있는지 확인하세요",
        _ => "",
    };
}
