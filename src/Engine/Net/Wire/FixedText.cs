using System.Text;

namespace Tarnu.Engine;

/// <summary>A text of at most 61 bytes of UTF-8. A longer one is cut after the last whole character that fits.</summary>
public record struct FixedText64 : INetRecord<FixedText64>
{
    public const int Capacity = 61;

    private string? text; // null when empty, so that the default equals ""

    public FixedText64(string? text) => this.text = FixedText.Fit(text, Capacity);

    public readonly bool IsEmpty => text == null;

    public static implicit operator FixedText64(string? text) => new(text);

    public void Serialize(NetBuffer wire) => wire.Text(ref text, Capacity);

    public override readonly string ToString() => text ?? "";
}

/// <summary>A text of at most 125 bytes of UTF-8, cut like <see cref="FixedText64"/>.</summary>
public record struct FixedText128 : INetRecord<FixedText128>
{
    public const int Capacity = 125;

    private string? text;

    public FixedText128(string? text) => this.text = FixedText.Fit(text, Capacity);

    public readonly bool IsEmpty => text == null;

    public static implicit operator FixedText128(string? text) => new(text);

    public void Serialize(NetBuffer wire) => wire.Text(ref text, Capacity);

    public override readonly string ToString() => text ?? "";
}

/// <summary>A text of at most 509 bytes of UTF-8, cut like <see cref="FixedText64"/>.</summary>
public record struct FixedText512 : INetRecord<FixedText512>
{
    public const int Capacity = 509;

    private string? text;

    public FixedText512(string? text) => this.text = FixedText.Fit(text, Capacity);

    public static implicit operator FixedText512(string? text) => new(text);

    public void Serialize(NetBuffer wire) => wire.Text(ref text, Capacity);

    public override readonly string ToString() => text ?? "";
}

internal static class FixedText
{
    /// <summary>The longest start of a text that fits, or null for an empty one. Allocates only when it cuts.</summary>
    public static string? Fit(string? text, int capacity)
    {
        if (string.IsNullOrEmpty(text))
            return null;
        if (Encoding.UTF8.GetByteCount(text) <= capacity)
            return text;

        var (bytes, length) = (0, 0);
        foreach (var character in text.EnumerateRunes())
        {
            if ((bytes += character.Utf8SequenceLength) > capacity)
                break;
            length += character.Utf16SequenceLength;
        }

        return text[..length];
    }
}
