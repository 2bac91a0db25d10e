namespace Tarnu.Engine;

/// <summary>An upright pillar with flat ends, such as the arena's floor.</summary>
public sealed class CylinderCollider : Collider
{
    public float Radius { get; set; } = 0.5f;
    public float Height { get; set; } = 2f;

    private float WorldRadius => Radius * GroundScale;
    private float Reach => Height * 0.5f * Scale.Y;

    protected override Vector3 Closest(Vector3 point)
        => Vectors.ClampLength(point.Flat(), WorldRadius).WithY(Math.Clamp(point.Y, -Reach, Reach));

    protected override bool Enter(Vector3 origin, Vector3 direction, out float distance, out Vector3 normal)
    {
        // From above or below through the flat end that faces the ray, otherwise through the side.
        var end = -MathF.Sign(direction.Y) * Reach;
        distance = direction.Y == 0f ? -1f : (end - origin.Y) / direction.Y;
        normal = new(0f, MathF.Sign(end), 0f);
        if (distance >= 0f && (origin + direction * distance).Flat().Length() <= WorldRadius)
            return true;

        var met = EnterRound(origin.Flat(), direction.Flat(), WorldRadius, out distance)
            && MathF.Abs(origin.Y + direction.Y * distance) <= Reach;
        normal = (origin + direction * distance).Flat().Normalized();
        return met;
    }
}
