namespace Pellwicks.Tovrin.Enemies;

/// <summary>Chooses the lanes of a volley that press the party, and those that stay safe. Host and clients come to the same.</summary>
public static class BossRuneVolleyGeometry
{
    private const float FreeAngle = 180f; // of a lane that has no neighbour
    private const int SafeCandidates = 24; // directions that are tried, all the way round
    private const float SafeLanesApart = 60f; // degrees between the two safe lanes, at least
    private const float Rounding = 0.01f; // degrees by which equal angles may come out apart: the first of them counts

    private static readonly float[] PressureOffsets = [-58f, 58f, -42f, 42f, -28f, 28f];

    /// <summary>The direction near the party that lies farthest from every lane so far.</summary>
    public static Vector3 SelectPressureDirection(Vector3 origin, Vector3 partyCenter, in BossRuneVolleyPlan plan)
    {
        var toParty = Flatten(partyCenter - origin);
        var best = toParty;
        var bestAngle = -1f;
        foreach (var offset in PressureOffsets)
        {
            var candidate = toParty.Turned(offset);
            var angle = MinimumAngle(candidate, plan);
            if (angle > bestAngle + Rounding)
                (best, bestAngle) = (candidate, angle);
        }

        return best.Normalized();
    }

    public static void FindSafeDirections(in BossRuneVolleyPlan plan, out Vector3 first, out Vector3 second)
    {
        first = FindSafest(plan, Vector3.Zero);
        second = FindSafest(plan, first);
    }

    /// <param name="excluded">A direction to stay well away from, or zero.</param>
    public static Vector3 FindSafest(in BossRuneVolleyPlan plan, Vector3 excluded)
    {
        var best = Vectors.Forward;
        var bestAngle = -1f;
        for (var i = 0; i < SafeCandidates; i++)
        {
            var candidate = Vectors.Forward.Turned(360f / SafeCandidates * i);
            if (excluded.LengthSquared() > 0.01f && Vectors.Angle(candidate, excluded) < SafeLanesApart - Rounding)
                continue;
            var angle = MinimumAngle(candidate, plan);
            if (angle > bestAngle + Rounding)
                (best, bestAngle) = (candidate, angle);
        }

        return best;
    }

    /// <summary>Degrees to the nearest lane.</summary>
    public static float MinimumAngle(Vector3 candidate, in BossRuneVolleyPlan plan)
    {
        var smallest = FreeAngle;
        for (var i = 0; i < plan.DirectionCount; i++)
            smallest = MathF.Min(smallest, Vectors.Angle(candidate, plan.GetDirection(i)));
        return smallest;
    }

    /// <summary>The direction over the ground, one long. What points up or nowhere becomes forward.</summary>
    public static Vector3 Flatten(Vector3 direction) => direction.FlatDirection(Vectors.Forward);
}
