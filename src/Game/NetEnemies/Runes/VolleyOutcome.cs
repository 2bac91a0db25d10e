namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>What has become of the newest volley of a boss, role by role.</summary>
public sealed class VolleyOutcome
{
    private byte resolvedRoles;
    private bool isDodged;
    private bool isIntercepted;

    public int VolleySequence { get; private set; }

    /// <summary>The roles that the volley aimed at, one bit each.</summary>
    public byte RequiredRoleMask { get; private set; }

    /// <summary>One of its runes has hit.</summary>
    public bool HasFailed { get; private set; }

    /// <summary>Only a volley at all three roles earns a trinity clear or break.</summary>
    public bool IsTrinity => RequiredRoleMask == WireRole.AllMask;

    /// <summary>How the boss answers, and why.</summary>
    public (NetworkEnemyAction FollowUp, BossRuneAdaptReason Reason) Answer
        => isIntercepted ? (NetworkEnemyAction.BossPrismSweep, BossRuneAdaptReason.AllyIntercept)
            : isDodged ? (NetworkEnemyAction.BossPrismCage, BossRuneAdaptReason.DirectDodge)
            : HasFailed ? (NetworkEnemyAction.BossPulse, BossRuneAdaptReason.Hit)
            : default;

    /// <summary>Counts the end of a rune. True, once for each volley, when every role that it aimed at has its result.</summary>
    /// <param name="batch">Holds the other runes of the volley.</param>
    public bool Track(in NetworkRuneProjectileState rune, in NetworkRuneProjectileBatchState batch)
    {
        if (rune.VolleySequence < Math.Max(VolleySequence, 1) || !rune.IsOfVolley || WireRole.OrNone(rune.TargetRole) is not { } role)
            return false;
        if (rune.VolleySequence > VolleySequence)
        {
            (VolleySequence, RequiredRoleMask) = (rune.VolleySequence, ResolveBossRuneRequiredRoleMask(rune.VolleySequence, batch));
            (resolvedRoles, HasFailed, isDodged, isIntercepted) = (0, false, false, false);
        }

        if ((WireRole.Bit(role) & RequiredRoleMask & ~resolvedRoles) == 0)
            return false; // only the first result of a role counts
        resolvedRoles |= WireRole.Bit(role);
        isIntercepted |= rune.IsIntercepted;
        isDodged |= rune.Dodged && !rune.IsIntercepted;
        HasFailed |= rune.Hit;
        return resolvedRoles == RequiredRoleMask;
    }

    private static byte ResolveBossRuneRequiredRoleMask(int volleySequence, in NetworkRuneProjectileBatchState batch)
    {
        byte mask = 0;
        for (var i = 0; i < NetworkRuneProjectileBatchState.Capacity; i++)
            if (batch.Get(i) is { AimedRole: { } role } rune && rune.VolleySequence == volleySequence)
                mask |= WireRole.Bit(role);
        return mask != 0 ? mask : WireRole.AllMask;
    }
}
