/*
 * Checks the interface as a whole and the widgets it is built from. Two tests run complete
 * screens, one for the size of a new game's canvas and one for memory use at rest; the other two
 * build single buttons on an empty screen and compare their colours and fonts.
 */
namespace Pellwicks.Tovrin.Tests.UiScreens;

public sealed class InterfaceTests
{
    [Fact]
    public void BuildsAndRunsAroundANewGame()
    {
        using var game = new TestApp();
        GameStart.Begin(game.App);
        game.Run(seconds: 1);

        var screens = game.Scene.First<TovrinRuntimeUi>()!;
        var overlay = game.Scene.First<TovrinWorldUi>()!;
        Assert.Equal(new Vector2(1280, 720) / overlay.EncounterCanvasScale, screens.Get<UiScreen>()!.Size);
    }

    [Fact]
    public void ScreensThatStandStillAllocateNothing()
    {
        using var screens = new Screens();
        AssertSteady();
        screens.Press(Key.H);
        AssertSteady();
        screens.Press(Key.C);
        AssertSteady();
        screens.Click("Party Lineup Toggle");
        AssertSteady();
        screens.Press(Key.Escape);
        AssertSteady();
        screens.Click("Quit Game");
        AssertSteady();
        screens.Press(Key.Escape);
        screens.Click("Pause Settings");
        AssertSteady();
        // The pad is used before it is unplugged, so that the loss concerns the device in hand.
        screens.Press(screens.Pad.LeftShoulder);
        screens.Input.Unplug(screens.Pad);
        AssertSteady();

        void AssertSteady()
        {
            // The first second is not measured, so that whatever the last press set off can
            // settle. Three more are measured on this thread, and the smallest must be 0: 0, 40
            // and 0 bytes would pass, while 8 in each second would fail.
            screens.Run(seconds: 1f);
            var seconds = new long[3]; // now and then the runtime itself takes some bytes, but not every second
            foreach (ref var allocated in seconds.AsSpan())
            {
                var before = GC.GetAllocatedBytesForCurrentThread();
                screens.Run(seconds: 1f);
                allocated = GC.GetAllocatedBytesForCurrentThread() - before;
            }

            Assert.Equal(0, seconds.Min());
        }
    }

    [Fact]
    public void ButtonsLightUpUnderThePointer()
    {
        using var game = new TestApp();
        var screen = game.Scene.Create<UiScreen>("Screen");
        // Highlighting goes a fifth of the way to white: 0.2 + 0.2 × 0.8 = 0.36, and alpha 0.9
        // becomes 0.92. Pressing goes a quarter of the way to opaque black: 0.2 × 0.75 = 0.15.
        // Blue stays 0 in both, because no factor can lift a zero.
        var fill = new Color(0.2f, 0.4f, 0f, 0.9f);
        var button = Widgets.CreateButton("Go", screen, fill, out _);

        // A tint multiplies the fill, so it must be the quotient of the two colours.
        Assert.True(Vector4.Distance(new(0.36f, 0.52f, 0f, 0.92f), fill * button.Tints.Highlighted) < 0.001f);
        Assert.True(Vector4.Distance(new(0.15f, 0.3f, 0f, 0.925f), fill * button.Tints.Pressed) < 0.001f);
    }

    [Fact]
    public void RecolouredButtonsKeepTheirLookWhenDisabled()
    {
        using var game = new TestApp();
        var screen = game.Scene.Create<UiScreen>("Screen");
        var button = Widgets.CreateButton("Ready", screen, new(0.2f, 0.4f, 0.6f), out var label);

        Widgets.SetButtonColor(button, new(1f, 0f, 0f, 0.5f));

        // Red, green and blue arrive as given, but the alpha of 0.5 comes out as 0.96.
        Assert.Equal(new Color(1f, 0f, 0f, 0.96f), button.Get<UiImage>()!.Color);
        Assert.Equal(new Color(0.12f, 0.14f, 0.2f, 0.72f), button.Tints.Disabled);
        Assert.Same(TovrinUiFonts.Emphasis, label.Font);
        Assert.Same(TovrinUiFonts.Body, Widgets.CreateText("Small", screen, 19, TextAlignment.MiddleCenter, Color.White).Font);
    }
}
