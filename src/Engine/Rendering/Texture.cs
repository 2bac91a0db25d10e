namespace Tarnu.Engine;

/// <summary>A picture that materials can wear: rows of RGBA bytes, the lowest row first.</summary>
public sealed class Texture(string name, int width, int height, byte[] pixels)
{
    public string Name { get; } = name;
    public int Width { get; } = width;
    public int Height { get; } = height;
    public byte[] Pixels { get; } = pixels.Length == width * height * 4
        ? pixels
        : throw new ArgumentException($"\"{name}\" needs {width * height * 4} bytes, four for each pixel.", nameof(pixels));

    /// <summary>The copy in video memory, kept by the graphics system.</summary>
    internal uint Handle { get; set; }
}
