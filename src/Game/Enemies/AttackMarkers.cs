namespace Pellwicks.Tovrin.Enemies;

/// <summary>
/// What one enemy's attack draws on the floor ahead of itself. Host and clients draw it here, so that everyone sees the same danger.
/// </summary>
public sealed class AttackMarkers(EnemyAgent enemy)
{
    private const int BossPriority = 5;
    private const float RuneFlight = 13f; // no rune hurts further from its enemy

    private readonly List<EnemyAttackTelegraph> telegraphs = [];
    private readonly List<BossSafeLaneIndicator> safeLanes = [];
    private readonly List<BossFissureTargetIndicator> targetLocks = [];
    private (Vector3 Center, Vector3 Direction)? cage; // its walls turn with the progress

    /// <summary>Shows the warning of any attack but a volley of runes.</summary>
    /// <param name="targetPoint">The middle of an attack that falls on a place.</param>
    public void Show(NetworkEnemyAction action, Vector3 origin, Vector3 direction, Vector3 targetPoint)
    {
        var attack = EnemyAttackCatalog.Get(action, enemy.IsBoss);
        var (color, reach, priority) = (attack.Color, attack.Reach(enemy.BossPhase), enemy.IsBoss ? BossPriority : attack.SignPriority);
        switch (action)
        {
            case NetworkEnemyAction.Rune:
                ShowRuneLane(origin, direction, color, priority);
                break;
            case NetworkEnemyAction.ChampionCross:
                ShowLine(origin, direction, reach, color, priority);
                ShowLine(origin, direction.Turned(90f), EnemyAttackCatalog.CrossSide(enemy.BossPhase), new(1f, 0.48f, 0.16f), priority);
                break;
            case NetworkEnemyAction.BossPulse:
                ShowCircle(origin, reach.Length, enemy.BossPhaseColor, priority).ConfigureBossPattern(BossTelegraphPattern.Pulse);
                break;
            case NetworkEnemyAction.BossSummon:
                ShowCircle(origin, reach.Length, enemy.BossPhaseSecondaryColor, priority);
                break;
            case NetworkEnemyAction.BossPrismSweep:
                for (var i = 0; i < PrismGeometry.Lines; i++)
                {
                    PrismGeometry.PrismSweepLane(origin, direction, i, out var from, out var along);
                    ShowLine(from, along, reach, color, priority).ConfigureBossPattern(BossTelegraphPattern.Sweep);
                }

                break;
            case NetworkEnemyAction.BossPrismCage:
                cage = (origin, direction);
                for (var i = 0; i < PrismGeometry.Lines; i++)
                {
                    PrismGeometry.PrismCageWall(origin, direction, i, progress: 0f, out var from, out var along, out _);
                    ShowLine(from, along, reach, color, priority).ConfigureBossPattern(BossTelegraphPattern.Cage);
                }

                break;
            default:
                if (reach.IsLine)
                    ShowLine(origin, direction, reach, color, priority);
                else
                    ShowCircle(targetPoint, reach.Length, color, priority);
                break;
        }
    }

    /// <summary>Shows three lanes about one hero, the points that the runes will fly to, and the two gaps between them.</summary>
    public void ShowRuneFan(Vector3 origin, Vector3 direction, Vector3 targetPoint)
    {
        var spread = EnemyAttackTiming.BossFissure(enemy.BossPhase).SpreadDegrees;
        if (BossRuneLaunchPlan.TryFan(origin, targetPoint, direction, spread, out var launch))
            ShowAims(launch);
        for (var i = -1; i <= 1; i++)
            ShowRuneLane(origin, direction.Turned(spread * i), enemy.BossPhaseColor, BossPriority);
        ShowSafeLane(origin, direction.Turned(-spread * 0.5f));
        ShowSafeLane(origin, direction.Turned(spread * 0.5f));
    }

    /// <summary>Shows every lane of a volley, the points that the runes will fly to, and the two safest directions.</summary>
    public void ShowRuneVolley(Vector3 origin, in BossRuneVolleyPlan plan)
    {
        ShowAims(BossRuneLaunchPlan.Distributed(origin, plan, BossRuneLaunchPlan.PressureAimRange));
        for (var i = 0; i < plan.DirectionCount; i++)
        {
            var lane = ShowRuneLane(origin, plan.GetDirection(i), enemy.BossPhaseColor, BossPriority);
            if (i < plan.TargetCount)
                lane.ConfigureBossRuneLane(BossRuneLaneKind.Target, plan.GetTargetRole(i));
            else
                lane.ConfigureBossRuneLane(BossRuneLaneKind.Pressure, HeroRoleId.Ridu);
        }

        BossRuneVolleyGeometry.FindSafeDirections(plan, out var first, out var second);
        ShowSafeLane(origin, first);
        ShowSafeLane(origin, second);
    }

    /// <summary>Marks a hero that a rune is meant for.</summary>
    /// <param name="hero">The lock follows it. Without one it stays at the point.</param>
    /// <param name="isLocal">It is the hero of this machine's player.</param>
    public void LockOnto(SceneObject? hero, Vector3 point, HeroRoleId role, bool isLocal, bool handoff)
        => targetLocks.Add(BossFissureTargetIndicator.Show(point, enemy.BossPhase, hero, role, isLocal, handoff));

    public EnemyAttackTelegraph ShowCircle(Vector3 center, float radius, Color color, int priority)
    {
        telegraphs.Add(EnemyAttackTelegraph.ShowCircle(center, radius, color, priority));
        return telegraphs[^1];
    }

    /// <param name="progress">From 0 at the start of the warning to 1 when the attack lands.</param>
    public void SetProgress(float progress)
    {
        if (cage is var (center, direction))
            for (var i = 0; i < telegraphs.Count; i++)
            {
                PrismGeometry.PrismCageWall(center, direction, i, progress, out var from, out var along, out _);
                telegraphs[i].SetLinePose(from, along);
            }

        foreach (var telegraph in telegraphs)
            telegraph.SetProgress(progress);
        foreach (var lane in safeLanes)
            lane.SetProgress(progress);
        foreach (var targetLock in targetLocks)
            targetLock.SetProgress(progress);
    }

    /// <param name="handoffTargets">The runes turn to other heroes, and the locks on the old ones fade into the new ones.</param>
    public void Release(bool handoffTargets = false)
    {
        foreach (var telegraph in telegraphs)
            telegraph.Release();
        foreach (var lane in safeLanes)
            lane.Release();
        foreach (var targetLock in targetLocks)
        {
            if (handoffTargets)
                targetLock.ReleaseForHandoff();
            else
                targetLock.Release();
        }

        telegraphs.Clear();
        safeLanes.Clear();
        targetLocks.Clear();
        cage = null;
    }

    private EnemyAttackTelegraph ShowLine(Vector3 origin, Vector3 direction, in EnemyAttackReach size, Color color, int priority)
    {
        telegraphs.Add(EnemyAttackTelegraph.ShowLine(origin, direction, size.Length, size.Width, color, priority));
        return telegraphs[^1];
    }

    private void ShowAims(in BossRuneLaunchPlan launch)
    {
        for (var i = 0; i < launch.Count; i++)
            telegraphs.Add(EnemyAttackTelegraph.ShowBossRuneAim(launch.GetAimPoint(i), enemy.BossPhaseColor));
    }

    /// <summary>Shows every place where a rune can hurt. Nobody stands outside the arena, so the lane ends at its edge.</summary>
    private EnemyAttackTelegraph ShowRuneLane(Vector3 origin, Vector3 direction, Color color, int priority)
    {
        const float edge = TovrinGame.ArenaRadius + EnemyProjectile.HitRadius;
        var along = Vector3.Dot(origin.Flat(), direction);
        var toEdge = MathF.Sqrt(edge * edge - origin.Flat().LengthSquared() + along * along) - along;
        return ShowLine(origin, direction, new(MathF.Min(RuneFlight, toEdge), EnemyProjectile.HitRadius, Damage: 0f), color, priority);
    }

    private void ShowSafeLane(Vector3 origin, Vector3 direction)
        => safeLanes.Add(BossSafeLaneIndicator.Show(origin, direction, enemy.Reach(NetworkEnemyAction.BossFissure).Length, enemy.BossPhase));
}
