namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Closes Nox's fingers around the staff, whatever his clips do with them.</summary>
[RunOrder(220)] // after everything else that poses him
public sealed class NoxStaffGrip : Component
{
    private const int FingerBones = 15;

    /// <param name="Closed">The turn of each finger's bone around the staff, in degrees.</param>
    public sealed record Names(string Hand, string Staff, string[] Fingers, float[][] Closed);

    private readonly Quaternion[] original = new Quaternion[FingerBones];
    private bool applied;
    private SceneObject? hand;
    private SceneObject? staff;
    private SceneObject[] fingers = [];
    private Quaternion[] closed = [];

    public bool Ready => staff.Exists() && staff.Parent == hand && fingers.Length == FingerBones && closed.Length == FingerBones;

    /// <summary>A finger that is no part of the hand opens the grip for good.</summary>
    public void Read(SceneObject model, Names names)
    {
        (hand, staff) = (model.Find(names.Hand), model.Find(names.Staff));
        fingers = [.. names.Fingers.Select(finger => hand?.Find(finger)).OfType<SceneObject>()];
        closed = [.. names.Closed.Select(turn => Rotations.Euler(turn[0], turn[1], turn[2]))];
    }

    /// <summary>Gives the fingers back to the clip.</summary>
    public void RestorePose()
    {
        for (var i = 0; applied && i < fingers.Length; i++)
            fingers[i].LocalRotation = original[i];
        applied = false;
    }

    protected override void TurnedOff() => RestorePose();

    protected override void Step(float dt) => RestorePose();

    protected override void LateStep(float dt)
    {
        if (!Ready)
            return;
        for (var i = 0; i < fingers.Length; i++)
            (original[i], fingers[i].LocalRotation) = (fingers[i].LocalRotation, closed[i]);
        applied = true;
    }
}
