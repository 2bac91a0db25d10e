/*
 * Checks the meshes that are built in code for the temple and its runes. One test compares
 * triangle count and bounds with fixed numbers and asks twice for the same instance; the other
 * uses Volume to see that closed shapes are wound outward.
 */
namespace Pellwicks.Tovrin.Tests.World;

public sealed class StoneShapeTests
{
    /// <summary>
    /// Functions are listed instead of meshes, so that a mesh is first asked for inside the test,
    /// after its TestApp has been opened.
    /// </summary>
    public static TheoryData<Func<Mesh>, int, Vector3, Vector3> Shapes => new()
    {
        { () => EnvironmentGeometryMeshes.MasonryArch, 156, new(-1.25f, 0f, -0.28f), new(1.25f, 1.25f, 0.28f) },
        { () => EnvironmentGeometryMeshes.TempleColumn, 224, new(-0.5f, 0f, -0.5f), new(0.5f, 1f, 0.5f) },
        { () => EnvironmentGeometryMeshes.TemplePaving, 1280, new(-9.26f, 0.024f, -9.26f), new(9.26f, 0.024f, 9.26f) },
        { () => EnvironmentGeometryMeshes.BeveledBox, 44, new(-0.5f), new(0.5f) },
        { () => SealRuneGeometry.Rune, 104, new(-0.33f, -0.47f, -0.33f), new(0.33f, 0.47f, 0.33f) },
    };

    [Theory]
    [MemberData(nameof(Shapes), DisableDiscoveryEnumeration = true)]
    public void AreBuiltOnceAndAsLargeAsTheirBuildersExpect(Func<Mesh> shape, int triangles, Vector3 min, Vector3 max)
    {
        using var game = new TestApp();
        var mesh = shape();

        Assert.Same(mesh, shape());
        Assert.Equal(triangles, mesh.Triangles.Length / 3);
        Assert.True(Vector3.Distance(min, mesh.Bounds.Min) < 0.05f, $"{mesh.Bounds.Min}");
        Assert.True(Vector3.Distance(max, mesh.Bounds.Max) < 0.05f, $"{mesh.Bounds.Max}");
    }

    [Fact]
    public void ClosedShapesFaceOutward()
    {
        using var game = new TestApp();
        // A closed shape whose faces all look outward fills a space; one that is turned inside out would fill less than none.
        Assert.Equal(0.9f, Volume(EnvironmentGeometryMeshes.BeveledBox), 0.1f);
        Assert.Equal(0.48f, Volume(EnvironmentGeometryMeshes.MasonryArch), 0.03f);
        Assert.InRange(Volume(EnvironmentGeometryMeshes.FloatingCrag), 0.2f, 0.5f);
        Assert.InRange(Volume(EnvironmentGeometryMeshes.Crystal), 0.2f, 0.6f);
        Assert.InRange(Volume(SealRuneGeometry.Rune), 0.01f, 0.02f);
    }

    /// <summary>
    /// Adds the signed volume of the tetrahedra between the origin and the triangles, a·(b×c)/6.
    /// What lies outside the shape cancels out, so a unit cube gives 1, and -1 when turned inside
    /// out.
    /// </summary>
    private static float Volume(Mesh mesh)
    {
        var sum = 0f;
        var vertices = mesh.Vertices;
        var triangles = mesh.Triangles;
        for (var i = 0; i < triangles.Length; i += 3)
        {
            Vector3 a = vertices[triangles[i]], b = vertices[triangles[i + 1]], c = vertices[triangles[i + 2]];
            var facing = Vector3.Cross(b - a, c - a);
            // The winding must agree with the first corner's normal to within about 8 degrees.
            // Slivers with next to no area are let through, because their direction is mostly
            // rounding error.
            Assert.True(facing.Length() < 1e-7f || Vector3.Dot(facing.Normalized(), mesh.Normals[triangles[i]]) > 0.99f);
            sum += Vector3.Dot(a, Vector3.Cross(b, c)) / 6f;
        }

        return sum;
    }
}
