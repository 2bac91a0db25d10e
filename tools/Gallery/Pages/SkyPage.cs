/*
 * Shows the rift sky with fog, first from a camera that turns slowly, then from a fixed one above
 * the arena. SkyPage sets up the look and the camera in Created, and PlaySkyPage builds on that
 * and moves the same Eye.
 */
namespace Pellwicks.Tovrin.Gallery;

/// <summary>The rift above and below the temple.</summary>
public class SkyPage : Page
{
    protected Camera Eye { get; private set; } = null!;

    protected override void Created()
    {
        Daylight(hasFloor: false);
        Scene.Look.Sky = new(Shader.Rift);
        (Scene.Look.HasFog, Scene.Look.FogColor, Scene.Look.FogStart, Scene.Look.FogEnd) = (true, new(0.22f, 0.27f, 0.29f), 15, 38);
        Eye = Look(Vector3.Zero, new(-0.1f, 0.12f, 1f), 65f);
        Eye.Background = CameraBackground.Sky;
    }

    protected override void Step(float dt) => Eye.Owner.Rotate(0, dt * 3f, 0);
}

/// <summary>The same sky as it frames the arena in play, with far scenery that sinks into the mist.</summary>
public sealed class PlaySkyPage : SkyPage
{
    protected override void Created()
    {
        // Must come first, since it creates the Eye used below.
        base.Created();
        Daylight();
        Eye.FieldOfView = 55f;
        Eye.Position = new(0, 10, -11);
        Eye.Rotation = Rotations.Euler(38, 0, 0);
        for (var i = 0; i < 14; i++)
        {
            var angle = i * 0.45f + 0.4f;
            // Five distances from 13 to 27 repeat while the angle runs from 0.4 to 6.25 radians,
            // just short of a full turn, so no two pillars share a direction.
            var far = 13f + i % 5 * 3.5f;
            var pillar = Body(Primitive.Cube, new(MathF.Cos(angle) * far, -0.5f, MathF.Sin(angle) * far), new(0.33f, 0.31f, 0.28f), "Ruin");
            pillar.Owner.LocalScale = new(1.4f, 3f + i % 3, 1.4f);
            pillar.Rotation = Rotations.Euler(i * 7, i * 40, 6);
        }
    }

    /// <summary>
    /// Left empty to keep the camera from turning as it does in the base page.
    /// </summary>
    protected override void Step(float dt)
    {
    }
}
