/*
 * Feeds a game with random input from one seeded generator, so a changed order of draws changes
 * the game that a seed stands for. Play runs the frames and calls Act ahead of them; Act picks a
 * kind of input and leaves pressing buttons to Use, directly or through Click. Buttons that stay
 * down are kept in a list until LetGo releases them, which a caller does before it goes on calmly.
 */
namespace Pellwicks.Tovrin.Tests.UiScreens;

/// <summary>Hammers on keyboard, mouse and gamepad, pulls the cable and resizes the window, at frames of any length.</summary>
internal sealed class RandomPlayer(App app, TovrinGame game, int seed)
{
    private static readonly Key[] AllKeys = [.. Enum.GetValues<Key>().Except([Key.None])];
    /// <summary>
    /// Enter stands twice, so it is drawn twice as often as the others: 2 times in 7.
    /// </summary>
    private static readonly Key[] MenuKeys = [Key.Escape, Key.Enter, Key.Enter, Key.UpArrow, Key.DownArrow, Key.LeftArrow, Key.RightArrow];
    private static readonly (int Width, int Height)[] Windows = [(960, 540), (1024, 600), (1280, 720), (1920, 1080), (2400, 1080), (960, 1080)];

    private readonly Random random = new(seed);
    private readonly Gamepad pad = app.Input.ConnectGamepad("Pad");
    private readonly List<ButtonControl> held = [];
    private readonly List<UiSelectable> controls = [];

    private InputSystem Input => app.Input;

    /// <summary>Plays in one temper: from a press now and then to several in every frame, and winning or not.</summary>
    public void Play(int frames)
    {
        var (eagerness, wins) = (Pick([0.03f, 0.15f, 0.6f]), random.Next(3) > 0);
        for (; frames > 0 && !app.IsQuitting; frames--)
        {
            // With an eagerness of p this makes p / (1 - p) calls a frame on average: about 0.03,
            // 0.18 or 1.5 for the three tempers.
            while (random.NextSingle() < eagerness)
                Act();
            if (wins && game.IsFightOn && game.LeadsRun)
                Win();
            // One frame in ten lasts up to 0.25 s, the others between 1 and 41 ms.
            app.Clock.FixedStep = random.Next(10) == 0 ? 0.25f * random.NextSingle() : 0.001f + 0.04f * random.NextSingle();
            app.Frame();
        }
    }

    public void LetGo()
    {
        foreach (var button in held)
            Input.Release(button);
        held.Clear();
        Input.Lean(pad.LeftStick, Vector2.Zero);
    }

    private void Act()
    {
        switch (random.Next(100))
        {
            // The bounds add up: a menu key comes in 25 of 100 draws, some other key from the full
            // list in 10 more, and what is left from 89 on lets go in 11.
            case < 25: Use(Input.Keyboard[Pick(MenuKeys)]); break;
            case < 35: Use(Input.Keyboard[Pick(AllKeys)]); break;
            case < 55: Use(pad.Buttons[random.Next(pad.Buttons.Length)]); break;
            case < 60: Input.Lean(pad.LeftStick, new Vector2(random.NextSingle(), random.NextSingle()) * 2f - Vector2.One); break;
            case < 75: Click(SomeControl()); break;
            case < 80: Click(null); break;
            case < 82: Input.ScrollMouse(new(0f, random.Next(-3, 4))); break;
            case < 84: Input.Type(Pick(["7", "-", "가", " "])); break;
            case < 85: Input.Unplug(pad); break;
            case < 88: Input.PlugIn(pad); break;
            // The pattern fits whatever is picked. It is there to draw a size and split it into
            // width and height.
            case < 89 when Pick(Windows) is var (width, height): app.Screen.Resize(width, height); break;
            default: LetGo(); break;
        }
    }

    /// <summary>A tap shorter than the frame, or a press that lasts.</summary>
    private void Use(ButtonControl button)
    {
        Input.Press(button);
        if (random.Next(3) > 0)
            Input.Release(button);
        else
            held.Add(button);
    }

    private void Click(UiSelectable? control)
    {
        Input.MoveMouse(control?.Rect.ScreenRect.Center ?? new(random.Next(app.Screen.Width), random.Next(app.Screen.Height)));
        Use(Input.Mouse.LeftButton);
    }

    private UiSelectable? SomeControl()
    {
        controls.Clear();
        app.Scene.FindAll(controls);
        controls.RemoveAll(control => !control.IsUsable || (control.Name.Contains("Quit") && random.Next(10) > 0)); // or few games would last
        return controls.Count > 0 ? controls[random.Next(controls.Count)] : null;
    }

    /// <summary>Random input would never see the second room.</summary>
    private void Win()
    {
        if (game.Enemies.Count > 0 && random.Next(10) == 0)
            game.Enemies[0].TakeDamage(150f, NetworkDamageKind.Basic, 0, game.Player.Position);
        game.Player.Position = Run.TestRun.GoalPlace(game);
    }

    private T Pick<T>(ReadOnlySpan<T> among) => among[random.Next(among.Length)];
}
