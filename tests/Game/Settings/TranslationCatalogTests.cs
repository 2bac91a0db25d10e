/*
 * Feeds small tab-separated tables to the translation catalog and checks what Translate makes of
 * Korean texts and which rows Read refuses. The shared Catalog serves the lookup cases; the depth
 * and refusal tests read tables of their own.
 */
namespace Pellwicks.Tovrin.Tests.Settings;

public sealed class TranslationCatalogTests
{
    /// <summary>
    /// The # line and the empty line are skipped, and one row ends in \r as in files with Windows
    /// line ends. The doubled backslash puts a backslash and an n into the cell, which Read must
    /// turn into a real line break.
    /// </summary>
    private static readonly TranslationCatalog Catalog = TranslationCatalog.Read(string.Join('\n',
        "# ko\ten\tja\tes",
        "",
        "루미\tRidu\tRidu\tRidu\r",
        "표적\tTarget\t標的\tObjetivo",
        "체력 {0}\tHP {0}\tHP {0}\tVida {0}",
        "{0} 표적 {1}\t{1} after {0}\t{0}→{1}\t{1} tras {0}",
        "보스 {0} 표적\tBoss target {0}\tボス標的 {0}\tObjetivo del jefe {0}",
        "{0} · {1} 선택\t{1} / {0}\t{0} / {1}\t{1} / {0}",
        "길게\\n누르기\tHold\\ndown\t長押し\tMantén"));

    /// <summary>
    /// In 루미 표적 표적 the gaps take 루미 and the last 표적, and the English row swaps them: Target after
    /// Ridu. With two dots the choice template would need a gap across a dot, so the text is split
    /// and 표적 선택, having no row, stays.
    /// </summary>
    [Theory]
    [InlineData("표적", "Target")]
    [InlineData("WAVE 2", "WAVE 2")]
    [InlineData("체력 120", "HP 120")]
    [InlineData("체력 ", "체력 ")] // a gap is never empty
    [InlineData("  표적 ", "  Target ")]
    [InlineData("루미  ·  체력 3 | 표적 // 루미 › 표적", "Ridu  ·  HP 3 | Target // Ridu › Target")]
    [InlineData("<color=#ff0000>표적</color>\n체력 9", "<color=#ff0000>Target</color>\nHP 9")]
    [InlineData("길게\n누르기", "Hold\ndown")]
    [InlineData("루미 표적 표적", "Target after Ridu")] // what fills a gap is translated too, and the first gap stays short
    [InlineData("보스 루미 표적", "Boss target Ridu")] // the longer beginning wins
    [InlineData("루미 · 표적 선택", "Target / Ridu")]
    [InlineData("루미 · 루미 · 표적 선택", "Ridu · Ridu · 표적 선택")] // a gap never reaches into the next clause
    [InlineData("모르는 말 · 표적", "모르는 말 · Target")]
    public void TranslatesWholeTextsThenTemplatesThenPieces(string korean, string english)
        => Assert.Equal(english, Catalog.Translate(korean, GameLanguage.English));

    [Fact]
    public void StopsAfterSixLevels()
    {
        // Each level of this text is a template around the next.
        var catalog = TranslationCatalog.Read("가{0}\t({0})\t({0})\t({0})\n나\tN\tN\tN");
        // Five templates and the 나 inside make six levels. One more 가 puts 나 on the seventh, where
        // it is left as it is.
        Assert.Equal("(((((N)))))", catalog.Translate("가가가가가나", GameLanguage.English));
        Assert.Equal("((((((나))))))", catalog.Translate("가가가가가가나", GameLanguage.English));
    }

    /// <summary>
    /// Spaces alone are no empty line but a row with too few columns. Placeholders are compared in
    /// each language, so a stray one in the Spanish column is enough, and the source must count up
    /// from {0} even if the translations agree with it.
    /// </summary>
    [Theory]
    [InlineData("표적\tTarget\t標的", "UI catalog must have ko/en/ja/es columns.")]
    [InlineData("   ", "UI catalog must have ko/en/ja/es columns.")]
    [InlineData("표적\tTarget\t \tObjetivo", "Empty UI translation.")]
    [InlineData("체력 {0}\tHP {1}\tHP {0}\tVida {0}", "UI translation placeholder mismatch: 체력 {0}")]
    [InlineData("체력\tHP\tHP\tVida {0}", "UI translation placeholder mismatch: 체력")]
    [InlineData("{1} {0}\t{0} {1}\t{0} {1}\t{0} {1}", "Source placeholders must be unique and ordered: {1} {0}")]
    public void RefusesAFaultyLine(string line, string reason)
        => Assert.Equal(reason, Assert.Throws<InvalidOperationException>(() => TranslationCatalog.Read(line)).Message);

    /// <summary>
    /// Assert.Throws wants exactly this type; the InvalidOperationException of the other refusals
    /// would fail here.
    /// </summary>
    [Fact]
    public void RefusesATextThatStandsTwice()
        => Assert.Throws<ArgumentException>(() => TranslationCatalog.Read("표적\tA\tA\tA\n표적\tB\tB\tB"));
}
