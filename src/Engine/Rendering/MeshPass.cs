using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Tarnu.Engine;

/// <summary>A mesh of a transparent queue, and where it belongs among lines, decals and particles.</summary>
internal readonly record struct TransparentMesh(int Queue, int SortingOrder, float Distance, int Group, int Record);

/// <summary>
/// Draws every mesh of the scene. <see cref="Gather"/> walks through the scene once and writes one record for each material slot
/// in sight; the passes then only list record numbers, and draw all alike bodies with one call.
/// </summary>
internal sealed unsafe class MeshPass
{
    // Round bodies whose box has a smaller half diagonal on the screen show their coarse twin: its corners
    // then miss the true outline by a pixel at most.
    private const float CoarsePixels = 27f;

    private static readonly Mesh Speck = new("Speck", [default, default, default], [0, 1, 2]); // covers no pixel

    private enum Stage { Body, Outline, Shadow }

    private readonly GL gl;
    private readonly App app;
    private readonly ShaderLibrary library;
    private readonly MeshStore meshes;
    private readonly TextureStore textures;
    private readonly List<Shader> shaders = [];
    private readonly DrawList solid = new(), outlines = new(), shadows = new(), transparent = new();
    private readonly List<TransparentMesh> transparentMeshes = [];
    private readonly Queue<(Stage Stage, Shader Shader, int Surface, bool Dithers)> coldSolid = [], coldBlending = [];
    private readonly uint recordBuffer, recordTexture, instanceBuffer;

    private DrawRecord[] records = new DrawRecord[1024];
    private int recordCount;
    private int[] instances = new int[4096];
    private int instanceCount;
    private int transparentStart; // of their record numbers among the instances
    private int look = -1;

    public MeshPass(GL gl, App app, ShaderLibrary library)
    {
        (this.gl, this.app, this.library) = (gl, app, library);
        meshes = new(gl);
        textures = new(gl);
        instanceBuffer = gl.GenBuffer();
        recordBuffer = gl.GenBuffer();
        recordTexture = gl.GenTexture();
        gl.BindBuffer(BufferTargetARB.TextureBuffer, recordBuffer);
        gl.BindTexture(TextureTarget.TextureBuffer, recordTexture);
        gl.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32ui, recordBuffer);
    }

    /// <summary>In drawing order: by queue, sorting order, then distance, far before near.</summary>
    public IReadOnlyList<TransparentMesh> Transparent => transparentMeshes;

    public int RecordCount => recordCount;
    public int DrawCalls { get; private set; }
    public int Triangles { get; private set; }

    /// <summary>Chooses the shaders' variants: 0, 1 or 2.</summary>
    public void SetLook(int value)
    {
        if (look == value)
            return;
        look = value;
        solid.Forget();
        outlines.Forget();
        shadows.Forget();
        transparent.Forget();
        ListColdPrograms();
    }

    /// <summary>Finds what the view and the sun see. Calls OpenGL only for meshes that have changed.</summary>
    public void Gather(RenderView view, RenderView? sun, LightList lights)
    {
        (recordCount, DrawCalls, Triangles) = (0, 0, 0);
        solid.Clear();
        outlines.Clear();
        shadows.Clear();
        transparent.Clear();
        transparentMeshes.Clear();
        meshes.NextFrame();
        foreach (var component in app.Scene.Family<MeshRenderer>())
        {
            var renderer = Unsafe.As<MeshRenderer>(component);
            if (!renderer.IsOn || renderer.Mesh is not { } mesh || (view.Layers >> renderer.Owner.Layer & 1) == 0)
                continue;
            var bounds = renderer.Bounds;
            var isSeen = view.Sees(bounds);
            var throwsShadow = sun != null && renderer.CastsShadow && sun.Sees(bounds);
            if (isSeen || throwsShadow)
                Add(renderer, mesh, bounds, view, isSeen, throwsShadow, lights);
        }

        instanceCount = shadows.Write(ref instances, 0);
        instanceCount = solid.Write(ref instances, instanceCount);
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
        var materials = renderer.SharedMaterials;
        var slots = Math.Min(materials.Length, shape.Slots.Length);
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
            record.ReceivesShadow = renderer.ReceivesShadow ? 1 : 0;

            var surface = material.Shader.HasSurfaces ? Math.Clamp((int)record.Values.SurfaceClass, 0, 3) : 0;
            if (material.Queue > RenderQueue.Sky)
            {
                if (isSeen)
                    transparentMeshes.Add(new(material.Queue, renderer.SortingOrder, distance,
                        Place(transparent, Stage.Body, shape, slot, isMirrored, material, surface, dithers: false), recordCount));
            }
            else
            {
                var dithers = record.Values.OcclusionFade < 1f || record.Values.NearCameraFadeStart > 0f;
                if (isSeen)
                    solid.Add(Place(solid, Stage.Body, shape, slot, isMirrored, material, surface, dithers), recordCount, radius);
                if (isSeen && material.Shader.HasOutline && material.DrawsOutline && record.Values.OutlineWidth > 0f)
                    outlines.Add(Place(outlines, Stage.Outline, meshes.Get(drawn, outlined: true), slot, isMirrored, material, 0, dithers), recordCount, radius);
                if (throwsShadow)
                {
                    var plain = meshes.Get(mesh.Coarse ?? mesh);
                    shadows.Add(Place(shadows, Stage.Shadow, plain, slot, isMirrored, Material.Default, 0, dithers: false), recordCount, radius);
                }
            }

            recordCount++;
        }
    }

    /// <summary>Finds the group of all that can be drawn by the same call.</summary>
    private int Place(DrawList list, Stage stage, GpuMesh shape, int slot, bool isMirrored, Material material, int surface, bool dithers)
    {
        var texture = material.Texture;
        var key = (ulong)(uint)shape.Index | (ulong)slot << 20 | (ulong)IndexOf(material.Shader) << 26
            | (texture == null ? 0 : (ulong)textures.Get(texture) << 34) | (ulong)surface << 60 | (isMirrored ? 1ul << 62 : 0) | (dithers ? 1ul << 63 : 0);
        var place = list.Place(key, shape, out var isNew);
        if (!isNew)
            return place;

        ref var group = ref list[place];
        group.Slot = slot;
        group.IsMirrored = isMirrored;
        group.Texture = texture == null ? 0 : textures.Get(texture);
        group.Program = ProgramOf(stage, material.Shader, surface, dithers, texture != null, blends: list == transparent);
        return place;
    }

    private ShaderProgram ProgramOf(Stage stage, Shader shader, int surface, bool dithers, bool hasPicture, bool blends)
    {
        if (stage == Stage.Shadow)
            return library.Get("Shadow.vert", "Shadow.frag");
        var defines = $"LOOK={look} SURFACE={surface}{(dithers ? " DITHERS" : "")}{(hasPicture ? " PICTURE" : "")}{(blends ? " BLENDS" : "")}";
        return stage == Stage.Outline ? library.Get("Outline.vert", "Outline.frag", defines) : library.Get("Body.vert", shader.Program + ".frag", defines);
    }

    /// <summary>
    /// Draws nothing with a program that the game will need soon. A driver finishes its work on a program only when it first draws
    /// with it, and that stops the picture for a moment: better one by one while the game begins than in the middle of a fight.
    /// </summary>
    public void WarmUp(bool blends)
    {
        var waiting = blends ? coldBlending : coldSolid;
        if (!waiting.TryDequeue(out var next))
            return;
        var bound = (ShaderProgram?)null;
        var speck = new DrawGroup
        {
            Mesh = meshes.Get(Speck), Program = ProgramOf(next.Stage, next.Shader, next.Surface, next.Dithers, hasPicture: false, blends),
        };
        Draw(ref speck, 0, 1, ref bound);
    }

    private void ListColdPrograms()
    {
        coldSolid.Clear();
        coldBlending.Clear();
        foreach (var dithers in (ReadOnlySpan<bool>)[false, true])
        {
            for (var surface = 0; surface < 4; surface++)
                coldSolid.Enqueue((Stage.Body, Shader.Tint, surface, dithers));
            coldSolid.Enqueue((Stage.Body, Shader.Toon, 0, dithers));
            coldSolid.Enqueue((Stage.Outline, Shader.Toon, 0, dithers));
        }

        foreach (var shader in (ReadOnlySpan<Shader>)[Shader.ContactShadow, Shader.Telegraph, Shader.Tint])
            coldBlending.Enqueue((Stage.Body, shader, 0, false));
    }

    private int IndexOf(Shader shader)
    {
        if (shader.Index < shaders.Count && shaders[shader.Index] == shader)
            return shader.Index;
        shader.Index = shaders.Count;
        shaders.Add(shader);
        return shader.Index;
    }

    private void SortTransparent()
    {
        transparentStart = instanceCount;
        if (transparentMeshes.Count == 0)
            return;
        transparentMeshes.Sort(static (a, b) => a.Queue != b.Queue ? a.Queue.CompareTo(b.Queue)
            : a.SortingOrder != b.SortingOrder ? a.SortingOrder.CompareTo(b.SortingOrder)
            : b.Distance.CompareTo(a.Distance));
        if (instances.Length < instanceCount + transparentMeshes.Count)
            Array.Resize(ref instances, (instanceCount + transparentMeshes.Count) * 2);
        foreach (var mesh in transparentMeshes)
            instances[instanceCount++] = mesh.Record;
    }

    /// <summary>Hands the frame's records to the shaders.</summary>
    public void Upload()
    {
        gl.BindBuffer(BufferTargetARB.TextureBuffer, recordBuffer);
        gl.BufferData<DrawRecord>(BufferTargetARB.TextureBuffer, records.AsSpan(0, Math.Max(recordCount, 1)), BufferUsageARB.StreamDraw);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, instanceBuffer);
        gl.BufferData<int>(BufferTargetARB.ArrayBuffer, instances.AsSpan(0, Math.Max(instanceCount, 1)), BufferUsageARB.StreamDraw);
        BindRecords();
    }

    public void BindRecords()
    {
        gl.ActiveTexture(TextureUnit.Texture0 + ShaderLibrary.RecordUnit);
        gl.BindTexture(TextureTarget.TextureBuffer, recordTexture);
    }

    public void DrawShadows() => Draw(shadows);

    public void DrawSolid() => Draw(solid);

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

    private void Draw(DrawList list)
    {
        var bound = (ShaderProgram?)null;
        foreach (var place in list.Order)
        {
            ref var group = ref list[place];
            Draw(ref group, group.Start, group.Count, ref bound);
        }
    }

    private void Draw(ref DrawGroup group, int start, int count, ref ShaderProgram? bound)
    {
        if (bound != group.Program)
            gl.UseProgram((bound = group.Program).Handle);
        if (group.Texture != 0)
        {
            gl.ActiveTexture(TextureUnit.Texture0 + ShaderLibrary.PictureUnit);
            gl.BindTexture(TextureTarget.Texture2D, group.Texture);
        }

        gl.FrontFace(group.IsMirrored ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
        gl.BindVertexArray(group.Mesh.Array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, instanceBuffer);
        gl.VertexAttribIPointer(MeshStore.InstanceAttribute, 1, VertexAttribIType.Int, 0, (void*)(start * sizeof(int)));
        var (first, indexCount) = group.Mesh.Slots[group.Slot];
        gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)indexCount, DrawElementsType.UnsignedInt, (void*)(first * sizeof(uint)), (uint)count);
        DrawCalls++;
        Triangles += indexCount / 3 * count;
    }
}
