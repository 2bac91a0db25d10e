/*
 * Writes a caption over the hero's current target, with a backdrop that follows it, and finds it a
 * free place near the target. Each update hides the caption, picks text and colour by the target's
 * state, sizes it, gathers the rectangles in the way and searches for the nearest clear spot. The
 * caption becomes visible only when that search succeeds, and the backdrop then copies its state
 * and place. The search itself is static and works on lists handed in by the caller, which here
 * are fields reused between updates.
 */
namespace Pellwicks.Tovrin.UiWorld;

// Says over the hero's target what it is and what matters about it.
public sealed partial class TovrinWorldUi
{
    private const int CaptionSize = 17;
    private const float WidestCaption = 340f;
    private const float ReadablePixels = 14f;

    /// <summary>
    /// Refilled for each placement. The enlargement step reads it again afterwards, so it must not
    /// change between the two.
    /// </summary>
    private readonly List<Rect> targetLabelObstacles = [];
    private readonly List<float> targetLabelXs = [];
    private readonly List<float> targetLabelYs = [];
    private UiLabel targetLabel = null!;
    private UiRect targetLabelBackdrop = null!;

    private readonly Readout<float> targetMarkCopy = new(CombatHudText.TargetRiftMark);
    private readonly Readout<float> targetExposureCopy = new(static remaining => CombatHudText.BossExposure(remaining) + " · 정면 공격 보너스");
    private readonly Readout<(bool IsBoss, string Name)> targetNameCopy = new(static target =>
        (target.IsBoss ? "보스 표적 · " : "중간 보스 · ") + CombatHudText.BossName(target.Name));

    private readonly Readout<(EliteModifier Kind, float Shield)> targetEliteCopy = new(static elite =>
        CombatHudText.TargetElite(elite.Kind, elite.Shield));

    /// <summary>Whether a part of the overlay would cover the caption.</summary>
    public bool OverlapsTargetLabel(Rect rect) => Overlaps(targetLabel.Rect, rect);

    private void BuildTargetLabel()
    {
        targetLabelBackdrop = CreatePanel("Target Label Contrast", overlayRoot, new(0.012f, 0.018f, 0.045f, 0.9f));
        targetLabel = CreateRimmedText("Target Label", CaptionSize, rim: 1.5f, rimAlpha: 0.94f, isBold: true);
        Show(targetLabel, false);
        Show(targetLabelBackdrop, false);
    }

    private void UpdateTargetLabel()
    {
        // PlaceTargetLabel is the only step below that shows the caption again, so a missing
        // target, a point that does not project or a full screen leaves it hidden.
        Show(targetLabel, false);
        if (game.Player.PresentationTarget is { } target && App.Graphics.GameCamera is { } camera && IsWorthCaption(target)
            && TryProject(camera.WorldToScreen(target.Position + Vectors.Up * (target.IsBoss ? 3.15f : 2.02f)), out var place))
        {
            targetLabel.Text = TargetText(target);
            targetLabel.Color = TargetColor(target);
            PlaceTargetLabel(target, camera, place);
        }

        Show(targetLabelBackdrop, targetLabel.Owner.ActiveSelf);
        // Comes last because it needs the caption's final place and size. On mobile the caption
        // may be 340 wide around a text of 120, and the backdrop then takes only 138.
        targetLabelBackdrop.Place(Center, targetLabel.Rect.AnchoredPosition,
            new(MathF.Min(targetLabel.Rect.Width, MathF.Ceiling(targetLabel.PreferredWidth) + 18f), targetLabel.Rect.Height));
    }

    /// <summary>A plain target is named by its health bar alone.</summary>
    private bool IsWorthCaption(EnemyAgent target)
        => !isTargetMarkedByItsBar || game.Player.IsLockedTargetOutsideRange || target.IsRiftMarked || target.IsBoss
            || target.IsRoomSpecialist || target.IsElite;

    /// <summary>
    /// The first match wins, so what matters most right now stands first. A marked boss shows the
    /// time left on the mark instead of its name, and a target out of range shows only that.
    /// </summary>
    private string TargetText(EnemyAgent target)
        => game.Player.IsLockedTargetOutsideRange ? CombatHudText.TargetOutsideRange
            : target.IsRiftMarked ? targetMarkCopy.Of(Readout.Tenths(target.RiftMarkRemaining))
            : target is { IsBoss: true, IsWeakPointExposed: true } ? targetExposureCopy.Of(Readout.Tenths(target.WeakPointRemaining))
            : target.IsBoss || target.IsRoomSpecialist ? targetNameCopy.Of((target.IsBoss, target.DisplayName))
            : target.IsElite ? targetEliteCopy.Of((target.Elite, Readout.Percent(target.ShieldFraction)))
            : game.Player.IsAttackTargetLocked ? CombatHudText.TargetAttackLocked
            : CombatHudText.TargetLocked;

    /// <summary>
    /// Follows the order of the text, but a weak point has no colour of its own. A boss that is
    /// neither marked, out of range, a specialist nor elite takes the hero's accent colour, exposed
    /// or not.
    /// </summary>
    private Color TargetColor(EnemyAgent target)
        => (game.Player.IsLockedTargetOutsideRange ? new Color(1f, 0.34f, 0.2f)
            : target.IsRiftMarked ? new(0.82f, 0.48f, 1f)
            : target.IsRoomSpecialist ? new(1f, 0.68f, 0.22f)
            : target.IsElite ? new(1f, 0.62f, 0.2f)
            : game.Player.Role.AccentColor).Lighten(0.22f);

    private void PlaceTargetLabel(EnemyAgent target, Camera camera, Vector2 place)
    {
        // Back to the base size first, so an enlargement from the last update does not distort
        // this search.
        SizeTargetLabel(CaptionSize);
        var size = targetLabel.Rect.Size;
        var available = safeRoot.LocalRect.Expand(-8f);
        // Lifts the caption clear of the bar, or puts it below if its top would leave the
        // available area. For a bar from 100 to 120 and a caption 24 high the centre is at least
        // 138; if 150 is above the upper limit, it becomes 100 - 6 - 12 = 82.
        if (FindTargetBar() is { } bar)
            place.Y = MathF.Max(place.Y, bar.Max.Y + 6f + size.Y * 0.5f) is var above && above + size.Y * 0.5f <= available.Max.Y
                ? above
                : bar.Y - 6f - size.Y * 0.5f;

        CollectTargetLabelObstacles();
        var hasNumbers = TryDamageNumbers(target, camera, out var numbers);
        if (hasNumbers)
            targetLabelObstacles.Add(numbers);
        var isPlaced = TryFindWorldLabelPosition(place, size, available, targetLabelObstacles, targetLabelXs, targetLabelYs, out var found);
        if (!isPlaced && hasNumbers) // numbers go by; the caption is worth more
        {
            // Removing the last entry is right only because the numbers were added after the other
            // obstacles.
            targetLabelObstacles.RemoveAt(targetLabelObstacles.Count - 1);
            isPlaced = TryFindWorldLabelPosition(place, size, available, targetLabelObstacles, targetLabelXs, targetLabelYs, out found);
        }

        if (!isPlaced)
            return;
        Show(targetLabel, true);
        targetLabel.Rect.AnchoredPosition = found;
        // With a caption size of 17 and a goal of 14 pixels, this applies below a canvas scale of
        // about 0.82.
        if (!App.IsMobile && EncounterCanvasScale * CaptionSize < ReadablePixels)
            EnlargeTargetLabel(found, available);
    }

    private void SizeTargetLabel(int fontSize)
    {
        targetLabel.FontSize = fontSize;
        var widest = Math.Clamp(safeRoot.Width - 32f, 1f, WidestCaption);
        // Mobile takes the full permitted width, while elsewhere the caption hugs its text: a
        // preferred width of 150.4 gives 151 + 18 = 169, and a short word still gets 96 if the
        // safe area allows it. Height is set after width because it is measured from the text.
        targetLabel.Rect.Width = App.IsMobile ? widest : MathF.Min(widest, MathF.Max(MathF.Ceiling(targetLabel.PreferredWidth) + 18f, 96f));
        targetLabel.Rect.Height = MathF.Max(MathF.Ceiling(targetLabel.PreferredHeight), 24f);
    }

    /// <summary>In a small window the caption grows upwards to a readable size, as far as that covers nothing.</summary>
    private void EnlargeTargetLabel(Vector2 place, Rect available)
    {
        var small = targetLabel.Rect.Size;
        // Goes from the largest size down, so the first one that fits is the best.
        for (var size = ReadableSize(ReadablePixels, CaptionSize, 28); size > CaptionSize; size--)
        {
            SizeTargetLabel(size);
            // The centre rises by half the growth, which keeps the lower edge where it was. From
            // 24 to 34 high the centre moves up 5, and 5 - 17 is again -12.
            var center = place + new Vector2(0f, (targetLabel.Rect.Height - small.Y) * 0.5f);
            if (targetLabel.LineCount > 1 || !IsCaptionClear(Rect.FromCenter(center, targetLabel.Rect.Size), available))
                continue;
            targetLabel.Rect.AnchoredPosition = center;
            return;
        }

        // The failed tries have changed font and rectangle, so the base size is restored. The
        // place found earlier was not touched and still fits it.
        SizeTargetLabel(CaptionSize);
    }

    /// <summary>
    /// Stricter than the first search: growing must also spare the companions' labels, the
    /// registered panels and the revive marker, which are not in the obstacle list.
    /// </summary>
    private bool IsCaptionClear(Rect rect, Rect available)
    {
        if (rect.X < available.X || rect.Y < available.Y || rect.Max.X > available.Max.X || rect.Max.Y > available.Max.Y
            || !IsClear(rect, targetLabelObstacles))
            return false;
        foreach (var label in companionLabels)
            if (TryHudRect(label.Backdrop, out var other, 4f) && other.Overlaps(rect))
                return false;
        return !OverlapsRegisteredHud(rect) && !Overlaps(reviveDirectionHud, rect);
    }

    /// <summary>The target's health bar together with the word above it.</summary>
    private Rect? FindTargetBar()
    {
        // Only a bar whose target word is showing counts, and that is how the target's own bar is
        // told from the others. Without padding, the union gives the true edges that the caption
        // is set against.
        foreach (var bar in enemyBars)
            if (TryHudRect(bar.TargetLabel.Rect, out var label, 0f) && TryHudRect(bar.Root, out var own, 0f))
                return Rect.FromMinMax(Vector2.Min(label.Min, own.Min), Vector2.Max(label.Max, own.Max));
        return null;
    }

    private void CollectTargetLabelObstacles()
    {
        targetLabelObstacles.Clear();
        Add(bossPanel);
        Add(objectivePanel);
        Add(combatStatusHud);
        Add(bossPhaseBanner);
        Add(bossPrismSweepSafetyLostPanel);
        Add(killConfirmation.Rect);
        Add(audioSubtitle.Rect);
        Add(announcement.Rect);
        // The bars of other enemies block the caption as well, not just the target's.
        foreach (var bar in enemyBars)
        {
            Add(bar.Root);
            Add(bar.TargetLabel.Rect);
        }

        void Add(UiRect? hud)
        {
            if (TryHudRect(hud, out var rect))
                targetLabelObstacles.Add(rect);
        }
    }

    private bool TryDamageNumbers(EnemyAgent target, Camera camera, out Rect numbers)
    {
        numbers = default;
        if (!DamageNumber.TryRecipientPresentationEnvelope(target.Owner, camera, out var pixels))
            return false;
        // The margin is added in screen pixels, before the corners are converted into the space of
        // the safe area.
        pixels = pixels.Expand(6f);
        numbers = Rect.FromMinMax(safeRoot.FromScreen(pixels.Min), safeRoot.FromScreen(pixels.Max));
        return true;
    }

    /// <summary>
    /// The free place nearest to the preferred one. Only places at the preferred point, at the rim and beside an obstacle can be the
    /// nearest, so these are tried.
    /// </summary>
    public static bool TryFindWorldLabelPosition(Vector2 preferred, Vector2 size, Rect available, List<Rect> obstacles, List<float> xs,
        List<float> ys, out Vector2 placed)
    {
        // On failure the result is the preferred point, which may be covered, so callers have to
        // check the return value. The lists xs and ys are overwritten, while obstacles is only
        // read.
        placed = preferred;
        if (size.X > available.Width || size.Y > available.Height)
            return false;
        // These are limits for the centre, not the edges: a caption 100 wide in an area from 0 to
        // 800 may be centred from 50 to 750.
        var (min, max) = (available.Min + size * 0.5f, available.Max - size * 0.5f);
        Collect(xs, preferred.X, min.X, max.X);
        Collect(ys, preferred.Y, min.Y, max.Y);
        // Each obstacle offers the spots just beside it, one unit off so that the edges do not
        // touch. One from 200 to 300 gives a caption 100 wide the centres 149 and 351.
        foreach (var obstacle in obstacles)
        {
            xs.Add(Fit(obstacle.X - size.X * 0.5f - 1f, min.X, max.X));
            xs.Add(Fit(obstacle.Max.X + size.X * 0.5f + 1f, min.X, max.X));
            ys.Add(Fit(obstacle.Y - size.Y * 0.5f - 1f, min.Y, max.Y));
            ys.Add(Fit(obstacle.Max.Y + size.Y * 0.5f + 1f, min.Y, max.Y));
        }

        var best = float.PositiveInfinity;
        // Tries each x with each y, so ten obstacles make 23 times 23, or 529, pairs. Comparing
        // the distance first spares the costlier obstacle test for places that could not win, and
        // on a tie the earlier one stays.
        foreach (var x in xs)
            foreach (var y in ys)
            {
                var distance = Vector2.DistanceSquared(new(x, y), preferred);
                if (distance < best && IsClear(Rect.FromCenter(new(x, y), size), obstacles))
                    (best, placed) = (distance, new(x, y));
            }

        return best < float.PositiveInfinity;

        static void Collect(List<float> into, float preferred, float min, float max)
        {
            // Clearing here is what makes the caller's lists reusable, so this has to run before
            // the obstacles add their places.
            into.Clear();
            into.Add(Fit(preferred, min, max));
            into.Add(min);
            into.Add(max);
        }
    }
}
