namespace Pellwicks.Tovrin.Enemies;

// Being hit: what a hit costs, how it shows, and what it sets off.
public sealed partial class EnemyAgent
{
    private const float FinalHealthGate = 0.12f; // a boss cannot fall below it before its final execution
    private const float RiftMarkSeconds = 5f;
    private const float AttackerReach = 2.4f; // whoever stands closer to the origin of a hit gives it the colour

    private Vector3 lastHitDirection = -Vectors.Forward;
    private Vector3 lastHitContact;
    private EnemySurfaceType lastBodySurface = EnemySurfaceType.Rift;

    /// <param name="hitIndex">Which hit of one attack this is.</param>
    /// <param name="hitOrigin">Where the attacker stands, or zero when there is none.</param>
    public void TakeDamage(float damage, NetworkDamageKind damageKind, int hitIndex, Vector3 hitOrigin)
    {
        RunFirst(); // a hit can come before the enemy's first step
        if (IsDying || Twin?.RouteDamage(damage, damageKind, hitIndex, hitOrigin) == true)
            return;

        Twin?.RegisterLocalAuthoritativeSkillHit(damageKind);
        if (IsNowhere(hitOrigin) && Game.Exists() && Game.Player.Exists())
            hitOrigin = Game.Player.Position;

        var hitsWeakPoint = IsWeakPointHit(hitOrigin);
        var amount = damage * DamageFactor(hitsWeakPoint);
        var absorbed = AbsorbByShield(ref amount);
        var dealt = absorbed + LoseHealth(amount);
        if (Game.Exists())
            Game.RecordDamage(dealt, damageKind, hitOrigin);

        var direction = ResolveHitDirection(hitOrigin);
        var isStaggered = LosePoise(dealt * PoiseFactor(hitsWeakPoint), damageKind);
        var strength = isStaggered ? 1f
            : IsBoss ? 0.28f
            : Math.Clamp(dealt / MathF.Max(1f, maxHealth) * 2.4f, 0.35f, 0.82f);
        var contact = hitsWeakPoint && Body is { } core ? core.CoreVfxPosition : GetHitVfxPosition(hitOrigin);
        lastBodySurface = Body?.SurfaceType ?? EnemySurfaceType.Rift;
        lastHitDirection = direction;
        lastHitContact = contact;

        var shownSurface = absorbed > 0f ? EnemySurfaceType.Shield : lastBodySurface;
        PlayNetworkHit(direction, strength, isStaggered, contact, shownSurface);
        Twin?.PublishHitReaction(direction, strength, isStaggered, contact, shownSurface);
        if (damageKind == NetworkDamageKind.SkillProjectile && health > 0f)
            ApplyRiftMark(RiftMarkSeconds);
        Twin?.PublishLocalAuthoritativeRoleSkillHit(damageKind, contact, direction, hitIndex);
        if (hitsWeakPoint)
        {
            Body?.PlayBossWeakPointHit(contact);
            Twin?.PublishWeakPointHit(contact);
            ChargeFinalExecution(MathF.Max(dealt, amount)); // what the gate held back counts too
        }

        DamageNumber.Spawn(Position + Vectors.Up * (IsBoss ? 2.7f : 1.6f), dealt,
            HitColor(damageKind, hitOrigin, hitsWeakPoint, absorbed > 0f),
            hitsWeakPoint || isStaggered || dealt >= 0.16f * maxHealth,
            hitsWeakPoint ? "WEAK" : isStaggered ? "BREAK" : null, Owner);

        if (health > 0f)
            RaisePhase();
        else if (Game.Exists())
            Game.Defeat(this);
    }

    /// <summary>Shows a hit that the host decided.</summary>
    public void PlayNetworkHit(Vector3 direction, float strength, bool staggered, Vector3 contactPoint, EnemySurfaceType surface)
    {
        if (IsDying)
            return;
        Body?.PlayDirectionalHit(direction, strength, staggered);
        CombatFeedback.PlaySurfaceHit(surface, contactPoint);
        CombatVfx.SurfaceImpact(contactPoint, direction, surface, strength, staggered);
    }

    private float AbsorbByShield(ref float amount)
    {
        if (eliteShield <= 0f)
            return 0f;
        var absorbed = MathF.Min(eliteShield, amount);
        eliteShield -= absorbed;
        amount -= absorbed;
        if (eliteShield <= 0f)
        {
            GroundRing(Position, new(0.24f, 0.78f, 1f), 2.5f, 0.32f);
            CombatVfx.Burst(Position, Color.White, 6, 1.8f);
        }

        return absorbed;
    }

    /// <returns>How much was really lost.</returns>
    private float LoseHealth(float amount)
    {
        var before = health;
        health = MathF.Max(health - amount, 0f);
        if (IsBoss && AuthoritativeBossPhase >= 3 && !finalExecutionActive)
        {
            var gate = MathF.Max(1f, FinalHealthGate * maxHealth);
            health = MathF.Max(health, MathF.Min(before, gate)); // holds the boss up, and never lifts it
        }

        return before - health;
    }

    private void RaisePhase()
    {
        if (IsBoss)
            RaiseBossPhase();
        else if (IsRoomSpecialist && AuthoritativeBossPhase <= 1 && HealthFraction <= 0.5f)
            BeginSpecialistPhaseTwo();
    }

    private void BeginSpecialistPhaseTwo()
    {
        AuthoritativeBossPhase = 2;
        CancelPendingAttack();
        specialCooldown = 0.9f;
        attackCooldown = 0.55f;
        stunRemaining = MathF.Max(stunRemaining, 0.42f);
        Body?.PlaySkill(0.42f, 0.18f, elapsed: 0f);
        Body?.SetSpecialistPhase(2, dramatic: true);
        if (Game.Exists())
            Game.PlaySpecialistPhaseTransition(this);
    }

    /// <summary>Over the ground, away from the attacker.</summary>
    private Vector3 ResolveHitDirection(Vector3 hitOrigin)
    {
        var away = (Position - hitOrigin).Flat();
        return away.LengthSquared() > 0.01f ? Vector3.Normalize(away) : -Forward;
    }

    private Color HitColor(NetworkDamageKind kind, Vector3 hitOrigin, bool hitsWeakPoint, bool isShielded)
    {
        if (hitsWeakPoint)
            return new(1f, 0.9f, 0.32f);
        if (isShielded)
            return new(0.28f, 0.86f, 1f);
        if (kind == NetworkDamageKind.Secondary)
            return HeroRoleCatalog.Get(HeroRoleId.Zidu).AccentColor.Lighten(0.15f);
        if (kind is NetworkDamageKind.BasicProjectile or NetworkDamageKind.SkillProjectile)
            return HeroRoleCatalog.Get(HeroRoleId.Nox).AccentColor.Lighten(0.2f);
        return AttackerAt(hitOrigin) is { } role ? HeroRoleCatalog.Get(role).AccentColor.Lighten(0.18f)
            : IsBoss ? new(1f, 0.65f, 0.8f)
            : Color.White;
    }

    /// <summary>The role of the hero who stands nearest to where a hit came from.</summary>
    private HeroRoleId? AttackerAt(Vector3 origin)
    {
        HeroRoleId? nearest = null;
        var best = AttackerReach;
        if (Game.Exists())
        {
            if (Game.Player.Exists())
                Consider(Game.Player.Position, Game.Player.Role.Id);
            foreach (var companion in Game.Companions)
                if (companion.Exists())
                    Consider(companion.Position, companion.Role.Id);
        }

        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (player.Exists())
                Consider(player.Position, player.RoleId);
        return nearest;

        void Consider(Vector3 position, HeroRoleId role)
        {
            var distance = Vector3.Distance(position, origin);
            if (distance < best || (nearest == null && distance == best))
                (nearest, best) = (role, distance);
        }
    }

    private static bool IsNowhere(Vector3 point) => point.LengthSquared() < 1e-10f;
}
