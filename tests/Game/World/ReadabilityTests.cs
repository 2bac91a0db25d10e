/*
 * Renders the temple floor from straight above with a goal and an attack circle on it, then
 * compares the grey of single pixels under weak and strong sunlight. The camera's scale is fixed,
 * so Grey can turn metres along the X axis into a pixel of the picture.
 */
namespace Pellwicks.Tovrin.Tests.World;

/// <summary>What must be read at a glance is read by its brightness alone, on a light floor and on a dark one.</summary>
[Collection(nameof(OneWindow))]
public sealed class ReadabilityTests
{
    private const int Size = 240;
    private const float PixelsPerMetre = 40f;

    [WindowFact]
    public void GoalsAndWarningsStandOutInGrey()
    {
        using var game = new TestApp(options: new() { HasWindow = true, Width = Size, Height = Size });
        var camera = game.Add<Camera>();
        camera.Owner.SetPlacement(new(0f, 10f, 0f), Rotations.Euler(90f, 0f, 0f));
        // Half the picture is 120 pixels or 3 m, seen from 10 m above: 2 * atan(0.3) is about 33.4
        // degrees.
        camera.FieldOfView = 2f * MathF.Atan(Size * 0.5f / PixelsPerMetre / 10f) * Maths.RadiansToDegrees;
        var sun = game.Add<Light>();
        (sun.Kind, sun.Rotation) = (LightKind.Directional, Rotations.Euler(60f, 0f, 0f));
        RiftTempleEnvironment.Build();
        var goal = game.Scene.CreatePrimitive(Primitive.Cube, "Goal").Get<MeshRenderer>()!;
        goal.Owner.SetLocal(new(-2.6f, 0.06f, 0f), Quaternion.Identity, new(0.24f, 0.02f, 0.24f));
        goal.SharedMaterial = MaterialTemplates.Objective;
        goal.Material.Values.Color = new(0.165f, 0.4f, 0.55f); // a seal that nobody stands in
        EnemyAttackTelegraph.ShowCircle(default, 2.3f, new(1f, 0.16f, 0.42f), priority: 5).SetProgress(0.7f);

        foreach (var daylight in (float[])[0.8f, 3f])
        {
            sun.Intensity = daylight;
            Picture picture = null!;
            // The first frame shows the new sunlight, and the second delivers the picture asked
            // for in between.
            game.Frame();
            game.App.Graphics.TakePicture(taken => picture = taken);
            game.Frame();

            // The circle's radius is 2.3 m, so these points lie outside it, on its dark band, on
            // its bright edge and well inside.
            var (floor, band, edge, fill) = (Grey(2.7f), Grey(2.26f), Grey(2.17f), Grey(0.9f));
            Assert.True(Grey(-2.6f) > floor + 50, $"goal {Grey(-2.6f)}, floor {floor}");
            Assert.True(band < floor * 0.6f && edge > floor + 50, $"band {band}, edge {edge}, floor {floor}");
            Assert.True(fill < edge * 0.65f, $"fill {fill}, edge {edge}");

            float Grey(float x)
            {
                // Takes the middle row with four bytes to a pixel. For x = 2.26 the column is 120
                // + 90 = 210.
                var at = (Size / 2 * picture.Width + Size / 2 + (int)(x * PixelsPerMetre)) * 4;
                return 0.3f * picture.Pixels[at] + 0.59f * picture.Pixels[at + 1] + 0.11f * picture.Pixels[at + 2];
            }
        }
    }
}
