using System.Globalization;

namespace Tarnu.Engine;

/// <summary>Takes the colour tags out of a text.</summary>
internal static class RichText
{
    private const string Open = "<color=#";
    private const string Close = "</color>";
    private const int MostKept = 2048;
    private const int LongestOnStack = 512;

    private static readonly PerApp<HashSet<string>> Known = new(); // a countdown shows the same texts again and again

    /// <summary>Returns the text without its tags and lists where each colour begins; null is the label's own.</summary>
    public static string Read(string text, List<(int Start, Color? Color)> colors)
    {
        colors.Clear();
        if (!text.Contains('<'))
            return text;

        var plain = text.Length <= LongestOnStack ? stackalloc char[text.Length] : new char[text.Length];
        var length = 0;
        for (var i = 0; i < text.Length;)
        {
            var rest = text.AsSpan(i);
            if (rest.StartsWith(Close))
            {
                colors.Add((length, null));
                i += Close.Length;
            }
            else if (rest.StartsWith(Open) && rest.IndexOf('>') is var end and > 0 && TryRead(rest[Open.Length..end], out var color))
            {
                colors.Add((length, color));
                i += end + 1;
            }
            else
            {
                plain[length++] = text[i++]; // whatever is no known tag is text
            }
        }

        return TextOf(plain[..length]);
    }

    private static string TextOf(ReadOnlySpan<char> characters)
    {
        var known = Known.Value;
        if (known.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(characters, out var text))
            return text;
        if (known.Count == MostKept)
            known.Clear();
        known.Add(text = new(characters));
        return text;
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
