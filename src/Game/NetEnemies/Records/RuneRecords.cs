namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>One rune from its launch to its end.</summary>
public record struct NetworkRuneProjectileState : INetRecord<NetworkRuneProjectileState>
{
    public Vector3 Origin;
    public Vector3 Direction;
    public Vector3 ResolutionPoint;
    public float Speed;
    public float Lifetime;
    public double ServerStartTime;
    public double ResolutionServerTime;
    public int SpawnSequence;
    public int ResolutionSequence; // 0 while it flies
    public int ResolutionSpawnSequence;
    public int VolleySequence;
    public ulong TargetClientId; // whom it was meant for
    public ulong ResolutionClientId; // whom it hit, or who dodged it
    public byte TargetRole;
    public byte ResolutionRole;
    public byte VolleySlot;
    public bool Active;
    public bool Hit;
    public bool Dodged;

    public readonly bool IsOfVolley => VolleySlot < BossRuneVolleyPlan.MaximumDirections;

    /// <summary>The role of the hero that a rune of a volley was meant for. Null for every other rune.</summary>
    public readonly HeroRoleId? AimedRole => IsOfVolley && TargetClientId != NetworkManager.Nobody ? WireRole.OrNone(TargetRole) : null;

    /// <summary>It was meant for one hero, and met another.</summary>
    public readonly bool IsIntercepted
        => TargetClientId != NetworkManager.Nobody && ResolutionClientId != NetworkManager.Nobody && ResolutionClientId != TargetClientId;

    /// <summary>The same rune some seconds farther along its flight.</summary>
    public readonly NetworkRuneProjectileState After(float seconds)
        => this with { Origin = Origin + Direction * Speed * seconds, Lifetime = MathF.Max(Lifetime - seconds, 0f) };

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Origin);
        wire.Value(ref Direction);
        wire.Value(ref ResolutionPoint);
        wire.Value(ref Speed);
        wire.Value(ref Lifetime);
        wire.Value(ref ServerStartTime);
        wire.Value(ref ResolutionServerTime);
        wire.Value(ref SpawnSequence);
        wire.Value(ref ResolutionSequence);
        wire.Value(ref ResolutionSpawnSequence);
        wire.Value(ref VolleySequence);
        wire.Value(ref TargetClientId);
        wire.Value(ref ResolutionClientId);
        wire.Value(ref TargetRole);
        wire.Value(ref ResolutionRole);
        wire.Value(ref VolleySlot);
        wire.Value(ref Active);
        wire.Value(ref Hit);
        wire.Value(ref Dodged);
    }

    public readonly bool Equals(NetworkRuneProjectileState other)
        => SpawnSequence == other.SpawnSequence && ResolutionSequence == other.ResolutionSequence && Active == other.Active;

    public override readonly int GetHashCode() => SpawnSequence;
}

/// <summary>The last four runes of one enemy. A player who joins late finds here those that still fly.</summary>
public record struct NetworkRuneProjectileBatchState : INetRecord<NetworkRuneProjectileBatchState>
{
    public const int Capacity = 4;

    public NetworkRuneProjectileState Slot0, Slot1, Slot2, Slot3;

    public readonly bool HasAnySpawn => Slot0.SpawnSequence > 0 || Slot1.SpawnSequence > 0 || Slot2.SpawnSequence > 0 || Slot3.SpawnSequence > 0;

    /// <summary>An index out of range means the last slot.</summary>
    public readonly NetworkRuneProjectileState Get(int index) => index switch { 0 => Slot0, 1 => Slot1, 2 => Slot2, _ => Slot3 };

    /// <inheritdoc cref="Get"/>
    public void Set(int index, in NetworkRuneProjectileState state)
        => (index == 0 ? ref Slot0 : ref index == 1 ? ref Slot1 : ref index == 2 ? ref Slot2 : ref Slot3) = state;

    /// <summary>The slot of a rune, or -1.</summary>
    public readonly int IndexOf(int spawnSequence)
    {
        for (var i = 0; i < Capacity; i++)
            if (Get(i).SpawnSequence == spawnSequence)
                return i;
        return -1;
    }

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Slot0);
        wire.Value(ref Slot1);
        wire.Value(ref Slot2);
        wire.Value(ref Slot3);
    }
}
