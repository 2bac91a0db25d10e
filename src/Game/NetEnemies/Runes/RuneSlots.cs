namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>On the host: the four slots in which an enemy's runes are published, from their launch to their end.</summary>
public sealed class RuneSlots(NetworkEnemyAgent twin)
{
    private const float Slowest = 1f, Fastest = 16f;
    private const float ShortestFlight = 0.2f, LongestFlight = 4f;

    private int spawnSequence;
    private int resolutionSequence;

    private NetVariable<NetworkRuneProjectileBatchState> Batch => twin.Replicated.RuneProjectiles;

    /// <summary>Throws a rune that every player sees. While four fly, a fifth is not thrown at all.</summary>
    public void SpawnRuneProjectile(in EnemyRune rune)
    {
        spawnSequence++;
        var batch = Batch.Value;
        if (FreeSlot(batch) is not { } slot)
        {
            twin.Counters.ServerRuneProjectileCapacityRejections++;
            twin.App.Log.Warning($"Rune projectile capacity reached for enemy {twin.NetworkObjectId}.");
            return;
        }

        if (batch.Get(slot).SpawnSequence > 0)
            twin.Counters.ServerRuneProjectileSlotReuses++;
        var state = new NetworkRuneProjectileState
        {
            Origin = rune.Origin,
            Direction = BossRuneLaunchPlan.NetworkDirection(rune.Direction, twin.Forward),
            Speed = Math.Clamp(rune.Speed, Slowest, Fastest),
            Lifetime = Math.Clamp(rune.Lifetime, ShortestFlight, LongestFlight),
            ServerStartTime = twin.ServerTime,
            SpawnSequence = spawnSequence,
            VolleySequence = rune.VolleySequence,
            TargetClientId = twin.Agent.Game!.Party.TwinOf(rune.Target)?.OwnerClientId ?? NetworkManager.Nobody,
            ResolutionClientId = NetworkManager.Nobody,
            TargetRole = WireRole.Of(rune.Target?.RoleId),
            ResolutionRole = WireRole.None,
            VolleySlot = rune.VolleySlot,
            Active = true,
        };
        batch.Set(slot, state);
        Batch.Value = batch;
        twin.PresentRuneProjectileSpawnRpc.Send(state);
        Launch(state, rune.Damage);
    }

    /// <summary>The host's rune has hit a hero, was dodged by one, or has run out.</summary>
    public void ResolveRuneProjectile(int sequence, Vector3 point, bool hit, bool dodged, ulong resolvedClientId, HeroRoleId? resolvedRole)
    {
        var batch = Batch.Value;
        var slot = batch.IndexOf(sequence);
        if (!twin.IsServer || slot < 0 || !batch.Get(slot).Active)
            return;

        var rune = Ended(batch.Get(slot), point) with
        {
            Hit = hit, Dodged = dodged, ResolutionClientId = resolvedClientId, ResolutionRole = WireRole.Of(resolvedRole),
        };
        batch.Set(slot, rune);
        Batch.Value = batch;
        MirrorRestoredMigrationRuneResolution(rune);
        twin.PresentRuneProjectileResolutionRpc.Send(rune);
        twin.RuneReactions.PresentBossRuneCharacterReaction(rune);
        twin.Volleys.TrackBossRuneOutcome(rune);
    }

    /// <summary>The runes as a new host needs them: each starts where it is now.</summary>
    internal NetworkRuneProjectileBatchState Capture()
    {
        var batch = Batch.Value;
        for (var i = 0; i < NetworkRuneProjectileBatchState.Capacity; i++)
            if (batch.Get(i) is { Active: true } flying && flying.After(twin.AgeOf(flying.ServerStartTime)) is var rune)
                batch.Set(i, rune with { ServerStartTime = 0, Active = rune.Lifetime > BossBrain.ShortestResume });
        return batch;
    }

    /// <summary>Lets captured runes fly on, without their harm: the heroes could not move while the host changed.</summary>
    /// <returns>How many still fly.</returns>
    internal int Restore(NetworkRuneProjectileBatchState batch, float elapsed)
    {
        for (var i = 0; i < NetworkRuneProjectileBatchState.Capacity; i++)
        {
            spawnSequence = Math.Max(spawnSequence, batch.Get(i).SpawnSequence);
            resolutionSequence = Math.Max(resolutionSequence, batch.Get(i).ResolutionSequence);
        }

        var flying = 0;
        for (var i = 0; i < NetworkRuneProjectileBatchState.Capacity; i++)
        {
            var rune = batch.Get(i);
            if (!rune.Active)
            {
                batch.Set(i, rune with { ResolutionServerTime = 0 }); // on this host's clock the old time could be now
                continue;
            }

            rune = rune.After(elapsed) with { ServerStartTime = twin.ServerTime };
            var isFlying = rune.Lifetime > BossBrain.ShortestResume;
            batch.Set(i, isFlying ? rune : Ended(rune, rune.Origin));
            if (!isFlying)
                continue;
            flying++;
            Launch(rune, damage: 0f);
        }

        Batch.Value = twin.Replicated.RestoredBossMigrationProjectiles.Value = batch;
        return flying;
    }

    /// <summary>A slot that was never used, or else the one whose rune ended first.</summary>
    private static int? FreeSlot(in NetworkRuneProjectileBatchState batch)
    {
        int? oldest = null;
        for (var i = 0; i < NetworkRuneProjectileBatchState.Capacity; i++)
            if (!batch.Get(i).Active && (oldest == null || batch.Get(i).ResolutionSequence < batch.Get(oldest.Value).ResolutionSequence))
                oldest = i;
        return oldest;
    }

    private void Launch(in NetworkRuneProjectileState rune, float damage)
        => EnemyProjectile.SpawnNetworked(
            twin.Agent.Game!, rune.Origin, rune.Direction, damage, rune.Speed, rune.Lifetime, twin, rune.SpawnSequence);

    /// <summary>The rune, ended now without meeting anybody.</summary>
    private NetworkRuneProjectileState Ended(in NetworkRuneProjectileState rune, Vector3 point) => rune with
    {
        Active = false,
        ResolutionPoint = point,
        ResolutionServerTime = twin.ServerTime,
        ResolutionSequence = ++resolutionSequence,
        ResolutionSpawnSequence = rune.SpawnSequence,
    };

    private void MirrorRestoredMigrationRuneResolution(in NetworkRuneProjectileState rune)
    {
        var restored = twin.Replicated.RestoredBossMigrationProjectiles.Value;
        if (restored.IndexOf(rune.SpawnSequence) is not (>= 0 and var slot))
            return;
        restored.Set(slot, rune);
        twin.Replicated.RestoredBossMigrationProjectiles.Value = restored;
    }
}
