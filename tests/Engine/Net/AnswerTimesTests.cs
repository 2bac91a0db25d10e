namespace Pellwicks.Tovrin.Tests.Engine.Net;

public sealed class AnswerTimesTests
{
    [Theory]
    [InlineData(0.8, 0.8, 10, false)] // a long line from the start
    [InlineData(0.04, 0.35, 1, true)]
    [InlineData(0.04, 0.35, 160, false)] // after 40 s it is simply longer
    [InlineData(0.04, 1, 5000, true)] // somebody else fills the line for 20 minutes
    public void SlowerAnswersQueueUnlessTheLineHasBecomeLonger(double first, double then, int answers, bool isThin)
    {
        var times = new AnswerTimes();
        times.Note(first);
        for (var i = 0; i < answers; i++)
            times.Note(then);
        Assert.Equal(isThin, times.IsLineThin);

        times.Note(0.04); // the line is quick again, and its next queue shows at once
        times.Note(0.35);
        Assert.True(times.IsLineThin);
    }

    [Fact]
    public void AQueueThatIsShortNowAndThenDoesNotPassForALongerLine()
    {
        var times = new AnswerTimes();
        times.Note(0.04);
        for (var i = 0; i < 1000; i++)
            times.Note(i % 80 == 0 ? 0.15 : 0.34);
        Assert.True(times.IsLineThin);
    }

    [Theory]
    [InlineData(0.04)] // a line that has become longer
    [InlineData(0.3)] // one that always was as long
    public void ALongLineThatClogsIsThinAsWell(double first)
    {
        var times = new AnswerTimes();
        Note(1, first);
        Note(160, 0.3);
        Note(1, 0.6); // a single late answer
        Note(1, 0.3);
        Assert.False(times.IsLineThin);

        Note(3, 0.6);
        Note(240, 0.3);
        Assert.True(times.IsLineThin);
        Note(120, 0.3);
        Assert.False(times.IsLineThin); // it may have become wide

        void Note(int answers, double seconds)
        {
            for (var i = 0; i < answers; i++)
                times.Note(seconds);
        }
    }
}
