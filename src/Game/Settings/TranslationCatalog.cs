using System.Globalization;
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

    private readonly record struct Target(int Column, Dictionary<string, string>? Known);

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

    /// <param name="known">Earlier results in this language. It learns the text's pieces too: of a new text, most are old.</param>
    public string Translate(string text, GameLanguage language, Dictionary<string, string>? known = null)
        => Translate(text, new Target((int)language, known), depth: 0);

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
    }

    /// <summary>The placeholders of a text, such as {0}. Without a regular expression, whose first use would slow the start.</summary>
    private static List<string> SlotsOf(string text)
    {
        var slots = new List<string>();
        for (var open = text.IndexOf('{'); open >= 0; open = text.IndexOf('{', open + 1))
        {
            var end = open + 1;
            while (end < text.Length && char.IsAsciiDigit(text[end]))
                end++;
            if (end > open + 1 && end < text.Length && text[end] == '}')
                slots.Add(text[open..(end + 1)]);
        }

        return slots;
    }

    private string Translate(string text, Target language, int depth)
    {
        if (depth > MaxDepth)
            return text;
        if (language.Known is not { } known)
            return TranslateAnew(text, language, depth);
        return known.TryGetValue(text, out var translated) ? translated : known[text] = TranslateAnew(text, language, depth);
    }

    private string TranslateAnew(string text, Target language, int depth)
    {
        if (byKorean.TryGetValue(text, out var row))
            return row[language.Column];
        if (!GameLocalization.HasHangul(text))
            return text;
        if (TranslateBetween(RichTag, text, language, depth) is { } tagged)
            return tagged;

        var trimmed = text.Trim();
        if (trimmed.Length < text.Length)
        {
            var start = text.Length - text.TrimStart().Length;
            return $"{text[..start]}{Translate(trimmed, language, depth + 1)}{text[(start + trimmed.Length)..]}";
        }

        foreach (var template in templates)
            if (template.Match(text) is { } found)
                return Fill(template.Copy[language.Column], found, language, depth);

        if (text.Contains('\n'))
            return string.Join('\n', text.Split('\n').Select(l => Translate(l, language, depth + 1)));
        return TranslateBetween(Separator, text, language, depth) ?? text;
    }

    private string Fill(string copy, string[] found, Target language, int depth)
    {
        for (var i = 0; i < found.Length; i++)
            found[i] = Translate(found[i], language, depth + 1);
        return string.Format(CultureInfo.InvariantCulture, copy, found);
    }

    /// <summary>Translates what stands around the marks and keeps the marks; null when the text has none.</summary>
    private string? TranslateBetween(Regex mark, string text, Target language, int depth)
    {
        var pieces = mark.Split(text); // the captured marks are every second piece
        if (pieces.Length == 1)
            return null;
        for (var i = 0; i < pieces.Length; i += 2)
            pieces[i] = Translate(pieces[i], language, depth + 1);
        return string.Concat(pieces);
    }

    [GeneratedRegex(@"(\s*·\s*|\s*\|\s*|\s*//\s*|\s*›\s*|\s*→\s*)", RegexOptions.CultureInvariant)]
    private static partial Regex Separator { get; }

    [GeneratedRegex(@"(</?(?:b|i|color|size)(?:=[^<>]+)?>)", RegexOptions.CultureInvariant)]
    private static partial Regex RichTag { get; }
}
