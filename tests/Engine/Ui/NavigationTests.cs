namespace Pellwicks.Tovrin.Tests.Ui;

public class NavigationTests
{
    [Fact]
    public void DirectionsFollowFromWhereControlsStand()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var screen = game.AddScreen();
        var grid = new UiButton[3, 3];
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
                grid[row, column] = screen.AddButton($"{row}{column}", 100 + 150 * column, 400 - 60 * row);
        var wide = screen.AddButton("Wide", 100, 200, 400);
        grid[1, 1].IsInteractable = false;

        var ui = game.App.Ui;
        grid[0, 0].Select();
        Assert.Equal(["01", "02", "12", "22", "Wide", "21", "20", "10"], Walk(game,
            Key.RightArrow, Key.RightArrow, Key.DownArrow, Key.DownArrow, Key.DownArrow, Key.UpArrow, Key.LeftArrow, Key.UpArrow));
        game.PressKey(Key.RightArrow);
        Assert.Same(grid[1, 2], ui.Selected); // over the disabled one
        game.PressKey(Key.RightArrow);
        Assert.Same(grid[1, 2], ui.Selected); // the end of the row

        // What a dialog covers is out of reach, for the pad as for the mouse.
        screen.AddPanel("Dialog", 0, 0, 1920, 1080);
        var yes = screen.AddButton("Yes", 100, 700);
        var no = screen.AddButton("No", 300, 700);
        yes.Select();
        game.PressKey(Key.DownArrow);
        Assert.Same(yes, ui.Selected);
        game.PressKey(Key.RightArrow);
        Assert.Same(no, ui.Selected);
        Assert.False(wide.IsSelected);
    }

    [Fact]
    public void ExplicitWaysBeatPlaces()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var screen = game.AddScreen();
        var (a, b, c) = (screen.AddButton("A", 0, 0), screen.AddButton("B", 200, 0), screen.AddButton("C", 400, 0));
        a.Navigation = UiNavigation.Explicit(left: c, right: c);
        a.Select();
        Assert.Equal(["C", "B", "A", "A", "C"], Walk(game, Key.LeftArrow, Key.LeftArrow, Key.LeftArrow, Key.UpArrow, Key.RightArrow));

        c.Owner.ActiveSelf = false;
        Assert.Null(game.App.Ui.Selected); // nobody can use what is gone
        a.Select();
        game.PressKey(Key.RightArrow);
        Assert.True(a.IsSelected);
        game.App.Ui.IsNavigable = false;
        b.Select();
        game.PressKey(Key.LeftArrow);
        Assert.True(b.IsSelected);
    }

    [Fact]
    public void AGamepadUsesEveryControl()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var input = game.App.Input;
        var pad = input.ConnectGamepad("Pad");
        game.Frame();
        var screen = game.AddScreen();
        var clicks = 0;
        var button = screen.AddButton("Button", 0, 200);
        button.Clicked += () => clicks++;
        var toggle = screen.AddPanel("Toggle", 0, 100, 100, 40).Add<UiToggle>();
        var slider = screen.AddPanel("Slider", 0, 0, 100, 40).Add<UiSlider>();
        var neighbour = screen.AddButton("Neighbour", 200, 0);
        var told = new List<float>();
        slider.Changed += told.Add;
        slider.Value = 0.9f;
        button.Select();

        input.Press(pad.South);
        game.Run(seconds: 1); // held: one click
        input.Release(pad.South);
        game.Frame();
        Assert.Equal(1, clicks);

        // Leaning on goes on step by step, after a pause.
        input.Lean(pad.LeftStick, -Vector2.UnitY);
        game.Frame();
        Assert.True(toggle.IsSelected);
        game.Run(seconds: 0.3f);
        Assert.True(toggle.IsSelected);
        game.Run(seconds: 0.3f);
        Assert.True(slider.IsSelected);

        // A slider takes left and right for itself. Only a new push at its end leads on.
        input.Lean(pad.LeftStick, Vector2.UnitX);
        game.Run(seconds: 2);
        Assert.Equal([0.95f, 1f], told.Select(v => MathF.Round(v, 3)));
        Assert.True(slider.IsSelected);
        input.Lean(pad.LeftStick, Vector2.Zero);
        game.Frame();
        input.Lean(pad.LeftStick, Vector2.UnitX);
        game.Frame();
        Assert.True(neighbour.IsSelected);
    }

    private static List<string> Walk(TestApp game, params Key[] keys)
    {
        var names = new List<string>();
        foreach (var key in keys)
        {
            game.PressKey(key);
            names.Add(game.App.Ui.Selected!.Name);
        }

        return names;
    }
}
