using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Pellwicks.Tovrin.Tests.Engine.Net;

/// <summary>What the layer promises, over both direct transports.</summary>
public sealed class NetworkManagerTests
{
    public static TheoryData<Carrier> Carriers => [Carrier.Memory, Carrier.Udp];

    [Theory, MemberData(nameof(Carriers))]
    public void AnObjectLivesTheSameLifeOnEveryPeer(Carrier carrier)
    {
        using var rig = new NetRig(carrier);
        var (host, client) = (rig.StartHost(), rig.Join());
        var puppet = host.Spawn(health: 70);
        rig.Until(() => client.Copy(puppet) != null);
        var copy = client.Copy(puppet)!;

        host.Do(() =>
        {
            puppet.Health.Value = 60;
            puppet.Health.Value = 50;
            puppet.Tell.Send(1);
            puppet.LastShout.Value = new() { Sequence = 1, Words = " 안녕" };
            puppet.LastShout.Value = new() { Sequence = 2 };
            puppet.LastShout.Value = new() { Sequence = 2, Words = "equal, so never sent" };
            puppet.Health.Value = 0;
            puppet.Owner.Destroy();
        });
        rig.Until(() => !copy.Exists());

        Assert.Equal(["spawned 70", "health 70>60", "health 60>50", "shout 1 안녕", "shout 2", "health 50>0", "despawned 0"], puppet.Notes);
        Assert.Equal(["spawned 70", "health 70>50", "tell 1 at 50", "shout 1 안녕", "health 50>0", "shout 2", "despawned 0"], copy.Notes);
    }

    [Theory, MemberData(nameof(Carriers))]
    public void CallsReachThoseTheyAreForAndNameTheirSender(Carrier carrier)
    {
        using var rig = new NetRig(carrier);
        var (host, owner, other) = (rig.StartHost(), rig.Join(), rig.Join());
        var (atHost, atOther) = (host.Copy(owner.Own)!, other.Copy(owner.Own)!);

        owner.Do(() => owner.Own.Ask.Send(1));
        rig.Until(() => atHost.Notes.Count == 2);
        other.Do(() => atOther.Vote.Send(2));
        rig.Until(() => atHost.Notes.Count == 3);
        host.Do(() =>
        {
            atHost.Vote.Send(3);
            host.Own.Answer.Send(4);
            atHost.Answer.Send(5);
            atHost.Tell.Send(6);
        });
        rig.Until(() => owner.Own.Notes.Count == 3 && atOther.Notes.Count == 2);

        Assert.Equal(["spawned 100", "ask 1", "vote 2 by 2", "vote 3 by 0"], atHost.Notes);
        Assert.Equal(["spawned 100", "answer 4"], host.Own.Notes);
        Assert.Equal(["spawned 100", "answer 5", "tell 6 at 100"], owner.Own.Notes);
        Assert.Equal(["spawned 100", "tell 6 at 100"], atOther.Notes);
        Assert.Throws<InvalidOperationException>(() => other.Do(() => atOther.Ask.Send(7)));
        Assert.Throws<InvalidOperationException>(() => owner.Do(() => owner.Own.Health.Value = 1));
    }

    [Theory, MemberData(nameof(Carriers))]
    public void ALateJoinerFindsEverythingAsItIsNow(Carrier carrier)
    {
        using var rig = new NetRig(carrier);
        var (host, early) = (rig.StartHost(), rig.Join());
        var puppet = host.Spawn(health: 70);
        host.Do(() => (puppet.Health.Value, puppet.Position) = (5, new(1, 2, 3)));

        var late = rig.Join();
        rig.Until(() => early.Manager.ConnectedClientIds.Length == 3);

        var objects = new List<NetworkObject>();
        late.App.Scene.FindAll(objects);
        Assert.Equal([(1UL, 0UL), (2, 1), (3, 0), (4, 2)], objects.Select(o => (o.Id, o.OwnerClientId)));
        Assert.Equal(["spawned 5"], late.Copy(puppet)!.Notes);
        Assert.Equal(new(1, 2, 3), late.Copy(puppet)!.Position);
        Assert.Equal(new(2, 0, 0), late.Own.Position);
        Assert.Equal([0UL, 1, 2], late.Manager.ConnectedClientIds.ToArray());
        Assert.Equal(["+0", "+1", "+2"], host.Heard);
        Assert.Equal(["+1"], early.Heard);
        Assert.Equal(late.Machine?.Address ?? "127.0.0.1", host.Manager.AddressOf(2));
    }

    [Theory, MemberData(nameof(Carriers))]
    public void TheRefusedAndTheRemovedLearnWhyAndNoIdComesTwice(Carrier carrier)
    {
        using var rig = new NetRig(carrier);
        var host = rig.StartHost();
        var refused = rig.Connect("no room" + new string(' ', 5000));
        var outdated = rig.Connect(version: 7);
        rig.Until(() => !refused.Manager.IsListening && !outdated.Manager.IsListening);
        var removed = rig.Join();
        var (twin, own) = (host.Copy(removed.Own)!, removed.Own);

        host.Do(() => host.Manager.DisconnectClient(3, "rude"));
        rig.Until(() => !removed.Manager.IsListening);
        rig.Join();

        Assert.Equal(["--1 no room"], refused.Heard);
        Assert.Equal(["--1 PROTOCOL_MISMATCH"], outdated.Heard);
        Assert.Equal(["+3", "-3 rude"], removed.Heard);
        Assert.Equal(["+0", "+3", "-3 rude", "+4"], host.Heard);
        Assert.False(twin.Exists() || own.Exists());
    }

    [Fact]
    public void GuestsWhoHaveGoneLeaveTheirPlaceToOthers()
    {
        using var rig = new NetRig(Carrier.Udp);
        var (host, client) = (rig.StartHost(), rig.Join());
        for (var id = 1UL; id <= 32; id++) // as many as the socket holds at once
        {
            if (id % 2 == 0)
                client.Do(client.Manager.Shutdown);
            else
                host.Do(() => host.Manager.DisconnectClient(id, "next"));
            rig.Until(() => !client.Manager.IsListening && host.Manager.ConnectedClientIds.Length == 1);
            Assert.True(client.Ask(client.Manager.StartClient));
            rig.Until(() => client.Manager.IsConnected);
        }
    }

    [Theory, MemberData(nameof(Carriers))]
    public void AHostCanCloseInsideAHandlerAndOpenTheSamePortAgainAtOnce(Carrier carrier)
    {
        using var rig = new NetRig(carrier);
        var (host, client) = (rig.StartHost(), rig.Join());
        var (twin, own) = (host.Copy(client.Own)!, client.Own);
        twin.Noted += host.Manager.Shutdown;

        client.Do(() => own.Ask.Send(1));
        rig.Until(() => twin.Notes.Contains("ask 1"));
        Assert.False(host.Manager.IsListening || twin.Exists());
        Assert.True(host.Ask(host.Manager.StartHost));
        rig.Until(() => !client.Manager.IsListening);
        Assert.True(client.Ask(client.Manager.StartClient));
        rig.Until(() => client.Manager.IsConnected);

        Assert.Equal(["+1", "-1", "+1"], client.Heard);
        Assert.Equal(["+0", "+1", "-1", "-0", "+0", "+1"], host.Heard);
    }

    [Fact]
    public void WhoeverAsksAHostThatIsClosingGetsIntoItsNextSession()
    {
        using var rig = new NetRig(Carrier.Udp);
        var host = rig.StartHost();
        var port = host.Transport.Port;
        using var relay = new UdpForwarder(port);
        host.Transport.Port = relay.Port;
        rig.Join();
        relay.IsCut = true; // so the host waits for its answer to the end
        host.Transport.Port = port;

        host.Do(host.Manager.Shutdown);
        rig.Frame();
        var late = rig.Connect();
        rig.Run(0.2f);
        Assert.True(host.Ask(host.Manager.StartHost));
        rig.Until(() => late.Heard.Count > 0);

        Assert.Equal(["+1"], late.Heard);
    }

    [Fact]
    public void AGarbledRequestDoesNotKeepTheNextOneOut()
    {
        using var rig = new NetRig(Carrier.Udp);
        var host = rig.StartHost();
        using var relay = new UdpForwarder(host.Transport.Port) { GarblesNext = true };
        host.Transport.Port = relay.Port;

        rig.Join();
    }

    [Theory]
    [InlineData(false, 4, 12)] // a long line, where the copies bridge a loss
    [InlineData(true, 1, 3)]
    public void OnlyOnALineThatHasSlowedDownIsAnAnswerAwaitedBeforeAMessageIsRepeated(bool isQuickAtFirst, int least, int most)
    {
        using var rig = new NetRig(Carrier.Udp);
        var host = rig.StartHost();
        using var relay = new UdpForwarder(host.Transport.Port) { DelayMs = isQuickAtFirst ? 0 : 400 };
        host.Transport.Port = relay.Port;
        var client = rig.Join();
        rig.Run(1);
        relay.DelayMs = 400;
        rig.Run(3); // until both ends know how slow it is

        var sequence = 0;
        rig.Until(() => // a busy machine, too, slows a line down for a moment: then the next messages tell
        {
            relay.Passed.Clear();
            client.Do(() => client.Own.Ask.Send(BitConverter.ToInt32("ask!"u8)));
            host.Do(() => host.Own.LastShout.Value = new() { Sequence = ++sequence, Words = new("shout") });
            rig.Run(2);
            var asked = relay.Passed.Count(static packet => packet.AsSpan().IndexOf("ask!"u8) >= 0);
            var shouted = relay.Passed.Count(static packet => packet.AsSpan().IndexOf("shout"u8) >= 0);
            return Math.Min(asked, shouted) >= least && Math.Max(asked, shouted) <= most;
        });
    }

    [Theory, MemberData(nameof(Carriers))]
    public void SilenceEndsAConnectionAtBothEnds(Carrier carrier)
    {
        using var rig = new NetRig(carrier);
        var host = rig.StartHost();
        using var relay = carrier == Carrier.Udp ? new UdpForwarder(host.Transport.Port) : null;
        host.Transport.Port = relay?.Port ?? host.Transport.Port;
        var client = rig.Join();
        rig.Run(0.2f);

        client.Machine?.IsCut = true;
        relay?.IsCut = true;
        var seconds = rig.Until(() => client.Heard.Count == 2 && host.Heard.Count == 3);

        if (carrier == Carrier.Memory) // in real time a stalled test would measure itself
            Assert.InRange(seconds, 5, 6.1);
        Assert.Equal(("-1 Timeout", "-1 Timeout"), (client.Heard[1], host.Heard[2]));
    }

    [Theory, MemberData(nameof(Carriers))]
    public void ATakenPortAndAnUnknownNameFailPlainly(Carrier carrier)
    {
        using var rig = new NetRig(carrier);
        var host = rig.StartHost();
        var port = host.Transport.Port;
        var lost = rig.Connect(address: new string('x', 300)); // too long for a name, so no name server is asked
        rig.Until(() => !lost.Manager.IsListening);

        Assert.False(host.Ask(() =>
        {
            var second = DirectTransport.On(host.App.Scene.Create("Second"));
            second.Port = port;
            return second.StartServer();
        }));
        Assert.Contains($"{port}", Assert.Single(host.Lines));
        Assert.Contains("attempt", Assert.Single(lost.Heard));
    }

    /// <summary>Stands between one client and its host on the loopback, so that their line can be cut, noisy or slow.</summary>
    private sealed class UdpForwarder : IDisposable
    {
        private readonly UdpClient socket = new(new IPEndPoint(IPAddress.Loopback, 0));

        public UdpForwarder(ushort hostPort) => Task.Factory.StartNew(() =>
        {
            IPEndPoint? client = null, from = null;
            while (!IsCut)
            {
                var packet = socket.Receive(ref from);
                client ??= from;
                if (GarblesNext)
                    packet[^1] = 255;
                GarblesNext = false;
                Passed.Enqueue(packet);
                _ = Pass(packet, from.Port == hostPort ? client : new(IPAddress.Loopback, hostPort));
            }
        }, TaskCreationOptions.LongRunning);

        public ushort Port => (ushort)((IPEndPoint)socket.Client.LocalEndPoint!).Port;
        public bool IsCut { get; set; }
        public bool GarblesNext { get; set; }
        public int DelayMs { get; set; }
        public ConcurrentQueue<byte[]> Passed { get; } = [];

        public void Dispose() => socket.Dispose();

        private async Task Pass(byte[] packet, IPEndPoint target)
        {
            if (DelayMs > 0)
                await Task.Delay(DelayMs);
            socket.Send(packet, target);
        }
    }
}
