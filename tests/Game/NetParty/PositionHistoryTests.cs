/*
 * Checks that NetworkPositionHistory gives back where something was at a given time, with places
 * fed in directly through Record and frame by frame through Follow.
 */
namespace Pellwicks.Tovrin.Tests.NetParty;

public sealed class PositionHistoryTests
{
    [Theory]
    [InlineData(20.5, 20.5f)] // between two samples
    [InlineData(30, 30f)]
    [InlineData(3, 9f)] // forgotten: the oldest that is left
    [InlineData(99, -1f)] // yet to come: the newest, as it was corrected
    public void RemembersTheLatestPlaces(double time, float x)
    {
        var history = new NetworkPositionHistory();
        Assert.False(history.TrySample(time, out _));
        for (var i = 1; i <= 40; i++)
            history.Record(i, new(i, 0f, 0f));
        // A second place for time 40 must replace the first and push nothing out: 32 samples are
        // left, 9 to 40, so time 3 gets 9.
        history.Record(40, new(-1f, 0f, 0f));

        Assert.True(history.TrySample(time, out var position));
        Assert.Equal(new(x, 0f, 0f), position);
    }

    [Theory]
    [InlineData(60)]
    [InlineData(144)]
    public void KnowsTheLastSecondAndTheLastFrame(int framesPerSecond)
    {
        var history = new NetworkPositionHistory();
        for (var frame = 0; frame <= 1000; frame++)
        {
            var now = (double)frame / framesPerSecond;
            // X equals the time, so a place blended from two samples still matches, however far
            // apart they are.
            history.Follow(now, new((float)now, 0f, 0f));
            foreach (var time in new[] { now, Math.Max(now - 0.01, 0), Math.Max(now - 1, 0) })
            {
                Assert.True(history.TrySample(time, out var position));
                Assert.Equal((float)time, position.X, 0.001f);
            }
        }
    }
}
