namespace Pellwicks.Tovrin.Tests.Engine.Rendering;

public class MeshTests
{
    public static TheoryData<Primitive, float, float, float> Sizes => new()
    {
        { Primitive.Cube, 1f, 1f, 1f },
        { Primitive.Sphere, 1f, 1f, 1f },
        { Primitive.Capsule, 1f, 2f, 1f },
        { Primitive.Cylinder, 1f, 2f, 1f },
        { Primitive.Quad, 1f, 1f, 0f },
    };

    [Theory]
    [MemberData(nameof(Sizes))]
    public void PrimitivesHaveTheirSizeAndFaceOutward(Primitive primitive, float width, float height, float depth)
    {
        var mesh = Primitives.MeshOf(primitive);
        Assert.Equal(Vector3.Zero, Round(mesh.Bounds.Center));
        Assert.Equal(new Vector3(width, height, depth), Round(mesh.Bounds.Size));

        var area = 0f;
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            var (a, b, c) = (mesh.Triangles[i], mesh.Triangles[i + 1], mesh.Triangles[i + 2]);
            var facing = Vector3.Cross(mesh.Vertices[b] - mesh.Vertices[a], mesh.Vertices[c] - mesh.Vertices[a]);
            area += facing.Length() / 2f;
            Assert.True(Vector3.Dot(facing, mesh.Normals[a]) > 0f, $"triangle {i / 3} shows its back");
            if (primitive != Primitive.Quad)
                Assert.True(Vector3.Dot(facing, mesh.Vertices[a] + mesh.Vertices[b] + mesh.Vertices[c]) > 0f, $"triangle {i / 3} faces inward");
        }

        var expected = primitive switch
        {
            Primitive.Cube => 6f,
            Primitive.Sphere => MathF.PI,
            Primitive.Capsule => MathF.PI * 2f,
            Primitive.Cylinder => MathF.PI * 2.5f,
            _ => 1f,
        };
        Assert.InRange(area, expected * 0.98f, expected * 1.0001f); // a hole or a doubled face would show
    }

    [Fact]
    public void TheCubeCanBeToldFromOtherMeshes()
    {
        var cube = Primitives.MeshOf(Primitive.Cube);
        Assert.Equal(("Cube", 24), (cube.Name, cube.Vertices.Length));
        Assert.Equal(-Vectors.Forward, Primitives.MeshOf(Primitive.Quad).Normals[0]);
    }

    [Fact]
    public void ARewrittenMeshHasItsNewBoxAndNormals()
    {
        using var game = new TestApp();
        var renderer = game.Add<MeshRenderer>();
        renderer.Owner.Position = new(5f, 0f, 0f);
        renderer.Mesh = new("Flag", [new(0, 0, 0), new(0, 0, 1), new(1, 0, 0)], [0, 1, 2]);
        Assert.Equal(Vectors.Up, renderer.Mesh.Normals[1]);
        Assert.Equal(new(5.5f, 0f, 0.5f), renderer.Bounds.Center);

        renderer.Mesh.Vertices = [new(0, 0, 0), new(0, 4, 0), new(2, 0, 0)];
        renderer.Mesh.RecomputeNormals();
        renderer.Owner.LocalScale = new(2f, 1f, 1f);

        Assert.Equal(-Vectors.Forward, renderer.Mesh.Normals[1]);
        Assert.Equal(new Bounds(new(7f, 2f, 0f), new(4f, 4f, 0f)), renderer.Bounds); // in the same frame
    }

    private static Vector3 Round(Vector3 v) => new(MathF.Round(v.X, 3), MathF.Round(v.Y, 3), MathF.Round(v.Z, 3));
}
