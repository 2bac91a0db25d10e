namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>
/// On a guest: the copies of one enemy's runes. A launch and an end each come twice, in the slots and as a call. Both are ordered,
/// so the highest sequence tells what was shown already.
/// </summary>
internal sealed class RemoteRunes(NetworkEnemyAgent twin)
{
    private const float LatestResolution = 0.5f; // after this the copy is left to run out by itself

    private int highestSpawn;
    private int highestResolution;

    public void OnSpawnCall(NetworkRuneProjectileState rune)
    {
        if (rune.SpawnSequence > highestSpawn)
            PresentRuneProjectileSpawn(rune);
    }

    public void OnResolutionCall(NetworkRuneProjectileState rune)
    {
        if (rune.ResolutionSequence > highestResolution)
            PresentRuneProjectileResolution(rune);
    }

    public void OnRuneProjectilesChanged(in NetworkRuneProjectileBatchState batch)
    {
        var (knownSpawn, knownResolution) = (highestSpawn, highestResolution); // the slots are in no order
        for (var i = 0; i < NetworkRuneProjectileBatchState.Capacity; i++)
        {
            var rune = batch.Get(i);
            if (rune.Active && rune.SpawnSequence > knownSpawn)
                PresentRuneProjectileSpawn(rune);
            if (rune.ResolutionSequence > knownResolution)
                PresentRuneProjectileResolution(rune);
        }
    }

    /// <summary>A late joiner sees the runes that still fly, and nothing of those that have ended.</summary>
    public void RestoreRuneProjectilesOnNetworkSpawn(in NetworkRuneProjectileBatchState batch)
    {
        for (var i = 0; i < NetworkRuneProjectileBatchState.Capacity; i++)
        {
            var rune = batch.Get(i);
            if (rune.Active)
            {
                PresentRuneProjectileSpawn(rune);
            }
            else if (rune.ResolutionSequence > 0)
            {
                Remember(rune);
                twin.Counters.RemoteHistoricalRuneResolutionsSuppressed++;
            }
        }
    }

    private void Remember(in NetworkRuneProjectileState rune)
    {
        highestSpawn = Math.Max(highestSpawn, rune.SpawnSequence);
        highestResolution = Math.Max(highestResolution, rune.ResolutionSequence);
    }

    private void PresentRuneProjectileSpawn(in NetworkRuneProjectileState rune)
    {
        Remember(rune);
        var elapsed = twin.AgeOf(rune.ServerStartTime);
        twin.Counters.CountRuneSpawn(elapsed, isLate: elapsed >= rune.Lifetime);
        EnemyProjectile.SpawnReplicatedVisual(
            rune.Origin, rune.Direction, rune.Speed, elapsed, rune.Lifetime, twin.NetworkObjectId, rune.SpawnSequence);
    }

    private void PresentRuneProjectileResolution(in NetworkRuneProjectileState rune)
    {
        twin.Counters.CountRuneResolution(rune, isNewest: rune.ResolutionSequence > highestResolution);
        Remember(rune);
        var age = twin.AgeOf(rune.ResolutionServerTime);
        twin.RuneReactions.PresentBossRuneCharacterReaction(rune);
        if (rune.AimedRole is { } role && rune.TargetClientId == twin.LocalClientId)
        {
            CombatFeedback.PlayLocalBossRuneResult(
                role, WireRole.OrNone(rune.ResolutionRole), rune.Hit, rune.Dodged, rune.IsIntercepted, rune.ResolutionPoint, age);
            twin.Counters.CountOwnRuneResult(rune, role);
        }

        if (age <= LatestResolution)
            EnemyProjectile.ResolveReplicatedVisual(
                twin.NetworkObjectId, rune.ResolutionSpawnSequence, rune.ResolutionPoint, rune.Hit, rune.Dodged);
    }
}
