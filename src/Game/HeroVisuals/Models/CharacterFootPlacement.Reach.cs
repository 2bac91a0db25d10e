namespace Pellwicks.Tovrin.HeroVisuals;

// Feet that find the ground, and hands that reach for a fallen ally.
public sealed partial class CharacterFootPlacement
{
    private const float ProbeHeight = 0.38f; // above the foot
    private const float ProbeLength = 0.92f;
    private const float SoleThickness = 0.025f;
    private const float FarthestStep = 0.12f; // up or down
    private const float TurnShare = 0.72f; // of the weight that moves a foot or a hand
    private const float ReachesAbove = 0.02f; // of the hands' weight
    private const float FootLocksAt = 0.62f; // of the way to the ally

    private readonly RayHit[] hits = new RayHit[8];

    private float footWeight;
    private float handWeight;
    private bool reviveChannelActive, reviveApproachActive;
    private Vector3 reviveContactTarget;
    private float reviveApproachPhase;

    public void SetReviveChannel(bool active, Vector3 contactTarget) => (reviveChannelActive, reviveContactTarget) = (active, contactTarget);

    /// <param name="phase">0 to 1 on the way to the fallen ally.</param>
    public void SetReviveApproach(bool active, float phase)
    {
        if (active && phase >= FootLocksAt && !(reviveApproachActive && reviveApproachPhase >= FootLocksAt))
        {
            Anchor(LowerFoot());
            ReviveApproachFootLocks++;
        }

        (reviveApproachActive, reviveApproachPhase) = (active, phase);
    }

    private void ReachGround(float dt)
    {
        footWeight = Maths.MoveTowards(footWeight, targetWeight, 9f * dt);
        if (footWeight <= 0.001f)
            return;
        PlaceFoot(skeleton.LeftLeg, leftFoot);
        PlaceFoot(skeleton.RightLeg, rightFoot);
    }

    private void PlaceFoot(JointChain leg, SceneObject foot)
    {
        var place = foot.Position;
        var (height, slope) = GroundBelow(place);
        var step = Math.Clamp(height + SoleThickness - place.Y, -FarthestStep, FarthestStep);
        Applications++;
        MaximumCorrection = MathF.Max(MaximumCorrection, MathF.Abs(step));
        var turn = Rotations.Slerp(Quaternion.Identity, Rotations.FromTo(Vectors.Up, slope), footWeight * TurnShare) * leg.End.Rotation;
        leg.Reach(leg.End.Position + Vectors.Up * (step * footWeight));
        leg.End.Rotation = turn;
    }

    private (float Height, Vector3 Slope) GroundBelow(Vector3 foot)
    {
        var count = Scene.Physics.Raycast(foot + Vectors.Up * ProbeHeight, -Vectors.Up, ProbeLength, hits);
        var (height, slope) = (float.NegativeInfinity, Vectors.Up);
        foreach (ref readonly var hit in hits.AsSpan(0, count))
            if (hit.Point.Y > height && !hit.Collider.Owner.IsWithin(visual.Owner))
                (height, slope) = (hit.Point.Y, hit.Normal);
        return float.IsNegativeInfinity(height) ? (visual.GroundVfxPosition.Y, Vectors.Up) : (height, slope);
    }

    private void ReachForAlly(float dt)
    {
        var wasReaching = handWeight > ReachesAbove;
        handWeight = Maths.MoveTowards(handWeight, reviveChannelActive ? 1f : 0f, (reviveChannelActive ? 8f : 11f) * dt);
        if (handWeight > ReachesAbove)
            (ReviveIkApplications, ReviveIkRoleMask) = (ReviveIkApplications + 1, ReviveIkRoleMask | 1 << (int)visual.RoleId);
        else if (wasReaching)
            ReviveIkReleases++;
        if (handWeight <= 0.001f)
            return;
        var (left, right) = visual.RoleId switch { HeroRoleId.Ridu => (0.82f, 0.82f), HeroRoleId.Zidu => (0.38f, 0.96f), _ => (0.18f, 0.88f) };
        PlaceHand(skeleton.LeftArm, side: -1f, handWeight * left);
        PlaceHand(skeleton.RightArm, side: 1f, handWeight * right);
    }

    private void PlaceHand(JointChain arm, float side, float weight)
    {
        var spread = visual.RoleId == HeroRoleId.Ridu ? 0.11f : 0.075f;
        var longest = visual.RoleId == HeroRoleId.Zidu ? 0.82f : 0.76f;
        var across = Vector3.Cross(Vectors.Up, reviveContactTarget - Position).Normalized();
        var shoulder = arm.Upper.Position;
        var target = reviveContactTarget + across * (side * spread);
        var goal = shoulder + Vectors.ClampLength(target - shoulder, longest);
        MaximumReviveIkReach = MathF.Max(MaximumReviveIkReach, Vector3.Distance(shoulder, goal));
        MaximumReviveIkTargetError = MathF.Max(MaximumReviveIkTargetError, Vector3.Distance(goal, target));
        var way = reviveContactTarget - arm.End.Position;
        var palm = Rotations.Look(way.LengthSquared() < 0.001f ? Forward : way) * Rotations.Euler(90f, 0f, 0f) * Rotations.Euler(0f, 0f, side * 12f);
        var turn = Rotations.Slerp(arm.End.Rotation, palm, weight * TurnShare);
        arm.Reach(Vector3.Lerp(arm.End.Position, goal, weight));
        arm.End.Rotation = turn;
    }
}
