/*
 * Builds the defended core from simple shapes in Created and animates it from outside. Animate
 * pulses and turns the whole object, children included, while FaceCamera puts the shield sign back
 * beside the core. Within a frame FaceCamera should therefore come after Animate, and neither the
 * sign nor its position is available before Created has run.
 */
namespace Pellwicks.Tovrin.Run;

/// <summary>The core that the party defends: a glowing ball in a ring, with a shield beside it that always faces the camera.</summary>
internal sealed class WardCore : Component
{
    private const float RingRadius = 2.75f;

    private static readonly Color CoreColor = new(0.22f, 0.88f, 1f), RingColor = new(0.2f, 0.68f, 1f), BeaconColor = new(0.25f, 0.95f, 1f);

    private static readonly Vector2[] BeaconOutline =
        [new(-0.29f, 0.29f), new(0.29f, 0.29f), new(0.29f, -0.08f), new(0f, -0.38f), new(-0.29f, -0.08f)];

    private SceneObject beacon = null!;

    public void Animate(float dt, bool underAttack)
    {
        // The scale swings between 0.86 and 1.02, and two and a half times as fast under attack.
        Owner.LocalScale = new(0.94f + 0.08f * MathF.Sin((float)Clock.Time * (underAttack ? 10f : 4f)));
        Owner.Rotate(0f, 30f * dt, 0f);
    }

    public void FaceCamera(Camera camera)
    {
        // Set in world space, because the sign is a child of the turning owner and would otherwise
        // circle the core.
        beacon.Position = Position + camera.Owner.Right * 1.35f + Vectors.Up * 1.75f;
        ObjectiveShapes.Face(beacon, camera);
    }

    protected override void Created()
    {
        ObjectiveShapes.Shape(Primitive.Sphere, "Ward Core", Owner, new(0f, 0.8f, 0f), new(0.72f), CoreColor, Rotations.Euler(0f, 0f, 18f));
        for (var i = 0; i < 20; i++)
            ObjectiveShapes.RangePiece(Owner, i, 20, RingRadius, RingColor);
        ObjectiveShapes.RingGlow(Owner, RingRadius, RingColor).Paint(RingColor.WithAlpha(0.38f)); // heroes stand on it
        MarkerLines.CreateGlow(Owner, "Ward Core Light", width: 1f, CoreColor).DrawLightShaft(foot: 0.8f, CoreColor);

        beacon = Scene.Create("Aegis Ward Beacon", Owner);
        beacon.LocalPosition = new(1.35f, 1.75f, 0f);
        // The modulo joins the last point to the first and so closes the outline with its fifth
        // edge.
        for (var i = 0; i < BeaconOutline.Length; i++)
            ObjectiveShapes.Stroke("Ward Beacon Edge", beacon, BeaconOutline[i], BeaconOutline[(i + 1) % BeaconOutline.Length], depth: 0f,
                width: 0.072f, thickness: 0.055f, BeaconColor);
        ObjectiveShapes.Shape(Primitive.Cube, "Ward Beacon Heart", beacon, new(0f, -0.01f, -0.012f), new(0.12f, 0.26f, 0.065f),
            Color.White);
    }
}
