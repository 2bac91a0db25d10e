namespace Pellwicks.Tovrin.Review;

/// <summary>The space that the shield passes through in an attack.</summary>
public sealed class ZiduShieldContactVolume : Component
{
    /// <summary>Convex, and small: every corner is asked.</summary>
    public Mesh? SweepMesh { get; set; }

    public Vector3 LocalStart { get; set; }
    public Vector3 StartPoint => Owner.TransformPoint(LocalStart);

    /// <param name="distance">Metres of the sweep before it meets the target.</param>
    public bool TryContact(Collider? target, out Vector3 point, out float distance)
    {
        (point, distance) = (Vector3.Zero, float.PositiveInfinity);
        if (!IsOn || SweepMesh == null || !ZiduReviewObstacleSweep.Included(target))
            return false;
        Span<Vector3> corners = stackalloc Vector3[SweepMesh.Vertices.Length];
        for (var i = 0; i < corners.Length; i++)
            corners[i] = Owner.TransformPoint(SweepMesh.Vertices[i]);
        if (!target.OverlapsHull(corners))
            return false;
        point = target.ClosestPoint(StartPoint);
        distance = MathF.Max(Vector3.Dot(point - StartPoint, Forward), 0f);
        return true;
    }
}
