namespace Tarnu.Engine;

/// <summary>
/// A layer of the interface that covers the whole picture. Its units grow with the picture, so that what was laid out
/// for the reference size keeps its share of any other.
/// </summary>
public sealed class UiScreen : UiRect
{
    private Screen? screen;
    private (int Width, int Height) seenPixels;

    /// <summary>The size of the layer, in its own units, on a picture of the same shape.</summary>
    public Vector2 ReferenceSize { get; set => Change(ref field, value); } = new(1920f, 1080f);

    /// <summary>Layers with higher numbers are drawn over the others.</summary>
    public int Order { get; set; }

    /// <summary>Pixels per unit. Width and height count alike.</summary>
    public override float ScaleFactor => MathF.Sqrt(App.Screen.Width / ReferenceSize.X * (App.Screen.Height / ReferenceSize.Y));

    internal override int Refresh()
    {
        screen ??= App.Screen; // every question about any element ends here
        var pixels = (screen.Width, screen.Height);
        if (!moved && pixels == seenPixels)
            return version;

        (moved, seenPixels) = (false, pixels);
        var picture = new Vector2(pixels.Width, pixels.Height);
        var factor = ScaleFactor;
        size = picture / factor;
        toScreen = Matrix3x2.CreateScale(factor);
        toScreen.Translation = picture * Pivot;
        return ++version;
    }
}
