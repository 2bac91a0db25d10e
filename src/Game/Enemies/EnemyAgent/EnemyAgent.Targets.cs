namespace Pellwicks.Tovrin.Enemies;

// Whom the enemy hunts. A target is a hero of this machine's player, a companion, or, on the host, another player's hero.
public sealed partial class EnemyAgent
{
    private const float RetargetSeconds = 0.28f;
    private const float ZiduThreat = 1.85f;
    private const float GuardingHeroThreat = 2.7f;

    private readonly List<Component> heroes = []; // reused by every choice

    private Component? combatTarget;
    private Component? forcedTarget;
    private float forcedTargetRemaining;
    private float retargetCooldown;

    /// <summary>Makes the enemy attack this hero for some seconds at least.</summary>
    public void ForceTarget(PlayerHero hero, float duration) => Force(hero, duration);

    /// <inheritdoc cref="ForceTarget(PlayerHero,float)"/>
    public void ForceTarget(CoopCompanion companion, float duration) => Force(companion, duration);

    /// <inheritdoc cref="ForceTarget(PlayerHero,float)"/>
    public void ForceTarget(CoopNetworkPlayer player, float duration)
    {
        RunFirst(); // finds the twin
        if (IsHost)
            Force(player, duration);
    }

    private void Force(Component hero, float duration)
    {
        if (IsDying || !IsStanding(hero))
            return;
        forcedTarget = combatTarget = hero;
        forcedTargetRemaining = MathF.Max(forcedTargetRemaining, duration);
        retargetCooldown = 0f;
    }

    private void StepTarget(float dt)
    {
        retargetCooldown -= dt;
        if (forcedTargetRemaining > 0f)
        {
            forcedTargetRemaining -= dt;
            if (forcedTargetRemaining <= 0f)
                retargetCooldown = 0f;
        }

        if (retargetCooldown <= 0f || !combatTarget.Exists() || combatTarget is CoopCompanion { IsDowned: true })
            RefreshTarget();
    }

    /// <summary>Takes the nearest hero, those that draw more threat from farther away.</summary>
    private void RefreshTarget()
    {
        retargetCooldown = RetargetSeconds;
        combatTarget = null;
        if (forcedTargetRemaining > 0f && forcedTarget.Exists() && (forcedTarget is PlayerHero || IsStanding(forcedTarget)))
        {
            combatTarget = forcedTarget;
            return;
        }

        forcedTarget = null;
        forcedTargetRemaining = 0f;
        var sparesProtected = HasUnprotectedHero();
        var best = float.MaxValue;
        foreach (var hero in heroes)
        {
            if (sparesProtected && IsReviveProtected(hero))
                continue;
            var score = Vector3.Distance(hero.Position, Position) / Threat(hero);
            if (score < best)
                (combatTarget, best) = (hero, score);
        }
    }

    /// <summary>Fills the list with everyone who stands, in the order in which equal ones are preferred.</summary>
    private void FindHeroes()
    {
        heroes.Clear();
        if (!Game.Exists())
            return;
        if (IsStanding(Game.Player))
            heroes.Add(Game.Player);
        foreach (var companion in Game.Companions)
            if (IsStanding(companion))
                heroes.Add(companion);
        if (!IsHost)
            return;
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (IsStanding(player) && !player.IsOwner) // the own one is there already
                heroes.Add(player);
    }

    /// <summary>Finds the heroes anew, and tells whether one of them stands without the protection of a revive.</summary>
    private bool HasUnprotectedHero(Component? except = null)
    {
        FindHeroes();
        foreach (var hero in heroes)
            if (hero != except && !IsReviveProtected(hero))
                return true;
        return false;
    }

    private static bool IsStanding([NotNullWhen(true)] Component? hero) => hero.Exists() && hero switch
    {
        PlayerHero player => !player.IsDefeated,
        CoopCompanion companion => !companion.IsDowned,
        CoopNetworkPlayer player => player.IsSpawned && player.Health > 0f,
        _ => false,
    };

    private bool IsReviveProtected(Component hero) => hero switch
    {
        CoopNetworkPlayer player => player.IsReviveProtected,
        PlayerHero player => IsHost && OwnNetworkPlayer() is { } own ? own.IsReviveProtected : player.IsReviveProtected,
        _ => false,
    };

    private static float Threat(Component hero) => hero switch
    {
        CoopCompanion companion => companion.ThreatMultiplier,
        PlayerHero { IsGuarding: true } => GuardingHeroThreat,
        _ => RoleOf(hero) == HeroRoleId.Zidu ? ZiduThreat : 1f,
    };

    private static HeroRoleId RoleOf(Component? hero) => hero switch
    {
        PlayerHero { Role: { } role } => role.Id,
        CoopCompanion { Role: { } role } => role.Id,
        CoopNetworkPlayer player => player.RoleId,
        _ => HeroRoleId.Ridu,
    };

    /// <summary>The host's own hero, as the others in the session see it.</summary>
    private static CoopNetworkPlayer? OwnNetworkPlayer()
    {
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (player.Exists() && player.IsSpawned && player.IsOwner)
                return player;
        return null;
    }
}
