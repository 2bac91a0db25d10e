namespace Pellwicks.Tovrin.Enemies;

/// <summary>Whom one enemy hunts: the nearest hero, those that draw more threat from farther away, unless one has taunted it.</summary>
public sealed class EnemyTargets(EnemyAgent enemy)
{
    private const float RetargetSeconds = 0.28f;
    private const float ZiduThreat = 1.85f;
    private const float GuardingHeroThreat = 2.7f;

    private IPartyMember? forced;
    private float forcedRemaining;
    private float retargetCooldown;

    public IPartyMember? Current { get; set; }

    /// <summary>The hero whose taunt still holds.</summary>
    public IPartyMember? Forced => forcedRemaining > 0f && forced.IsPresent() && (forced is PlayerHero || !forced.IsDowned) ? forced : null;

    private Party Party => enemy.Game!.Party;

    /// <summary>The threat of a hero as such, without what its player is doing.</summary>
    public static float BaseThreat(IPartyMember hero)
        => hero is CoopCompanion companion ? companion.ThreatMultiplier : hero.RoleId == HeroRoleId.Zidu ? ZiduThreat : 1f;

    public void Force(IPartyMember hero, float duration)
    {
        if (!hero.IsStanding())
            return;
        forced = Current = hero;
        forcedRemaining = MathF.Max(forcedRemaining, duration);
        retargetCooldown = 0f;
    }

    public void Step(float dt)
    {
        retargetCooldown -= dt;
        if (forcedRemaining > 0f)
        {
            forcedRemaining -= dt;
            if (forcedRemaining <= 0f)
                retargetCooldown = 0f;
        }

        if (retargetCooldown <= 0f || !Current.IsPresent() || Current is CoopCompanion { IsDowned: true })
            Choose();
    }

    /// <summary>A hero on its feet may be attacked, but one that was just revived only when there is no other.</summary>
    /// <param name="except">Does not count as the other.</param>
    public bool IsFairTarget([NotNullWhen(true)] IPartyMember? hero, IPartyMember? except = null)
    {
        if (!hero.IsStanding())
            return false;
        if (IsProtected(hero))
            foreach (var other in Party.Standing)
                if (other != except && !IsProtected(other))
                    return false;
        return true;
    }

    private bool IsProtected(IPartyMember hero) => (Party.TwinOf(hero) ?? hero).IsReviveProtected; // the host decides it on the twin

    private void Choose()
    {
        retargetCooldown = RetargetSeconds;
        Current = Forced;
        if (Current != null)
            return;

        (forced, forcedRemaining) = (null, 0f);
        var best = float.MaxValue;
        foreach (var hero in Party.Standing)
        {
            var threat = hero is PlayerHero { IsGuarding: true } ? GuardingHeroThreat : BaseThreat(hero);
            var score = Vector3.Distance(hero.JudgedPosition, enemy.Position) / threat;
            if (score < best && IsFairTarget(hero))
                (Current, best) = (hero, score);
        }
    }
}
