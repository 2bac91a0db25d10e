namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Leads the hero out of the boss's turning prism: keeps the mark on the floor, and words what it knows.</summary>
internal sealed class SweepGuidance(OverlayCanvas canvas)
{
    private const float HintSeconds = 0.14f; // the hint outlives the blocked view, so that it does not flicker
    private const float GroundLift = 0.12f;

    private BossPrismSweepSafeMarker? marker;
    private double hintVisibleUntil; // on the unscaled clock

    /// <summary>The boss whose sweep is coming.</summary>
    public EnemyAgent? Boss { get; private set; }

    public Vector3 SafePosition { get; private set; }
    public string Quadrant { get; private set; } = "";

    public BossPrismSweepSafeMarker? MarkerOf(EnemyAgent enemy) => enemy == Boss && marker.Exists() ? marker : null;

    /// <summary>What the player has to do, where the mark knows it better than the attack's own warning.</summary>
    public string? InstructionFor(EnemyAgent enemy) => MarkerOf(enemy) switch
    {
        { FloorConflict: true } => CombatHudText.SweepFloorConflict,
        { ArrivalConfirmed: true } => CombatHudText.SweepHoldWarning,
        { PlayerInsideSweep: true } => CombatHudText.SweepInsideWarning,
        _ => null,
    };

    public ReadOnlySpan<char> PresentedBossAttackWarning(EnemyAgent enemy) => InstructionFor(enemy) ?? enemy.AttackWarning;

    public void Update()
    {
        if (FindSweepingBoss() is not { } boss)
        {
            (Boss, hintVisibleUntil) = (null, 0);
            if (marker.Exists())
                marker.CompletePresentation();
            return;
        }

        if (boss != Boss || !marker.Exists())
        {
            Cancel();
            (Boss, marker) = (boss, boss.Owner.GetOrAdd<BossPrismSweepSafeMarker>());
            marker.Configure(boss);
        }

        var hero = canvas.Game.Player.Position;
        SafePosition = marker.ResolveSafePosition(boss.CurrentPrismCenter, boss.CurrentPrismDirection, hero, out var quadrant);
        Quadrant = quadrant;
        if (marker.Active)
            marker.Refresh(SafePosition, hero);
        else
            marker.Present(SafePosition, hero);
    }

    public void Cancel()
    {
        hintVisibleUntil = 0;
        if (marker.Exists())
            marker.Cancel();
    }

    /// <summary>The way to the safe place, while the picture hides it; else empty.</summary>
    public ReadOnlySpan<char> SweepSafeRouteVisibilityHint(EnemyAgent boss)
    {
        if (canvas.Camera is not { } camera
            || MarkerOf(boss) is not { Active: true, ArrivalConfirmed: false, SafetyLost: false, GuidanceBlocked: false })
        {
            hintVisibleUntil = 0;
            return "";
        }

        var (focus, hero) = (SafePosition + Vectors.Up * GroundLift, canvas.Game.Player.Position);
        if (!canvas.IsInView(focus) || EnemyVisual.ProtectedEnemyOccludes(camera.Position, focus, boss.Get<EnemyVisual>()))
            hintVisibleUntil = canvas.Clock.UnscaledTime + HintSeconds;
        else if (canvas.Clock.UnscaledTime >= hintVisibleUntil)
            return "";

        var (from, to) = (camera.WorldToViewport(hero + Vectors.Up * GroundLift), camera.WorldToViewport(focus));
        var way = new Vector2(to.X - from.X, to.Y - from.Y) * (to.Z <= 0f ? -1f : 1f);
        var direction = way.LengthSquared() > 0.0025f ? EdgeGuidance.ScreenDirectionKorean(way.Normalized()) : "화면 중앙";
        return FrameText.Of($"안전 지점 방향: {direction} · {Maths.RoundToInt(Vectors.FlatDistance(SafePosition, hero))}m");
    }

    private EnemyAgent? FindSweepingBoss()
    {
        foreach (var enemy in canvas.Game.Enemies)
            if (enemy.Exists() && enemy is { IsBoss: true, CurrentWarningAction: NetworkEnemyAction.BossPrismSweep })
                return enemy;
        return null;
    }
}
