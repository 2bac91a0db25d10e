namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Finds a free place at the edge of the screen for one sign after the other.</summary>
internal sealed class EdgeGuidance(OverlayCanvas canvas)
{
    private const int Rings = 3;
    private const int SlotsEachWay = 3;
    private const float PerimeterStep = 64f;
    private const float RimSlack = 64f; // around a sign that rests there

    /// <summary>The three insets of the edge at which signs would like to stand: sides, top and bottom.</summary>
    private const float SideInset = 132f, TopInset = 112f, BottomInset = 76f;

    private readonly FreeSpotSearch search = new();
    private readonly Obstacles none = [];
    private readonly Obstacles occupied = []; // in this frame

    /// <summary>Where the middle of a sign of this padded size may stand.</summary>
    private readonly record struct Area(Vector2 Min, Vector2 Max, Vector2 Size)
    {
        public Vector2 Fit(Vector2 place) => OverlayCanvas.Fit(place, Min, Max);
    }

    /// <summary>What signs keep free below, where a small window shows the controls.</summary>
    public float BottomClearance => canvas.IsMobile ? 0f : 28f / canvas.Scale;

    /// <summary>Whether a point is not well inside the picture, and in which direction from its middle it lies, also behind the camera.</summary>
    public static bool IsOffscreen(Camera camera, Vector3 world, out Vector2 direction)
    {
        var seen = camera.WorldToViewport(world);
        direction = ScreenDirection(seen, inTheMiddle: -Vector2.UnitY);
        return seen is not { Z: > 0f, X: >= 0.05f and <= 0.95f, Y: >= 0.08f and <= 0.92f };
    }

    public static Vector2 ScreenDirection(Vector3 viewport, Vector2 inTheMiddle)
    {
        var way = new Vector2(viewport.X - 0.5f, viewport.Y - 0.5f) * (viewport.Z < 0f ? -1f : 1f);
        return (way.LengthSquared() < 0.001f ? inTheMiddle : way).Normalized();
    }

    /// <summary>A direction on the screen in words.</summary>
    public static string ScreenDirectionKorean(Vector2 direction) => (direction.X, direction.Y) switch
    {
        ( > 0.38f, > 0.55f) => "오른쪽 위",
        ( < -0.38f, > 0.55f) => "왼쪽 위",
        (_, > 0.55f) => "위",
        ( > 0.38f, < -0.55f) => "오른쪽 아래",
        ( < -0.38f, < -0.55f) => "왼쪽 아래",
        (_, < -0.55f) => "아래",
        ( >= 0f, _) => "오른쪽",
        _ => "왼쪽",
    };

    public void BeginEdgeGuidanceLayout()
        => canvas.Hud.Capture(HudKind.Fixed | HudKind.Subtitle | HudKind.Defeat | HudKind.Caption | HudKind.CompanionLabel, occupied);

    /// <summary>The place beside the point of the edge that lies in a direction.</summary>
    /// <param name="low">How far it stays off the left and lower edge.</param>
    /// <param name="high">The same for the right and upper edge.</param>
    public Vector2 Desired(Vector2 direction, float aside, Vector2 low, Vector2 high)
        => OverlayCanvas.Fit(ProjectToSafeEdge(direction) + new Vector2(-direction.Y, direction.X) * aside, canvas.Safe.Min + low,
            canvas.Safe.Max - high);

    /// <summary>
    /// Moves a sign to the free place nearest to the desired one: first along the edge, then farther in, at last anywhere around the
    /// screen. The place is taken from then on. False when the screen is so full that the sign covers something.
    /// </summary>
    /// <param name="direction">From the middle of the screen to what the sign points at.</param>
    /// <param name="preferred">A place to keep for as long as it is free.</param>
    public bool PlaceEdgeGuidance(UiRect root, Vector2 desired, Vector2 direction, float bottomClearance = 0f, Vector2? preferred = null)
    {
        var area = AreaFor(root.Size * 1.06f + new Vector2(16f), bottomClearance);
        var (place, isFree) = preferred is { } kept && CountOverlaps(area.Fit(kept), area) == 0
            ? (area.Fit(kept), true)
            : SearchRings(desired, direction, area);
        if (!isFree && SearchPerimeter(desired, area) is { } far)
            (place, isFree) = (far, true);

        occupied.Add(Rect.FromCenter(place, area.Size));
        root.AnchoredPosition = place;
        return isFree;
    }

    /// <summary>For a sign that stays for long: it gives way only along the rim, off the fight, and rests wherever that has led it.</summary>
    /// <param name="aside">How far from the desired place it stood before.</param>
    /// <returns>How far it stands now.</returns>
    public Vector2 PlaceAtRim(UiRect root, Vector2 desired, Vector2 direction, Vector2 aside)
    {
        var (size, room, rim) = (root.Size, canvas.Safe.Expand(-HudRegistry.Padding), root.Size + new Vector2(RimSlack));
        var place = OverlayCanvas.Fit(desired + aside, room.Min + size * 0.5f, room.Max - size * 0.5f);
        occupied.Add(Rect.FromMinMax(canvas.Safe.Min + rim, canvas.Safe.Max - rim)); // the fight
        var isFree = !occupied.Overlap(Rect.FromCenter(place, size))
            || search.TryFindWorldLabelPosition(place, size, room, occupied, passing: none, out place);
        occupied.RemoveAt(occupied.Count - 1);
        if (isFree)
        {
            occupied.Add(Rect.FromCenter(place, size).Expand(HudRegistry.Padding));
            root.AnchoredPosition = place;
        }
        else
        {
            PlaceEdgeGuidance(root, desired, direction, BottomClearance);
        }

        return root.AnchoredPosition - desired;
    }

    private Vector2 ProjectToSafeEdge(Vector2 direction)
    {
        var half = canvas.Safe.Size * 0.5f;
        var x = MathF.Abs(direction.X) < 0.001f ? float.MaxValue : (half.X - SideInset) / MathF.Abs(direction.X);
        var inset = direction.Y > 0f ? TopInset : BottomInset;
        var y = MathF.Abs(direction.Y) < 0.001f ? float.MaxValue : (half.Y - inset) / MathF.Abs(direction.Y);
        return direction == Vector2.Zero ? direction : direction * MathF.Min(x, y);
    }

    private Area AreaFor(Vector2 size, float bottomClearance)
    {
        var reach = (canvas.Safe.Size - size) * 0.5f;
        var (top, bottom) = canvas.IsMobile ? (26f, 28f) : (8f, 8f);
        return new(new(-reach.X + 8f, -reach.Y + MathF.Max(bottom, bottomClearance)), new(reach.X - 8f, reach.Y - top), size);
    }

    /// <summary>The first free place near the desired one, or the one that covers least.</summary>
    private (Vector2 Place, bool IsFree) SearchRings(Vector2 desired, Vector2 direction, Area area)
    {
        var along = direction.LengthSquared() < 0.001f ? new(0f, 1f) : new Vector2(-direction.Y, direction.X).Normalized();
        var step = MathF.Max(68f, MathF.Abs(along.X) * area.Size.X + MathF.Abs(along.Y) * area.Size.Y + 12f);
        var (best, fewest) = (desired, int.MaxValue);
        for (var ring = 0; ring < Rings && fewest > 0; ring++)
            for (var slot = 0; slot <= 2 * SlotsEachWay && fewest > 0; slot++)
            {
                var sideways = (slot + 1) / 2 * (slot % 2 == 0 ? -1 : 1); // 0, 1, -1, 2, -2 ...
                var candidate = area.Fit(desired + along * (step * sideways) - direction * (ring * (area.Size.Y * 0.5f + 18f)));
                if (CountOverlaps(candidate, area) is var count && count < fewest)
                    (best, fewest) = (candidate, count);
            }

        return (best, fewest == 0);
    }

    private Vector2? SearchPerimeter(Vector2 desired, Area area)
    {
        var (best, nearest) = ((Vector2?)null, float.MaxValue);
        for (var y = area.Min.Y; y <= area.Max.Y + PerimeterStep; y += PerimeterStep)
        {
            Try(new(area.Min.X, MathF.Min(y, area.Max.Y)));
            Try(new(area.Max.X, MathF.Min(y, area.Max.Y)));
        }

        for (var x = area.Min.X; x <= area.Max.X + PerimeterStep; x += PerimeterStep)
        {
            Try(new(MathF.Min(x, area.Max.X), area.Min.Y));
            Try(new(MathF.Min(x, area.Max.X), area.Max.Y));
        }

        return best;

        void Try(Vector2 candidate)
        {
            var distance = Vector2.DistanceSquared(candidate, desired);
            if (distance < nearest && CountOverlaps(candidate, area) == 0)
                (best, nearest) = (candidate, distance);
        }
    }

    private int CountOverlaps(Vector2 center, Area area) => occupied.CountOverlaps(Rect.FromCenter(center, area.Size));
}
