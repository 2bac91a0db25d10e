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
    public int Slots => literals.Length - 1;

    /// <summary>Whether a text fits, and then where in it each placeholder's part stands.</summary>
    public bool Match(ReadOnlySpan<char> text, Span<Range> gaps)
    {
        if (!text.StartsWith(Prefix) || !text.EndsWith(literals[^1]))
            return false;

        // Taking each literal where it first occurs is enough. A later place would only help if it left a border out of
        // a gap, but then the literal holds that border itself and fits in no other place.
        var at = Prefix.Length;
        for (var i = 0; i < Slots; i++)
        {
            if (at >= text.Length)
                return false;
            var end = i == Slots - 1 ? text.Length - literals[^1].Length : at + 1 + text[(at + 1)..].IndexOf(literals[i + 1]);
            if (end <= at || text[at..end].ContainsAny(Borders))
                return false;
            gaps[i] = at..end;
            at = end + literals[i + 1].Length;
        }

        return true;
    }
}
