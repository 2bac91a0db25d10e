using System.Buffers;

namespace Pellwicks.Tovrin.Settings;

/// <summary>
/// A Korean text with placeholders, and its translations. A placeholder matches one or more characters, as few as possible, but
/// never a line break or a clause separator.
/// </summary>
/// <param name="literals">What stands before, between and behind the placeholders.</param>
internal sealed class CopyTemplate(string[] copy, string[] literals)
{
    private static readonly SearchValues<char> Borders = SearchValues.Create("\r\n·|");

    public string Korean => copy[0];
    public string Prefix => literals[0];
    public IReadOnlyList<string> Copy => copy;

    /// <summary>What the placeholders match in a text, or null when the text does not fit.</summary>
    public string[]? Match(string text)
    {
        if (!text.StartsWith(Prefix, StringComparison.Ordinal) || !text.EndsWith(literals[^1], StringComparison.Ordinal))
            return null;

        // Taking each literal where it first occurs is enough. A later place would only help if it left a border out of
        // a gap, but then the literal holds that border itself and fits in no other place.
        Span<Range> gaps = stackalloc Range[literals.Length - 1]; // most templates fail, and must not allocate for it
        var at = Prefix.Length;
        for (var i = 0; i < gaps.Length; i++)
        {
            var isLast = i == gaps.Length - 1;
            if (at >= text.Length)
                return null;
            var end = isLast ? text.Length - literals[^1].Length : text.IndexOf(literals[i + 1], at + 1, StringComparison.Ordinal);
            if (end <= at || text.AsSpan(at, end - at).ContainsAny(Borders))
                return null;
            gaps[i] = at..end;
            at = end + literals[i + 1].Length;
        }

        var found = new string[gaps.Length];
        for (var i = 0; i < found.Length; i++)
            found[i] = text[gaps[i]];
        return found;
    }
}
