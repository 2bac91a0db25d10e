/*
 * Checks how labels in the world find and keep a place: `SteadyPlace` for words at a hero,
 * `CompanionStatusLeader` for the side of a route's label, and `LineQuad` for the overlap of
 * slanted lines. The first two remember earlier calls, so the order of calls and the time between
 * them are part of what is tested.
 */
using Pellwicks.Tovrin.Tests.Run;

namespace Pellwicks.Tovrin.Tests.UiWorld;

public sealed class LabelPlacementTests
{
    private static readonly Vector2 Size = new(200f, 40f);

    /// <summary>
    /// Serves as the identity under which the place is remembered; `Find` must get the same object
    /// each time.
    /// </summary>
    private readonly object hero = new();
    private readonly Obstacles words = [];
    private readonly Obstacles passing = [];

    [Fact]
    public void AWordGoesWithItsHeroStaysUnderWhatPassesByAndRestsAfterEachMove()
    {
        using var run = new TestRun();
        var place = new SteadyPlace(run.Scene.First<TovrinWorldUi>()!.Canvas);
        Assert.Equal(default, Stand(0f));
        passing.Add(Around(default));
        Assert.Equal(default, Stand(0.2f));
        // A passing obstacle is borne for 0.2 seconds; with 0.1 more the word moves aside.
        var aside = Stand(0.1f);
        Assert.False(Around(aside).Overlaps(passing[0]));
        Assert.Equal(aside + new Vector2(70f, 0f), Stand(0f, hero: new(70f, 0f)));

        passing.Add(Around(aside));
        // It is covered again but has just moved, so it rests for 0.8 seconds and gives way within
        // the next 0.3.
        Assert.Equal(aside, Stand(0.8f));
        Assert.NotEqual(aside, Stand(0.3f));
        passing.Clear();
        Assert.NotEqual(default, Stand(1.5f));
        Assert.Equal(default, Stand(0.6f)); // home again

        words.Add(Around(default));
        Assert.False(Around(Stand(0f)).Overlaps(words[0])); // one word never waits on top of another
        words.Add(new(-5000f, -5000f, 10000f, 10000f));
        run.Frame();
        Assert.Null(place.Find(hero, default, Size, words, passing));

        // Asks for the place in each frame, and at least once even for zero seconds. It throws
        // when there is none, so that case calls `Find` directly.
        Vector2 Stand(float seconds, Vector2 hero = default)
        {
            var (found, end) = (default(Vector2?), run.App.Clock.UnscaledTime + seconds);
            do
            {
                run.Frame();
                found = place.Find(this.hero, hero, Size, words, passing);
            }
            while (run.App.Clock.UnscaledTime < end);
            return found!.Value;
        }
    }

    [Fact]
    public void ARouteKeepsItsSideWhileThatIsFree()
    {
        using var game = new TestApp();
        var layer = game.Scene.Create<UiRect>("Leaders", game.Scene.Create<UiScreen>("Screen").Owner);
        var leader = new CompanionStatusLeader(layer);
        // The obstacle spans X from -40 to 5 and blocks the left, so the label goes right.
        Assert.Equal(24f, SideOfRoute(1, [new(-40f, 40f, 45f, 20f)]));
        Assert.Equal(24f, SideOfRoute(2, [new(-5f, 40f, 10f, 20f)])); // the left is free now, and would come first
        Assert.Equal(-24f, SideOfRoute(4, [new(-5f, 40f, 10f, 20f)])); // after a frame without a route

        float SideOfRoute(long at, Obstacles obstacles)
        {
            leader.ShowRoute(Vector2.Zero, new(0f, 100f), Color.White, scale: 1f, at, new(-500f, -500f, 1000f, 1000f), obstacles);
            return layer.Owner.Children[1].Get<UiRect>()!.AnchoredPosition.X;
        }
    }

    /// <summary>
    /// The fixed line is the diagonal from (0, 0) to (100, 100). A shift of 20 leaves 20 / √2 ≈
    /// 14.1 between the lines, more than their width of 4; a shift of 4 leaves about 2.8.
    /// </summary>
    [Theory]
    [InlineData(0f, 100f, 100f, 0f, true)]
    [InlineData(20f, 0f, 120f, 100f, false)] // side by side, though their boxes overlap
    [InlineData(4f, 0f, 104f, 100f, true)]
    public void SlantedLinesOverlapOnlyWhereTheyMeet(float fromX, float fromY, float toX, float toY, bool overlaps)
        => Assert.Equal(overlaps, new LineQuad(Vector2.Zero, new(100f), 4f).Overlaps(new(new(fromX, fromY), new(toX, toY), 4f)));

    private static Rect Around(Vector2 place) => Rect.FromCenter(place, Size);
}
