namespace Pellwicks.Tovrin.World;

/// <summary>A floor on which flying runes end. The temple's floors lie on each other like steps, so the plain ground would be too low.</summary>
public sealed class RuneGroundSurface : Component
{
    private static readonly PerApp<List<RuneGroundSurface>> Active = new();

    private Bounds bounds; // in the mesh's own space, like the corners
    private Vector3[] corners = []; // three for each triangle that faces up

    /// <summary>Finds where a downward segment first meets a floor. Without one the point is the segment's end.</summary>
    public static bool TryClip(Vector3 from, Vector3 to, out Vector3 point, [NotNullWhen(true)] out RuneGroundSurface? surface)
    {
        (point, surface) = (to, null);
        var nearest = float.PositiveInfinity;
        foreach (var candidate in Active.Value)
        {
            if (!candidate.MeetsBox(from, to))
                continue;
            ref readonly var world = ref candidate.Owner.World;
            var corners = candidate.corners;
            for (var i = 0; i < corners.Length; i += 3)
            {
                if (TryTriangle(from, to, Vector3.Transform(corners[i], world), Vector3.Transform(corners[i + 1], world),
                        Vector3.Transform(corners[i + 2], world), out var progress) && progress < nearest)
                    (nearest, surface) = (progress, candidate);
            }
        }

        if (surface == null)
            return false;
        point = from + (to - from) * nearest;
        return true;
    }

    /// <summary>Whether a segment goes down through the upper side of a triangle, and at which fraction of its length.</summary>
    public static bool TryTriangle(Vector3 from, Vector3 to, Vector3 a, Vector3 b, Vector3 c, out float progress)
    {
        progress = 0f;
        var normal = Vector3.Cross(b - a, c - a);
        float start = Vector3.Dot(from - a, normal), end = Vector3.Dot(to - a, normal);
        if (normal.Y <= 0f || start < 0f || end > 0f || start <= end)
            return false;

        progress = start / (start - end);
        var point = from + (to - from) * progress;
        return Vector3.Dot(normal, Vector3.Cross(b - a, point - a)) >= 0f
            && Vector3.Dot(normal, Vector3.Cross(c - b, point - b)) >= 0f
            && Vector3.Dot(normal, Vector3.Cross(a - c, point - c)) >= 0f;
    }

    protected override void Created()
    {
        if (Get<MeshRenderer>()?.Mesh is not { } mesh)
            return;
        bounds = mesh.Bounds;
        var vertices = mesh.Vertices;
        var triangles = mesh.Triangles;
        var facingUp = new List<Vector3>();
        for (var i = 0; i < triangles.Length; i += 3)
        {
            Vector3 a = vertices[triangles[i]], b = vertices[triangles[i + 1]], c = vertices[triangles[i + 2]];
            if (Vector3.Cross(b - a, c - a).Y > 0f)
                facingUp.AddRange([a, b, c]);
        }

        corners = [.. facingUp];
    }

    protected override void TurnedOn() => Active.Value.Add(this);

    protected override void TurnedOff() => Active.Value.Remove(this);

    private bool MeetsBox(Vector3 from, Vector3 to)
    {
        Vector3 a = Owner.InverseTransformPoint(from), b = Owner.InverseTransformPoint(to);
        return corners.Length > 0 && Bounds.FromMinMax(Vector3.Min(a, b), Vector3.Max(a, b)).Intersects(bounds);
    }
}
