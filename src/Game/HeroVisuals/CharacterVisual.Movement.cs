/*
 * Holds the movement side of a hero's visual: counters and extremes of stepping and turning that
 * only this class may set, constants for foot placement, and the calls that report speed and
 * footsteps. The shorter SetMovement hands over to the longer one, and neither it nor
 * OnAuthoredFootstep changes any value.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

public sealed partial class CharacterVisual
{
    public int DirectionalPoseApplications { get; private set; }
    public int PivotTransitions { get; private set; }
    public int LocomotionStarts { get; private set; }
    public int LocomotionStops { get; private set; }
    public int LocomotionPhaseSamples { get; private set; }
    public int LocomotionPhaseWraps { get; private set; }
    public int LocomotionPhaseRecoveries { get; private set; }
    public int PriorityInterruptions { get; private set; }
    /// <summary>
    /// Also part of AuthoredAnimationEventCount, so a change here shows in that sum.
    /// </summary>
    public int AuthoredFootstepEvents { get; private set; }
    public float MaximumDirectionalPose { get; private set; }
    public float MaximumPivotYaw { get; private set; }
    public float MaximumBoundaryPitch { get; private set; }
    public float MaximumLocomotionPhaseStep { get; private set; }
    public float MaximumLocomotionRecoveryPhaseError { get; private set; }
    public float MovementPresentationBlend { get; private set; }
    /// <summary>
    /// From here on the values are constants: foot placement reads as not ready, with no
    /// applications and no corrections.
    /// </summary>
    public bool FootPlacementReady => false;
    public int FootPlacementApplications => 0;
    public int LocomotionFootLockApplications => 0;
    public int LocomotionSettles => 0;
    public int DirectionChangeFootReleases => 0;
    public int LocomotionTransitionProbes => 0;
    public int LocomotionTransitionCorrections => 0;
    public float MaximumFootPlacementCorrection => 0f;
    public float MaximumLocomotionFootCorrection => 0f;
    public float MaximumLocomotionTransitionFootDisplacement => 0f;
    public float MaximumLocomotionTransitionCorrection => 0f;

    /// <param name="normalizedSpeed">0 stands, 1 runs.</param>
    public void SetMovement(float normalizedSpeed) => SetMovement(normalizedSpeed, Forward);

    /// <summary>
    /// The overload above comes here with Forward, so a caller that gives no direction is taken to
    /// move the way the hero faces.
    /// </summary>
    public void SetMovement(float normalizedSpeed, Vector3 worldDirection) { }
    public void OnAuthoredFootstep(bool right) { }
}
