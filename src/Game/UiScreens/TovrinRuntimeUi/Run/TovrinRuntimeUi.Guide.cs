/*
 * Lays out two pieces of the combat HUD: the line of input hints at the lower edge, and a marker
 * that points to a downed ally outside the view. The build methods create the elements and
 * register them with WorldUi, and must run before the update methods, which use the fields
 * unchecked. The hints get either a backdrop or an invisible reservation, depending on the layout.
 * The marker is refreshed by projecting the ally into the viewport, then fitting the text, then
 * sliding the panel along that direction to the margin. The direction is kept in a field because
 * WorldUi reads it through a callback.
 */
using System.Text;

namespace Pellwicks.Tovrin.UiScreens;

// The controls along the lower edge when a fight begins, and the way to a fallen ally whom the camera does not show.
public sealed partial class TovrinRuntimeUi
{
    private const float GuideWidth = 1000f;
    private const float NarrowestReviveMarker = 290f;
    private const float WidestReviveMarker = 620f;
    private const float ReviveMarkerLift = 1.15f; // metres above the ally's feet

    private static readonly Color ReviveColor = new(0.42f, 1f, 0.82f);
    private static readonly Color ClaimedReviveColor = new(0.58f, 0.82f, 0.94f);

    private UiLabel guideText = null!;
    private UiRect compactGuideBackdrop = null!;
    private UiRect fullGuideReservation = null!;
    private UiRect reviveDirectionRoot = null!;
    private UiLabel reviveDirectionArrow = null!;
    private UiLabel reviveDirectionText = null!;
    /// <summary>
    /// Starts as straight up so that the callback given to WorldUi has a usable direction before
    /// the first update; later values have length one. Hiding the marker leaves the last direction
    /// in place.
    /// </summary>
    private Vector2 reviveScreenDirection = new(0f, 1f);

    /// <summary>
    /// The lambda is static and sees only the tuple, so whatever the wording depends on has to be
    /// part of that tuple.
    /// </summary>
    private readonly Readout<(string Ally, float Distance, bool IsClaimed, string? Prompt)> reviveDirectionCopy = new(static way =>
        RescueHudText.Direction(way.Ally, way.Distance, way.IsClaimed, way.Prompt));

    /// <summary>Metres to the ally that the marker points at, or 0.</summary>
    public float ReviveDirectionIndicatorDistance { get; private set; }

    /// <summary>Whether a label shows its whole text, with signs that its font has.</summary>
    public static bool MobileTextFits(UiLabel? label)
    {
        // One unit of slack on each axis absorbs rounding in the layout. A label that does not
        // exist counts as not fitting.
        if (!label.Exists() || label.PreferredWidth > label.Rect.Width + 1f || label.PreferredHeight > label.Rect.Height + 1f)
            return false;
        // Goes by runes, not chars, so that a sign stored as a surrogate pair is looked up once by
        // its full code point. Control signs and white space need no glyph. Without a font the
        // comparison with false fails, and the label passes this check.
        foreach (var rune in label.ShownText.EnumerateRunes())
            if (!Rune.IsControl(rune) && !Rune.IsWhiteSpace(rune) && label.ShownFont?.Has(rune.Value) == false)
                return false;
        return true;
    }

    private void BuildGuide()
    {
        compactGuideBackdrop = CreatePanel("Compact Input Guide Backdrop", SafeRoot, new(0.02f, 0.03f, 0.075f, 0.86f));
        compactGuideBackdrop.Place(BottomLeft, new(12f, 8f), new(GuideWidth, 80f));
        compactGuideBackdrop.Get<UiImage>()!.CatchesPointer = false;
        compactGuideBackdrop.Owner.ActiveSelf = false;
        guideText = CreateText("Input Guide", SafeRoot, 18, TextAlignment.MiddleLeft, new(0.72f, 0.76f, 0.9f));
        guideText.Wraps = false;
        guideText.Rect.Place(BottomLeft, new(20f, 12f), new(GuideWidth, 28f));
        // Has no graphic. It covers the same place as the one-line guide, so that WorldUi is given
        // a rectangle for the guide even when no backdrop is shown.
        fullGuideReservation = CreateRect("Full Input Guide Reservation", SafeRoot);
        fullGuideReservation.Place(BottomLeft, new(20f, 12f), new(GuideWidth, 28f));
        fullGuideReservation.Owner.ActiveSelf = false;
        WorldUi.RegisterEdgeGuidanceHud(compactGuideBackdrop);
        WorldUi.RegisterFullCombatGuideHud(fullGuideReservation);
    }

    /// <param name="compactGuide">Two larger lines before a backdrop, for a small window.</param>
    /// <param name="guideScale">Pixels for each unit of the guide.</param>
    private void ApplyCombatGuideLayout(string guide, bool compactGuide, float guideScale)
    {
        // Visibility is taken from the label's owner and not decided here; backdrop and
        // reservation only follow it.
        var isShown = guideText.Owner.IsActive;
        guideText.Text = guide;
        // Dividing by the scale keeps compact text at 14 pixels or a little more: a scale of 0.5
        // gives 28 units. The scale must be above zero.
        guideText.FontSize = compactGuide ? Maths.CeilToInt(14f / guideScale) : 18;
        guideText.Wraps = compactGuide;
        // The width has to stand before PreferredHeight is read below, because wrapped text gets
        // its height from it. This also undoes the taller compact size when the full layout
        // returns.
        guideText.Rect.Size = new(GuideWidth, 28f);
        if (compactGuide)
            guideText.Rect.Height = MathF.Max(72f, MathF.Ceiling(guideText.PreferredHeight + 2f));

        // At most one of the two is active, since they ask for opposite values of compactGuide. On
        // mobile the reservation stays off in either layout.
        compactGuideBackdrop.Owner.ActiveSelf = compactGuide && isShown;
        fullGuideReservation.Owner.ActiveSelf = !App.IsMobile && !compactGuide && isShown;
        if (!isShown)
            return;
        var width = guideText.PreferredWidth;
        // The full guide does not wrap, so long text runs past its rectangle; the reservation
        // grows with it. A preferred width of 1180.4 reserves 1181.
        fullGuideReservation.Width = MathF.Max(GuideWidth, MathF.Ceiling(width));
        if (compactGuide)
            compactGuideBackdrop.Size = new(Math.Clamp(width + 28f, 300f, GuideWidth), MathF.Max(80f, guideText.Rect.Height + 14f));
    }

    private void BuildReviveDirectionIndicator()
    {
        reviveDirectionRoot = CreatePanel("Revive Direction", SafeRoot, new(0.035f, 0.11f, 0.12f, 0.94f));
        reviveDirectionRoot.Place(Center, Vector2.Zero, new(NarrowestReviveMarker, 64f));
        reviveDirectionRoot.Get<UiImage>()!.CatchesPointer = false;
        reviveDirectionArrow = CreateText("Direction", reviveDirectionRoot, 24, TextAlignment.MiddleCenter, ReviveColor);
        reviveDirectionArrow.Text = "▲";
        reviveDirectionArrow.Rect.Place(new(0f, 0.5f), new(23f, 0f), new(38f), Center);
        reviveDirectionArrow.Rect.Scale = new(0.55f, 1.3f); // all corners of an even triangle would point somewhere
        reviveDirectionText = CreateText("Target", reviveDirectionRoot, 16, TextAlignment.MiddleLeft, new(0.88f, 1f, 0.97f));
        (reviveDirectionText.Font, reviveDirectionText.LineSpacing) = (TovrinUiFonts.Emphasis, 1.05f);
        ((LocalizedUiText)reviveDirectionText).HorizontalGeometryInset = App.IsMobile ? 0f : 6f;
        reviveDirectionText.Rect.Place(new(0f, 0.5f), new(49f, 0f), new(232f, 52f));
        reviveDirectionRoot.Owner.ActiveSelf = false;
        // Handed over as a function, so that WorldUi gets the direction of the moment it asks and
        // not the one from build time.
        WorldUi.RegisterReviveDirectionHud(reviveDirectionRoot, () => reviveScreenDirection);
    }

    private void UpdateReviveDirectionIndicator(PlayerHero player, bool allowed)
    {
        // The var pattern matches whatever the projection returns and merely names it for use
        // below. The marker goes away when it is not allowed, the player is down, there is no
        // camera or downed ally, or the ally's raised point is already in view.
        if (!allowed || player.IsDowned || App.Graphics.GameCamera is not { } camera || !player.TryGetDownedAllyDirection(out var ally)
            || camera.WorldToViewport(ally.Position + Vectors.Up * ReviveMarkerLift) is var seen && RescueHudText.IsWithinViewport(seen))
        {
            HideReviveDirectionIndicator();
            return;
        }

        // Measured from the viewport's centre at 0.5. A point behind the camera at (0.8, 0.5) has
        // the offset (0.3, 0), which is turned into (-0.3, 0), so the marker sits on the left.
        var way = new Vector2(seen.X - 0.5f, seen.Y - 0.5f) * (seen.Z <= 0f ? -1f : 1f); // what lies behind is mirrored
        // An ally almost exactly on the camera's axis leaves an offset too short to give a steady
        // direction, so the marker then points up.
        reviveScreenDirection = way.LengthSquared() < 0.001f ? new(0f, 1f) : way.Normalized();
        ReviveDirectionIndicatorDistance = Vector3.Distance(player.Position, ally.Position);
        var prompt = App.IsMobile ? null : TovrinInputRouter.RescueDirectionPromptLabel(PcGamepadSupport.ActiveScheme);
        reviveDirectionText.Text = reviveDirectionCopy.Of((ally.Label, Readout.Tenths(ReviveDirectionIndicatorDistance),
            ally.ClaimedByOther, prompt));
        // Has to come before the placement, which subtracts the marker's size from the free room.
        FitReviveDirectionText();

        // Half the free space on each axis, less a margin of 10 at the sides and 48 above and
        // below. The floor of one keeps the reach positive when the marker is larger than the
        // room.
        var room = Vector2.Max((SafeRoot.Size - reviveDirectionRoot.Size) * 0.5f - new Vector2(10f, 48f), Vector2.One);
        // How far one can go along the direction before each axis runs out; the smaller reach is
        // the edge met first. With room (805, 460) and direction (0.6, 0.8) the reaches are about
        // 1342 and 575, so the marker lands at (345, 460), on the upper margin. The 0.001 avoids a
        // division by zero for a direction along one axis.
        var reach = room / Vector2.Max(Vector2.Abs(reviveScreenDirection), new(0.001f));
        reviveDirectionRoot.AnchoredPosition = reviveScreenDirection * MathF.Min(reach.X, reach.Y);
        // The glyph points up at angle zero, so the angle is measured from the upward axis: (0, 1)
        // gives 0 degrees and (1, 0) gives -90.
        reviveDirectionArrow.Rect.Angle = MathF.Atan2(-reviveScreenDirection.X, reviveScreenDirection.Y) * Maths.RadiansToDegrees;
        reviveDirectionArrow.Color = ally.ClaimedByOther ? ClaimedReviveColor : ReviveColor;
        reviveDirectionText.Color = reviveDirectionArrow.Color.Lighten(0.38f);
        reviveDirectionRoot.Owner.ActiveSelf = true;
    }

    private void HideReviveDirectionIndicator()
    {
        reviveDirectionRoot.Owner.ActiveSelf = false;
        reviveDirectionText.Text = "";
        ReviveDirectionIndicatorDistance = 0f;
    }

    private void FitReviveDirectionText()
    {
        // Aims at 14 pixels on screen within 18 to 28 units: a canvas scale of 1 gives 18, 0.6
        // gives 24, and 0.5 gives 28.
        reviveDirectionText.FontSize = App.IsMobile ? 18
            : (int)Math.Clamp(MathF.Ceiling(14f / WorldUi.EncounterCanvasScale), 18f, 28f);
        var width = MathF.Ceiling(reviveDirectionText.PreferredWidth) + 70f;
        // Not a plain clamp, because in a narrow safe area the upper limit can fall below the
        // lower one, and Math.Clamp throws then. With enough room, text of 250 gives 320 and text
        // of 600 is held at 620.
        width = width < NarrowestReviveMarker ? NarrowestReviveMarker : MathF.Min(width, MathF.Min(SafeRoot.Width - 20f, WidestReviveMarker));
        // Set before the height is read, so that wrapped text is measured at its final width. The
        // 58 units are the 49 before the text and 9 after it.
        reviveDirectionText.Rect.Width = width - 58f;
        var height = MathF.Max(64f, MathF.Ceiling(reviveDirectionText.PreferredHeight) + 16f);
        reviveDirectionText.Rect.Height = height - 12f;
        reviveDirectionRoot.Size = new(width, height);
    }
}
