namespace Pellwicks.Tovrin.UiWorld;

/// <summary>A sign at the edge of the screen for something that the camera does not show.</summary>
internal sealed class DangerIndicator
{
    private const float FollowDistance = 16f;
    private const int Forgotten = -1;

    private WarningPlacementKey placementKey;
    private long placementFrame = Forgotten;
    private Vector2 placementDesired;
    private Vector2 placementPosition;

    /// <param name="bar">The width of the coloured bar at the left, which the text keeps off at either side.</param>
    public DangerIndicator(UiRect parent, string name, Color color, float bar, UiFont? font)
    {
        Root = CreatePanel(name, parent, color);
        Root.Place(new(0.5f), Vector2.Zero, new(300f, 64f));
        var accent = CreatePanel("Accent", Root, Color.White);
        (accent.AnchorMin, accent.AnchorMax) = (Vector2.Zero, new(0f, 1f));
        accent.SetOffsets(Vector2.Zero, new(bar, 0f));
        Accent = accent.Get<UiImage>()!;
        Label = (LocalizedUiText)CreateText("Direction and Danger", Root, 15, TextAlignment.MiddleCenter, Color.White);
        (Label.Font, Label.LineSpacing) = (font, 1.05f);
        Label.Rect.Stretch(bar);
        Hide();
    }

    public UiRect Root { get; }
    public UiImage Accent { get; }
    public LocalizedUiText Label { get; }
    public bool IsShown => Root.Owner.ActiveSelf;

    public void Show() => Root.Owner.ActiveSelf = true;

    public void Hide()
    {
        Root.Owner.ActiveSelf = false;
        ForgetPlacement();
    }

    /// <summary>Sizes the sign for its text.</summary>
    public void Fit(float narrowest, float widest, float lowest)
    {
        Root.Width = Math.Clamp(MathF.Ceiling(Label.PreferredWidth) + 24f, narrowest, MathF.Max(widest, narrowest));
        Root.Height = MathF.Max(lowest, MathF.Ceiling(Label.PreferredHeight) + 24f);
    }

    /// <summary>Where the sign would stand if it kept its way to what it points at since the frame before.</summary>
    public bool TryFollowPlacement(in WarningPlacementKey key, long frame, Vector2 desired, out Vector2 followed)
    {
        followed = desired + placementPosition - placementDesired;
        return placementFrame == frame - 1 && placementKey == key && Vector2.Distance(desired, placementDesired) <= FollowDistance;
    }

    public void RememberPlacement(in WarningPlacementKey key, long frame, Vector2 desired, Vector2 position)
        => (placementKey, placementFrame, placementDesired, placementPosition) = (key, frame, desired, position);

    public void ForgetPlacement() => (placementKey, placementFrame) = (default, Forgotten);
}

/// <summary>What has to stay the same for a sign to keep its place.</summary>
/// <param name="Sector">The direction in words.</param>
internal readonly record struct WarningPlacementKey(
    EnemyAgent? Source, NetworkEnemyAction Action, bool PhaseTwo, int Priority, GameLanguage Language, Vector2 Size, Rect SafeRect, float Scale,
    string Sector);
