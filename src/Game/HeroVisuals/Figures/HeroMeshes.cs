namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>The shapes from which the heroes' clothes and weapons are made.</summary>
internal static class HeroMeshes
{
    /// <summary>From a shoulder to the hand.</summary>
    public static readonly Mesh Sleeve = Shapes.Tube("Sleeve", 12,
        (new(0f, 0.09f, 0f), 0f), (new(0f, 0.06f, 0f), 0.08f), (new(0f, -0.02f, 0f), 0.115f), (new(0f, -0.24f, 0.01f), 0.1f),
        (new(0f, -0.36f, 0.06f), 0.115f), (new(0f, -0.37f, 0.065f), 0f));

    public static readonly Mesh Glove = Shapes.Tube("Glove", 10,
        (new(0f, 0.09f, -0.02f), 0f), (new(0f, 0.08f, -0.02f), 0.07f), (new(0f, 0.02f, 0f), 0.095f), (new(0f, -0.05f, 0.01f), 0.085f),
        (new(0f, -0.1f, 0.02f), 0f));

    /// <summary>From a hip down to the sole, 0.48 m below. The trousers are a shade of the boot's colour.</summary>
    public static readonly Mesh Leg = Shapes.Painted("Leg",
        new(Shapes.Tube("Trousers", 12, (new(0f, 0.06f, 0f), 0f), (new(0f, 0.02f, 0f), 0.13f), (new(0f, -0.18f, 0f), 0.135f),
            (new(0f, -0.34f, 0f), 0.1f), (new(0f, -0.36f, 0f), 0f)), new(0.35f, 0.38f, 0.45f)),
        new(Shapes.Tube("Boot", 12, (new(0f, 0.07f, -0.13f), 0f), (new(0f, 0.075f, -0.12f), 0.05f), (new(0f, 0.1f, -0.06f), 0.1f),
                (new(0f, 0.1f, 0.05f), 0.1f), (new(0f, 0.08f, 0.16f), 0.08f), (new(0f, 0.06f, 0.22f), 0.045f), (new(0f, 0.055f, 0.235f), 0f)),
            Color.White, new(0f, -0.48f, 0.03f), new(1.35f, 1f, 1.35f)));

    /// <summary>Trousers that hide where the body ends.</summary>
    public static readonly Mesh Hips = Shapes.Tube("Hips", 20,
        (new(0f, -0.42f, 0f), 0f), (new(0f, -0.4f, 0f), 0.12f), (new(0f, -0.26f, 0f), 0.27f), (new(0f, -0.08f, 0f), 0.36f),
        (new(0f, 0.08f, 0f), 0.38f));

    /// <summary>A fold of cloth, 1 wide and 1 long, hanging from its origin. It ends in two points, which the next fold covers.</summary>
    public static readonly Mesh Cloth = Shapes.Plate("Cloth", 0.16f, 0.75f, new(0f, -0.4f),
        new(-0.5f, 0.04f), new(0.5f, 0.04f), new(0.42f, -1.15f), new(0f, -0.88f), new(-0.42f, -1.15f));

    /// <summary>A ball of diameter 1 with few enough corners to wear.</summary>
    public static readonly Mesh Ball = Shapes.Tube("Ball", 20, [.. Enumerable.Range(0, 13).Select(i =>
    {
        var (sin, cos) = MathF.SinCos(MathF.PI * i / 12f);
        return (new Vector3(0f, -0.5f * cos, 0f), i % 12 == 0 ? 0f : 0.5f * sin);
    })]);

    /// <summary>A ring of cloth or fur around the y axis, of diameter 1.</summary>
    public static readonly Mesh Collar = Ring("Collar", 0.5f, 0.115f, 24);

    /// <summary>A thin ring around the y axis, of diameter 1.</summary>
    public static readonly Mesh Hoop = Ring("Hoop", 0.5f, 0.035f, 28);

    /// <summary>An open ring that thins out to both ends, standing in the x-y plane, of diameter 1.</summary>
    public static readonly Mesh Crescent = Arc("Crescent", 0.42f, 0.085f, 260f);

    /// <summary>A dark eye on the shining visor. Shape and tilt are the hero's temper.</summary>
    public static PaintedPart Eye(float side, float width, float height, float tilt)
        => new(Ball, new(0.03f, 0.04f, 0.09f), new(0.1f * side, 0.94f, 0.37f), new(width, height, 0.03f), new(0f, 0f, tilt * side));

    private static Mesh Ring(string name, float radius, float thickness, int steps)
    {
        var rings = new (Vector3, float)[steps + 1];
        for (var i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / steps);
            rings[i] = (new(cos * radius, 0f, sin * radius), thickness);
        }

        return Shapes.Tube(name, 8, rings);
    }

    private static Mesh Arc(string name, float radius, float thickness, float degrees)
    {
        const int Steps = 18;
        var rings = new (Vector3, float)[Steps + 1];
        for (var i = 0; i <= Steps; i++)
        {
            var at = (float)i / Steps;
            var (sin, cos) = MathF.SinCos((at - 0.5f) * degrees * Maths.DegreesToRadians - MathF.PI * 0.5f);
            rings[i] = (new(cos * radius, sin * radius, 0f), thickness * MathF.Sin(MathF.PI * at));
        }

        return Shapes.Tube(name, 8, rings);
    }
}
