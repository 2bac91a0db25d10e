using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>Which bones a vertex follows, by their numbers, and how much of it belongs to the first.</summary>
public readonly record struct BoneWeight(byte First, byte Second, float OfFirst);

/// <summary>
/// A shape of triangles. It can be rewritten at any time; reused lists keep that free of allocations.
/// A triangle (a, b, c) faces along (b − a) × (c − a).
/// </summary>
public sealed class Mesh(string name = "Mesh")
{
    private readonly List<Vector3> vertices = [];
    private readonly List<Vector3> normals = [];
    private readonly List<Vector2> uvs = [];
    private readonly List<Color> colors = [];
    private readonly List<BoneWeight> bones = [];
    private readonly List<List<int>> slots = [[]];

    public Mesh(string name, ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> triangles) : this(name)
    {
        Vertices = vertices;
        Triangles = triangles;
        RecomputeNormals();
    }

    public string Name => name;

    public ReadOnlySpan<Vector3> Vertices
    {
        get => CollectionsMarshal.AsSpan(vertices);
        set
        {
            Write(vertices, value);
            Bounds = Bounds.Around(value);
        }
    }

    /// <summary>One for each vertex. Missing ones point up.</summary>
    public ReadOnlySpan<Vector3> Normals { get => CollectionsMarshal.AsSpan(normals); set => Write(normals, value); }

    public ReadOnlySpan<Vector2> Uvs { get => CollectionsMarshal.AsSpan(uvs); set => Write(uvs, value); }

    /// <summary>Multiply the material's colour. Missing ones are white.</summary>
    public ReadOnlySpan<Color> Colors { get => CollectionsMarshal.AsSpan(colors); set => Write(colors, value); }

    /// <summary>One for each vertex of a mesh that bends, none for others.</summary>
    public ReadOnlySpan<BoneWeight> Bones { get => CollectionsMarshal.AsSpan(bones); set => Write(bones, value); }

    /// <summary>Three vertex numbers for each triangle of the first slot.</summary>
    public ReadOnlySpan<int> Triangles { get => TrianglesOf(0); set => SetTriangles(0, value); }

    /// <summary>Parts that can wear materials of their own.</summary>
    public int SlotCount => slots.Count;

    /// <summary>Rises with every change.</summary>
    public int Version { get; private set; }

    public Bounds Bounds { get; private set; }

    /// <summary>A low-detail version for bodies that are small on the screen.</summary>
    internal Mesh? Coarse { get; init; }

    /// <summary>The copy in video memory, kept by the graphics system.</summary>
    internal GpuMesh? Gpu { get; set; }

    public ReadOnlySpan<int> TrianglesOf(int slot) => CollectionsMarshal.AsSpan(slots[slot]);

    public void SetTriangles(int slot, ReadOnlySpan<int> triangles)
    {
        while (slots.Count <= slot)
            slots.Add([]);
        Write(slots[slot], triangles);
    }

    /// <summary>Empties the mesh and keeps its lists.</summary>
    public void Clear()
    {
        vertices.Clear();
        normals.Clear();
        uvs.Clear();
        colors.Clear();
        bones.Clear();
        foreach (var slot in slots)
            slot.Clear();
        Bounds = default;
        Version++;
    }

    /// <summary>Gives every vertex the mean direction of its triangles, larger ones counting more.</summary>
    public void RecomputeNormals()
    {
        CollectionsMarshal.SetCount(normals, vertices.Count);
        var sums = CollectionsMarshal.AsSpan(normals);
        sums.Clear();
        foreach (var slot in slots)
        {
            for (var i = 0; i + 2 < slot.Count; i += 3)
            {
                var (a, b, c) = (slot[i], slot[i + 1], slot[i + 2]);
                var facing = Vector3.Cross(vertices[b] - vertices[a], vertices[c] - vertices[a]);
                sums[a] += facing;
                sums[b] += facing;
                sums[c] += facing;
            }
        }

        foreach (ref var normal in sums)
        {
            var length = normal.Length(); // tiny triangles have tiny sums, and still a direction
            normal = length > 0f ? normal / length : Vectors.Up;
        }

        Version++;
    }

    /// <summary>The boxes around what follows each bone, in the bone's own space.</summary>
    internal Bounds[] BoxesOf(Matrix4x4[] toBones)
    {
        var boxes = new Bounds[toBones.Length];
        for (var bone = 0; bone < boxes.Length; bone++)
        {
            var followers = new List<Vector3>();
            for (var i = 0; i < bones.Count; i++)
                if ((bones[i].First == bone && bones[i].OfFirst > 0.3f) || (bones[i].Second == bone && bones[i].OfFirst < 0.7f))
                    followers.Add(Vector3.Transform(vertices[i], toBones[bone]));
            boxes[bone] = Bounds.Around(CollectionsMarshal.AsSpan(followers));
        }

        return boxes;
    }

    private void Write<T>(List<T> list, ReadOnlySpan<T> values)
    {
        CollectionsMarshal.SetCount(list, values.Length);
        values.CopyTo(CollectionsMarshal.AsSpan(list));
        Version++;
    }
}
