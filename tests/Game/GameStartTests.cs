namespace Pellwicks.Tovrin.Tests;

public sealed class GameStartTests
{
    [Fact]
    public void GameOpensWithTheChoiceOfAHero()
    {
        using var test = new TestApp();
        GameStart.Begin(test.App);
        test.Run(seconds: 1f);

        var game = test.Scene.First<TovrinGame>()!;
        Assert.True(game.ChoosingHero);
        Assert.Equal(1, game.Wave);
        Assert.False(game.Player.IsDowned);
        Assert.Same(test.Scene.First<NetworkSessionLauncher>(), NetworkSessionLauncher.Active);
    }
}
