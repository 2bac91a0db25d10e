/*
 * Checks the rescue texts as plain functions, without a running game: percentages, shortened names
 * and the lines of the sign.
 */
namespace Pellwicks.Tovrin.Tests.UiRun;

public sealed class RescueTextTests
{
    [Theory]
    [InlineData(0.999f, "99")] // 100 means done
    [InlineData(1f, "100")]
    [InlineData(-0.5f, "0")]
    [InlineData(float.NaN, "0")]
    public void ProgressSaysHundredOnlyWhenDone(float progress, string percent)
        => Assert.Equal(percent, RescueHudText.ProgressPercent(progress));

    [Fact]
    public void NamesOfPlayersStayOnOneShortLine()
    {
        Assert.Equal("동료", RescueHudText.Name("  ", 6));
        Assert.Equal("A B", RescueHudText.Name(" A\nB ", 6));
        Assert.Equal("Pellw…", RescueHudText.Name("Pellwick", 6));
        // The limit of 6 includes the ellipsis. The moon takes two chars, and a cut after five
        // would split it, so it goes whole.
        Assert.Equal("Pell…", RescueHudText.Name("Pell🌙wick", 6));
        Assert.Equal("Mira · 4.0m\n소생 필요\nE 길게 누르기", RescueHudText.Direction("Mira", 4f, false, "E"));
        // A negative distance reads as 0.0.
        Assert.Equal("Mira · 0.0m\n다른 동료가 소생 중", RescueHudText.Direction("Mira", -1f, true, "E"));
    }
}
