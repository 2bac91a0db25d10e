namespace Pellwicks.Tovrin.NetEnemies;

// What a guest asks the host for. The fields are read unchecked: the validation refuses each fault with a code of its own.

/// <summary>The guest's hero has hit the enemy.</summary>
public record struct DamageRequest : INetRecord<DamageRequest>
{
    public float RequestedDamage;
    public byte RequestedKind;
    public int Sequence; // which of the hero's attacks, or of its skills
    public byte HitIndex;
    public Vector3 AttackOrigin; // where the hero stood
    public Vector3 EffectOrigin;
    public double ClaimedServerTime;

    public void Serialize(NetBuffer wire)
    {
        wire.Unchecked(ref RequestedDamage);
        wire.Unchecked(ref RequestedKind);
        wire.Compact(ref Sequence);
        wire.Unchecked(ref HitIndex);
        wire.Unchecked(ref AttackOrigin);
        wire.Unchecked(ref EffectOrigin);
        wire.Unchecked(ref ClaimedServerTime);
    }
}

/// <summary>Ridu's skill has hit a marked enemy.</summary>
public record struct ConsumeRiftMarkRequest : INetRecord<ConsumeRiftMarkRequest>
{
    public float BonusDamage;
    public Vector3 AttackOrigin;
    public double ClaimedServerTime;

    public void Serialize(NetBuffer wire)
    {
        wire.Unchecked(ref BonusDamage);
        wire.Unchecked(ref AttackOrigin);
        wire.Unchecked(ref ClaimedServerTime);
    }
}

/// <summary>The guest's hero pushes the enemy away.</summary>
public record struct KnockbackRequest : INetRecord<KnockbackRequest>
{
    public Vector3 Origin;
    public float Force;
    public double ClaimedServerTime;

    public void Serialize(NetBuffer wire)
    {
        wire.Unchecked(ref Origin);
        wire.Unchecked(ref Force);
        wire.Unchecked(ref ClaimedServerTime);
    }
}
