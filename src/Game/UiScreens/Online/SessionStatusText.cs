namespace Pellwicks.Tovrin.UiScreens;

/// <summary>The two lines of the session strip, in Korean.</summary>
public sealed class SessionStatusText
{
    private const int Seats = NetworkSessionLauncher.MaximumPlayers;
    private const int ReconnectAttempts = 3;
    private const string RelayModeNotice = "PRIVATE INTERNET · HOST LEAVING CLOSES ROOM";

    private readonly Readout<(int Attempt, float Remaining)> reconnectCopy = new(static retry =>
        $"재연결 {retry.Attempt}/{ReconnectAttempts} · {retry.Remaining:0.0}초");

    private readonly Readout<(bool IsHost, int Players, string Line)> runningCopy = new(static party =>
        party.IsHost ? $"방장 {party.Players}/{Seats} · {party.Line}" : "참가자 · " + party.Line);

    private readonly Readout<(string Platform, string Transport)> idleCopy = new(static way => $"{way.Platform} / {way.Transport}");
    private readonly Readout<(string Notice, string Status)> relayCopy
        = new(static relay => PrivateRelayStatusForDisplay(relay.Notice, relay.Status));
    private readonly Readout<string> previewCopy = new(static summary => "방 미리보기 · " + summary);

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
        _ => notice,
    };

    /// <summary>A notice, such as the host's reason for a refusal, comes before the state of the relay.</summary>
    public static string PrivateRelayStatusForDisplay(string notice, string relayStatus)
        => notice is "" or RelayModeNotice ? "인터넷 협동 · " + relayStatus : NetworkNoticeForDisplay(notice);

    public string Status(NetworkSessionLauncher? session) => session switch
    {
        null => "연결 기능 없음",
        { UsesPrivateRelay: true } => relayCopy.Of((session.IsRunning ? "" : session.SessionNotice, session.PrivateRelay?.DisplayStatus ?? "")),
        { IsConnectionPending: true } => NetworkNoticeForDisplay(session.SessionNotice),
        { IsReconnecting: true } => reconnectCopy.Of((session.ReconnectAttempt, Readout.Tenths(session.ReconnectRemaining))),
        { IsRunning: true } => runningCopy.Of((session.IsHost, session.ConnectedPlayers, session.NetworkDiagnosticsSummary)),
        { SessionNotice: not "" } => NetworkNoticeForDisplay(session.SessionNotice),
        _ => idleCopy.Of((session.PlatformName, session.TransportName)),
    };

    /// <summary>In a session the first line tells of the connection, so answers to the player, such as "code copied", stand here.</summary>
    public string Detail(NetworkSessionLauncher? session) => session switch
    {
        { IsRunning: true, IsConnectionPending: false, SessionNotice: var code }
            when NetworkNoticeForDisplay(code) is var notice && GameLocalization.HasHangul(notice) => notice,
        { UsesPrivateRelay: true } => "방 코드로 참가 · 최대 3명 · 방장 종료 시 방 닫힘",
        { HasLobbyPreview: true } => previewCopy.Of(session.LobbyPreviewSummary),
        _ => "",
    };
}
