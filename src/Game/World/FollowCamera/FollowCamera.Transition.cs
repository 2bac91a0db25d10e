namespace Pellwicks.Tovrin.World;

// The swing around the hero while the party moves to the next room.
public sealed partial class FollowCamera
{
    private const float TransitionBlendSeconds = 0.4f; // from wherever the fight has left the camera

    private float roomTransitionDuration;
    private double roomTransitionEndTime;
    private Vector3 transitionStartPosition;
    private Quaternion transitionStartRotation = Quaternion.Identity;
    private float transitionStartFieldOfView;

    private bool IsInRoomTransition => roomTransitionEndTime > Clock.UnscaledTime;

    public void PlayRoomTransition(float duration)
    {
        roomTransitionDuration = duration;
        roomTransitionEndTime = Clock.UnscaledTime + duration;
        (transitionStartPosition, transitionStartRotation) = (Position, Rotation);
        transitionStartFieldOfView = attachedCamera.Exists() ? attachedCamera.FieldOfView : RestingFieldOfView;
    }

    private void StepRoomTransition(Vector3 hero)
    {
        var elapsed = roomTransitionDuration - (float)(roomTransitionEndTime - Clock.UnscaledTime);
        var swing = MathF.Sin(MathF.PI * elapsed / MathF.Max(roomTransitionDuration, 0.01f));
        var position = hero + (CombatOffset + Vectors.Up * (1.4f * swing)).Turned(38f * swing);
        var rotation = Rotations.Look(hero + Vectors.Up * 0.9f - position);

        var leaving = Maths.SmoothStep(elapsed / TransitionBlendSeconds);
        Owner.SetPlacement(
            Vectors.Lerp(transitionStartPosition, position, leaving), Rotations.Slerp(transitionStartRotation, rotation, leaving));
        CaptureBasePose(hero);
        SetFieldOfView(Maths.Lerp(transitionStartFieldOfView, Maths.Lerp(RestingFieldOfView, 43f, swing), leaving));
    }
}
