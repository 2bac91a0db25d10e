namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Finds the free place for a box that is nearest to a preferred one.</summary>
internal sealed class FreeSpotSearch
{
    private readonly List<Vector2> stops = []; // every x of them is tried with every y

    /// <summary>Only places at the preferred point, at the rim and beside an obstacle can be the nearest, so these are tried.</summary>
    public bool TryFindWorldLabelPosition(Vector2 preferred, Vector2 size, Rect available, Obstacles words, Obstacles passing, out Vector2 placed)
    {
        placed = preferred;
        if (size.X > available.Width || size.Y > available.Height)
            return false;
        var (min, max, beside) = (available.Min + size * 0.5f, available.Max - size * 0.5f, size * 0.5f + Vector2.One);
        stops.Clear();
        stops.Add(OverlayCanvas.Fit(preferred, min, max));
        stops.Add(min);
        stops.Add(max);
        AddStops(words);
        AddStops(passing);

        var best = float.PositiveInfinity;
        foreach (var column in stops)
            foreach (var row in stops)
            {
                var place = new Vector2(column.X, row.Y);
                var distance = Vector2.DistanceSquared(place, preferred);
                if (distance < best && Rect.FromCenter(place, size) is var box && !words.Overlap(box) && !passing.Overlap(box))
                    (best, placed) = (distance, place);
            }

        return best < float.PositiveInfinity;

        void AddStops(Obstacles obstacles)
        {
            foreach (var obstacle in obstacles)
            {
                stops.Add(OverlayCanvas.Fit(obstacle.Min - beside, min, max));
                stops.Add(OverlayCanvas.Fit(obstacle.Max + beside, min, max));
            }
        }
    }
}
