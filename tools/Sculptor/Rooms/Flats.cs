namespace Pellwicks.Tovrin.Sculptor.Rooms;

/// <summary>Forms that lie in the floor. A higher layer, 0 to 4, covers a lower one; all lie below warnings and the marks of goals.</summary>
public static class Flats
{
    private const float Lowest = 0.026f, LayerStep = 0.002f;
    private const float DegreesPerSide = 6f;

    /// <summary>A patch whose whole outline is seen from its middle.</summary>
    public static Mesh Patch(int layer, params Vector3[] outline)
    {
        var middle = outline.Aggregate(Vector3.Add) / outline.Length;
        return FacingUp(layer, outline.SelectMany((point, i) => (Vector3[])[middle, point, outline[(i + 1) % outline.Length]]));
    }

    /// <summary>A piece of a ring around the middle of the temple, between two angles in degrees.</summary>
    public static Mesh Sector(int layer, float inner, float outer, float from = 0f, float to = 360f)
    {
        var sides = Maths.CeilToInt((to - from) / DegreesPerSide);
        var ways = Enumerable.Range(0, sides + 1).Select(i => Vectors.Right.Turned(-Maths.Lerp(from, to, (float)i / sides)));
        return Band(layer, [.. ways.Select(way => (way * inner, way * outer))]);
    }

    /// <summary>A line that runs out into a point.</summary>
    public static Mesh Vein(int layer, Vector3[] way, float width) => Band(layer, [.. way.Select((point, i) =>
    {
        var along = way[Math.Min(i + 1, way.Length - 1)] - way[Math.Max(i - 1, 0)];
        var aside = Vector3.Cross(Vectors.Up, along).Normalized() * (width * 0.5f * (1f - i / (way.Length - 1f)));
        return (point - aside, point + aside);
    })]);

    /// <summary>What lies between two edges.</summary>
    public static Mesh Band(int layer, (Vector3 Left, Vector3 Right)[] edges)
        => FacingUp(layer, edges.Zip(edges.Skip(1)).SelectMany(pair
            => (Vector3[])[pair.First.Left, pair.First.Right, pair.Second.Right, pair.First.Left, pair.Second.Right, pair.Second.Left]));

    private static Mesh FacingUp(int layer, IEnumerable<Vector3> corners)
    {
        Vector3[] vertices = [.. corners.Select(corner => corner.WithY(Lowest + layer * LayerStep)).Chunk(3).SelectMany(
            t => Vector3.Cross(t[1] - t[0], t[2] - t[0]).Y switch { > 1e-7f => t, < -1e-7f => [t[0], t[2], t[1]], _ => [] })];
        return new("Flat", vertices, [.. Enumerable.Range(0, vertices.Length)]);
    }
}
