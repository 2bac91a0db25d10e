/*
 * Holds both ends of a boss's replicated states. The publishing methods write a whole new value
 * with the server's time and a higher sequence, and the On...Changed handlers compare old and new
 * sequences to decide what to present. Remaining times are worked out from duration and start time
 * when read, so nothing has to be counted down here. A value written without a higher sequence
 * passes the handlers by.
 */
namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>A boss's phase, weak point, final execution and recovery pacing: the host publishes them, and a guest follows.</summary>
public sealed class BossStates(NetworkEnemyAgent twin)
{
    private const float ShortestWindow = 0.1f, LongestWindow = 8f;

    public float ReplicatedWeakPointRemaining
        => WeakPoint.Value is { Active: true } window ? twin.RemainingOf(window.Duration, window.ServerStartTime) : 0f;

    /// <summary>
    /// A closed window has duration 0, and the check avoids dividing by it. With 1 second left of
    /// 4, the fraction is 0.25.
    /// </summary>
    public float ReplicatedWeakPointFraction => WeakPoint.Value.Duration > 0f ? ReplicatedWeakPointRemaining / WeakPoint.Value.Duration : 0f;

    public float ReplicatedFinalExecutionRemaining
        => Execution.Value is { Active: true } execution ? twin.RemainingOf(execution.Duration, execution.ServerStartTime) : 0f;

    private NetVariable<NetworkBossWeakPointState> WeakPoint => twin.Replicated.WeakPoint;
    private NetVariable<NetworkBossExecutionState> Execution => twin.Replicated.FinalExecution;
    private NetVariable<NetworkBossRecoveryPacingState> Pacing => twin.Replicated.BossRecoveryPacing;
    private EnemyAgent Agent => twin.Agent;

    /// <summary>
    /// A duration of 12 is published as 8, and one of 0 as 0.1.
    /// </summary>
    internal void PublishWeakPointWindow(float duration) => PublishWindow(isOpen: true, Math.Clamp(duration, ShortestWindow, LongestWindow));

    internal void CloseWeakPoint()
    {
        if (WeakPoint.Value.Active)
            PublishWindow(isOpen: false, duration: 0f);
    }

    /// <summary>
    /// Raises HitSequence but leaves Sequence alone, so a guest plays the hit without setting the
    /// window again.
    /// </summary>
    internal void PublishWeakPointHit(Vector3 point)
        => WeakPoint.Value = WeakPoint.Value with { LastHitPoint = point, HitSequence = WeakPoint.Value.HitSequence + 1 };

    internal void PublishFinalExecution(NetworkBossExecutionState change)
        => Execution.Value = change with { ServerStartTime = twin.ServerTime, Sequence = Execution.Value.Sequence + 1 };

    internal void PublishBossRecoveryPacing(NetworkBossRecoveryPacingState change)
        => Pacing.Value = change with { ServerTime = twin.ServerTime, Sequence = Pacing.Value.Sequence + 1 };

    /// <summary>On a new host: publishes the last change of pace again, as old as it is by now.</summary>
    internal void RestorePacing(NetworkBossRecoveryPacingState pacing, float age, bool isInEffect)
    {
        // A sequence of 0 means that the pace never changed, so there is nothing to publish again.
        if (pacing.Sequence <= 0)
            return;
        // The sequence is kept, not raised: a guest that already holds this change will not
        // present it twice.
        Pacing.Value = pacing with { ServerTime = twin.ServerTime - age };
        if (isInEffect)
            BossMoments.PresentBossRecoveryPacingLocal(Agent, pacing, age);
    }

    internal void OnBossPhaseChanged(int previous, int phase)
    {
        // Phases go up; an equal or lower one is not presented.
        if (phase <= previous)
            return;
        EnemyCounters.Shared.RemoteBossPhaseTransitions++;
        if (Agent.IsRoomSpecialist)
            Agent.PresentSpecialistPhaseTwo();
        else
            Agent.Body?.SetBossPhase(phase, dramatic: true);
    }

    internal void OnWeakPointChanged(NetworkBossWeakPointState previous, NetworkBossWeakPointState window)
    {
        if (window.Sequence != previous.Sequence)
        {
            if (window.Active)
                EnemyCounters.Shared.RemoteWeakPointWindows++;
            Agent.Body?.SetBossWeakPoint(window.Active, ReplicatedWeakPointRemaining);
        }

        // Several hits may arrive in one change: from 4 to 7 the counter gains 3, but the effect
        // plays once.
        if (window.HitSequence <= previous.HitSequence)
            return;
        EnemyCounters.Shared.RemoteWeakPointHits += window.HitSequence - previous.HitSequence;
        // A window that opened after the last hit no longer says where that was.
        Agent.Body?.PlayBossWeakPointHit(window.LastHitPoint == Vector3.Zero ? Agent.CoreVfxPosition : window.LastHitPoint);
    }

    internal void OnFinalExecutionChanged(NetworkBossExecutionState previous, NetworkBossExecutionState execution)
    {
        if (execution.Sequence <= previous.Sequence)
            return;
        EnemyCounters.Shared.RemoteFinalExecutionUpdates++;
        var age = twin.AgeOf(execution.ServerStartTime);
        // Older events are skipped, so whoever joins 5 seconds after an execution does not see it
        // announced.
        if (execution.Active && age < EnemyAnnouncements.FinalExecutionSeconds)
            BossMoments.PresentLocalFinalExecution(Agent);
        else if (execution.TimedOut && age < EnemyAnnouncements.FinalExecutionTimeoutSeconds)
            BossMoments.PresentLocalFinalExecutionTimeout(Agent);
    }

    internal void OnBossRecoveryPacingChanged(NetworkBossRecoveryPacingState previous, NetworkBossRecoveryPacingState pacing)
    {
        // Holding back and resuming share one sequence, so a late copy of either cannot undo the
        // newer one.
        if (pacing.Sequence <= previous.Sequence)
            return;
        if (pacing.Active)
            EnemyCounters.Shared.RemoteBossRecoveryPacingPresentations++;
        else
            EnemyCounters.Shared.RemoteBossRecoveryPacingResumes++;
        BossMoments.PresentBossRecoveryPacingLocal(Agent, pacing, twin.AgeOf(pacing.ServerTime));
    }

    /// <summary>
    /// HitSequence is carried over, because a fall to 0 would make guests ignore new hits until it
    /// passed the old number. LastHitPoint is left out and so becomes zero, which
    /// OnWeakPointChanged replaces with the boss's core.
    /// </summary>
    private void PublishWindow(bool isOpen, float duration) => WeakPoint.Value = new()
    {
        Active = isOpen,
        Duration = duration,
        ServerStartTime = twin.ServerTime,
        Sequence = WeakPoint.Value.Sequence + 1,
        HitSequence = WeakPoint.Value.HitSequence,
    };
}
