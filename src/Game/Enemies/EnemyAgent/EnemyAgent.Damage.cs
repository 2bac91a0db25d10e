namespace Pellwicks.Tovrin.Enemies;

// Being hit: what a hit costs, how it shows, and what it sets off.
public sealed partial class EnemyAgent
{
    private const float FlinchSeconds = 0.08f;
    private const float StaggerSeconds = 0.36f, BossStaggerSeconds = 0.72f;
    private const float HeavyHit = 0.16f; // of the full health; its number shows large
    private const float AttackerReach = 2.4f; // whoever stands closer to the origin of a hit gives it the colour

    // A room specialist's second phase: at which part of its health, and the seconds for which it stands and then waits.
    private const float SpecialistPhaseHealth = 0.5f;
    private const float SpecialistPhaseStun = 0.42f, SpecialistPhaseAttackDelay = 0.55f, SpecialistPhaseSpecialDelay = 0.9f;

    private readonly RiftMark riftMark;
    private Poise? poise; // from the first run on
    private Vector3 lastHitDirection = -Vectors.Forward;
    private Vector3 lastHitContact;
    private EnemySurfaceType lastBodySurface = EnemySurfaceType.Rift;

    /// <summary>It has fallen, or the run has ended: what still hits it must not count.</summary>
    internal bool IsBeyondHarm => IsDying || (Game.Exists() && Game.HasEnded);

    /// <summary>A hit by a hero on this machine. A guest only asks the host for it.</summary>
    /// <param name="hitIndex">Which hit of one attack this is.</param>
    /// <param name="hitOrigin">Where the attacker stands, or zero when there is none.</param>
    /// <param name="attackNumber">Which of the hero's attacks this hit belongs to, where that need not be its latest.</param>
    public void TakeDamage(float damage, NetworkDamageKind damageKind, int hitIndex, Vector3 hitOrigin, int? attackNumber = null)
    {
        RunFirst(); // a hit can come before the enemy's first step
        if (IsBeyondHarm)
            return;
        if (Replica is { } replica)
        {
            replica.RouteDamage(damage, damageKind, hitIndex, hitOrigin, attackNumber);
            return;
        }

        HostTwin?.Hits.RegisterLocalAuthoritativeSkillHit(damageKind);
        ApplyHit(damage, damageKind, hitOrigin);
        HostTwin?.Hits.PublishLocalAuthoritativeRoleSkillHit(damageKind, lastHitContact, lastHitDirection, hitIndex);
    }

    /// <summary>A hit that counts, whoever's it is.</summary>
    internal void ApplyHit(float damage, NetworkDamageKind damageKind, Vector3 hitOrigin)
    {
        if (IsDying)
            return; // the burst of a synergy or of a rift mark came first
        if (IsNowhere(hitOrigin) && Game.Exists() && Game.Player.Exists())
            hitOrigin = Game.Player.Position;

        var hitsWeakPoint = Boss != null && !IsNowhere(hitOrigin) && Boss.WeakPoint.IsHitFrom(hitOrigin);
        var amount = damage * (Boss?.DamageFactor(hitsWeakPoint) ?? 1f);
        var absorbed = AbsorbByShield(amount);
        amount -= absorbed;
        var dealt = absorbed + Health.Lose(amount, Boss?.HealthFloor ?? 0f);
        if (Game.Exists())
            Game.RecordDamage(dealt, damageKind, hitOrigin);

        var direction = (Position - hitOrigin).FlatDirection(-Forward);
        var isStaggered = LosePoise(hitsWeakPoint ? dealt * Boss!.WeakPoint.PoiseFactor : dealt, damageKind);
        var strength = isStaggered ? 1f : FlinchStrength(dealt);
        var contact = hitsWeakPoint && Body is { } core ? core.CoreVfxPosition : GetHitVfxPosition(hitOrigin);
        lastBodySurface = Body?.SurfaceType ?? EnemySurfaceType.Rift;
        lastHitDirection = direction;
        lastHitContact = contact;

        var shownSurface = absorbed > 0f ? EnemySurfaceType.Shield : lastBodySurface;
        PlayNetworkHit(direction, strength, isStaggered, contact, shownSurface);
        HostTwin?.Hits.PublishHitReaction(direction, strength, isStaggered, contact, shownSurface);
        if (damageKind == NetworkDamageKind.SkillProjectile && Health.Current > 0f)
            ApplyRiftMark(NetworkCombatRules.NoxRiftMarkDuration, hitOrigin);
        if (hitsWeakPoint)
            Boss!.TakeWeakPointHit(MathF.Max(dealt, amount), contact);

        ShowDamage(dealt, AttackerColor(damageKind, hitOrigin), hitsWeakPoint, absorbed > 0f, isStaggered);
        if (Health.Current > 0f)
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

    /// <summary>Shows the number over a hit.</summary>
    internal void ShowDamage(float dealt, Color attackerColor, bool hitsWeakPoint, bool isShielded, bool isStaggered)
    {
        var color = hitsWeakPoint ? new(1f, 0.9f, 0.32f) : isShielded ? new(0.28f, 0.86f, 1f) : attackerColor;
        DamageNumber.Spawn(Position + Vectors.Up * (IsBoss ? 2.7f : 1.6f), dealt, color,
            hitsWeakPoint || isStaggered || dealt >= HeavyHit * Health.Max, hitsWeakPoint ? "WEAK" : isStaggered ? "BREAK" : null, Owner);
    }

    /// <param name="origin">Where it came from. The nearest Nox gets the credit.</param>
    public void ApplyRiftMark(float duration, Vector3 origin = default)
    {
        if (IsDying || UsesReplicatedAction)
            return;
        riftMark.Apply(duration);
        if (!Game.Exists())
            return;
        Game.RecordRoleControl(HeroRoleId.Nox, 1);
        Game.Party.TwinOf(Game.Party.Nearest(origin, HeroRoleId.Nox))?.RecordServerControl(1);
    }

    /// <summary>Spends the rift mark on extra damage. False when there is none.</summary>
    public bool ConsumeRiftMark(float bonusDamage, NetworkDamageKind triggeringKind)
    {
        if (!IsRiftMarked || IsDying)
            return false;
        if (Replica is not { } replica)
            return ConsumeRiftMarkAuthoritative(bonusDamage);
        if (triggeringKind != NetworkDamageKind.Basic) // with a basic hit the host spends the mark by itself
            replica.RouteConsumeRiftMark(bonusDamage);
        return true;
    }

    /// <param name="origin">Where the attacker stands, or zero for this machine's hero.</param>
    public bool ConsumeRiftMarkAuthoritative(float bonusDamage, Vector3 origin = default)
    {
        if (!riftMark.IsActive)
            return false;
        riftMark.Spend();
        if (Game.Exists())
            Game.RecordSynergyBurst();
        ApplyHit(MathF.Max(bonusDamage, 0f), NetworkDamageKind.Basic, origin);
        return true;
    }

    /// <summary>Shows a rift mark that the host set. False when it is already over.</summary>
    public bool PresentReplicatedRiftMark(float duration, float presentationAge) => !IsDying && riftMark.Present(duration, presentationAge);

    public void ClearReplicatedRiftMark() => riftMark.Clear();

    internal void SetPoise(float fraction)
    {
        poise!.SetFraction(fraction);
        Body?.SetBossPoiseBroken(poise.IsBroken);
    }

    /// <summary>Ends a stun, and fills the poise.</summary>
    internal void RegainFooting()
    {
        stunRemaining = 0f;
        SetPoise(1f);
    }

    private float AbsorbByShield(float amount)
    {
        var absorbed = Health.Absorb(amount);
        if (absorbed > 0f && !Health.IsShielded)
        {
            AttackEffects.GroundRing(Position, new(0.24f, 0.78f, 1f), 2.5f, 0.32f);
            CombatVfx.Burst(Position, Color.White, 6, 1.8f);
        }

        return absorbed;
    }

    /// <summary>True when this hit broke it: the enemy loses its attack and staggers.</summary>
    private bool LosePoise(float amount, NetworkDamageKind kind)
    {
        if (!poise!.Lose(amount, kind))
        {
            if (!IsBoss)
                Stun(FlinchSeconds);
            return false;
        }

        Stun(IsBoss ? BossStaggerSeconds : StaggerSeconds);
        Body?.SetBossPoiseBroken(true);
        Boss?.Stagger();
        Windup.Cancel();
        AttackEffects.GroundRing(Position, new(1f, 0.72f, 0.24f), IsBoss ? 4.2f : 1.8f, 0.28f);
        CombatVfx.Burst(Position + Vectors.Up, Color.White, IsBoss ? 10 : 5, IsBoss ? 3f : 1.5f);
        if (IsBoss)
            CombatCameraFeedback.Impulse(0.2f, 0.22f, 2f, 0.05f);
        else
            CombatCameraFeedback.Impulse(0.09f, 0.22f, 1f, 0.02f);
        return true;
    }

    /// <summary>How much the body shows a hit, from 0 to 1.</summary>
    private float FlinchStrength(float dealt) => IsBoss ? 0.28f : Math.Clamp(dealt / MathF.Max(1f, Health.Max) * 2.4f, 0.35f, 0.82f);

    private void RaisePhase()
    {
        if (Boss != null)
            Boss.RaisePhase();
        else if (IsRoomSpecialist && AuthoritativeBossPhase == 1 && Health.Fraction <= SpecialistPhaseHealth)
            BeginSpecialistPhaseTwo();
    }

    private void BeginSpecialistPhaseTwo()
    {
        AuthoritativeBossPhase = 2;
        Windup.Cancel();
        (attackCooldown, specialCooldown) = (SpecialistPhaseAttackDelay, SpecialistPhaseSpecialDelay);
        Stun(SpecialistPhaseStun);
        Body?.PlaySkill(SpecialistPhaseStun, 0.18f, elapsed: 0f);
        PresentSpecialistPhaseTwo();
    }

    internal void PresentSpecialistPhaseTwo()
    {
        Body?.SetSpecialistPhase(2, dramatic: true);
        if (Game.Exists())
            Game.PlaySpecialistPhaseTransition(this);
    }

    private Color AttackerColor(NetworkDamageKind kind, Vector3 hitOrigin)
    {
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
        => Game.Exists() && Game.Party.Nearest(origin) is { } hero && Vector3.Distance(hero.JudgedPosition, origin) <= AttackerReach
            ? hero.RoleId
            : null;

    private static bool IsNowhere(Vector3 point) => point.LengthSquared() < 1e-10f;
}
