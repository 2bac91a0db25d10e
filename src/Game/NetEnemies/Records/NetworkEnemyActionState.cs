namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>An attack in its windup. The kind None ends the one before it.</summary>
public record struct NetworkEnemyActionState : INetRecord<NetworkEnemyActionState>
{
    public NetworkEnemyAction Kind;
    public Vector3 Origin;
    public Vector3 Direction;
    public Vector3 TargetPoint;
    public ulong TargetClientId;
    public byte TargetRole;
    public bool TargetHandoff; // a fissure that has turned to other heroes
    public float Duration;
    public double ServerStartTime;
    public int Sequence;
    public BossRuneVolleyPlan BossRuneVolley; // empty but for a fissure of the last phase

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Kind);
        wire.Value(ref Origin);
        wire.Value(ref Direction);
        wire.Value(ref TargetPoint);
        wire.Value(ref TargetClientId);
        wire.Value(ref TargetRole);
        wire.Value(ref TargetHandoff);
        wire.Value(ref Duration);
        wire.Value(ref ServerStartTime);
        wire.Value(ref Sequence);
        wire.Value(ref BossRuneVolley);
    }

    public readonly bool Equals(NetworkEnemyActionState other) => Sequence == other.Sequence;

    public override readonly int GetHashCode() => Sequence;
}
