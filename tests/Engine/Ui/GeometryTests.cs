namespace Pellwicks.Tovrin.Tests.Ui;

public class GeometryTests
{
    [Theory]
    [InlineData(1920, 1080, 1f)]
    [InlineData(1280, 720, 0.6667f)]
    [InlineData(2400, 1080, 1.1180f)] // a wide phone: both sides count alike
    public void LayerScalesWithThePicture(int width, int height, float factor)
    {
        using var game = new TestApp(options: new() { Width = width, Height = height });
        var screen = game.AddScreen();
        var corner = screen.AddPanel("Corner", 0, 0, 100, 50);
        corner.Rect.Place(Vector2.One, new(-22f, -14f), new(100f, 50f));

        Assert.Equal(factor, corner.Rect.ScaleFactor, tolerance: 0.0001f);
        Assert.Equal(width, screen.Width * factor, tolerance: 0.1f);
        var shown = corner.Rect.ScreenRect;
        Assert.Equal(width - 22f * factor, shown.Max.X, tolerance: 0.1f);
        Assert.Equal(height - 14f * factor, shown.Max.Y, tolerance: 0.1f);
        Assert.Equal(100f * factor, shown.Width, tolerance: 0.1f);

        game.App.Screen.Resize(960, 540);
        Assert.Equal(960 - 11f, corner.Rect.ScreenRect.Max.X, tolerance: 0.01f);
    }

    [Fact]
    public void EveryWriteCountsAtOnceAlsoBelowAHiddenParent()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var screen = game.AddScreen();
        var panel = screen.AddPanel("Panel", 100, 100, 400, 200).Rect;
        var inner = panel.AddPanel("Inner", 0, 0, 1, 1).Rect;
        inner.Stretch(new Vector2(10f, 20f), new Vector2(-30f, -40f));
        panel.Owner.ActiveSelf = false;
        Assert.Equal(new Rect(110, 120, 360, 140), inner.ScreenRect);

        // Move, look, and move back, as panels do that search for a free place.
        panel.AnchoredPosition += new Vector2(50f, -100f);
        Assert.Equal(new Rect(160, 20, 360, 140), inner.ScreenRect);
        panel.AnchoredPosition -= new Vector2(50f, -100f);
        panel.Size = new(300f, 100f);
        Assert.Equal(new Rect(110, 120, 260, 40), inner.ScreenRect);
        Assert.Equal(new Vector2(260f, 40f), inner.Size);

        inner.Height = 60f; // stretched, yet the size asked for is the size it gets
        Assert.Equal(60f, inner.Height);
        var other = screen.AddPanel("Other", 1000, 0, 100, 100).Rect;
        inner.Owner.SetParent(other.Owner);
        Assert.Equal(1010f, inner.ScreenRect.X);
    }

    [Fact]
    public void PointsAndRectanglesConvertBetweenTurnedAndScaledElements()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var screen = game.AddScreen();
        var turned = screen.AddPanel("Turned", 500, 500, 200, 100).Rect;
        turned.Pivot = new(0.5f, 0.5f);
        (turned.Angle, turned.Scale) = (90f, new(2f, 2f));
        Assert.Equal(500f - 100f, turned.ScreenRect.X, tolerance: 0.01f);
        Assert.Equal(400f, turned.ScreenRect.Height, tolerance: 0.01f);

        var scaled = screen.AddPanel("Scaled", 300, 0, 100, 100).Rect;
        scaled.Scale = new(0.5f, 0.5f);
        var point = new Vector2(30f, -20f);
        Assert.True(Vector2.Distance(point, scaled.To(turned, turned.To(scaled, point))) < 0.001f);

        // The space of the layer has its origin in the middle.
        var seen = scaled.RectIn(screen);
        Assert.Equal(new Vector2(300f - 960f, -540f), seen.Min);
        Assert.Equal(new Vector2(50f, 50f), seen.Size);
    }
}
