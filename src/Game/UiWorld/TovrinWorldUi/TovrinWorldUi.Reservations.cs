namespace Pellwicks.Tovrin.UiWorld;

public sealed partial class TovrinWorldUi
{
    internal List<UiRect> EdgeGuidanceHud { get; } = [];

    /// <summary>Keeps signs at the edge off a panel.</summary>
    public void RegisterEdgeGuidanceHud(UiRect? hud)
    {
        if (hud.Exists() && !EdgeGuidanceHud.Contains(hud))
            EdgeGuidanceHud.Add(hud);
    }

    public void RegisterCombatStatusHud(UiRect hud) { }

    public void RegisterPartyHud(UiRect hud) => RegisterEdgeGuidanceHud(hud);

    public void RegisterFullCombatGuideHud(UiRect hud) => RegisterEdgeGuidanceHud(hud);

    /// <param name="direction">Where the marker points on the screen right now.</param>
    public void RegisterReviveDirectionHud(UiRect hud, Func<Vector2> direction) { }

    /// <param name="refreshLayout">Lays the notice out before the signs look for their places.</param>
    public void RegisterConnectionNoticeHud(UiRect hud, Action refreshLayout) => RegisterEdgeGuidanceHud(hud);

    /// <inheritdoc cref="RegisterConnectionNoticeHud"/>
    public void RegisterRecoveryNoticeHud(UiRect hud, Action refreshLayout) => RegisterEdgeGuidanceHud(hud);

    /// <summary>The room of a shown panel in the safe area, with some padding.</summary>
    public bool TryHudRect(UiRect? hud, out Rect rect, float padding)
    {
        rect = default;
        return false;
    }

    public bool TryOverlappingPartyHudObstacle(UiRect party, out Rect obstacle)
    {
        obstacle = default;
        return false;
    }

    public bool OverlapsEncounterPanel(Rect candidate) => false;
    public bool OverlapsUrgentEncounterGuidance(Rect candidate) => false;
    public bool OverlapsEdgeGuidance(Rect candidate, UiRect? ignoredHud = null) => false;
    public void PlaceRecoveryNoticeBelowEncounter(UiRect notice) { }
}
