/*
 * Begins the whole game through GameStart.Begin and checks that it opens on the choice of a hero,
 * and that a failure on the way comes back as false.
 */
namespace Pellwicks.Tovrin.Tests;

public sealed class GameStartTests
{
    [Fact]
    public void GameOpensWithTheChoiceOfAHero()
    {
        using var test = new TestApp();
        Assert.True(GameStart.Begin(test.App));
        test.Run(seconds: 1f);

        var game = test.Scene.First<TovrinGame>()!;
        Assert.True(game.ChoosingHero);
        Assert.Equal(1, game.Wave);
        Assert.False(game.Player.IsDowned);
        Assert.Same(test.Scene.First<NetworkSessionLauncher>(), NetworkSessionLauncher.Active);
    }

    [Fact]
    public void AStartThatFailsSaysSo()
    {
        using var test = new TestApp { AllowFaults = true };
        // Throwing from a log listener breaks the start from within, at its message about save
        // data.
        test.App.Log.Written += (level, message, _) =>
        {
            if (level == LogLevel.Info && message.StartsWith("Save data"))
                throw new InvalidOperationException("Something breaks while the scene is built.");
        };
        Assert.False(GameStart.Begin(test.App));
    }
}
