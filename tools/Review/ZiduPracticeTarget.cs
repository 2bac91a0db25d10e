/*
 * Keeps a dummy's hit count and shows each accepted attack as a lean and a colour that fade
 * together. ZiduPracticeCombat calls Accept, which checks the attack, sets Reaction to 1 and works
 * out the lean axis. LateStep lowers Reaction and derives both effects from it, and TurnedOff
 * clears them.
 */
namespace Pellwicks.Tovrin.Review;

/// <summary>A dummy that takes each attack once, tips away from it and flushes warm.</summary>
public sealed class ZiduPracticeTarget : Component
{
    private const float FadePerSecond = 2.5f;
    private const float TipDegrees = 12f;

    private static readonly Color Calm = new(0.22f, 0.38f, 0.42f), Struck = new(1f, 0.65f, 0.12f);

    private ZiduPracticeCombat? lastSource;
    private int lastAttack;
    private long hitFrame = -1;
    private Quaternion rest = Quaternion.Identity;
    private Vector3 recoilAxis = Vectors.Right;

    public Collider? HitCollider { get; set; }

    /// <summary>The part that tips.</summary>
    public SceneObject? Visual { get; set; }

    /// <summary>The part that flushes.</summary>
    public Renderer? Surface { get; set; }

    public int HitCount { get; private set; }

    /// <summary>1 at a hit, falling to 0.</summary>
    public float Reaction { get; private set; }

    public bool Accept(ZiduPracticeCombat? source, int attack)
    {
        // Numbers are compared only within one source, as another source counts its own attacks.
        if (attack <= 0 || !source.Exists() || !IsOn || !ZiduReviewObstacleSweep.Included(HitCollider)
            || (source == lastSource && attack <= lastAttack))
            return false;
        (lastSource, lastAttack, Reaction, hitFrame) = (source, attack, 1f, Clock.Frame);
        HitCount++;
        // A local attack direction of (0, 0, 1) gives the axis (1, 0, 0), at right angles to the
        // blow, so the top leans along it.
        recoilAxis = Vector3.Cross(Vectors.Up, Owner.InverseTransformDirection(source.Movement.AttackDirection)).Normalized();
        return true;
    }

    protected override void FirstRun() => rest = Visual.Exists() ? Visual.LocalRotation : Quaternion.Identity;

    protected override void LateStep(float dt)
    {
        // The fall from 1 to 0 takes 0.4 s and starts in the frame after the hit.
        if (Clock.Frame != hitFrame)
            Reaction = MathF.Max(Reaction - FadePerSecond * dt, 0f);
        // Turning from rest, not from the last pose, keeps leans from adding up. At Reaction 0.5
        // it is 6 degrees.
        if (Visual.Exists())
            Visual.LocalRotation = rest * Rotations.AngleAxis(TipDegrees * Reaction, recoilAxis);
        if (Surface.Exists())
            Surface.Overrides.Color = Color.Lerp(Calm, Struck, Reaction);
    }

    protected override void TurnedOff()
    {
        Reaction = 0f;
        if (Visual.Exists())
            Visual.LocalRotation = rest;
        if (Surface.Exists())
            Surface.Overrides = default;
    }
}
