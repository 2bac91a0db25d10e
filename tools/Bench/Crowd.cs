/*
 * Builds its whole scene once in Created and then animates it in Step. Created adds the floor, the
 * bodies, the lights and the camera, and keeps each body's renderer in an array. Step derives each
 * body's place, turn and colour from the clock and its index alone, so nothing adds up from frame
 * to frame.
 */
namespace Pellwicks.Tovrin.Bench;

/// <summary>
/// The hardest picture that a fight can ask for: a thousand lit bodies that move, turn and change their colour in every frame,
/// four hundred of them round, over a floor that fills the picture, under a sun with shadows and four lamps.
/// </summary>
public sealed class Crowd : Component
{
    private const int Rows = 25, Columns = 40;

    private readonly MeshRenderer[] bodies = new MeshRenderer[Rows * Columns];

    protected override void Created()
    {
        var floor = Scene.CreatePrimitive(Primitive.Cylinder, "Temple Floor");
        floor.LocalPosition = new(0f, -0.1f, 0f);
        floor.LocalScale = new(90f, 0.1f, 90f);
        floor.Get<MeshRenderer>()!.Material.Values.Color = new(0.33f, 0.3f, 0.25f);

        for (var i = 0; i < bodies.Length; i++)
        {
            // Of every five bodies one is a sphere, one a capsule or a cylinder, and three are
            // cubes. Index 6 gives a capsule and 11 a cylinder, so a thousand bodies make 200,
            // 100, 100 and 600.
            var shape = (i % 5) switch
            {
                0 => Primitive.Sphere,
                1 => i % 2 == 0 ? Primitive.Capsule : Primitive.Cylinder,
                _ => Primitive.Cube,
            };
            var body = Scene.CreatePrimitive(shape, shape.ToString(), Owner);
            body.LocalScale = shape is Primitive.Capsule or Primitive.Cylinder ? new(0.4f, 0.35f, 0.4f) : new(0.5f);
            bodies[i] = body.Get<MeshRenderer>()!;
        }

        var sun = Scene.Create<Light>("Sun");
        sun.Kind = LightKind.Directional;
        sun.Rotation = Rotations.Euler(52f, -30f, 0f);
        sun.Shadows = ShadowKind.Soft;
        for (var i = 0; i < 4; i++)
        {
            var lamp = Scene.Create<Light>("Lamp");
            // The integer division i / 2 picks the row: the lamps stand at x -6 or 6 and z -2 or
            // 6.
            lamp.Position = new(i % 2 * 12f - 6f, 3f, i / 2 * 8f - 2f);
            lamp.Color = i % 2 == 0 ? new(1f, 0.6f, 0.3f) : new(0.4f, 0.7f, 1f);
            lamp.Intensity = 12f;
            lamp.Range = 14f;
        }

        var camera = Scene.Create<Camera>("Camera");
        camera.Position = new(0f, 15f, -13f);
        camera.Owner.LookAt(new(0f, 0f, 1f));
    }

    protected override void Step(float dt)
    {
        var time = (float)Clock.Time;
        for (var i = 0; i < bodies.Length; i++)
        {
            var body = bodies[i].Owner;
            var (x, z) = (i % Columns, i / Columns);
            var (sin, cos) = MathF.SinCos(time * 2f + i);
            // Body 85 has column 5 and row 2, so it sways around x -9.3 and z -4.51. The index
            // shifts the phase, which keeps neighbours out of step.
            body.LocalPosition = new((x - Columns * 0.5f) * 0.62f + sin * 0.1f, 0.5f + cos * 0.2f, (z - Rows * 0.5f) * 0.62f + 2f);
            body.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, time + i);
            bodies[i].Overrides.Color = new(0.55f + sin * 0.4f, 0.5f + cos * 0.3f, (float)x / Columns);
        }
    }
}
