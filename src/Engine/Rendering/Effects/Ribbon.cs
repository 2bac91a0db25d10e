namespace Tarnu.Engine;

/// <summary>
/// Turns a row of points into a flat ribbon that faces the viewer. Neighbouring pieces share their edges and never
/// overlap, so a see-through line shows no seams at its corners.
/// </summary>
public ref struct Ribbon
{
    private const float Shortest = 0.0001f; // closer points count as one
    private const float LongestMitre = 2f;
    private const float GentleTurn = 0.85f; // cosine up to which a corner needs no rounding
    private const float InkPixels = 2f; // on each side of an inked line, as in Effect.frag

    private readonly EffectMesh mesh;
    private readonly ReadOnlySpan<Vector3> points;
    private readonly LineStyle style;
    private readonly EffectView view;

    private EffectVertex vertex; // colour and size at the point being written
    private Vector3 at;
    private float half; // metres from the middle to the edge
    private Vector3 lastSide;
    private int left = -1, right = -1; // the edge that the next piece joins

    private Ribbon(EffectMesh mesh, ReadOnlySpan<Vector3> points, in LineStyle style, in EffectView view)
    {
        this.mesh = mesh;
        this.points = points;
        this.style = style;
        this.view = view;
        lastSide = view.Right;
    }

    /// <param name="points">In the world.</param>
    public static void Write(EffectMesh mesh, ReadOnlySpan<Vector3> points, in LineStyle style, in EffectView view)
    {
        if (points.Length >= 2 && style.WidthMultiplier > 0f)
            new Ribbon(mesh, points, style, view).Write();
    }

    private void Write()
    {
        var length = 0f;
        for (var i = 1; i < points.Length; i++)
            length += Vector3.Distance(points[i - 1], points[i]);
        var closing = points[0] - points[^1];
        if (style.IsClosed)
            length += closing.Length();
        if (!(length > Shortest) || !float.IsFinite(length))
            return;

        var count = style.IsClosed ? points.Length + 1 : points.Length;
        var way = 0f;
        var arriving = style.IsClosed ? LastWay() : Vector3.Zero;
        for (var i = 0; i < count; i++)
        {
            at = points[i % points.Length];
            if (i > 0)
            {
                var step = at - points[i - 1];
                var stepLength = step.Length();
                way += stepLength;
                if (stepLength <= Shortest)
                    continue;
                arriving = step;
            }

            var leaving = NextWay(i);
            SetLook(way / length);
            if (arriving == Vector3.Zero)
                End(leaving, isStart: true);
            else if (leaving == Vector3.Zero)
                End(arriving, isStart: false);
            else
                Corner(arriving, leaving, isClosing: i == points.Length);
        }
    }

    /// <summary>The way to the next point that stands apart, or zero at an open end.</summary>
    private readonly Vector3 NextWay(int from)
    {
        for (var i = from + 1; i < from + points.Length; i++)
        {
            if (i >= points.Length && !style.IsClosed)
                break;
            var way = points[i % points.Length] - at;
            if (way.LengthSquared() > Shortest * Shortest)
                return way;
        }

        return Vector3.Zero;
    }

    /// <summary>The way on which a closed line comes back to its first point.</summary>
    private readonly Vector3 LastWay()
    {
        for (var i = points.Length - 1; i > 0; i--)
            if (Vector3.DistanceSquared(points[0], points[i]) > Shortest * Shortest)
                return points[0] - points[i];
        return Vector3.Zero;
    }

    private void SetLook(float t)
    {
        var pixel = view.PixelAt(at);
        var width = style.Width.At(t) * style.WidthMultiplier * 0.5f;
        // A line thinner than a pixel grows paler instead of breaking up. Half a pixel more holds the soft edge.
        var faint = MathF.Min(width / (pixel * 0.5f), 1f);
        half = MathF.Max(width, pixel * 0.5f) + pixel * 0.5f;
        if (style.Shape == EffectShape.Inked)
            half += pixel * InkPixels;

        var color = Color.Lerp(style.Start, style.End, t);
        vertex.Pixels = (Half)MathF.Min(half / pixel, 1000f);
        vertex.Shape = (Half)(float)style.Shape;
        vertex.V = style.Shape == EffectShape.Streak ? (Half)t : Half.Zero;
        vertex.SetColor(color.WithAlpha(color.A * faint), style.Glow);
    }

    private Vector3 SideOf(Vector3 way, Vector3 toward)
    {
        var side = Vector3.Cross(toward, way).Normalized();
        if (side != Vector3.Zero) // a piece that points at the viewer keeps the side of its neighbour
            lastSide = side;
        return lastSide;
    }

    private int Put(Vector3 offset, float u)
    {
        vertex.Position = at + offset * half;
        vertex.U = (Half)u;
        return mesh.Add(vertex);
    }

    private void Join(int newLeft, int newRight)
    {
        if (left >= 0)
        {
            mesh.Triangle(left, right, newLeft);
            mesh.Triangle(newLeft, right, newRight);
        }

        (left, right) = (newLeft, newRight);
    }

    private void End(Vector3 way, bool isStart)
    {
        var toward = view.Toward(at);
        var side = SideOf(way, toward);
        Join(Put(side, 1f), Put(-side, -1f));
        if (style.CapVertices <= 0)
            return;

        var outward = Vector3.Cross(side, toward).Normalized() * (isStart ? -1f : 1f);
        var middle = Put(Vector3.Zero, 0f);
        Arc(middle, left, side, outward, MathF.PI, style.CapVertices);
    }

    private void Corner(Vector3 arriving, Vector3 leaving, bool isClosing)
    {
        var toward = view.Toward(at);
        Vector3 a = SideOf(arriving, toward), b = SideOf(leaving, toward);
        var cosine = Math.Clamp(Vector3.Dot(a, b), -1f, 1f);
        var mitre = (a + b) / MathF.Max(1f + cosine, 0.05f);
        if (cosine > GentleTurn || style.CornerVertices <= 0)
        {
            mitre = mitre.LengthSquared() < 0.01f ? a : Vectors.ClampLength(mitre, LongestMitre);
            Join(Put(mitre, 1f), Put(-mitre, -1f));
            return;
        }

        // The inner edges meet in one point, which must not reach past the shorter neighbour; the outer ones in an arc.
        var forward = Vector3.Cross(a, toward).Normalized();
        var outer = Vector3.Dot(b, forward) > 0f ? 1f : -1f;
        var room = MathF.Sqrt(MathF.Min(arriving.LengthSquared(), leaving.LengthSquared())) / half;
        var inner = Put(Vectors.ClampLength(mitre, MathF.Max(room, 1f)) * -outer, -outer);
        var first = Put(a * outer, outer);
        Join(outer > 0f ? first : inner, outer > 0f ? inner : first);
        if (isClosing)
            return; // the first corner has its arc already
        var last = Arc(inner, first, a * outer, forward, MathF.Acos(cosine), style.CornerVertices, outer);
        (left, right) = outer > 0f ? (last, inner) : (inner, last);
    }

    /// <summary>A fan about a vertex, from one direction toward another. Returns its last vertex.</summary>
    private int Arc(int middle, int first, Vector3 from, Vector3 toward, float angle, int vertices, float u = 1f)
    {
        var last = first;
        for (var i = 1; i <= vertices + 1; i++)
        {
            var (sin, cos) = MathF.SinCos(angle * i / (vertices + 1));
            var next = Put(from * cos + toward * sin, u);
            mesh.Triangle(middle, last, next);
            last = next;
        }

        return last;
    }
}
