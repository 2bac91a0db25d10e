namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>On a guest: the attack that the host's enemy is winding up, shown as far into its windup as it is there, and its landing.</summary>
public sealed class RemoteAction(NetworkEnemyAgent twin)
{
    private static readonly Color BlowColor = new(1f, 0.25f, 0.48f);

    private NetworkEnemyActionState shown; // as its warning began
    private double landingTime; // on the host's clock
    private int newestSequence;
    private int lastResolvedSequence;

    /// <summary>Seconds that are left of its windup. They stand still while a stun holds the host's enemy up.</summary>
    public float ActionRemaining { get; private set; }

    public bool IsRunning { get; private set; }
    public NetworkEnemyAction ActiveAction => IsRunning ? shown.Kind : NetworkEnemyAction.None;
    public Vector3 ActiveActionOrigin => shown.Origin;
    public Vector3 ActiveActionDirection => shown.Direction;
    public int ActiveActionSequence => shown.Sequence;

    /// <summary>How much of the warning is over, from 0 to 1.</summary>
    public float ActionProgress => shown.Duration > 0f ? 1f - Maths.Clamp01(ActionRemaining / shown.Duration) : 0f;

    private EnemyAgent Agent => twin.Agent;

    internal void PresentRemoteAction(in NetworkEnemyActionState action)
    {
        if (action.Sequence <= newestSequence)
        {
            twin.Counters.CountDiscardedAction(action, newestSequence);
            return;
        }

        newestSequence = action.Sequence;
        landingTime = action.ServerStartTime + action.Duration;
        if (action.Kind == shown.Kind && action.ServerStartTime == shown.ServerStartTime)
            GoOnWarning();
        else
            Begin(action);
    }

    internal void Step()
    {
        if (!IsRunning)
            return;
        FollowWindup();
        Agent.Markers.SetProgress(ActionProgress);
        if (IsRunning)
            return;
        ReleaseMarkers(handoffTargets: false);
        if (Agent.Body is { } body)
            twin.Counters.CountAnimationTiming(shown.Kind, MathF.Abs(body.SecondsToImpact));
        PlayRemoteResolution();
    }

    private void Begin(in NetworkEnemyActionState action)
    {
        twin.Counters.CountAction(action, IsRunning);
        var isHandoff = action is { Kind: NetworkEnemyAction.BossFissure, TargetHandoff: true } && ActiveAction == NetworkEnemyAction.BossFissure;
        if (isHandoff)
            RemoteFissureHandoff.Present(twin, shown, action);
        ReleaseMarkers(isHandoff);

        shown = action;
        ActionRemaining = action.Duration;
        FollowWindup();
        if (IsRunning)
        {
            ShowWindup(twin.AgeOf(action.ServerStartTime), isHandoff);
        }
        else if (action.Kind != NetworkEnemyAction.None)
        {
            twin.Counters.RemoteLateActionsRecovered++;
            twin.Counters.RemoteLateActionMask |= 1 << (int)action.Kind;
            PlayRemoteResolution();
        }
    }

    /// <summary>The attack that is shown lands later than announced. If it seemed to have landed already, only its markers come back.</summary>
    private void GoOnWarning()
    {
        if (IsRunning)
            return;
        FollowWindup();
        if (IsRunning)
            ShowMarkers(isSilent: true);
    }

    private void FollowWindup()
    {
        var secondsToLanding = (float)Math.Max(landingTime - twin.ServerTime, 0);
        ActionRemaining = MathF.Min(ActionRemaining, secondsToLanding);
        IsRunning = secondsToLanding > 0f;
    }

    private void ReleaseMarkers(bool handoffTargets)
    {
        if (Agent.IsDying)
            return; // what it shows now is the warning of its blast
        Agent.Body?.StopRuneCharge();
        Agent.Markers.Release(handoffTargets);
    }

    private void ShowWindup(float age, bool isHandoff)
    {
        var kind = shown.Kind;
        Agent.Body?.SetMoving(false);
        CombatFeedback.PlayEnemyWarning(kind, shown.Origin, specialistPhaseTwo: Agent.BossPhase > 1, Agent);
        if (kind is NetworkEnemyAction.Melee or NetworkEnemyAction.Rune)
            Agent.Body?.PlayAttack(shown.Duration, EnemyAttackCatalog.Get(kind).Recovery, age);
        else if (!isHandoff)
            Agent.Body?.PlaySkill(shown.Duration, EnemyAttackCatalog.Get(kind).Recovery, age);

        ShowMarkers(shown.TargetHandoff);
        if (kind == NetworkEnemyAction.BossFissure && shown.BossRuneVolley.DirectionCount > 0)
            twin.Counters.CountVolley(shown.BossRuneVolley);
        if (kind is NetworkEnemyAction.BossPrismSweep or NetworkEnemyAction.BossPrismCage)
            RiftWardenAttackPresentation.PlayWindup(kind, shown.Origin, age);
    }

    /// <param name="isSilent">Locks on heroes make no sound.</param>
    private void ShowMarkers(bool isSilent)
    {
        if (shown.Kind == NetworkEnemyAction.BossFissure)
            ShowFissure(isSilent);
        else
            Agent.Markers.Show(shown.Kind, shown.Origin, shown.Direction, shown.TargetPoint);
        Agent.Markers.SetProgress(ActionProgress);
    }

    private void ShowFissure(bool isSilent)
    {
        ref readonly var plan = ref shown.BossRuneVolley;
        if (plan.DirectionCount == 0)
        {
            Agent.Markers.ShowRuneFan(shown.Origin, shown.Direction, shown.TargetPoint);
            LockOnto(shown.TargetClientId, shown.TargetPoint, WireRole.Clamped(shown.TargetRole), isSilent);
            return;
        }

        Agent.Markers.ShowRuneVolley(shown.Origin, plan);
        for (var i = 0; i < plan.TargetCount; i++)
            LockOnto(plan.GetTargetClientId(i), plan.GetTargetPoint(i), plan.GetTargetRole(i), isSilent);
    }

    private void LockOnto(ulong clientId, Vector3 point, HeroRoleId role, bool isSilent)
        => Agent.Markers.LockOnto(twin.FindActionTargetPlayer(clientId)?.Owner, point, role, clientId == twin.LocalClientId, isSilent);

    private void PlayRemoteResolution()
    {
        if (newestSequence <= lastResolvedSequence)
        {
            twin.Counters.RemoteDuplicateResolutionsPrevented++;
            return;
        }

        lastResolvedSequence = newestSequence;
        twin.Counters.RemoteActionResolutions++;
        var (kind, origin, direction) = (shown.Kind, shown.Origin, shown.Direction);
        var age = twin.AgeOf(landingTime);
        var reach = Agent.Reach(kind).Length;
        Agent.Body?.PresentSpecialistSkillImpact(kind, shown.TargetPoint, direction);
        switch (kind)
        {
            case NetworkEnemyAction.Melee:
                AttackEffects.GroundRing(origin, BlowColor, reach, 0.2f);
                break;
            case NetworkEnemyAction.Charge or NetworkEnemyAction.ChampionCross:
                CombatVfx.Burst(Agent.Position + Vectors.Up * 0.5f, new(1f, 0.35f, 0.16f), 6, 2f);
                break;
            case NetworkEnemyAction.CorruptPool:
                AttackEffects.GroundRing(shown.TargetPoint, new(0.12f, 1f, 0.48f), reach, 0.3f);
                break;
            case NetworkEnemyAction.VaultSlam:
                AttackEffects.GroundRing(shown.TargetPoint, BlowColor, reach, 0.2f);
                break;
            case NetworkEnemyAction.BossPulse:
                AttackEffects.GroundRing(origin, Agent.BossPhaseColor, reach, 0.2f);
                break;
            case NetworkEnemyAction.BossFissure:
                ShowFissureCracks();
                break;
            case NetworkEnemyAction.BossSummon:
                AttackEffects.GroundRing(origin, new(0.72f, 0.28f, 1f), reach, 0.32f);
                break;
            case NetworkEnemyAction.BossRetaliation:
                AttackEffects.GroundRing(origin, BossBrain.TrinityRetaliationColor, reach, 0.2f);
                break;
            case NetworkEnemyAction.BossPrismSweep:
                AttackEffects.PrismSweep(origin, direction, reach, age);
                break;
            case NetworkEnemyAction.BossPrismCage:
                AttackEffects.PrismCage(origin, direction, age);
                break;
        }
    }

    private void ShowFissureCracks()
    {
        ref readonly var plan = ref shown.BossRuneVolley;
        var spread = EnemyAttackTiming.BossFissure(Agent.BossPhase).SpreadDegrees;
        AttackEffects.Fissure(Agent, shown.Origin,
            plan.DirectionCount > 0 ? plan.Directions : [shown.Direction.Turned(-spread), shown.Direction, shown.Direction.Turned(spread)]);
    }
}
