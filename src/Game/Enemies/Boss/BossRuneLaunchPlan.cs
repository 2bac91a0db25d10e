/*
 * Turns a planned volley into fixed aim points at chest height, one for each rune. Fan spreads
 * three of them around one target, and TryFan does the same but first tests for a target without
 * horizontal range. Distributed follows the lanes of a BossRuneVolleyPlan, heroes first.
 * Non-finite positions and directions throw instead of reaching the plan.
 */
namespace Pellwicks.Tovrin.Enemies;

/// <summary>Where the runes of a volley aim. It is fixed with the warning, so that a player can leave the lane.</summary>
public readonly record struct BossRuneLaunchPlan
{
    /// <summary>How far out a rune aims that is meant for nobody.</summary>
    public const float PressureAimRange = 9f;

    private readonly Vector3 first, second, third, fourth;

    public BossRuneLaunchPlan(int count, Vector3 first, Vector3 second, Vector3 third, Vector3 fourth)
    {
        Count = count;
        this.first = first;
        this.second = second;
        this.third = third;
        this.fourth = fourth;
    }

    public int Count { get; }

    /// <summary>
    /// Unlike the getters of BossRuneVolleyPlan, which fall back to the last slot, this throws. A
    /// default plan has a Count of 0, so it refuses every slot.
    /// </summary>
    public Vector3 GetAimPoint(int slot)
    {
        if (slot < 0 || slot >= Count)
            throw new ArgumentOutOfRangeException(nameof(slot), slot, "The volley has no such rune.");
        return slot switch { 0 => first, 1 => second, 2 => third, _ => fourth };
    }

    /// <summary>Three runes spread about one target. False when the target stands where the boss does.</summary>
    public static bool TryFan(
        Vector3 warningOrigin, Vector3 targetRoot, Vector3 warningDirection, float spreadDegrees, out BossRuneLaunchPlan plan)
    {
        RequireFinite(warningOrigin);
        RequireFinite(targetRoot);
        plan = default;
        // The squared limit of 1e-6 is a distance of 0.001, the same below which Fan throws.
        if ((targetRoot - warningOrigin).Flat().LengthSquared() < 1e-6f)
            return false;
        plan = Fan(warningOrigin, targetRoot, warningDirection, spreadDegrees);
        return true;
    }

    public static BossRuneLaunchPlan Fan(Vector3 warningOrigin, Vector3 targetRoot, Vector3 warningDirection, float spreadDegrees)
    {
        RequireFinite(warningOrigin);
        RequireFinite(targetRoot);
        if (!float.IsFinite(spreadDegrees))
            throw new ArgumentException("Non-finite fan spread", nameof(spreadDegrees));
        var range = Vectors.FlatDistance(warningOrigin, targetRoot);
        if (range < 0.001f)
            throw new ArgumentException("Fan target has no horizontal range", nameof(targetRoot));

        // The fan is centred on the warned direction, not on the line to the target, which gives
        // only the range and the height. With a range of 10 and a spread of 15 the runes aim 10
        // out at -15, 0 and 15 degrees.
        var middle = NetworkDirection(warningDirection, Vectors.Forward);
        var height = targetRoot.Y + TovrinGame.ChestHeight;
        return new(3, Aim(-spreadDegrees), Aim(0f), Aim(spreadDegrees), Vector3.Zero);

        Vector3 Aim(float degrees) => (warningOrigin + middle.Turned(degrees) * range).WithY(height);
    }

    /// <summary>One rune for each lane of the volley: at its hero, or out into the room.</summary>
    public static BossRuneLaunchPlan Distributed(Vector3 warningOrigin, BossRuneVolleyPlan warning, float pressureRange)
    {
        RequireFinite(warningOrigin);
        // Needs one to four lanes and no more targets than lanes: two lanes with three targets
        // throw.
        if (warning.DirectionCount is < 1 or > BossRuneVolleyPlan.MaximumDirections
            || warning.TargetCount > Math.Min(BossRuneVolleyPlan.MaximumTargets, (int)warning.DirectionCount)
            || !float.IsFinite(pressureRange) || pressureRange <= 0f)
            throw new ArgumentException("Invalid distributed launch plan", nameof(warning));

        var height = warningOrigin.Y;
        if (warning.TargetCount > 0)
        {
            // Runes without a hero take the mean height of the targets: 0 and 1 give 0.5, before
            // the chest height is added. Without targets the origin's height stays.
            height = 0f;
            for (var i = 0; i < warning.TargetCount; i++)
                height += warning.GetTargetPoint(i).Y / warning.TargetCount;
        }

        return new(warning.DirectionCount, Aim(0), Aim(1), Aim(2), Aim(3));

        Vector3 Aim(int slot)
        {
            // GetDirection would repeat the last stored lane for a larger index, so slots past the
            // count are left at zero here.
            if (slot >= warning.DirectionCount)
                return Vector3.Zero;
            if (slot < warning.TargetCount)
            {
                var target = warning.GetTargetPoint(slot);
                RequireFinite(target);
                return target + Vectors.Up * TovrinGame.ChestHeight;
            }

            var direction = NetworkDirection(warning.GetDirection(slot), Vectors.Forward);
            return (warningOrigin + direction * pressureRange).WithY(height + TovrinGame.ChestHeight);
        }
    }

    /// <summary>The direction over the ground, as it goes over the network.</summary>
    public static Vector3 NetworkDirection(Vector3 direction, Vector3 fallback)
    {
        RequireFinite(direction);
        RequireFinite(fallback);
        direction = direction.Flat();
        // The limit is on the squared length, so a ground length of 0.1 or less counts as no
        // direction: (0.05, 1, 0) gives the fallback. The fallback is returned as it is, neither
        // flattened nor normalized.
        return direction.LengthSquared() <= 0.01f ? fallback : Vector3.Normalize(direction);
    }

    private static void RequireFinite(Vector3 point)
    {
        if (!Maths.IsFinite(point))
            throw new ArgumentException("Non-finite rune geometry");
    }
}
