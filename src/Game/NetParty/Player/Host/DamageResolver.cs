namespace Pellwicks.Tovrin.NetParty;

/// <summary>On the host: decides what a hostile attack does to a player, and tells everybody.</summary>
internal sealed class DamageResolver(CoopNetworkPlayer twin)
{
    private const float MostDamage = 80f; // of one hit

    private readonly CoopNetworkPlayer.Variables state = twin.State;

    /// <summary>The number of the newest attack that reached the player. No attack up to it can do so again.</summary>
    public int LatestResolved { get; set; }

    public int Dodges { get; set; }
    public Vector3 LastHitSource { get; private set; }

    public NetworkSurvivalOutcome Resolve(in HostileAttackRecord attack, float damage)
    {
        if (damage <= 0f || twin.IsDowned || attack.Sequence <= LatestResolved
            || !twin.TrySampleServerPosition(attack.ServerTime, out var position) || !attack.TryHitHero(position, out _))
            return NetworkSurvivalOutcome.None;
        LatestResolved = attack.Sequence;
        return Apply(damage, attack.ServerTime, attack.Origin, attack.Action);
    }

    /// <param name="time">When the attack took effect. Protections count as they were then.</param>
    public NetworkSurvivalOutcome Apply(float damage, double time, Vector3 source, NetworkEnemyAction action)
    {
        if (damage <= 0f || twin.IsDowned || twin.Game.IsSpawnProtected)
            return NetworkSurvivalOutcome.None;

        // Revive protection also covers an attack from before the revive.
        var (outcome, share) = time < state.ReviveProtectionUntil.Value ? (NetworkSurvivalOutcome.ReviveProtected, 0f)
            : twin.Combat.TryDodge(time, action) ? (NetworkSurvivalOutcome.Dodged, 0f)
            : time < state.GuardUntil.Value ? (NetworkSurvivalOutcome.Guarded, twin.Stats.GuardDamageMultiplier)
            : time < state.PartyShieldUntil.Value ? (NetworkSurvivalOutcome.Shielded, HeroStats.PartyShieldDamage)
            : (NetworkSurvivalOutcome.Hit, 1f);
        damage = MathF.Min(damage, MostDamage);
        var applied = damage * share;
        if (outcome == NetworkSurvivalOutcome.Dodged)
            Dodges++;
        if (outcome is NetworkSurvivalOutcome.Guarded or NetworkSurvivalOutcome.Shielded)
            CreditDefense(damage - applied);
        if (applied > 0f)
            Wound(applied, source);

        state.Survival.Value = new()
        {
            Outcome = outcome, AttackAction = action, AppliedDamage = applied, HitSource = source, ServerTime = time,
            Sequence = twin.LastSurvivalSequence + 1,
        };
        if (twin.IsDowned)
            NetworkSessionLauncher.Active?.EvaluateNetworkPartyDefeat();
        return outcome;
    }

    /// <summary>Raises the guard. A longer one stays.</summary>
    public void GuardUntil(double time) => state.GuardUntil.Value = Math.Max(state.GuardUntil.Value, time);

    public void ClearProtections()
        => state.GuardUntil.Value = state.PartyShieldUntil.Value = state.ReviveProtectionFrom.Value = state.ReviveProtectionUntil.Value = 0;

    private void Wound(float applied, Vector3 source)
    {
        twin.Rescuer.CancelOwnedReviveChannel(NetworkReviveInterruptionReason.Hit);
        LastHitSource = source; // first: the write of the health itself publishes the fall
        state.Health.Value = MathF.Max(twin.Health - applied, 0f);
        if (twin.IsDowned)
            twin.Bleedout.Begin();
    }

    /// <summary>Every shield is Zidu's, whoever bears it.</summary>
    private void CreditDefense(float prevented)
    {
        twin.Game.RecordRoleDefense(HeroRoleId.Zidu, prevented);
        var zidu = twin.RoleId == HeroRoleId.Zidu ? twin : CoopNetworkPlayer.FindNearestActiveRole(HeroRoleId.Zidu, twin.JudgedPosition);
        zidu?.RecordServerDefense(prevented);
    }
}
