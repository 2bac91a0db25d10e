using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Tarnu.Engine;

/// <summary>A mesh's copy in video memory.</summary>
internal sealed class GpuMesh(MeshStore store, int index, uint array, uint vertexBuffer, uint indexBuffer)
{
    public readonly MeshStore Store = store;
    public readonly int Index = index;
    public readonly uint Array = array;
    public readonly uint VertexBuffer = vertexBuffer;
    public readonly uint IndexBuffer = indexBuffer;

    public int Version = -1;
    public bool IsWelded; // see MeshStore.Weld
    public uint BoneBuffer; // 0 for a mesh that does not bend
    public long LastSeen;
    public (int Start, int Count)[] Slots = []; // the indices of each slot, one after the other

    /// <summary>Stands for all slots at once.</summary>
    public const int AllSlots = 63;

    /// <param name="welded">Takes the second set of indices, which follows the first.</param>
    public (int Start, int Count) IndicesOf(int slot, bool welded)
    {
        var total = Slots[^1].Start + Slots[^1].Count;
        var (start, count) = slot == AllSlots ? (0, total) : Slots[slot];
        return (welded ? total + start : start, count);
    }
}

/// <summary>
/// Keeps copies of the meshes that are drawn. A copy that has not been drawn for a while is freed, so meshes need no
/// disposing.
/// </summary>
/// <param name="instances">The buffer with the numbers of the instances' records.</param>
internal sealed unsafe class MeshStore(GL gl, uint instances)
{
    /// <summary>The vertex attribute that holds the number of an instance's record.</summary>
    public const uint InstanceAttribute = 4;

    private const uint OutlineAttribute = 5;
    private const uint BoneAttribute = 6;

    private const int IdleFrames = 1800;

    private struct Vertex
    {
        public Vector3 Position;
        public Vector3 Normal;
        public Vector2 Uv;
        public uint Color;
        public uint Outward; // where the outline grows
    }

    private readonly List<GpuMesh?> copies = [];
    private Vertex[] vertices = new Vertex[1024];
    private uint[] indices = new uint[4096];
    private uint[] twins = new uint[1024]; // for each vertex, the first that always lies at the same place
    private readonly Dictionary<Vector3, (int First, Vector3 Normals)> corners = []; // the normals are summed
    private long frame;

    /// <param name="welded">Whether its outline or its shadow will be drawn, which asks for a little more work on each change.</param>
    public GpuMesh Get(Mesh mesh, bool welded = false)
    {
        var copy = mesh.Gpu;
        if (copy == null || copy.Store != this || copy.Version != mesh.Version || (welded && !copy.IsWelded))
            copy = Upload(mesh, welded);
        copy.LastSeen = frame;
        return copy;
    }

    public void NextFrame()
    {
        if (++frame % IdleFrames != 0)
            return;
        for (var i = 0; i < copies.Count; i++)
        {
            if (copies[i] is not { } copy || copy.LastSeen > frame - IdleFrames)
                continue;
            copy.Version = -2; // a mesh that comes back is uploaded anew
            gl.DeleteVertexArray(copy.Array);
            gl.DeleteBuffer(copy.VertexBuffer);
            gl.DeleteBuffer(copy.IndexBuffer);
            if (copy.BoneBuffer != 0)
                gl.DeleteBuffer(copy.BoneBuffer);
            copies[i] = null;
        }
    }

    private GpuMesh Upload(Mesh mesh, bool welded)
    {
        var copy = mesh.Gpu;
        if (copy == null || copy.Store != this || copies[copy.Index] != copy)
            mesh.Gpu = copy = Create();
        copy.Version = mesh.Version;
        copy.IsWelded |= welded; // a changed mesh keeps it, and is uploaded once

        var count = FillVertices(mesh);
        if (copy.IsWelded)
            Weld(mesh, count);
        gl.BindVertexArray(copy.Array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, copy.VertexBuffer);
        gl.BufferData<Vertex>(BufferTargetARB.ArrayBuffer, vertices.AsSpan(0, count), BufferUsageARB.DynamicDraw);
        if (mesh.Bones.Length == count && count > 0)
            UploadBones(mesh, copy);
        var indexCount = FillIndices(mesh, copy, count); // may replace the array
        if (copy.IsWelded)
            indexCount = AddWeldedIndices(indexCount);
        gl.BufferData<uint>(BufferTargetARB.ElementArrayBuffer, indices.AsSpan(0, indexCount), BufferUsageARB.DynamicDraw);
        return copy;
    }

    private GpuMesh Create()
    {
        var free = copies.IndexOf(null);
        if (free < 0)
        {
            free = copies.Count;
            copies.Add(null);
        }

        var copy = new GpuMesh(this, free, gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
        copies[free] = copy;
        gl.BindVertexArray(copy.Array);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, copy.IndexBuffer);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, copy.VertexBuffer);
        var stride = (uint)sizeof(Vertex);
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, stride, (void*)0);
        gl.VertexAttribPointer(1, 3, VertexAttribPointerType.Float, false, stride, (void*)12);
        gl.VertexAttribPointer(2, 2, VertexAttribPointerType.Float, false, stride, (void*)24);
        gl.VertexAttribPointer(3, 4, VertexAttribPointerType.UnsignedByte, true, stride, (void*)32);
        gl.VertexAttribPointer(OutlineAttribute, 4, VertexAttribPointerType.Byte, true, stride, (void*)36);
        for (var i = 0u; i <= OutlineAttribute; i++)
            gl.EnableVertexAttribArray(i);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, instances);
        gl.VertexAttribIPointer(InstanceAttribute, 1, VertexAttribIType.Int, 0, (void*)0);
        gl.VertexAttribDivisor(InstanceAttribute, 1);
        return copy;
    }

    private void UploadBones(Mesh mesh, GpuMesh copy)
    {
        if (copy.BoneBuffer == 0)
            copy.BoneBuffer = gl.GenBuffer();
        var bones = new uint[mesh.Bones.Length];
        for (var i = 0; i < bones.Length; i++)
        {
            var bone = mesh.Bones[i];
            bones[i] = bone.First | (uint)bone.Second << 8 | (uint)(Maths.Clamp01(bone.OfFirst) * 255f + 0.5f) << 16;
        }

        gl.BindBuffer(BufferTargetARB.ArrayBuffer, copy.BoneBuffer);
        gl.BufferData<uint>(BufferTargetARB.ArrayBuffer, bones, BufferUsageARB.StaticDraw);
        gl.VertexAttribIPointer(BoneAttribute, 4, VertexAttribIType.UnsignedByte, sizeof(uint), (void*)0);
        gl.EnableVertexAttribArray(BoneAttribute);
    }

    private int FillVertices(Mesh mesh)
    {
        var places = mesh.Vertices;
        var normals = mesh.Normals;
        var uvs = mesh.Uvs;
        var colors = mesh.Colors;
        if (vertices.Length < places.Length)
            vertices = new Vertex[Math.Max(places.Length, vertices.Length * 2)];
        for (var i = 0; i < places.Length; i++)
        {
            vertices[i] = new()
            {
                Position = places[i],
                Normal = i < normals.Length ? normals[i] : Vectors.Up,
                Uv = i < uvs.Length ? uvs[i] : default,
                Color = i < colors.Length ? Pack(colors[i]) : uint.MaxValue,
            };
        }

        return places.Length;
    }

    /// <summary>
    /// The corner of a box is three vertices, each with a normal of its own. For the outline they must move the same way, or it tears.
    /// Neither an outline nor a shadow needs the normal, so they draw with one vertex for all three: a quarter of the work in a model.
    /// </summary>
    private void Weld(Mesh mesh, int count)
    {
        corners.Clear();
        if (twins.Length < count)
            twins = new uint[vertices.Length];
        var bones = mesh.Bones;
        for (var i = 0; i < count; i++)
        {
            ref var corner = ref CollectionsMarshal.GetValueRefOrAddDefault(corners, vertices[i].Position, out var isKnown);
            corner = (isKnown ? corner.First : i, corner.Normals + vertices[i].Normal);
            twins[i] = (uint)(bones.Length != count || bones[i] == bones[corner.First] ? corner.First : i);
        }

        foreach (ref var vertex in vertices.AsSpan(0, count))
        {
            var way = corners[vertex.Position].Normals.Normalized();
            way = (way == Vector3.Zero ? vertex.Normal : way) * 127f;
            vertex.Outward = (byte)(sbyte)way.X | (uint)(byte)(sbyte)way.Y << 8 | (uint)(byte)(sbyte)way.Z << 16;
        }
    }

    private int FillIndices(Mesh mesh, GpuMesh copy, int vertexCount)
    {
        if (copy.Slots.Length != mesh.SlotCount)
            copy.Slots = new (int, int)[mesh.SlotCount];
        var total = 0;
        for (var slot = 0; slot < mesh.SlotCount; slot++)
        {
            var triangles = mesh.TrianglesOf(slot);
            if (indices.Length < total + triangles.Length)
                Array.Resize(ref indices, Math.Max(total + triangles.Length, indices.Length * 2));
            copy.Slots[slot] = (total, triangles.Length);
            foreach (var vertex in triangles)
                indices[total++] = (uint)vertex < (uint)vertexCount ? (uint)vertex : 0; // a driver may crash on anything else
        }

        return total;
    }

    /// <returns>How many indices there are now.</returns>
    private int AddWeldedIndices(int count)
    {
        if (indices.Length < count * 2)
            Array.Resize(ref indices, count * 2);
        for (var i = 0; i < count; i++)
            indices[count + i] = twins[indices[i]];
        return count * 2;
    }

    private static uint Pack(Color color)
    {
        var bytes = Vector4.Clamp(color, Vector4.Zero, Vector4.One) * 255f + new Vector4(0.5f);
        return (uint)bytes.X | (uint)bytes.Y << 8 | (uint)bytes.Z << 16 | (uint)bytes.W << 24;
    }
}
