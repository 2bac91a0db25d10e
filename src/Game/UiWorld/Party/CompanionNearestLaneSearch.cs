namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Keeps, of all places that it is shown, the nearest to a preferred point. Of two equally near ones it keeps the first.</summary>
internal struct CompanionNearestLaneSearch(Vector2 preferred)
{
    private float best = float.PositiveInfinity;

    public readonly Vector2 Preferred => preferred;
    public readonly bool Found => best < float.PositiveInfinity;
    public Vector2 Selected { get; private set; }
    public LanePlace Place { get; private set; }

    public void Consider(Vector2 point, LanePlace place)
    {
        var distance = Vector2.DistanceSquared(point, preferred);
        if (distance < best)
            (best, Selected, Place) = (distance, point, place);
    }
}
