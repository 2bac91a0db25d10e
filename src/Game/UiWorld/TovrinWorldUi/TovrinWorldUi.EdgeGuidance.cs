namespace Pellwicks.Tovrin.UiWorld;

// Finds a free place at the edge of the screen for every sign. Whoever asks first comes first.
public sealed partial class TovrinWorldUi
{
    private const int Rings = 3;
    private const int SlotsEachWay = 3;
    private const float PerimeterStep = 64f;

    /// <summary>The three insets of the edge at which signs would like to stand: sides, top and bottom.</summary>
    private const float SideInset = 132f, TopInset = 112f, BottomInset = 76f;

    private readonly record struct EdgePlace(Vector2 Min, Vector2 Max, Vector2 Size);

    /// <summary>Whether a point of the picture is well inside it. Only what is not gets a sign.</summary>
    public static bool IsInsideCombatViewport(Vector3 viewport)
        => viewport.Z > 0f && viewport.X is >= 0.05f and <= 0.95f && viewport.Y is >= 0.08f and <= 0.92f;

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

    /// <summary>From the middle of the picture to a point of it, also when that lies behind the camera.</summary>
    private static Vector2 ScreenDirection(Vector3 viewport)
    {
        var way = new Vector2(viewport.X - 0.5f, viewport.Y - 0.5f) * (viewport.Z < 0f ? -1f : 1f);
        return way.LengthSquared() < 0.001f ? new(0f, -1f) : way.Normalized();
    }

    private Vector2 ProjectToSafeEdge(Vector2 direction)
    {
        var half = safeRoot.Size * 0.5f;
        var x = MathF.Abs(direction.X) < 0.001f ? float.MaxValue : (half.X - SideInset) / MathF.Abs(direction.X);
        var inset = direction.Y > 0f ? TopInset : BottomInset;
        var y = MathF.Abs(direction.Y) < 0.001f ? float.MaxValue : (half.Y - inset) / MathF.Abs(direction.Y);
        return direction == Vector2.Zero ? direction : direction * MathF.Min(x, y);
    }

    private void BeginEdgeGuidanceLayout()
    {
        refreshConnectionNoticeLayout?.Invoke();
        refreshRecoveryNoticeLayout?.Invoke();
        edgeGuidanceOccupied.Clear();
        ReserveHud(bossPanel);
        ReserveHud(objectivePanel);
        ReserveHud(announcement.Rect);
        ReserveHud(audioSubtitle.Rect);
        ReserveHud(killConfirmation.Rect);
        ReserveHud(bossPhaseBanner);
        ReserveHud(bossPrismSweepSafetyLostPanel);
        foreach (var label in companionLabels)
            ReserveHud(label.Backdrop);
        foreach (var hud in edgeGuidanceHud)
            ReserveHud(hud);
    }

    private void PlaceReviveDirection()
    {
        if (reviveDirectionHud.Exists() && reviveDirectionHud.Owner.IsActive)
            reviveDirectionHud.AnchoredPosition = PlaceEdgeGuidance(reviveDirectionHud, reviveDirectionHud.AnchoredPosition,
                reviveDirection!(), out _, BottomClearance);
    }

    /// <summary>What signs keep free below, where a small window shows the controls.</summary>
    private float BottomClearance => App.IsMobile ? 0f : 28f / EncounterCanvasScale;

    /// <summary>
    /// The free place nearest to the desired one: first along the edge, then farther in, at last anywhere around the screen. The place
    /// is taken from then on.
    /// </summary>
    /// <param name="direction">From the middle of the screen to what the sign points at.</param>
    /// <param name="isFree">False when the screen is so full that the sign covers something.</param>
    /// <param name="preferred">A place to keep for as long as it is free.</param>
    private Vector2 PlaceEdgeGuidance(UiRect root, Vector2 desired, Vector2 direction, out bool isFree, float bottomClearance = 0f,
        Vector2? preferred = null)
    {
        var area = EdgeArea(root.Size * 1.06f + new Vector2(16f), bottomClearance);
        var best = Fit(desired, area);
        var overlaps = int.MaxValue;
        if (preferred is { } kept && Fit(kept, area) is var place && CountOverlaps(place, area.Size) == 0)
            (best, overlaps) = (place, 0);
        else
            SearchRings(desired, direction, area, ref best, ref overlaps);
        if (overlaps > 0)
            SearchPerimeter(desired, area, ref best, ref overlaps);

        isFree = overlaps == 0;
        edgeGuidanceOccupied.Add(Rect.FromCenter(best, area.Size));
        return best;
    }

    /// <summary>Where the middle of a sign of this size may stand.</summary>
    private EdgePlace EdgeArea(Vector2 size, float bottomClearance)
    {
        var reach = (safeRoot.Size - size) * 0.5f;
        var (top, bottom) = App.IsMobile ? (26f, 28f) : (8f, 8f);
        return new(new(-reach.X + 8f, -reach.Y + MathF.Max(bottom, bottomClearance)), new(reach.X - 8f, reach.Y - top), size);
    }

    private static Vector2 Fit(Vector2 place, in EdgePlace area)
        => new(Fit(place.X, area.Min.X, area.Max.X), Fit(place.Y, area.Min.Y, area.Max.Y));

    /// <summary>Also answers for a range that is too small to hold anything.</summary>
    private static float Fit(float value, float min, float max) => value < min ? min : value > max ? max : value;

    private void SearchRings(Vector2 desired, Vector2 direction, in EdgePlace area, ref Vector2 best, ref int overlaps)
    {
        var along = direction.LengthSquared() < 0.001f ? new(0f, 1f) : new Vector2(-direction.Y, direction.X).Normalized();
        var step = MathF.Max(68f, MathF.Abs(along.X) * area.Size.X + MathF.Abs(along.Y) * area.Size.Y + 12f);
        for (var ring = 0; ring < Rings; ring++)
            for (var slot = 0; slot <= 2 * SlotsEachWay; slot++)
            {
                var sideways = (slot + 1) / 2 * (slot % 2 == 0 ? -1 : 1); // 0, 1, -1, 2, -2 ...
                var candidate = Fit(desired + along * (step * sideways) - direction * (ring * (area.Size.Y * 0.5f + 18f)), area);
                var count = CountOverlaps(candidate, area.Size);
                if (count < overlaps)
                    (best, overlaps) = (candidate, count);
                if (overlaps == 0)
                    return;
            }
    }

    private void SearchPerimeter(Vector2 desired, in EdgePlace area, ref Vector2 best, ref int overlaps)
    {
        var nearest = float.MaxValue;
        for (var y = area.Min.Y; y <= area.Max.Y + PerimeterStep; y += PerimeterStep)
        {
            Try(new(area.Min.X, MathF.Min(y, area.Max.Y)), area, ref best, ref overlaps);
            Try(new(area.Max.X, MathF.Min(y, area.Max.Y)), area, ref best, ref overlaps);
        }

        for (var x = area.Min.X; x <= area.Max.X + PerimeterStep; x += PerimeterStep)
        {
            Try(new(MathF.Min(x, area.Max.X), area.Min.Y), area, ref best, ref overlaps);
            Try(new(MathF.Min(x, area.Max.X), area.Max.Y), area, ref best, ref overlaps);
        }

        void Try(Vector2 candidate, in EdgePlace area, ref Vector2 best, ref int overlaps)
        {
            var distance = Vector2.DistanceSquared(candidate, desired);
            if (distance < nearest && CountOverlaps(candidate, area.Size) == 0)
                (best, overlaps, nearest) = (candidate, 0, distance);
        }
    }

    private int CountOverlaps(Vector2 center, Vector2 size)
    {
        var own = Rect.FromCenter(center, size);
        var count = 0;
        foreach (var other in edgeGuidanceOccupied)
            if (other.Overlaps(own))
                count++;
        return count;
    }
}
