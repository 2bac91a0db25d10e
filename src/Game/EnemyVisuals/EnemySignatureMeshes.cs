namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>Shapes that belong to enemies alone. Built on first use and shared by all.</summary>
public static class EnemySignatureMeshes
{
    private const int Sides = 6;

    private static readonly Lazy<Mesh> ClawL = new(static () => BuildClaw(-1f));
    private static readonly Lazy<Mesh> ClawR = new(static () => BuildClaw(1f));
    private static readonly Lazy<Mesh> Gem = new(BuildRune);

    /// <summary>A claw as large as a cube that curves forward and outward.</summary>
    public static Mesh LeftClaw => ClawL.Value;

    /// <inheritdoc cref="LeftClaw"/>
    public static Mesh RightClaw => ClawR.Value;

    /// <summary>A cut stone as large as a cube.</summary>
    public static Mesh Rune => Gem.Value;

    /// <summary>The finer shape that takes the place of a plain cube of a body, if there is one.</summary>
    public static Mesh? ReplacementFor(EnemyArchetype archetype, string partName, Mesh source)
        => !IsPlainCube(source) ? null : (archetype, partName) switch
        {
            (EnemyArchetype.Chaser, "Rift Claw L" or "Claw L") => LeftClaw,
            (EnemyArchetype.Chaser, "Rift Claw R" or "Claw R") => RightClaw,
            (EnemyArchetype.RuneCaster, "Rune Shard") => Rune,
            _ => null,
        };

    /// <summary>Whether a part still has the shape that every new cube begins with.</summary>
    public static bool IsPlainCube(Mesh? mesh) => mesh is { Name: "Cube", Vertices.Length: 24 };

    private static Mesh BuildClaw(float side) => Build($"Tovrin Hooked Rift Claw {(side < 0f ? "L" : "R")}", side,
        new(-0.06f * side, 0.5f, -0.2f), new(0.18f * side, -0.5f, 0.49f),
        (new(-0.06f * side, 0.5f, -0.2f), 0.3f), (new(-0.04f * side, 0.2f, -0.12f), 0.38f), (new(0.03f * side, -0.15f, 0.12f), 0.24f),
        (new(0.12f * side, -0.38f, 0.32f), 0.1f));

    private static Mesh BuildRune() => Build("Tovrin Faceted Orbit Rune", 1f, new(-0.08f, 0.5f, 0f), new(0.12f, -0.5f, 0f),
        (new(0f, 0.18f, 0f), 0.36f), (new(0f, -0.12f, 0f), 0.5f));

    /// <summary>A closed body of flat faces around level rings, from a point above the first to one below the last.</summary>
    /// <param name="mirror">-1 gives the mirror image in x.</param>
    private static Mesh Build(string name, float mirror, Vector3 top, Vector3 tip, params ReadOnlySpan<(Vector3 Center, float Radius)> rings)
    {
        var corners = new Vector3[rings.Length, Sides];
        for (var ring = 0; ring < rings.Length; ring++)
        {
            for (var side = 0; side < Sides; side++)
            {
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / Sides);
                corners[ring, side] = rings[ring].Center + new Vector3(cos * mirror, 0f, sin) * rings[ring].Radius;
            }
        }

        var vertices = new List<Vector3>();
        var last = rings.Length - 1;
        for (var side = 0; side < Sides; side++)
        {
            var next = (side + 1) % Sides;
            Face(top, corners[0, side], corners[0, next]);
            for (var ring = 0; ring < last; ring++)
            {
                Face(corners[ring, side], corners[ring + 1, side], corners[ring + 1, next]);
                Face(corners[ring, side], corners[ring + 1, next], corners[ring, next]);
            }

            Face(tip, corners[last, next], corners[last, side]);
        }

        return new(name, vertices.ToArray(), [.. Enumerable.Range(0, vertices.Count)]);

        void Face(Vector3 a, Vector3 b, Vector3 c) => vertices.AddRange(mirror > 0f ? [a, c, b] : [a, b, c]);
    }
}
