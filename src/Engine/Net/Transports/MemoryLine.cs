using System.Buffers;

namespace Tarnu.Engine;

/// <summary>A network between games of one process, as slow and lossy as it is told. The same seed loses the same packets.</summary>
public sealed class MemoryLine(int seed = 1)
{
    private readonly Random chance = new(seed);
    private readonly List<MemoryMachine> machines = [];

    /// <summary>What every machine's address begins with.</summary>
    public string Network { get; init; } = "10.0.0.";

    public float RoundTripSeconds { get; set; }

    /// <summary>The share of packets that is lost each way, below 1. A reliable one comes late instead, as a resend would.</summary>
    public float Loss { get; set; }

    /// <summary>For the packets under way. Other threads drain the shared pool, which would make a game allocate.</summary>
    internal ArrayPool<byte> Buffers { get; } = ArrayPool<byte>.Create();

    /// <summary>A place for one game, with an address of its own. Give it to the game as <see cref="AppOptions.Machine"/>.</summary>
    public MemoryMachine AddMachine()
    {
        machines.Add(new(this, $"{Network}{machines.Count + 1}"));
        return machines[^1];
    }

    internal bool LosesPacket() => Loss > 0f && chance.NextSingle() < Loss;

    internal MemoryMachine? Find(string address, MemoryMachine from)
        => address is "127.0.0.1" or "localhost" ? from : machines.Find(machine => machine.Address == address);
}

/// <summary>One game's place on a <see cref="MemoryLine"/>.</summary>
public sealed class MemoryMachine
{
    internal readonly Dictionary<ushort, MemoryTransport> Listeners = [];

    internal MemoryMachine(MemoryLine line, string address) => (Line, Address) = (line, address);

    public MemoryLine Line { get; }
    public string Address { get; }

    /// <summary>Nothing comes in or goes out. To kill a game without a word to its peers, cut it before disposing of it.</summary>
    public bool IsCut { get; set; }

    /// <summary>All that was sent to this machine, without resends.</summary>
    public long BytesReceived { get; internal set; }
}
