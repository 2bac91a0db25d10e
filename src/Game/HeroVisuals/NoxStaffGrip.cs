/*
 * Holds the hand, staff, fingers and closed finger rotations given to it; Ready is false whatever
 * is assigned, and neither pose method changes anything.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Closes Nox's fingers around the staff.</summary>
[RunOrder(220)]
public sealed class NoxStaffGrip : Component
{
    public SceneObject? Hand { get; set; }
    public SceneObject? Staff { get; set; }
    public SceneObject[] Fingers { get; set; } = [];
    public Quaternion[] ClosedRotations { get; set; } = [];
    public bool Ready => false;

    public void RestorePose() { }
    public void ApplyPose() { }
}
