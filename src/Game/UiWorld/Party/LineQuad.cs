namespace Pellwicks.Tovrin.UiWorld;

/// <summary>The turned rectangle that a line of some thickness covers.</summary>
internal readonly record struct LineQuad(Vector2 From, Vector2 To, float Thickness)
{
    private Vector2 Along => (To - From).Normalized();
    private Vector2 Across => new(-Along.Y, Along.X);

    /// <summary>Two rectangles overlap unless one of their four edges separates them. A line without length covers nothing.</summary>
    public bool Overlaps(LineQuad other)
        => From != To && other.From != other.To
            && !IsApart(other, Along) && !IsApart(other, Across) && !IsApart(other, other.Along) && !IsApart(other, other.Across);

    private bool IsApart(LineQuad other, Vector2 axis)
        => MathF.Abs(Vector2.Dot(From + To - other.From - other.To, axis)) > Extent(axis) + other.Extent(axis);

    private float Extent(Vector2 axis) => MathF.Abs(Vector2.Dot(To - From, axis)) + MathF.Abs(Vector2.Dot(Across, axis)) * Thickness;
}
