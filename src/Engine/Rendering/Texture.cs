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

    /// <summary>A number given by the graphics system that draws with it.</summary>
    internal int Index { get; set; }
}
