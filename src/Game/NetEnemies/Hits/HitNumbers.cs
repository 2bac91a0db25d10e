namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>On a guest: the numbers over one enemy. A hit arrives together with the health that it left and the record of who struck.</summary>
internal sealed class HitNumbers(NetworkEnemyAgent twin)
{
    private readonly record struct State(float Durability, int BasicHits, int SkillHits, int WeakPointHits);

    private State seen;

    private NetworkEnemyAgent.Variables Replicated => twin.Replicated;

    private State Current => new(
        twin.Agent.Health.DurabilityAt(Replicated.HealthFraction.Value, Replicated.ShieldFraction.Value),
        Replicated.BasicAttackHit.Value.Sequence, Replicated.RoleSkillHit.Value.Sequence, Replicated.WeakPoint.Value.HitSequence);

    /// <summary>To be called in every frame: what changes without a hit is no damage.</summary>
    public void Follow() => seen = Current;

    public void Show(in NetworkEnemyHitState hit)
    {
        var before = seen;
        Follow();

        // The host's own blows come without a record.
        var attacker = seen.BasicHits > before.BasicHits ? WireRole.Clamped(Replicated.BasicAttackHit.Value.SourceRole)
            : seen.SkillHits > before.SkillHits ? WireRole.Clamped(Replicated.RoleSkillHit.Value.SourceRole)
            : CoopNetworkPlayer.OfClient(NetworkManager.HostClientId)?.RoleId ?? HeroRoleId.Ridu;
        twin.Agent.ShowDamage(before.Durability - seen.Durability, HeroRoleCatalog.Get(attacker).AccentColor.Lighten(0.18f),
            hitsWeakPoint: seen.WeakPointHits > before.WeakPointHits, isShielded: hit.Surface == EnemySurfaceType.Shield, hit.PoiseBroken);
    }
}
