using SkiaSharp;

namespace Tarnu.Engine;

public sealed partial class UiSystem
{
    private readonly UiPainter painter = new();
    private WindowCanvas? window;

    /// <summary>Draws the interface over the finished picture of the scene.</summary>
    internal void Draw()
    {
        if (app.Window == null)
            return;
        window ??= new();
        DrawTo(window.Begin(app.Screen.Width, app.Screen.Height));
        window.End();
    }

    /// <summary>Draws the interface over whatever the canvas shows, at the size of the game's screen.</summary>
    public void DrawTo(SKCanvas canvas)
    {
        using var entered = app.Enter();
        var saved = canvas.Save();
        painter.Begin(canvas, new(app.Screen.Width, app.Screen.Height));
        FindScreens();
        foreach (var screen in screens)
            Draw(screen.Owner);
        canvas.RestoreToCount(saved);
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
