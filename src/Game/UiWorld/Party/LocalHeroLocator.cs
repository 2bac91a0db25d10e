namespace Pellwicks.Tovrin.UiWorld;

/// <summary>"I am here", while the Vevi Vavedi stands between the player's hero and the camera and winds up an attack.</summary>
internal sealed class LocalHeroLocator
{
    private static readonly Vector2 Above = new(0f, 56f);

    private readonly OverlayCanvas canvas;
    private readonly UiRect root;
    private readonly UiImage accent;
    private readonly UiLabel label;
    private readonly SteadyPlace place;
    private readonly Obstacles words = [], passing = [];

    public LocalHeroLocator(OverlayCanvas canvas)
    {
        (this.canvas, place) = (canvas, new(canvas));
        root = OverlayCanvas.CreatePanel("Hidden Local Hero Locator", canvas.Root, new(0.01f, 0.07f, 0.09f, 0.94f)).Rect;
        accent = OverlayCanvas.CreatePanel("Hero Locator Accent", root, Color.White);
        accent.Rect.Place(new(0f, 0.5f), new(3f, 0f), new(4f, 24f));
        label = canvas.CreateText("Hero Locator Text", root, 16, Color.White);
        (label.Text, label.Font, label.IsBold, label.Wraps) = ("내 위치", TovrinUiFonts.Emphasis, true, false);
        label.Rect.Stretch(5f);
        canvas.Hud.Register(HudKind.LocalHero, root);
        Hide();
    }

    public bool IsShown => root.Owner.ActiveSelf;

    /// <summary>The hero's badge, which says the same, stands there already. It stays, so that the two do not take turns.</summary>
    public bool HasBadge { private get; set; }

    public void Hide() => root.Owner.ActiveSelf = false;

    public void Update()
    {
        var hero = canvas.Game.Player;
        var focus = hero.Position + Vectors.Up;
        root.Owner.ActiveSelf = !HasBadge && !hero.IsDowned && !BossFissureTargetIndicator.IsTargeting(hero.Owner)
            && canvas.Boss is { Archetype: EnemyArchetype.RiftWarden, IsTelegraphingAttack: true } boss && canvas.IsInView(focus)
            && EnemyVisual.ProtectedEnemyOccludes(canvas.Camera!.Position, focus, boss.Get<EnemyVisual>())
            && canvas.TryProject(focus, out var point) && TryPlace(hero, point);
    }

    private bool TryPlace(PlayerHero hero, Vector2 point)
    {
        accent.Color = hero.Role.AccentColor.Lighten(0.5f);
        (label.Color, label.FontSize) = (accent.Color.Lighten(0.55f), canvas.IsMobile ? 17 : canvas.ReadableSize(16, 32));
        root.Size = Vector2.Max(new(MathF.Ceiling(label.PreferredWidth) + 24f, MathF.Ceiling(label.PreferredHeight) + 20f), new(88f, 32f));
        canvas.Hud.Capture(HudKind.All & ~(HudKind.LocalHero | HudKind.EnemyBar), words);
        canvas.Hud.Capture(HudKind.EnemyBar, passing);
        if (place.Find(hero, point + Above, root.Size, words, passing) is not { } found)
            return false;
        root.AnchoredPosition = found;
        return true;
    }
}
