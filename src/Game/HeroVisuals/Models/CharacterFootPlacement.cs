namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>
/// Lets the feet of an authored model find the ground and keep their place in a blow, and its hands reach for a fallen ally. Where the
/// hero itself stands is for the fight to say, and the feet of one that walks are set by <see cref="StridingLegs"/>.
/// </summary>
public sealed class CharacterFootPlacement : Component
{
    private const float Negligible = 2.5e-7f; // square metres
    private const float LongestHold = 0.085f; // metres that a blow may keep the body behind
    private const float ProbeHeight = 0.38f; // above the foot
    private const float ProbeLength = 0.92f;
    private const float SoleThickness = 0.025f;
    private const float FarthestStep = 0.12f; // up or down
    private const float TurnShare = 0.72f; // of the weight that moves a foot or a hand
    private const float ReachesAbove = 0.02f; // of the hands' weight

    private readonly RayHit[] hits = new RayHit[8];

    private CharacterVisual visual = null!;
    private Animator animator = null!;
    private HeroSkeleton skeleton = null!;
    private SceneObject leftFoot = null!, rightFoot = null!;

    private bool isPlanted;
    private SceneObject? plantedFoot;
    private Vector3 plantedAt;
    private float targetWeight, footWeight;

    private bool reviveChannelActive;
    private Vector3 reviveContactTarget;
    private float handWeight;

    // For tests and testers.
    public int Applications { get; private set; }
    public int ReviveIkApplications { get; private set; }
    public int ReviveIkReleases { get; private set; }
    public int ReviveIkRoleMask { get; private set; }
    public float MaximumCorrection { get; private set; }
    public float MaximumReviveIkReach { get; private set; }
    public float MaximumReviveIkTargetError { get; private set; }

    public void Initialize(CharacterVisual owner, CharacterModelProfile profile, HeroSkeleton skeleton)
    {
        (visual, animator, this.skeleton) = (owner, Get<Animator>()!, skeleton);
        leftFoot = profile.LeftFootSocket ?? skeleton.LeftLeg.End;
        rightFoot = profile.RightFootSocket ?? skeleton.RightLeg.End;
    }

    /// <param name="amount">0 stands, 1 runs.</param>
    /// <param name="attackPlanted">The feet stand firm for a blow.</param>
    public void SetPresentationState(float amount, bool attackPlanted, bool actionActive, bool downed)
    {
        isPlanted = attackPlanted && !downed;
        targetWeight = downed ? 0f
            : attackPlanted ? (visual.RoleId == HeroRoleId.Ridu ? 0.98f : 0.92f)
            : actionActive ? 0.28f
            : amount < 0.08f ? 0.62f : 0.16f;
    }

    public void SetReviveChannel(bool active, Vector3 contactTarget) => (reviveChannelActive, reviveContactTarget) = (active, contactTarget);

    protected override void LateStep(float dt)
    {
        if (!animator.HasPlayed)
            return; // without a fresh pose, the corrections would add up
        ReachGround(dt);
        ReachForAlly(dt);
        HoldPlantedFoot();
    }

    /// <summary>Takes back, by moving the whole model a little, what the foot that carries a blow has slipped.</summary>
    private void HoldPlantedFoot()
    {
        if (!isPlanted)
        {
            plantedFoot = null;
            return;
        }

        if (plantedFoot == null)
        {
            plantedFoot = leftFoot.Position.Y <= rightFoot.Position.Y ? leftFoot : rightFoot;
            plantedAt = plantedFoot.Position;
        }

        Applications++;
        var slip = Vectors.ClampLength((plantedAt - plantedFoot.Position).Flat(), LongestHold);
        MaximumCorrection = MathF.Max(MaximumCorrection, slip.Length());
        if (slip.LengthSquared() > Negligible)
            visual.ApplyFootPlacementOffset(slip * targetWeight);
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
            if (hit.Point.Y > height && visual.IsGround(hit.Collider))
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
