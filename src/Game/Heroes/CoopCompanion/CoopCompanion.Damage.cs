/*
 * Keeps the companion's health, its two shields and its fall. Blows go through TakeDamage, which
 * calls GoDown once health reaches zero. From then on StepDowned takes the place of the usual
 * step, while an ally calls ChannelRevive step by step until the revive is complete. That path and
 * the shrine both end the fall through StandUp. The ring follows the fall: ShowRing creates it
 * when needed, and ReleaseRing removes it.
 */
namespace Pellwicks.Tovrin.Heroes;

// Being hit, lying on the ground and being revived.
public sealed partial class CoopCompanion
{
    private const float GuardDamage = 0.38f; // the part that goes through

    private static readonly Color RangeColor = new(0.18f, 0.32f, 0.5f);

    private readonly ReviveChannel rescue = new(seconds: 2.5f, fadePerSecond: 0.06f);

    /// <summary>
    /// Both timers run down in StepTimers, which a fallen companion doesn't reach, so GoDown sets
    /// them to zero itself.
    /// </summary>
    private float guardRemaining;
    private float partyShieldRemaining;
    private ReviveRing? ring;

    public bool IsGuarding => guardRemaining > 0f;
    public bool IsPartyShielded => partyShieldRemaining > 0f;
    public float PartyShieldRemaining => partyShieldRemaining;

    /// <summary>Factor on all damage that the companion takes.</summary>
    private float Vulnerability => Role.Id switch { HeroRoleId.Ridu => 1f, HeroRoleId.Zidu => 0.72f, _ => 1.08f };

    /// <summary>
    /// Without a known source the blow is placed just behind the companion.
    /// </summary>
    public void TakeDamage(float amount) => TakeDamage(amount, Position - Forward);

    public void TakeDamage(float amount, Vector3 hitSource, NetworkEnemyAction attackAction = NetworkEnemyAction.None)
    {
        // No game, a spawn-protected game or a companion already down: the blow is ignored, with
        // no reaction either.
        if (IsDowned || Game is not { IsSpawnProtected: false } game)
            return;
        // Any blow that gets this far breaks the revive, even one that a shield softens.
        if (isChanneling)
            InterruptRescue();

        var isGuarded = IsGuarding || IsPartyShielded;
        // The shields don't multiply: the companion's own guard goes before the party shield. A
        // blow of 100 on a guarding Zidu becomes 100 * 0.72 * 0.38 = 27.36.
        var applied = amount * Vulnerability * (IsGuarding ? GuardDamage : IsPartyShielded ? HeroStats.PartyShieldDamage : 1f);
        Health = MathF.Max(Health - applied, 0f);

        var center = visual.CenterVfxPosition;
        // The reaction follows the raw amount, not what the shields let through: 12 gives 0.9, and
        // from 24 on it stays at 1.15.
        visual.PlayHitReaction(hitSource, 0.65f + 0.5f * Maths.Clamp01(amount / 24f), isGuarded, 0f);
        if (isGuarded)
        {
            // What was held back includes the role's own factor, so the blow of 100 on a guarding
            // Zidu records 72.64.
            game.RecordRoleDefense(HeroRoleId.Zidu, amount - applied);
            CombatVfx.Impact(center, new(1f, 0.72f, 0.25f), 0.34f);
            CombatVfx.Ring(Ground, HeroEffects.ShieldColor, 1.05f, 0.14f);
            CombatVfx.Burst(center, new(1f, 0.88f, 0.55f), 3, 1f);
        }
        else
        {
            CombatVfx.Impact(center, new(1f, 0.3f, 0.48f), 0.42f);
        }

        if (Health <= 0f)
            GoDown(game);
    }

    NetworkSurvivalOutcome IPartyMember.ResolveAttack(in HostileAttackRecord attack, float damage)
    {
        // A circle is a sphere for companions, which spares them at its very edge.
        if (attack.Shape == HostileAttackShape.Circle
            ? Vector3.Distance(attack.Origin, Position) > attack.Radius : !attack.TryHitHero(Position, out _))
            return NetworkSurvivalOutcome.None;
        // The origin of the attack serves as the source of the blow. Hit tells that the shape
        // reached the companion, also when TakeDamage ignores the blow.
        TakeDamage(damage, attack.Origin);
        return NetworkSurvivalOutcome.Hit;
    }

    void IPartyMember.Heal(float fraction) => RecoverAtShrine(fraction);

    /// <summary>Puts Zidu's shield on the companion. A longer one stays.</summary>
    public void GrantPartyShield(float duration)
    {
        if (IsDowned)
            return;
        partyShieldRemaining = MathF.Max(partyShieldRemaining, duration);
        visual.GuardRemaining = duration;
        CombatVfx.Ring(Ground, HeroEffects.ShieldColor, 1.2f, 0.2f);
    }

    /// <summary>Heals a part of the full health, and brings a fallen companion back.</summary>
    public void RecoverAtShrine(float fraction)
    {
        if (IsDowned)
            StandUp();
        // A fallen companion has zero health, so it gets up with just this fraction; one that
        // stands adds it, up to the maximum.
        Health = MathF.Min(MaxHealth, Health + Maths.Clamp01(fraction) * MaxHealth);
    }

    /// <summary>An ally spends this step on reviving the companion.</summary>
    public void ChannelRevive(float deltaTime)
    {
        if (!IsDowned || Game is { HasEnded: true })
            return;
        rescue.Hold(deltaTime, Clock.Time);
        ShowRing();
        if (!rescue.IsComplete)
            return;

        // Clears the progress and the ring as well, so a later fall starts from nothing.
        StandUp();
        Health = MaxHealth * ReviveChannel.RevivedHealth;
        visual.GuardRemaining = 0.7f;
        HeroEffects.ShowRevived(this, Role.AccentColor);
    }

    /// <summary>The ally was interrupted, and some of its work is lost.</summary>
    public void BreakReviveChannel()
    {
        // When Break answers false, neither the ring nor the effect is shown.
        if (!IsDowned || !rescue.Break(Clock.Time))
            return;
        ShowRing();
        HeroEffects.ShowReviveBroken(this);
    }

    private void SharePartyShield(float duration)
    {
        if (Game is not { } game)
            return;
        // The player gets the shield at any distance, companions only within reach.
        foreach (var member in game.Party.Standing)
            if (member is PlayerHero || Vector3.Distance(Position, member.Position) <= HeroStats.PartyShieldReach)
                member.GrantPartyShield(duration);
    }

    private void GoDown(TovrinGame game)
    {
        IsDowned = true;
        guardRemaining = partyShieldRemaining = 0f;
        rescue.Reset();
        EndCombat();
        EndRescue();
        visual.CancelSkillPresentation();
        visual.SetDowned(true);
        ShowRing();
        CombatVfx.Ring(Ground, HeroEffects.DownedColor, 1.2f, 0.24f);
        // Comes last, so that the party is judged with this companion already marked as down.
        game.EvaluatePartyDefeat();
    }

    /// <summary>
    /// Runs instead of timers, movement and fighting. It clears the pace and the prism route, so
    /// that neither carries over to the moment when the companion stands again.
    /// </summary>
    private void StepDowned(float dt)
    {
        prismEscape = null;
        pace = Vector3.Zero;
        visual.SetMovement(0f);
        visual.SetDowned(true);
        rescue.Fade(dt, Clock.Time);
        ShowRing();
    }

    private void StandUp()
    {
        IsDowned = false;
        rescue.Progress = 0f;
        visual.SetDowned(false);
        ReleaseRing();
    }

    private void ShowRing()
    {
        // Creates the ring on first use, and again if it was destroyed in the meantime.
        if (!ring.Exists())
            ring = ReviveRing.Create(this, "3D Revive Interaction Ring", "Revive", RangeColor, Role.AccentColor);
        ring.Show(1f, ReviveProgress);
    }

    private void ReleaseRing()
    {
        if (ring.Exists())
            ring.Owner.Destroy();
        ring = null;
    }
}
