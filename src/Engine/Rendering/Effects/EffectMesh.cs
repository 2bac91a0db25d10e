using System.Runtime.CompilerServices;

namespace Tarnu.Engine;

/// <summary>The triangles of all lines, trails and particles of one view, written anew each frame into arrays that only grow.</summary>
public sealed class EffectMesh
{
    private EffectVertex[] vertices = new EffectVertex[1024];
    private int[] indices = new int[4096];

    public int VertexCount { get; private set; }
    public int IndexCount { get; private set; }
    public ReadOnlySpan<EffectVertex> Vertices => vertices.AsSpan(0, VertexCount);
    public ReadOnlySpan<int> Indices => indices.AsSpan(0, IndexCount);

    public void Clear() => VertexCount = IndexCount = 0;

    /// <summary>Adds a vertex and returns its number.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public int Add(in EffectVertex vertex)
    {
        if (VertexCount == vertices.Length)
            Array.Resize(ref vertices, vertices.Length * 2);
        vertices[VertexCount] = vertex;
        return VertexCount++;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Triangle(int a, int b, int c)
    {
        if (IndexCount + 3 > indices.Length)
            Array.Resize(ref indices, indices.Length * 2);
        indices[IndexCount] = a;
        indices[IndexCount + 1] = b;
        indices[IndexCount + 2] = c;
        IndexCount += 3;
    }

    /// <summary>Adds a square that faces the viewer.</summary>
    /// <param name="radius">Metres from its middle to its edges.</param>
    /// <param name="degrees">How far it is turned in the picture.</param>
    /// <param name="color">Linear light, not yet multiplied by alpha.</param>
    /// <param name="glow">How much it adds light instead of covering what lies behind: 0 to 1.</param>
    public void AddSquare(Vector3 middle, float radius, float degrees, EffectShape shape, Color color, float glow, in EffectView view)
    {
        var (sin, cos) = MathF.SinCos(degrees * Maths.DegreesToRadians);
        AddPiece(middle, (view.Right * cos + view.Up * sin) * radius, (view.Up * cos - view.Right * sin) * radius, shape, color, glow,
            radius / view.PixelAt(middle));
    }

    /// <summary>Adds a piece that is drawn out along its way and shows its broad side.</summary>
    /// <param name="way">What it has covered lately, in metres. It ends at <paramref name="head"/>.</param>
    /// <inheritdoc cref="AddSquare"/>
    public void AddStreak(Vector3 head, Vector3 way, float radius, EffectShape shape, Color color, float glow, in EffectView view)
    {
        var along = way.Normalized();
        var across = Vector3.Cross(view.Toward(head), along).Normalized();
        AddPiece(head - way * 0.5f, across * radius, way * 0.5f + along * radius, shape, color, glow, radius / view.PixelAt(head));
    }

    private void AddPiece(Vector3 middle, Vector3 across, Vector3 upward, EffectShape shape, Color color, float glow, float pixels)
    {
        var vertex = new EffectVertex { Pixels = (Half)MathF.Min(pixels, 1000f), Shape = (Half)(float)shape };
        vertex.SetColor(color, glow);
        var first = VertexCount;
        for (var corner = 0; corner < 4; corner++)
        {
            float u = corner is 0 or 3 ? -1f : 1f, v = corner < 2 ? -1f : 1f;
            vertex.Position = middle + across * u + upward * v;
            (vertex.U, vertex.V) = ((Half)u, (Half)v);
            Add(vertex);
        }

        Triangle(first, first + 1, first + 2);
        Triangle(first, first + 2, first + 3);
    }
}
