using System.Globalization;
using System.Text.RegularExpressions;
using Pellwicks.Tovrin.Gallery;

const string Help = """
    Shows what the game is made of, one thing at a time.

      dotnet run --project tools/Gallery                     opens a window: Page Up and Page Down, or the shoulder buttons, turn the pages
      dotnet run --project tools/Gallery -- --list           names all pages
      ... -- --picture NAME --out FILE.png                   takes one picture
      ... -- --all DIR                                       takes a picture of every page, or with --only REGEX of some

    With --at SECONDS the picture shows another moment.
    With --mobile it is a phone's, with --vision 1 or 2 it has the colours of the red-green or the blue-yellow assist.
    With --quality 0..5, --samples 1..8 and --size 1280x720 it is drawn as on other machines, with -tovrinLanguage=ko|en|ja|es for others.
    """;

const double LongestWait = 300; // seconds of play

var quality = int.Parse(Option("--quality") ?? "5");
var samples = int.Parse(Option("--samples") ?? "4");
var size = (Option("--size") ?? "1280x720").Split('x').Select(int.Parse).ToArray();

if (args.Contains("--list"))
{
    foreach (var (name, _) in Pages.All)
        Console.WriteLine(name);
    return 0;
}

if (Option("--all") is { } folder)
{
    foreach (var (name, _) in Pages.All.Where(page => Regex.IsMatch(page.Name, Option("--only") ?? "")))
        TakePicture(name, Path.Combine(folder, name + ".png"));
    return 0;
}

if (Option("--picture") is { } wanted)
{
    if (Pages.All.All(page => page.Name != wanted))
    {
        Console.Error.WriteLine($"There is no page \"{wanted}\". See --list.");
        return 2;
    }

    TakePicture(wanted, Option("--out") ?? wanted + ".png");
    return 0;
}

if (args.Contains("--help"))
{
    Console.WriteLine(Help);
    return 0;
}

Browse();
return 0;

string? Option(string name) => Array.IndexOf(args, name) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : null;

App Start(float step)
{
    var app = new App(new()
    {
        Title = "Tovrin Gallery", HasWindow = true, Width = size[0], Height = size[1], FixedStep = step, Seed = 1, Arguments = args,
        IsForPictures = true, IsMobile = args.Contains("--mobile"), Machine = new MemoryLine().AddMachine(),
    });
    app.Log.Written += (level, message, trace) => Console.Error.WriteLine($"{level}: {message} {trace}");
    app.Graphics.QualityLevel = quality;
    app.Graphics.Samples = samples;

    // Pages that start the whole game read the player's settings anew.
    app.Preferences.SetInt(DesktopGraphicsSettings.Prefix + "quality", quality switch { <= 2 => 0, <= 4 => 1, _ => 2 });
    app.Preferences.SetInt(DesktopGraphicsSettings.Prefix + "msaa", BitOperations.Log2((uint)samples));
    app.Preferences.SetInt(DesktopGraphicsSettings.Prefix + "renderScale", 2);
    app.Preferences.SetInt(AccessibilitySettings.ColorVisionKey, int.Parse(Option("--vision") ?? "0"));
    return app;
}

void TakePicture(string name, string path)
{
    using var app = Start(1f / 60f);
    using var entered = app.Enter();
    app.Screen.VSync = false;
    var page = Pages.All.First(p => p.Name == name).Open(app.Scene);
    var moment = Option("--at") is { } at ? float.Parse(at, CultureInfo.InvariantCulture) : page.PictureAt;
    app.IsDrawing = false;
    while (!page.IsReady)
    {
        if (app.Clock.UnscaledTime > LongestWait)
            throw new TimeoutException($"The page \"{name}\" did not get ready.");
        app.Frame();
    }

    for (var frames = (int)(moment * 60f); frames > 1; frames--)
    {
        app.IsDrawing = frames < 6; // enough for the heroes' previews, which take turns, and to know what a frame costs
        app.Frame();
    }

    app.Graphics.TakePicture(picture => picture.Save(path));
    app.Frame();
    Console.WriteLine($"{path}  {app.Graphics.Statistics.DrawCalls} draws, {app.Graphics.Statistics.FrameMs:0.0} ms");
}

void Browse()
{
    using var app = Start(0f);
    using var entered = app.Enter();
    var at = 0;
    Open();
    while (!app.IsQuitting)
    {
        app.Frame();
        var pad = app.Input.CurrentGamepad;
        var isForward = app.Input.Keyboard[Key.PageDown].WasPressed || pad is { RightShoulder.WasPressed: true };
        var isBack = app.Input.Keyboard[Key.PageUp].WasPressed || pad is { LeftShoulder.WasPressed: true };
        var turn = (isForward ? 1 : 0) - (isBack ? 1 : 0);
        if (turn == 0)
            continue;
        at = (at + turn + Pages.All.Length) % Pages.All.Length;
        while (app.Scene.Roots.Length > 0)
            app.Scene.Roots[^1].Destroy();
        Open();
    }

    void Open()
    {
        Console.WriteLine(Pages.All[at].Name);
        Pages.All[at].Open(app.Scene);
    }
}
