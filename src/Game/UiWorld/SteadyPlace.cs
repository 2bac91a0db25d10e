namespace Pellwicks.Tovrin.UiWorld;

/// <summary>
/// Where a word stands beside whom it names. It goes along with them, gives way only after something has been in the way for a while, and
/// then rests, because a word that hops about cannot be read.
/// </summary>
internal sealed class SteadyPlace(OverlayCanvas canvas)
{
    private const float PatienceSeconds = 0.25f;
    private const float RestSeconds = 1f;
    private const float SecondsAway = 2f; // after which it goes home as soon as it can
    private const float MemorySeconds = 1f; // a word that comes back soon comes back to its place

    private static readonly Vector2 ElbowRoom = new(96f, 48f); // or whoever comes by next is in the way at once

    private readonly FreeSpotSearch search = new();
    private object? named;
    private Vector2 offset; // from the natural place
    private double shownAt, freeAt, movedAt; // on the unscaled clock
    private long shownFrame;

    /// <summary>The middle of the word, or null when nothing is free.</summary>
    /// <param name="natural">Where it would stand with nothing in the way.</param>
    /// <param name="words">What else has to be read, with some room around it. A word never waits on top of another.</param>
    /// <param name="passing">What it may cover for a moment.</param>
    public Vector2? Find(object whom, Vector2 natural, Vector2 size, Obstacles words, Obstacles passing)
    {
        var (now, frame) = (canvas.Clock.UnscaledTime, canvas.Clock.Frame);
        if (whom != named || now > shownAt + MemorySeconds)
            (named, offset, movedAt, shownFrame) = (whom, Vector2.Zero, double.NegativeInfinity, 0);

        var room = canvas.Safe.Expand(-HudRegistry.Padding);
        var (min, max) = (room.Min + size * 0.5f, room.Max - size * 0.5f);
        natural = OverlayCanvas.Fit(natural, min, max);
        var place = OverlayCanvas.Fit(natural + offset, min, max);
        var box = Rect.FromCenter(place, size).Expand(-HudRegistry.Padding); // it was chosen with that much room
        var isReadable = !words.Overlap(box);
        if (isReadable && !passing.Overlap(box))
            freeAt = now;
        var isPatient = shownFrame == frame - 1 && (now < freeAt + PatienceSeconds || now < movedAt + RestSeconds);
        var mustMove = !isReadable || (freeAt != now && !isPatient);
        var isHomesick = offset != Vector2.Zero && now >= movedAt + SecondsAway;

        var hasMoved = false;
        if ((mustMove || isHomesick) && Rect.FromCenter(natural, size) is var home && !words.Overlap(home) && !passing.Overlap(home))
            (place, hasMoved) = (natural, true);
        else if (mustMove)
            hasMoved = search.TryFindWorldLabelPosition(natural, size + ElbowRoom, room, words, passing, out place)
                || search.TryFindWorldLabelPosition(natural, size, room, words, passing, out place);
        if (mustMove && !hasMoved)
            return null;
        if (hasMoved)
            (offset, freeAt, movedAt) = (place - natural, now, now);
        (shownAt, shownFrame) = (now, frame);
        return place;
    }
}
