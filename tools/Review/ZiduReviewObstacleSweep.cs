/*
 * Tests a standing capsule against a list of colliders and answers how far it may go, without
 * moving anything itself. Constrain cuts a straight way short at the first obstacle, while Slide
 * turns what is left of the way along up to four walls, using Clip to find a direction that leads
 * into none of those met so far. Both stop a little before contact, and both refuse to move a
 * capsule that already overlaps something. No state is kept between calls.
 */
namespace Pellwicks.Tovrin.Review;

/// <summary>Keeps an upright capsule on the ground clear of listed obstacles.</summary>
public static class ZiduReviewObstacleSweep
{
    public const float WalkRadius = 0.4f, RollRadius = 1.25f;

    /// <summary>The gap that is left, so that the next sweep does not begin inside.</summary>
    public const float Skin = 0.015f;

    /// <summary>
    /// NoWay is the length below which a way counts as none; Tolerance forgives rounding when a
    /// direction is compared with a plane.
    /// </summary>
    private const float NoWay = 1e-6f, Tolerance = 1e-5f;
    /// <summary>
    /// Also the size of the stack buffer in Slide, and so the number of turns it may take.
    /// </summary>
    private const int MostPlanes = 4;

    public static Vector3 Bottom(Vector3 position) => position + Vectors.Up * 0.05f;

    public static Vector3 Top(Vector3 position) => position + Vectors.Up * 1.85f;

    /// <summary>
    /// Null, destroyed, disabled and inactive obstacles are passed over, so lists may keep stale
    /// entries.
    /// </summary>
    public static bool Included([NotNullWhen(true)] Collider? obstacle) => obstacle.Exists() && obstacle.Enabled && obstacle.Owner.IsActive;

    public static bool Overlaps(Vector3 position, float radius, List<Collider> obstacles)
    {
        foreach (var obstacle in obstacles)
            if (Included(obstacle) && obstacle.Overlaps(CapsuleAt(position, radius)))
                return true;
        return false;
    }

    /// <summary>As much of a straight way as is free.</summary>
    public static Vector3 Constrain(Vector3 position, Vector3 requested, float radius, List<Collider> obstacles, out bool blocked)
    {
        var length = requested.Length();
        // A way of almost no length is returned as it is and never counts as blocked, even from
        // inside an obstacle.
        blocked = length >= NoWay && Overlaps(position, radius, obstacles);
        if (blocked || length < NoWay)
            return blocked ? Vector3.Zero : requested;
        var allowed = length;
        // The sweep looks Skin further than the way, so the gap holds even where the way ends just
        // short of a wall. With a way of 0.1, a hit at 0.08 allows 0.065 and one at 0.11 allows
        // 0.095.
        foreach (var obstacle in obstacles)
            if (Included(obstacle) && obstacle.Sweep(CapsuleAt(position, radius), requested / length, length + Skin, out var hit))
                allowed = MathF.Min(allowed, MathF.Max(hit.Distance - Skin, 0f));
        blocked = allowed < length;
        return requested * (allowed / length);
    }

    /// <summary>Whether a direction leads into none of the planes.</summary>
    public static bool Fits(Vector3 value, ReadOnlySpan<Vector3> planes)
    {
        foreach (var normal in planes)
            if (Vector3.Dot(value, normal) < -Tolerance)
                return false;
        return true;
    }

    /// <summary>The nearest direction along one of the planes that leads into no other; zero in a corner.</summary>
    public static Vector3 Clip(Vector3 value, ReadOnlySpan<Vector3> planes)
    {
        if (Fits(value, planes))
            return value;
        // Starts at zero, which is also the answer when every slide along one plane leads into
        // another.
        var best = Vector3.Zero;
        foreach (var normal in planes)
        {
            // Takes out the part along the normal: (1, 0, 1) against a wall with normal (-1, 0, 0)
            // leaves (0, 0, 1).
            var along = value - normal * Vector3.Dot(value, normal);
            if (Fits(along, planes) && Vector3.DistanceSquared(along, value) < Vector3.DistanceSquared(best, value))
                best = along;
        }

        return best.Length() < Tolerance ? Vector3.Zero : best;
    }

    /// <summary>The way that is walked when walls turn it aside. The velocity loses what leads into them.</summary>
    public static Vector3 Slide(Vector3 position, Vector3 requested, float radius, List<Collider> obstacles, ref Vector3 velocity, out bool blocked)
    {
        blocked = false;
        if (requested.Length() < NoWay)
            return requested;
        blocked = Overlaps(position, radius, obstacles);
        Span<Vector3> planes = stackalloc Vector3[MostPlanes];
        // The velocity as it came in is kept, so each turn clips it afresh against all planes and
        // not against an already clipped one.
        var (moved, remaining, given) = (Vector3.Zero, requested, velocity);
        var isStuck = blocked;
        for (var count = 0; !isStuck && count < MostPlanes; count++)
        {
            var length = remaining.Length();
            var direction = remaining / MathF.Max(length, NoWay);
            if (length <= NoWay || FirstHit(position + moved, direction, length + Skin, radius, obstacles) is not { } hit)
                return moved + remaining;
            blocked = true;
            // Flattened, so that a sloping face turns him aside but never lifts him.
            planes[count] = hit.Normal.Flat().Normalized();
            var facing = Vector3.Dot(direction, planes[count]);
            if (facing == 0f)
                break; // it has no side to slide along
            // Facing is negative, so this backs off until the gap across the wall is Skin: 0.015
            // along the way when head on, 0.03 at a facing of -0.5.
            moved += direction * Math.Clamp(hit.Distance + Skin / facing, 0f, length);
            // Worked out from the whole request, less what has been walked, so a later wall cannot
            // send him back into an earlier one.
            remaining = Clip(requested - moved, planes[..(count + 1)]);
            velocity = Clip(given, planes[..(count + 1)]);
        }

        // Some way is left that could not be walked, from a start inside an obstacle or after too
        // many turns, so he stands still.
        if (remaining.Length() > NoWay)
            velocity = Vector3.Zero;
        return moved;
    }

    private static RayHit? FirstHit(Vector3 position, Vector3 direction, float length, float radius, List<Collider> obstacles)
    {
        RayHit? first = null;
        // Each hit shortens the next sweep, so the last one kept is the nearest. Faces that he
        // moves along or away from are ignored, or he would stick to a wall he has just slid
        // along.
        foreach (var obstacle in obstacles)
            if (Included(obstacle) && obstacle.Sweep(CapsuleAt(position, radius), direction, first?.Distance ?? length, out var hit)
                && Vector3.Dot(hit.Normal, direction) < -Tolerance)
                first = hit;
        return first;
    }

    private static CapsuleShape CapsuleAt(Vector3 position, float radius) => new(Bottom(position), Top(position), radius);
}
