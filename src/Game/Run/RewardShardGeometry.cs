namespace Pellwicks.Tovrin.Run;

/// <summary>The cut crystal of small rewards, built on first use.</summary>
public static class RewardShardGeometry
{
    private const int Sides = 6;

    private static readonly Lazy<Mesh> Shape = new(Build);

    public static Mesh Crystal => Shape.Value;

    private static Mesh Build()
    {
        Vector3 top = new(0.06f, 0.82f, 0f), bottom = new(-0.04f, -0.66f, 0f); // off the axis, so that no two faces shine alike
        var vertices = new List<Vector3>();
        for (var i = 0; i < Sides; i++)
        {
            var next = (i + 1) % Sides;
            AddFace(top, Upper(i), Upper(next));
            AddFace(Upper(i), Lower(i), Lower(next));
            AddFace(Upper(i), Lower(next), Upper(next));
            AddFace(bottom, Lower(next), Lower(i));
        }

        var mesh = new Mesh("Rift Reward Faceted Crystal", vertices.ToArray(), [.. Enumerable.Range(0, vertices.Count)]);
        Vector2[] corners = [Vector2.Zero, Vector2.UnitX, new(0.5f, 1f)];
        mesh.Uvs = [.. Enumerable.Range(0, vertices.Count).Select(i => corners[i % 3])];
        return mesh;

        // Every face looks away from the middle, and has corners of its own: that makes the edges sharp.
        void AddFace(Vector3 a, Vector3 b, Vector3 c)
        {
            var looksOut = Vector3.Dot(Vector3.Cross(b - a, c - a), a + b + c) >= 0f;
            vertices.AddRange(looksOut ? [a, b, c] : [a, c, b]);
        }
    }

    private static Vector3 Upper(int side) => Corner(side, 0.38f, 0.18f);

    private static Vector3 Lower(int side) => Corner(side, 0.34f, -0.22f);

    private static Vector3 Corner(int side, float radius, float height)
    {
        var (sin, cos) = MathF.SinCos(side * MathF.Tau / Sides);
        return new(radius * cos, height, 0.85f * radius * sin);
    }
}
