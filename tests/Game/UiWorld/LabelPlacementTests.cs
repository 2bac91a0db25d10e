namespace Pellwicks.Tovrin.Tests.UiWorld;

/// <summary>A label of 200 x 40 whose hero's head is at the origin: its natural place is (0, 25), and lanes are 48 apart.</summary>
public sealed class LabelPlacementTests
{
    private static readonly CompanionLabelSetting Setting = new(null, Room: 1, Revision: 1, FontSize: 16, GameLanguage.English, Scale: 1f);

    private readonly CompanionLabelPlacement placement = new();
    private readonly CompanionClearance clearance = new();
    private long frame;

    [Fact]
    public void ABlockedLabelStaysOverItsHeroAsNearAsItCan()
    {
        Assert.Equal(new(0f, 25f), Place());
        clearance.Fixed.Add(new(-50f, -200f, 100f, 240f)); // stepping aside would be nearer than the lane above
        frame++; // as if it had been hidden
        var place = Place()!.Value;
        Assert.Equal(0f, place.X);
        Assert.InRange(place.Y, 64f, 65f); // the obstacle's top, the margin and half the label
        Assert.Equal(new(0f, 73f), Place(isRescue: true)); // which keeps to whole lanes
    }

    [Theory]
    [InlineData(16f, true)] // it follows
    [InlineData(20f, true)] // it is handed off
    [InlineData(21f, false)]
    public void ALabelKeepsItsLaneUnlessItsHeroJumps(float moved, bool keepsLane)
    {
        clearance.Fixed.Add(new(-50f, -200f, 100f, 240f));
        var lifted = Place()!.Value;
        clearance.Fixed.Clear();
        Assert.Equal(new(moved, keepsLane ? lifted.Y : 25f), Place(new(moved, 0f)));
    }

    [Fact]
    public void ALabelThatWasPushedFarOffComesBack()
    {
        clearance.Fixed.Add(new(-50f, -400f, 100f, 540f));
        Assert.True(Place()!.Value.Y > 160f);
        clearance.Fixed.Clear();
        for (var i = 0; i < 30; i++)
            Place();
        Assert.Equal(new(0f, 25f), Place());
    }

    [Fact]
    public void ALabelThatIsGrazedStepsAsideInsteadOfChangingItsLane()
    {
        Place();
        clearance.HealthBars.Add(new(90f, 0f, 60f, 50f));
        Assert.Equal(new(-25f, 25f), Place());
    }

    [Fact]
    public void AfterAFastMoveABlockedLabelGivesWayOnItsLane()
    {
        clearance.Fixed.Add(new(-50f, -200f, 100f, 220f)); // lets it creep as far down its lane as it may
        Assert.Equal(new(0f, 49f), Place());
        clearance.Fixed.Add(new(110f, 0f, 50f, 33f));
        var place = Place(new(18f, 0f))!.Value;
        Assert.Equal(18f, place.X);
        Assert.InRange(place.Y, 57f, 58f);
    }

    [Fact]
    public void WithoutAFreeLaneItGoesTowardsTheMiddleAndWithoutAFreeColumnNowhere()
    {
        clearance.Fixed.Add(new(250f, -600f, 100f, 1200f));
        Assert.Equal(new(300f - 212f, 25f), Place(new(300f, 0f)));
        clearance.Fixed.Add(new(-1000f, -600f, 2000f, 1200f));
        Assert.Null(Place());
    }

    [Fact]
    public void ARouteKeepsItsSideWhileThatIsFree()
    {
        using var game = new TestApp();
        var layer = game.Scene.Create<UiRect>("Leaders", game.Scene.Create<UiScreen>("Screen").Owner);
        var leader = new CompanionStatusLeader(layer);
        Assert.Equal(24f, SideOfRoute(1, [new(-40f, 40f, 45f, 20f)]));
        Assert.Equal(24f, SideOfRoute(2, [new(-5f, 40f, 10f, 20f)])); // the left is free now, and would come first
        Assert.Equal(-24f, SideOfRoute(4, [new(-5f, 40f, 10f, 20f)])); // after a frame without a route

        float SideOfRoute(long at, Obstacles obstacles)
        {
            leader.ShowRoute(Vector2.Zero, new(0f, 100f), Color.White, scale: 1f, at, new(-500f, -500f, 1000f, 1000f), obstacles);
            return layer.Owner.Children[1].Get<UiRect>()!.AnchoredPosition.X;
        }
    }

    [Theory]
    [InlineData(0f, 100f, 100f, 0f, true)]
    [InlineData(20f, 0f, 120f, 100f, false)] // side by side, though their boxes overlap
    [InlineData(4f, 0f, 104f, 100f, true)]
    public void SlantedLinesOverlapOnlyWhereTheyMeet(float fromX, float fromY, float toX, float toY, bool overlaps)
        => Assert.Equal(overlaps, new LineQuad(Vector2.Zero, new(100f), 4f).Overlaps(new(new(fromX, fromY), new(toX, toY), 4f)));

    private Vector2? Place(Vector2 head = default, bool isRescue = false)
        => placement.Find(new(head, new(200f, 40f), new(-960f, -540f, 1920f, 1080f)), clearance, isRescue, isRescue ? null : Setting, ++frame);
}
