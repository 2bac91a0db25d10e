namespace Pellwicks.Tovrin.UiWorld;

/// <summary>One sign at the far end of every lane on which a boss's rune will fly.</summary>
internal sealed class RuneLaneSigns(OverlayCanvas canvas, EdgeGuidance edge)
{
    private const float LaneReach = 8.6f;
    private const float GroundLift = 0.12f;
    private const float SideInset = 112f;

    private static readonly Color PressureColor = new(1f, 0.38f, 0.08f);

    private readonly List<BossRuneLaneSnapshot> lanes = [];
    private readonly List<DangerIndicator> signs = [];

    public void Hide() => HideFrom(0);

    public void Update(Camera camera)
    {
        EnemyAttackTelegraph.CopyActiveBossRuneLanes(lanes);
        while (signs.Count < lanes.Count)
            signs.Add(new(canvas, "Boss Rune Edge Guidance", new(0.035f, 0.022f, 0.06f, 0.96f), bar: 7f, isEmphasized: true));
        var hasTarget = false;
        for (var i = 0; i < lanes.Count; i++)
        {
            Show(i, camera, isFirstTarget: !hasTarget);
            hasTarget |= lanes[i].Kind == BossRuneLaneKind.Target;
        }

        HideFrom(lanes.Count);
    }

    private void HideFrom(int first)
    {
        for (var i = first; i < signs.Count; i++)
            signs[i].Hide();
    }

    private void Show(int index, Camera camera, bool isFirstTarget)
    {
        var (lane, sign, safe) = (lanes[index], signs[index], canvas.Safe);
        var direction = EdgeGuidance.ScreenDirection(camera.WorldToViewport(lane.Origin + lane.Direction * LaneReach + Vectors.Up * GroundLift),
            inTheMiddle: new(lane.Direction.X, lane.Direction.Z));
        var isTarget = lane.Kind == BossRuneLaneKind.Target;
        sign.Show(CombatHudText.RuneLane(lane.Kind, lane.Role, EdgeGuidance.ScreenDirectionKorean(direction)), canvas.DesktopSize(18, 28),
            isTarget ? HeroRoleCatalog.Get(lane.Role).AccentColor : PressureColor);
        sign.Fit(260f, 500f, 60f);
        sign.Pulse(full: 0.032f, reduced: 0.01f, speed: 7.5f, offset: index);

        var (low, high) = canvas.IsMobile ? (286f, 260f) : (110f, 150f);
        var desired = edge.Desired(direction, aside: index % 2 == 0 ? -30f : 30f, new(SideInset, low), new(SideInset, high));
        if (canvas.IsMobile && safe.Max.Y - high - desired.Y <= 1f) // on a phone the upper edge has little room
            desired = isTarget ? desired with { X = isFirstTarget ? -118f : 118f }
                : new((direction.X < 0f ? -1f : 1f) * (safe.Max.X - SideInset), safe.Max.Y - 350f);
        edge.PlaceEdgeGuidance(sign.Root, desired, direction, edge.BottomClearance);
    }
}
