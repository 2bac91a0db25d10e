namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Holds Nox's free arm ready while he stands, and raises it while he casts, whatever his clips do with it.</summary>
[RunOrder(-200)] // before his feet are placed
public sealed class NoxCastingArm : Component
{
    private CharacterVisual? nox;
    private Animator animator = null!;
    private HeroSkeleton skeleton = null!;
    private (Quaternion Upper, Quaternion Elbow)? animated; // while the pose lies over it
    private float weight;

    private bool StandsOrCasts => animator.StateOf() == "Idle" || animator.StateOf() == CharacterAnimationContract.SkillState(HeroRoleId.Nox);

    public void Initialize(CharacterVisual nox, Animator animator, HeroSkeleton skeleton)
    {
        RestorePose();
        (this.nox, this.animator, this.skeleton, weight) = (nox, animator, skeleton, 0f);
    }

    /// <summary>Gives the arm back to the clip. Without this the pose would add up while a hit stop holds the clip.</summary>
    public void RestorePose()
    {
        if (animated is { } before)
            (skeleton.LeftArm.Upper.LocalRotation, skeleton.LeftArm.Lower.LocalRotation) = before;
        animated = null;
    }

    /// <summary>How far the arm is raised: up with the windup, down with the recovery.</summary>
    /// <param name="age">Seconds since the skill began.</param>
    public static float Reach(float age)
    {
        float windup = RoleSkillTiming.Windup(HeroRoleId.Nox), recovery = RoleSkillTiming.Recovery(HeroRoleId.Nox);
        if (!(age > 0f) || age >= windup + recovery)
            return 0f;
        return age <= windup ? Maths.SmoothStep(age / windup) : 1f - Maths.SmoothStep((age - windup) / recovery);
    }

    protected override void TurnedOff()
    {
        RestorePose();
        weight = 0f;
    }

    protected override void Step(float dt) => RestorePose();

    protected override void LateStep(float dt)
    {
        if (!nox.Exists() || !nox.IsOn || !animator.Enabled || !nox.NoxCastingArmAllowed
            || (nox.NoxCastingArmAge < 0f && !StandsOrCasts))
        {
            weight = 0f;
            return;
        }

        weight = Maths.MoveTowards(weight, nox.NoxCastingArmStance ? 1f : 0f, 10f * dt);
        if (weight > 0f)
            ApplyPose(Reach(nox.NoxCastingArmAge));
    }

    private void ApplyPose(float reach)
    {
        var arm = skeleton.LeftArm;
        animated = (arm.Upper.LocalRotation, arm.Lower.LocalRotation);
        Vector3 up = Vectors.Up, forward = nox!.Forward, side = skeleton.ToTheLeft;
        JointChain.Turn(arm.Upper, arm.Lower.Position - arm.Upper.Position,
            Between(side * 0.28f - up, forward + side * 0.15f - up * 0.18f, reach), weight);
        JointChain.Turn(arm.Lower, arm.End.Position - arm.Lower.Position,
            Between(forward * 0.38f + side * 0.12f - up, forward + up * 0.2f + side * 0.08f, reach), weight);
    }

    /// <summary>A direction on the shortest way from one to another.</summary>
    private static Vector3 Between(Vector3 from, Vector3 to, float t)
        => Vector3.Transform(from, Rotations.Slerp(Quaternion.Identity, Rotations.FromTo(from, to), t));
}
