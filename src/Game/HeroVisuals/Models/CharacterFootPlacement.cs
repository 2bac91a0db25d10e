namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>
/// Keeps the feet of an authored model in their place while the hero strikes, walks and stops, by moving the whole model a little.
/// Where the hero itself stands is for the fight to say. Feet and hands that reach for something have a chapter of their own.
/// </summary>
public sealed partial class CharacterFootPlacement : Component
{
    private const float WalksAbove = 0.16f;
    private const float SharpTurn = -0.34f; // of the old direction along the new one
    private const float SameHeight = 0.018f; // metres between the feet at which both may carry the hero
    private const float Negligible = 2.5e-7f; // square metres
    private const float LongestStand = 0.5f; // seconds on one foot
    private const float ShortestStand = 0.24f;
    private const int ProbeFrames = 3;
    private const float ReleaseSeconds = 0.14f;

    private CharacterVisual visual = null!;
    private Animator animator = null!;
    private HeroSkeleton skeleton = null!;
    private SceneObject leftFoot = null!, rightFoot = null!;
    private Vector3 lastLeft, lastRight, lastRoot;

    private float movement;
    private bool attackPlanted, wasAttackPlanted, actionActive, wasLocomoting;
    private Vector3 lastDirection = Vectors.Forward;
    private float targetWeight;

    private SceneObject? supportFoot;
    private Vector3 supportAnchor;
    private float standing; // seconds since the foot was last put down
    private float settleRemaining;

    private int probeFrames; // left of a start, a stop or a turn, in which the foot must not slip at all
    private SceneObject probeFoot = null!;
    private Vector3 probeOffset; // let go of slowly
    private float releaseRemaining;

    // For tests and testers.
    public int Applications { get; private set; }
    public int LocomotionLockApplications { get; private set; }
    public int LocomotionSettles { get; private set; }
    public int DirectionChangeReleases { get; private set; }
    public int LocomotionTransitionProbes { get; private set; }
    public int LocomotionTransitionCorrections { get; private set; }
    public int ReviveIkApplications { get; private set; }
    public int ReviveIkReleases { get; private set; }
    public int ReviveIkRoleMask { get; private set; }
    public int ReviveApproachFootLocks { get; private set; }
    public float MaximumCorrection { get; private set; }
    public float MaximumLocomotionCorrection { get; private set; }
    public float MaximumLocomotionTransitionFootDisplacement { get; private set; }
    public float MaximumLocomotionTransitionCorrection { get; private set; }
    public float MaximumReviveIkReach { get; private set; }
    public float MaximumReviveIkTargetError { get; private set; }

    public void Initialize(CharacterVisual owner, CharacterModelProfile profile, HeroSkeleton skeleton)
    {
        (visual, animator, this.skeleton) = (owner, Get<Animator>()!, skeleton);
        leftFoot = probeFoot = profile.LeftFootSocket ?? skeleton.LeftLeg.End;
        rightFoot = profile.RightFootSocket ?? skeleton.RightLeg.End;
        Remember();
    }

    /// <param name="amount">0 stands, 1 runs.</param>
    /// <param name="attackPlanted">The feet stand firm for a blow.</param>
    public void SetPresentationState(float amount, Vector3 localDirection, bool attackPlanted, bool actionActive, bool downed)
    {
        this.attackPlanted = attackPlanted && !downed;
        this.actionActive = actionActive && !downed;
        movement = downed ? 0f : amount;
        if (movement > WalksAbove && localDirection.Flat().LengthSquared() > 0.01f)
        {
            var direction = visual.Owner.TransformDirection(localDirection.Flat().Normalized());
            if (wasLocomoting && Vector3.Dot(direction, lastDirection) < SharpTurn)
            {
                (supportFoot, standing, settleRemaining) = (null, 0f, 0f);
                DirectionChangeReleases++;
            }

            lastDirection = direction;
        }

        targetWeight = downed ? 0f
            : attackPlanted ? (visual.RoleId == HeroRoleId.Ridu ? 0.98f : 0.92f)
            : actionActive ? 0.28f
            : amount < 0.08f ? 0.62f : 0.16f;
    }

    /// <summary>Holds the foot that carries the hero while a clip of another movement sets in.</summary>
    public void ProbeLocomotionTransition()
    {
        LocomotionTransitionProbes++;
        probeFrames = ProbeFrames;
        probeFoot = PlantCandidate();
        (releaseRemaining, probeOffset) = (0f, Vector3.Zero);
    }

    public void CancelLocomotionTransition()
    {
        if (probeFrames == 0)
            return;
        probeFrames = 0;
        releaseRemaining = ReleaseSeconds;
    }

    protected override void LateStep(float dt)
    {
        if (!animator.HasPlayed)
            return; // without a fresh pose, the corrections would add up
        ReachGround(dt); // CharacterFootPlacement.Reach.cs
        ReachForAlly(dt);

        if (attackPlanted)
        {
            if (!wasAttackPlanted)
                Anchor(LowerFoot());
            Applications++;
            MaximumCorrection = MathF.Max(MaximumCorrection, HoldSupport(targetWeight, longest: 0.085f));
        }
        else
            HoldWalkingFoot(dt);
        wasAttackPlanted = attackPlanted;
        HoldThroughTransition(dt);
        Remember();
    }

    private void HoldWalkingFoot(float dt)
    {
        if (actionActive)
        {
            (supportFoot, standing, settleRemaining, wasLocomoting) = (null, 0f, 0f, false);
            return;
        }

        if (movement > WalksAbove)
        {
            standing += dt;
            var candidate = PlantCandidate();
            if (!wasLocomoting || supportFoot == null || standing >= (candidate == supportFoot ? LongestStand : ShortestStand))
                Anchor(supportFoot != null && standing >= LongestStand ? OtherThan(supportFoot) : candidate);
            var weight = visual.RoleId switch { HeroRoleId.Ridu => 0.36f, HeroRoleId.Zidu => 0.54f, _ => 0.44f };
            if (reviveApproachActive)
                weight = Maths.Lerp(weight, visual.RoleId == HeroRoleId.Zidu ? 0.82f : 0.7f, reviveApproachPhase);
            ApplyHorizontalLock(weight, reviveApproachActive ? 0.045f : 0.062f);
            wasLocomoting = true;
            return;
        }

        if (wasLocomoting)
        {
            Anchor(LowerFoot());
            LocomotionSettles++;
            settleRemaining = visual.RoleId == HeroRoleId.Zidu ? 0.26f : 0.2f;
        }

        wasLocomoting = false;
        if (settleRemaining > 0f)
        {
            settleRemaining -= dt;
            ApplyHorizontalLock(Maths.Clamp01(settleRemaining / 0.08f) * 0.72f, longest: 0.055f);
        }
        else
            supportFoot = null;
    }

    private void ApplyHorizontalLock(float weight, float longest)
    {
        if (supportFoot == null || weight <= 0f)
            return;
        LocomotionLockApplications++;
        MaximumLocomotionCorrection = MathF.Max(MaximumLocomotionCorrection, HoldSupport(weight, longest));
    }

    /// <summary>Takes back what the foot has slipped since it was put down, and answers how far that is.</summary>
    private float HoldSupport(float weight, float longest)
    {
        var slip = supportFoot == null ? Vector3.Zero : Vectors.ClampLength((supportAnchor - supportFoot.Position).Flat(), longest);
        Shift(slip * weight);
        return slip.Length();
    }

    private void HoldThroughTransition(float dt)
    {
        if (probeFrames > 0)
        {
            var last = probeFoot == leftFoot ? lastLeft : lastRight;
            probeOffset = Vectors.ClampLength((last + visual.Position - lastRoot - probeFoot.Position).Flat(), 0.38f);
            Shift(probeOffset);
            LocomotionTransitionCorrections += probeOffset.LengthSquared() > Negligible ? 1 : 0;
            MaximumLocomotionTransitionCorrection = MathF.Max(MaximumLocomotionTransitionCorrection, probeOffset.Length());
            MaximumLocomotionTransitionFootDisplacement = MathF.Max(MaximumLocomotionTransitionFootDisplacement,
                Vectors.FlatDistance(probeFoot.Position, last));
            if (--probeFrames == 0)
                releaseRemaining = ReleaseSeconds;
        }
        else if (releaseRemaining > 0f)
        {
            releaseRemaining = MathF.Max(releaseRemaining - dt, 0f);
            Shift(probeOffset * Maths.SmoothStep(releaseRemaining / ReleaseSeconds));
        }
    }

    private void Shift(Vector3 offset)
    {
        if (offset.LengthSquared() > Negligible)
            visual.ApplyFootPlacementOffset(offset);
    }

    private void Anchor(SceneObject foot) => (supportFoot, supportAnchor, standing) = (foot, foot.Position, 0f);

    private SceneObject OtherThan(SceneObject foot) => foot == leftFoot ? rightFoot : leftFoot;

    private SceneObject LowerFoot() => leftFoot.Position.Y <= rightFoot.Position.Y ? leftFoot : rightFoot;

    /// <summary>The foot that carries the hero: the lower one, or of two on the ground the one that moves less.</summary>
    private SceneObject PlantCandidate()
    {
        Vector3 left = leftFoot.Position, right = rightFoot.Position;
        if (MathF.Abs(left.Y - right.Y) > SameHeight)
            return LowerFoot();
        return (left - lastLeft).LengthSquared() <= (right - lastRight).LengthSquared() ? leftFoot : rightFoot;
    }

    private void Remember() => (lastLeft, lastRight, lastRoot) = (leftFoot.Position, rightFoot.Position, visual.Position);
}
