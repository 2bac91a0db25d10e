using System.Collections;
using System.Diagnostics;

namespace Pellwicks.Tovrin.Playthrough;

/// <summary>The play cannot go on as intended. The message says what did not happen.</summary>
internal sealed class StuckException(string message) : Exception(message);

/// <summary>
/// Somebody who plays a game of their own: follows a script frame by frame, measures the frames, and names the moments worth a
/// look. Never waits longer than it says.
/// </summary>
/// <param name="name">Stands before its lines of the log. "" for somebody who plays alone.</param>
/// <param name="moments">For the one player who is looked at.</param>
internal sealed class Player(App app, Options options, List<Moment>? moments, string name = "")
{
    private const int FramesPerPicture = 4; // without a graphics card drawing takes far longer than playing
    private const int FramesBeforePicture = 5; // without a graphics card the heroes' portraits are drawn in turns
    private const double MostGameSeconds = 3600; // no expedition takes an hour
    private const float LongestCountedFrame = 0.1f; // one stall of a busy machine must not use up a whole wait
    private const int FewestColors = 1000; // text on an empty picture shows fewer

    private readonly Stack<IEnumerator> scripts = [];
    private readonly WorstFrames? worstFrames = moments != null && options.WantsWorstFrames ? new() : null;
    private bool mustDraw;
    private long ticks;
    private long bytes;

    public string Name => name;
    public App App => app;
    public TovrinGame Game { get; } = app.Scene.First<TovrinGame>() ?? throw new StuckException("The game has not begun.");
    public NetworkSessionLauncher Session { get; } = app.Scene.First<NetworkSessionLauncher>()!;
    public double Now => App.Clock.UnscaledTime;

    /// <summary>Null unless they are asked for, and this is the player who is looked at.</summary>
    public FrameCost[]? WorstFrames => worstFrames?.Found;

    /// <summary>Its script has ended. Its game still runs.</summary>
    public bool IsDone => scripts.Count == 0;

    /// <summary>Starts a game, which the caller disposes of. The player who is looked at gets the window, if there is one.</summary>
    public static Player Start(AppOptions machine, Options options, List<Moment>? moments, string name = "")
    {
        var hasWindow = moments != null && options.HasWindow;
        var app = new App(machine with
        {
            Title = "Tovrin", Arguments = options.Relay, HasWindow = hasWindow, HasSound = hasWindow, IsForPictures = options.Pictures != null,
        });
        app.Log.Written += (level, message, trace) => (level == LogLevel.Error ? Console.Error : options.Log)
            .WriteLine($"{(name == "" ? "" : $"{app.Clock.UnscaledTime,7:0.00} {name}: ")}{message}{(trace == "" ? "" : "\n" + trace)}");
        app.Screen.VSync = false;
        GameStart.Begin(app);
        return new(app, options, moments, name);
    }

    /// <summary>Plays a run with the companions, and writes down how far it came, also when it fails.</summary>
    public void PlayAlone(Record record)
    {
        Follow(new Expedition(this, options).PlayAlone(record));
        try
        {
            while (!IsDone)
                Step();
            SumFrames(record);
        }
        catch
        {
            Sum(record);
            throw;
        }
    }

    /// <summary>Drops whatever it was doing.</summary>
    public void Follow(Script script)
    {
        scripts.Clear();
        scripts.Push(script.GetEnumerator());
    }

    /// <summary>Does what the script says up to the next frame, and plays that frame.</summary>
    public void Step()
    {
        using var entered = App.Enter();
        try
        {
            while (scripts.TryPeek(out var script))
            {
                if (!script.MoveNext())
                    scripts.Pop();
                else if (script.Current is Script inner)
                    scripts.Push(inner.GetEnumerator());
                else
                    break;
            }

            if (!IsDone || Name != "") // in a party the game runs on for the others
                Frame();
        }
        catch (StuckException stuck) when (Name != "")
        {
            throw new StuckException($"{Name}: {stuck.Message}");
        }
    }

    public T Ask<T>(Func<T> question)
    {
        using var entered = App.Enter();
        return question();
    }

    /// <summary>Lets some seconds pass.</summary>
    public Script Wait(float seconds)
    {
        for (var end = Now + seconds; Now < end;)
            yield return null;
    }

    /// <param name="complaint">What to say if it is not so in time. Without one the script just goes on then.</param>
    public Script WaitUntil(Func<bool> isSo, float atMost, Func<string>? complaint = null)
    {
        for (var left = atMost; !isSo() && left >= 0f; left -= MathF.Min(App.Clock.UnscaledDelta, LongestCountedFrame))
            yield return null;
        if (complaint != null && !isSo())
            throw new StuckException(complaint());
    }

    public bool Sees(string panel, string part) => Find(panel, part) != null;

    /// <summary>Clicks on a part of a panel, as soon as it is shown. Both go by the names of their objects.</summary>
    public Script Click(string panel, string part)
    {
        yield return WaitUntil(() => Sees(panel, part), atMost: 2f, () => $"\"{panel}\" shows no \"{part}\" to click on.");
        App.Input.MoveMouse(Find(panel, part)!.ScreenRect.Center);
        yield return null;
        App.Input.Press(App.Input.Mouse.LeftButton);
        yield return null;
        App.Input.Release(App.Input.Mouse.LeftButton);
        yield return null;
    }

    /// <summary>Writes into a text field, in the place of what it holds.</summary>
    public Script Type(string panel, string field, string text)
    {
        yield return Click(panel, field);
        App.Input.Press(Key.LeftCtrl);
        App.Input.Tap(Key.A);
        yield return null;
        App.Input.Release(Key.LeftCtrl);
        App.Input.Type(text);
        yield return null;
        App.Input.Tap(Key.Enter);
        yield return null;
    }

    /// <summary>Names the present moment and takes its picture, where pictures are asked for.</summary>
    public Script Look(string moment)
    {
        if (moments == null)
            yield break;
        string? path = null;
        if (options.Pictures is { } pictures)
        {
            mustDraw = true;
            for (var i = 0; i < FramesBeforePicture; i++)
                yield return null;
            path = Path.Combine(pictures, $"{moments.Count + 1:00}-{moment}.png");
            App.Graphics.TakePicture(picture =>
            {
                picture.Save(path);
                if (picture.CountColors() < FewestColors)
                    throw new StuckException($"The picture \"{path}\" is blank.");
            });
            yield return null;
            mustDraw = false;
        }

        moments.Add(new(moment, Math.Round(Now, 2), path));
    }

    /// <summary>Writes down how far the run has come, and what the frames cost on average.</summary>
    public void Sum(Record record)
    {
        record.Result = Record.ResultOf(Game);
        record.Reason = Game.IsRunOver ? Game.RunEndReason : null;
        if (options.JoinAddress != null) // a guest plays what the host has set
            (record.Difficulty, record.Seed) = ($"{Game.DifficultyId}", Game.RunSeed);
        record.Rooms = [.. Game.RouteHistory.Select(static room => room.ToString())];
        record.Shards = Game.Shards;
        record.Kills = Game.DefeatedEnemies;
        record.RunSeconds = Math.Round(Game.RunSeconds, 1);
        SumFrames(record);
    }

    private void SumFrames(Record record)
    {
        record.Frames = App.Clock.Frame;
        record.FrameMicroseconds = Math.Round(ticks * 1e6 / Stopwatch.Frequency / Math.Max(record.Frames, 1), 1);
        record.WorstFrames = WorstFrames;
        record.BytesPerFrame = Math.Round((double)bytes / Math.Max(record.Frames, 1), 1);
    }

    private UiRect? Find(string panel, string part) => App.Scene.Find(panel)?.Find(part)?.Get<UiRect>() is { IsOn: true } shown ? shown : null;

    private void Frame()
    {
        App.IsDrawing = mustDraw || worstFrames != null || (options.IsWatched && App.Window != null && App.Clock.Frame % FramesPerPicture == 0);
        worstFrames?.BeginFrame();
        var (startTicks, startBytes) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
        App.Frame();
        ticks += Stopwatch.GetTimestamp() - startTicks;
        bytes += GC.GetAllocatedBytesForCurrentThread() - startBytes;
        worstFrames?.EndFrame(Game);

        if (App.Log.Faults > 0)
            throw new StuckException(App.Log.FirstFault);
        if (App.IsQuitting)
            throw new StuckException("The game ended by itself.");
        if (Now > MostGameSeconds)
            throw new StuckException($"It was not done within {MostGameSeconds} s of game time.");
    }
}
