/*
 * Points to a downed ally whom the camera does not show, with a plate that holds an arrow, the
 * ally's name and the distance. Refresh asks the player for the ally, turns its place in the
 * viewport into a unit direction, fits the plate to its text and only then moves it, because its
 * reach depends on its size. LateRefresh can only hide the plate again. WorldUi reads the
 * direction through the callback that the constructor registers.
 */
namespace Pellwicks.Tovrin.UiRun;

/// <summary>The way to a fallen ally whom the camera does not show.</summary>
public sealed class ReviveDirectionMarker : ScreenPanel
{
    private const float NarrowestReviveMarker = 290f;
    private const float WidestReviveMarker = 620f;
    private const float ReviveMarkerLift = 1.15f; // metres above the ally's feet

    private static readonly Color ReviveColor = new(0.42f, 1f, 0.82f);
    private static readonly Color ClaimedReviveColor = new(0.58f, 0.82f, 0.94f);

    private readonly UiLabel reviveDirectionArrow;
    private readonly UiLabel reviveDirectionText;

    /// <summary>
    /// Unit vector from the middle of the screen, y upwards. It keeps its last value while the
    /// marker is hidden.
    /// </summary>
    private Vector2 reviveScreenDirection = new(0f, 1f);

    public ReviveDirectionMarker(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreatePanel("Revive Direction", SafeRoot, new(0.035f, 0.11f, 0.12f, 0.94f));
        Root.Place(Center, Vector2.Zero, new(NarrowestReviveMarker, 64f));
        Root.Get<UiImage>()!.CatchesPointer = false;
        reviveDirectionArrow = CreateText("Direction", Root, 24, TextAlignment.MiddleCenter, ReviveColor);
        reviveDirectionArrow.Text = "▲";
        reviveDirectionArrow.Rect.Place(new(0f, 0.5f), new(23f, 0f), new(38f), Center);
        reviveDirectionArrow.Rect.Scale = new(0.55f, 1.3f); // all corners of an even triangle would point somewhere
        reviveDirectionText = CreateText("Target", Root, 16, TextAlignment.MiddleLeft, new(0.88f, 1f, 0.97f));
        (reviveDirectionText.Font, reviveDirectionText.LineSpacing) = (TovrinUiFonts.Emphasis, 1.05f);
        ((LocalizedUiText)reviveDirectionText).HorizontalGeometryInset = App.IsMobile ? 0f : 6f;
        reviveDirectionText.Rect.Place(new(0f, 0.5f), new(49f, 0f), new(232f, 52f));
        Root.Owner.ActiveSelf = false;
        WorldUi.RegisterReviveDirectionHud(Root, () => reviveScreenDirection);
    }

    public override void Refresh()
    {
        var player = Game.Player;
        // The order matters: TrackSeen needs the ally found just before it, and an ally it reports
        // as seen needs no marker.
        if (!CanAct || player.IsDowned || App.Graphics.GameCamera is not { } camera || !player.TryGetDownedAllyDirection(out var ally)
            || WorldUi.CompanionLabels.TrackSeen(ally.Role, ally.Position))
        {
            HideReviveDirectionIndicator();
            return;
        }

        var seen = camera.WorldToViewport(ally.Position + Vectors.Up * ReviveMarkerLift);
        // An ally behind the camera at viewport (0.7, 0.5) gives (0.2, 0), which is turned to
        // (-0.2, 0), so the arrow leads left.
        var way = new Vector2(seen.X - 0.5f, seen.Y - 0.5f) * (seen.Z <= 0f ? -1f : 1f); // what lies behind is mirrored
        // An ally almost exactly in the middle has no usable direction, so up is taken instead of
        // dividing by a length near zero.
        reviveScreenDirection = way.LengthSquared() < 0.001f ? new(0f, 1f) : way.Normalized();
        var distance = Vector3.Distance(player.Position, ally.Position);
        var prompt = App.IsMobile ? null : TovrinInputRouter.RescueDirectionPromptLabel(PcGamepadSupport.ActiveScheme);
        reviveDirectionText.SetText(RescueHudText.Direction(ally.Label, distance, ally.ClaimedByOther, prompt));
        FitReviveDirectionText();

        // Half the free space around the plate, less a border of 10 at the sides and 48 above and
        // below. At least 1, so that a tiny window cannot turn the direction round.
        var room = Vector2.Max((SafeRoot.Size - Root.Size) * 0.5f - new Vector2(10f, 48f), Vector2.One);
        // How far the plate can go before it meets a side or the top or bottom; the smaller one
        // counts. With room (345, 220) and direction (0.6, 0.8) these are 575 and 275, so it stops
        // at (165, 220). The floor of 0.001 avoids division by zero.
        var reach = room / Vector2.Max(Vector2.Abs(reviveScreenDirection), new(0.001f));
        Root.AnchoredPosition = reviveScreenDirection * MathF.Min(reach.X, reach.Y);
        // The arrow is drawn pointing up, so up is 0 degrees and right is -90.
        reviveDirectionArrow.Rect.Angle = MathF.Atan2(-reviveScreenDirection.X, reviveScreenDirection.Y) * Maths.RadiansToDegrees;
        reviveDirectionArrow.Color = ally.ClaimedByOther ? ClaimedReviveColor : ReviveColor;
        reviveDirectionText.Color = reviveDirectionArrow.Color.Lighten(0.38f);
        Root.Owner.ActiveSelf = true;
    }

    public override void LateRefresh()
    {
        // The player may go down or lose control after Refresh has already shown the marker.
        if (!CanAct || Game.Player.IsDowned)
            HideReviveDirectionIndicator();
    }

    private void HideReviveDirectionIndicator() => Root.Owner.ActiveSelf = false;

    private void FitReviveDirectionText()
    {
        // Aims at 14 pixels on the screen: a scale of 0.6 gives 24 units, and a scale of 1 stays
        // at 18.
        reviveDirectionText.FontSize = App.IsMobile ? 18
            : (int)Math.Clamp(MathF.Ceiling(14f / WorldUi.EncounterCanvasScale), 18f, 28f);
        var width = MathF.Ceiling(reviveDirectionText.PreferredWidth) + 70f;
        // A text 150 wide asks for 220 and gets 290; one 700 wide asks for 770 and gets 620, or
        // the safe area less 20 if that is smaller.
        width = width < NarrowestReviveMarker ? NarrowestReviveMarker : MathF.Min(width, MathF.Min(SafeRoot.Width - 20f, WidestReviveMarker));
        reviveDirectionText.Rect.Width = width - 58f;
        // Measured after the width is set, so that lines wrapped by the new width count.
        var height = MathF.Max(64f, MathF.Ceiling(reviveDirectionText.PreferredHeight) + 16f);
        reviveDirectionText.Rect.Height = height - 12f;
        Root.Size = new(width, height);
    }
}
