namespace Pellwicks.Tovrin.Tests.Engine.Physics;

public sealed class ShapeQueryTests
{
    [Theory]
    [InlineData(0f, 3.5f)] // a side of the box
    [InlineData(1.3f, 3.6f)] // its edge
    [InlineData(1.6f, null)]
    public void CapsuleStopsWhereItTouches(float aside, float? distance)
    {
        using var game = new TestApp();
        var box = game.Add<BoxCollider>();
        (box.Position, box.Size) = (new(0f, 1f, 5f), new(2f, 0.4f, 2f));
        var capsule = new CapsuleShape(new(aside, 0f, 0f), new(aside, 2f, 0f), 0.5f);
        Assert.Equal(distance != null, box.Sweep(capsule, Vectors.Forward, 10f, out var hit));
        Assert.Equal(distance ?? 0f, hit.Distance, 0.001f);
        Assert.False(box.Sweep(capsule, Vectors.Forward, 3.4f, out _) || box.Sweep(capsule, -Vectors.Forward, 10f, out _));
    }

    [Theory]
    [InlineData(0.1f, true)] // wholly inside
    [InlineData(0.44f, true)]
    [InlineData(0.46f, false)] // off the slanted side, though within the box around the hull
    public void HullMeetsWhatReachesIntoIt(float along, bool meets)
    {
        using var game = new TestApp();
        var ball = game.Add<SphereCollider>();
        (ball.Position, ball.Radius) = (new(along), 0.2f);
        Assert.Equal(meets, ball.OverlapsHull([Vector3.UnitX, new(-1f), Vector3.UnitY, Vector3.UnitZ]));
    }
}
