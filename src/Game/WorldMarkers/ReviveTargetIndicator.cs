/*
 * Marks the ally that the player's revive selection names, with two rings and a trail on the
 * floor. Each LateStep asks the player for the selection, lets Follow move the shown point toward
 * it and has Draw lay the lines around that point. The shown point and its glide speed last from
 * frame to frame, and hasSelection tells whether they may be continued. Created must run before
 * Configure, which uses the lines.
 */
namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>The rings under the fallen ally whom the hero would revive. They glide from one ally to the next.</summary>
public sealed class ReviveTargetIndicator : Component
{
    private const float GlideSeconds = 0.12f;
    private const float GlideSpeed = 18f;
    private const float Arrived = 0.06f; // metres

    private PlayerHero? player;
    private LineRenderer outerRing = null!, innerRing = null!, trail = null!;
    private ReviveSelectionSnapshot selection;
    private bool hasSelection;
    private Vector3 shownAt, glide;

    /// <summary>
    /// The outer ring can answer for both, because Draw and Hide switch the two rings together.
    /// </summary>
    public bool Visible => outerRing.Owner.IsActive;

    /// <summary>Metres between the rings and the chosen ally.</summary>
    public float PositionError { get; private set; }

    private static Color Rescue => AccessibilitySettings.SemanticColor(SemanticColorPurpose.Rescue);

    public void Configure(PlayerHero owner)
    {
        player = owner;
        RuntimeMaterials.ApplyGlow(outerRing, Rescue.Lighten(0.48f), 2.8f);
        RuntimeMaterials.ApplyGlow(innerRing, Rescue, 1.8f);
        RuntimeMaterials.ApplyGlow(trail, Rescue.Lighten(0.48f), 2.2f);
        Hide();
        // Makes the next Follow start right at its ally instead of gliding over from a place that
        // belonged to the earlier owner.
        hasSelection = false;
    }

    protected override void Created()
    {
        outerRing = MarkerLines.CreateLine(Owner, "Selected Revive Outer Ring", 0.07f, isClosed: true);
        innerRing = MarkerLines.CreateLine(Owner, "Selected Revive Inner Ring", 0.035f, isClosed: true);
        trail = MarkerLines.CreateLine(Owner, "Revive Target Transition Trail", 0.035f);
        outerRing.PointCount = innerRing.PointCount = App.IsMobile ? 28 : 44;
    }

    protected override void LateStep(float dt)
    {
        if (player is not { Game: { } game } || !player.TryGetReviveSelection(out var chosen))
        {
            // With nobody selected the old place is forgotten, so the next ally gets the rings at
            // once, without a glide across the arena.
            hasSelection = false;
            Hide();
            return;
        }

        if (!CanRevive(game))
        {
            Hide(); // and come back where they were
            return;
        }

        Follow(chosen);
        Draw(player.IsReviving);
    }

    /// <summary>
    /// Call it only after the null check on player in LateStep.
    /// </summary>
    private bool CanRevive(TovrinGame game)
        => game.IsFightOn && !player!.IsDowned && !PcGamepadSupport.IsUiCombatBlocked
            && NetworkSessionLauncher.Active is not { IsRecoveryInputLocked: true };

    private void Follow(in ReviveSelectionSnapshot chosen)
    {
        // Only a first selection jumps. When the ally changes, place and speed carry over, and the
        // rings glide on smoothly.
        if (!hasSelection)
            (shownAt, glide) = (chosen.Position, Vector3.Zero);
        (selection, hasSelection) = (chosen, true);
        // Unscaled time keeps the glide at its pace when game time slows or stops.
        shownAt = Maths.SmoothDamp(shownAt, chosen.Position, ref glide, GlideSeconds, Clock.UnscaledDelta, GlideSpeed);
        PositionError = Vector3.Distance(shownAt, chosen.Position);
    }

    private void Draw(bool isReviving)
    {
        outerRing.Show(true);
        innerRing.Show(true);
        trail.Show(PositionError > Arrived);

        // Runs from 0.93 to 1.07. At the top the outer ring has a radius of about 1.2 and the
        // inner one about 0.71.
        var breath = 1f + 0.07f * (float)Math.Sin(Clock.UnscaledTime * (isReviving ? 10 : 6.5));
        var outer = Rescue.Lighten(isReviving ? 0.7f : 0.38f);
        outerRing.Paint(outer);
        innerRing.Paint(Rescue.WithAlpha(0.82f));
        outerRing.WidthMultiplier = isReviving ? 0.095f : 0.07f;
        outerRing.DrawCircle(ArenaFloor.Below(shownAt, 0.065f), 1.12f * breath);
        innerRing.DrawCircle(ArenaFloor.Below(shownAt, 0.07f), 0.76f * (2f - breath)); // one breathes in while the other breathes out

        (trail.StartColor, trail.EndColor) = (outer.WithAlpha(0.25f), outer);
        trail.DrawStraight(ArenaFloor.Below(shownAt, 0.09f), ArenaFloor.Below(selection.Position, 0.09f));
    }

    private void Hide()
    {
        outerRing.Show(false);
        innerRing.Show(false);
        trail.Show(false);
        // Hidden rings report no distance, rather than the last one measured.
        PositionError = 0f;
    }
}
