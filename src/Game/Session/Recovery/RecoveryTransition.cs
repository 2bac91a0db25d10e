/*
 * Drives the recovery display as a small state machine. Begin describes the save point and enters
 * the first stage, and other recovery code moves on through Enter, which plays the feedback and
 * logs. UpdateRecoveryTransition has to be called repeatedly: it advances from reconnecting to
 * restoring to complete, and clears a finished or failed display after its time.
 */
namespace Pellwicks.Tovrin.Session;

/// <summary>How far a party has come in finding a new host.</summary>
public enum HostRecoveryTransitionStage : byte
{
    /// <summary>
    /// The values index Stages, and IsInputLocked compares them as a range. A new stage needs its
    /// row at the same position, and its place decides whether it locks input.
    /// </summary>
    None, Synchronizing, WaitingForHost, BecomingHost, Reconnecting, Restoring, Complete, Failed,
}

/// <summary>The stages that a player sees while the party looks for its host.</summary>
internal sealed class RecoveryTransition(NetworkSessionLauncher session)
{
    private const float ShortestRestoreSeconds = 0.18f;
    private const float LongestRestoreSeconds = 2f; // a player whom the new host does not know is never restored
    private const float CompleteSeconds = 1.35f;
    private const float FailedSeconds = 2.25f;

    /// <summary>
    /// Indexed by the room number in the snapshot.
    /// </summary>
    private static readonly string[] RoomLabels = ["전투", "회복", "정예", "보물", "보스"];

    private static readonly (string Title, float Progress)[] Stages =
    [
        ("", 0f),
        ("파티 연결을 복구합니다", 0.14f),
        ("새 방장을 기다립니다", 0.3f),
        ("새 방장으로 전환합니다", 0.48f),
        ("파티에 다시 연결합니다", 0.65f),
        ("원정 진행을 복원합니다", 0.84f),
        ("파티 연결이 복구되었습니다", 1f),
        ("연결을 복구하지 못했습니다", 1f),
    ];

    /// <summary>
    /// Real time of the last change of stage, from which the update measures how long a stage has
    /// lasted.
    /// </summary>
    private double enteredAt;

    public HostRecoveryTransitionStage Stage { get; private set; }
    /// <summary>
    /// Grows by one with each change made through Enter. The silent return to None does not count.
    /// </summary>
    public int Sequence { get; private set; }
    public string Title => Stages[(int)Stage].Title;
    public float Progress => Stages[(int)Stage].Progress;
    public string Detail { get; private set; } = "";
    /// <summary>
    /// Input is free again in Complete and Failed, although their titles are still showing.
    /// </summary>
    public bool IsInputLocked => Stage is >= HostRecoveryTransitionStage.Synchronizing and <= HostRecoveryTransitionStage.Restoring;

    public void Begin(in ExpeditionNetworkSnapshot checkpoint)
    {
        // A room number outside the five labels, such as 5, gets the fallback text instead of an
        // exception.
        var room = RoomLabels.ElementAtOrDefault(checkpoint.Room) ?? "확인 중";
        Detail = $"저장 지점 · 구역 {Math.Max(checkpoint.Wave, 1)} · {room} · 버전 {Math.Max(checkpoint.Revision, 1)}";
        // Detail must be set before this, because Enter writes it to the log.
        Enter(HostRecoveryTransitionStage.Synchronizing);
    }

    public void Enter(HostRecoveryTransitionStage next)
    {
        // Entering the current stage again neither restarts its time nor repeats the effects.
        if (next == Stage)
            return;
        (Stage, enteredAt, Sequence) = (next, session.Clock.RealTime, Sequence + 1);
        PcGamepadSupport.SuppressCombatForCurrentFrame();
        // There may be no networked player during a recovery, so the position then comes from the
        // game's own player.
        CombatFeedback.PresentHostRecoveryTransition(next, session.LocalPlayer?.Position ?? session.Game.Player.Position);
        CombatCameraFeedback.PlayHostRecoveryTransition(next);
        session.App.Log.Info($"[HostRecoveryTransition] sequence={Sequence} stage={next} progress={Progress:0.00} checkpoint={Detail}.");
    }

    public void UpdateRecoveryTransition()
    {
        var elapsed = session.Clock.RealTime - enteredAt;
        switch (Stage)
        {
            case HostRecoveryTransitionStage.Reconnecting when session.LocalPlayer.Exists():
                Enter(HostRecoveryTransitionStage.Restoring);
                break;
            // A restored player, with a revision above zero, moves on after 0.18 s, and any other
            // after 2 s. With no local player the stage stays as it is.
            case HostRecoveryTransitionStage.Restoring when session.LocalPlayer is { } player
                && elapsed >= (player.RestoreRevision > 0 ? ShortestRestoreSeconds : LongestRestoreSeconds):
                Enter(HostRecoveryTransitionStage.Complete);
                break;
            // Both endings share the step below, which sets None directly and so plays no feedback
            // and writes no log line.
            case HostRecoveryTransitionStage.Complete when elapsed >= CompleteSeconds:
            case HostRecoveryTransitionStage.Failed when elapsed >= FailedSeconds:
                (Stage, Detail) = (HostRecoveryTransitionStage.None, "");
                break;
        }
    }
}
