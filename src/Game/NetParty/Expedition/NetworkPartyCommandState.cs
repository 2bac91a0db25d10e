/*
 * Carries one order from the host to the peers, with who gave it, where it points and how long it
 * lasts. Sequence alone decides whether two values are equal.
 */
namespace Pellwicks.Tovrin.NetParty;

/// <summary>An order to the party.</summary>
public record struct NetworkPartyCommandState : INetRecord<NetworkPartyCommandState>
{
    public NetworkPartyCommandKind Kind;
    public HeroRoleId IssuerRole;
    public Vector3 Position;
    public Vector3 Direction;

    /// <summary>The enemy that it points at, or <see cref="NetworkManager.Nobody"/>.</summary>
    public ulong TargetObjectId;

    public ulong IssuerClientId;
    public double ServerTime;
    /// <summary>
    /// Seconds, counted from ServerTime.
    /// </summary>
    public float Duration;

    /// <summary>Counts from 1.</summary>
    public int Sequence;

    /// <summary>
    /// Orders with the same number are equal even if their targets differ, so a changed order needs
    /// a new Sequence.
    /// </summary>
    public readonly bool Equals(NetworkPartyCommandState other) => Sequence == other.Sequence;

    public override readonly int GetHashCode() => Sequence;

    /// <summary>
    /// A new field must be added here as well.
    /// </summary>
    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Kind);
        wire.Value(ref IssuerRole);
        wire.Value(ref Position);
        wire.Value(ref Direction);
        wire.Value(ref TargetObjectId);
        wire.Value(ref IssuerClientId);
        wire.Value(ref ServerTime);
        wire.Value(ref Duration);
        wire.Value(ref Sequence);
    }
}
