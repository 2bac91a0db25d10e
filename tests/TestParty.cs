namespace Pellwicks.Tovrin.Tests;

/// <summary>
/// Several games on one clock. None stays entered, so a test must say which one it touches: <c>party[1].Do(() => ...)</c>.
/// </summary>
public sealed class TestParty(float frameSeconds = 1f / 60f) : IDisposable
{
    private readonly List<TestApp> games = [];
    private long frames;

    public IReadOnlyList<TestApp> Games => games;

    /// <summary>Seconds since the first frame.</summary>
    public double Time => frames * (double)frameSeconds;

    public TestApp this[int index] => games[index];

    /// <summary>Starts one more game, with an empty scene, at the date that the others have reached.</summary>
    public TestApp Add(AppOptions? options = null)
    {
        options ??= new();
        options = options with { StartDate = options.StartDate.AddSeconds(Time), Seed = options.Seed ?? games.Count + 1 };
        games.Add(new(frameSeconds, options, staysEntered: false));
        return games[^1];
    }

    /// <summary>Ends a game as its player would. The others go on.</summary>
    public void Quit(TestApp game)
    {
        games.Remove(game);
        game.Dispose();
    }

    public void Frame()
    {
        frames++;
        foreach (var game in games)
            game.Frame();
    }

    public void Run(float seconds)
    {
        for (var left = (int)MathF.Round(seconds / frameSeconds); left > 0; left--)
            Frame();
    }

    /// <summary>Plays on until something is so, and answers the seconds that it took.</summary>
    /// <param name="state">What to tell if it never happens.</param>
    public float Until(Func<bool> isSo, float atMost, Func<string>? state = null)
    {
        var start = Time;
        for (; !isSo(); Frame())
            if (Time - start >= atMost)
                Assert.Fail($"It did not happen within {atMost} s. {state?.Invoke()}");
        return (float)(Time - start);
    }

    public void Dispose() => Assert.All(games, static game => game.Dispose());
}
