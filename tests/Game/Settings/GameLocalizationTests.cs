/*
 * Checks how GameLocalization picks its language at start and on request, and how it turns Korean
 * interface text into English, Japanese and Spanish. Korean is the key of the lookup, so tests
 * pass Korean in and compare what comes out. The class is static, so a TestApp is built before it
 * is called: its options, preferences, files and log are what the calls work on. Tests that need a
 * language only for their own run select it with persist: false.
 */
using System.Text.RegularExpressions;

namespace Pellwicks.Tovrin.Tests.Settings;

public sealed class GameLocalizationTests
{
    /// <summary>
    /// An argument beats the stored choice, which beats the system's language. A value that names
    /// no supported language is passed over, and English is left when nothing fits. Case counts, so
    /// KO is passed over and the stored es holds; of en, ko and ?, the last usable one is ko.
    /// </summary>
    [Theory]
    [InlineData("ja", "", "", GameLanguage.Japanese)] // the system's
    [InlineData("fr", "", "", GameLanguage.English)]
    [InlineData("ja", "es", "", GameLanguage.Spanish)] // chosen before
    [InlineData("ja", "xx", "", GameLanguage.Japanese)]
    [InlineData("ja", "es", "-tovrinLanguage=ko", GameLanguage.Korean)]
    [InlineData("ja", "es", "-tovrinLanguage=KO", GameLanguage.Spanish)]
    [InlineData("ja", "es", "-tovrinLanguage=en -tovrinLanguage=ko -tovrinLanguage=?", GameLanguage.Korean)]
    public void StartsInTheLanguageAskedForLast(string system, string stored, string arguments, GameLanguage expected)
    {
        // Splitting an empty string gives one empty argument, so the rows without arguments also
        // check that such an argument is ignored.
        using var game = new TestApp(options: new() { Language = system, Arguments = arguments.Split(' ') });
        game.App.Preferences.SetText(GameLocalization.PreferenceKey, stored);

        GameLocalization.Initialize();

        Assert.Equal(expected, GameLocalization.Current);
        // Starting must not write: an argument holds for this run only, and an unknown stored
        // value such as xx stays as it was.
        Assert.Equal(stored, game.App.Preferences.GetText(GameLocalization.PreferenceKey));
    }

    [Fact]
    public void AChoiceThatCannotBeStoredHoldsForThisRun()
    {
        using var game = new TestApp();
        Assert.True(GameLocalization.Select(GameLanguage.Spanish, persist: true));

        game.App.Files.RefusesWrites = true;
        Assert.False(GameLocalization.Select(GameLanguage.Japanese, persist: true));
        Assert.Equal(GameLanguage.Japanese, GameLocalization.Current);
        Assert.Equal("es", game.App.Preferences.GetText(GameLocalization.PreferenceKey));
        Assert.Contains(game.Lines, l => l.Message == "[GameLocalization] Language applies to this session only: IOException");
        game.App.Files.RefusesWrites = false;
    }

    [Fact]
    public void EveryLabelChangesWithTheLanguageAtOnce()
    {
        using var game = new TestApp();
        var label = game.Scene.Create("Text", game.Scene.Create<UiScreen>("Screen").Owner).Add<LocalizedUiText>();
        label.Text = "닫기";
        Assert.Equal("닫기", label.RenderedText);

        var heard = 0;
        GameLocalization.Changed += () => heard++;
        foreach (var (language, shown) in new[] { (GameLanguage.English, "Close"), (GameLanguage.Japanese, "閉じる"), (GameLanguage.Korean, "닫기") })
        {
            GameLocalization.Select(language, persist: false);
            // The label keeps its Korean text and translates from that at each change, because
            // text already translated is no key for the next language.
            Assert.Equal((shown, "닫기"), (label.RenderedText, label.Text));
        }

        Assert.Equal(3, heard);
    }

    [Theory]
    [InlineData(GameLanguage.Korean)]
    [InlineData(GameLanguage.English)]
    [InlineData(GameLanguage.Japanese)]
    [InlineData(GameLanguage.Spanish)]
    public void TheFontsHaveEverySign(GameLanguage language)
    {
        using var game = new TestApp();
        UiFont[] fonts = language == GameLanguage.Japanese ? [TovrinUiFonts.Japanese!] : [TovrinUiFonts.Body!, TovrinUiFonts.Emphasis!];

        // Runes keep a sign made of two chars whole, and a line break needs no picture. Where two
        // fonts are used, a sign missing from either one is reported.
        var missing = GameLocalization.AllCopy(language).SelectMany(t => t.EnumerateRunes())
            .Where(r => r.Value != '\n' && fonts.Any(f => !f.Has(r.Value)));
        Assert.Empty(missing.Distinct());
        // With an empty catalog there would be no sign to miss, and the check above would pass
        // without having looked at anything.
        Assert.NotEqual(0, GameLocalization.EntryCount);
    }

    /// <summary>A piece of a text is translated by itself, unless a row gives the whole phrase.</summary>
    [Theory]
    [InlineData("ZIDU · 수호 · 방어", "ZIDU · Guardian · Defense")]
    [InlineData("[방어] 체력 -6.6 · 근접 공격", "[Guarded] HP -6.6 · Melee attack")]
    [InlineData("소생 중단 · 이동", "Revive interrupted · You moved")]
    [InlineData("[루미 대상 룬] 브람 차단 · 피격", "[Rune on Ridu] Zidu took the hit")]
    [InlineData("완벽 회피\n다음 룬 강화 · 다음 룬", "Perfect dodge\nNext rune empowered")]
    public void OneKoreanWordReadsAsItsPhraseNeeds(string korean, string english)
    {
        using var game = new TestApp();
        GameLocalization.Select(GameLanguage.English, persist: false);
        // 방어 alone reads Defense, but Guarded in brackets, and 이동 after an interrupted revive
        // reads You moved. Numbers and line breaks pass through unchanged.
        Assert.Equal(english, GameLocalization.TranslateUi(korean));
    }

    [Fact]
    public void AUnitNeverWrapsAwayFromItsNumber()
    {
        using var game = new TestApp();
        // Finds a digit, or the brace that closes a placeholder, then an ordinary space and a lone
        // s, as in "2 s". A longer word such as "segundos" does not match.
        Assert.DoesNotContain(GameLocalization.AllCopy(GameLanguage.Spanish), static text => Regex.IsMatch(text, @"[\d}] s\b"));
    }

    [Fact]
    public void ANewTextIsTranslatedWithoutAllocating()
    {
        using var game = new TestApp();
        GameLocalization.Select(GameLanguage.English, persist: false);
        // The first call does the work that is needed only once. The second text differs in its
        // number, 2.0 instead of 2.1, so a result remembered for the whole text would not serve
        // it.
        var first = GameLocalization.TranslateUi("<color=#7D8AAD>처형 기회</color> · 보스 집중 공격\n남은 2.1초");

        var before = GC.GetAllocatedBytesForCurrentThread();
        var second = GameLocalization.Translate("<color=#7D8AAD>처형 기회</color> · 보스 집중 공격\n남은 2.0초");
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        Assert.Equal(first.Replace("2.1", "2.0"), second);
        Assert.False(GameLocalization.HasHangul(second));
    }

    /// <summary>
    /// Null means that no catalog file exists. In the other row the second line has two columns
    /// instead of four, which refuses the whole catalog: even 닫기, whose own line is complete, stays
    /// Korean.
    /// </summary>
    [Theory]
    [InlineData(null, LogLevel.Error, "Bundled UI translation catalog missing.")]
    [InlineData("닫기\tClose\t閉じる\tCerrar\n뒤로\tBack", LogLevel.Warning, "UI catalog must have ko/en/ja/es columns.")]
    public void WithoutASoundCatalogTextsStayKoreanAndOneLineSaysWhy(string? catalog, LogLevel level, string reason)
    {
        var folder = Directory.CreateTempSubdirectory("tovrin-").FullName;
        try
        {
            if (catalog != null)
                File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(folder, "Localization")).FullName, "CoreUi.tsv"), catalog);
            using var game = new TestApp(options: new() { AssetFolder = folder });
            GameLocalization.Select(GameLanguage.English, persist: false);

            Assert.Equal("닫기", GameLocalization.TranslateUi("닫기"));
            Assert.Equal("뒤로", GameLocalization.TranslateUi("뒤로"));
            var line = Assert.Single(game.Lines, l => l.Level > LogLevel.Info);
            Assert.Equal(level, line.Level);
            Assert.EndsWith(reason, line.Message);
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }
}
