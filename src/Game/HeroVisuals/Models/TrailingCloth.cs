namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Lets scarves and hems follow a little late, when the hero turns as well as within its clips.</summary>
[RunOrder(210)] // after the body has found its place
public sealed class TrailingCloth : Component
{
    private const float FollowRate = 30f; // each joint also waits for the one before it
    private const float MostLagDegrees = 38f;

    private Animator animator = null!;
    private SceneObject[] joints = [];
    private Quaternion[] shown = [];
    private long lastFrame = long.MinValue;

    /// <param name="joints">Parents first. The clips must move them all.</param>
    public void Initialize(Animator animator, SceneObject[] joints)
        => (this.animator, this.joints, shown) = (animator, joints, new Quaternion[joints.Length]);

    protected override void LateStep(float dt)
    {
        var share = lastFrame == Clock.Frame - 1 ? Maths.ShareOfWay(FollowRate, dt) : 1f; // a hero who was hidden has nothing to catch up with
        lastFrame = Clock.Frame;
        if (!animator.HasPlayed)
            return;
        for (var i = 0; i < joints.Length; i++)
        {
            var wanted = joints[i].Rotation;
            joints[i].Rotation = shown[i] = Rotations.RotateTowards(wanted,
                Quaternion.Lerp(shown[i] == default ? wanted : shown[i], wanted, share), MostLagDegrees);
        }
    }
}
