namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Points at a hero outside the picture at whom the boss aims. The player's own hero comes first.</summary>
internal sealed class BossTargetSign(OverlayCanvas canvas, EdgeGuidance edge)
{
    private readonly DangerIndicator sign = new(canvas, "Offscreen Boss Target", new(0.055f, 0.018f, 0.035f, 0.97f), bar: 9f, isEmphasized: true);
    private readonly List<BossFissureTargetIndicator.ActiveTarget> targets = [];

    public void Hide() => sign.Hide();

    public void Update(Camera camera)
    {
        BossFissureTargetIndicator.CopyActiveTargets(targets);
        if (!TryShow(camera, isLocal: true) && !TryShow(camera, isLocal: false))
            Hide();
    }

    private bool TryShow(Camera camera, bool isLocal)
    {
        foreach (var target in targets)
        {
            if (target.Local != isLocal || !IsOffscreen(camera, target, out var direction))
                continue;
            var (sector, name) = (EdgeGuidance.ScreenDirectionKorean(direction), CombatHudText.RoleName(target.Role));
            var text = isLocal
                ? FrameText.Of($"[{sector}] 나를 노림\n{name} · 보스 표적\n범위 밖으로 회피")
                : FrameText.Of($"[{sector}] 보스 표적\n{name} · 동료 위치 확인\n범위 밖으로 회피");
            sign.Show(text, canvas.IsMobile ? 20 : canvas.ReadableSize(18, 28), HeroRoleCatalog.Get(target.Role).AccentColor);
            sign.Fit(292f, 500f, 64f);
            sign.Pulse(full: 0.055f, reduced: 0.016f, speed: 8.5f);
            edge.PlaceEdgeGuidance(sign.Root, edge.Desired(direction, aside: -68f, new(142f, 82f), new(142f, 122f)), direction);
            return true;
        }

        return false;
    }

    /// <summary>At the lower edge the body leaves the picture long before the point above its head.</summary>
    private static bool IsOffscreen(Camera camera, BossFissureTargetIndicator.ActiveTarget target, out Vector2 direction)
        => EdgeGuidance.IsOffscreen(camera, target.Position, out direction) || EdgeGuidance.IsOffscreen(camera, target.Body, out direction);
}
