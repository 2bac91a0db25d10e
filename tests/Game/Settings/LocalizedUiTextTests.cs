/*
 * Checks what a LocalizedUiText shows and how high it wants to be after a change of language,
 * width or inset. A test changes one property at a time and reads the result straight away,
 * without running a frame in between.
 */
namespace Pellwicks.Tovrin.Tests.Settings;

public sealed class LocalizedUiTextTests
{
    [Fact]
    public void JapaneseTakesItsOwnFontAndGivesItBack()
    {
        using var game = new TestApp();
        var label = Label(game);
        label.Font = TovrinUiFonts.Emphasis;
        Assert.NotNull(TovrinUiFonts.Japanese);

        GameLocalization.Select(GameLanguage.Japanese, persist: false);
        Assert.Same(TovrinUiFonts.Japanese, label.ShownFont);

        GameLocalization.Select(GameLanguage.English, persist: false);
        Assert.Same(TovrinUiFonts.Emphasis, label.ShownFont);
    }

    [Fact]
    public void AHeaderMovesToItsOwnLineOnlyWhenTheFirstLineIsTooWide()
    {
        using var game = new TestApp();
        var label = Label(game);
        label.Text = "[NE] CHARGE FROM BEHIND\nSTEP ASIDE";
        label.SeparateBracketedHeaderWhenWide = true;

        label.Rect.Size = new(600f, 60f);
        Assert.Equal("[NE] CHARGE FROM BEHIND\nSTEP ASIDE", label.RenderedText);

        label.Rect.Size = new(120f, 60f);
        // At 600 wide the first line fits and stays whole; at 120 it does not, so the bracketed
        // part gets a line of its own.
        Assert.Equal("[NE]\nCHARGE FROM BEHIND\nSTEP ASIDE", label.RenderedText);

        // The width is still 120, but a text without a second line is left alone.
        label.Text = "[NE] CHARGE FROM BEHIND";
        Assert.Equal(label.Text, label.RenderedText);
    }

    [Fact]
    public void TheInsetCountsForWrappedTextAlone()
    {
        using var game = new TestApp();
        var label = Label(game);
        label.Text = "one two three four five six seven eight nine ten";
        label.Rect.Size = new(130f, 60f);
        var height = label.PreferredHeight;

        label.HorizontalGeometryInset = 40f;
        // The inset is held at 16 at most, and even that narrows the lines enough to add height.
        Assert.Equal(16f, label.HorizontalGeometryInset);
        Assert.True(label.PreferredHeight > height);

        // NaN must count as no inset, which brings the first height back.
        label.HorizontalGeometryInset = float.NaN;
        Assert.Equal(height, label.PreferredHeight);
    }

    private static LocalizedUiText Label(TestApp game)
        => game.Scene.Create("Text", game.Scene.Create<UiScreen>("Screen").Owner).Add<LocalizedUiText>();
}
