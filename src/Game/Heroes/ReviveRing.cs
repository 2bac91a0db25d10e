namespace Pellwicks.Tovrin.Heroes;

/// <summary>The two rings of blocks around a fallen hero: how long it can be saved, and how far a rescuer has come.</summary>
public sealed class ReviveRing : Component
{
    private const int RangeCount = 18;
    private const int ProgressCount = 12;
    private const float TurnDegreesPerSecond = 12f;

    private readonly SceneObject[] range = new SceneObject[RangeCount];
    private readonly SceneObject[] progress = new SceneObject[ProgressCount];

    /// <param name="blockName">What the names of the blocks begin with.</param>
    public static ReviveRing Create(Component fallen, string name, string blockName, Color rangeColor, Color progressColor)
    {
        var ring = fallen.Scene.Create<ReviveRing>(name, fallen.Owner);
        ring.Build(ring.range, $"{blockName} Range", 2.6f, new(0.34f, 0.035f, 0.08f), rangeColor);
        ring.Build(ring.progress, $"{blockName} Progress", 1.25f, new(0.28f, 0.055f, 0.12f), progressColor);
        ring.Show(1f, 0f);
        return ring;
    }

    /// <summary>Both from 0 to 1. Every block that has begun is shown.</summary>
    public void Show(float timeLeft, float revived)
    {
        Show(range, timeLeft);
        Show(progress, revived);
    }

    protected override void LateStep(float dt) => Owner.Rotate(0f, TurnDegreesPerSecond * dt, 0f);

    private void Build(SceneObject[] blocks, string name, float radius, Vector3 size, Color color)
    {
        for (var i = 0; i < blocks.Length; i++)
        {
            var angle = MathF.Tau * i / blocks.Length;
            var (sin, cos) = MathF.SinCos(angle);
            var block = blocks[i] = Scene.CreatePrimitive(Primitive.Cube, name, Owner);
            // Heroes stand a metre above the floor.
            block.SetLocal(new(cos * radius, -0.94f, sin * radius), Rotations.Euler(0f, -angle * Maths.RadiansToDegrees, 0f), size);
            RuntimeMaterials.ApplyTint(block.Get<MeshRenderer>(), color);
        }
    }

    private static void Show(SceneObject[] blocks, float fraction)
    {
        var shown = Maths.CeilToInt(fraction * blocks.Length);
        for (var i = 0; i < blocks.Length; i++)
            blocks[i].ActiveSelf = i < shown;
    }
}
