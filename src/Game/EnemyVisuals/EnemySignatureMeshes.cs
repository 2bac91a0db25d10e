namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>Shapes that belong to enemies alone. Built on first use and shared by all.</summary>
public static class EnemySignatureMeshes
{
    private static readonly Lazy<Mesh> Placeholder = new(static () => Primitives.MeshOf(Primitive.Sphere));

    public static Mesh LeftClaw => Placeholder.Value;
    public static Mesh RightClaw => Placeholder.Value;
    public static Mesh Rune => Placeholder.Value;

    /// <summary>The finer shape that takes the place of a plain cube of a body, if there is one.</summary>
    public static Mesh? ReplacementFor(EnemyArchetype archetype, string partName, Mesh source) => null;
}
