using System.Collections.Concurrent;
using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;

namespace Pellwicks.Tovrin.Session;

/// <summary>The first byte of a frame. The second is a peer: the target when sent, the source when received.</summary>
public enum RelayFrameKind : byte { Connect = 1, Data, Disconnect, Voice }

/// <summary>
/// One websocket to the relay, from its hello to its end. Two tasks of the thread pool receive and send; the game's thread only
/// touches the queues. Whatever goes wrong ends the same way, in <see cref="Failure"/>.
/// </summary>
public sealed class RelayConnection
{
    public const int HeaderBytes = 2;
    public const int MaxPacket = HeaderBytes + 256 * 1024;
    public const int VoiceBytes = 640;

    private const int MaxQueuedBytes = 2 * 1024 * 1024, MaxQueuedFrames = 2048;
    private const int VoiceBacklogBytes = 16 * 1024; // a stalled line drops voice rather than delaying play
    private const int MostVoiceFrames = 12;
    private const int LongestReply = 256;
    private static readonly TimeSpan ConnectTime = TimeSpan.FromSeconds(10), SendTime = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan KeepAliveInterval = TimeSpan.FromSeconds(10), KeepAliveTimeout = TimeSpan.FromSeconds(6);

    private readonly CancellationTokenSource stop = new();
    private readonly Channel<byte[]> outgoing = Channel.CreateBounded<byte[]>(MaxQueuedFrames);
    private readonly ConcurrentQueue<byte[]> incoming = [];
    private readonly ConcurrentQueue<byte[]> voice = [];
    private int outBytes, inBytes;
    private volatile bool isOpen;
    private volatile string? failure;

    /// <summary>Returns at once, and connects in the background.</summary>
    public RelayConnection(Uri endpoint, ServerSetting server, bool asHost, string room)
    {
        var operation = asHost ? "create" : "join";
        var hello = $$"""{"v":1,"protocol":{{NetworkSessionLauncher.CurrentProtocolVersion}},"op":"{{operation}}","room":"{{room}}"}""";
        _ = Task.Run(() => RunAsync(endpoint, server, hello));
    }

    /// <summary>The relay has let the player into the room, and the line stands.</summary>
    public bool IsReady => isOpen && !stop.IsCancellationRequested;

    /// <summary>What went wrong, for the log; null as long as nothing has.</summary>
    public string? Failure => failure;

    public void Send(RelayFrameKind kind, byte peer, ReadOnlySpan<byte> payload = default)
    {
        if (stop.IsCancellationRequested || (kind == RelayFrameKind.Voice && (!isOpen || Volatile.Read(ref outBytes) > VoiceBacklogBytes)))
            return;
        byte[] frame = [(byte)kind, peer, .. payload];
        if (Interlocked.Add(ref outBytes, frame.Length) > MaxQueuedBytes || !outgoing.Writer.TryWrite(frame))
            Fail("Too much waits to be sent.");
    }

    /// <summary>The next frame that is not voice. What was received before a failure is still there after it.</summary>
    public bool TryReceive([NotNullWhen(true)] out byte[]? frame)
    {
        if (incoming.TryDequeue(out frame))
            Interlocked.Add(ref inBytes, -frame.Length);
        return frame != null;
    }

    public bool TryVoice([NotNullWhen(true)] out byte[]? frame) => voice.TryDequeue(out frame);

    public void Fail(string cause)
    {
        if (!stop.IsCancellationRequested)
            failure = cause;
        Abort();
    }

    /// <summary>Ends the line without a closing handshake, which a frozen relay would never answer.</summary>
    public void Abort() => stop.Cancel();

    private async Task RunAsync(Uri endpoint, ServerSetting server, string hello)
    {
        using var http = new HttpMessageInvoker(server.CreateHandler());
        using var socket = new ClientWebSocket();
        (socket.Options.KeepAliveInterval, socket.Options.KeepAliveTimeout) = (KeepAliveInterval, KeepAliveTimeout);
        var buffer = new byte[MaxPacket];
        var sending = Task.CompletedTask;
        var step = "No connection";
        try
        {
            using (var deadline = Deadline(ConnectTime))
            {
                await socket.ConnectAsync(endpoint, http, deadline.Token);
                step = "Not let into the room";
                await socket.SendAsync(Encoding.UTF8.GetBytes(hello), WebSocketMessageType.Text, endOfMessage: true, deadline.Token);
                isOpen = await socket.ReceiveAsync(buffer.AsMemory(), deadline.Token)
                        is { MessageType: WebSocketMessageType.Text, EndOfMessage: true, Count: <= LongestReply and var length }
                    && buffer.AsSpan(0, length).IndexOf("\"op\":\"ready\""u8) >= 0;
            }

            if (!isOpen)
                throw new InvalidDataException("The relay did not say that it is ready.");
            step = "Connection lost";
            sending = SendQueuedAsync(socket);
            while (true)
                Keep(await ReceiveAsync(socket, buffer));
        }
        catch (Exception fault)
        {
            // No name, no route, another certificate, a deadline: the player can do the same about each.
            Fail($"{step}: {CauseOf(fault)}");
        }

        await sending;
    }

    private async Task SendQueuedAsync(ClientWebSocket socket)
    {
        try
        {
            await foreach (var frame in outgoing.Reader.ReadAllAsync(stop.Token))
            {
                Interlocked.Add(ref outBytes, -frame.Length);
                using var deadline = Deadline(SendTime);
                await socket.SendAsync(frame, WebSocketMessageType.Binary, endOfMessage: true, deadline.Token);
            }
        }
        catch (Exception fault)
        {
            Fail($"Connection lost while sending: {CauseOf(fault)}");
        }
    }

    private static string CauseOf(Exception fault)
        => fault is OperationCanceledException ? "There was no answer in time." : fault.GetBaseException().Message;

    /// <summary>Joins the fragments of one message.</summary>
    private async ValueTask<byte[]> ReceiveAsync(ClientWebSocket socket, byte[] buffer)
    {
        for (var count = 0; count < buffer.Length;)
        {
            var received = await socket.ReceiveAsync(buffer.AsMemory(count), stop.Token);
            if (received.MessageType != WebSocketMessageType.Binary)
                throw new InvalidDataException($"A message of the kind {received.MessageType} came.");
            count += received.Count;
            if (received.EndOfMessage)
                return buffer[..count];
        }

        throw new InvalidDataException("A message was too long.");
    }

    private void Keep(byte[] frame)
    {
        switch (frame.Length < HeaderBytes ? default : (RelayFrameKind)frame[0])
        {
            case RelayFrameKind.Connect or RelayFrameKind.Data or RelayFrameKind.Disconnect:
                if (Interlocked.Add(ref inBytes, frame.Length) > MaxQueuedBytes || incoming.Count >= MaxQueuedFrames)
                    throw new InvalidDataException("Too much waits to be read.");
                incoming.Enqueue(frame);
                break;
            case RelayFrameKind.Voice when frame.Length == HeaderBytes + VoiceBytes:
                while (voice.Count >= MostVoiceFrames)
                    voice.TryDequeue(out _);
                voice.Enqueue(frame);
                break;
            default:
                throw new InvalidDataException("A frame was unknown.");
        }
    }

    private CancellationTokenSource Deadline(TimeSpan time)
    {
        var deadline = CancellationTokenSource.CreateLinkedTokenSource(stop.Token);
        deadline.CancelAfter(time);
        return deadline;
    }
}
