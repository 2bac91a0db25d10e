namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Stands Zidu's shield beside him, so that both can be seen. It flies to his hand for as long as he shows what he can do with it.</summary>
[RunOrder(210)] // after his hand has found its place
public sealed class ShowcaseShield : Component
{
    public const string PlateName = "Aegis Tower Shield";

    public static readonly Vector3 Size = new(0.28f, 0.45f, 0.06f);

    private const float CallSeconds = 0.1f, ReturnSeconds = 0.3f;
    private const float HoldSeconds = 1.2f; // after his last move

    private static readonly Vector3 Stand = new(0.62f, 0.82f, 0.08f);
    private static readonly Quaternion Lean = Rotations.Euler(0f, -10f, 8f);

    private CharacterVisual zidu = null!;
    private SceneObject hand = null!;
    private Vector3 gripPlace;
    private Quaternion gripTurn;
    private float holdRemaining;
    private float held; // 0 stands, 1 is in his hand

    /// <summary>Takes the shield out of the hand that holds it.</summary>
    public void SetDown(CharacterVisual owner, SceneObject model)
    {
        (zidu, hand, gripPlace, gripTurn) = (owner, Owner.Parent!, Owner.LocalPosition, Owner.LocalRotation);
        Owner.SetParent(model);
        Owner.SetLocal(Stand, Lean, Size);
    }

    protected override void LateStep(float dt)
    {
        holdRemaining = zidu.IsActing ? HoldSeconds : holdRemaining - dt;
        held = holdRemaining > 0f ? MathF.Min(held + dt / CallSeconds, 1f) : MathF.Max(held - dt / ReturnSeconds, 0f);
        var (model, way) = (Owner.Parent!, Maths.SmoothStep(held));
        var aroundHim = Vectors.Forward * (0.3f * MathF.Sin(MathF.PI * way));
        Owner.SetLocal(Vector3.Lerp(Stand, model.InverseTransformPoint(hand.TransformPoint(gripPlace)), way) + aroundHim,
            Rotations.Slerp(Lean, Quaternion.Inverse(model.Rotation) * hand.Rotation * gripTurn, way), Size);
    }
}
