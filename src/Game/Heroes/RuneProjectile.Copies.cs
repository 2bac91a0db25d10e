namespace Pellwicks.Tovrin.Heroes;

// Runes of other players are only shown here, up to the first enemy in their way: their own game decides what they hit.
public sealed partial class RuneProjectile
{
    private const int MostWaiting = 64;
    private const double WaitSeconds = 0.75;

    private readonly record struct Key(ulong ClientId, int Sequence);

    /// <summary>Basic runes of others in flight, and hits whose rune has yet to arrive.</summary>
    private sealed class Copies
    {
        public readonly Dictionary<Key, RuneProjectile> Flying = [];
        public readonly Dictionary<Key, (Vector3 Point, double Until)> Waiting = [];
    }

    private static readonly PerApp<Copies> Remote = new();

    private Key? copyOf;

    /// <summary>Shows a skill rune of another player, unless it is already over.</summary>
    public static bool SpawnReplicatedVisual(
        Vector3 origin, Vector3 direction, float speed, Color color, float presentationAge, int hitIndex)
        => SpawnCopy(origin, direction, speed, color, presentationAge, empowered: true, hitIndex) != null;

    /// <summary>Shows a basic rune of another player, unless it is already over or shown.</summary>
    public static bool SpawnReplicatedBasicVisual(
        ulong sourceClientId, int actionSequence, Vector3 origin, Vector3 direction, float speed, Color color, float presentationAge)
    {
        var key = new Key(sourceClientId, actionSequence);
        var copies = Remote.Value;
        if (copies.Flying.ContainsKey(key) || SpawnCopy(origin, direction, speed, color, presentationAge, empowered: false, 0) is not { } rune)
            return false;

        rune.copyOf = key;
        copies.Flying[key] = rune;
        if (copies.Waiting.Remove(key, out var hit) && hit.Until >= App.Current.Clock.UnscaledTime)
            rune.EndAt(hit.Point);
        return true;
    }

    /// <summary>Ends the copy of a basic rune where it hit. False when that copy has yet to come.</summary>
    public static bool ResolveReplicatedBasicVisual(ulong sourceClientId, int actionSequence, Vector3 point)
    {
        var key = new Key(sourceClientId, actionSequence);
        var copies = Remote.Value;
        if (copies.Flying.TryGetValue(key, out var rune))
        {
            rune.EndAt(point);
            return true;
        }

        if (copies.Waiting.Count >= MostWaiting)
            copies.Waiting.Clear();
        copies.Waiting[key] = (point, App.Current.Clock.UnscaledTime + WaitSeconds);
        return false;
    }

    private static RuneProjectile? SpawnCopy(
        Vector3 origin, Vector3 direction, float speed, Color color, float presentationAge, bool empowered, int hitIndex)
    {
        var age = MathF.Max(presentationAge, 0f);
        if (age >= (empowered ? Skill : Basic).Seconds)
            return null;
        var way = direction.LengthSquared() > 0.01f ? Vector3.Normalize(direction) : Vectors.Forward;
        var kind = empowered ? NetworkDamageKind.SkillProjectile : NetworkDamageKind.BasicProjectile;
        var rune = Spawn(App.Current.Scene.First<TovrinGame>(), origin + way * (speed * age), way, 0f, speed, color, empowered, kind, hitIndex);
        (rune.lifetime, rune.isCopy) = (rune.lifetime - age, true);
        return rune;
    }

    private void EndAt(Vector3 point)
    {
        Position = point;
        Release();
    }

    private void ForgetCopy()
    {
        if (copyOf is { } key)
            Remote.Value.Flying.Remove(key);
        copyOf = null;
    }
}
