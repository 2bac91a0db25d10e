/*
 * Reads the catalog into rows, a dictionary by Korean text and a list of templates, then
 * translates by recursion. Write tries the rules in a fixed order: the whole text as a row, then,
 * for text with Hangul, tags, outer spaces, templates, line breaks and separators. These later
 * rules hand smaller pieces back to Write one level deeper, and whatever no rule fits is appended
 * unchanged. Read must finish first, because it sorts the templates and sets mostSlots, on which
 * TryTemplate relies.
 */
namespace Pellwicks.Tovrin.Settings;

/// <summary>
/// Every text of the interface in the four languages, found by its Korean one. Lines hold the columns ko, en, ja and es between
/// tabs; "\n" is a line break, and {0} stands for whatever the game puts there.
/// </summary>
public sealed class TranslationCatalog
{
    private const int Languages = 4;
    /// <summary>
    /// Depths 0 to 5 still try the rules; a piece at depth 6 is copied as it stands, which bounds
    /// the recursion.
    /// </summary>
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
        // A template row is stored here too. A repeated Korean text makes Add throw, so each key
        // stands for one row.
        byKorean.Add(row[0], row);
        rows.Add(row);
    }

    private void AddTemplate(string[] row)
    {
        var korean = row[0];
        var slots = SlotsOf(korean);
        // Translations may reorder the placeholders but must use the same ones: "{1} {0}" fits
        // "{0} {1}", "{0} {0}" does not.
        for (var i = 1; i < Languages; i++)
            if (SlotsOf(row[i]) is var others && (others.Count != slots.Count || !slots.TrueForAll(others.Contains)))
                throw new InvalidOperationException($"UI translation placeholder mismatch: {korean}");
        // Gap i of a match is read as placeholder i, so the Korean numbers must run 0, 1, 2 from
        // left to right.
        for (var i = 0; i < slots.Count; i++)
            if (slots[i] != $"{{{i}}}")
                throw new InvalidOperationException($"Source placeholders must be unique and ordered: {korean}");
        // Empty pieces are kept, since a template needs one literal more than it has slots: "체력
        // {0} / {1}" gives "체력 ", " / " and an empty end.
        if (slots.Count > 0)
            templates.Add(new(row, korean.Split([.. slots], StringSplitOptions.None)));
        mostSlots = Math.Max(mostSlots, slots.Count);
    }

    private static List<string> SlotsOf(string text)
    {
        var slots = new List<string>();
        for (var rest = text.AsSpan(); CopyMarks.Slot(rest) is (var open, var end); rest = rest[end..])
            slots.Add(rest[open..end].ToString());
        return slots;
    }

    /// <summary>Appends the translation that the first fitting rule gives, or the text itself.</summary>
    private void Write(ReadOnlySpan<char> text, Target target, int depth)
    {
        // Each rule must append nothing when it returns false, or the next would add to a
        // half-written text. Templates precede breaks and separators because their own literals
        // may contain these.
        var isTranslated = depth <= MaxDepth && (TryRow(text, target) || GameLocalization.HasHangul(text)
            && (TryBetween(CopyMarks.RichTag, text, target, depth) || TryTrimmed(text, target, depth) || TryTemplate(text, target, depth)
                || TryBetween(CopyMarks.LineBreak, text, target, depth) || TryBetween(CopyMarks.Separator, text, target, depth)));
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
        // Hangul is certain here, so the text is not all spaces and start stays below end. Two
        // spaces, "체력" and one space give 2 and 4 of length 5.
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
        // Sized for the template with the most slots. Each level has its own, so the nested Write
        // below leaves these ranges intact.
        Span<Range> gaps = stackalloc Range[mostSlots];
        foreach (var template in templates)
        {
            if (!template.Match(text, gaps))
                continue;
            var copy = template.Copy[target.Column].AsSpan();
            for (; CopyMarks.Slot(copy) is (var open, var end); copy = copy[end..])
            {
                target.Text.Append(copy[..open]);
                // The number between the braces picks the gap, so a translation can change the
                // order; the gap's text is translated too.
                Write(text[gaps[int.Parse(copy[(open + 1)..(end - 1)])]], target, depth + 1);
            }

            target.Text.Append(copy);
            return true;
        }

        return false;
    }

    /// <summary>Translates what stands around the marks and keeps the marks. False when the text has none.</summary>
    private bool TryBetween(CopyMarks.Finder find, ReadOnlySpan<char> text, Target target, int depth)
    {
        var rest = text;
        for (; find(rest) is (var start, var end); rest = rest[end..])
        {
            Write(rest[..start], target, depth + 1);
            target.Text.Append(rest[start..end]);
        }

        // A mark is at least one character long, so an unchanged length means that none was found
        // and nothing was written.
        if (rest.Length == text.Length)
            return false;
        Write(rest, target, depth + 1);
        return true;
    }
}
