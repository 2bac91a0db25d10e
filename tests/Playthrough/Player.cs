using System.Diagnostics;

namespace Pellwicks.Tovrin.Playthrough;

/// <summary>The play cannot go on as intended. The message says what did not happen.</summary>
internal sealed class StuckException(string message) : Exception(message);

/// <summary>
/// Somebody who plays: drives the game frame by frame, measures it, and names the moments worth a look.
/// Never waits longer than it says.
/// </summary>
internal sealed class Player(App app, Record record, Options options)
{
    private const int FramesPerPicture = 4; // without a graphics card drawing takes far longer than playing
    private const int FramesBeforePicture = 4; // the portraits of the heroes are drawn in turns
    private const double MostGameSeconds = 3600; // no expedition takes an hour
    private const int FewestColors = 1000; // text on an empty picture shows fewer

    private long ticks;
    private long bytes;

    public App App => app;

    public void Frame() => Frame(isDrawn: options.IsWatched && app.Clock.Frame % FramesPerPicture == 0);

    /// <summary>Lets some seconds of game time pass.</summary>
    public void Wait(float seconds)
    {
        for (var end = app.Clock.UnscaledTime + seconds; app.Clock.UnscaledTime < end;)
            Frame();
    }

    /// <summary>Clicks on a part of a panel, as soon as it is shown. Both go by the names of their objects.</summary>
    public void Click(string panel, string name)
    {
        UiRect? part;
        for (var end = app.Clock.UnscaledTime + 2; (part = app.Scene.Find(panel)?.Find(name)?.Get<UiRect>()) is not { IsOn: true }; Frame())
            if (app.Clock.UnscaledTime > end)
                throw new StuckException($"\"{panel}\" shows no \"{name}\" to click on.");

        app.Input.MoveMouse(part.ScreenRect.Center);
        Frame();
        app.Input.Press(app.Input.Mouse.LeftButton);
        Frame();
        app.Input.Release(app.Input.Mouse.LeftButton);
        Frame();
    }

    /// <summary>Writes into the text field that was clicked, in the place of what it holds.</summary>
    public void Type(string text)
    {
        app.Input.Press(Key.LeftCtrl);
        app.Input.Tap(Key.A);
        Frame();
        app.Input.Release(Key.LeftCtrl);
        app.Input.Type(text);
        Frame();
        app.Input.Tap(Key.Enter);
        Frame();
    }

    /// <summary>Names the present moment and takes its picture, where pictures are asked for.</summary>
    public void Look(string name)
    {
        string? path = null;
        if (options.Pictures is { } pictures)
        {
            Frame(isDrawn: true); // stages begin to draw once the interface has shown them
            for (var i = 0; i < FramesBeforePicture; i++)
                Frame(isDrawn: true);
            path = Path.Combine(pictures, $"{record.Moments.Count + 1:00}-{name}.png");
            app.Graphics.TakePicture(picture =>
            {
                picture.Save(path);
                if (picture.CountColors() < FewestColors)
                    throw new StuckException($"The picture \"{path}\" is blank.");
            });
            Frame(isDrawn: true);
        }

        record.Moments.Add(new(name, Math.Round(app.Clock.UnscaledTime, 2), path));
    }

    /// <summary>Writes down what the frames cost on average.</summary>
    public void Sum()
    {
        record.Frames = app.Clock.Frame;
        record.FrameMicroseconds = Math.Round(ticks * 1e6 / Stopwatch.Frequency / Math.Max(record.Frames, 1), 1);
        record.BytesPerFrame = Math.Round((double)bytes / Math.Max(record.Frames, 1), 1);
    }

    private void Frame(bool isDrawn)
    {
        app.IsDrawing = isDrawn;
        var (startTicks, startBytes) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
        app.Frame();
        ticks += Stopwatch.GetTimestamp() - startTicks;
        bytes += GC.GetAllocatedBytesForCurrentThread() - startBytes;

        if (app.Log.Faults > 0)
            throw new StuckException(app.Log.FirstFault);
        if (app.IsQuitting)
            throw new StuckException("The game ended by itself.");
        if (app.Clock.UnscaledTime > MostGameSeconds)
            throw new StuckException($"It was not done within {MostGameSeconds} s of game time.");
    }
}
