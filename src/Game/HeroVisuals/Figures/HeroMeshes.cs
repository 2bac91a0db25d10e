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

    /// <summary>From a hip down into the boot.</summary>
    public static readonly Mesh Leg = Shapes.Tube("Leg", 12,
        (new(0f, 0.06f, 0f), 0f), (new(0f, 0.02f, 0f), 0.13f), (new(0f, -0.18f, 0f), 0.135f), (new(0f, -0.34f, 0f), 0.1f),
        (new(0f, -0.36f, 0f), 0f));

    /// <summary>Stands on its origin and points forward.</summary>
    public static readonly Mesh Boot = Shapes.Tube("Boot", 12,
        (new(0f, 0.07f, -0.13f), 0f), (new(0f, 0.075f, -0.12f), 0.05f), (new(0f, 0.1f, -0.06f), 0.1f), (new(0f, 0.1f, 0.05f), 0.1f),
        (new(0f, 0.08f, 0.16f), 0.08f), (new(0f, 0.06f, 0.22f), 0.045f), (new(0f, 0.055f, 0.235f), 0f));

    /// <summary>Trousers that hide where the body ends.</summary>
    public static readonly Mesh Hips = Shapes.Tube("Hips", 20,
        (new(0f, -0.42f, 0f), 0f), (new(0f, -0.4f, 0f), 0.12f), (new(0f, -0.26f, 0f), 0.27f), (new(0f, -0.08f, 0f), 0.36f),
        (new(0f, 0.08f, 0f), 0.38f));

    /// <summary>A fold of cloth, 1 wide and 1 long, hanging from its origin.</summary>
    public static readonly Mesh Cloth = Shapes.Plate("Cloth", 0.16f, 0.8f, new(0f, -0.5f),
        new(-0.5f, 0.04f), new(0.5f, 0.04f), new(0.47f, -1.04f), new(-0.47f, -1.04f));

    /// <summary>The last fold, cut to two points.</summary>
    public static readonly Mesh ClothEnd = Shapes.Plate("Cloth End", 0.16f, 0.75f, new(0f, -0.4f),
        new(-0.5f, 0.04f), new(0.5f, 0.04f), new(0.42f, -1.15f), new(0f, -0.8f), new(-0.42f, -1.15f));

    /// <summary>A ring of cloth or fur around the y axis, of diameter 1.</summary>
    public static readonly Mesh Collar = Ring("Collar", 0.5f, 0.115f, 24);

    /// <summary>A thin ring around the y axis, of diameter 1.</summary>
    public static readonly Mesh Hoop = Ring("Hoop", 0.5f, 0.035f, 28);

    /// <summary>An open ring that thins out to both ends, standing in the x-y plane, of diameter 1.</summary>
    public static readonly Mesh Crescent = Arc("Crescent", 0.42f, 0.085f, 260f);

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
