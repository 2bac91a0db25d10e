using Pellwicks.Tovrin.Tests.Run;

namespace Pellwicks.Tovrin.Tests.UiRun;

/// <summary>Reads and uses the interface as a player does: by what it shows.</summary>
internal static class HudTestExtensions
{
    public static UiRect Panel(this TestRun run, string name)
        => run.Scene.Find(name)?.Get<UiRect>() ?? throw new InvalidOperationException($"\"{name}\" is not shown.");

    public static UiLabel Label(this TestRun run, string name) => run.Panel(name).Get<UiLabel>()!;

    public static bool Shows(this TestRun run, string name) => run.Scene.Find(name) != null;

    /// <summary>Presses and lets go of a button with the mouse.</summary>
    public static void Click(this TestRun run, string name)
    {
        run.PointAt(run.Panel(name), Vector2.Zero);
        run.App.Input.Press(run.App.Input.Mouse.LeftButton);
        run.Frame();
        run.App.Input.Release(run.App.Input.Mouse.LeftButton);
        run.Frame();
    }

    /// <param name="offset">From the middle of the panel, in its own units.</param>
    public static void PointAt(this TestRun run, UiRect panel, Vector2 offset)
        => run.App.Input.MoveMouse(panel.ToScreen(panel.LocalRect.Center + offset));
}
