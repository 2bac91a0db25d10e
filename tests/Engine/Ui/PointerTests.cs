namespace Pellwicks.Tovrin.Tests.Ui;

public class PointerTests
{
    [Fact]
    public void TheTopmostTargetWins()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var screen = game.AddScreen();
        var clicks = new List<string>();
        var below = screen.AddButton("Below", 0, 0);
        below.Clicked += () => clicks.Add("below");
        var cover = screen.AddPanel("Cover", 0, 0, 50, 40);
        var above = game.AddScreen();
        above.Order = -1; // created later, yet drawn first
        above.AddButton("Lowest", 0, 0, 500, 500).Clicked += () => clicks.Add("lowest");

        game.Click(20, 20); // on the cover
        game.Click(70, 20);
        Assert.Equal(["below"], clicks);

        cover.CatchesPointer = false;
        game.Click(20, 20);
        cover.CatchesPointer = true;
        below.Owner.MoveToLast();
        game.Click(20, 20);
        Assert.Equal(["below", "below", "below"], clicks);

        var group = below.Add<UiGroup>();
        group.IsInteractable = false; // still in the way, but without effect
        game.Click(20, 20);
        Assert.Equal(3, clicks.Count);
        Assert.Null(game.App.Ui.Selected);
        group.CatchesPointer = false;
        game.Click(70, 20);
        Assert.Equal("lowest", clicks[^1]);
    }

    [Fact]
    public void ClippedPartsCannotBeHit()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var view = game.AddScreen().AddPanel("View", 0, 0, 100, 100);
        var inside = view.Rect.AddButton("Tall", 0, 0, 50, 500);
        Assert.Same(inside.Owner, game.App.Ui.ObjectAt(new(20, 300)));
        view.Add<UiClip>();
        Assert.Null(game.App.Ui.ObjectAt(new(20, 300)));
        Assert.Same(inside.Owner, game.App.Ui.ObjectAt(new(20, 50)));
    }

    [Fact]
    public void AClickEndsWhereItBegan()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var input = game.App.Input;
        var screen = game.AddScreen();
        var button = screen.AddButton("Button", 0, 0, 200, 100);
        var clicks = 0;
        button.Clicked += () => clicks++;
        var log = button.Add<Recorder>();

        // Slides off the button, which hears of it at once, and lets go outside.
        input.MoveMouse(new(10, 10));
        input.Press(input.Mouse.LeftButton);
        game.Frame();
        Assert.True(button.IsSelected);
        input.MoveMouse(new(300, 10));
        game.Frame();
        input.Release(input.Mouse.LeftButton);
        game.Frame();
        Assert.Equal(["enter", "down", "exit", "up"], log.Events);
        Assert.Equal(0, clicks);

        game.Click(600, 600); // nothing there
        Assert.Null(game.App.Ui.Selected);

        // Down and up between two frames is a click all the same.
        input.MoveMouse(new(10, 10));
        input.Tap(input.Mouse.LeftButton);
        game.Frame();
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void InALongFrameAClickLandsWhereItWasMade()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var (input, ui) = (game.App.Input, game.App.Ui);
        var screen = game.AddScreen();
        var clicks = new List<string>();
        foreach (var (name, x) in (ReadOnlySpan<(string, int)>)[("Left", 0), ("Right", 200)])
            screen.AddButton(name, x, 0).Clicked += () => clicks.Add(name);
        var slider = screen.AddPanel("Slider", 0, 100, 100, 40).Add<UiSlider>();

        // Two clicks, and the hand has left before the next frame.
        Frame((50, 20, true), (50, 20, false), (50, 20, true), (50, 20, false), (900, 900, false));
        Assert.Equal(["Left", "Left"], clicks);
        Assert.True(ui.IsMouseOnControl); // or the hero would strike too

        Frame((50, 20, true), (250, 20, false)); // pressed here, let go there
        Frame((900, 900, true), (50, 20, false));
        Assert.False(ui.IsMouseOnControl); // the hero strikes
        Frame((50, 20, true), (900, 900, false));
        Assert.True(ui.IsMouseOnControl);
        Frame((250, 20, true), (900, 900, true));
        Frame((250, 20, false), (900, 900, true));
        Assert.Equal(["Left", "Left", "Right"], clicks);
        Assert.False(ui.IsMouseOnControl);

        Frame((20, 120, false), (20, 120, true), (70, 120, false), (900, 900, false));
        Assert.Equal(0.7f, slider.Value, tolerance: 0.001f);

        void Frame(params ReadOnlySpan<(int X, int Y, bool IsPressed)> hand)
        {
            foreach (var (x, y, isPressed) in hand)
            {
                input.MoveMouse(new(x, y));
                input.Press(input.Mouse.LeftButton, isPressed ? 1f : 0f);
            }

            game.Frame();
        }
    }

    [Theory]
    [InlineData(0.05f, 0f, 0f, false)]
    [InlineData(0.35f, 0f, 0f, false)]
    [InlineData(0f, 0.8f, 0f, false)] // pressed while the frame that brings the other button up is still being made
    [InlineData(0.1f, 0f, 0.8f, false)] // or while a later one is
    [InlineData(0.5f, 0f, 0f, true)]
    public void ADoubleClickPressesNothingThatItHasBroughtUp(float secondsBetween, float longFrame, float lastFrame, bool isPressed)
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var screen = game.AddScreen();
        var clicks = new List<string>();
        foreach (var name in (string[])["Open", "Start"])
            screen.AddButton(name, 0, 0).Clicked += () => clicks.Add(name);
        var start = game.Scene.Find("Start")!;
        start.ActiveSelf = false;
        game.Scene.Find("Open")!.Get<UiButton>()!.Clicked += () => start.ActiveSelf = true;

        game.Click(50, 20);
        game.App.Clock.FixedStep = MathF.Max(longFrame, 1f / 60f);
        game.Frame();
        game.App.Clock.FixedStep = 1f / 60f;
        game.Run(secondsBetween);
        game.App.Clock.FixedStep = MathF.Max(lastFrame, 1f / 60f);
        game.Click(45, 25);
        Assert.Equal(isPressed ? ["Open", "Start"] : ["Open"], clicks);
    }

    [Fact]
    public void QuickClicksCountOnAButtonThatStaysAndOnItsNeighbour()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var screen = game.AddScreen();
        var (step, beside) = (screen.AddButton("Step", 0, 0), screen.AddButton("Beside", 120, 0));
        var clicks = new List<string>();
        foreach (var button in (UiButton[])[step, beside])
            button.Clicked += () => clicks.Add(button.Name);
        step.Clicked += () => step.Rect.AnchoredPosition += new Vector2(10f, 0f); // as when the interface grows with each click

        foreach (var x in (float[])[5, 15, 25, 119, 121])
            game.Click(x, 20);
        Assert.Equal(["Step", "Step", "Step", "Step", "Beside"], clicks);

        beside.TakesDoubleClicks = false;
        game.Click(121, 20);
        Assert.Equal(5, clicks.Count);
        game.Run(seconds: 0.5f);
        game.Click(121, 20);
        Assert.Equal(6, clicks.Count);
    }

    [Fact]
    public void FingersActOnTheirOwn()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var input = game.App.Input;
        var screen = game.AddScreen();
        var stick = screen.AddPanel("Stick", 0, 0, 200, 200).Add<Stick>();
        var attacks = 0;
        screen.AddButton("Attack", 1000, 0, 200, 100).Clicked += () => attacks++;

        input.PutFinger(1, new(100, 100));
        game.Frame();
        input.PutFinger(1, new(101, 100)); // a stick answers to the first pixel
        game.Frame();
        Assert.Equal(1f, stick.Way.X);
        input.PutFinger(2, new(1050, 50));
        game.Frame();
        input.PutFinger(1, new(700, 100)); // far outside, still led by it
        input.LiftFinger(2);
        game.Frame();
        Assert.Equal(600f, stick.Way.X);
        Assert.Equal(1, attacks);

        stick.Owner.ActiveSelf = false; // a hidden stick is let go too
        input.LiftFinger(1);
        game.Frame();
        Assert.Equal(Vector2.Zero, stick.Way);
    }

    [Fact]
    public void DraggingAndTheWheelScroll()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var input = game.App.Input;
        var view = game.AddScreen().AddPanel("View", 0, 0, 200, 100);
        var content = view.Rect.AddPanel("Content", 0, 0, 200, 300).Rect;
        content.Place(new(0f, 1f), Vector2.Zero, new(200f, 300f));
        var clicks = 0;
        content.AddButton("Button", 0, 200, 200, 100).Clicked += () => clicks++;
        var scroll = view.Add<UiScrollView>();
        scroll.Content = content;
        Assert.Equal((200f, 1f), (scroll.Overflow, scroll.ScrollPosition));

        input.MoveMouse(new(50, 50));
        input.ScrollMouse(new(0, -2)); // down two notches
        game.Frame();
        Assert.Equal(90f, content.AnchoredPosition.Y);
        input.ScrollMouse(new(0, 5));
        game.Frame();
        Assert.Equal(1f, scroll.ScrollPosition); // stops at the end

        // A drag that begins on a button moves the content and clicks nothing.
        input.Press(input.Mouse.LeftButton);
        game.Frame();
        input.MoveMouse(new(50, 90));
        game.Frame();
        input.Release(input.Mouse.LeftButton);
        game.Frame();
        Assert.Equal((40f, 0), (content.AnchoredPosition.Y, clicks));
    }

    private sealed class Recorder : Component, IPointerDown, IPointerUp, IPointerEnter, IPointerExit
    {
        public readonly List<string> Events = [];

        public void PointerDown(PointerEvent pointer) => Events.Add("down");

        public void PointerUp(PointerEvent pointer) => Events.Add("up");

        public void PointerEnter(PointerEvent pointer) => Events.Add("enter");

        public void PointerExit(PointerEvent pointer) => Events.Add("exit");
    }

    private sealed class Stick : Component, IPointerDrag, IPointerUp
    {
        public Vector2 Way { get; private set; }

        public void PointerDrag(PointerEvent pointer) => Way = pointer.Position - pointer.PressPosition;

        public void PointerUp(PointerEvent pointer) => Way = Vector2.Zero;
    }
}
