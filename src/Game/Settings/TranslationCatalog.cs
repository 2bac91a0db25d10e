using System.Text.RegularExpressions;

namespace Pellwicks.Tovrin.Settings;

/// <summary>
/// Every text of the interface in the four languages, found by its Korean one. Lines hold the columns ko, en, ja and es between
/// tabs; "\n" is a line break, and {0} stands for whatever the game puts there.
/// </summary>
public sealed partial class TranslationCatalog
{
    private const int Languages = 4;
    private const int MaxDepth = 5;

    private readonly List<string[]> rows = [];
    private readonly Dictionary<string, string[]> byKorean = new(StringComparer.Ordinal);
    private readonly List<CopyTemplate> templates = [];
    private int mostSlots;

    private readonly record struct Target(int Column, TextBuffer Text);

    private TranslationCatalog() { }

    /// <summary>Stands in when there is no sound catalog: every text stays Korean.</summary>
    public static TranslationCatalog Empty { get; } = new();

    /// <summary>In the order of the file, each indexed by language.</summary>
    public IReadOnlyList<IReadOnlyList<string>> Rows => rows;

    /// <exception cref="InvalidOperationException">Says what is wrong with a line.</exception>
    public static TranslationCatalog Read(string text)
    {
        var catalog = new TranslationCatalog();
        foreach (var ending in text.Split('\n'))
        {
            var line = ending.EndsWith('\r') ? ending[..^1] : ending;
            if (line != "" && !line.StartsWith('#'))
                catalog.Add(line);
        }

        // The most specific template is tried first.
        catalog.templates.Sort(static (a, b)
            => b.Prefix.Length != a.Prefix.Length ? b.Prefix.Length - a.Prefix.Length : b.Korean.Length - a.Korean.Length);
        return catalog;
    }

    public string Translate(string text, GameLanguage language)
    {
        var translation = new TextBuffer();
        Translate(text, language, translation);
        return translation.ToString();
    }

    /// <summary>Replaces what the buffer holds, and allocates nothing.</summary>
    public void Translate(ReadOnlySpan<char> text, GameLanguage language, TextBuffer into)
    {
        into.Clear();
        Write(text, new((int)language, into), depth: 0);
    }

    private void Add(string line)
    {
        var row = line.Split('\t');
        if (row.Length != Languages)
            throw new InvalidOperationException("UI catalog must have ko/en/ja/es columns.");
        for (var i = 0; i < Languages; i++)
        {
            row[i] = row[i].Replace("\\n", "\n");
            if (string.IsNullOrWhiteSpace(row[i]))
                throw new InvalidOperationException("Empty UI translation.");
        }

        if (line.Contains('{'))
            AddTemplate(row);
        byKorean.Add(row[0], row);
        rows.Add(row);
    }

    private void AddTemplate(string[] row)
    {
        var korean = row[0];
        var slots = SlotsOf(korean);
        for (var i = 1; i < Languages; i++)
            if (SlotsOf(row[i]) is var others && (others.Count != slots.Count || !slots.TrueForAll(others.Contains)))
                throw new InvalidOperationException($"UI translation placeholder mismatch: {korean}");
        for (var i = 0; i < slots.Count; i++)
            if (slots[i] != $"{{{i}}}")
                throw new InvalidOperationException($"Source placeholders must be unique and ordered: {korean}");
        if (slots.Count > 0)
            templates.Add(new(row, korean.Split([.. slots], StringSplitOptions.None)));
        mostSlots = Math.Max(mostSlots, slots.Count);
    }

    private static List<string> SlotsOf(string text)
    {
        var slots = new List<string>();
        for (var rest = text.AsSpan(); FindSlot(rest) is (var open, var end); rest = rest[end..])
            slots.Add(rest[open..end].ToString());
        return slots;
    }

    /// <summary>The first placeholder of a text, such as {0}. Without a regular expression, whose first use would slow the start.</summary>
    private static (int Start, int End)? FindSlot(ReadOnlySpan<char> text)
    {
        for (var open = 0; open < text.Length; open++)
            if (text[open] == '{' && text[(open + 1)..].IndexOfAnyExceptInRange('0', '9') is > 0 and var digits && text[open + 1 + digits] == '}')
                return (open, open + digits + 2);
        return null;
    }

    /// <summary>Appends the translation that the first fitting rule gives, or the text itself.</summary>
    private void Write(ReadOnlySpan<char> text, Target target, int depth)
    {
        var isTranslated = depth <= MaxDepth && (TryRow(text, target) || GameLocalization.HasHangul(text)
            && (TryBetween(RichTag, text, target, depth) || TryTrimmed(text, target, depth) || TryTemplate(text, target, depth)
                || TryBetween(LineBreak, text, target, depth) || TryBetween(Separator, text, target, depth)));
        if (!isTranslated)
            target.Text.Append(text);
    }

    private bool TryRow(ReadOnlySpan<char> text, Target target)
    {
        if (!byKorean.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out var row))
            return false;
        target.Text.Append(row[target.Column]);
        return true;
    }

    private bool TryTrimmed(ReadOnlySpan<char> text, Target target, int depth)
    {
        var (start, end) = (text.Length - text.TrimStart().Length, text.TrimEnd().Length);
        if (end - start == text.Length)
            return false;
        target.Text.Append(text[..start]);
        Write(text[start..end], target, depth + 1);
        target.Text.Append(text[end..]);
        return true;
    }

    private bool TryTemplate(ReadOnlySpan<char> text, Target target, int depth)
    {
        Span<Range> gaps = stackalloc Range[mostSlots];
        foreach (var template in templates)
        {
            if (!template.Match(text, gaps))
                continue;
            var copy = template.Copy[target.Column].AsSpan();
            for (; FindSlot(copy) is (var open, var end); copy = copy[end..])
            {
                target.Text.Append(copy[..open]);
                Write(text[gaps[int.Parse(copy[(open + 1)..(end - 1)])]], target, depth + 1);
            }

            target.Text.Append(copy);
            return true;
        }

        return false;
    }

    /// <summary>Translates what stands around the marks and keeps the marks. False when the text has none.</summary>
    private bool TryBetween(Regex marks, ReadOnlySpan<char> text, Target target, int depth)
    {
        var at = 0;
        foreach (var mark in marks.EnumerateMatches(text))
        {
            Write(text[at..mark.Index], target, depth + 1);
            target.Text.Append(text.Slice(mark.Index, mark.Length));
            at = mark.Index + mark.Length;
        }

        if (at > 0)
            Write(text[at..], target, depth + 1);
        return at > 0;
    }

    [GeneratedRegex(@"\n")]
    private static partial Regex LineBreak { get; }

    [GeneratedRegex(@"\s*(?:[·|›→]|//)\s*", RegexOptions.CultureInvariant)]
    private static partial Regex Separator { get; }

    [GeneratedRegex(@"</?(?:b|i|color|size)(?:=[^<>]+)?>", RegexOptions.CultureInvariant)]
    private static partial Regex RichTag { get; }
}
