/*
 * Runs two games side by side in one TestParty and checks that they stay apart, while their clocks
 * agree on a date taken from the options. StartRun picks a hero in each app, so that each game has
 * a run to lose.
 */
namespace Pellwicks.Tovrin.Tests.Game;

public class SeveralGamesTests
{
    [Fact]
    public void TouchingAGameWhileAnotherIsCurrentFailsAndLeavesBothAlone()
    {
        using var party = new TestParty();
        var (first, second) = (StartRun(party.Add()), StartRun(party.Add()));

        // The delegate belongs to the first game but is called inside the second, and that
        // mismatch must throw.
        Assert.Throws<InvalidOperationException>(() => party[1].Do(first.RestartRun));

        Assert.False(first.ChoosingHero || second.ChoosingHero);
        Assert.All(party.Games, static game => Assert.True(game.Ask(static () => ExpeditionCheckpoint.HasCheckpoint)));
    }

    [Fact]
    public void GamesShareOneDateThatIsNotTheMachines()
    {
        using var party = new TestParty();
        var early = party.Add(new() { StartDate = new(2001, 2, 3) }).App.Clock;
        party.Run(seconds: 2f);
        // Joins two seconds late with the same StartDate, yet must read the time of the first.
        var late = party.Add(new() { StartDate = new(2001, 2, 3) }).App.Clock;
        party.Run(seconds: 1f);

        Assert.Equal(new(2001, 2, 3), new DateTime(early.UtcTicks).Date);
        Assert.Equal(new DateTime(early.UtcTicks), new(late.UtcTicks), TimeSpan.FromMilliseconds(1));
    }

    private static TovrinGame StartRun(TestApp app)
    {
        GameStart.Begin(app.App);
        var game = app.Scene.First<TovrinGame>()!;
        app.Do(() => game.SelectHero(HeroRoleId.Ridu));
        return game;
    }
}
