namespace Tarnu.Engine;

public sealed class SphereCollider : Collider
{
    public float Radius { get; set; } = 0.5f;

    private float WorldRadius => Radius * MathF.Max(GroundScale, Scale.Y);

    protected override Vector3 Closest(Vector3 point) => Vectors.ClampLength(point, WorldRadius);

    protected override bool Enter(Vector3 origin, Vector3 direction, out float distance, out Vector3 normal)
    {
        var met = EnterRound(origin, direction, WorldRadius, out distance);
        normal = (origin + direction * distance).Normalized();
        return met;
    }
}
