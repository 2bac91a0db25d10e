/*
 * Shows a small tag beside the player's hero while a telegraphing rift warden blocks the camera's
 * view of it, and holds the general test for whether a spot on the overlay is taken. The update
 * hides the tag, checks hero, boss and view, then tries a fixed list of offsets and shows the tag
 * at the first free one. The tag has to be built before the first update, since its fields start
 * as null. IsCovered gathers the panels, labels and health bars that also have tests of their own
 * elsewhere in the class.
 */
namespace Pellwicks.Tovrin.UiWorld;

// "I am here", while the great boss stands between the player's hero and the camera and lifts its arm.
public sealed partial class TovrinWorldUi
{
    /// <summary>
    /// Tried in this order, so above the hero wins over below, then the sides, then the corners.
    /// </summary>
    private static readonly Vector2[] LocalHeroOffsets =
        [new(0f, 56f), new(0f, -56f), new(-88f, 0f), new(88f, 0f), new(-76f, -72f), new(76f, -72f), new(-76f, 72f), new(76f, 72f)];

    private UiRect localHeroOcclusionPanel = null!;
    private UiImage localHeroOcclusionAccent = null!;
    private UiLabel localHeroOcclusionText = null!;

    public bool LocalHeroOcclusionLocatorActive => localHeroOcclusionPanel.Owner.IsActive;

    private void BuildLocalHeroLocator()
    {
        localHeroOcclusionPanel = CreatePanel("Hidden Local Hero Locator", overlayRoot, new(0.01f, 0.07f, 0.09f, 0.94f));
        localHeroOcclusionPanel.Place(Center, Vector2.Zero, new(88f, 32f));
        var accent = CreatePanel("Hero Locator Accent", localHeroOcclusionPanel, Color.White);
        accent.Place(new(0f, 0.5f), new(3f, 0f), new(4f, 24f));
        localHeroOcclusionAccent = accent.Get<UiImage>()!;
        localHeroOcclusionText = CreateText("Hero Locator Text", localHeroOcclusionPanel, 16, Color.White);
        localHeroOcclusionText.Text = "내 위치";
        (localHeroOcclusionText.Font, localHeroOcclusionText.IsBold) = (TovrinUiFonts.Emphasis ?? font, true);
        localHeroOcclusionText.Rect.Stretch(5f);
        Show(localHeroOcclusionPanel, false);
    }

    /// <summary>
    /// Hiding comes first for two reasons: each early return then leaves the tag hidden, and
    /// IsCovered, which counts this very panel, cannot reject a place because of where the tag
    /// stood last time.
    /// </summary>
    private void UpdateLocalHeroOcclusionLocator()
    {
        Show(localHeroOcclusionPanel, false);
        var hero = game.Player;
        if (hero.IsDowned || BossFissureTargetIndicator.IsTargeting(hero.Owner) || App.Graphics.GameCamera is not { } camera
            || bossBarTarget is not { IsDestroyed: false, Archetype: EnemyArchetype.RiftWarden, IsTelegraphingAttack: true } boss)
            return;
        var focus = hero.Position + Vectors.Up;
        var seen = camera.WorldToViewport(focus);
        // The hero must lie in front of the near plane and within the inner 90 percent of the
        // picture. Nearer to the border the tag stays away even if the boss is in front.
        if (seen.Z <= camera.Near || seen.X is <= 0.05f or >= 0.95f || seen.Y is <= 0.05f or >= 0.95f
            || !EnemyVisual.ProtectedEnemyOccludes(camera.Position, focus, boss.Get<EnemyVisual>())
            || !TryProject(camera.WorldToScreen(focus), out var place))
            return;

        localHeroOcclusionAccent.Color = hero.Role.AccentColor.Lighten(0.5f);
        localHeroOcclusionText.Color = localHeroOcclusionAccent.Color.Lighten(0.55f);
        localHeroOcclusionText.FontSize = App.IsMobile ? 17 : ReadableSize(14f, 16, 32);
        // The size follows the text but never falls below 88 by 32. A text 70.2 wide gives 71 + 24
        // = 95, while one 50 wide stays at 88.
        localHeroOcclusionPanel.Size = Vector2.Max(new(MathF.Ceiling(localHeroOcclusionText.PreferredWidth) + 24f,
            MathF.Ceiling(localHeroOcclusionText.PreferredHeight) + 20f),
            new(88f, 32f));
        // If no offset is free, the loop runs out and the tag stays hidden rather than cover
        // something.
        foreach (var offset in LocalHeroOffsets)
        {
            var candidate = Rect.FromCenter(place + offset, localHeroOcclusionPanel.Size).Expand(HudPadding);
            if (!IsInsideSafeArea(candidate) || IsCovered(candidate))
                continue;
            localHeroOcclusionPanel.AnchoredPosition = place + offset;
            Show(localHeroOcclusionPanel, true);
            return;
        }
    }

    /// <summary>
    /// Two opposite corners are enough, because both rectangles are aligned to the axes.
    /// </summary>
    private bool IsInsideSafeArea(Rect rect) => safeRoot.LocalRect.Contains(rect.Min) && safeRoot.LocalRect.Contains(rect.Max);

    internal bool OverlapsRescueLabel(Rect candidate)
    {
        foreach (var label in companionLabels)
            if (label.IsRescue && Overlaps(label.Backdrop, candidate))
                return true;
        return false;
    }

    /// <summary>Whether anything that is shown right now lies in a place.</summary>
    /// <param name="exceptStatusOf">A hero whose own label does not count, unless it calls for help.</param>
    internal bool IsCovered(Rect candidate, HeroRoleId? exceptStatusOf = null)
    {
        if (OverlapsEncounterPanel(candidate) || OverlapsUrgentEncounterGuidance(candidate) || OverlapsEdgeGuidance(candidate)
            || Overlaps(combatStatusHud, candidate) || OverlapsTargetLabel(candidate) || Overlaps(audioSubtitle.Rect, candidate)
            || Overlaps(killConfirmation.Rect, candidate) || Overlaps(localHeroOcclusionPanel, candidate)
            || (exceptStatusOf != game.Player.Role.Id && heroBody?.Overlaps(candidate) == true))
            return true;
        // The index is read as a HeroRoleId, so companionLabels must keep the order of that enum's
        // values. A label that calls for rescue counts even for the excepted hero.
        for (var i = 0; i < companionLabels.Count; i++)
            if (((HeroRoleId)i != exceptStatusOf || companionLabels[i].IsRescue) && Overlaps(companionLabels[i].Backdrop, candidate))
                return true;
        foreach (var bar in enemyHealthBarBounds)
            if (bar.Expand(HudPadding).Overlaps(candidate))
                return true;
        return false;
    }
}
