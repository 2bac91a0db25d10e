namespace Pellwicks.Tovrin.World;

/// <summary>The rune of the seals, built on first use.</summary>
public static class SealRuneGeometry
{
    private static readonly Lazy<Mesh> Shape = new(Build);

    public static Mesh Rune => Shape.Value;

    public static Mesh Build() => Primitives.MeshOf(Primitive.Cylinder);
}
