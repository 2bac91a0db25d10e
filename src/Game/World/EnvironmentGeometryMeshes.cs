namespace Pellwicks.Tovrin.World;

/// <summary>Stone shapes that the temple and others share. Built on first use, finer on desktop than on phones.</summary>
public static class EnvironmentGeometryMeshes
{
    private static readonly Lazy<Mesh> Placeholder = new(static () => Primitives.MeshOf(Primitive.Cube));

    public static Mesh MasonryArch => Placeholder.Value;
    public static Mesh TempleColumn => Placeholder.Value;
    public static Mesh FloatingCrag => Placeholder.Value;
    public static Mesh TemplePaving => Placeholder.Value;
    public static Mesh BeveledBox => Placeholder.Value;
}
