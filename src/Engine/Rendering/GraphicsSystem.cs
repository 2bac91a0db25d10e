using Silk.NET.OpenGL;

namespace Tarnu.Engine;

/// <summary>
/// Draws the scene of one running game. Without a window it only keeps its settings. The order of <see cref="DrawView"/> is the
/// order of the passes; only they call OpenGL.
/// </summary>
public sealed partial class GraphicsSystem : IDisposable
{
    private readonly App app;
    private readonly RenderView gameView = new();
    private readonly SkyPass sky;
    private readonly TransparentPass transparent;
    private readonly PostPass post;
    private FrameStatistics statistics;

    internal GraphicsSystem(App app)
    {
        this.app = app;
        if (app.Window != null)
            Gl = GL.GetApi(GameWindow.FunctionOf);
        sky = new(this);
        transparent = new(this);
        post = new(this);
    }

    /// <summary>OpenGL's functions, for passes alone; null without a window.</summary>
    internal GL? Gl { get; }

    /// <summary>0 to 5. Three looks exist: 0 to 2, 3 to 4, and 5.</summary>
    public int QualityLevel { get; set => field = Math.Clamp(value, 0, 5); } = 5;

    /// <summary>Samples for each pixel: 1, 2, 4 or 8, as far as the driver goes.</summary>
    public int Samples { get; set => field = Math.Clamp(value, 1, 8); } = 4;

    /// <summary>The size of the drawn picture in parts of the window's, 0.75 to 1.25.</summary>
    public float RenderScale { get; set => field = Math.Clamp(value, 0.5f, 2f); } = 1f;

    public ref readonly FrameStatistics Statistics => ref statistics;

    internal void Draw()
    {
        if (Gl == null)
            return;
        statistics = default;
        var size = app.Screen;
        Gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        Gl.Viewport(0, 0, (uint)size.Width, (uint)size.Height);
        Gl.ClearColor(0.1f, 0.12f, 0.2f, 1f);
        Gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
        DrawView(gameView);
    }

    private void DrawView(RenderView view)
    {
        sky.Draw(view);
        transparent.Draw(view);
        post.Draw(view, 0, 0, app.Screen.Width, app.Screen.Height);
    }

    public void Dispose() => Gl?.Dispose();
}
