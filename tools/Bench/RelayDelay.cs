/*
 * Starts a relay on the loopback address, fills fifty rooms with a host and two guests each, and
 * lets them all send at a steady rate from one loop. Each message carries the time it was sent,
 * and the same loop receives it, so one clock measures the whole way. The median of these delays
 * becomes the figure, unless a player has lost its connection.
 */
using System.Net;
using Pellwicks.Tovrin.Relay;
using Pellwicks.Tovrin.Session;

namespace Pellwicks.Tovrin.Bench;

/// <summary>How long a message takes from player to player through a relay on this machine, while fifty parties fight.</summary>
internal static class RelayDelay
{
    private const int Rooms = 50, Players = 3, TicksPerSecond = 30;
    private const int HostBytes = 1000, GuestBytes = 100; // of one tick
    private const double WarmUpSeconds = 2, Seconds = 4;

    public static void Measure(Figures figures)
    {
        var certificate = RelayCertificate.CreateTemporary();
        var server = RelayServer.StartAsync(IPAddress.Loopback, 0, certificate).Result;
        // Players 0, 1 and 2 share room 0, with 0 as its host. Enter waits for each, so a host is
        // in its room before its guests ask for it.
        var players = Enumerable.Range(0, Rooms * Players).Select(i => Enter($"{i / Players:x24}", asHost: i % Players == 0)).ToArray();

        List<double> delays = [];
        var payload = new byte[HostBytes];
        var watch = Stopwatch.StartNew();
        // 150 players at 30 ticks make 4500 turns a second; a pass that comes late catches up on
        // the turns that fell due.
        for (var turn = 0; watch.Elapsed.TotalSeconds < WarmUpSeconds + Seconds; Thread.Yield())
        {
            // Every player ticks at a moment of its own.
            for (; turn < watch.Elapsed.TotalSeconds * TicksPerSecond * players.Length; turn++)
                Tick(players[turn % players.Length], isHost: turn % Players == 0);
            // Frames of the warm-up are taken out as well, but not counted.
            foreach (var player in players)
                while (player.TryReceive(out var frame))
                    if (frame[0] == (byte)RelayFrameKind.Data && watch.Elapsed.TotalSeconds > WarmUpSeconds)
                        delays.Add(Stopwatch.GetElapsedTime(BitConverter.ToInt64(frame, RelayConnection.HeaderBytes)).TotalMilliseconds);
        }

        if (players.Any(player => player.Failure != null))
            throw new InvalidOperationException("A player lost the relay.");
        server.DisposeAsync().AsTask().Wait();
        figures.Add("relay_ms", delays.Order().ElementAt(delays.Count / 2), "ms");

        RelayConnection Enter(string room, bool asHost)
        {
            var player = new RelayConnection(server.UrlFor("127.0.0.1"), new("", certificate.Fingerprint), asHost, room);
            SpinWait.SpinUntil(() => player.IsReady || player.Failure != null);
            return player;
        }

        void Tick(RelayConnection player, bool isHost)
        {
            // The time fills the first eight bytes of the shared payload, where the receiver reads
            // it behind the header.
            BitConverter.TryWriteBytes(payload, Stopwatch.GetTimestamp());
            if (!isHost)
                player.Send(RelayFrameKind.Data, 0, payload.AsSpan(0, GuestBytes));
            for (byte guest = 1; isHost && guest < Players; guest++)
                player.Send(RelayFrameKind.Data, guest, payload);
        }
    }
}
