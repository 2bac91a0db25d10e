namespace Pellwicks.Tovrin.NetParty;

/// <summary>
/// Who belongs to the party and is away, with the hero that waits, and whom the host has removed, without one. Every guest holds it,
/// also one who has never met them, because a guest may be the next host.
/// </summary>
public record struct NetworkAbsentMembers : INetRecord<NetworkAbsentMembers>
{
    private const int Most = 16;

    private (string UserId, NetworkReconnectState? Hero)[]? members;

    public NetworkAbsentMembers(IEnumerable<(string UserId, NetworkReconnectState? Hero)> members) => this.members = [.. members.Take(Most)];

    public readonly ReadOnlySpan<(string UserId, NetworkReconnectState? Hero)> All => members;

    public readonly bool Equals(NetworkAbsentMembers other) => All.SequenceEqual(other.All);

    public override readonly int GetHashCode() => All.Length;

    public void Serialize(NetBuffer wire)
    {
        var count = All.Length;
        wire.Value(ref count, 0, Most);
        if (wire.IsReading)
            members = wire.IsRefused ? null : new (string, NetworkReconnectState?)[count];
        foreach (ref var member in members.AsSpan())
        {
            var (userId, isKept) = ((FixedText64)member.UserId, member.Hero != null);
            wire.Value(ref userId);
            wire.Value(ref isKept);
            if (wire.IsReading)
                member = (userId.ToString(), isKept ? new() : null);
            member.Hero?.Serialize(wire);
        }
    }
}
