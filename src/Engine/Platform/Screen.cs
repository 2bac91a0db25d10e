namespace Tarnu.Engine;

/// <summary>The size of the picture in real pixels. Without a window it is what the options ask for.</summary>
public sealed class Screen(int width, int height)
{
    public int Width { get; internal set; } = width;
    public int Height { get; internal set; } = height;

    public void Resize(int width, int height) => (Width, Height) = (Math.Max(width, 1), Math.Max(height, 1));
}
