namespace Pellwicks.Tovrin.UiWorld;

/// <summary>A hero's name and state above its head.</summary>
internal sealed class CompanionLabel
{
    /// <summary>The room that a label keeps around itself.</summary>
    public const float Margin = 4f;

    private const float HeadRoom = 0.3f; // metres; seen from above, ears and hats reach past the head anchor
    private const float BodyWidthShare = 0.55f; // of its height

    private static readonly Color DownedColor = new(1f, 0.3f, 0.45f);

    private readonly OverlayCanvas canvas;
    private readonly UiImage backdrop, accent;
    private readonly UiLabel text;
    private readonly SteadyPlace place;

    public CompanionLabel(OverlayCanvas canvas, HeroRoleDefinition role)
    {
        (this.canvas, Role, place) = (canvas, role, new(canvas));
        backdrop = OverlayCanvas.CreatePanel("Rescue Contrast", canvas.Root, Color.White);
        accent = OverlayCanvas.CreatePanel("Companion Accent", backdrop.Rect, Color.White);
        (accent.Rect.AnchorMin, accent.Rect.AnchorMax, accent.Rect.Pivot) = (Vector2.Zero, new(0f, 1f), new(0f, 0.5f));
        accent.Rect.SetOffsets(new(4f, 4f), new(8f, -4f));
        text = canvas.CreateText("Companion Label", backdrop.Rect, 16, Color.White);
        (text.Font, text.LineSpacing) = (TovrinUiFonts.Emphasis, 1.05f);
        text.Rect.Stretch();
        Leader = new(canvas.Leaders);
        canvas.Hud.Register(HudKind.CompanionLabel, backdrop.Rect);
        Hide();
    }

    public HeroRoleDefinition Role { get; }
    public CompanionStatusLeader Leader { get; }
    public CharacterVisual? Hero { get; private set; }
    public bool IsShown => backdrop.Owner.ActiveSelf;

    /// <summary>The hero is down. Such a label is shown even where nothing is free.</summary>
    public bool IsRescue { get; private set; }

    /// <summary>The room that the hero takes on the screen.</summary>
    public Rect Body { get; private set; }

    public Vector2 Head => new(Body.Center.X, Body.Max.Y);
    public Rect Bounds => Rect.FromCenter(backdrop.Rect.AnchoredPosition, backdrop.Rect.Size);

    /// <summary>As if it stood upright: a label must not bob with the head, nor sink onto a fallen hero and its rescuer.</summary>
    public static bool TryMeasureBody(OverlayCanvas canvas, CharacterVisual hero, out Rect body)
    {
        body = default;
        var ground = ArenaFloor.Below(hero.Position);
        if (!canvas.TryProject(ground, out var feet) || !canvas.TryProject(ground + Vectors.Up * (hero.StandingHeight + HeadRoom), out var top))
            return false;
        var height = top.Y - feet.Y;
        body = new(top.X - height * BodyWidthShare * 0.5f, feet.Y, height * BodyWidthShare, height);
        return true;
    }

    public void Hide()
    {
        backdrop.Owner.ActiveSelf = false;
        Leader.Hide();
    }

    public void Show(CharacterVisual hero, bool isRescue, ReadOnlySpan<char> copy)
    {
        if (!TryMeasureBody(canvas, hero, out var body))
            return;
        (Hero, Body, IsRescue) = (hero, body, isRescue);
        text.SetText(copy);
        text.Color = isRescue ? new(1f, 0.66f, 0.73f) : new(0.96f, 0.98f, 1f);
        accent.Color = isRescue ? DownedColor : Role.AccentColor;
        backdrop.Color = isRescue ? new(0.035f, 0.012f, 0.025f, 0.96f) : new(0.012f, 0.018f, 0.035f, 0.98f);
        backdrop.Owner.ActiveSelf = true;

        var room = canvas.Safe.Width - 16f;
        var (narrowest, widest, lowest) = isRescue ? (320f, 620f, 56f) : canvas.IsMobile ? (250f, 250f, 32f) : (180f, 360f, 40f);
        text.FontSize = isRescue ? canvas.DesktopSize(18, 28) : canvas.DesktopSize(16, 30);
        backdrop.Rect.Width = Math.Clamp(MathF.Ceiling(text.PreferredWidth) + 32f, MathF.Min(narrowest, room), MathF.Min(widest, room));
        backdrop.Rect.Height = MathF.Max(MathF.Ceiling(text.PreferredHeight) + 12f, lowest);
    }

    /// <summary>Moves the label to a free place, which is taken from then on. Without one a status is not shown.</summary>
    public void Place(Obstacles words, Obstacles passing)
    {
        var natural = Head + new Vector2(0f, backdrop.Rect.Height * 0.5f + Margin + 1f);
        var found = place.Find(Hero!, natural, backdrop.Rect.Size, words, passing);
        if (found == null && !IsRescue)
        {
            Hide();
            return;
        }

        backdrop.Rect.AnchoredPosition = found ?? natural;
        words.Add(Bounds.Expand(HudRegistry.Padding));
    }
}
