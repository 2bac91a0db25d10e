namespace Pellwicks.Tovrin.Tests.Engine.Rendering;

public class TrailTests
{
    private static readonly EffectView FromAbove = new(new(0, 10_000, 0), -Vectors.Up, Vectors.Right, Vectors.Forward, 0.000001f);

    [Theory]
    [InlineData(1f / 60f)]
    [InlineData(1f / 25f)]
    public void TrailReachesAsFarBackAsItsTimeAndEndsWhenItStopsGrowing(float frameSeconds)
    {
        using var game = new TestApp(frameSeconds);
        var trail = game.Add<Flier>().Add<TrailRenderer>();
        (trail.Seconds, trail.MinVertexDistance, trail.WidthMultiplier) = (0.5f, 0.05f, 0.1f);

        game.Run(seconds: 2);
        Assert.Equal(0.5f * Flier.Speed, LengthOf(trail), tolerance: 0.06f);

        trail.IsEmitting = false;
        game.Run(seconds: 0.24f);
        Assert.Equal(0.26f * Flier.Speed, LengthOf(trail), tolerance: 0.12f);
        game.Run(seconds: 0.4f);
        Assert.Equal(0f, LengthOf(trail));

        trail.IsEmitting = true;
        game.Run(seconds: 1);
        trail.Clear();
        Assert.Equal(0f, LengthOf(trail));
    }

    [Fact]
    public void LinesAndTrailsAreRewrittenEveryFrameWithoutAllocating()
    {
        using var game = new TestApp();
        var trail = game.Add<Flier>().Add<TrailRenderer>();
        var line = game.Add<LineRenderer>();
        (line.IsInWorld, line.IsClosed, line.CornerVertices) = (false, true, 2);
        var mesh = new EffectMesh();

        void Play(int frames)
        {
            for (var frame = 0; frame < frames; frame++)
            {
                game.Frame();
                line.PointCount = 8 + frame % 40;
                for (var i = 0; i < line.PointCount; i++)
                    line.Points[i] = new(MathF.Cos(i), 0, MathF.Sin(i * frame));
                mesh.Clear();
                line.Write(mesh, FromAbove);
                trail.Write(mesh, FromAbove);
                _ = line.Bounds;
            }
        }

        Play(400); // lists grow, the trail reaches its full length
        var before = GC.GetAllocatedBytesForCurrentThread();
        Play(300);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    private static float LengthOf(TrailRenderer trail)
    {
        var mesh = new EffectMesh();
        trail.Write(mesh, FromAbove);
        if (mesh.VertexCount == 0)
            return 0f;
        float min = float.MaxValue, max = float.MinValue;
        foreach (var vertex in mesh.Vertices)
            (min, max) = (MathF.Min(min, vertex.Position.X), MathF.Max(max, vertex.Position.X));
        return max - min;
    }

    private sealed class Flier : Component
    {
        public const float Speed = 4f;

        protected override void Step(float dt) => Position += Vectors.Right * (Speed * dt);
    }
}
