using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Tarnu.Engine;

/// <summary>
/// Draws what is not solid: lines, trails, decals, particles, and meshes whose material lies in a transparent queue.
/// </summary>
internal sealed unsafe class TransparentPass
{
    private readonly record struct Effect(EffectRenderer Renderer, DrawingOrder Order);

    private readonly GraphicsSystem graphics;
    private readonly EffectMesh mesh = new();
    private readonly List<Effect> effects = [];
    private readonly List<int> ends = []; // of each effect's indices
    private readonly ShaderProgram program;
    private readonly uint array, vertexBuffer, indexBuffer;

    public TransparentPass(GraphicsSystem graphics)
    {
        this.graphics = graphics;
        program = graphics.Shaders.Get("Effect.vert", "Effect.frag");
        var gl = graphics.Gl;
        (array, vertexBuffer, indexBuffer) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
        gl.BindVertexArray(array);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indexBuffer);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertexBuffer);
        var stride = (uint)sizeof(EffectVertex);
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, stride, (void*)0);
        gl.VertexAttribPointer(1, 4, VertexAttribPointerType.HalfFloat, false, stride, (void*)12);
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.HalfFloat, false, stride, (void*)20);
        for (var i = 0u; i < 3; i++)
            gl.EnableVertexAttribArray(i);
    }

    /// <summary>
    /// Called after the sky with the HDR target bound (linear colours, multisampled), depth testing on, depth writes off,
    /// alpha blending on, culling off. Any state changed here is set anew before the next pass.
    /// </summary>
    public void Draw(RenderView view)
    {
        Gather(view);
        if (mesh.IndexCount > 0)
            Upload();

        // Meshes and effects lie in two sorted rows. Whatever follows one another in the same row is drawn at once.
        var meshes = graphics.Meshes.Transparent;
        int nextMesh = 0, nextEffect = 0;
        while (nextMesh < meshes.Count || nextEffect < effects.Count)
        {
            var first = nextMesh;
            while (nextMesh < meshes.Count && (nextEffect == effects.Count || IsBefore(meshes[nextMesh], effects[nextEffect])))
                nextMesh++;
            if (nextMesh > first)
                graphics.Meshes.DrawTransparent(first, nextMesh - first);

            first = nextEffect;
            while (nextEffect < effects.Count && (nextMesh == meshes.Count || !IsBefore(meshes[nextMesh], effects[nextEffect])))
                nextEffect++;
            if (nextEffect > first)
                DrawEffects(first == 0 ? 0 : ends[first - 1], ends[nextEffect - 1]);
        }
    }

    /// <summary>Finds the effects in sight and lets them write their triangles in drawing order.</summary>
    private void Gather(RenderView view)
    {
        effects.Clear();
        ends.Clear();
        mesh.Clear();
        foreach (var component in graphics.App.Scene.Family<EffectRenderer>())
        {
            var renderer = Unsafe.As<EffectRenderer>(component);
            if (!renderer.IsOn || (view.Layers >> renderer.Owner.Layer & 1) == 0)
                continue;
            var bounds = renderer.Bounds;
            if (view.Sees(bounds))
                effects.Add(new(renderer, new(QueueOf(renderer), renderer.SortingOrder, Vector3.Dot(bounds.Center - view.Position, view.Forward))));
        }

        effects.Sort(static (a, b) => a.Order.CompareTo(b.Order) is not 0 and var order ? order : a.Renderer.Sequence.CompareTo(b.Renderer.Sequence));
        var look = new EffectView(view.Position, view.Forward, view.Right, view.Up, view.PixelSize);
        foreach (var effect in effects)
        {
            effect.Renderer.Write(mesh, look);
            ends.Add(mesh.IndexCount);
        }
    }

    /// <summary>Effects are never solid. Those that ask for a solid queue come first among the rest, in the same order.</summary>
    private static int QueueOf(Renderer renderer)
    {
        var queue = renderer.SharedMaterial?.Queue ?? RenderQueue.Transparent;
        return queue > RenderQueue.Sky ? queue : queue + RenderQueue.Transparent - RenderQueue.Solid;
    }

    private static bool IsBefore(in TransparentMesh a, in Effect b) => a.Order.CompareTo(b.Order) <= 0;

    private void Upload()
    {
        var gl = graphics.Gl;
        gl.BindVertexArray(array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertexBuffer);
        gl.BufferData(BufferTargetARB.ArrayBuffer, mesh.Vertices, BufferUsageARB.StreamDraw);
        gl.BufferData(BufferTargetARB.ElementArrayBuffer, mesh.Indices, BufferUsageARB.StreamDraw);
    }

    private void DrawEffects(int start, int end)
    {
        if (end == start)
            return;
        var gl = graphics.Gl;
        gl.UseProgram(program.Handle);
        gl.BindVertexArray(array);
        gl.DrawElements(PrimitiveType.Triangles, (uint)(end - start), DrawElementsType.UnsignedInt, (void*)(start * sizeof(int)));
        graphics.Count((end - start) / 3);
    }
}
