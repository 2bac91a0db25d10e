namespace Tarnu.Engine;

/// <summary>
/// A simple shape that rays meet. It turns and scales with its object, and is absent at once when disabled, hidden or
/// destroyed. Shapes compute in a space of their own: the middle at the origin, upright, in world units.
/// </summary>
public abstract class Collider : Component
{
    /// <summary>The middle of the shape, in the object's space.</summary>
    public Vector3 Center { get; set; }

    protected Vector3 Scale => Vector3.Abs(Owner.Scale);

    /// <summary>The scale of round shapes, which stay round.</summary>
    protected float GroundScale => MathF.Max(Scale.X, Scale.Z);

    protected internal override void TurnedOn() => Scene.Physics.Colliders.Add(this);

    protected internal override void TurnedOff() => Scene.Physics.Colliders.Remove(this);

    /// <summary>The point of the shape closest to another point: that point itself when it lies inside.</summary>
    public Vector3 ClosestPoint(Vector3 point)
    {
        Vector3 middle = Owner.TransformPoint(Center), local = Vector3.Transform(point - middle, Quaternion.Inverse(Rotation));
        var closest = Closest(local);
        return closest == local ? point : middle + Vector3.Transform(closest, Rotation);
    }

    /// <summary>Where a ray from outside enters this collider.</summary>
    public bool Raycast(Vector3 origin, Vector3 direction, float length, out RayHit hit)
    {
        direction = direction.Normalized();
        var met = Meets(origin, direction, out var distance, out var normal) && distance <= length;
        hit = met ? new(this, origin + direction * distance, normal, distance) : default;
        return met;
    }

    internal bool Meets(Vector3 origin, Vector3 direction, out float distance, out Vector3 normal)
    {
        var upright = Quaternion.Inverse(Rotation);
        var met = Enter(Vector3.Transform(origin - Owner.TransformPoint(Center), upright), Vector3.Transform(direction, upright),
            out distance, out normal);
        normal = Vector3.Transform(normal, Rotation);
        return met;
    }

    protected abstract Vector3 Closest(Vector3 point);

    /// <summary>Whether a ray from outside enters the shape, how far along, and the direction out of the surface there.</summary>
    protected abstract bool Enter(Vector3 origin, Vector3 direction, out float distance, out Vector3 normal);

    /// <summary>How far along a ray a ball around the origin begins, or a pillar when both vectors are flat.</summary>
    protected static bool EnterRound(Vector3 origin, Vector3 direction, float radius, out float distance)
    {
        float a = direction.LengthSquared(), b = Vector3.Dot(origin, direction), c = origin.LengthSquared() - radius * radius;
        var root = b * b - a * c;
        distance = a > 1e-12f && root >= 0f ? (-b - MathF.Sqrt(root)) / a : -1f;
        return distance >= 0f;
    }
}
