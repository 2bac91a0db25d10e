namespace Pellwicks.Tovrin.Settings;

/// <summary>
/// Finds the first mark of a kind in a text, for the translation to part the text there. Without regular expressions, whose first use
/// would slow the start, and which allocate when two games use them at once.
/// </summary>
internal static class CopyMarks
{
    public delegate (int Start, int End)? Finder(ReadOnlySpan<char> text);

    public static (int Start, int End)? LineBreak(ReadOnlySpan<char> text) => text.IndexOf('\n') is >= 0 and var at ? (at, at + 1) : null;

    /// <summary>A placeholder, such as {0}.</summary>
    public static (int Start, int End)? Slot(ReadOnlySpan<char> text)
    {
        for (var open = 0; open < text.Length; open++)
            if (text[open] == '{' && text[(open + 1)..].IndexOfAnyExceptInRange('0', '9') is > 0 and var digits && text[open + 1 + digits] == '}')
                return (open, open + digits + 2);
        return null;
    }

    /// <summary>What parts two clauses, with the spaces around it.</summary>
    public static (int Start, int End)? Separator(ReadOnlySpan<char> text)
    {
        for (var at = 0; at < text.Length; at++)
            if ((text[at..] switch { ['·' or '|' or '›' or '→', ..] => 1, ['/', '/', ..] => 2, _ => 0 }) is > 0 and var length)
                return (text[..at].TrimEnd().Length, text.Length - text[(at + length)..].TrimStart().Length);
        return null;
    }

    /// <summary>An opening or closing tag of b, i, color or size, with or without a value.</summary>
    public static (int Start, int End)? RichTag(ReadOnlySpan<char> text)
    {
        for (var open = 0; open < text.Length; open++)
        {
            if (text[open] != '<' || text[(open + 1)..].IndexOfAny('<', '>') is not (> 0 and var length) || text[open + 1 + length] != '>')
                continue;
            var name = text.Slice(open + 1, length);
            if (name[0] == '/')
                name = name[1..];
            if (name.IndexOf('=') is >= 0 and var equals && equals < name.Length - 1)
                name = name[..equals];
            if (name is "b" or "i" or "color" or "size")
                return (open, open + length + 2);
        }

        return null;
    }
}
