namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Says over the hero's target what it is and what matters about it.</summary>
internal sealed class TargetCaption
{
    private const int BaseSize = 17;
    private const int LargestSize = 28;
    private const float Widest = 340f;
    private const float TextMargin = 18f;
    private const float BossLift = 3.15f, Lift = 2.02f; // metres

    private const HudKind Avoided = HudKind.Encounter | HudKind.Status | HudKind.Urgent | HudKind.Defeat | HudKind.Subtitle | HudKind.EnemyBar;

    private static readonly Vector2 RuneRowSize = new(170f, 64f);

    private readonly OverlayCanvas canvas;
    private readonly EnemyBars bars;
    private readonly UiRect backdrop;
    private readonly UiLabel label;
    private readonly Obstacles obstacles = [];
    private readonly FreeSpotSearch search = new();
    private (GameLanguage Language, float SafeWidth, float Scale) measuredFor;
    private Form baseline;
    private Form? oneLine, twoLines; // larger ones, for a small window

    private readonly record struct Form(int FontSize, Vector2 Size, int Lines);

    public TargetCaption(OverlayCanvas canvas, EnemyBars bars)
    {
        (this.canvas, this.bars) = (canvas, bars);
        backdrop = OverlayCanvas.CreatePanel("Target Label Contrast", canvas.Root, new(0.012f, 0.018f, 0.045f, 0.9f)).Rect;
        label = canvas.CreateRimmedText("Target Label", BaseSize, rim: 1.5f, rimAlpha: 0.94f, isBold: true);
        canvas.Hud.Register(HudKind.Caption, label.Rect);
        Hide();
    }

    private PlayerHero Hero => canvas.Game.Player;
    private Rect Available => canvas.Safe.Expand(-HudRegistry.Padding);

    public void Hide() => label.Owner.ActiveSelf = backdrop.Owner.ActiveSelf = false;

    public void Update()
    {
        label.Owner.ActiveSelf = backdrop.Owner.ActiveSelf = Hero.PresentationTarget is { } target && IsWorthCaption(target) && TryShow(target);
    }

    /// <summary>A plain target is named by its health bar alone.</summary>
    private bool IsWorthCaption(EnemyAgent target)
        => bars.TargetBounds == null || Hero.IsLockedTargetOutsideRange || target.IsRiftMarked || target.IsBoss || target.IsRoomSpecialist
            || target.IsElite;

    private ReadOnlySpan<char> TextOf(EnemyAgent target)
        => Hero.IsLockedTargetOutsideRange ? CombatHudText.TargetOutsideRange
            : target.IsRiftMarked ? CombatHudText.TargetRiftMark(target.RiftMarkRemaining)
            : target is { IsBoss: true, IsWeakPointExposed: true }
                ? FrameText.Of($"{CombatHudText.BossExposure(target.WeakPointRemaining)} · 정면 공격 보너스")
            : target.IsBoss ? FrameText.Of($"보스 표적 · {CombatHudText.BossName(target.DisplayName)}")
            : target.IsRoomSpecialist ? FrameText.Of($"중간 보스 · {CombatHudText.BossName(target.DisplayName)}")
            : target.IsElite ? CombatHudText.TargetElite(target.Elite, target.ShieldFraction)
            : Hero.IsAttackTargetLocked ? CombatHudText.TargetAttackLocked
            : CombatHudText.TargetLocked;

    private Color ColorOf(EnemyAgent target)
        => (Hero.IsLockedTargetOutsideRange ? new Color(1f, 0.34f, 0.2f)
            : target.IsRiftMarked ? new(0.82f, 0.48f, 1f)
            : target.IsRoomSpecialist ? new(1f, 0.68f, 0.22f)
            : target.IsElite ? new(1f, 0.62f, 0.2f)
            : Hero.Role.AccentColor).Lighten(0.22f);

    private bool TryShow(EnemyAgent target)
    {
        if (!canvas.TryProject(target.Position + Vectors.Up * (target.IsBoss ? BossLift : Lift), out var preferred))
            return false;
        label.Color = ColorOf(target);
        Measure(isNewText: label.SetText(TextOf(target)));
        if (!TryFindPlace(target, preferred, out var place))
            return false;

        var form = IsClear(twoLines, place) ? twoLines.Value : IsClear(oneLine, place) ? oneLine.Value : baseline;
        var box = Box(form, place);
        label.FontSize = form.FontSize;
        label.Rect.Place(OverlayCanvas.Center, box.Center, form.Size);
        backdrop.Place(OverlayCanvas.Center, box.Center, new(MathF.Min(box.Width, MathF.Ceiling(label.PreferredWidth) + TextMargin), box.Height));
        return true;
    }

    private bool TryFindPlace(EnemyAgent target, Vector2 preferred, out Vector2 place)
    {
        var half = baseline.Size.Y * 0.5f;
        if (bars.TargetBounds is { } bar)
            preferred.Y = MathF.Max(preferred.Y, bar.Max.Y + 6f + half) is var above && above + half <= Available.Max.Y ? above : bar.Y - 6f - half;

        canvas.Hud.Capture(Avoided, obstacles);
        AvoidRunes(target.Get<RoleSynergyWorldIndicator>()?.RunesPosition);
        AvoidRunes(target.Get<RiftMarkWorldIndicator>()?.RunePosition);
        AvoidRunes(target.Get<BossRuneAdaptWorldIndicator>()?.RunesPosition);
        if (!canvas.IsMobile && canvas.TryDamageNumbers(target, out var numbers))
        {
            obstacles.Add(numbers);
            if (search.TryFindWorldLabelPosition(preferred, baseline.Size, Available, obstacles, out place))
                return true;
            obstacles.RemoveAt(obstacles.Count - 1); // numbers go by; the caption is worth more
        }

        return search.TryFindWorldLabelPosition(preferred, baseline.Size, Available, obstacles, out place);
    }

    /// <summary>Nox's mark and the runes that tell which roles are needed hang at the caption's own height.</summary>
    private void AvoidRunes(Vector3? position)
    {
        if (position is { } world && canvas.TryProject(world, out var place))
            obstacles.Add(Rect.FromCenter(place, RuneRowSize));
    }

    /// <summary>In a small window: the largest size that fits one line and, if that is not readable yet, two lines of a readable one.</summary>
    private void Measure(bool isNewText)
    {
        var inputs = (GameLocalization.Current, canvas.Safe.Width, canvas.Scale);
        if (!isNewText && inputs == measuredFor)
            return;
        (measuredFor, baseline, oneLine, twoLines) = (inputs, MeasureAt(BaseSize), null, null);
        var desired = canvas.DesktopSize(BaseSize, LargestSize);
        for (var size = desired; size > BaseSize && oneLine == null; size--)
            if (MeasureAt(size) is { Lines: 1 } form && MathF.Ceiling(label.PreferredWidth) + TextMargin <= form.Size.X)
                oneLine = form;
        if ((oneLine?.FontSize ?? BaseSize) < desired && canvas.Scale * desired >= OverlayCanvas.ReadablePixels
            && MeasureAt(desired) is { Lines: 2 } wrapped)
            twoLines = wrapped;
    }

    private Form MeasureAt(int fontSize)
    {
        label.FontSize = fontSize;
        var widest = Math.Clamp(canvas.Safe.Width - 32f, 1f, Widest);
        label.Rect.Width = canvas.IsMobile ? widest : MathF.Min(widest, MathF.Max(MathF.Ceiling(label.PreferredWidth) + TextMargin, 96f));
        label.Rect.Height = MathF.Max(MathF.Ceiling(label.PreferredHeight), 24f);
        return new(fontSize, label.Rect.Size, label.LineCount);
    }

    /// <summary>A larger form grows upwards from the place that was found for the baseline.</summary>
    private Rect Box(Form form, Vector2 place) => Rect.FromCenter(place + new Vector2(0f, (form.Size.Y - baseline.Size.Y) * 0.5f), form.Size);

    private bool IsClear([NotNullWhen(true)] Form? form, Vector2 place)
        => form != null && Box(form.Value, place) is var box && Available.Encloses(box) && !obstacles.Overlap(box)
            && !canvas.Hud.Overlaps(HudKind.CompanionLabel, box, padding: 4f) && !canvas.Hud.Overlaps(HudKind.Panel | HudKind.ReviveMarker, box);
}
