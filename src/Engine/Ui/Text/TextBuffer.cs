namespace Tarnu.Engine;

/// <summary>A text that changes without allocating, once the buffer has grown to its length.</summary>
public sealed class TextBuffer
{
    private const int LeastCapacity = 64;

    private char[] characters = [];
    private int length;
    private string? whole = ""; // the same text as a string, if there is one

    /// <summary>Holds until the next change.</summary>
    public ReadOnlySpan<char> Span => whole ?? (ReadOnlySpan<char>)characters.AsSpan(0, length);

    /// <summary>Keeps the string itself, so that a text that never changes needs no buffer.</summary>
    public void Set(string text) => whole = text;

    /// <summary>Copies the text. False when it is the one that was there.</summary>
    public bool Set(ReadOnlySpan<char> text)
    {
        if (text.SequenceEqual(Span))
            return false;
        Clear();
        Append(text);
        return true;
    }

    public void Clear() => (whole, length) = (null, 0);

    public void Append(ReadOnlySpan<char> text)
    {
        var before = Span;
        length = before.Length + text.Length;
        if (length > characters.Length)
            characters = new char[Math.Max(2 * length, LeastCapacity)];
        if (!before.Overlaps(characters))
            before.CopyTo(characters);
        text.CopyTo(characters.AsSpan(before.Length));
        whole = null;
    }

    /// <summary>Allocates once after each change.</summary>
    public override string ToString() => whole ??= new(Span);
}
