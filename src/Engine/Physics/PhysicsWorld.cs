namespace Tarnu.Engine;

/// <summary>Where a ray enters a collider.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);

/// <summary>Answers where rays meet the colliders of the scene. Nothing is simulated.</summary>
public sealed class PhysicsWorld
{
    /// <summary>Rays pass through this layer unless they ask for it.</summary>
    public const int GhostLayer = 2;

    public const int SolidLayers = ~(1 << GhostLayer);

    internal readonly List<Collider> Colliders = []; // those that are switched on

    /// <summary>Finds the nearest colliders along a ray, nearest first, as many as the buffer holds.</summary>
    /// <param name="layers">One bit for each layer that the ray can meet.</param>
    /// <returns>How many were found. A collider in which the ray begins is not met.</returns>
    public int Raycast(Vector3 origin, Vector3 direction, float length, Span<RayHit> into, int layers = SolidLayers)
    {
        direction = direction.Normalized();
        if (direction == Vector3.Zero)
            return 0;

        var count = 0;
        foreach (var collider in Colliders)
        {
            if ((layers & 1 << collider.Owner.Layer) == 0
                || !collider.Meets(origin, direction, out var distance, out var normal) || distance > length)
                continue;

            var at = count;
            while (at > 0 && into[at - 1].Distance > distance)
                at--;
            if (at == into.Length)
                continue;
            count = Math.Min(count + 1, into.Length);
            into[at..(count - 1)].CopyTo(into[(at + 1)..]);
            into[at] = new(collider, origin + direction * distance, normal, distance);
        }

        return count;
    }

    /// <summary>Finds the nearest collider along a ray.</summary>
    public bool Raycast(Vector3 origin, Vector3 direction, float length, out RayHit nearest, int layers = SolidLayers)
    {
        nearest = default;
        return Raycast(origin, direction, length, new Span<RayHit>(ref nearest), layers) > 0;
    }
}
