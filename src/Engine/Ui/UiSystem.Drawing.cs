using System.Diagnostics;
using SkiaSharp;

namespace Tarnu.Engine;

public sealed partial class UiSystem
{
    private readonly UiPainter painter = new();
    private readonly List<WorldText> foundTexts = [];
    private readonly List<(Vector3 Place, WorldText Text)> worldTexts = [];
    private WindowCanvas? window;

    /// <summary>What drawing the last picture took, until the driver had it all.</summary>
    public double DrawMs { get; private set; }

    /// <summary>Draws the interface over the finished picture of the scene.</summary>
    internal void Draw()
    {
        if (app.Window == null)
            return;
        window ??= new();
        var start = Stopwatch.GetTimestamp();
        DrawTo(window.Begin(app.Screen.Width, app.Screen.Height));
        window.End();
        DrawMs = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>Draws the interface over whatever the canvas shows, at the size of the game's screen.</summary>
    public void DrawTo(SKCanvas canvas)
    {
        using var entered = app.Enter();
        var saved = canvas.Save();
        painter.Begin(canvas, new(app.Screen.Width, app.Screen.Height), app.Clock.Frame);
        DrawWorldTexts();
        FindScreens();
        foreach (var screen in screens)
            Draw(screen.Owner);
        canvas.RestoreToCount(saved);
    }

    private void DrawWorldTexts()
    {
        worldTexts.Clear();
        if (app.Graphics.GameCamera is not { } camera)
            return;
        foundTexts.Clear();
        app.Scene.FindAll(foundTexts);
        foreach (var text in foundTexts)
            if (text.IsOn && (camera.Layers >> text.Owner.Layer & 1) != 0
                && camera.WorldToScreen(text.Position) is var place && place.Z > camera.Near)
                worldTexts.Add((place, text));

        worldTexts.Sort(static (a, b) => b.Place.Z.CompareTo(a.Place.Z)); // near ones cover far ones
        var pixelsAtOneMeter = app.Screen.Height * 0.5f / camera.Slope;
        foreach (var (place, text) in worldTexts)
            text.Draw(painter, new(place.X, place.Y), pixelsAtOneMeter / place.Z);
    }

    private void Draw(SceneObject target)
    {
        if (!target.IsActive)
            return;

        var (opacity, interactable) = (painter.Opacity, painter.IsInteractable);
        painter.Outline = null;
        UiClip? clip = null;
        foreach (var component in target.Components)
        {
            if (!component.IsOn || component is not UiPart part)
                continue;
            part.Prepare(painter);
            clip = part as UiClip ?? clip;
        }

        foreach (var component in target.Components)
            if (component.IsOn && component is UiPart part)
                part.Draw(painter);

        if (target.Children.Length > 0 && painter.Opacity > 0f)
        {
            var saved = clip == null ? -1 : painter.SaveClip(clip.Rect.ToScreenMatrix, clip.Rect.LocalRect);
            foreach (var child in target.Children)
                Draw(child);
            if (saved >= 0)
                painter.Restore(saved);
        }

        (painter.Opacity, painter.IsInteractable) = (opacity, interactable);
    }
}
