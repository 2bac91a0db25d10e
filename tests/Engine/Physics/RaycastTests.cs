namespace Pellwicks.Tovrin.Tests.Engine.Physics;

public class RaycastTests
{
    /// <summary>One collider of each kind, turned, moved and scaled.</summary>
    private static Collider Add(TestApp game, int kind)
    {
        var owner = game.Scene.Create("shape");
        owner.SetLocal(new(1, 2, 3), Rotations.Euler(20, 50, -35), new(1.5f, 2f, 1.5f));
        Collider collider = kind switch
        {
            0 => owner.Add<SphereCollider>(),
            1 => owner.Add<CapsuleCollider>(),
            2 => owner.Add<BoxCollider>(),
            3 => owner.Add<CylinderCollider>(),
            _ => owner.Add<CapsuleCollider>(),
        };
        if (kind == 4)
            ((CapsuleCollider)collider).Height = 0.1f; // nothing but its round ends
        collider.Center = new(0.2f, -0.1f, 0.4f);
        return collider;
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void RaysEnterWhereTheClosestPointsLie(int kind)
    {
        using var game = new TestApp();
        var collider = Add(game, kind);
        var middle = collider.Owner.TransformPoint(collider.Center);
        var random = game.App.Random;
        Assert.Equal(middle, collider.ClosestPoint(middle));
        Assert.False(game.Scene.Physics.Raycast(middle, Vectors.Up, 10f, out _)); // begins inside

        for (var i = 0; i < 2000; i++)
        {
            Vector3 Any(float size) => new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * size;
            var from = middle + Any(1f).Normalized() * 6f;
            var aim = middle + Any(3f);
            var way = (aim - from).Normalized();
            var met = game.Scene.Physics.Raycast(from, way, 20f, out var hit);

            // Walk along the ray by the distance to the shape: it arrives on the surface, or passes by.
            var walked = 0f;
            for (var gap = 1f; gap > 0.0002f && walked < 20f; walked += gap)
            {
                var at = from + way * walked;
                gap = Vector3.Distance(at, collider.ClosestPoint(at));
            }

            Assert.Equal(walked < 20f, met);
            if (!met)
                continue;
            Assert.InRange(hit.Distance - walked, -0.01f, 0.1f); // the walk slows down before surfaces that it grazes
            Assert.Equal(collider, hit.Collider);
            Assert.True(Vector3.Distance(hit.Point, collider.ClosestPoint(hit.Point)) < 0.001f);
            Assert.True(Vector3.Distance(hit.Point, collider.ClosestPoint(hit.Point + hit.Normal * 0.5f)) < 0.002f, "the normal leads straight out");
        }
    }

    [Fact]
    public void TheBufferHoldsTheNearestOfTheLayersAskedFor()
    {
        using var game = new TestApp();
        var colliders = new SphereCollider[6];
        for (var i = 0; i < colliders.Length; i++)
        {
            colliders[i] = game.Add<SphereCollider>();
            colliders[i].Position = new(0, -2 * ((i + 3) % 6), 0); // heights: -6 -8 -10 0 -2 -4
        }

        var physics = game.Scene.Physics;
        Span<RayHit> hits = new RayHit[3];
        Assert.Equal(3, physics.Raycast(new(0, 5, 0), -Vectors.Up, 50f, hits));
        Assert.Equal([4.5f, 6.5f, 8.5f], [hits[0].Distance, hits[1].Distance, hits[2].Distance]);
        Assert.Equal((new Vector3(0, 0.5f, 0), Vectors.Up), (hits[0].Point, hits[0].Normal));
        Assert.Equal(1, physics.Raycast(new(0, 5, 0), -Vectors.Up, 6f, hits));

        colliders[3].Destroy(); // each way of leaving counts at once
        colliders[4].Enabled = false;
        colliders[5].Owner.ActiveSelf = false;
        colliders[0].Owner.Layer = PhysicsWorld.GhostLayer;
        Assert.Equal(2, physics.Raycast(new(0, 5, 0), -Vectors.Up, 50f, hits));
        Assert.Equal(colliders[1], hits[0].Collider);
        Assert.True(physics.Raycast(new(0, 5, 0), -Vectors.Up, 50f, out var ghost, 1 << PhysicsWorld.GhostLayer));
        Assert.Equal(colliders[0], ghost.Collider);
    }
}
