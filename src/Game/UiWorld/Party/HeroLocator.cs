namespace Pellwicks.Tovrin.UiWorld;

/// <summary>The pin and the badge of one hero, and whether it needs them.</summary>
internal sealed class HeroLocator
{
    private const float ClearSightHoldSeconds = 1.5f; // so that the mark does not flicker
    private const float SafeInset = 7f;
    private const float PinGap = 15f;
    private const float CompactScale = 0.85f;

    private readonly OverlayCanvas canvas;
    private readonly UiRect badge;
    private readonly UiLabel label;
    private readonly UiImage pin;
    private readonly LeaderLine leader;
    private readonly SteadyPlace place;
    private double lastOccludedAt; // on the unscaled clock

    public HeroLocator(OverlayCanvas canvas, int index)
    {
        (this.canvas, IsLocal, place) = (canvas, index == 0, new(canvas));
        var root = OverlayCanvas.CreateLayer($"Protected Character Locator {index}", canvas.Root);
        leader = new("Identity Leader", canvas.Leaders);
        badge = OverlayCanvas.CreatePanel("Identity", root, new(0.012f, 0.02f, 0.055f, 0.94f)).Rect;
        label = canvas.CreateText("Role", badge, 17, Color.White);
        (label.Font, label.LineSpacing, label.Wraps) = (TovrinUiFonts.Emphasis, 1.05f, false);
        label.Rect.Stretch();
        pin = OverlayCanvas.CreatePanel("Position Pin", root, Color.White);
        (pin.Rect.Size, pin.Rect.Angle) = (new(9f), 45f);
        Reset();
    }

    public bool IsLocal { get; }
    public IPartyMember? Hero { get; private set; }
    public bool IsEligible { get; private set; }
    public bool IsTargeted { get; private set; }
    public Vector2 PinPoint { get; private set; }

    private HeroRoleDefinition Role => HeroRoleCatalog.Get(Hero!.RoleId);

    public void Bind(IPartyMember? hero)
    {
        Reset();
        Hero = hero;
    }

    public void Reset()
    {
        Hide();
        (lastOccludedAt, IsEligible) = (double.NegativeInfinity, false);
    }

    public void Hide()
    {
        pin.Owner.ActiveSelf = false;
        HideBadge();
    }

    public bool HasBadge => badge.Owner.ActiveSelf;

    public void HideBadge()
    {
        badge.Owner.ActiveSelf = false;
        leader.Hide();
    }

    /// <summary>Whether the hero is in the picture, and hidden or aimed at.</summary>
    public bool Observe(Camera camera)
    {
        IsEligible = false;
        if (Hero?.Visual is { IsOn: true, CenterVfxPosition: var center } && canvas.TryProject(center, out var point)
            && canvas.Safe.Expand(-SafeInset).Contains(point))
        {
            if (EnemyVisual.ProtectedEnemyOccludes(camera.Position, center, canvas.Game.Player.PresentationTarget?.Get<EnemyVisual>()))
                lastOccludedAt = canvas.Clock.UnscaledTime;
            (PinPoint, IsTargeted) = (point, BossFissureTargetIndicator.IsTargeting(Hero.Owner));
            IsEligible = IsTargeted || canvas.Clock.UnscaledTime - lastOccludedAt <= ClearSightHoldSeconds;
        }

        if (!IsEligible)
            Reset();
        return IsEligible;
    }

    public void ShowPin(bool isCovered) => (pin.Rect.AnchoredPosition, pin.Color, pin.Owner.ActiveSelf) = (PinPoint, Role.AccentColor, !isCovered);

    public void WriteBadge()
    {
        // A downed companion has a label of its own.
        var status = Hero is CoopCompanion { IsDowned: false } companion
            ? PartyHudText.CompanionStatus(
                downed: false, companion.IsGuarding, companion.IsPartyShielded, companion.PartyShieldRemaining, companion.HealthFraction)
            : "";
        var isCompact = IsLocal && !canvas.IsMobile && canvas.Scale < CompactScale;
        var text = FrameText.Of($"{(IsLocal ? "나 · " : "")}{CombatHudText.RoleName(Role.Id)}");
        if (IsTargeted)
            text = FrameText.Of($"{text}{(isCompact ? " · " : "\n")}{CombatHudText.BossTargetLabel}");
        label.SetText(status.IsEmpty ? text : FrameText.Of($"{text}\n{status}"));
        (label.Color, label.FontSize) = (!status.IsEmpty ? new(0.96f, 0.98f, 1f) : Role.AccentColor.Lighten(0.55f), canvas.DesktopSize(17, 32));
        badge.Size = Vector2.Max(new(MathF.Ceiling(label.PreferredWidth) + 24f, MathF.Ceiling(label.PreferredHeight) + 10f), new(96f, 28f));
    }

    /// <summary>Shows the badge where nothing is in the way, with a line that leads to it.</summary>
    public bool TryShowBadge(Obstacles words, Obstacles passing, out Rect bounds, out LineQuad line)
    {
        (bounds, line) = (default, default);
        if (place.Find(Hero!, PinPoint + new Vector2(0f, badge.Height * 0.5f + PinGap), badge.Size, words, passing) is not { } found)
            return false;
        bounds = Rect.FromCenter(found, badge.Size);
        var end = Vector2.Clamp(PinPoint, bounds.Min, bounds.Max);
        (badge.AnchoredPosition, badge.Owner.ActiveSelf) = (found, true);
        leader.Show(PinPoint, end, Role.AccentColor.WithAlpha(0.8f), canvas.Scale);
        line = new(PinPoint, end, LeaderLine.Thickness(canvas.Scale));
        return true;
    }
}
