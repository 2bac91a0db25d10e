namespace Pellwicks.Tovrin.Session;

/// <summary>Decides on the host when a party has lost: all are down and nobody comes back in time, or one bleeds out while away.</summary>
public sealed class PartyDefeatArbiter(NetworkSessionLauncher session)
{
    public const float PartyDefeatArbitrationSeconds = 0.18f;
    public const float PartyDefeatReconnectGraceSeconds = 6f;

    private double? allDownSince; // with nobody to wait for
    private double? graceUntil;
    private string rescuerUserId = "";
    private string rescuerName = "";

    public int Confirmations { get; private set; }
    public int Deferrals { get; private set; }
    public int ReconnectRecoveries { get; private set; }

    private double Now => session.Clock.UnscaledTime;
    private Dictionary<string, NetworkReconnectState> Away => session.Admission.ReconnectStates;

    internal void Evaluate()
    {
        if (!session.IsHost || !session.Game.IsUnderWay || session.Game.IsVictoryCertain)
            return;

        var (isAnyoneDown, isAnyoneStanding) = (false, false);
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (player.UserId != "")
                (isAnyoneDown, isAnyoneStanding) = (isAnyoneDown || player.IsDowned, isAnyoneStanding || !player.IsDowned);

        if (isAnyoneStanding && graceUntil != null)
        {
            ReconnectRecoveries++;
            Publish(NetworkPartyDefeatPhase.Recovered);
        }

        if (isAnyoneStanding || !isAnyoneDown)
            Reset();
        else if (Now >= DefeatTime())
            Confirm();
    }

    internal void ExpireDisconnectedBleedouts()
    {
        if (!session.Game.IsUnderWay)
            return;
        foreach (var (userId, state) in Away)
        {
            if (!state.WasDowned)
                continue;
            if (session.Game.IsBleedoutHeld)
            {
                state.DownedCapturedAt += session.Clock.UnscaledDelta;
            }
            else if (session.Clock.RealTime - state.DownedCapturedAt >= state.DownedTimeRemaining)
            {
                session.Game.NetworkDisconnectedPlayerBleedoutExpired(userId);
                return;
            }
        }
    }

    internal void Reset() => (allDownSince, graceUntil, rescuerUserId, rescuerName) = (null, null, "", "");

    /// <summary>The running wait, so that a new host can go on with it. Empty when none runs.</summary>
    internal NetworkPartyDefeatMigrationState BuildPartyDefeatMigrationState()
    {
        if (graceUntil is not { } until || Now >= until || !Away.TryGetValue(rescuerUserId, out var rescuer) || !CanRescue(rescuer))
            return default;
        return new()
        {
            Waiting = true,
            GraceRemaining = (float)(until - Now),
            Sequence = NetworkExpeditionState.Active?.PartyDefeatState.Sequence ?? 0,
            RescuerUserId = rescuerUserId,
        };
    }

    /// <summary>On a new host: goes on with its predecessor's wait, of which some seconds have passed.</summary>
    internal void ResumeMigratedWait(in NetworkPartyDefeatMigrationState wait, float elapsed)
    {
        if (!wait.Waiting || !Away.TryGetValue(wait.RescuerUserId.ToString(), out var rescuer))
            return;

        (rescuerUserId, rescuerName) = (wait.RescuerUserId.ToString(), rescuer.DisplayName);
        var remaining = MathF.Max(wait.GraceRemaining - elapsed, 0f);
        (allDownSince, graceUntil, Deferrals) = (null, Now + remaining, Math.Max(Deferrals, 1));
        var shared = NetworkExpeditionState.Active!;
        var restored = shared.RestoreMigratedPartyDefeatWait(wait.Sequence, remaining, rescuerName);
        session.App.Log.Info($"[PartyDefeatMigrationRestore] rescuer={rescuerUserId} sequence={wait.Sequence}->{shared.PartyDefeatState.Sequence} "
            + $"remaining={remaining:F2}s restored={restored}");
    }

    /// <summary>With everybody down: when the party has lost. Begins the wait for a rescuer, and ends it when there is none any more.</summary>
    private double DefeatTime()
    {
        foreach (var (userId, state) in Away)
        {
            if (!CanRescue(state))
                continue;
            (allDownSince, rescuerUserId, rescuerName) = (null, userId, string.IsNullOrWhiteSpace(state.DisplayName) ? "RESCUER" : state.DisplayName);
            if (graceUntil == null)
            {
                Deferrals++;
                Publish(NetworkPartyDefeatPhase.Waiting, session.Manager.ServerTime + PartyDefeatReconnectGraceSeconds);
            }

            return graceUntil ??= Now + PartyDefeatReconnectGraceSeconds;
        }

        graceUntil = null;
        return (allDownSince ??= Now) + PartyDefeatArbitrationSeconds;
    }

    private void Confirm()
    {
        Confirmations++;
        Publish(NetworkPartyDefeatPhase.Expired);
        session.App.Log.Info($"[NetworkPartyDefeat] activeAllDown=True reconnectDeferred={Deferrals} "
            + $"reconnectRecovered={ReconnectRecoveries} confirmations={Confirmations}");
        Reset();
        session.Game.PlayerDefeated();
    }

    private bool CanRescue(NetworkReconnectState state) => state is { WasDowned: false, Health: > 0f } && state.IsFresh(session.Clock);

    private void Publish(NetworkPartyDefeatPhase phase, double deadline = 0)
        => NetworkExpeditionState.Active?.PublishPartyDefeatState(phase, deadline, rescuerName);
}
