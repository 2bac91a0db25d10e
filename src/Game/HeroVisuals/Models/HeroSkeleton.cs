namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>The joints of an authored hero that the game itself moves, on top of what the model's clips do.</summary>
public sealed record HeroSkeleton(
    SceneObject Chest, SceneObject Head, JointChain LeftArm, JointChain RightArm, JointChain LeftLeg, JointChain RightLeg)
{
    /// <summary>What the model calls them. Limbs are named from the trunk to the hand or foot.</summary>
    public sealed record Names(string Chest, string Head, string[] LeftArm, string[] RightArm, string[] LeftLeg, string[] RightLeg);

    /// <summary>The level direction from the right shoulder to the left.</summary>
    public Vector3 ToTheLeft => (LeftArm.Upper.Position - RightArm.Upper.Position).Flat().Normalized();

    /// <summary>Null unless all joints are there.</summary>
    public static HeroSkeleton? Find(SceneObject model, Names? names)
    {
        if (names == null || model.Find(names.Chest) is not { } chest || model.Find(names.Head) is not { } head)
            return null;
        return Chain(names.LeftArm) is { } leftArm && Chain(names.RightArm) is { } rightArm && Chain(names.LeftLeg) is { } leftLeg
            && Chain(names.RightLeg) is { } rightLeg
            ? new(chest, head, leftArm, rightArm, leftLeg, rightLeg)
            : null;

        JointChain? Chain(string[]? joints)
            => joints is { Length: 3 } && model.Find(joints[0]) is { } upper && model.Find(joints[1]) is { } lower && model.Find(joints[2]) is { } end
                ? new(upper, lower, end)
                : null;
    }
}

/// <summary>An arm or a leg: shoulder, elbow and hand, or hip, knee and foot.</summary>
public sealed record JointChain(SceneObject Upper, SceneObject Lower, SceneObject End)
{
    /// <summary>Degrees between the two bones; 0 for a stretched limb.</summary>
    public float Bend => AngleBetween(Lower.Position - Upper.Position, End.Position - Lower.Position);

    /// <summary>Bends the limb, the way it is bent already, until its end is at a place or as near as it reaches.</summary>
    public void Reach(Vector3 goal)
    {
        Vector3 root = Upper.Position, joint = Lower.Position, end = End.Position;
        float upper = Vector3.Distance(root, joint), lower = Vector3.Distance(joint, end);
        var (way, folded, stretched) = (goal - root, MathF.Abs(upper - lower) + 0.001f, upper + lower - 0.001f);
        if (folded >= stretched)
            return; // the model is still so small that nobody sees its limbs
        var distance = Math.Clamp(way.Length(), folded, stretched);
        var cosine = (upper * upper + lower * lower - distance * distance) / (2f * upper * lower);
        var wanted = MathF.Acos(Math.Clamp(cosine, -1f, 1f)) * Maths.RadiansToDegrees;
        var hinge = Vector3.Cross(root - joint, end - joint);
        if (hinge.LengthSquared() < 1e-10f)
            hinge = Upper.Right; // a stretched limb bends like a knee
        Lower.Rotation = Rotations.AngleAxis(wanted - AngleBetween(root - joint, end - joint), hinge.Normalized()) * Lower.Rotation;
        Turn(Upper, End.Position - root, way);
    }

    /// <summary>Turns a joint so that what points one way points another.</summary>
    /// <param name="weight">How much of the turn is taken, 0 to 1.</param>
    public static void Turn(SceneObject joint, Vector3 from, Vector3 to, float weight = 1f)
        => joint.Rotation = Rotations.Slerp(joint.Rotation, Rotations.FromTo(from, to) * joint.Rotation, weight);

    private static float AngleBetween(Vector3 a, Vector3 b)
        => MathF.Atan2(Vector3.Cross(a, b).Length(), Vector3.Dot(a, b)) * Maths.RadiansToDegrees;
}
