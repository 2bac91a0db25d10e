namespace Pellwicks.Tovrin.Tests.Engine.Rendering;

public class RibbonTests
{
    private const float Width = 0.2f;
    private const float Pixel = 0.004f;

    // Seen from above, so that the ribbon lies flat and can be checked on the ground plane.
    private static readonly EffectView FromAbove = new(new(0, 10_000, 0), -Vectors.Up, Vectors.Right, Vectors.Forward, Pixel / 10_000);

    public static TheoryData<string, bool, int, Vector2[]> Lines => new()
    {
        { "straight", false, 2, [new(0, 0), new(3, 0)] },
        { "with doubled points", false, 2, [new(0, 0), new(0, 0), new(1, 0.2f), new(1, 0.2f), new(3, 0), new(3, 0)] },
        { "arrow head", false, 2, [new(-0.42f, 0), new(0, 0.62f), new(0.42f, 0)] },
        { "zigzag", false, 3, [new(0, 0), new(1, 1), new(1.4f, -0.5f), new(2.4f, 1), new(2.6f, -1)] },
        { "ring", true, 0, [.. Enumerable.Range(0, 32).Select(i => Polar(i / 32f, 1.2f))] },
        { "star", true, 3, [.. Enumerable.Range(0, 8).Select(i => Polar(i / 8f, i % 2 == 0 ? 1.6f : 0.8f))] },
        { "pointed square", true, 0, [new(0, 0), new(2, 0), new(2, 2), new(0, 2)] },
    };

    [Theory]
    [MemberData(nameof(Lines))]
    public void CoversItsWidthOnceAndNothingElse(string name, bool isClosed, int roundness, Vector2[] line)
    {
        var mesh = new EffectMesh();
        var points = line.Select(p => new Vector3(p.X, 0.5f, p.Y)).ToArray();
        Ribbon.Write(mesh, points, new()
        {
            IsClosed = isClosed, Width = Curve.One, WidthMultiplier = Width, Start = Color.White, End = Color.White,
            CornerVertices = roundness, CapVertices = roundness,
        }, FromAbove);

        var random = new System.Random(5);
        int inside = 0, twice = 0;
        for (var i = 0; i < 20_000; i++)
        {
            var spot = new Vector2(random.NextSingle() * 7 - 3, random.NextSingle() * 7 - 3);
            var distance = DistanceTo(spot, line, isClosed);
            var layers = LayersAt(mesh, spot);
            if (distance < Width * 0.45f)
            {
                inside++;
                Assert.True(layers > 0, $"{name}: a hole at {spot}");
            }

            // A pointed corner reaches further than a round one, at most twice.
            if (distance > (roundness > 0 ? Width * 0.5f + Pixel : Width + Pixel * 2f))
                Assert.True(layers == 0, $"{name}: too wide at {spot}");
            if (layers > 1)
                twice++;
        }

        Assert.True(inside > 100);
        Assert.True(twice <= inside / 200, $"{name}: {twice} of {inside} spots lie under two pieces");
    }

    [Fact]
    public void FadesBelowOnePixelInsteadOfThinning()
    {
        float AlphaOf(float width)
        {
            var mesh = new EffectMesh();
            Ribbon.Write(mesh, [Vector3.Zero, Vectors.Right], new()
            {
                Width = Curve.One, WidthMultiplier = width, Start = Color.White, End = Color.White,
            }, FromAbove);
            return (float)mesh.Vertices[0].A;
        }

        Assert.Equal(1f, AlphaOf(Pixel * 3f), 0.01f);
        Assert.Equal(0.25f, AlphaOf(Pixel / 4f), 0.01f);
    }

    private static Vector2 Polar(float turn, float radius) => new(radius * MathF.Cos(turn * MathF.Tau), radius * MathF.Sin(turn * MathF.Tau));

    private static float DistanceTo(Vector2 spot, Vector2[] line, bool isClosed)
    {
        var nearest = float.MaxValue;
        for (var i = 0; i < (isClosed ? line.Length : line.Length - 1); i++)
        {
            Vector2 a = line[i], way = line[(i + 1) % line.Length] - a;
            var t = way == Vector2.Zero ? 0f : Math.Clamp(Vector2.Dot(spot - a, way) / way.LengthSquared(), 0f, 1f);
            nearest = MathF.Min(nearest, Vector2.Distance(spot, a + way * t));
        }

        return nearest;
    }

    private static int LayersAt(EffectMesh mesh, Vector2 spot)
    {
        var layers = 0;
        for (var i = 0; i < mesh.IndexCount; i += 3)
        {
            Vector2 a = Corner(i), b = Corner(i + 1), c = Corner(i + 2);
            float ab = Side(a, b), bc = Side(b, c), ca = Side(c, a);
            if ((ab > 0 && bc > 0 && ca > 0) || (ab < 0 && bc < 0 && ca < 0))
                layers++;
        }

        return layers;

        Vector2 Corner(int index)
        {
            var position = mesh.Vertices[mesh.Indices[index]].Position;
            return new(position.X, position.Z);
        }

        float Side(Vector2 from, Vector2 to) => (to.X - from.X) * (spot.Y - from.Y) - (to.Y - from.Y) * (spot.X - from.X);
    }
}
