namespace Tarnu.Engine;

/// <summary>A picture that materials can wear and the interface can show.</summary>
public class Texture
{
    /// <param name="pixels">Rows of RGBA bytes, the lowest row first.</param>
    public Texture(string name, int width, int height, byte[] pixels) : this(name, width, height)
    {
        if (pixels.Length != width * height * 4)
            throw new ArgumentException($"\"{name}\" needs {width * height * 4} bytes, four for each pixel.", nameof(pixels));
        Pixels = pixels;
    }

    private protected Texture(string name, int width, int height)
        => (Name, Width, Height) = (name, Math.Max(width, 1), Math.Max(height, 1));

    public string Name { get; }
    public int Width { get; }
    public int Height { get; }

    /// <summary>Empty when the picture exists in video memory only.</summary>
    public byte[] Pixels { get; } = [];

    /// <summary>A number given by the graphics system that draws with it.</summary>
    internal int Index { get; set; }
}
