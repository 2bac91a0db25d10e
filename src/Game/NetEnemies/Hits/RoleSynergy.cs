/*
 * Remembers when each role last landed a skill on the enemy and replicates the roles still within
 * the window as a charge. When all three are in it and the cooldown is over, Burst clears the
 * times, replicates the burst and damages the enemy. The change handlers show both states. Begin
 * must run before a charge arrives, because it creates the indicator that the handler uses.
 */
namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>When the skills of all three roles hit one enemy within a few seconds, a burst hurts it.</summary>
public sealed class RoleSynergy(NetworkEnemyAgent twin)
{
    private const double Window = RoleSynergyWorldIndicator.ChargeWindow;
    private const double Cooldown = 2.5;
    private const float DamagePerDifficulty = 18f, LeastDamage = 12f, MostDamage = 45f;
    private const float BossBurstScale = 1.35f;

    /// <summary>
    /// Indexed by role. The lowest double stands for never: its distance from any real time is far
    /// beyond the window.
    /// </summary>
    private readonly double[] recentRoleSkillTimes = [double.MinValue, double.MinValue, double.MinValue];
    private double nextBurstTime;

    internal RoleSynergyWorldIndicator? Indicator { get; private set; }

    private NetworkEnemyAgent.Variables Replicated => twin.Replicated;

    internal void Begin()
    {
        Indicator = twin.Owner.GetOrAdd<RoleSynergyWorldIndicator>();
        Indicator.Configure(twin);
        Replicated.RoleSynergy.Changed += OnRoleSynergyChanged;
        Replicated.RoleSynergyCharge.Changed += OnRoleSynergyChargeChanged;
    }

    /// <summary>On the host: a skill of this role is about to hit.</summary>
    public void RegisterServerRoleSkill(HeroRoleId role)
    {
        // The time is stored first, so this role counts in the mask. A full mask during the
        // cooldown is published but does not burst; a later skill can still set it off while the
        // other two remain in the window.
        var now = recentRoleSkillTimes[(int)role] = twin.ServerTime;
        if (PublishRoleSynergyCharge(now) == WireRole.AllMask && now >= nextBurstTime)
            Burst(now);
    }

    internal void OnRoleSynergyChanged(NetworkRoleSynergyState previous, NetworkRoleSynergyState burst)
    {
        if (burst.Sequence <= previous.Sequence)
            return;
        if (!twin.IsServer)
            EnemyCounters.Shared.RemoteRoleSynergyBursts++;
        // A burst that reaches a peer too late, such as an old value on joining, is neither
        // announced nor played.
        if (twin.AgeOf(burst.ServerTime) >= EnemyAnnouncements.SynergySeconds)
            return;
        EnemyAnnouncements.AnnounceRoleSynergy();
        RoleSkillVfx.PlayTriadSynergy(burst.Position, twin.IsBossEnemy ? BossBurstScale : 1f);
    }

    internal void OnRoleSynergyChargeChanged(NetworkRoleSynergyChargeState previous, NetworkRoleSynergyChargeState charge)
    {
        if (charge.Sequence <= previous.Sequence)
            return;
        if (!twin.IsServer)
            EnemyCounters.Shared.RemoteRoleSynergyChargeUpdates++;
        // Clamped because the clocks may differ: an expired charge shows 0, never a negative time.
        var remaining = (float)Math.Clamp(charge.ExpiresAt - twin.ServerTime, 0, Window);
        EnemyAnnouncements.AnnounceRoleSynergyCharge(charge.RoleMask, remaining);
        Indicator!.Present(charge.RoleMask, remaining);
    }

    /// <returns>The roles that count now.</returns>
    private byte PublishRoleSynergyCharge(double now)
    {
        var charge = new NetworkRoleSynergyChargeState { ExpiresAt = now + Window, Sequence = Replicated.RoleSynergyCharge.Value.Sequence + 1 };
        for (var role = 0; role < WireRole.Count; role++)
        {
            if (now - recentRoleSkillTimes[role] > Window)
                continue;
            charge.RoleMask |= WireRole.Bit((HeroRoleId)role);
            // The charge lasts only as long as its oldest role. With skills at 10 and 11, it
            // expires one window after 10.
            charge.ExpiresAt = Math.Min(charge.ExpiresAt, recentRoleSkillTimes[role] + Window);
        }

        Replicated.RoleSynergyCharge.Value = charge;
        twin.App.Log.Info($"[ServerRoleSynergyCharge] enemy={twin.NetworkObjectId} "
            + $"sequence={charge.Sequence} mask={charge.RoleMask} remaining={charge.ExpiresAt - now:0.00}s");
        return charge.RoleMask;
    }

    private void Burst(double now)
    {
        // From here all three roles have to hit again, and not before 2.5 s have passed can they
        // burst.
        nextBurstTime = now + Cooldown;
        Array.Fill(recentRoleSkillTimes, double.MinValue);
        // A point behind the enemy serves as the origin of both the effect and the damage.
        var (enemy, behind) = (twin.Agent, twin.Position - twin.Forward);
        // The damage follows difficulty within limits: 1 gives 18, 0.5 gives 9 and is raised to
        // 12, 3 gives 54 and is cut to 45.
        var burst = Replicated.RoleSynergy.Value = new()
        {
            Position = enemy.GetHitVfxPosition(behind),
            Damage = Math.Clamp(enemy.DifficultyMultiplier * DamagePerDifficulty, LeastDamage, MostDamage),
            ServerTime = now,
            Sequence = Replicated.RoleSynergy.Value.Sequence + 1,
        };
        if (enemy.Game.Exists())
            enemy.Game.RecordSynergyBurst();
        enemy.ApplyHit(burst.Damage, NetworkDamageKind.Secondary, behind);
        twin.App.Log.Info($"[ServerRoleSynergy] enemy={twin.NetworkObjectId} sequence={burst.Sequence} "
            + $"damage={burst.Damage:0.0} roles=RIDU+ZIDU+NOX");
    }
}
