using SkiaSharp;

namespace Pellwicks.Tovrin.Tests.Ui;

public class TextTests
{
    private const string Korean = "균열이 열렸습니다 영웅들이";

    [Theory]
    [InlineData("균열이 열렸습니다", 100f, "균열이|열렸습니다")] // Korean wraps at spaces
    [InlineData("가나다라마바사", 100f, "가나다라마|바사")] // unless a word fits no line
    [InlineData("裂け目が開きました。三人", 120f, "裂け目が|開きました。|三人")] // Japanese also without: before kanji,
    [InlineData("あとは固有回復", 100f, "あとは|固有回復")]
    [InlineData("あとのダッシュ", 100f, "あとの|ダッシュ")] // before katakana,
    [InlineData("あとは35秒", 95f, "あとは|35秒")] // before a number with its unit,
    [InlineData("ガード・ダッシュ", 120f, "ガード・|ダッシュ")] // and after a middle dot
    [InlineData("固有回復開始", 100f, "固有回復開|始")] // unless a word fits no line
    [InlineData("開きました。三人", 100f, "開きまし|た。三人")] // and then no full stop goes first
    [InlineData("コントローラー", 60f, "コント|ロー|ラー")]
    [InlineData("one two three", 1000f, "one two three")]
    [InlineData("one\n\ntwo  ", 1000f, "one||two")]
    [InlineData("", 100f, "")]
    public void LinesBreakAsEachLanguageDoes(string text, float width, string lines)
    {
        using var game = new TestApp();
        var font = UiFont.Load("Fonts/Pretendard/Pretendard-Medium");
        var style = new TextStyle(font, 20f);
        var expected = lines.Split('|');
        var size = game.App.Ui.Measure(text, style, width);
        Assert.Equal(expected.Length, size.Lines);
        Assert.Equal(expected.Max(l => game.App.Ui.Measure(l, style).Width), size.Width, tolerance: 0.01f);
        Assert.Equal(24f * expected.Length, size.Height, tolerance: 0.01f);
    }

    [Fact]
    public void TextsOfOneFrameHoldSideBySideHoweverManyThereAre()
    {
        var first = FrameText.Of($"a{FrameText.Of($"b{1.25f:0.0}{FrameText.Upper("c")}")}{7:D3}");
        var longer = FrameText.Of($"{first}d");
        for (var i = 0; i < 10_000; i++)
            Assert.Equal($"{i} of {i + 1}", FrameText.Of($"{i} of {i + 1}"));
        Assert.Equal("ab1.3C007", first);
        Assert.Equal("ab1.3C007d", longer);
    }

    [Fact]
    public void MeasuresAreTheSameAtEveryScaleAndSize()
    {
        using var small = new TestApp(options: new() { Width = 960, Height = 540 });
        var width = small.App.Ui.Measure(Korean, new(null, 18f)).Width;
        using var large = new TestApp(options: new() { Width = 3840, Height = 2160 });
        Assert.Equal(width, large.App.Ui.Measure(Korean, new(null, 18f)).Width);
        Assert.Equal(width * 2f, large.App.Ui.Measure(Korean, new(null, 36f)).Width, tolerance: 0.001f);
    }

    [Fact]
    public void MissingSignsComeFromTheOtherFont()
    {
        using var game = new TestApp();
        foreach (var path in (string[])["Fonts/Pretendard/Pretendard-Medium", "Fonts/Pretendard/Pretendard-SemiBold",
            "Fonts/NotoCJK/NotoSansCJKjp-Regular"])
        {
            var font = UiFont.Load(path)!;
            foreach (var sign in "힣Añ¿裂け目ガー「」×○△□≡·…−✓")
                Assert.True(font.Has(sign), $"{path} cannot show {sign}.");
            Assert.False(font.Has(0x10fffd));
        }

        Assert.Null(UiFont.Load("Fonts/Absent"));
    }

    [Fact]
    public void BestFitTakesTheLargestSizeAtWhichTheWrappedTextFits()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var label = game.Scene.Create<UiLabel>("Label", game.AddScreen().Owner);
        (label.Text, label.HasBestFit, label.MinFontSize, label.MaxFontSize) = (Korean, true, 11, 30);
        label.Rect.Size = new(150f, 50f);
        var size = label.ShownFontSize;
        Assert.InRange(size, 12f, 29f);
        Assert.Equal(2, label.LineCount);
        Assert.True(game.App.Ui.Measure(Korean, label.Style with { Size = size }, 150f).Height <= 50.5f);
        Assert.True(game.App.Ui.Measure(Korean, label.Style with { Size = size + 1 }, 150f) is { Height: > 50.5f } or { Lines: > 2 });

        label.Rect.Size = new(1000f, 50f);
        Assert.Equal(30f, label.ShownFontSize);
        label.Rect.Size = new(20f, 10f);
        Assert.Equal(11f, label.ShownFontSize);
    }

    [Fact]
    public void OnlyColourMarksAreReadAndOnlyWhereAsked()
    {
        using var game = new TestApp();
        const string Marked = "<color=#FF0000>a</color><b>b</b>";
        float Width(string text, bool rich) => game.App.Ui.Measure(text, new(null, 20f, IsRich: rich)).Width;
        Assert.Equal(Width("a<b>b</b>", false), Width(Marked, true));
        Assert.True(Width(Marked, false) > 2f * Width(Marked, true)); // a player's name stays what it is
        Assert.Equal(Width("<color=#zz>", false), Width("<color=#zz>", true));
    }

    [Fact]
    public void TextThatDoesNotFitIsStillSeen()
    {
        using var game = new TestApp(options: new() { Width = 400, Height = 200 });
        var screen = game.AddScreen();
        screen.ReferenceSize = new(400f, 200f);
        var label = game.Scene.Create<UiLabel>("Label", screen.Owner);
        (label.Text, label.FontSize, label.Alignment) = ("균열", 100, TextAlignment.MiddleCenter);
        label.Rect.Size = new(4f, 4f); // one character a line, far out of its rectangle
        using var surface = SKSurface.Create(new SKImageInfo(400, 200));
        game.App.Ui.DrawTo(surface.Canvas);
        using var picture = surface.Snapshot();
        using var pixels = picture.PeekPixels();
        Assert.Contains(Enumerable.Range(0, 400), x => pixels.GetPixelColor(x, 40).Alpha > 200);
        Assert.Contains(Enumerable.Range(0, 400), x => pixels.GetPixelColor(x, 140).Alpha > 200);
    }
}
