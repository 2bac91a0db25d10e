using System.Text;

namespace Pellwicks.Tovrin.Session;

/// <summary>Makes a name that somebody else chose fit for a label: one line, of characters that the fonts can draw.</summary>
public static class DisplayNameText
{
    public const char Unsupported = '□';

    public static string Sanitize(string? name)
    {
        var text = new StringBuilder();
        for (var rest = name.AsSpan(); !rest.IsEmpty;)
        {
            var isPair = rest is [var high, var low, ..] && char.IsSurrogatePair(high, low);
            text.Append(isPair ? Substitute(char.ConvertToUtf32(rest[0], rest[1]))
                : char.IsSurrogate(rest[0]) ? Unsupported
                : char.IsControl(rest[0]) || rest[0] is '\u2028' or '\u2029' ? ' '
                : rest[0]);
            rest = rest[(isPair ? 2 : 1)..];
        }

        return text.ToString().Trim();
    }

    /// <summary>The fonts end with the basic plane. One character beyond it is common in Japanese family names.</summary>
    public static char Substitute(int codepoint) => codepoint == 0x20BB7 ? '吉' : Unsupported;
}
