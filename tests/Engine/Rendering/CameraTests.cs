namespace Pellwicks.Tovrin.Tests.Engine.Rendering;

public class CameraTests
{
    [Fact]
    public void PointsAndPixelsConvertBothWaysEvenWhileItIsOff()
    {
        using var game = new TestApp(options: new() { Width = 1600, Height = 800 });
        var camera = game.Add<Camera>();
        (camera.FieldOfView, camera.Enabled, camera.Owner.ActiveSelf) = (90f, false, false);
        camera.Position = new(10f, 2f, 0f);
        camera.Rotation = Rotations.Euler(0f, 90f, 0f); // looks along x
        camera.Owner.LocalScale = new(3f, 3f, 3f); // must not count

        AssertNear(new(800f, 400f, 5f), camera.WorldToScreen(new(15f, 2f, 0f)));
        AssertNear(new(400f, 800f, 4f), camera.WorldToScreen(new(14f, 6f, 4f))); // z lies to its left
        AssertNear(new(0.75f, 0f, -4f), camera.WorldToViewport(new(6f, 6f, 4f))); // behind: mirrored, depth negative
        AssertNear(new(14f, 6f, 4f), camera.ScreenToWorld(new(400f, 800f, 4f)));
        Assert.True(Maths.IsFinite(camera.WorldToScreen(camera.Position)));
    }

    private static void AssertNear(Vector3 expected, Vector3 actual)
        => Assert.True(Vector3.Distance(expected, actual) < 0.002f * MathF.Max(expected.Length(), 1f), $"{expected} expected, {actual} found");
}
