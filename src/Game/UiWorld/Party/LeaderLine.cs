namespace Pellwicks.Tovrin.UiWorld;

/// <summary>A straight piece of a line from a hero to its label or badge: the role's colour with a dark edge.</summary>
internal sealed class LeaderLine
{
    private readonly UiRect root;
    private readonly UiImage line;

    public LeaderLine(string name, UiRect layer)
    {
        root = OverlayCanvas.CreatePanel(name, layer, new(0.008f, 0.012f, 0.025f)).Rect;
        line = OverlayCanvas.CreatePanel("Role Line", root, Color.White);
        Hide();
    }

    public bool IsShown => root.Owner.ActiveSelf;

    /// <summary>The room that other lines keep off.</summary>
    public Rect ClearanceBounds { get; private set; }

    /// <summary>From the middle of a line to what it keeps off.</summary>
    public static float Padding(float scale) => Thickness(scale) * 0.5f + CompanionLabel.Margin;

    public static float Thickness(float scale) => Width(scale) + 2f * Math.Clamp(MathF.Ceiling(1f / scale), 1f, 3f);

    public static Rect Bounds(Vector2 from, Vector2 to, float padding)
        => Rect.FromMinMax(Vector2.Min(from, to), Vector2.Max(from, to)).Expand(padding);

    public void Hide() => root.Owner.ActiveSelf = false;

    public void Show(Vector2 from, Vector2 to, Color color, float scale)
    {
        var way = to - from;
        root.Place(OverlayCanvas.Center, (from + to) * 0.5f, new(way.Length(), Thickness(scale)));
        (root.Angle, root.Owner.ActiveSelf) = (MathF.Atan2(way.Y, way.X) * Maths.RadiansToDegrees, true);
        (line.Rect.Size, line.Color) = (new(root.Width, Width(scale)), color);
        ClearanceBounds = Bounds(from, to, Padding(scale));
    }

    private static float Width(float scale) => Math.Clamp(MathF.Ceiling(2f / scale), 2f, 5f);
}
