/*
 * Draws one health bar with a trailing fill for recent damage, and marks the hero's target with a
 * strip and a word above. Place moves, sizes and colours the bar for the enemy it is given, while
 * ShowHealth sets the two fills and restarts the trail when the enemy changes. A bar can thus pass
 * from one enemy to another, provided that both methods get the same one. The bar and its word are
 * registered as obstacles, so that other pieces can keep clear of them.
 */
namespace Pellwicks.Tovrin.UiWorld;

/// <summary>One enemy's health bar. That of the hero's target says so.</summary>
internal sealed class WorldBar
{
    private const float ChipDelaySeconds = 0.2f;
    private const float ChipPerSecond = 0.7f;
    private const int CaptionSize = 11;

    private static readonly Color CaptionColor = new(1f, 0.78f, 0.32f);
    private static readonly Vector2 CaptionBox = new(96f, 16f);

    private readonly OverlayCanvas canvas;
    private readonly UiRect root, accent;
    private readonly UiImage chip, fill;
    private readonly UiLabel caption;
    private EnemyAgent? shownEnemy;
    private DelayedHealth health;

    public WorldBar(OverlayCanvas canvas, UiRect layer)
    {
        this.canvas = canvas;
        root = OverlayCanvas.CreatePanel("Enemy Health", layer, new(0.015f, 0.02f, 0.04f, 0.94f)).Rect;
        // Created before the fill so that it lies beneath it. What sticks out past the fill is the
        // health just lost.
        chip = OverlayCanvas.CreateFill("Delayed Damage", root, new(1f, 0.74f, 0.28f), 1f);
        fill = OverlayCanvas.CreateFill("Fill", root, Color.White, 1f);
        accent = OverlayCanvas.CreatePanel("Target Accent", root, new(1f, 0.68f, 0.12f)).Rect;
        (accent.AnchorMin, accent.AnchorMax, accent.Pivot) = (Vector2.Zero, new(0f, 1f), new(1f, 0.5f));
        // A strip 3 wide and as tall as the bar, standing 3 off its left edge.
        accent.SetOffsets(new(-6f, 0f), new(-3f, 0f));
        caption = canvas.CreateText("Target Lock", root, CaptionSize, CaptionColor);
        caption.IsBold = true;
        caption.Rect.Place(OverlayCanvas.TopCenter, new(0f, 9f), CaptionBox, OverlayCanvas.BottomCenter);
        canvas.Hud.Register(HudKind.EnemyBar, root);
        canvas.Hud.Register(HudKind.EnemyBar, caption.Rect);
    }

    public Vector2 Position => root.AnchoredPosition;

    /// <summary>The bar together with the word above it.</summary>
    public Rect Bounds
    {
        get
        {
            // The union is taken from the outermost corners, so it also covers the gap between bar
            // and word.
            var bar = Rect.FromCenter(Position, root.Size);
            return canvas.Hud.TryHudRect(caption.Rect, out var word, padding: 0f)
                ? Rect.FromMinMax(Vector2.Min(word.Min, bar.Min), Vector2.Max(word.Max, bar.Max))
                : bar;
        }
    }

    public void Hide() => root.Owner.ActiveSelf = false;

    public void Place(EnemyAgent enemy, Vector2 place, bool isTarget)
    {
        root.Owner.ActiveSelf = true;
        root.Place(OverlayCanvas.Center, place, SizeOf(enemy, isTarget));
        fill.Color = ColorOf(enemy, isTarget);
        accent.Owner.ActiveSelf = caption.Owner.ActiveSelf = isTarget;
        if (!isTarget)
            return;

        caption.Text = canvas.Game.Player.IsAttackTargetLocked ? CombatHudText.TargetAttackLocked : CombatHudText.TargetLocked;
        caption.FontSize = canvas.ReadableSize(CaptionSize, 20, pixels: CaptionSize);
        // The box grows with the font, or larger text would not fit: at size 20 it is about 175 by
        // 29.
        caption.Rect.Size = CaptionBox * caption.FontSize / CaptionSize;

        // The word gives way to a number that rises through it, and keeps its place.
        var isCovered = canvas.TryDamageNumbers(enemy, out var numbers) && canvas.Hud.TryHudRect(caption.Rect, out var word)
            && word.Overlaps(numbers);
        caption.Color = CaptionColor.WithAlpha(isCovered ? 0f : 1f);
    }

    public void ShowHealth(EnemyAgent enemy)
    {
        var fraction = Maths.Clamp01(enemy.CombatDurabilityFraction);
        // A new enemy starts its trail at its own health. Otherwise a bar that passes from an
        // enemy at 0.9 to one at 0.3 would show a loss that nobody dealt.
        if (enemy != shownEnemy)
            (shownEnemy, health) = (enemy, new(fraction));
        // Unscaled time keeps the trail moving at its own pace when the game is slowed.
        health.Update(fraction, ChipDelaySeconds, ChipPerSecond, canvas.Clock.UnscaledDelta);
        (fill.Fill, chip.Fill) = (fraction, health.Delayed);
    }

    /// <summary>
    /// The first match wins, and a shield hides all else. The target's own colour reaches plain
    /// enemies alone; others are told as target by size, strip and word.
    /// </summary>
    private static Color ColorOf(EnemyAgent enemy, bool isTarget)
        => enemy.ShieldFraction > 0f ? new(0.2f, 0.78f, 1f)
            : enemy.IsRiftMarked ? new(0.76f, 0.36f, 1f)
            : enemy.IsRoomSpecialist ? new(1f, 0.58f, 0.16f)
            : enemy.IsElite ? new(1f, 0.52f, 0.18f)
            : isTarget ? new(1f, 0.58f, 0.08f)
            : new(0.55f, 0.9f, 1f);

    /// <summary>
    /// Being the target adds 12 or 14 to the width and 2 to the height. The specialist's size goes
    /// before the elite's.
    /// </summary>
    private static Vector2 SizeOf(EnemyAgent enemy, bool isTarget)
        => enemy.IsRoomSpecialist ? isTarget ? new(122f, 13f) : new(108f, 11f)
            : enemy.IsElite ? isTarget ? new(104f, 12f) : new(92f, 10f)
            : isTarget ? new(78f, 10f) : new(66f, 8f);
}
