using Silk.NET.OpenGL;

namespace Tarnu.Engine;

// Pictures of the game, for players, tests and tools.
public sealed partial class GraphicsSystem
{
    private Action<Picture>? receivers;

    /// <summary>
    /// Asks for the picture of this frame, or of the next one when called between frames. It comes when everything is drawn,
    /// the interface too, and never without a window.
    /// </summary>
    public void TakePicture(Action<Picture> receive) => receivers += receive;

    internal void HandOutPicture()
    {
        if (gl == null || receivers == null)
            return;
        var waiting = receivers;
        receivers = null;
        waiting(Read(framebuffer: 0, app.Screen.Width, app.Screen.Height));
    }

    private Picture Read(uint framebuffer, int width, int height)
    {
        var rows = new byte[width * height * 4];
        Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, framebuffer);
        Gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        Gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, rows.AsSpan());

        var pixels = new byte[rows.Length]; // OpenGL begins with the lowest row
        for (var row = 0; row < height; row++)
            rows.AsSpan(row * width * 4, width * 4).CopyTo(pixels.AsSpan((height - 1 - row) * width * 4));
        return new(width, height, pixels);
    }
}
