namespace Pellwicks.Tovrin.Tests;

/// <summary>A game without window and sound, on a clock that moves only when told. Any fault in it fails the test.</summary>
public sealed class TestApp : IDisposable
{
    private const float PausedSeconds = 20f;

    private readonly App.Entered? entered;
    private readonly float frameSeconds;

    /// <param name="staysEntered">False for one of several games, which are touched through <see cref="Do"/> and <see cref="Ask"/>.</param>
    public TestApp(float frameSeconds = 1f / 60f, AppOptions? options = null, bool staysEntered = true)
    {
        this.frameSeconds = frameSeconds;
        App = new((options ?? new()) with { FixedStep = frameSeconds, Seed = options?.Seed ?? 1 });
        App.Log.Written += (level, message, trace) =>
        {
            if (KeepsLines || trace != "")
                Lines.Add((level, message.ToString(), trace));
        };
        entered = staysEntered ? App.Enter() : null;

        // The game's time falls behind the real one with every pause. Here it begins so, and no code can mix them up unseen.
        (App.Clock.Scale, App.Clock.FixedStep) = (0f, PausedSeconds);
        App.Frame();
        (App.Clock.Scale, App.Clock.FixedStep) = (1f, frameSeconds);
    }

    public App App { get; }
    public Scene Scene => App.Scene;
    public List<(LogLevel Level, string Message, string Trace)> Lines { get; } = [];

    /// <summary>Cleared by a test that counts allocations. Faults are kept all the same.</summary>
    public bool KeepsLines { get; set; } = true;

    /// <summary>Set by a test that provokes faults on purpose.</summary>
    public bool AllowFaults { get; set; }

    public T Add<T>(string? name = null) where T : Component, new() => Scene.Create<T>(name ?? typeof(T).Name);

    public void Do(Action action)
    {
        using var inside = App.Enter();
        action();
    }

    public T Ask<T>(Func<T> question)
    {
        using var inside = App.Enter();
        return question();
    }

    public void Run(float seconds)
    {
        for (var frames = (int)MathF.Round(seconds / frameSeconds); frames > 0; frames--)
            App.Frame();
    }

    public void Frame() => App.Frame();

    /// <summary>Plays on until something is so, and answers the seconds that it took.</summary>
    /// <param name="state">What to tell if it never happens.</param>
    public float Until(Func<bool> isSo, float atMost, Func<string>? state = null)
    {
        var start = App.Clock.Time;
        while (!isSo())
        {
            Assert.True(App.Clock.Time - start < atMost, $"It did not happen within {atMost} s. {state?.Invoke()}");
            Frame();
        }

        return (float)(App.Clock.Time - start);
    }

    public void Dispose()
    {
        App.Dispose();
        entered?.Dispose();
        if (!AllowFaults && App.Log.Faults > 0)
            Assert.Fail(string.Join("\n", Lines.Where(l => l.Trace != "").Select(l => $"{l.Message}\n{l.Trace}")));
    }
}
