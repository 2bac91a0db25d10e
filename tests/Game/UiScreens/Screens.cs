using Pellwicks.Tovrin.Tests.Run;

namespace Pellwicks.Tovrin.Tests.UiScreens;

/// <summary>The whole game as a player meets it: everything happens through keys, mouse and gamepad.</summary>
internal sealed class Screens : IDisposable
{
    private readonly TestApp app;
    private readonly MemoryLine line = new() { RoundTripSeconds = 0.05f };
    private readonly List<TestApp> friends = [];

    /// <param name="phoneDpi">How fine a phone's display is. 0 for a desktop.</param>
    public Screens(int width = 1920, int height = 1080, TovrinSaveData? saved = null, float phoneDpi = 0f, string[]? arguments = null)
    {
        app = new(options: new()
        {
            Width = width, Height = height, Seed = 1, IsMobile = phoneDpi > 0f, Machine = line.AddMachine(), Arguments = arguments ?? [],
        });
        App.Screen.DotsPerInch = phoneDpi;
        if (saved != null)
            (SaveGameRepository.Data.Checkpoint, SaveGameRepository.Data.Progression) = (saved.Checkpoint, saved.Progression);
        GameStart.Begin(app.App);
        Pad = Input.ConnectGamepad("Pad");
        Run(seconds: 0.1f);
    }

    public App App => app.App;
    public InputSystem Input => app.App.Input;
    public Gamepad Pad { get; }
    public TovrinGame Game => app.Scene.First<TovrinGame>()!;
    public TovrinRuntimeUi Ui => app.Scene.First<TovrinRuntimeUi>()!;
    public string? Selected => App.Ui.Selected?.Name;

    /// <summary>The dialogs that the player sees, from the lowest to the topmost.</summary>
    public string Open => string.Join(" + ", new[]
    {
        ("heroes", IsShown("Hero Selection")), ("hub", IsShown("Pellwick Hub")), ("showcase", Ui.Showcase.CharacterShowcaseVisible),
        ("settings", Ui.Settings.IsOpen), ("languages", IsShown("Language Choices")),
        ("fonts", Ui.FontNotices.IsOpen), ("menu", IsShown("Paused")), ("quit", IsShown("Quit Confirmation")),
        ("trial", DesktopGraphicsSettings.DisplayConfirmationPending),
    }.Where(dialog => dialog.Item2).Select(dialog => dialog.Item1));

    /// <summary>The launcher of the game that is entered: the player's, or a friend's inside its <see cref="TestApp.Do"/>.</summary>
    public static NetworkSessionLauncher Launcher => NetworkSessionLauncher.Active!;

    public void Run(float seconds)
    {
        for (var frames = (int)MathF.Round(seconds * 60f); frames > 0; frames--)
            Frame();
    }

    public void Frame()
    {
        app.Frame();
        friends.ForEach(static friend => friend.Frame());
    }

    public void Until(Func<bool> isSo, float atMost)
    {
        for (var end = App.Clock.UnscaledTime + atMost; !isSo(); Frame())
            Assert.True(App.Clock.UnscaledTime < end, $"It did not happen within {atMost} s: {Game.Phase}, {Open}, {Launcher.SessionNotice}");
    }

    /// <summary>Another player's game on the same line.</summary>
    public TestApp AddFriend()
    {
        var friend = new TestApp(options: new() { Seed = friends.Count + 2, Machine = line.AddMachine() }, staysEntered: false);
        friends.Add(friend);
        friend.Do(() => GameStart.Begin(friend.App));
        Frame();
        return friend;
    }

    /// <summary>A friend who joins the player, or another friend.</summary>
    public TestApp AddGuest(TestApp? host = null)
    {
        var guest = AddFriend();
        guest.Do(() =>
        {
            Launcher.SetClientAddress((host ?? app).App.Options.Machine!.Address);
            Launcher.StartClient();
        });
        Run(seconds: 1f);
        return guest;
    }

    /// <summary>Joins a friend who hosts, by typing its address.</summary>
    public TestApp JoinFriend()
    {
        var host = AddFriend();
        host.Do(static () => Launcher.StartHost());
        Write("Address", host.App.Options.Machine!.Address);
        Click("Join");
        Run(seconds: 1f);
        return host;
    }

    public void Write(string field, string text)
    {
        Click(field);
        Input.Type(text);
        Frame();
        Press(Key.Enter);
    }

    /// <summary>Leads the selection to a control with the directional pad, on the shortest way, and presses it.</summary>
    public void Choose(string control)
    {
        Press(Pad.LeftShoulder); // a gamepad that is taken up finds a selection
        var ways = new Dictionary<UiSelectable, UiDirection[]> { [App.Ui.Selected!] = [] };
        for (var open = new Queue<UiSelectable>(ways.Keys); open.TryDequeue(out var from);)
            foreach (var direction in Enum.GetValues<UiDirection>())
                if (App.Ui.Neighbour(from, direction) is { IsUsable: true } next && ways.TryAdd(next, [.. ways[from], direction]))
                    open.Enqueue(next);

        foreach (var direction in ways.FirstOrDefault(way => way.Key.Name == control).Value ?? [])
            Press(direction switch
            {
                UiDirection.Up => Pad.Dpad.Up,
                UiDirection.Down => Pad.Dpad.Down,
                UiDirection.Left => Pad.Dpad.Left,
                _ => Pad.Dpad.Right,
            });
        Assert.Equal(control, Selected);
        Press(Pad.South);
    }

    /// <summary>The arrows lead from the selected control to every other that can be used, and nowhere else.</summary>
    /// <param name="dialog">Covers all controls but its own, and those <paramref name="besides"/> it.</param>
    public void AssertAllReached(string? dialog = null, params string[] besides)
    {
        var found = new HashSet<UiSelectable> { App.Ui.Selected! };
        for (var open = new Queue<UiSelectable>(found); open.TryDequeue(out var from);)
            foreach (var direction in Enum.GetValues<UiDirection>())
                if (App.Ui.Neighbour(from, direction) is { IsUsable: true } next && found.Add(next))
                    open.Enqueue(next);

        var all = new List<UiSelectable>();
        (dialog == null ? Ui.Owner : Find(dialog)).GetInChildren(all);
        Assert.Equal(all.Where(control => control.IsUsable).Select(control => control.Name).Concat(besides).Order(),
            found.Select(control => control.Name).Order());
    }

    public SceneObject Find(string name) => Ui.Owner.Find(name) ?? throw new InvalidOperationException($"There is no \"{name}\".");

    public bool IsShown(string name) => Ui.Owner.Find(name) is { IsActive: true };

    public bool CanUse(string control) => Find(control).Get<UiSelectable>()!.IsUsable;

    public string TextOf(string name) => Find(name).GetInChildren<UiLabel>(includeInactive: true)!.Text;

    public UiRect Rect(string name) => Find(name).Get<UiRect>()!;

    public void Click(string control)
    {
        Input.MoveMouse(Rect(control).ScreenRect.Center);
        Press(Input.Mouse.LeftButton);
    }

    public void Press(Key key) => Press(Input.Keyboard[key]);

    /// <summary>Presses for a frame, and lets the next one pass.</summary>
    public void Press(ButtonControl button)
    {
        Input.Press(button);
        Frame();
        Input.Release(button);
        Frame();
    }

    public void OpenSettings()
    {
        Press(Key.Escape);
        Click("Pause Settings");
    }

    /// <summary>Starts a run by its card, and waits until the fight can be played.</summary>
    public void BeginRun(string hero = "Ridu")
    {
        Click(hero);
        Run(seconds: 2.5f);
        Assert.False(Game.ChoosingHero || Game.IsHeroIntroPlaying);
    }

    /// <summary>Wins the room, or lets the friend who hosts win it, and waits until a route can be chosen.</summary>
    public void ClearRoom(TestApp? host = null)
    {
        var winner = host ?? app;
        Until(() =>
        {
            winner.Do(() => TestRun.StepTowardClear(winner.Scene.First<TovrinGame>()!));
            return IsShown("Expedition Route");
        }, atMost: 60f);
        Run(seconds: 0.5f);
    }

    /// <summary>
    /// What a careful eye would find wrong: text that leaves its panel or the screen, touches other text or ends beneath something else,
    /// is too small to read, or stays Korean.
    /// </summary>
    public List<string> FindFlaws(float smallestPixels = 9.8f)
    {
        var labels = new List<UiLabel>();
        Ui.Owner.GetInChildren(labels);
        var overlay = Find("World Overlay"); // follows the fight, and has tests of its own
        var seen = labels.Where(label => label.IsOn && label.ShownText != "" && !label.Owner.IsWithin(overlay))
            .Select(label => (Label: label, Area: AreaOf(label))).Where(text => IsSeen(text.Label, text.Area)).ToArray();
        var picture = new Rect(0f, 0f, App.Screen.Width, App.Screen.Height);
        var flaws = new List<string>();
        foreach (var (label, area) in seen)
        {
            var panel = label.Owner.Parent!.GetInParents<UiImage>()?.Rect.ScreenRect ?? picture;
            if (!IsWithin(area, panel) || !IsWithin(area, picture))
                flaws.Add($"{PathOf(label)} \"{label.ShownText}\" leaves its panel");
            if (!Ui.Languages.IsOpen && !IsWhollySeen(label, area.Expand(-2f))) // the list of languages may cover what it likes
                flaws.Add($"{PathOf(label)} \"{label.ShownText}\" lies partly under something else");
            if (GameLocalization.Current != GameLanguage.Korean && GameLocalization.HasHangul(label.ShownText)
                && !label.Owner.Parent.Name.StartsWith("Language "))
                flaws.Add($"{PathOf(label)} \"{label.ShownText}\" is not translated");
            var pixels = label.ShownFontSize * (label.Rect.ToScreen(Vector2.UnitY).Y - label.Rect.ToScreen(Vector2.Zero).Y);
            if (pixels < smallestPixels)
                flaws.Add($"{PathOf(label)} \"{label.ShownText}\" is only {pixels:0.0} pixels tall");
            foreach (var (other, otherArea) in seen)
                if (other.Owner.Id > label.Owner.Id && area.Overlaps(otherArea))
                    flaws.Add($"{PathOf(label)} \"{label.ShownText}\" touches {PathOf(other)} \"{other.ShownText}\"");
        }

        return flaws;

        static bool IsWithin(Rect inner, Rect outer)
            => inner.X >= outer.X - 1f && inner.Y >= outer.Y - 1f && inner.Max.X <= outer.Max.X + 1f && inner.Max.Y <= outer.Max.Y + 1f;

        static string PathOf(UiLabel label) => $"{label.Owner.Parent?.Name}/{label.Name}";
    }

    public void Dispose()
    {
        friends.ForEach(static friend => friend.Dispose());
        app.Dispose();
    }

    /// <summary>A part of the text lies under nothing that catches pointers.</summary>
    private bool IsSeen(UiLabel label, Rect area) => PointsOf(area).Any(point => IsSeen(label, point));

    private bool IsWhollySeen(UiLabel label, Rect area) => PointsOf(area).All(point => IsSeen(label, point));

    private bool IsSeen(UiLabel label, Vector2 point)
    {
        var cover = App.Ui.ObjectAt(point);
        for (var at = label.Owner; at != null; at = at.Parent)
            if (at == cover)
                return true;
        return cover == null;
    }

    private static Vector2[] PointsOf(Rect area)
        => [area.Center, area.Min, area.Max, new(area.X, area.Max.Y), new(area.Max.X, area.Y)];

    /// <summary>The room that the text itself takes on the screen.</summary>
    private Rect AreaOf(UiLabel label)
    {
        var room = label.Rect.LocalRect;
        var text = App.Ui.Measure(label.ShownText, label.Style with { Size = label.ShownFontSize },
            label.Wraps ? room.Width : float.PositiveInfinity);
        var (column, row) = ((int)label.Alignment % 3 * 0.5f, (int)label.Alignment / 3 * 0.5f);
        var corner = new Vector2(room.X + (room.Width - text.Width) * column, room.Max.Y - text.Height - (room.Height - text.Height) * row);
        return Tarnu.Engine.Rect.FromMinMax(label.Rect.ToScreen(corner), label.Rect.ToScreen(corner + new Vector2(text.Width, text.Height)));
    }
}
