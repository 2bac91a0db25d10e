using SkiaSharp;

namespace Pellwicks.Tovrin.Tests.Ui;

public class SteadyFrameTests
{
    [Fact]
    public void AShownInterfaceAllocatesNothingPerFrame()
    {
        using var game = new TestApp(options: new() { Width = 1280, Height = 720 });
        game.Scene.Create<Camera>("Camera");
        game.Scene.Create<WorldText>("Number").Text = "120 x3";
        game.Scene.First<WorldText>()!.Position = new(0f, 0f, 5f);
        var screen = game.AddScreen();
        for (var i = 0; i < 45; i++)
        {
            var panel = screen.AddPanel($"Panel {i}", i % 9 * 200, i / 9 * 200, 190, 190);
            panel.Add<UiButton>();
            game.Scene.Create<Readout>("Label", panel.Owner).Get<UiLabel>()!.Rect.Stretch(4f);
        }

        using var surface = SKSurface.Create(new SKImageInfo(1280, 720));
        game.App.Input.MoveMouse(new(100, 100));
        Play(120);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Play(120);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());

        void Play(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                game.Frame();
                game.App.Ui.DrawTo(surface.Canvas);
            }
        }
    }

    /// <summary>Changes, measures and lays out its text in every frame, as the game's readouts do.</summary>
    private sealed class Readout : Component
    {
        private UiLabel label = null!;

        protected override void Created() => label = Add<UiLabel>();

        protected override void LateStep(float dt)
        {
            label.IsRich = true;
            label.SetText(FrameText.Of($"체력 {Clock.Frame} / 150 · <color=#7D8AAD>재사용 대기</color>"));
            label.Wraps = false;
            var width = MathF.Min(label.PreferredWidth + 24f, 160f);
            label.Wraps = true;
            label.Rect.Size = new(width, 40f);
            label.Rect.Height = label.PreferredHeight + 12f;
            label.Owner.MoveToLast();
        }
    }
}
