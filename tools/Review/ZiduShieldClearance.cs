namespace Pellwicks.Tovrin.Review;

/// <summary>Turns the left forearm, or failing that the wrist, just far enough that the shield keeps off the head.</summary>
[RunOrder(200)] // after the feet and the pelvis were corrected
public sealed class ZiduShieldClearance : Component
{
    public const float RequiredClearance = 0.045f;

    private const float HeadRadius = 0.16f;
    private const float MostForearmDegrees = 90f;
    private const float TooShort = 0.0001f; // the square of a length that has no direction
    private const int ForearmTries = 16, Halvings = 10;

    private static readonly Vector3 HeadMiddle = new(0f, 0.09f, 0f);

    private HeroSkeleton? skeleton;
    private SceneObject? plate;
    private Bounds[] envelope = [];
    private (SceneObject Joint, Quaternion Authored)? adjusted;

    /// <summary>Of the wrist.</summary>
    public int Corrections { get; private set; }

    public int ForearmCorrections { get; private set; }

    /// <summary>Degrees.</summary>
    public float MaximumWristAdjustment { get; private set; }

    /// <inheritdoc cref="MaximumWristAdjustment"/>
    public float MaximumForearmAdjustment { get; private set; }

    public Vector3 HeadPoint => skeleton!.Head.TransformPoint(HeadMiddle);

    private bool IsClear => Clearance(HeadPoint) >= RequiredClearance;

    /// <summary>The boxes that stand for a shield, in its own space: those that its author gave it, or else that of its mesh.</summary>
    public static Bounds[] ReadEnvelope(SceneObject plate)
    {
        Bounds[] boxes = [.. plate.Children.ToArray().Where(child => child.Name.StartsWith("Shield Clearance ", StringComparison.Ordinal))
            .Select(child => new Bounds(child.LocalPosition, child.LocalScale))];
        return boxes.Length == 0 && plate.Get<MeshRenderer>()?.Mesh is { } mesh ? [mesh.Bounds] : boxes;
    }

    public static float DistanceToEnvelope(SceneObject plate, ReadOnlySpan<Bounds> volumes, Vector3 worldPoint)
    {
        var (local, nearest) = (plate.InverseTransformPoint(worldPoint), float.MaxValue);
        foreach (var box in volumes)
            nearest = MathF.Min(nearest, Vector3.Distance(worldPoint, plate.TransformPoint(box.ClosestPoint(local))));
        return nearest;
    }

    /// <summary>Metres between the shield and a head around a point.</summary>
    public float Clearance(Vector3 center) => DistanceToEnvelope(plate!, envelope, center) - HeadRadius;

    protected override void FirstRun()
    {
        skeleton = Owner.GetInChildren<CharacterModelProfile>()?.Skeleton;
        plate = Owner.Find(ShowcaseShield.PlateName);
        envelope = plate == null ? [] : ReadEnvelope(plate);
    }

    protected override void Step(float dt) => Restore();

    protected override void LateStep(float dt)
    {
        if (skeleton is not { LeftArm: var arm } || !plate.Exists() || plate.Parent != arm.End || IsClear)
            return;
        if (TurnAway(arm.Lower, arm.End.Position - arm.Lower.Position, MostForearmDegrees, ForearmTries) is { } forearm)
            (ForearmCorrections, MaximumForearmAdjustment) = (ForearmCorrections + 1, MathF.Max(MaximumForearmAdjustment, forearm));
        else if (TurnAway(arm.End, plate.Forward, mostDegrees: 180f, tries: 1) is { } wrist)
            (Corrections, MaximumWristAdjustment) = (Corrections + 1, MathF.Max(MaximumWristAdjustment, wrist));
    }

    protected override void TurnedOff() => Restore();

    private void Restore()
    {
        if (adjusted is var (joint, authored) && joint.Exists())
            joint.LocalRotation = authored;
        adjusted = null;
    }

    /// <summary>
    /// Turns a joint the least that clears the head, on the way to pointing straight away from it.
    /// Answers the degrees, or null if nothing does.
    /// </summary>
    private float? TurnAway(SceneObject joint, Vector3 pointing, float mostDegrees, int tries)
    {
        var away = joint.Position - HeadPoint;
        if (pointing.LengthSquared() < TooShort || away.LengthSquared() < TooShort)
            return null;
        var (authored, from) = (joint.LocalRotation, joint.Rotation);
        var to = Rotations.RotateTowards(from, Rotations.FromTo(pointing, away) * from, mostDegrees);
        for (var i = 1; i <= tries; i++)
        {
            float close = (i - 1f) / tries, clear = (float)i / tries;
            if (!IsClearAt(clear))
                continue;
            for (var halving = 0; halving < Halvings; halving++)
            {
                var middle = (close + clear) * 0.5f;
                (close, clear) = IsClearAt(middle) ? (close, middle) : (middle, clear);
            }

            joint.Rotation = Rotations.Slerp(from, to, clear);
            adjusted = (joint, authored);
            return Rotations.Angle(from, joint.Rotation);
        }

        joint.LocalRotation = authored;
        return null;

        bool IsClearAt(float share)
        {
            joint.Rotation = Rotations.Slerp(from, to, share);
            return IsClear;
        }
    }
}
