namespace Pellwicks.Tovrin.World;

// The swing around the hero while the party moves to the next room.
public sealed partial class FollowCamera
{
    private float roomTransitionDuration;
    private double roomTransitionEndTime;

    private bool IsInRoomTransition => roomTransitionEndTime > Clock.UnscaledTime;

    public void PlayRoomTransition(float duration)
    {
        roomTransitionDuration = duration;
        roomTransitionEndTime = Clock.UnscaledTime + duration;
    }

    private void StepRoomTransition(Vector3 hero)
    {
        var remaining = (float)(roomTransitionEndTime - Clock.UnscaledTime);
        var swing = MathF.Sin(MathF.PI * (1f - remaining / MathF.Max(roomTransitionDuration, 0.01f)));
        Position = hero + (CombatOffset + Vectors.Up * (1.4f * swing)).Turned(38f * swing);
        Owner.LookAt(hero + Vectors.Up * 0.9f);
        CaptureBasePose(hero);
        SetFieldOfView(Maths.Lerp(RestingFieldOfView, 43f, swing));
    }
}
