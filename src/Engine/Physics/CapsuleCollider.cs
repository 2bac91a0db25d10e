namespace Tarnu.Engine;

/// <summary>An upright pillar with round ends.</summary>
public sealed class CapsuleCollider : Collider
{
    public float Radius { get; set; } = 0.5f;

    /// <summary>From end to end, the round parts included.</summary>
    public float Height { get; set; } = 2f;

    private float WorldRadius => Radius * GroundScale;

    /// <summary>From the middle to where the round ends begin.</summary>
    private float Reach => MathF.Max(Height * 0.5f * Scale.Y - WorldRadius, 0f);

    protected override Vector3 Closest(Vector3 point)
    {
        var core = new Vector3(0f, Math.Clamp(point.Y, -Reach, Reach), 0f);
        return Vector3.DistanceSquared(point, core) <= WorldRadius * WorldRadius ? point
            : core + Vectors.ClampLength(point - core, WorldRadius);
    }

    protected override bool Enter(Vector3 origin, Vector3 direction, out float distance, out Vector3 normal)
    {
        // Exactly one of the three parts holds the point of entry.
        var reach = Reach;
        var met = EnterRound(origin.Flat(), direction.Flat(), WorldRadius, out distance)
                && MathF.Abs(origin.Y + direction.Y * distance) <= reach
            || EnterEnd(reach, out distance) || EnterEnd(-reach, out distance);
        var point = origin + direction * distance;
        normal = (point - new Vector3(0f, Math.Clamp(point.Y, -reach, reach), 0f)).Normalized();
        return met;

        bool EnterEnd(float y, out float distance)
            => EnterRound(origin - new Vector3(0f, y, 0f), direction, WorldRadius, out distance)
                && (origin.Y + direction.Y * distance - y) * MathF.Sign(y) >= 0f;
    }
}
