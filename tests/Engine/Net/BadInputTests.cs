/*
 * Sends broken, forbidden, repeated and random packets between a host and its clients and checks
 * that nobody else suffers. A NetRig runs the peers, and packets go straight to a peer's
 * transport, past the code that would normally write them. What got through is read from the
 * puppets' Notes, and what was refused from Lines and DroppedMessages. The last test covers the
 * text type that travels in such packets.
 */
namespace Pellwicks.Tovrin.Tests.Engine.Net;

public sealed class BadInputTests
{
    /// <summary>
    /// The kind, a packet's second byte, with which a session is ended.
    /// </summary>
    private const byte Goodbye = 6;

    // Packets as they are on the wire: length, kind, object, then the call's number or the bits of the variables.
    private static readonly byte[] AskOfOwnPuppet = [7, 2, 2, 0, 1, 0, 0, 0];
    private static readonly byte[] HealthAndShout = [13, 9, 1, 3, 5, 0, 0, 0, 2, 1, 0, 0, 0, 65];

    /// <summary>
    /// The first byte counts the bytes after it: 7 for a packet of 8. "Too long" has a correct
    /// length but one byte more than the call needs. In the huge text, 127 lands in the highest
    /// byte of the text's length and makes it over two billion. Twelve bytes of 255 read as floats
    /// that are not numbers.
    /// </summary>
    public static TheoryData<string, bool, byte[]> Packets => new()
    {
        { "cut short", true, AskOfOwnPuppet[..^1] },
        { "too long", true, [8, .. AskOfOwnPuppet[1..], 0] },
        { "unknown object", true, [7, 2, 99, 0, 1, 0, 0, 0] },
        { "unknown call", true, [7, 2, 2, 99, 1, 0, 0, 0] },
        { "another's object", true, [7, 2, 1, 0, 1, 0, 0, 0] },
        { "a host's call", true, [7, 2, 2, 3, 1, 0, 0, 0] },
        { "a host's message", true, HealthAndShout },
        { "not a number", true, [15, 2, 2, 4, .. Enumerable.Repeat<byte>(255, 12)] },
        { "a client's call", false, AskOfOwnPuppet },
        { "a good value before a huge text", false, [.. HealthAndShout[..12], 127, 65] },
        { "a good value before broken UTF-8", false, [.. HealthAndShout[..13], 200] },
    };

    [Theory, MemberData(nameof(Packets))]
    public void ABadMessageChangesNothingAndIsLoggedOnce(string fault, bool toHost, byte[] packet)
    {
        using var rig = new NetRig(Carrier.Memory);
        var (host, client) = (rig.StartHost(), rig.Join());
        var (sender, receiver) = toHost ? (client, host) : (host, client);
        // Both puppets as the receiver sees them, since a bad packet could change either. "spawned
        // 100" is the note each has from the start.
        var puppets = new[] { receiver.Copy(host.Own)!, receiver.Copy(client.Own)! };

        Send(rig, sender, packet);
        Assert.True(receiver.Lines.Count == 1, fault);
        Assert.All(puppets, puppet => Assert.Equal(["spawned 100"], puppet.Notes));

        // Shows that the connection still works and that the packet was refused for its fault
        // alone.
        Send(rig, sender, toHost ? AskOfOwnPuppet : HealthAndShout); // the unspoilt packet is good
        Assert.Contains(puppets, puppet => puppet.Notes.Count > 1);
        Assert.Single(receiver.Lines);
    }

    [Fact]
    public void BeforeApprovalAPeerCanDoNothingAndASilentOneIsDropped()
    {
        using var rig = new NetRig(Carrier.Memory);
        var (host, stranger) = (rig.StartHost(), rig.Add());
        stranger.Transport.Address = host.Machine!.Address;
        // Starts only the transport, so the stranger is connected but does not ask to be let in.
        stranger.Do(() => stranger.Transport.StartClient());
        rig.Until(() => stranger.Ask(stranger.Transport.PollEvent).Kind == TransportEventKind.Connect);

        Send(rig, stranger, [7, 2, 1, 1, 1, 0, 0, 0]); // a vote, which any member may cast

        Assert.Equal((1, 1, 1), (host.Manager.DroppedMessages, host.Manager.AwaitingApproval, host.Own.Notes.Count));
        Assert.InRange(rig.Until(() => host.Manager.AwaitingApproval == 0), 5, 7);
        // Only the host's own arrival is heard: a peer that was not approved is announced neither
        // when it comes nor when it goes.
        Assert.Equal(["+0"], host.Heard);
    }

    [Fact]
    public void APacketFullOfProbesIsAnsweredOnce()
    {
        using var rig = new NetRig(Carrier.Memory);
        rig.StartHost();
        var client = rig.Join();
        byte[] probe = [13, 1, .. new byte[12]];
        var before = client.Machine!.BytesReceived;

        Send(rig, client, [.. Enumerable.Repeat(probe, 4000).SelectMany(static bytes => bytes)]);

        Assert.Equal(0, rig.Host.Manager.DroppedMessages);
        // 4000 answers would take at least 4000 bytes, even at one byte each; a single one stays
        // far below 500.
        Assert.InRange(client.Machine.BytesReceived - before, 1, 500);
    }

    [Fact]
    public void WhoeverFloodsTheHostIsDroppedAndAStallLosesNobodyElse()
    {
        using var rig = new NetRig(Carrier.Udp);
        var (host, honest, rogue) = (rig.StartHost(), rig.Join(), rig.Join());

        const int Asked = 12 * 30; // ticks of a long stall
        for (var i = 0; i < Asked; i++)
            honest.Transport.Send(0, AskOfOwnPuppet, NetDelivery.Reliable);
        // Goes on flooding until the host has heard four things: three arrivals and the rogue's
        // leaving.
        rig.Until(() =>
        {
            for (var i = 0; i < 20_000; i++)
                rogue.Transport.Send(0, [0], NetDelivery.Unreliable);
            return host.Heard.Count == 4;
        });
        // The note from spawning and one for each of the 360 calls, so none of the honest client's
        // was lost.
        rig.Until(() => host.Copy(honest.Own)!.Notes.Count == 1 + Asked);

        Assert.Equal(["+0", "+1", "+2", "-2 Timeout"], host.Heard);
    }

    [Theory]
    [InlineData(true, 1_000_000)]
    [InlineData(false, 100_000)]
    public void MutatedMessagesRaiseNothingAndLeaveTheHonestConnected(bool toHost, int count)
    {
        byte[] spawn = [54, 8, 9, 0, 0, 0, .. new byte[28], 0, .. new byte[20]];
        byte[][] samples = toHost
            ? [AskOfOwnPuppet, HealthAndShout, spawn, [15, 2, 2, 4, .. new byte[12]], [13, 1, .. new byte[12]], [3, 0, 0, 0]]
            : [HealthAndShout, spawn, [7, 2, 2, 2, 1, 0, 0, 0], [21, 10, 1, .. new byte[19]], [21, 7, .. new byte[20]], [9, 4, .. new byte[8]]];
        using var rig = new NetRig(Carrier.Memory);
        var (host, first, honest) = (rig.StartHost(), rig.Join(), rig.Join());
        var (sender, receiver) = toHost ? (first, host) : (host, first);
        // A fixed seed, so a failure comes back with the same packets.
        var random = new Random(1);

        for (var i = 0; i < count; i++)
        {
            var packet = samples[random.Next(samples.Length)].ToArray();
            // Changes one to three bytes. Half of the new values are below 12, where kinds and
            // objects lie, so that many packets get past the first checks.
            for (var changes = random.Next(1, 4); changes > 0; changes--)
                packet[random.Next(packet.Length)] = (byte)random.Next(random.Next(2) == 0 ? 12 : 256);
            if (packet[1] == Goodbye && !toHost)
                continue; // a host may end the session, which would end the test early
            // The division gives 1 only for a 7, so one packet in eight loses its last byte.
            sender.Transport.Send(toHost ? 0UL : 1, packet.AsSpan(0, packet.Length - random.Next(8) / 7), NetDelivery.Reliable);
            if (i % 1000 == 999)
                rig.Frame();
        }

        // A change made after the storm must still reach the client that took no part in it.
        host.Do(() => host.Own.Health.Value = 1);
        rig.Until(() => honest.Copy(host.Own)!.Health.Value == 1);
        // At least a quarter must have been refused, or the changes were too harmless to test
        // much. The log, however, may hold ten lines at most.
        Assert.InRange(receiver.Manager.DroppedMessages, count / 4, int.MaxValue);
        Assert.InRange(receiver.Lines.Count, 1, 10);
    }

    /// <summary>
    /// The text has room for 61 bytes but not for 63: of 30 characters with three bytes each, 20
    /// fit into 60 bytes, and a 21st is left out whole.
    /// </summary>
    [Theory]
    [InlineData("가", 30, 20)] // three bytes each
    [InlineData("😀", 30, 15)] // four bytes, and two UTF-16 units
    [InlineData("a", 61, 61)]
    public void ATextIsCutAtAWholeCharacterAndTravelsBehindItsLength(string character, int given, int kept)
    {
        FixedText64 text = string.Concat(Enumerable.Repeat(character, given)), read = default;
        var wire = new NetBuffer();

        wire.BeginWriting().Value(ref text);
        var bytes = wire.Written.ToArray();
        wire.BeginReading(bytes).Value(ref read);

        Assert.Equal(string.Concat(Enumerable.Repeat(character, kept)), read.ToString());
        // The first four bytes hold the number of bytes that follow, not of characters.
        Assert.Equal(bytes.Length - 4, BitConverter.ToInt32(bytes));
    }

    /// <summary>
    /// The host is reached as 0, the first client as 1. The short run lets the packet arrive and be
    /// handled, so callers can check right away.
    /// </summary>
    private static void Send(NetRig rig, NetRig.Peer sender, byte[] packet)
    {
        sender.Transport.Send(sender == rig.Host ? 1UL : 0, packet, NetDelivery.Reliable);
        rig.Run(0.1f);
    }
}
