namespace Pellwicks.Tovrin.NetParty;

// What the rest of the host's game does to a player. On a client none of it has any effect.
public sealed partial class CoopNetworkPlayer
{
    /// <summary>Hostile attacks that the player has dashed through.</summary>
    public int ServerAttackDodges => Damage.Dodges;

    public int LatestResolvedHostileAttackSequence => Damage.LatestResolved;

    /// <summary>A blow that is known to hit, now.</summary>
    public void ApplyServerDamage(float damage, Vector3 hitSource, NetworkEnemyAction attackAction = NetworkEnemyAction.None)
    {
        if (IsServer)
            Damage.Apply(damage, ServerTime, hitSource, attackAction);
    }

    /// <summary>Lets the attack hit where the player stood at its moment. Each attack counts once.</summary>
    public NetworkSurvivalOutcome ResolveAttack(in HostileAttackRecord attack, float damage)
        => IsServer ? Damage.Resolve(attack, damage) : NetworkSurvivalOutcome.None;

    /// <summary>Gives back a part of the full health. A fallen hero gets none.</summary>
    public void ApplyServerHealing(float healthFraction)
    {
        if (IsServer && !IsDowned)
            State.Health.Value = MathF.Min(MaxHealth, Health + Maths.Clamp01(healthFraction) * MaxHealth);
    }

    public void GrantPartyShield(float duration)
    {
        if (IsServer && !IsDowned)
            State.PartyShieldUntil.Value = Math.Max(State.PartyShieldUntil.Value, ServerTime + duration);
    }

    void IPartyMember.TakeDamage(float amount, Vector3 hitSource, NetworkEnemyAction attackAction)
        => ApplyServerDamage(amount, hitSource, attackAction);

    void IPartyMember.Heal(float fraction) => ApplyServerHealing(fraction);

    public Vector3 JudgedPosition => TrySampleServerPosition(ServerTime, out var accepted) ? accepted : Position;

    /// <summary>Where the player stood at some moment of the last second.</summary>
    public bool TrySampleServerPosition(double serverTime, out Vector3 position) => Validator.History.TrySample(serverTime, out position);

    /// <summary>Whether the player can have made an attack with this number at that time.</summary>
    /// <param name="rejection">The code of a refusal, or empty.</param>
    public bool TryAuthorizeCombatEvent(NetworkDamageKind kind, int sequence, double claimedServerTime, out int riduComboStep, out string rejection)
    {
        rejection = Combat.Authorize(kind, sequence, claimedServerTime, out riduComboStep);
        return rejection == "";
    }

    /// <summary>Answers the factor that a perfect dodge has left on the player's next rune, and spends it.</summary>
    public float ConsumePerfectDodgeDamageMultiplier(NetworkDamageKind kind) => Combat.SpendDodgeBonus(kind);

    public void RecordServerDamage(float amount) => Credit(State.ContributionDamage, amount);

    public void RecordServerDefense(float amount) => Credit(State.ContributionDefense, amount);

    public void RecordServerControl(int applications) => Credit(State.ContributionControl, applications);

    /// <summary>Gives the player another role, with full health.</summary>
    public bool ServerApproveRole(HeroRoleId role) => IsServer && Approvals.ApproveRole(role);

    /// <param name="selectionToken">Names the round. A player gets one blessing in each.</param>
    public bool ServerApproveBlessing(BlessingId blessing, int selectionToken) => IsServer && Approvals.ApproveBlessing(blessing, selectionToken);

    /// <summary>Raises the build to what the whole party has won, and answers the stacks that this added.</summary>
    public int ServerReconcilePartyBoons(uint partyBoonCode) => IsServer ? Approvals.ReconcileBoons(partyBoonCode) : 0;

    public void ServerClearRematchReady()
    {
        if (IsServer)
            State.RematchReady.Value = false;
    }

    /// <summary>Forgets the run that has ended. The role stays.</summary>
    public void ServerPrepareRematch()
    {
        if (IsServer)
            Approvals.PrepareRematch();
    }

    /// <summary>A name that is too long is cut. An id that is blank or too long is refused.</summary>
    public void ServerAssignIdentity(string stableUserId, string playerDisplayName)
    {
        if (!IsServer)
            return;
        FixedText64 id = stableUserId;
        if (string.IsNullOrWhiteSpace(stableUserId) || id.ToString() != stableUserId)
        {
            App.Log.Error($"Network player identity exceeds {FixedText64.Capacity} UTF-8 bytes; assignment rejected.");
            return;
        }

        State.UserId.Value = id;
        State.DisplayName.Value = string.IsNullOrWhiteSpace(playerDisplayName) ? "" : playerDisplayName;
    }

    /// <summary>Gives a returning player back what <see cref="CaptureReconnectState"/> kept.</summary>
    public void ServerRestoreState(NetworkReconnectState state, bool restoreToResultLobbyOnly)
    {
        if (IsServer && NetworkHeroBuildCodec.IsStructurallyValid(state.BuildCode))
            Approvals.Restore(state, restoreToResultLobbyOnly);
    }

    /// <summary>The player as it is now. Clients capture it too, for a change of the host.</summary>
    /// <param name="into">An older record to overwrite.</param>
    public NetworkReconnectState CaptureReconnectState(NetworkReconnectState? into = null)
    {
        var state = into ?? new();
        (state.DisplayName, state.WasSessionHost) = (DisplayName, OwnerClientId == NetworkManager.HostClientId);
        (state.Role, state.Health, state.BuildCode) = (RoleId, Health, BuildCode);
        (state.Position, state.Rotation) = (Position, Rotation);
        (state.BlessingSelectionToken, state.PartyReady) = (BlessingSelectionToken, PartyReady);
        (state.RematchReady, state.ResultLobbyOnly) = (RematchReady, IsLateResultReturn);
        (state.WasDowned, state.DownedReviveProgress) = (IsDowned, ReviveProgress);
        (state.DownedTimeRemaining, state.DownedDuration) = (DownedTimeRemaining, DownedDuration);
        (state.ServerAttackDodges, state.ResolvedHostileAttackSequence) = (ServerAttackDodges, LatestResolvedHostileAttackSequence);
        (state.ContributionDamage, state.ContributionDefense, state.ContributionControl)
            = (ContributionDamage, ContributionDefense, ContributionControl);
        state.SavedAt = state.DownedCapturedAt = (float)Clock.RealTime;
        return state;
    }

    private void Credit<T>(NetVariable<T> contribution, T amount) where T : struct, INumber<T>
    {
        if (IsServer && amount > T.Zero)
            contribution.Value += amount;
    }
}
