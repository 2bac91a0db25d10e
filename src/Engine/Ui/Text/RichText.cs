using System.Globalization;

namespace Tarnu.Engine;

/// <summary>Takes the colour tags out of a text.</summary>
internal static class RichText
{
    private const string Open = "<color=#";
    private const string Close = "</color>";

    /// <summary>Writes the text without its tags and lists where each colour begins; null is the label's own.</summary>
    public static void Read(ReadOnlySpan<char> text, TextBuffer plain, List<(int Start, Color? Color)> colors)
    {
        plain.Clear();
        while (text.IndexOf('<') is >= 0 and var at)
        {
            plain.Append(text[..at]);
            text = text[at..];
            if (text.StartsWith(Close))
            {
                colors.Add((plain.Span.Length, null));
                text = text[Close.Length..];
            }
            else if (text.StartsWith(Open) && text.IndexOf('>') is var end and > 0 && TryRead(text[Open.Length..end], out var color))
            {
                colors.Add((plain.Span.Length, color));
                text = text[(end + 1)..];
            }
            else
            {
                plain.Append("<"); // whatever is no known tag is text
                text = text[1..];
            }
        }

        plain.Append(text);
    }

    private static bool TryRead(ReadOnlySpan<char> digits, out Color color)
    {
        color = default;
        if (digits.Length is not (6 or 8) || !uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value))
            return false;
        if (digits.Length == 6)
            value = value << 8 | 0xff;
        color = new((value >> 24) / 255f, (value >> 16 & 0xff) / 255f, (value >> 8 & 0xff) / 255f, (value & 0xff) / 255f);
        return true;
    }
}
