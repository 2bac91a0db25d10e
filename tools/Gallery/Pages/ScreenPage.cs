/*
 * Opens the game's screens by moving and clicking the mouse through the app's input. FirstRun
 * begins the game and starts the entry's story, if there is one. Step then works through the named
 * clicks in order and holds at a button until it is there and usable. A story runs beside the
 * clicks on its own timing, to prepare the saved progression or to handle a gamepad.
 */
using Pellwicks.Tovrin.UiScreens;

namespace Pellwicks.Tovrin.Gallery;

/// <summary>The game's own screens, opened by clicks as a player opens them.</summary>
public sealed class ScreenPage : Page
{
    /// <summary>
    /// The least time between two clicks, so three of them need at least 0.4 seconds from first to
    /// last.
    /// </summary>
    private const float SecondsPerClick = 0.2f;

    private string[] clicks = [];
    private Func<App, IEnumerator<Wait>>? story;
    private float pictureAt;
    private double nextClick;
    /// <summary>
    /// Both the number of clicks done and the index of the next one; it equals the length of the
    /// list when none are left.
    /// </summary>
    private int clicked;

    public static IEnumerable<(string Name, Func<Scene, Page> Open)> All =>
    [
        ("screen-heroes", Open(pictureAt: 0.5f)),
        ("screen-languages", Open(pictureAt: 1f, "UI Language")),
        ("screen-showcase", Open(pictureAt: 1f, "Character Showcase")),
        ("screen-showcase-party", Open(pictureAt: 1.6f, "Character Showcase", "Party Lineup Toggle", "Zidu Lineup Select")),
        ("screen-showcase-leaves", Open(pictureAt: 1.1f, "Character Showcase", "Nox Showcase", "Start Selected Hero")),
        ("screen-introduction", Open(pictureAt: 1.5f, "Zidu")),
        ("screen-menu", Open(pictureAt: 4f, "Ridu", "Pause")),
        ("screen-settings", Open(pictureAt: 4f, "Ridu", "Settings")),
        ("screen-rebinding", Open(pictureAt: 4f, "Ridu", "Settings", "Rebind Dash")),
        ("screen-display-trial", Open(pictureAt: 4f, "Ridu", "Settings", "화면 모드 Button")),
        ("screen-font-notices", Open(pictureAt: 4f, "Ridu", "Settings", "Font Notices")),
        ("screen-consent", Open(pictureAt: 4.5f, "Ridu", "Settings", "Save Local Report")),
        ("screen-hub", Open(pictureAt: 1f, ShardsOfManyRuns, "Expedition Hub")),
        ("screen-controller-lost", Open(pictureAt: 4f, ControllerGivesUp, "Ridu")),
        ("screen-controller-back", Open(pictureAt: 4f, ControllerReturns, "Ridu", "Settings")),
        ("screen-quit", Open(pictureAt: 4f, "Ridu", "Pause", "Quit Game")),
    ];

    public override float PictureAt => pictureAt;

    protected override void FirstRun()
    {
        GameStart.Begin(App);
        if (story != null)
            Run(story(App));
    }

    protected override void Step(float dt)
    {
        // The button is looked up anew in each step, and a missing screen, name or component only
        // means another try in the next one. Unscaled time lets the clicks go on while the game's
        // clock stands still.
        if (clicked == clicks.Length || Clock.UnscaledTime < nextClick
            || Scene.First<TovrinRuntimeUi>()?.Owner.Find(clicks[clicked])?.Get<UiButton>() is not { IsUsable: true } button)
            return;
        // The pointer has to be on the button first, because the tap carries no place of its own.
        App.Input.MoveMouse(button.Rect.ScreenRect.Center);
        App.Input.Tap(App.Input.Mouse.LeftButton);
        nextClick = Clock.UnscaledTime + SecondsPerClick;
        clicked++;
    }

    private static Func<Scene, Page> Open(float pictureAt, params string[] clicks) => Open(pictureAt, null, clicks);

    private static Func<Scene, Page> Open(float pictureAt, Func<App, IEnumerator<Wait>>? story, params string[] clicks) => scene =>
    {
        // FirstRun and Step read these fields, so they must be set before either of them runs.
        var page = scene.Create<ScreenPage>("Screen");
        (page.pictureAt, page.story, page.clicks) = (pictureAt, story, clicks);
        return page;
    };

    private static IEnumerator<Wait> ShardsOfManyRuns(App app)
    {
        SaveGameRepository.Data.Progression = new()
        {
            BankedShards = 340,
            Roles = [new() { RoleId = (int)HeroRoleId.Ridu, Experience = 180, Runs = 6, OwnedCosmeticsMask = 0b11, EquippedCosmetic = 1 }],
        };
        // This has to follow the new progression, or values cached before it could still be shown.
        MetaProgression.InvalidateCache();
        yield break;
    }

    /// <summary>
    /// The pad sends a tap before it is unplugged, so the game has had input from it when it goes,
    /// at about 3.1 seconds. The picture follows at 4.
    /// </summary>
    private static IEnumerator<Wait> ControllerGivesUp(App app)
    {
        var pad = app.Input.ConnectGamepad("Pad");
        yield return Wait.RealSeconds(3f);
        app.Input.Tap(pad.LeftShoulder);
        yield return Wait.RealSeconds(0.1f);
        app.Input.Unplug(pad);
    }

    private static IEnumerator<Wait> ControllerReturns(App app)
    {
        var pad = app.Input.ConnectGamepad("Wireless Controller", GamepadFamily.PlayStation);
        yield return Wait.RealSeconds(3f); // after the click on the settings, which would end the notice
        app.Input.Tap(pad.LeftShoulder);
        yield return Wait.RealSeconds(0.1f);
        app.Input.Unplug(pad);
        yield return Wait.RealSeconds(0.1f);
        app.Input.PlugIn(pad);
        // The pad is gone at about 3.1 seconds and back at 3.2, so some 0.8 seconds remain until
        // the picture for the game to answer this press.
        app.Input.Press(pad.South);
    }
}
