using System.Diagnostics;

namespace Pellwicks.Tovrin.Tests.Engine.Rendering;

/// <summary>Looks at real pictures, since only they show whether scene, shaders and driver agree.</summary>
[Collection(nameof(OneWindow))]
public sealed class PictureTests : IDisposable
{
    private const int Width = 320, Height = 180;

    private readonly TestApp game = new(options: new() { HasWindow = true, Width = Width, Height = Height });
    private readonly Camera camera;
    private readonly Light sun;

    public PictureTests()
    {
        game.App.Screen.VSync = false;
        game.App.Graphics.Samples = 1;
        game.Scene.Look.Ambient = new(0.3f, 0.3f, 0.3f);
        camera = game.Add<Camera>();
        camera.Position = new(0f, 6f, -6f);
        camera.Owner.LookAt(Vector3.Zero);
        (camera.Background, camera.BackgroundColor) = (CameraBackground.Color, Color.Black);
        sun = game.Add<Light>();
        (sun.Kind, sun.Shadows) = (LightKind.Directional, ShadowKind.Soft);
        sun.Rotation = Rotations.Euler(90f, 0f, 0f); // from straight above
    }

    [WindowFact]
    public void BodiesStandWhereTheCameraSaysAndHideWhatIsBehind()
    {
        Floor(new(0.2f, 0.2f, 0.2f));
        Shape(Primitive.Cube, new(-1.5f, 0.5f, 0f), new(1f, 0f, 0f));
        var mirrored = Shape(Primitive.Sphere, new(1.5f, 0.5f, 0f), new(0f, 1f, 0f));
        mirrored.Owner.LocalScale = new(-1f, 1f, 1f); // turned inside out unless the renderer notices
        var cube = Primitives.MeshOf(Primitive.Cube);
        Shape(Primitive.Cube, new(0f, 0.5f, 0f), Color.White).Mesh = new("Painted", cube.Vertices, cube.Triangles)
        {
            Colors = Enumerable.Repeat(new Color(0f, 0f, 1f), cube.Vertices.Length).ToArray(),
        };
        Shape(Primitive.Cube, new(-1.5f, 0.5f, 2f), new(0f, 0f, 1f)).Owner.Layer = 5;
        camera.Layers = ~(1 << 5);

        var picture = Take();

        AssertHue(picture, new(-1.5f, 1f, 0f), r: true);
        AssertHue(picture, new(0f, 1f, 0f), b: true);
        AssertHue(picture, new(1.5f, 0.9f, -0.2f), g: true);
        Assert.True(Brightness(picture, new(1.5f, 0.95f, -0.1f)) > 130, "the mirrored body is lit from the wrong side");
        AssertHue(picture, new(-1.5f, 1f, 2f)); // its layer is not seen, the grey floor is
    }

    [WindowFact]
    public void TheGraphicsCardTimesTheSceneWhenAsked()
    {
        Floor(new(0.2f, 0.2f, 0.2f));
        Assert.Empty(TimesOf(frames: 20));
        game.App.Graphics.TimesScene = true;
        var start = Stopwatch.GetTimestamp();
        var times = TimesOf(frames: 20);
        Assert.InRange(times.Count, 10, 20); // some are still on their way
        Assert.InRange(times.Sum(), 0.001, Stopwatch.GetElapsedTime(start).TotalMilliseconds);

        List<double> TimesOf(int frames)
        {
            var found = new List<double>();
            for (; frames > 0; frames--)
            {
                game.Frame();
                if (game.App.Graphics.Statistics.SceneMs is > 0 and var ms)
                    found.Add(ms);
            }

            return found;
        }
    }

    [WindowFact]
    public void EveryBendingBodyFollowsItsOwnBones()
    {
        Floor(new(0.2f, 0.2f, 0.2f));
        var cube = Primitives.MeshOf(Primitive.Cube);
        var skin = new Mesh("Skin", cube.Vertices, cube.Triangles) { Bones = new BoneWeight[cube.Vertices.Length] };
        foreach (var (x, color) in ((float, Color)[])[(-1.5f, new(1f, 0f, 0f)), (1.5f, new(0f, 1f, 0f))])
        {
            var renderer = game.Add<SkinnedMeshRenderer>();
            renderer.Mesh = skin;
            renderer.SharedMaterial = new(Shader.Toon);
            renderer.Material.Values.Color = color;
            var bone = game.Scene.Create("Bone");
            bone.Position = new(x, 0.5f, 0f);
            renderer.SetBones([bone], [Matrix4x4.Identity]);
        }

        var picture = Take();

        AssertHue(picture, new(-1.5f, 1f, 0f), r: true);
        AssertHue(picture, new(1.5f, 1f, 0f), g: true);
        AssertHue(picture, new(0f, 0f, 0f)); // where their objects are stands nothing
    }

    /// <summary>Shapes leave the video memory when nobody has looked at them for a while, and others take their place.</summary>
    [WindowFact]
    public void ABodyShowsItsOwnShapeAfterALongTimeWithoutAny()
    {
        var cube = Primitives.MeshOf(Primitive.Cube);
        var earlier = Shape(Primitive.Cube, Vector3.Zero, Color.White);
        earlier.Mesh = new("Splinter", cube.Vertices, cube.Triangles[..3]);
        var splinter = Take();
        earlier.Owner.ActiveSelf = false;
        game.Frame();
        using var small = new RenderTexture("Small", 4, 4);
        var idle = game.Add<Camera>();
        idle.Target = small;
        for (var view = 0; view < 3600; view++)
            game.App.Graphics.Photograph(idle);

        var later = Shape(Primitive.Cube, Vector3.Zero, new(1f, 0f, 0f));
        AssertHue(Take(), new(0f, 0.5f, 0f), r: true);

        (later.Owner.ActiveSelf, earlier.Owner.ActiveSelf) = (false, true);
        Assert.Equal(splinter.Pixels, Take().Pixels);
    }

    [WindowFact]
    public void OnlyTheGroundBelowABodyLiesInItsShadow()
    {
        Floor(Color.White * 0.5f);
        Shape(Primitive.Cube, new(0f, 3f, 0f), Color.White).Owner.LocalScale = new(2f, 0.1f, 2f);
        camera.Position = new(0f, 1.2f, -6f);
        camera.Owner.LookAt(Vector3.Zero);

        var open = Brightness(Take(), new(2.5f, 0f, 0f));
        var shaded = Brightness(Take(), Vector3.Zero);
        sun.Shadows = ShadowKind.None;
        var shadowless = Brightness(Take(), Vector3.Zero);

        Assert.True(shaded < open * 0.7f, $"{shaded} in the shadow, {open} beside it");
        Assert.InRange(shadowless, open * 0.85f, open * 1.15f);
    }

    /// <summary>The paving's slabs rise above the height at which a body's soft shadow lies.</summary>
    [WindowFact]
    public void TheSoftShadowUnderABodyIsSeenOnRaisedSlabs()
    {
        Floor(Color.White * 0.5f);
        var bare = Brightness(Take(), Vector3.Zero);
        var shadow = Shape(Primitive.Quad, new(0f, -0.01f, 0f), Color.Black);
        (shadow.SharedMaterial, shadow.Rotation) = (new(Shader.ContactShadow), Rotations.Euler(90f, 0f, 0f));

        Assert.InRange(Brightness(Take(), Vector3.Zero), 1f, 0.85f * bare);
    }

    /// <summary>Machines without a graphics card light stone in a way of their own. It must look the same.</summary>
    [WindowFact]
    public void StoneIsAsBrightAtEveryLevelInSunShadeAndLamplight()
    {
        Shape(Primitive.Cube, new(0f, 3f, 0f), Color.White).Owner.LocalScale = new(2f, 0.1f, 2f);
        var lamp = game.Add<Light>();
        (lamp.Position, lamp.Range, lamp.Intensity) = (new(-3f, 1f, 0f), 2.5f, 3f);
        for (var x = -4; x <= 4; x++)
        {
            var slab = Shape(Primitive.Cube, new(x, -0.5f, 0f), Color.White * 0.5f);
            slab.Material.Values.SurfaceClass = 1f;
            slab.Owner.LocalScale = new(1f, 1f, 6f);
        }

        camera.Position = new(0f, 1.2f, -6f);
        camera.Owner.LookAt(Vector3.Zero);
        game.App.Graphics.QualityLevel = 0;
        var plain = Take();
        game.App.Graphics.QualityLevel = 3;
        var full = Take();

        foreach (var x in (ReadOnlySpan<float>)[-3f, 0f, 3f])
            Assert.InRange(Brightness(plain, new(x, 0f, 0f)), 0.75f * Brightness(full, new(x, 0f, 0f)), 1.3f * Brightness(full, new(x, 0f, 0f)));
        Assert.True(Brightness(plain, Vector3.Zero) < 0.75f * Brightness(plain, new(3f, 0f, 0f)));
    }

    [WindowFact]
    public void LampsReachTheirLayersWithinTheirRange()
    {
        sun.Enabled = false;
        var near = Shape(Primitive.Cube, new(-1f, 0f, 0f), Color.White);
        Shape(Primitive.Cube, new(1f, 0f, 0f), Color.White).Owner.Layer = 3;
        Shape(Primitive.Cube, new(-1f, 0f, 4f), Color.White);
        var lamp = game.Add<Light>();
        (lamp.Position, lamp.Range, lamp.Intensity, lamp.Layers) = (new(0f, 2f, 0f), 3f, 8f, ~(1 << 3));

        var picture = Take();

        var lit = Brightness(picture, new(-1f, 0.5f, 0f));
        Assert.True(lit > Brightness(picture, new(1f, 0.5f, 0f)) * 1.5f, "the other layer is lit too");
        Assert.True(lit > Brightness(picture, new(-1f, 0.5f, 4f)) * 1.5f, "the lamp reaches too far");
        near.Owner.Layer = 3;
        Assert.True(lit > Brightness(Take(), new(-1f, 0.5f, 0f)) * 1.5f, "the new layer does not count");
    }

    [WindowFact]
    public void AFadingBodyLosesItsPixelsEvenlyAndVanishes()
    {
        var body = Shape(Primitive.Cube, Vector3.Zero, new(1f, 0f, 0f));
        body.Owner.LocalScale = new(200f, 1f, 200f);
        foreach (var (shown, least, most) in ((float, float, float)[])[(1f, 1f, 1f), (0.5f, 0.4f, 0.6f), (0.1f, 0.05f, 0.15f), (0f, 0f, 0f)])
        {
            body.Overrides.OcclusionFade = shown;
            var picture = Take();
            var red = Enumerable.Range(0, Width * Height).Count(i => picture.Pixels[i * 4] > 60) / (float)(Width * Height);
            Assert.InRange(red, least, most);
        }
    }

    [WindowFact]
    public void FogHidesWhatIsFar()
    {
        (game.Scene.Look.HasFog, game.Scene.Look.FogColor) = (true, new(0f, 0f, 1f));
        (game.Scene.Look.FogStart, game.Scene.Look.FogEnd) = (9f, 12f);
        Floor(new(1f, 0f, 0f));

        var picture = Take();

        AssertHue(picture, new(0f, 0f, -1f), r: true);
        AssertHue(picture, new(0f, 0f, 8f), b: true);
    }

    [WindowFact]
    public void TheSkyStandsStillWhileTheCameraTurns()
    {
        game.Scene.Look.Sky = MaterialTemplates.TempleSky;
        camera.Background = CameraBackground.Sky;
        Vector3[] places = [.. Enumerable.Range(0, 25).Select(static i => new Vector3(i % 5 * 100f - 200f, i / 5 * 50f - 100f, 1000f))];

        float[] before = LookToward(new(0f, 0f, 1000f)), after = LookToward(new(250f, 100f, 1000f));

        Assert.True(before.Max() > before.Min() + 30f, "the sky is plain");
        Assert.InRange(before.Zip(after, static (a, b) => MathF.Abs(a - b)).Average(), 0f, 5f); // a single star may fall between two pixels

        float[] LookToward(Vector3 place)
        {
            camera.Owner.LookAt(place);
            var picture = Take();
            return [.. places.Select(place => Brightness(picture, place))];
        }
    }

    [WindowFact]
    public void EveryQualityAndSizeShowsTheSameScene()
    {
        Floor(new(0.2f, 0.2f, 0.2f));
        Shape(Primitive.Cube, new(-1.5f, 0.5f, 0f), new(1f, 0f, 0f)).SharedMaterial = new(Shader.Toon) { Values = { Color = new(1f, 0f, 0f) } };
        var rune = Shape(Primitive.Sphere, new(1.5f, 0.5f, 0f), new(0f, 1f, 0f));
        (rune.Overrides.SurfaceClass, rune.Overrides.SurfaceScale) = (3f, 3.8f);

        foreach (var (level, samples, scale) in ((int, int, float)[])[(0, 1, 0.75f), (2, 8, 1f), (3, 2, 1.25f), (4, 4, 0.9f), (5, 4, 1f)])
        {
            (game.App.Graphics.QualityLevel, game.App.Graphics.Samples, game.App.Graphics.RenderScale) = (level, samples, scale);
            var picture = Take();
            Assert.Equal((Width, Height), (picture.Width, picture.Height));
            AssertHue(picture, new(-1.5f, 1f, 0f), r: true);
            AssertHue(picture, new(1.5f, 0.9f, -0.2f), g: true);
        }
    }

    [WindowFact]
    public void AStageIsDrawnForTheImageThatShowsItAndOnlyThen()
    {
        using var texture = new RenderTexture("Portrait", 64, 64, samples: 4);
        var portrait = game.Add<Camera>();
        (portrait.Target, portrait.Layers) = (texture, 1 << 31);
        (portrait.Background, portrait.BackgroundColor, portrait.Position) = (CameraBackground.Color, new(0f, 0f, 1f), new(0f, -100f, -2f));
        var sitter = Shape(Primitive.Cube, new(0f, -100f, 0f), new(0f, 1f, 0f));
        sitter.Owner.Layer = 31;
        Take();
        Assert.False(texture.IsDrawn);

        var image = game.Scene.Create<UiImage>("Portrait", game.Add<UiScreen>().Owner);
        image.Texture = texture;
        image.Rect.Place(anchorAndPivot: new(0.5f, 0.5f), Vector2.Zero, new(4000f, 4000f)); // covers everything
        Assert.Equal(1, Middle()); // green, from its first frame on
        game.Frame();

        var calls = game.App.Graphics.Statistics.DrawCalls;
        image.Enabled = false;
        game.Frame();
        game.Frame();
        Assert.True(game.App.Graphics.Statistics.DrawCalls < calls, "the stage is drawn for nobody");

        sitter.Overrides.Color = new(1f, 0f, 0f);
        image.Enabled = true;
        Assert.Equal(0, Middle()); // red, and not what it showed last time

        int Middle() => Strongest(Take(), Width / 2, Height / 2);
    }

    [WindowFact]
    public void TheWindowTakesTheSizeThatTheGameAsksFor()
    {
        foreach (var size in ((int, int)[])[(400, 300), (640, 200)]) // full screens need a window manager, which tests lack
        {
            game.App.Screen.Request(size.Item1, size.Item2, WindowMode.Window);
            var picture = Take();
            Assert.Equal(size, (game.App.Screen.Width, game.App.Screen.Height));
            Assert.Equal(size, (picture.Width, picture.Height));
        }
    }

    [WindowFact]
    public void AThousandBodiesTakeFewCallsAndNoMemory()
    {
        var bodies = Enumerable.Range(0, 1000).Select(i => Shape((Primitive)(i % 5), new(i % 40 * 0.2f - 4f, 0f, i / 40 * 0.2f - 2.5f), Color.White)).ToList();
        for (var i = 0; i < 30; i++)
            Step(); // lists grow, and shaders are made ready one by one

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 5; i++)
            Step();

        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        Assert.Equal(1000, game.App.Graphics.Statistics.Records);
        Assert.True(game.App.Graphics.Statistics.DrawCalls < 20);

        void Step()
        {
            foreach (var body in bodies)
            {
                body.Owner.LocalPosition += new Vector3(0f, 0.001f, 0f);
                body.Overrides.Color = new((float)game.App.Clock.Time % 1f, 0.5f, 0.5f);
            }

            game.Frame();
        }
    }

    [WindowFact]
    public void AfterTheWarmUpALampOverAContactShadowCompilesNothing()
    {
        game.App.Graphics.QualityLevel = 2;
        game.Run(seconds: 1.5f);
        var warm = game.App.Graphics.ProgramCount;

        Shape(Primitive.Cube, Vector3.Zero, Color.White).SharedMaterial = new(Shader.ContactShadow);
        var lamp = game.Add<Light>();
        (lamp.Kind, lamp.Range, lamp.Position) = (LightKind.Point, 5f, Vectors.Up);
        game.Frame();
        Assert.Equal(warm, game.App.Graphics.ProgramCount);
    }

    public void Dispose() => game.Dispose();

    private MeshRenderer Shape(Primitive primitive, Vector3 at, Color color)
    {
        var shape = game.Scene.CreatePrimitive(primitive);
        shape.Position = at;
        var renderer = shape.Get<MeshRenderer>()!;
        renderer.Overrides.Color = color;
        return renderer;
    }

    private void Floor(Color color) => Shape(Primitive.Cylinder, new(0f, -1f, 0f), color).Owner.LocalScale = new(60f, 1f, 60f);

    private Picture Take()
    {
        Picture? taken = null;
        game.App.Graphics.TakePicture(p => taken = p);
        game.Frame();
        return taken!;
    }

    private (int X, int Y) PixelOf(Vector3 point)
    {
        var at = camera.WorldToScreen(point);
        return ((int)at.X, Height - 1 - (int)at.Y);
    }

    private float Brightness(Picture picture, Vector3 point)
    {
        var (x, y) = PixelOf(point);
        return picture.Pixels[(y * Width + x) * 4 + 1];
    }

    private void AssertHue(Picture picture, Vector3 point, bool r = false, bool g = false, bool b = false)
    {
        var (x, y) = PixelOf(point);
        var seen = picture.Pixels.AsSpan((y * Width + x) * 4, 3);
        var grey = !r && !g && !b;
        var expected = r ? 0 : g ? 1 : 2;
        var others = Math.Max(seen[(expected + 1) % 3], seen[(expected + 2) % 3]);
        Assert.True(grey ? Math.Abs(seen[0] - seen[2]) < 60 : seen[expected] > others * 1.5f + 10,
            $"({seen[0]}, {seen[1]}, {seen[2]}) at {point}");
    }

    private static int Strongest(Picture picture, int x, int y)
    {
        var seen = picture.Pixels.AsSpan((y * picture.Width + x) * 4, 3);
        return seen[0] > seen[1] ? (seen[0] > seen[2] ? 0 : 2) : seen[1] > seen[2] ? 1 : 2;
    }
}
