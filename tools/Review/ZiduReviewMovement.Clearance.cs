/*
 * Checks the scene's settings and keeps the posed body above a ground at height 0. CheckScene must
 * run first, as it creates feet and, for a roll, fills skins and pelvis, which KeepAboveGround
 * uses. Standing poses are corrected through the legs by ZiduPlanarFootClearance, rolling ones by
 * raising the pelvis.
 */
namespace Pellwicks.Tovrin.Review;

// What the review asks of its scene, and of every pose: nothing may sink into the ground.
public sealed partial class ZiduReviewMovement
{
    private const float MostRollLift = 0.04f;

    private readonly List<SkinnedMeshRenderer> skins = [];
    private readonly List<Vector3> points = [];
    private ZiduPlanarFootClearance feet = null!;
    private SceneObject pelvis = null!;

    public float FootLift { get; private set; }
    public float RollBodyLift { get; private set; }

    /// <summary>
    /// The attribute tells null analysis that the condition holds after the call, so Actor needs no
    /// further checks in CheckScene.
    /// </summary>
    private static void Require([DoesNotReturnIf(false)] bool holds, string otherwise)
    {
        if (!holds)
            throw new InvalidOperationException(otherwise);
    }

    private void CheckScene()
    {
        Require(Actor.Exists() && ReviewCamera.Exists(), "Review actor/camera missing");
        var isMeasured = ShieldWalkClearanceRadius is >= ZiduReviewObstacleSweep.WalkRadius and <= ZiduReviewObstacleSweep.RollRadius;
        // Zero switches the clearance off. Another radius must lie from WalkRadius to RollRadius,
        // both included, and NaN fails.
        Require(ShieldWalkClearanceRadius == 0f || (ShieldRollReview && isMeasured),
            "Shield locomotion clearance requires a valid measured radius and authored shield roll scene");
        Require(!ShieldRollReview || (ShieldReview && RollReview && Actor.ClipOf(RollState)?.Name == ShieldRollClip),
            "Shield roll requires its authored controller; rebuild Shield Roll Review");

        var boots = ZiduPlanarFootClearance.Single(Actor.Owner, "Boots").Get<SkinnedMeshRenderer>();
        Require(boots != null, "The boots are no skinned mesh");
        feet = new(Actor.Owner, boots);
        Actor.Set(MoveSpeedParameter, 0f);
        Require(Actor.ClipOf(DashState) != null && Actor.ClipOf(PlayableState) != null, "Rebuild Zidu Playable Review: dash state missing");
        if (RollReview)
        {
            Require(Actor.HasState(RollState), "Roll state missing");
            Actor.Owner.GetInChildren(skins, includeInactive: true);
            pelvis = ZiduPlanarFootClearance.Single(Actor.Owner, "pelvis");
        }

        Require(!AttackReview || (RollReview && Actor.HasState(AttackState)), "Attack review requires Roll review and attack state");
    }

    /// <summary>While he stands his legs give way. While he rolls, the whole body is lifted.</summary>
    private void KeepAboveGround()
    {
        FootLift = RollBodyLift = 0f;
        // RollTime is also 0 while the roll's state outlasts its timer, so the feet are corrected
        // both as the roll begins and as it blends out.
        if (!UsesRollEnvelope || RollTime < RollPrepare)
            feet.Correct(groundHeight: 0f);
        if (!UsesRollEnvelope)
        {
            FootLift = feet.MaxLift;
            return;
        }

        var lowest = float.PositiveInfinity;
        foreach (var skin in skins)
        {
            skin.Bake(points);
            foreach (var point in points)
                lowest = MathF.Min(lowest, point.Y);
        }

        // A lowest point at -0.012 gives a lift of 0.0125, which leaves the sole clearance.
        RollBodyLift = MathF.Max(ZiduPlanarFootClearance.SoleClearance - lowest, 0f);
        // With no points lowest stays infinite and the lift 0, so the limit alone would let that
        // pass.
        if (!float.IsFinite(lowest) || RollBodyLift > MostRollLift)
            throw new InvalidOperationException($"Roll blend body clearance exceeded 40mm: {RollBodyLift}");
        pelvis.Position += Vectors.Up * RollBodyLift;
    }
}
