using System.Diagnostics;
using System.Net.WebSockets;
using System.Threading.Channels;

namespace Pellwicks.Tovrin.Relay;

/// <summary>One player's websocket, with bounds on all that it can make the relay hold or pass on.</summary>
internal sealed class Member(WebSocket socket)
{
    private const int LargestFrame = Room.HeaderBytes + 256 * 1024;
    private const int MostQueuedBytes = 1024 * 1024, MostQueuedFrames = 2048;
    private const int BusyBytes = 16 * 1024;

    // Many times what a guest's game sends, and well below what would overflow the queue of its host's game.
    private const int GuestFramesPerSecond = 1000, GuestBytesPerSecond = 2 * LargestFrame;

    // A game reports a closed socket ahead of the frames that still wait, which would hide why it was removed.
    private static readonly TimeSpan FarewellTime = TimeSpan.FromSeconds(2);

    private readonly Channel<byte[]> outgoing = Channel.CreateBounded<byte[]>(new BoundedChannelOptions(MostQueuedFrames) { SingleReader = true });
    private readonly CancellationTokenSource stop = new();
    private readonly Stopwatch second = Stopwatch.StartNew();
    private byte[] buffer = new byte[4096]; // grows for the rare large frame
    private int queuedBytes, framesThisSecond, bytesThisSecond;

    public byte Id { get; set; }

    /// <summary>A guest has sent its first frame, in which its game asks to be admitted.</summary>
    public bool HasAsked { get; set; }

    /// <summary>The host has sent a guest something. One that it refuses is removed right after that.</summary>
    public bool IsAnswered { get; set; }

    public static bool IsLostLine(Exception fault) => fault is WebSocketException or OperationCanceledException or IOException;

    /// <summary>Passes frames in both directions until the line ends or the player breaks a rule.</summary>
    public async Task RunAsync(Room room)
    {
        var sending = SendQueuedAsync();
        try
        {
            while (await ReceiveAsync() is { } frame && (Id == Room.HostId || IsWithinRate(frame)) && room.Forward(this, frame))
            {
            }
        }
        catch (Exception fault) when (IsLostLine(fault))
        {
            // Games never say goodbye: this is how most of them leave.
        }
        finally
        {
            Abort();
            await sending;
        }
    }

    /// <summary>Never waits: a player who does not keep up is dropped, and holds up nobody.</summary>
    public void Send(byte[] frame)
    {
        if (Interlocked.Add(ref queuedBytes, frame.Length) > MostQueuedBytes || !outgoing.Writer.TryWrite(frame))
            Abort();
    }

    public void SendUnlessBusy(byte[] frame)
    {
        if (Volatile.Read(ref queuedBytes) <= BusyBytes)
            Send(frame);
    }

    // Not at once: the cancelled loops would go on inside the caller, which holds the room's lock.
    public void Abort() => _ = stop.CancelAsync();

    public void AbortSoon() => stop.CancelAfter(FarewellTime);

    private async Task SendQueuedAsync()
    {
        try
        {
            await socket.SendAsync("""{"op":"ready"}"""u8.ToArray(), WebSocketMessageType.Text, endOfMessage: true, stop.Token);
            await foreach (var frame in outgoing.Reader.ReadAllAsync(stop.Token))
            {
                await socket.SendAsync(frame, WebSocketMessageType.Binary, endOfMessage: true, stop.Token);
                Interlocked.Add(ref queuedBytes, -frame.Length);
            }
        }
        catch (Exception fault) when (IsLostLine(fault))
        {
            Abort();
        }
    }

    /// <summary>Null for a message that is not binary or too long.</summary>
    private async ValueTask<byte[]?> ReceiveAsync()
    {
        for (var count = 0; count < LargestFrame;)
        {
            if (count == buffer.Length)
                Array.Resize(ref buffer, Math.Min(count * 2, LargestFrame));
            var received = await socket.ReceiveAsync(buffer.AsMemory(count), stop.Token);
            if (received.MessageType != WebSocketMessageType.Binary)
                break;
            count += received.Count;
            if (received.EndOfMessage)
                return buffer[..count];
        }

        return null;
    }

    private bool IsWithinRate(byte[] frame)
    {
        if (second.Elapsed.TotalSeconds >= 1)
        {
            second.Restart();
            framesThisSecond = bytesThisSecond = 0;
        }

        return ++framesThisSecond <= GuestFramesPerSecond && (bytesThisSecond += frame.Length) <= GuestBytesPerSecond;
    }
}
