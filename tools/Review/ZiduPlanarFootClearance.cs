namespace Pellwicks.Tovrin.Review;

/// <summary>
/// Lifts a boot that a blend of two clips has pushed into the ground. The leg bends in its own plane, and no bone changes its length.
/// </summary>
public sealed class ZiduPlanarFootClearance
{
    public const float SoleClearance = 0.0005f;

    private const float MostLift = 0.08f;
    private const float ReachTolerance = 1e-5f, TargetTolerance = 1e-4f;
    private const int Passes = 3; // a lifted leg also bends the boot's shaft, which may then be the lowest point

    private readonly SkinnedMeshRenderer boots;
    private readonly List<Vector3> points = [];
    private readonly Leg[] legs;

    private sealed record Leg(SceneObject Hip, SceneObject Knee, SceneObject Foot, int[] Vertices);

    /// <exception cref="InvalidOperationException">The rig is of no use for this.</exception>
    public ZiduPlanarFootClearance(SceneObject actor, SkinnedMeshRenderer boots)
    {
        this.boots = boots;
        var sides = boots.Mesh!.Bones.ToArray().Select(SideOf).ToArray();
        legs = [LegOf("l"), LegOf("r")];
        if (Array.Exists(legs, leg => leg.Vertices.Length == 0) || sides.Length != boots.Mesh.Vertices.Length)
            throw new InvalidOperationException("Boot vertices must belong to exactly one leg");

        Leg LegOf(string side) => new(Single(actor, "thigh_" + side), Single(actor, "calf_" + side), Single(actor, "foot_" + side),
            [.. Enumerable.Range(0, sides.Length).Where(vertex => sides[vertex] == side)]);
    }

    /// <summary>Of the last correction: how much a bone's length changed, and how far a leg was lifted.</summary>
    public float MaxLegLengthError { get; private set; }

    /// <inheritdoc cref="MaxLegLengthError"/>
    public float MaxLift { get; private set; }

    /// <summary>The one object of a name below another.</summary>
    public static SceneObject Single(SceneObject root, string name)
    {
        var found = Below(root).Where(node => node.Name == name).ToList();
        return found.Count == 1 ? found[0] : throw new InvalidOperationException($"The actor needs exactly one \"{name}\", and has {found.Count}");

        static IEnumerable<SceneObject> Below(SceneObject node) => node.Children.ToArray().SelectMany(child => Below(child).Prepend(child));
    }

    /// <summary>The heights of the left and the right sole.</summary>
    public Vector2 Measure()
    {
        boots.Bake(points);
        var soles = new Vector2(float.PositiveInfinity);
        for (var side = 0; side < legs.Length; side++)
            foreach (var vertex in legs[side].Vertices)
                soles[side] = MathF.Min(soles[side], points[vertex].Y);
        return soles;
    }

    /// <summary>Lifts both soles above the ground, and answers their heights.</summary>
    /// <exception cref="InvalidOperationException">The pose is too wrong to be corrected.</exception>
    public Vector2 Correct(float groundHeight)
    {
        if (!float.IsFinite(groundHeight))
            throw new ArgumentOutOfRangeException(nameof(groundHeight));
        var soles = Measure();
        var lifts = Vector2.Zero;
        MaxLegLengthError = MaxLift = 0f;
        for (var pass = 0; pass < Passes; pass++)
        {
            var needed = Vector2.Max(new Vector2(groundHeight + SoleClearance) - soles, Vector2.Zero);
            if (needed == Vector2.Zero)
                break;
            lifts += needed;
            MaxLift = MathF.Max(lifts.X, lifts.Y);
            if (MaxLift > MostLift)
                throw new InvalidOperationException("Foot clearance exceeded 80mm");
            for (var side = 0; side < legs.Length; side++)
                if (needed[side] > 0f)
                    Lift(legs[side], needed[side]);
            soles = Measure();
        }

        return soles;
    }

    private string SideOf(BoneWeight weight)
    {
        float left = ShareOf("_l"), right = ShareOf("_r");
        return MathF.Max(left, right) < 0.5f ? throw new InvalidOperationException("Ambiguous boot weights") : left > right ? "l" : "r";

        float ShareOf(string ending) => (boots.Bones[weight.First].Name.EndsWith(ending, StringComparison.Ordinal) ? weight.OfFirst : 0f)
            + (boots.Bones[weight.Second].Name.EndsWith(ending, StringComparison.Ordinal) ? 1f - weight.OfFirst : 0f);
    }

    private void Lift(Leg leg, float height)
    {
        Vector3 hip = leg.Hip.Position, knee = leg.Knee.Position, foot = leg.Foot.Position, target = foot + Vectors.Up * height;
        var footTurn = leg.Foot.Rotation;
        float upper = Vector3.Distance(hip, knee), lower = Vector3.Distance(knee, foot), span = Vector3.Distance(hip, target);
        if (span <= MathF.Abs(upper - lower) + ReachTolerance || span >= upper + lower - ReachTolerance)
            throw new InvalidOperationException("Foot clearance target outside fixed leg reach");
        var axis = (target - hip) / span;
        var bend = knee - hip - axis * Vector3.Dot(knee - hip, axis);
        if (bend.LengthSquared() < 1e-10f)
            throw new InvalidOperationException("Undefined knee bend plane");

        var along = (span * span + upper * upper - lower * lower) / (2f * span);
        var thigh = axis * along + Vector3.Normalize(bend) * MathF.Sqrt(MathF.Max(upper * upper - along * along, 0f));
        leg.Hip.Rotation = StableTurn(knee - hip, thigh) * leg.Hip.Rotation;
        knee = leg.Knee.Position;
        leg.Knee.Rotation = StableTurn(leg.Foot.Position - knee, target - knee) * leg.Knee.Rotation;
        leg.Foot.Rotation = footTurn;

        foot = leg.Foot.Position;
        MaxLegLengthError = MathF.Max(MaxLegLengthError,
            MathF.Max(MathF.Abs(Vector3.Distance(hip, knee) - upper), MathF.Abs(Vector3.Distance(knee, foot) - lower)));
        if (Vector3.Distance(foot, target) > TargetTolerance)
            throw new InvalidOperationException($"Foot IK target mismatch distance={Vector3.Distance(foot, target)} "
                + $"hipScale={leg.Hip.Scale} kneeScale={leg.Knee.Scale} "
                + $"upper={upper} lower={lower} hip={hip} knee={knee} target={target} actual={foot}");
    }

    /// <summary>Stays exact for the tiny angles of a lift by a fraction of a millimetre.</summary>
    private static Quaternion StableTurn(Vector3 from, Vector3 to)
    {
        (from, to) = (from.Normalized(), to.Normalized());
        var axis = Vector3.Cross(from, to);
        float sin = axis.Length(), cos = Vector3.Dot(from, to);
        return sin >= 1e-8f ? Quaternion.CreateFromAxisAngle(axis / sin, MathF.Atan2(sin, cos))
            : cos >= 0f ? Quaternion.Identity : Rotations.FromTo(from, to);
    }
}
