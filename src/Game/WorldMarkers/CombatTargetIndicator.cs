/*
 * Draws three lines on the arena floor from the hero's current presentation target. Created builds
 * them hidden, Configure gives them their materials and the accent colour, and LateStep redraws
 * them. Created must run before Configure, which already uses the lines. Without a player, a game,
 * a running fight or a target that is not dying, all three hide together.
 */
namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>The ring under the hero's target, the reach of its attack and the line to aim along.</summary>
public sealed class CombatTargetIndicator : Component
{
    private static readonly Color OutOfReach = new(1f, 0.34f, 0.2f);

    private PlayerHero? player;
    private LineRenderer targetRing = null!, rangeRing = null!, aimLine = null!;
    private Color accent;

    public void Configure(PlayerHero targetPlayer, Color color)
    {
        (player, accent) = (targetPlayer, color);
        RuntimeMaterials.ApplyGlow(targetRing, color.Lighten(0.32f), 1.8f);
        RuntimeMaterials.ApplyTint(rangeRing, Color.Lerp(color, Color.Black, 0.36f));
        RuntimeMaterials.ApplyGlow(aimLine, color, 1.15f);
        Show(false);
    }

    protected override void Created()
    {
        targetRing = MarkerLines.CreateLine(Owner, "Target Lock Ring", 0.055f, isClosed: true);
        rangeRing = MarkerLines.CreateLine(Owner, "Attack Range Guide", 0.022f, isClosed: true);
        aimLine = MarkerLines.CreateLine(Owner, "Aim Direction", 0.028f);
        // DrawCircle only fills the points a line already has, so the rings need their count here.
        // The aim line gets its two from DrawStraight.
        targetRing.PointCount = rangeRing.PointCount = App.IsMobile ? 28 : 48;
    }

    protected override void LateStep(float dt)
    {
        if (player is not { Game: { } game } || !game.IsFightOn || player.PresentationTarget is not { IsDying: false } target)
        {
            Show(false);
            return;
        }

        Show(true);
        var isLocked = player.IsAttackTargetLocked;
        var isOutOfReach = player.IsLockedTargetOutsideRange;
        // Being out of reach outranks the lock: a locked target outside the range shows the
        // warning colour, not the lightened accent.
        var color = isOutOfReach ? OutOfReach : isLocked ? accent.Lighten(0.42f) : accent;
        targetRing.Paint(color);
        aimLine.Paint(color.WithAlpha(isOutOfReach ? 0.48f : 0.9f));
        (targetRing.WidthMultiplier, aimLine.WidthMultiplier) = isLocked ? (0.085f, 0.04f) : (0.055f, 0.028f);

        // A lock beats faster but less widely: a ring of 0.82 swings between about 0.775 and
        // 0.865, against 0.746 and 0.894 without one.
        var pulse = (float)Math.Sin(Clock.UnscaledTime * (isLocked ? 11 : 6)) * (isLocked ? 0.055f : 0.09f);
        targetRing.DrawCircle(ArenaFloor.Below(target.Position, 0.06f), (target.IsBoss ? 1.45f : 0.82f) * (1f + pulse));
        rangeRing.DrawCircle(ArenaFloor.Below(player.Position, 0.045f), player.EffectiveAttackRange);
        aimLine.DrawStraight(ArenaFloor.Below(player.Position, 0.09f), ArenaFloor.Below(target.Position, 0.09f));
    }

    private void Show(bool isShown)
    {
        targetRing.Show(isShown);
        rangeRing.Show(isShown);
        aimLine.Show(isShown);
    }
}
