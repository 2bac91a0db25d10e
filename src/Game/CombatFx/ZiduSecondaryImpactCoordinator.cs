namespace Pellwicks.Tovrin.CombatFx;

/// <summary>
/// Gathers the enemies that one shield swing struck, and shows them as one wave. Over the network they arrive one by one and in no fixed
/// order; here every player sees the same.
/// </summary>
public sealed class ZiduSecondaryImpactCoordinator : Component
{
    private const float LatestAge = 0.72f;
    private const float GatherSeconds = 0.045f;
    private const float RememberSeconds = 1.5f; // for stragglers and repeats

    /// <summary>What one swing has struck.</summary>
    private sealed class Batch
    {
        public (ulong Client, int Action) Swing;
        public Vector3 Origin, Direction;
        public Color Color;
        public double DueAt, ExpiresAt;
        public bool PulsePresented;
        public readonly List<(ulong Target, Vector3 Point)> Pending = []; // where each enemy was struck
        public readonly List<ulong> Struck = []; // shown or not
    }

    private sealed class Shared
    {
        public readonly List<Batch> Batches = []; // in the order of their swings
        public readonly Stack<Batch> Spare = [];
        public ZiduSecondaryImpactCoordinator? Instance;
    }

    private static readonly PerApp<Shared> State = new();

    /// <summary>False when it is too late or a repeat; the caller then shows the blow on its own.</summary>
    public static bool Enqueue(ulong sourceClientId, int actionSequence, ulong targetNetworkObjectId, Vector3 origin,
        Vector3 point, Vector3 direction, Color color, float age)
    {
        if (actionSequence <= 0 || age >= LatestAge)
            return false;
        EnsureInstance();
        var now = App.Current.Clock.UnscaledTime;
        var batch = BatchOf((sourceClientId, actionSequence));
        if (batch.ExpiresAt == 0)
        {
            (batch.Origin, batch.Direction, batch.Color) = (origin, direction, color);
            (batch.DueAt, batch.ExpiresAt) = (now + GatherSeconds, now + RememberSeconds);
        }

        if (batch.Struck.Contains(targetNetworkObjectId))
            return false;
        batch.Struck.Add(targetNetworkObjectId);
        batch.Pending.Add((targetNetworkObjectId, point));
        if (batch.PulsePresented)
            batch.DueAt = now; // a straggler is shown at once
        return true;
    }

    private static void EnsureInstance()
    {
        var shared = State.Value;
        if (!shared.Instance.Exists())
            shared.Instance = App.Current.Scene.Create<ZiduSecondaryImpactCoordinator>("Zidu Secondary Impact Coordinator");
    }

    protected override void LateStep(float dt)
    {
        var now = Clock.UnscaledTime;
        var batches = State.Value.Batches;
        foreach (var batch in batches)
            if (batch.Pending.Count > 0 && now >= batch.DueAt)
                Present(batch);
        for (var i = batches.Count - 1; i >= 0; i--)
        {
            if (batches[i].Pending.Count > 0 || now < batches[i].ExpiresAt)
                continue;
            State.Value.Spare.Push(batches[i]);
            batches.RemoveAt(i);
        }
    }

    /// <summary>The batch of a swing, new or known.</summary>
    private static Batch BatchOf((ulong, int) swing)
    {
        var batches = State.Value.Batches;
        var at = 0;
        while (at < batches.Count && batches[at].Swing.CompareTo(swing) < 0)
            at++;
        if (at < batches.Count && batches[at].Swing == swing)
            return batches[at];

        var batch = State.Value.Spare.TryPop(out var spare) ? spare : new();
        (batch.Swing, batch.ExpiresAt, batch.PulsePresented) = (swing, 0, false);
        batch.Struck.Clear();
        batches.Insert(at, batch);
        return batch;
    }

    private static void Present(Batch batch)
    {
        if (!batch.PulsePresented)
            CombatVfx.Ring(ArenaFloor.Below(batch.Origin, 0.055f), batch.Color, 1.8f, 0.2f);
        batch.PulsePresented = true;
        batch.Pending.Sort(static (a, b) => a.Target.CompareTo(b.Target));
        foreach (var (_, point) in batch.Pending)
            CombatVfx.RoleImpact(HeroRoleId.Zidu, point, point, batch.Direction, batch.Color, 0.72f, includeRoleRing: false);
        batch.Pending.Clear();
    }
}
