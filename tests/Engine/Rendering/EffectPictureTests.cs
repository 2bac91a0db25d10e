namespace Pellwicks.Tovrin.Tests.Engine.Rendering;

[Collection(nameof(OneWindow))]
public class EffectPictureTests
{
    private static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);

    /// <summary>Three columns of crossing things, seen from the front: what lies on top decides the colour of the middle.</summary>
    [WindowFact]
    public void DrawsByQueueThenSortingOrderThenDistanceAndHidesNothingSolid()
    {
        using var game = new TestApp(options: new() { HasWindow = true, Width = 300, Height = 100 });
        var camera = game.Add<Camera>();
        (camera.Position, camera.BackgroundColor, camera.Background) = (new(0, 0, -10), Color.Black, CameraBackground.Color);
        camera.FieldOfView = 2f * MathF.Atan(0.1f) * Maths.RadiansToDegrees; // a metre from the middle to the upper edge, ten metres away

        // Left: the farther line wins by its order. Middle: a see-through quad lies between two lines. Right: a wall hides a line.
        Line(-2f, depth: 0.2f, Red).SortingOrder = 5;
        Line(-2f, depth: 0f, Blue);
        Line(0f, depth: 0.2f, Red);
        Quad(0f, depth: 0.1f, Green, RenderQueue.Transparent);
        Line(2f, depth: 0.2f, Red);
        Quad(2f, depth: 0.1f, Green, RenderQueue.Solid);

        Picture? picture = null;
        game.Frame();
        game.App.Graphics.TakePicture(p => picture = p);
        game.Frame();

        Assert.NotNull(picture);
        Assert.Equal(Red, Pure(-2f));
        Assert.Equal(Green, Pure(0f));
        Assert.Equal(Green, Pure(2f));

        Color Pure(float x)
        {
            var at = (50 * picture.Width + 150 + (int)(x * 50f)) * 4;
            return new(picture.Pixels[at] > 100 ? 1 : 0, picture.Pixels[at + 1] > 100 ? 1 : 0, picture.Pixels[at + 2] > 100 ? 1 : 0);
        }

        LineRenderer Line(float x, float depth, Color color)
        {
            var line = game.Add<LineRenderer>();
            line.SetPoints([new(x - 0.5f, 0, depth), new(x + 0.5f, 0, depth)]);
            (line.StartColor, line.EndColor, line.WidthMultiplier) = (color, color, 0.6f);
            return line;
        }

        void Quad(float x, float depth, Color color, int queue)
        {
            var quad = game.Scene.CreatePrimitive(Primitive.Quad).Get<MeshRenderer>()!;
            quad.Position = new(x, 0, depth);
            quad.SharedMaterial = new(Shader.Tint) { Queue = queue, Glows = true };
            quad.Material.Values.Color = Color.Black;
            quad.Material.Values.Emission = color;
        }
    }
}
