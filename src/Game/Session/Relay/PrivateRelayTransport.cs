/*
 * Translates the calls and events of a NetworkTransport into frames of one RelayConnection.
 * Configure sets the role and the code, then StartServer or StartClient opens the connection
 * through Begin, and each PollEvent hands out at most one event. Voice shares the connection but
 * is read through TryVoice, apart from the game's events. Shutdown drops the connection, and a
 * later start makes a new one.
 */
using System.Security.Cryptography;

namespace Pellwicks.Tovrin.Session;

/// <summary>Carries a session and its voices through a room of the relay, to players whom no direct way reaches.</summary>
public sealed class PrivateRelayTransport : NetworkTransport
{
    private const string EndpointPath = "/coop-relay";
    private const int CodeLength = 24;
    private const ulong LastPeer = 254;

    private RelayConnection? run;
    private bool isHost;
    private bool isUnset; // no relay is named, which is told like one that does not answer
    private bool failureDelivered;
    private string code = "";

    /// <summary>The room is open.</summary>
    public bool Ready => run is { IsReady: true };

    /// <summary>What others type to join; empty until the room is open.</summary>
    public string RoomCode => Ready ? code : "";

    public string DisplayStatus => HasFailed ? "연결 끊김 / 참가할 수 없는 방" : run == null ? "연결 안 됨" : Ready ? "연결됨" : "연결 중…";

    private bool HasFailed => isUnset || run is { Failure: not null };

    public static bool ValidCode(string value) => value.Length == CodeLength && value.All(char.IsAsciiHexDigitLower);

    /// <summary>
    /// Null becomes an empty text, which ValidCode then refuses by its length.
    /// </summary>
    public static string NormalizeCode(string? value) => (value ?? "").Trim().Replace("-", "").ToLowerInvariant();

    /// <summary>A host gets a new code, which nobody can guess.</summary>
    public void Configure(bool asHost, string room = "")
        => (isHost, code) = (asHost, asHost ? RandomNumberGenerator.GetHexString(CodeLength, lowercase: true) : NormalizeCode(room));

    public override bool StartServer() => isHost && Begin();

    public override bool StartClient() => !isHost && Begin();

    /// <summary>Everything arrives, and in order, whatever is asked for.</summary>
    public override void Send(ulong peer, ReadOnlySpan<byte> payload, NetDelivery delivery)
    {
        // MaxPacket counts the header too, so a payload may have 1 to 262144 bytes. The peer is
        // checked before the cast to a byte, which could turn 257 into 1. Anything out of range
        // ends the whole connection instead of being dropped silently.
        if (peer <= LastPeer && payload.Length is >= 1 and <= RelayConnection.MaxPacket - RelayConnection.HeaderBytes)
            run?.Send(RelayFrameKind.Data, (byte)peer, payload);
        else
            run?.Fail($"A packet of {payload.Length} bytes for peer {peer} cannot be sent.");
    }

    public override TransportEvent PollEvent()
    {
        // The failure goes ahead of frames still queued, which later calls hand out. The flag
        // keeps it to one Failure event for each start.
        if (HasFailed && !failureDelivered)
        {
            failureDelivered = true;
            if (run != null)
                App.Log.Warning($"The relay has failed. {run.Failure}");
            return new(TransportEventKind.Failure);
        }

        if (run == null || !run.TryReceive(out var frame))
            return default;
        // RelayConnection queues frames of at least two bytes and of three kinds here, so frame[1]
        // exists and the last arm means Data.
        return (RelayFrameKind)frame[0] switch
        {
            RelayFrameKind.Connect => new(TransportEventKind.Connect, frame[1]),
            RelayFrameKind.Disconnect => new(TransportEventKind.Disconnect, frame[1]),
            _ => new(TransportEventKind.Data, frame[1], frame.AsMemory(RelayConnection.HeaderBytes)),
        };
    }

    public override void DisconnectRemoteClient(ulong peer, string reason)
    {
        // Peer 0 is ignored here, although Send accepts it.
        if (isHost && peer is >= 1 and <= LastPeer)
            run?.Send(RelayFrameKind.Disconnect, (byte)peer);
    }

    public override void Shutdown()
    {
        // Forgetting the connection also discards its unread frames and its failure.
        run?.Abort();
        (run, isUnset) = (null, false);
    }

    public void SendVoice(ReadOnlySpan<byte> pcm)
    {
        // A receiving RelayConnection fails on a voice frame of another length, so such a piece is
        // dropped before it is sent.
        if (pcm.Length == RelayConnection.VoiceBytes)
            run?.Send(RelayFrameKind.Voice, 0, pcm);
    }

    /// <summary>Takes the oldest piece of voice that was received.</summary>
    public bool TryVoice(out int speaker, out ReadOnlySpan<byte> pcm)
    {
        byte[]? frame = null;
        run?.TryVoice(out frame);
        speaker = frame?[1] ?? 0;
        pcm = frame == null ? default : frame.AsSpan(RelayConnection.HeaderBytes);
        return frame != null;
    }

    private bool Begin()
    {
        // A bad code is refused before Shutdown, so it leaves a running connection alone.
        if (!ValidCode(code))
            return false;
        Shutdown();
        failureDelivered = false;
        if (ServerSetting.Relay is { } server && Uri.TryCreate(server.Address, UriKind.Absolute, out var url)
            && url is { Scheme: "wss", AbsolutePath: "/" or EndpointPath })
        {
            run = new(new(url, EndpointPath), server, isHost, code);
        }
        else
        {
            isUnset = true;
            App.Log.Warning($"Internet rooms need a relay. Start the game with --relay wss://HOST:PORT{EndpointPath}; see the README.");
        }

        // True even when no relay is set: the start counts as begun, and PollEvent reports the
        // failure.
        return true;
    }
}
