/*
 * Shows one caption with a dark backdrop over the enemy that the hero presents as target, and lets
 * it linger for a second once that target is gone. Update first settles which enemy is named and
 * whether it is out of reach, then decides if a caption is worth showing and hands over to
 * TryShow. TryShow projects a point over the enemy, writes and measures the text, gathers what to
 * avoid and asks for a steady place. If the projection or the search fails, label and backdrop are
 * both switched off. The caption is lifted over the target's bar, so the bars have to be updated
 * earlier in the frame.
 */
namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Says over the hero's target what it is and what matters about it.</summary>
internal sealed class TargetCaption
{
    private const int BaseSize = 17;
    private const int LargestSize = 28;
    private const float Widest = 340f;
    private const float TextMargin = 18f;
    private const double HoldSeconds = 1.0; // a target that is lost for a moment must not make its caption blink
    private const float BossLift = 3.15f, Lift = 2.02f; // metres

    private const HudKind Words = HudKind.Fixed | HudKind.Defeat | HudKind.Subtitle | HudKind.CompanionLabel;

    private static readonly Vector2 RuneRowSize = new(170f, 64f);

    private readonly OverlayCanvas canvas;
    private readonly EnemyBars bars;
    private readonly UiRect backdrop;
    private readonly UiLabel label;
    private readonly Obstacles words = [];
    private readonly Obstacles passing = [];
    private readonly SteadyPlace place;
    private (GameLanguage Language, float SafeWidth, float Scale) measuredFor;
    private EnemyAgent? named; // the hero's target, or the last one
    private double namedUntil; // on the unscaled clock
    private bool isOutOfReach; // a blow at it misses, and so would the next

    public TargetCaption(OverlayCanvas canvas, EnemyBars bars)
    {
        (this.canvas, this.bars, place) = (canvas, bars, new(canvas));
        backdrop = OverlayCanvas.CreatePanel("Target Label Contrast", canvas.Root, new(0.012f, 0.018f, 0.045f, 0.9f)).Rect;
        label = canvas.CreateRimmedText("Target Label", BaseSize, rim: 1.5f, rimAlpha: 0.94f, isBold: true);
        canvas.Hud.Register(HudKind.Caption, label.Rect);
        Hide();
    }

    private PlayerHero Hero => canvas.Game.Player;

    public void Hide() => label.Owner.ActiveSelf = backdrop.Owner.ActiveSelf = false;

    public void Update()
    {
        var now = canvas.Clock.UnscaledTime;
        if (Hero.PresentationTarget is { } target)
        {
            // A change of target drops the old verdict. This has to run before named is
            // overwritten, or the comparison would hold for any enemy.
            isOutOfReach &= target == named;
            (named, namedUntil) = (target, now + HoldSeconds);
        }

        // The verdict begins with a locked target outside the range and then sticks after the lock
        // is gone, until the named enemy is within the attack range. While a lock is held, the
        // first test alone decides.
        isOutOfReach = Hero.IsLockedTargetOutsideRange
            || (isOutOfReach && !Hero.IsAttackTargetLocked && !named.IsWithin(Hero.EffectiveAttackRange, of: Hero.Position));
        // The chain stops at its first failure, so TryShow moves and recolours the label only for
        // a living enemy that is worth it. A target lost at 10.0 keeps its caption until 11.0.
        label.Owner.ActiveSelf = backdrop.Owner.ActiveSelf
            = now <= namedUntil && named is { IsDestroyed: false, IsDying: false } && IsWorthCaption(named) && TryShow(named);
    }

    /// <summary>A plain target is named by its health bar alone.</summary>
    private bool IsWorthCaption(EnemyAgent target)
        => isOutOfReach || target.IsRiftMarked || target.IsBoss || target.IsRoomSpecialist || target.IsElite
            || (bars.TargetBounds == null && IsTarget(target));

    /// <summary>
    /// False during the hold time, when an enemy is still captioned but no longer presented. A boss
    /// then reads 보스 instead of 보스 표적.
    /// </summary>
    private bool IsTarget(EnemyAgent enemy) => Hero.PresentationTarget == enemy;

    /// <summary>
    /// The first match wins: being out of reach hides a rift mark, and a mark hides a boss's
    /// exposed weak point. The last two texts are for plain targets, which come this far only
    /// without a bar.
    /// </summary>
    private ReadOnlySpan<char> TextOf(EnemyAgent target)
        => isOutOfReach ? CombatHudText.TargetOutsideRange
            : target.IsRiftMarked ? CombatHudText.TargetRiftMark(target.RiftMarkRemaining)
            : target is { IsBoss: true, IsWeakPointExposed: true }
                ? FrameText.Of($"{CombatHudText.BossExposure(target.WeakPointRemaining)} · 정면 공격 보너스")
            : target.IsBoss ? FrameText.Of($"{(IsTarget(target) ? "보스 표적" : "보스")} · {target.Kind.KoreanName}")
            : target.IsRoomSpecialist ? FrameText.Of($"중간 보스 · {target.Kind.KoreanName}")
            : target.IsElite ? CombatHudText.TargetElite(target.Elite, target.ShieldFraction)
            : Hero.IsAttackTargetLocked ? CombatHudText.TargetAttackLocked
            : CombatHudText.TargetLocked;

    /// <summary>
    /// A boss has no case of its own: unless an earlier case fits, it takes the accent of the
    /// hero's role.
    /// </summary>
    private Color ColorOf(EnemyAgent target)
        => (isOutOfReach ? new Color(1f, 0.34f, 0.2f)
            : target.IsRiftMarked ? new(0.82f, 0.48f, 1f)
            : target.IsRoomSpecialist ? new(1f, 0.68f, 0.22f)
            : target.IsElite ? new(1f, 0.62f, 0.2f)
            : Hero.Role.AccentColor).Lighten(0.22f);

    private bool TryShow(EnemyAgent target)
    {
        if (!canvas.TryProject(target.Position + Vectors.Up * (target.IsBoss ? BossLift : Lift), out var natural))
            return false;
        label.Color = ColorOf(target);
        Measure(isNewText: label.SetText(TextOf(target)));
        // Raises the centre until the lower edge clears the bar, and does not lower it. With a
        // height of 24, the centre lies at least 13 plus the padding above the bar's top.
        if (bars.TargetBounds is { } bar)
            natural.Y = MathF.Max(natural.Y, bar.Max.Y + HudRegistry.Padding + 1f + label.Rect.Height * 0.5f);
        CaptureSurroundings(target);
        if (place.Find(target, natural, label.Rect.Size, words, passing) is not { } found)
            return false;
        label.Rect.AnchoredPosition = found;
        // The label's box can be wider than its words, as on mobile, so the backdrop is cut to the
        // text plus a margin.
        var width = MathF.Min(label.Rect.Width, MathF.Ceiling(label.PreferredWidth) + TextMargin);
        backdrop.Place(OverlayCanvas.Center, found, new(width, label.Rect.Height));
        return true;
    }

    private void CaptureSurroundings(EnemyAgent target)
    {
        canvas.Hud.Capture(Words, words);
        canvas.Hud.Capture(HudKind.EnemyBar, passing);
        // An enemy without such an indicator gives a null position, which AvoidRunes skips.
        AvoidRunes(target.Get<RoleSynergyWorldIndicator>()?.RunesPosition);
        AvoidRunes(target.Get<RiftMarkWorldIndicator>()?.RunePosition);
        AvoidRunes(target.Get<BossRuneAdaptWorldIndicator>()?.RunesPosition);
        if (!canvas.IsMobile && canvas.TryDamageNumbers(target, out var numbers))
            passing.Add(numbers);
    }

    /// <summary>Nox's mark and the runes that tell which roles are needed hang at the caption's own height.</summary>
    private void AvoidRunes(Vector3? position)
    {
        if (position is { } world && canvas.TryProject(world, out var place))
            passing.Add(Rect.FromCenter(place, RuneRowSize));
    }

    /// <summary>In a small window the text grows until it can be read, on two lines if need be.</summary>
    private void Measure(bool isNewText)
    {
        // Besides the text, these are the inputs the size is measured for. Whatever else comes to
        // affect it must join this tuple, or a stale size stays.
        var inputs = (GameLocalization.Current, canvas.Safe.Width, canvas.Scale);
        if (!isNewText && inputs == measuredFor)
            return;
        measuredFor = inputs;
        label.FontSize = canvas.DesktopSize(BaseSize, LargestSize);
        var widest = Math.Clamp(canvas.Safe.Width - 32f, 1f, Widest);
        // Width comes before height, because the height of wrapped text depends on it. Off mobile,
        // a text 200 wide gets 218, and a short one gets 96 if the window allows.
        label.Rect.Width = canvas.IsMobile ? widest : MathF.Min(widest, MathF.Max(MathF.Ceiling(label.PreferredWidth) + TextMargin, 96f));
        label.Rect.Height = MathF.Max(MathF.Ceiling(label.PreferredHeight), 24f);
    }
}
