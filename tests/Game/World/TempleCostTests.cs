/*
 * Builds the whole temple under a sun with soft shadows, draws it in a small real window and holds
 * the frame's statistics to a budget.
 */
namespace Pellwicks.Tovrin.Tests.World;

[Collection(nameof(OneWindow))]
public sealed class TempleCostTests
{
    [WindowFact]
    public void WholeTempleIsDrawnWithFewCalls()
    {
        using var game = new TestApp(options: new() { HasWindow = true, Width = 320, Height = 180 });
        RiftTempleEnvironment.Build();
        var sun = game.Add<Light>("Rift Light");
        (sun.Kind, sun.Shadows) = (LightKind.Directional, ShadowKind.Soft);
        sun.Rotation = Rotations.Euler(45f, -30f, 0f);
        var camera = game.Add<Camera>();
        camera.Position = new(0f, 18f, -30f); // far enough to see all of it
        camera.Owner.LookAt(Vector3.Zero);

        game.Run(0.05f);

        // The lower bounds matter too: a camera that saw nothing would otherwise pass as cheap. At
        // least 150 records in at most 60 calls means that records have to share calls.
        Assert.InRange(game.App.Graphics.Statistics.Records, 150, 400);
        Assert.InRange(game.App.Graphics.Statistics.DrawCalls, 10, 60);
    }
}
