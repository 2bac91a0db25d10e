using SkiaSharp;

namespace Tarnu.Engine;

/// <summary>The window's picture as a canvas that draws with the window's own OpenGL context.</summary>
internal sealed class WindowCanvas : IDisposable
{
    private const uint Rgba8 = 0x8058;

    private readonly GRContext context;
    private GRBackendRenderTarget? target;
    private SKSurface? surface;
    private SKCanvas? canvas;

    public WindowCanvas()
    {
        using var gl = GRGlInterface.CreateOpenGl(FunctionOf); // looking for itself, Skia finds only GLX on Linux, and Wayland has EGL
        context = GRContext.CreateGl(gl) ?? throw new NoWindowException("The graphics driver cannot draw the interface.");
    }

    public SKCanvas Begin(int width, int height)
    {
        context.ResetContext(); // the scene has left OpenGL in a state of its own
        if (canvas != null && target!.Width == width && target.Height == height)
            return canvas;

        surface?.Dispose();
        target?.Dispose();
        target = new(width, height, sampleCount: 0, stencilBits: 8, new GRGlFramebufferInfo(0, Rgba8));
        surface = SKSurface.Create(context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
        return canvas = surface.Canvas;
    }

    public void End() => context.Flush();

    public void Dispose()
    {
        surface?.Dispose();
        target?.Dispose();
        context.Dispose();
    }

    /// <summary>Skia calls EGL's functions as soon as it finds some, and GLX answers for them with addresses that crash.</summary>
    private static nint FunctionOf(string name) => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : GameWindow.FunctionOf(name);
}
