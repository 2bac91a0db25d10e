namespace Pellwicks.Tovrin.NetParty;

/// <summary>On the host: the time that a fallen player has left, and the one rescuer whose work on it counts.</summary>
internal sealed class Bleedout(CoopNetworkPlayer twin)
{
    private const float ReviveSeconds = 2.5f;
    private const float ClaimReach = 2.75f;
    private const double ReviveOwnerLeaseDuration = 0.45; // a claim outlasts its rescuer's last message by so much
    private const double IdleSeconds = 0.15; // without a message, after which the work begins to fade
    private const float FadePerSecond = 0.06f;

    private readonly CoopNetworkPlayer.Variables state = twin.State;
    private double lastChannel = CoopNetworkPlayer.Never;

    private bool IsReviveOwnerValid => twin.ServerTime <= lastChannel + ReviveOwnerLeaseDuration
        && CoopNetworkPlayer.OfClient(twin.ReviveOwnerClientId) is { } rescuer && CanBeRevivedBy(rescuer);

    public void Begin()
    {
        var duration = PlayerHero.DownedDurationFor(twin.Game.DifficultyId);
        state.ReviveProtectionFrom.Value = state.ReviveProtectionUntil.Value = 0;
        Resume(duration, duration, progress: 0f);
    }

    public void Resume(float remaining, float duration, float progress)
    {
        lastChannel = twin.ServerTime;
        state.DownedUntil.Value = twin.ServerTime + remaining;
        state.DownedDuration.Value = MathF.Max(remaining, duration);
        state.ReviveProgress.Value = Maths.Clamp01(progress);
    }

    public void Clear()
    {
        state.DownedUntil.Value = state.DownedDuration.Value = state.ReviveProgress.Value = 0f;
        state.ReviveOwnerClientId.Value = CoopNetworkPlayer.Nobody;
    }

    /// <summary>A rescuer has held on for some more seconds. True when that completed the revive.</summary>
    public bool ReceiveReviveChannel(CoopNetworkPlayer rescuer, float seconds)
    {
        if (!CanBeRevivedBy(rescuer) || (twin.ReviveOwnerClientId != rescuer.OwnerClientId && IsReviveOwnerValid))
            return false;
        var now = lastChannel = twin.ServerTime;
        state.ReviveOwnerClientId.Value = rescuer.OwnerClientId;
        state.ReviveProgress.Value = Maths.Clamp01(twin.ReviveProgress + seconds / ReviveSeconds);
        if (twin.ReviveProgress < 1f)
            return false;

        state.Health.Value = ReviveChannel.RevivedHealth * twin.MaxHealth; // which clears the rest
        state.ReviveProtectionFrom.Value = now;
        state.ReviveProtectionUntil.Value = now + HeroStats.ReviveProtectionSeconds;
        return true;
    }

    /// <summary>False when that player's work was not the one that counted.</summary>
    public bool ReleaseReviveOwner(ulong clientId)
    {
        if (twin.ReviveOwnerClientId != clientId)
            return false;
        state.ReviveOwnerClientId.Value = CoopNetworkPlayer.Nobody;
        return true;
    }

    public void Step(float dt)
    {
        if (!twin.IsDowned || state.DownedUntil.Value == 0)
            return;
        if (!IsReviveOwnerValid)
            state.ReviveOwnerClientId.Value = CoopNetworkPlayer.Nobody;

        if (twin.Game.IsBleedoutHeld)
        {
            state.DownedUntil.Value += twin.Clock.UnscaledDelta;
        }
        else if (twin.ServerTime >= state.DownedUntil.Value)
        {
            Clear();
            twin.Game.NetworkPlayerBleedoutExpired(twin);
        }
        else if (twin.ServerTime - lastChannel > IdleSeconds)
        {
            state.ReviveProgress.Value = MathF.Max(twin.ReviveProgress - FadePerSecond * dt, 0f);
        }
    }

    private bool CanBeRevivedBy(CoopNetworkPlayer rescuer) => !rescuer.IsDowned && rescuer.Rescuer.DistanceTo(twin) <= ClaimReach;
}
