using System.Text;

namespace Pellwicks.Tovrin.Tests.Engine.Net;

public enum Carrier { Memory, Udp }

/// <summary>A host and its clients with one kind of object. Over UDP they run in real time, on a free port of the loopback.</summary>
public sealed class NetRig(Carrier carrier) : IDisposable
{
    public const float FrameSeconds = 1f / 60f;

    private static readonly NetworkTemplate Template = new("Puppet", static target =>
    {
        target.Add<Puppet>();
        target.Add<NetworkTransform>();
    });

    private readonly List<Peer> peers = [];

    public MemoryLine Line { get; } = new();
    public Peer Host => peers[0];

    public Peer StartHost()
    {
        var host = Add();
        Assert.True(host.Ask(host.Manager.StartHost));
        return host;
    }

    /// <summary>Begins to join. The host refuses a payload that starts with "no", and gives it back as the reason.</summary>
    public Peer Connect(string payload = "", ushort version = 0, string? address = null)
    {
        var client = Add();
        (client.Manager.ConnectionPayload, client.Manager.ProtocolVersion) = (Encoding.UTF8.GetBytes(payload), version);
        (client.Transport.Address, client.Transport.Port) = (address ?? Host.Machine?.Address ?? "127.0.0.1", Host.Transport.Port);
        Assert.True(client.Ask(client.Manager.StartClient));
        return client;
    }

    public Peer Join()
    {
        var client = Connect();
        Until(() => client.Manager.IsConnected);
        return client;
    }

    public Peer Add()
    {
        if (carrier == Carrier.Udp)
            Loopback.Require();
        peers.Add(new(carrier == Carrier.Memory ? Line.AddMachine() : null));
        return peers[^1];
    }

    public void Frame()
    {
        foreach (var peer in peers)
            peer.App.Frame();
        if (carrier == Carrier.Udp)
            Task.Delay(2).Wait();
    }

    public void Run(float seconds)
    {
        for (var end = Host.App.Clock.UnscaledTime + seconds; Host.App.Clock.UnscaledTime < end;)
            Frame();
    }

    /// <returns>The seconds that it took.</returns>
    public double Until(Func<bool> isSo)
    {
        var start = Host.App.Clock.UnscaledTime;
        for (; !isSo(); Frame())
            Assert.True(Host.App.Clock.UnscaledTime - start < 20, "It never happened.");
        return Host.App.Clock.UnscaledTime - start;
    }

    public void Dispose()
    {
        foreach (var peer in peers)
            peer.App.Dispose();
        Assert.All(peers, static peer => Assert.Equal("", peer.App.Log.FirstFault));
    }

    public sealed class Peer
    {
        internal Peer(MemoryMachine? machine)
        {
            App = new(new() { Machine = Machine = machine, FixedStep = machine == null ? 0f : FrameSeconds });
            App.Log.Written += (_, line, _) => Lines.Add(line.ToString());
            using var entered = App.Enter();
            Manager = App.Scene.Create<NetworkManager>("Network");
            Manager.Transport = Transport = DirectTransport.On(Manager.Owner);
            (Manager.Templates, Manager.PlayerTemplate) = ([Template], Template);
            Manager.Approve = static request => Encoding.UTF8.GetString(request.Payload) is ['n', 'o', ..] reason
                ? ConnectionApproval.Refuse(reason[..Math.Min(reason.Length, 20)])
                : ConnectionApproval.Admit(new(request.ClientId, 0, 0));
            Manager.ClientConnected += id => Heard.Add($"+{id}");
            Manager.ClientDisconnected += id => Heard.Add($"-{(long)id} {Manager.DisconnectReason}".Trim());
        }

        public App App { get; }
        public MemoryMachine? Machine { get; }
        public NetworkManager Manager { get; }
        public DirectTransport Transport { get; }
        public List<string> Heard { get; } = [];
        public List<string> Lines { get; } = [];
        public Puppet Own => Manager.LocalPlayerObject!.Get<Puppet>()!;

        public Puppet? Copy(Puppet original) => Manager.FindObject(original.NetworkObjectId)?.Get<Puppet>();

        public Puppet Spawn(int health) => Ask(() =>
        {
            var puppet = Manager.Instantiate(Template).Get<Puppet>()!;
            puppet.Health.Value = health;
            puppet.NetworkObject!.Spawn();
            return puppet;
        });

        public T Ask<T>(Func<T> question)
        {
            using var entered = App.Enter();
            return question();
        }

        public void Do(Action action)
        {
            using var entered = App.Enter();
            action();
        }
    }
}

/// <summary>Has one of everything, and writes down what happens to it.</summary>
public sealed class Puppet : NetworkComponent
{
    public readonly NetVariable<int> Health = Variable(100);
    public readonly NetVariable<Shout> LastShout = EventVariable<Shout>();
    public readonly NetVariable<Vector3> Aim = Variable<Vector3>();
    public readonly NetCall<int> Ask, Vote, Answer, Tell;
    public readonly NetCall<Vector3> Steer;

    public Puppet()
    {
        Ask = OwnerToHost<int>(n => Note($"ask {n}"));
        Vote = AnyoneToHost<int>((n, sender) => Note($"vote {n} by {sender}"));
        Answer = HostToOwner<int>(n => Note($"answer {n}"));
        Tell = HostToClients<int>(n => Note($"tell {n} at {Health.Value}"));
        Steer = OwnerToHost<Vector3>(aim => Aim.Value = aim, NetDelivery.Unreliable);
        Health.Changed += (was, now) => Note($"health {was}>{now}");
        LastShout.Changed += (_, now) => Note($"shout {now.Sequence}{now.Words}");
    }

    public List<string> Notes { get; } = [];
    public event Action? Noted;

    protected override void Spawned() => Note($"spawned {Health.Value}");

    protected override void Despawned() => Note($"despawned {Health.Value}");

    private void Note(string note)
    {
        Notes.Add(note);
        Noted?.Invoke();
    }
}

public struct Shout : INetRecord<Shout>
{
    public int Sequence;
    public FixedText64 Words;

    public void Serialize(NetBuffer wire)
    {
        wire.Compact(ref Sequence);
        wire.Value(ref Words);
    }

    public readonly bool Equals(Shout other) => Sequence == other.Sequence;
}
