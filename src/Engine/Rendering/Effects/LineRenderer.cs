namespace Tarnu.Engine;

/// <summary>A line through points, which may be written anew in every frame.</summary>
public sealed class LineRenderer : RibbonRenderer
{
    private Vector3[] points = [];
    private Vector3[] worldPoints = [];

    /// <summary>How many points the line has. New ones lie at zero.</summary>
    public int PointCount
    {
        get;
        set
        {
            if (value > points.Length)
                Array.Resize(ref points, Math.Max(value, points.Length * 2));
            if (value > field)
                points.AsSpan(field, value - field).Clear();
            field = Math.Max(value, 0);
        }
    }

    /// <summary>The points themselves, to be read and written in place.</summary>
    public Span<Vector3> Points => points.AsSpan(0, PointCount);

    /// <summary>Whether the points stand in the world instead of moving with the object.</summary>
    public bool IsInWorld { get; set; } = true;

    /// <summary>Whether the last point is joined to the first.</summary>
    public bool IsClosed { get; set; }

    public override Bounds Bounds
    {
        get
        {
            if (PointCount == 0)
                return new(Position, Vector3.Zero);
            var box = Bounds.Around(Points);
            return (IsInWorld ? box : box.Transform(Owner.World)).Expand(WidthMultiplier);
        }
    }

    public void SetPoints(ReadOnlySpan<Vector3> line)
    {
        PointCount = line.Length;
        line.CopyTo(points);
    }

    public override void Write(EffectMesh mesh, in EffectView view)
    {
        ReadOnlySpan<Vector3> line = Points;
        if (!IsInWorld)
        {
            if (worldPoints.Length < line.Length)
                worldPoints = new Vector3[points.Length];
            ref readonly var world = ref Owner.World;
            for (var i = 0; i < line.Length; i++)
                worldPoints[i] = Vector3.Transform(line[i], world);
            line = worldPoints.AsSpan(0, line.Length);
        }

        Write(mesh, line, view, IsClosed);
    }
}
