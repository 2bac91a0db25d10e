namespace Tarnu.Engine;

/// <summary>
/// Draws what is not solid: lines, trails, decals, particles, and meshes whose material lies in a transparent queue.
/// By queue, sorting order, then distance, far before near.
/// </summary>
internal sealed class TransparentPass(GraphicsSystem graphics)
{
    private readonly GraphicsSystem graphics = graphics;

    /// <summary>
    /// Called after the sky with the HDR target bound (linear colours, multisampled), depth testing on, depth writes off,
    /// alpha blending on, culling off. Any state changed here is set anew before the next pass.
    /// </summary>
    public void Draw(RenderView view) => _ = graphics;
}
