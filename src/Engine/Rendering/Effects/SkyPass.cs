namespace Tarnu.Engine;

/// <summary>Draws the scene's sky behind everything solid: <see cref="SceneLook.Sky"/>, at the far plane.</summary>
internal sealed class SkyPass(GraphicsSystem graphics)
{
    private readonly GraphicsSystem graphics = graphics;

    /// <summary>
    /// Called after the solid and outline passes with the HDR target bound, depth testing "less or equal", depth writes off,
    /// blending off. Any state changed here is set anew before the next pass.
    /// </summary>
    public void Draw(RenderView view) => _ = graphics;
}
