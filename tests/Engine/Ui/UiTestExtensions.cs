namespace Pellwicks.Tovrin.Tests.Ui;

/// <summary>Builds small interfaces and plays them as a player would.</summary>
internal static class UiTestExtensions
{
    public static UiScreen AddScreen(this TestApp game) => game.Scene.Create<UiScreen>("Screen");

    /// <summary>A panel in pixels from the lower left of its parent.</summary>
    public static UiImage AddPanel(this UiRect parent, string name, float x, float y, float width, float height)
    {
        var panel = parent.Scene.Create<UiImage>(name, parent.Owner);
        panel.Rect.Place(Vector2.Zero, new(x, y), new(width, height));
        return panel;
    }

    public static UiButton AddButton(this UiRect parent, string name, float x, float y, float width = 100f, float height = 40f)
        => parent.AddPanel(name, x, y, width, height).Add<UiButton>();

    /// <summary>Presses and lets go of the left mouse button at a place.</summary>
    public static void Click(this TestApp game, float x, float y)
    {
        var input = game.App.Input;
        input.MoveMouse(new(x, y));
        input.Press(input.Mouse.LeftButton);
        game.Frame();
        input.Release(input.Mouse.LeftButton);
        game.Frame();
    }

    public static void PressKey(this TestApp game, Key key)
    {
        game.App.Input.Press(key);
        game.Frame();
        game.App.Input.Release(key);
        game.Frame();
    }
}
