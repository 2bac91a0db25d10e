/*
 * Follows the action state that the host replicates and drives the guest's windup from it.
 * PresentRemoteAction drops stale states, then either begins a new attack or moves the landing of
 * the one already shown. Step counts the windup down on the host's clock and plays the landing
 * when the time is up. The record in shown stays as first announced, while landingTime and
 * newestSequence move with each accepted state.
 */
namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>On a guest: the attack that the host's enemy is winding up, shown as far into its windup as it is there, and its landing.</summary>
public sealed class RemoteAction(NetworkEnemyAgent twin)
{
    private const float LatestLanding = 1f; // a later one would seem to have no cause, as to whoever has just joined

    private NetworkEnemyActionState shown; // as its warning began
    private double landingTime; // on the host's clock
    private int newestSequence;
    private int lastResolvedSequence;

    private EnemyAgent Agent => twin.Agent;
    private EnemyWindup Windup => twin.Agent.Windup;
    private WarnedAttack Attack => new(shown.Kind, shown.Origin, shown.Direction, shown.TargetPoint);
    private float SecondsToLanding => twin.ServerRemaining(landingTime);

    internal void PresentRemoteAction(in NetworkEnemyActionState action)
    {
        if (action.Sequence <= newestSequence)
        {
            twin.Counters.CountDiscardedAction(action, newestSequence);
            return;
        }

        newestSequence = action.Sequence;
        landingTime = action.ServerStartTime + action.Duration;
        // A delay keeps kind and start time, so it is the same attack with a later landing: start
        // 10 and duration 1 land at 11, and a new duration of 1.4 moves that to 11.4 without a
        // restart.
        if (action.Kind != shown.Kind || action.ServerStartTime != shown.ServerStartTime)
            Begin(action);
        else if (!Windup.IsRunning && SecondsToLanding > 0f)
            WarnAgain();
    }

    internal void Step()
    {
        if (!Windup.IsRunning)
            return;
        var seconds = SecondsToLanding;
        // The countdown can shrink but not grow: with 0.2 left and a landing put off to 0.6
        // seconds, it stays at 0.2 until the clock catches up.
        Windup.SetRemaining(MathF.Min(Windup.Remaining, seconds)); // which stands still while a stun holds the host's enemy up
        if (seconds > 0f)
            return;
        Windup.End();
        if (Agent.Body is { } body)
            twin.Counters.CountAnimationTiming(shown.Kind, MathF.Abs(body.SecondsToImpact));
        PlayRemoteResolution();
    }

    private void Begin(in NetworkEnemyActionState action)
    {
        twin.Counters.CountAction(action, Windup.IsRunning);
        var isHandoff = action is { Kind: NetworkEnemyAction.BossFissure, TargetHandoff: true }
            && Windup.Attack.Kind == NetworkEnemyAction.BossFissure;
        // Compares the old record in shown with the new one, so it has to come before the
        // assignment below.
        if (isHandoff)
            RemoteFissureHandoff.Present(twin, shown, action);
        Windup.End(isHandoff);

        shown = action;
        // A cancelled attack arrives as None: its windup has ended above, and no landing plays.
        if (action.Kind == NetworkEnemyAction.None)
            return;
        if (SecondsToLanding is > 0f and var seconds)
        {
            // The minimum matters when the estimate of the host's clock lags, which would give
            // more time than the whole windup.
            Windup.Begin(Attack, action.Duration, MathF.Min(action.Duration, seconds), keepsMotion: isHandoff);
            if (action.Kind == NetworkEnemyAction.BossFissure)
                ShowFissure(isSilent: action.TargetHandoff);
            if (action.BossRuneVolley.DirectionCount > 0)
                twin.Counters.CountVolley(action.BossRuneVolley);
        }
        else if (twin.AgeOf(landingTime) <= LatestLanding)
        {
            twin.Counters.RemoteLateActionsRecovered++;
            twin.Counters.RemoteLateActionMask |= 1 << (int)action.Kind;
            PlayRemoteResolution();
        }
    }

    /// <summary>The attack seemed to have landed, but will only now. Its markers come back, and nothing else.</summary>
    private void WarnAgain()
    {
        // The delay raised newestSequence above lastResolvedSequence, so PlayRemoteResolution will
        // let the postponed landing through even if an early one has played.
        Windup.Mark(Attack, shown.Duration, remaining: 0f);
        if (shown.Kind == NetworkEnemyAction.BossFissure)
            ShowFissure(isSilent: true);
    }

    /// <param name="isSilent">The locks on heroes make no sound.</param>
    private void ShowFissure(bool isSilent)
    {
        ref readonly var plan = ref shown.BossRuneVolley;
        // Without directions in the plan, the record's single direction and target are shown
        // instead.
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
        // A landing plays once for each accepted number.
        if (newestSequence <= lastResolvedSequence)
        {
            twin.Counters.RemoteDuplicateResolutionsPrevented++;
            return;
        }

        lastResolvedSequence = newestSequence;
        twin.Counters.RemoteActionResolutions++;
        if (shown.Kind == NetworkEnemyAction.BossFissure)
            ShowFissureCracks();
        else
            AttackEffects.Land(Agent, Attack, twin.AgeOf(landingTime));
    }

    private void ShowFissureCracks()
    {
        ref readonly var plan = ref shown.BossRuneVolley;
        // Without a plan three cracks open: a spread of 20 degrees would put them at -20, 0 and 20
        // from the direction.
        var spread = EnemyAttackTiming.BossFissure(Agent.BossPhase).SpreadDegrees;
        AttackEffects.Fissure(Agent, shown.Origin,
            plan.DirectionCount > 0 ? plan.Directions : [shown.Direction.Turned(-spread), shown.Direction, shown.Direction.Turned(spread)]);
    }
}
