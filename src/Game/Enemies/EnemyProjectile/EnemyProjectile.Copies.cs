namespace Pellwicks.Tovrin.Enemies;

// On a client: the copies of the host's runes.
public sealed partial class EnemyProjectile
{
    private const double ExpiryMemorySeconds = 1.25; // the host's message of an expiry comes later than the copy's own end

    /// <param name="OwnerId">The enemy that threw the rune.</param>
    /// <param name="Sequence">Which of its runes, from 1. 0 when the rune is no copy.</param>
    private readonly record struct CopyKey(ulong OwnerId, int Sequence);

    private CopyKey copyKey;

    /// <summary>The copy of a host's rune that was thrown some seconds ago.</summary>
    public static void SpawnReplicatedVisual(
        Vector3 origin, Vector3 direction, float speed, float elapsed, float lifetime, ulong ownerId, int sequence)
    {
        if (elapsed >= lifetime || sequence <= 0)
            return;
        ForgetOldExpiries();
        var copies = State.Value.Copies;
        var key = new CopyKey(ownerId, sequence);
        if (copies.TryGetValue(key, out var old))
            old.Release();

        var rune = Take();
        rune.copyKey = key;
        copies[key] = rune;
        var flown = direction.Normalized() * speed * MathF.Max(elapsed, 0f);
        rune.Fly(target: null, origin + flown, direction, harm: 0f, speed, lifetime - elapsed);
    }

    /// <summary>Ends a copy as the host decided.</summary>
    public static void ResolveReplicatedVisual(ulong ownerId, int sequence, Vector3 point, bool hit, bool dodged)
    {
        ForgetOldExpiries();
        var key = new CopyKey(ownerId, sequence);
        if (State.Value.Copies.TryGetValue(key, out var copy))
            copy.Release();
        var hasShownExpiry = State.Value.Expired.Remove(key);
        if (hit || dodged || !hasShownExpiry)
            PlayResolution(point, hit, dodged);
    }

    /// <summary>Takes away all copies of one enemy, and answers how many there were.</summary>
    public static int ReleaseReplicatedVisuals(ulong ownerId)
    {
        var released = 0;
        foreach (var (key, copy) in State.Value.Copies)
        {
            if (key.OwnerId != ownerId)
                continue;
            copy.Release(); // a dictionary allows taking away while it is read
            released++;
        }

        return released;
    }

    private static void RememberExpiry(CopyKey key)
    {
        ForgetOldExpiries();
        State.Value.Expired[key] = App.Current.Clock.UnscaledTime + ExpiryMemorySeconds;
    }

    private static void ForgetOldExpiries()
    {
        var expired = State.Value.Expired;
        foreach (var (key, until) in expired)
            if (until <= App.Current.Clock.UnscaledTime)
                expired.Remove(key);
    }
}
