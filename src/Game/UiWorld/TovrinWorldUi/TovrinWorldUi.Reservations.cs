/*
 * Keeps track of the panels that signs and captions must avoid, and answers whether a rectangle
 * meets one of them. Other parts of the interface register their panels here; the tests then go
 * through TryHudRect, which turns a shown panel into a padded rectangle and skips a missing or
 * hidden one. The overlap questions are built from that one step, so a panel stops counting as
 * soon as it is inactive. The recovery notice is moved by the same measure, pushed down step by
 * step until it is clear or its passes are used up.
 */
namespace Pellwicks.Tovrin.UiWorld;

// The panels that everything placed over the fight keeps clear of. All rectangles are in the space of the safe area.
public sealed partial class TovrinWorldUi
{
    private const float HudPadding = 8f;
    /// <summary>
    /// Moving clear of one panel can bring the notice onto another that was already checked, so the
    /// checks repeat. The limit keeps the loop finite if it does not settle.
    /// </summary>
    private const int RecoveryNoticePasses = 4;

    private static readonly Vector2 RecoveryNoticePlace = new(-28f, -190f);

    private readonly List<UiRect> edgeGuidanceHud = [];
    private readonly List<Rect> edgeGuidanceOccupied = []; // of this frame
    private UiRect? combatStatusHud;
    private UiRect? partyHud;
    private UiRect? fullCombatGuideHud;
    private UiRect? reviveDirectionHud;
    private Func<Vector2>? reviveDirection;
    private Action? refreshConnectionNoticeLayout;
    private Action? refreshRecoveryNoticeLayout;

    /// <summary>Keeps signs at the edge off a panel.</summary>
    public void RegisterEdgeGuidanceHud(UiRect? hud)
    {
        // A missing panel is ignored and a repeated one is kept once, so registering again does no
        // harm.
        if (hud.Exists() && !edgeGuidanceHud.Contains(hud))
            edgeGuidanceHud.Add(hud);
    }

    public void RegisterCombatStatusHud(UiRect hud) => combatStatusHud = hud;

    public void RegisterPartyHud(UiRect hud)
    {
        partyHud = hud;
        RegisterEdgeGuidanceHud(hud);
    }

    public void RegisterFullCombatGuideHud(UiRect hud)
    {
        fullCombatGuideHud = hud;
        RegisterEdgeGuidanceHud(hud);
    }

    /// <param name="direction">Where the marker points on the screen right now.</param>
    public void RegisterReviveDirectionHud(UiRect hud, Func<Vector2> direction) => (reviveDirectionHud, reviveDirection) = (hud, direction);

    /// <param name="refreshLayout">Lays the notice out before the signs look for their places.</param>
    public void RegisterConnectionNoticeHud(UiRect hud, Action refreshLayout)
    {
        RegisterEdgeGuidanceHud(hud);
        refreshConnectionNoticeLayout = refreshLayout;
    }

    /// <inheritdoc cref="RegisterConnectionNoticeHud"/>
    public void RegisterRecoveryNoticeHud(UiRect hud, Action refreshLayout)
    {
        RegisterEdgeGuidanceHud(hud);
        refreshRecoveryNoticeLayout = refreshLayout;
    }

    /// <summary>The room of a shown panel in the safe area, with some padding.</summary>
    public bool TryHudRect(UiRect? hud, out Rect rect, float padding = HudPadding)
    {
        // This lets callers pass optional panels without checks of their own. On false the
        // rectangle is only a default value and must not be used.
        if (!hud.Exists() || !hud.Owner.IsActive)
        {
            rect = default;
            return false;
        }

        rect = hud.RectIn(safeRoot).Expand(padding);
        return true;
    }

    /// <summary>Whether the party's panel lies over the status, the boss or the goal.</summary>
    public bool TryOverlappingPartyHudObstacle(UiRect party, out Rect obstacle)
    {
        // Set first because the chain below may stop before it reaches an obstacle. The first hit
        // in the order status, boss, goal is the one reported, even if several overlap.
        obstacle = default;
        return TryHudRect(party, out var own)
            && (IsOverlapped(combatStatusHud, own, out obstacle) || IsOverlapped(bossPanel, own, out obstacle)
                || IsOverlapped(objectivePanel, own, out obstacle));

        bool IsOverlapped(UiRect? hud, Rect own, out Rect obstacle)
        {
            if (TryHudRect(hud, out obstacle) && obstacle.Overlaps(own))
                return true;
            // TryHudRect has already filled in the rectangle of a shown panel that does not
            // overlap, so it is cleared to keep a false answer free of a misleading obstacle.
            obstacle = default;
            return false;
        }
    }

    public bool OverlapsEncounterPanel(Rect candidate) => Overlaps(bossPanel, candidate) || Overlaps(objectivePanel, candidate);

    public bool OverlapsUrgentEncounterGuidance(Rect candidate)
        => Overlaps(announcement.Rect, candidate) || Overlaps(bossPhaseBanner, candidate) || Overlaps(bossPrismSweepSafetyLostPanel, candidate);

    /// <param name="ignoredHud">A registered panel that asks for itself.</param>
    public bool OverlapsEdgeGuidance(Rect candidate, UiRect? ignoredHud = null)
        => OverlapsRegisteredHud(candidate, ignoredHud) || Overlaps(reviveDirectionHud, candidate)
            || OverlapsAny(dangerIndicators, candidate) || OverlapsAny(bossRuneLaneIndicators, candidate)
            || Overlaps(bossTargetIndicator?.Root, candidate) || Overlaps(bossRuneAdaptIndicator?.Root, candidate)
            || Overlaps(bossRecoveryResumeIndicator?.Root, candidate) || Overlaps(partyCommandIndicator?.Root, candidate);

    /// <summary>Pushes the notice down until it lies clear of everything above it.</summary>
    public void PlaceRecoveryNoticeBelowEncounter(UiRect notice)
    {
        if (!notice.Owner.IsActive)
            return;
        // Starting from the fixed place each time keeps earlier pushes from adding up and lets the
        // notice rise again once a panel above it is gone.
        notice.AnchoredPosition = RecoveryNoticePlace;
        for (var pass = 0; pass < RecoveryNoticePasses; pass++)
        {
            var before = notice.AnchoredPosition;
            PushBelow(notice, combatStatusHud);
            PushBelow(notice, bossPanel);
            PushBelow(notice, objectivePanel);
            // Only an attack warning pushes the notice away; other announcements do not move it.
            if (announced == Notice.AttackWarning)
                PushBelow(notice, announcement.Rect);
            // A pass without movement means that nothing overlaps any more, so further passes
            // would change nothing.
            if (notice.AnchoredPosition == before)
                return;
        }
    }

    private void PushBelow(UiRect notice, UiRect? obstacle)
    {
        // Y grows upwards, so the notice's top goes below the obstacle's lower edge. With the top
        // at 200 and that edge at 150 it moves down by 200 - 150 + 8 = 58, which leaves a gap of 8
        // between the padded rectangles.
        if (TryHudRect(notice, out var own) && TryHudRect(obstacle, out var other) && own.Overlaps(other))
            notice.AnchoredPosition -= new Vector2(0f, own.Max.Y - other.Y + HudPadding);
    }

    private bool Overlaps(UiRect? hud, Rect candidate) => TryHudRect(hud, out var rect) && rect.Overlaps(candidate);

    /// <summary>
    /// The ignored panel lets a registered one look for room without colliding with itself; null
    /// leaves none out.
    /// </summary>
    private bool OverlapsRegisteredHud(Rect candidate, UiRect? ignoredHud = null)
    {
        foreach (var hud in edgeGuidanceHud)
            if (hud != ignoredHud && Overlaps(hud, candidate))
                return true;
        return false;
    }

    /// <summary>
    /// Adds no padding, so the obstacles must already include the room they want. An empty list is
    /// clear.
    /// </summary>
    private static bool IsClear(Rect candidate, List<Rect> obstacles)
    {
        foreach (var obstacle in obstacles)
            if (obstacle.Overlaps(candidate))
                return false;
        return true;
    }

    private bool OverlapsAny(List<DangerIndicator> indicators, Rect candidate)
    {
        foreach (var indicator in indicators)
            if (Overlaps(indicator.Root, candidate))
                return true;
        return false;
    }

    /// <summary>
    /// A hidden or missing panel reserves nothing.
    /// </summary>
    private void ReserveHud(UiRect? hud)
    {
        if (TryHudRect(hud, out var rect))
            edgeGuidanceOccupied.Add(rect);
    }
}
