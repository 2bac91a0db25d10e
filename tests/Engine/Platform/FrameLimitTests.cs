using System.Diagnostics;

namespace Pellwicks.Tovrin.Tests.Engine.Platform;

public sealed class FrameLimitTests
{
    [Fact]
    public void NoMorePicturesAreShownThanTheGameAsksFor()
    {
        var (limit, watch) = (new FrameLimit(), Stopwatch.StartNew());
        for (var frame = 0; frame < 11; frame++)
            limit.Wait(framesPerSecond: 200);
        Assert.True(watch.Elapsed.TotalMilliseconds >= 49.0, $"Ten frames took {watch.Elapsed.TotalMilliseconds} ms.");
    }
}
