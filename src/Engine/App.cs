namespace Tarnu.Engine;

/// <summary>How a game is started. Tests and tools leave the window out and fix the step.</summary>
public sealed record AppOptions
{
    /// <summary>The folder of assets that lies beside the program.</summary>
    public static readonly string PackagedAssets = Path.Combine(AppContext.BaseDirectory, "assets");

    public string[] Arguments { get; init; } = [];

    /// <summary>Where the player's files live. Without one the game keeps its files in memory only.</summary>
    public string? DataFolder { get; init; }

    /// <summary>Where the packaged files lie.</summary>
    public string AssetFolder { get; init; } = PackagedAssets;

    /// <summary>The language that the player's system prefers.</summary>
    public string Language { get; init; } = "en";

    public bool HasWindow { get; init; }

    /// <summary>Draws as with a graphics card on every machine, however long that takes.</summary>
    public bool IsForPictures { get; init; }

    /// <summary>The window's title.</summary>
    public string Title { get; init; } = "";

    /// <summary>The packaged picture that stands for the window.</summary>
    public string Icon { get; init; } = "";

    /// <summary>How small the player can drag the window, in pixels.</summary>
    public (int Width, int Height) SmallestWindow { get; init; }

    public bool HasSound { get; init; }
    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;

    /// <summary>Lets the player's settings choose the size and mode of the window. Tools keep the size that they ask for.</summary>
    public bool FollowsDisplaySettings { get; init; }

    /// <summary>Seconds of each frame, or 0 to follow the machine's clock.</summary>
    public float FixedStep { get; init; }

    /// <summary>The date at which a clock with a fixed step starts, in UTC.</summary>
    public DateTime StartDate { get; init; } = new(2026, 1, 1, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>Seeds <see cref="App.Random"/>; without one every start differs.</summary>
    public int? Seed { get; init; }

    /// <summary>Connects the game to a simulated network, in place of the machine's network.</summary>
    public MemoryMachine? Machine { get; init; }

    public bool IsMobile { get; init; }

    /// <summary>Only a phone has one.</summary>
    public IVibrator? Vibrator { get; init; }

    /// <summary>The operating system, as reports name it.</summary>
    public string Platform { get; init; } = Engine.Machine.Platform;

    /// <summary>Offers the tools of those who make the game.</summary>
    public bool IsDevelopment { get; init; }

    /// <summary>Whether an option stands on the command line, as a whole argument.</summary>
    public bool HasArgument(string option) => Arguments.Contains(option, StringComparer.Ordinal);

    /// <summary>The argument that follows an option, or null.</summary>
    public string? ValueOf(string option) => Arguments.SkipWhile(argument => argument != option).ElementAtOrDefault(1);
}

/// <summary>
/// One running game: its scene, clock, devices, sound, random source and files. Game code reaches the machine only through it,
/// so a host and its clients can run side by side in one process.
/// </summary>
public sealed class App : IDisposable
{
    [ThreadStatic] private static App? current;
    private static int lastSlot;
    private object?[] slots = [];

    public App(AppOptions options)
    {
        Options = options;
        using var entered = Enter();
        Clock = options.FixedStep > 0f ? new(options.FixedStep, options.StartDate) : new();
#pragma warning disable RS0030 // the source that everything else is asked to use
        Random = options.Seed is { } seed ? new(seed) : new();
#pragma warning restore RS0030
        Files = new(options.DataFolder);
        Preferences = new(Files, Log);
        Assets = new(options.AssetFolder, Log);
        Clipboard = new(ofSystem: options.HasWindow);
        Screen = new(options.Width, options.Height);
        Scene = new(this);
        if (options.HasWindow)
            Window = new(this);
        Graphics = new(this);
        Input = new(this);
        Ui = new(this);
        Audio = new(this);
    }

    /// <summary>The game that runs on this thread right now.</summary>
    public static App Current => current
        ?? throw new InvalidOperationException("No game runs on this thread. Touch it inside \"using (app.Enter())\".");

    public AppOptions Options { get; }
    public Log Log { get; } = new();
    public Clock Clock { get; }
    public Random Random { get; }
    public Files Files { get; }
    public Preferences Preferences { get; }
    public Assets Assets { get; }
    public Clipboard Clipboard { get; }
    public Screen Screen { get; }
    public Scene Scene { get; }

    /// <summary>Null in a game that runs without one.</summary>
    public GameWindow? Window { get; }

    public GraphicsSystem Graphics { get; }
    public InputSystem Input { get; }
    public UiSystem Ui { get; }
    public AudioSystem Audio { get; }

    /// <summary>A phone or tablet. Tests switch it to try the small variants.</summary>
    public bool IsMobile { get => field || Options.IsMobile; set; }

    /// <summary>Whether keys go to this game. One without a window always has the focus.</summary>
    public bool HasFocus => Window?.HasFocus ?? true;

    /// <summary>Whether frames are drawn. A tool that plays faster than the machine draws leaves some out.</summary>
    public bool IsDrawing { get; set; } = true;

    public bool IsQuitting { get; private set; }
    public int ExitCode { get; private set; }

    /// <summary>Makes this game the current one of the thread until disposed.</summary>
    public Entered Enter()
    {
        var before = current;
        current = this;
        return new(before);
    }

    public readonly struct Entered : IDisposable
    {
        private readonly App? before;
        internal Entered(App? before) => this.before = before;
        public void Dispose() => current = before;
    }

    /// <summary>One frame. Everything in the game depends on the order of these lines.</summary>
    public void Frame()
    {
        using var entered = Enter();
        Clock.Advance();
        FrameText.BeginFrame();
        Window?.PollEvents();
        Input.Update();
        NetworkManager.Active?.Receive();
        Ui.ProcessEvents();
        Scene.Step(Clock.Delta);
        Scene.LateStep(Clock.Delta);
        NetworkManager.Active?.Send();
        Audio.Update();
        if (IsDrawing)
        {
            Graphics.Draw();
            Ui.Draw();
        }

        Scene.EndFrame();
        if (IsDrawing)
        {
            Graphics.HandOutPicture(); // routines of the frame's end may have asked for it
            Window?.Show();
        }
    }

    /// <summary>Ends the game after this frame.</summary>
    public void Quit(int exitCode = 0)
    {
        if (IsQuitting)
            return;
        IsQuitting = true;
        ExitCode = exitCode;
    }

    public void Dispose()
    {
        using var entered = Enter();
        Scene.Notify(static c => c.Quitting());
        Scene.Clear();
        KeepPreferences(); // before the system's libraries close the devices and the window, which may fail
        Ui.Dispose();
        Audio.Dispose();
        Input.Dispose();
        Graphics.Dispose();
        Window?.Dispose();
    }

    private void KeepPreferences()
    {
        try
        {
            Preferences.Flush();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The settings could not be saved: {fault.Message}");
        }
    }

    /// <summary>Static members lead to the current game, so code of this one would silently change that one's state.</summary>
    internal void RefuseOtherGame()
    {
        if (current != this && current != null)
            throw new InvalidOperationException("This belongs to another game than the current one. Touch it inside \"using (app.Enter())\".");
    }

    internal static int NewSlot() => Interlocked.Increment(ref lastSlot) - 1;

    internal ref object? Slot(int slot)
    {
        if (slot >= slots.Length)
            Array.Resize(ref slots, Math.Max(slot + 1, lastSlot));
        return ref slots[slot];
    }
}
