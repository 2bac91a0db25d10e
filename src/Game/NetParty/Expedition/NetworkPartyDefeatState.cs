namespace Pellwicks.Tovrin.NetParty;

public enum NetworkPartyDefeatPhase : byte { None, Waiting, Recovered, Expired }

/// <summary>Everyone lies on the ground, and somebody who dropped out may still come back to help.</summary>
public record struct NetworkPartyDefeatState : INetRecord<NetworkPartyDefeatState>
{
    public NetworkPartyDefeatPhase Phase;
    public FixedText64 RescuerName;
    public double ServerTime;

    /// <summary>When a wait ends, on the host's clock.</summary>
    public double Deadline;

    public int Sequence;

    public readonly bool Equals(NetworkPartyDefeatState other) => Sequence == other.Sequence;

    public override readonly int GetHashCode() => Sequence;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Phase);
        wire.Value(ref RescuerName);
        wire.Value(ref ServerTime);
        wire.Value(ref Deadline);
        wire.Value(ref Sequence);
    }
}
