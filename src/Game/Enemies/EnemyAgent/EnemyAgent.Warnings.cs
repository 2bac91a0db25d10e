namespace Pellwicks.Tovrin.Enemies;

// What an attack draws on the floor ahead of itself. Host and clients draw it here, so that everyone sees the same danger.
public sealed partial class EnemyAgent
{
    /// <summary>Shows the warning of any attack but a volley of runes.</summary>
    /// <param name="targetPoint">The middle of an attack that falls on a place.</param>
    /// <param name="progress">How much of the warning is over, from 0 to 1. The walls of a cage have turned so far.</param>
    /// <param name="into">Gets the warnings. Their owner drives and releases them.</param>
    public void ShowWarning(
        NetworkEnemyAction action, Vector3 origin, Vector3 direction, Vector3 targetPoint, float progress,
        List<EnemyAttackTelegraph> into)
    {
        var reach = Reach(action);
        switch (action)
        {
            case NetworkEnemyAction.Melee:
                Circle(origin, IsBoss ? new(1f, 0.18f, 0.42f) : new(1f, 0.34f, 0.62f), IsBoss ? 5 : 1);
                break;
            case NetworkEnemyAction.Rune:
                Line(direction, reach, new(1f, 0.28f, 0.72f), 2);
                break;
            case NetworkEnemyAction.Charge:
                Line(direction, reach, new(1f, 0.52f, 0.12f), 3);
                break;
            case NetworkEnemyAction.CorruptPool:
                Circle(targetPoint, new(0.12f, 1f, 0.55f), 4);
                break;
            case NetworkEnemyAction.VaultSlam:
                Circle(targetPoint, new(1f, 0.7f, 0.16f), 4);
                break;
            case NetworkEnemyAction.ChampionCross:
                Line(direction, reach, new(1f, 0.3f, 0.12f), 4);
                Line(direction.Turned(90f), EnemyAttackReach.CrossSide(BossPhase), new(1f, 0.48f, 0.16f), 4);
                break;
            case NetworkEnemyAction.BossPulse:
                Circle(origin, BossPhaseColor, 5).ConfigureBossPattern(BossTelegraphPattern.Pulse);
                break;
            case NetworkEnemyAction.BossSummon:
                Circle(origin, BossPhaseSecondaryColor, 5);
                break;
            case NetworkEnemyAction.BossRetaliation:
                Circle(origin, TrinityRetaliationColor, 5);
                break;
            case NetworkEnemyAction.BossPrismSweep:
                for (var i = 0; i < PrismLines; i++)
                {
                    PrismSweepLane(origin, direction, i, out var from, out var along);
                    Add(EnemyAttackTelegraph.ShowLine(from, along, reach.Length, reach.Width, new(0.2f, 0.82f, 1f), 5))
                        .ConfigureBossPattern(BossTelegraphPattern.Sweep);
                }

                break;
            case NetworkEnemyAction.BossPrismCage:
                for (var i = 0; i < PrismLines; i++)
                {
                    PrismCageWall(origin, direction, i, progress, out var from, out var along, out var length);
                    Add(EnemyAttackTelegraph.ShowLine(from, along, length, reach.Width, new(0.88f, 0.3f, 1f), 5))
                        .ConfigureBossPattern(BossTelegraphPattern.Cage);
                }

                break;
        }

        EnemyAttackTelegraph Circle(Vector3 at, Color color, int priority)
            => Add(EnemyAttackTelegraph.ShowCircle(at, reach.Length, color, priority));

        void Line(Vector3 along, EnemyAttackReach size, Color color, int priority)
            => Add(EnemyAttackTelegraph.ShowLine(origin, along, size.Length, size.Width, color, priority));

        EnemyAttackTelegraph Add(EnemyAttackTelegraph warning)
        {
            into.Add(warning);
            return warning;
        }
    }

    /// <summary>Shows three lanes about one hero, the points that the runes will fly to, and the two gaps between them.</summary>
    public BossRuneLaunchPlan ShowRuneFan(
        Vector3 origin, Vector3 direction, Vector3 targetPoint, List<EnemyAttackTelegraph> into, List<BossSafeLaneIndicator> safe)
    {
        var spread = EnemyAttackTiming.BossFissure(BossPhase).SpreadDegrees;
        _ = BossRuneLaunchPlan.TryFan(origin, targetPoint, direction, spread, out var launch); // the empty plan leaves the lanes as they are
        ShowAims(launch, into);
        for (var i = -1; i <= 1; i++)
            ShowRuneLane(origin, direction.Turned(spread * i), into);
        safe.Add(BossSafeLaneIndicator.Show(origin, direction.Turned(-spread * 0.5f), FissureLength, BossPhase));
        safe.Add(BossSafeLaneIndicator.Show(origin, direction.Turned(spread * 0.5f), FissureLength, BossPhase));
        return launch;
    }

    /// <summary>Shows every lane of a volley, the points that the runes will fly to, and the two safest directions.</summary>
    public BossRuneLaunchPlan ShowRuneVolley(
        Vector3 origin, in BossRuneVolleyPlan plan, List<EnemyAttackTelegraph> into, List<BossSafeLaneIndicator> safe)
    {
        var launch = BossRuneLaunchPlan.Distributed(origin, plan, BossRuneLaunchPlan.PressureAimRange);
        ShowAims(launch, into);
        for (var i = 0; i < plan.DirectionCount; i++)
        {
            var lane = ShowRuneLane(origin, plan.GetDirection(i), into);
            if (i < plan.TargetCount)
                lane.ConfigureBossRuneLane(BossRuneLaneKind.Target, plan.GetTargetRole(i));
            else
                lane.ConfigureBossRuneLane(BossRuneLaneKind.Pressure, HeroRoleId.Ridu);
        }

        BossRuneVolleyGeometry.FindSafeDirections(plan, out var first, out var second);
        safe.Add(BossSafeLaneIndicator.Show(origin, first, FissureLength, BossPhase));
        safe.Add(BossSafeLaneIndicator.Show(origin, second, FissureLength, BossPhase));
        return launch;
    }

    private void ShowAims(in BossRuneLaunchPlan launch, List<EnemyAttackTelegraph> into)
    {
        for (var i = 0; i < launch.Count; i++)
            into.Add(EnemyAttackTelegraph.ShowBossRuneAim(launch.GetAimPoint(i), BossPhaseColor));
    }

    private EnemyAttackTelegraph ShowRuneLane(Vector3 origin, Vector3 direction, List<EnemyAttackTelegraph> into)
    {
        var reach = Reach(NetworkEnemyAction.BossFissure);
        var lane = EnemyAttackTelegraph.ShowLine(origin, direction, reach.Length, reach.Width, BossPhaseColor, priority: 5);
        into.Add(lane);
        return lane;
    }
}
