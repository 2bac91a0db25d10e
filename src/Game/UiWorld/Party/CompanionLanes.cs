namespace Pellwicks.Tovrin.UiWorld;

/// <summary>A label's place relative to its hero: so many slots above or below, and a small shift from there.</summary>
internal readonly record struct LanePlace(int Lane, float Horizontal = 0f, float Vertical = 0f);

/// <summary>Where a label of some size can stand around a hero's head. Knows nothing of what is in the way.</summary>
internal readonly record struct CompanionLanes(Vector2 Head, Vector2 Size, Rect Bounds)
{
    public const int Count = 17;
    public const int SideCandidates = 4;

    /// <summary>Heights that differ by less are the same: they are sums of coordinates, rounded differently.</summary>
    public const float Tolerance = 0.01f;

    private const float Gap = 8f; // between lanes, and to the bounds
    private const float WidestSideStep = 64f;

    /// <summary>The natural place of the label's middle: its lower edge is just above the head.</summary>
    public Vector2 Origin => Head + new Vector2(0f, Size.Y * 0.5f + CompanionLabel.Margin + 1f);

    public float Slot => Size.Y + Gap;

    /// <summary>How far a label may stand above or below its lane.</summary>
    public float FineLimit => Slot * 0.5f;

    public float SideLimit => MathF.Min(Size.X * 0.25f, WidestSideStep);

    private Vector2 Min => Bounds.Min + Size * 0.5f + new Vector2(Gap);
    private Vector2 Max => Bounds.Max - Size * 0.5f - new Vector2(Gap);

    /// <summary>Lanes in the order in which they are tried: 0, 1, -1, 2, -2 ...</summary>
    public static int LaneAt(int index) => index % 2 == 1 ? (index + 1) / 2 : -index / 2;

    public bool IsWithinFineLimit(float vertical) => MathF.Abs(vertical) <= FineLimit + Tolerance;

    public Vector2 Point(LanePlace place)
    {
        var onLane = OverlayCanvas.Fit(Origin + new Vector2(place.Horizontal, place.Lane * Slot), Min, Max);
        return Shifted(onLane, place.Vertical);
    }

    /// <summary>A point moved up or down, as far as the bounds allow.</summary>
    public Vector2 Shifted(Vector2 point, float up) => point with { Y = OverlayCanvas.Fit(point.Y + up, Min.Y, Max.Y) };

    /// <summary>The place that has a point's height, on the lane and at the side of another.</summary>
    public LanePlace At(Vector2 point, LanePlace lane) => lane with { Vertical = point.Y - Point(lane with { Vertical = 0f }).Y };

    /// <summary>Half the limit to the right and left, then all of it.</summary>
    public float SideCandidate(int attempt) => SideLimit * (attempt < 2 ? 0.5f : 1f) * (attempt % 2 == 0 ? 1f : -1f);
}
