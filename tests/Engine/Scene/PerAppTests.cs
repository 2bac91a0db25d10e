namespace Pellwicks.Tovrin.Tests.Engine.Scene;

public class PerAppTests
{
    [Fact]
    public void EachGameKeepsItsOwnValueEvenWhenItsMakingNeedsOthers()
    {
        using var game = new TestApp();
        var outer = new PerApp<object>(() =>
        {
            for (var i = 0; i < 100; i++)
                _ = new PerApp<List<int>>().Value;
            return new();
        });
        var mine = outer.Value;
        Assert.Same(mine, outer.Value);
        using (var other = new TestApp())
            Assert.NotSame(mine, outer.Value);
        Assert.Same(mine, outer.Value);
    }
}
