using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Tarnu.Engine;

/// <summary>A mesh of a transparent queue, and where it belongs among lines, decals and particles.</summary>
internal readonly record struct TransparentMesh(DrawingOrder Order, int Group, int Record);

/// <summary>
/// Draws every mesh of the scene. <see cref="Gather"/> walks through the scene once and writes one record for each material slot
/// in sight; the passes then only list record numbers, and draw all alike bodies with one call.
/// </summary>
internal sealed unsafe partial class MeshPass
{
    // Round bodies whose box has a smaller half diagonal on the screen use their low-detail mesh: its corners
    // then miss the true outline by a pixel at most.
    private const float CoarsePixels = 27f;

    // Without a graphics card the driver's threads fill the pixels of what has been flushed while this one goes through the next
    // corners. So the large bodies come first there, and are flushed soon. More flushes only make this thread wait.
    private const int TrianglesToFlush = 8000;

    private readonly GraphicsSystem graphics;
    private readonly GL gl;
    private readonly MeshStore meshes;
    private readonly DrawList solid = new(), outlines = new(), shadows = new(), transparent = new();
    private readonly List<TransparentMesh> transparentMeshes = [];
    private readonly TextureBuffer recordBuffer, boneBuffer;
    private readonly uint instanceBuffer;
    private readonly bool hasBaseInstance;

    // Large enough for every fight: see TextureBuffer.Fill.
    private DrawRecord[] records = new DrawRecord[1024];
    private int recordCount;
    private Vector4[] boneRows = new Vector4[4096]; // three for each bone
    private int boneRowCount;
    private int[] instances = new int[4096];
    private int instanceCount;
    private int transparentStart; // of their record numbers among the instances

    public MeshPass(GraphicsSystem graphics)
    {
        this.graphics = graphics;
        gl = graphics.Gl;
        instanceBuffer = gl.GenBuffer();
        hasBaseInstance = gl.IsExtensionPresent("GL_ARB_base_instance");
        meshes = new(gl, instanceBuffer);
        recordBuffer = new(gl, ShaderLibrary.RecordUnit, SizedInternalFormat.Rgba32ui);
        boneBuffer = new(gl, ShaderLibrary.BoneUnit, SizedInternalFormat.Rgba32f);
    }

    /// <summary>In drawing order.</summary>
    public IReadOnlyList<TransparentMesh> Transparent => transparentMeshes;

    public int RecordCount => recordCount;

    /// <summary>Finds what the view and the sun see. Calls OpenGL only for meshes that have changed.</summary>
    public void Gather(RenderView view, RenderView? sun, LightList lights)
    {
        recordCount = 0;
        boneRowCount = 0;
        solid.Clear();
        outlines.Clear();
        shadows.Clear();
        transparent.Clear();
        transparentMeshes.Clear();
        meshes.NextFrame();
        foreach (var component in graphics.App.Scene.Family<MeshRenderer>())
        {
            var renderer = Unsafe.As<MeshRenderer>(component);
            if (!renderer.IsOn || renderer.Mesh is not { } mesh || (view.Layers >> renderer.Owner.Layer & 1) == 0)
                continue;
            if (renderer.Details is { } details && (renderer.LevelMask >> details.LevelSeenFrom(view.Position, view.Slope) & 1) == 0)
                continue;
            var bounds = renderer.Bounds;
            var isSeen = view.Sees(bounds);
            var throwsShadow = sun != null && renderer.CastsShadow && sun.Sees(bounds);
            if (isSeen || throwsShadow)
                Add(renderer, mesh, bounds, view, isSeen, throwsShadow, lights);
        }

        instanceCount = shadows.Write(ref instances, 0);
        instanceCount = solid.Write(ref instances, instanceCount, largeFirst: graphics.IsSoftware);
        instanceCount = outlines.Write(ref instances, instanceCount);
        SortTransparent();
    }

    private void Add(MeshRenderer renderer, Mesh mesh, in Bounds bounds, RenderView view, bool isSeen, bool throwsShadow, LightList lights)
    {
        ref readonly var world = ref renderer.Owner.World;
        var radius = bounds.Extents.Length();
        var distance = Vector3.Dot(bounds.Center - view.Position, view.Forward);
        var drawn = mesh.Coarse != null && radius < CoarsePixels * view.PixelSize * distance ? mesh.Coarse : mesh;
        var shape = meshes.Get(drawn);
        var isMirrored = world.GetDeterminant() < 0f;
        var chosen = isSeen ? lights.Choose(bounds, renderer.Owner.Layer) : 0ul;
        var lamps = look > 0 || chosen >> lights.DistantCount != 0 ? Features.Lamps : Features.None; // a graphics card skips them by itself
        var materials = renderer.SharedMaterials;
        var slots = Math.Min(materials.Length, shape.Slots.Length);
        var firstBone = renderer is SkinnedMeshRenderer skinned ? AddBones(skinned) : 0;
        var (solidSlots, solidRecord) = (0u, 0);
        for (var slot = 0; slot < slots; slot++)
        {
            if (shape.Slots[slot].Count == 0)
                continue;
            var material = materials[slot] ?? Material.Default;
            if (recordCount == records.Length)
                Array.Resize(ref records, recordCount * 2);
            ref var record = ref records[recordCount];
            renderer.Resolve(slot, material, out record.Values);
            if (record.Values.OcclusionFade <= 0f)
                continue;

            record.WorldX = new(world.M11, world.M21, world.M31, world.M41);
            record.WorldY = new(world.M12, world.M22, world.M32, world.M42);
            record.WorldZ = new(world.M13, world.M23, world.M33, world.M43);
            record.Lights = chosen;
            record.Seed = renderer.Owner.Id;
            record.Body = (renderer.ReceivesShadow ? 1 : 0) + 2 * firstBone;

            var surface = material.Shader.HasSurfaces ? Math.Clamp((int)record.Values.SurfaceClass, 0, 3) : material.Shader.FixedSurface;
            if (material.Queue > RenderQueue.Sky)
            {
                if (isSeen)
                    transparentMeshes.Add(new(new(material.Queue, renderer.SortingOrder, distance),
                        Place(transparent, Stage.Body, shape, slot, isMirrored, material, surface, lamps), recordCount));
            }
            else
            {
                var fading = record.Values.OcclusionFade < 1f || record.Values.NearCameraFadeStart > MathF.Max(distance - radius, 0f)
                    ? Features.Dithers
                    : Features.None;
                if (isSeen)
                    solid.Add(Place(solid, Stage.Body, shape, slot, isMirrored, material, surface, lamps | fading), recordCount, radius);
                if (isSeen && material.Shader.HasOutline && material.DrawsOutline && record.Values.OutlineWidth > 0f)
                    outlines.Add(Place(outlines, Stage.Outline, meshes.Get(drawn, welded: true), slot, isMirrored, material, features: fading),
                        recordCount, radius);
                (solidSlots, solidRecord) = (solidSlots | 1u << slot, recordCount);
            }

            recordCount++;
        }

        if (throwsShadow && solidSlots != 0)
            AddShadow(meshes.Get(mesh.Coarse ?? mesh, welded: true), solidSlots, solidRecord, isMirrored, radius);
    }

    /// <summary>A shadow has no material, so a body that is solid all over needs only one call.</summary>
    /// <param name="slots">One bit for each that is solid.</param>
    private void AddShadow(GpuMesh shape, uint slots, int record, bool isMirrored, float radius)
    {
        if (BitOperations.PopCount(slots) == shape.Slots.Length)
        {
            shadows.Add(Place(shadows, Stage.Shadow, shape, GpuMesh.AllSlots, isMirrored, Material.Default), record, radius);
            return;
        }

        for (; slots != 0; slots &= slots - 1)
            shadows.Add(Place(shadows, Stage.Shadow, shape, BitOperations.TrailingZeroCount(slots), isMirrored, Material.Default), record, radius);
    }

    /// <returns>The number of the first.</returns>
    private int AddBones(SkinnedMeshRenderer renderer)
    {
        var first = boneRowCount;
        boneRowCount += renderer.Bones.Length * 3;
        if (boneRows.Length < boneRowCount)
            Array.Resize(ref boneRows, boneRowCount * 2);
        renderer.WriteBones(boneRows.AsSpan(first));
        return first / 3;
    }

    private void SortTransparent()
    {
        transparentStart = instanceCount;
        if (transparentMeshes.Count == 0)
            return;
        transparentMeshes.Sort(static (a, b) => a.Order.CompareTo(b.Order) is not 0 and var order ? order : a.Record.CompareTo(b.Record));
        if (instances.Length < instanceCount + transparentMeshes.Count)
            Array.Resize(ref instances, (instanceCount + transparentMeshes.Count) * 2);
        foreach (var mesh in transparentMeshes)
            instances[instanceCount++] = mesh.Record;
    }

    /// <summary>Hands the frame's records to the shaders.</summary>
    public void Upload()
    {
        recordBuffer.Fill(records, recordCount);
        boneBuffer.Fill(boneRows, boneRowCount);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, instanceBuffer);
        gl.BufferData<int>(BufferTargetARB.ArrayBuffer, instances.AsSpan(0, Math.Max(instanceCount, 1)), BufferUsageARB.StreamDraw);
        BindRecords();
    }

    public void BindRecords()
    {
        recordBuffer.Bind();
        boneBuffer.Bind();
    }

    public void DrawShadows() => Draw(shadows);

    public void DrawSolid() => Draw(solid, graphics.IsSoftware ? TrianglesToFlush : int.MaxValue);

    public void DrawOutlines() => Draw(outlines);

    /// <summary>Draws neighbours of <see cref="Transparent"/>, all alike ones in a row with one call.</summary>
    public void DrawTransparent(int first, int count)
    {
        var bound = (ShaderProgram?)null;
        for (var end = first + count; first < end;)
        {
            var next = first + 1;
            while (next < end && transparentMeshes[next].Group == transparentMeshes[first].Group)
                next++;
            Draw(ref transparent[transparentMeshes[first].Group], transparentStart + first, next - first, ref bound);
            first = next;
        }
    }

    private void Draw(DrawList list, int trianglesToFlush = int.MaxValue)
    {
        var bound = (ShaderProgram?)null;
        var before = graphics.Statistics.Triangles;
        foreach (var place in list.Order)
        {
            ref var group = ref list[place];
            Draw(ref group, group.Start, group.Count, ref bound);
            if (graphics.Statistics.Triangles - before < trianglesToFlush)
                continue;
            gl.Flush();
            trianglesToFlush = int.MaxValue;
        }
    }

    private void Draw(ref DrawGroup group, int start, int count, ref ShaderProgram? bound)
    {
        if (bound != group.Program)
            gl.UseProgram((bound = group.Program).Handle);
        gl.FrontFace(group.IsMirrored ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
        gl.BindVertexArray(group.Mesh.Array);
        var (first, indexCount) = group.Mesh.IndicesOf(group.Slot, group.IsWelded);
        var indices = (void*)(first * sizeof(uint));
        if (hasBaseInstance)
        {
            gl.DrawElementsInstancedBaseInstance(PrimitiveType.Triangles, (uint)indexCount, DrawElementsType.UnsignedInt, indices,
                (uint)count, (uint)start);
        }
        else
        {
            // Only here, because drivers that draw with the processor compile a program anew for an array whose attributes keep moving.
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, instanceBuffer);
            gl.VertexAttribIPointer(MeshStore.InstanceAttribute, 1, VertexAttribIType.Int, 0, (void*)(start * sizeof(int)));
            gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)indexCount, DrawElementsType.UnsignedInt, indices, (uint)count);
        }

        graphics.Count(indexCount / 3 * count);
    }
}
