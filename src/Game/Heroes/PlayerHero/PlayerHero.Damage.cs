/*
 * Decides what a blow does to this hero, or plays what the host decided. With a HostTwin,
 * TakeDamage only forwards the blow; otherwise it checks protection and dodge, reduces the damage,
 * takes the health and shows the result. Results from the host arrive separately:
 * PlayAuthoritativeSurvivalFeedback records and shows the outcome without touching Health, while
 * ApplyAuthoritativeHealth and ApplyAuthoritativeDefense take over the values. RecordSurvival
 * keeps the latest outcome, and its rising number tells ResolveAttack whether a blow had any.
 */
namespace Pellwicks.Tovrin.Heroes;

// Being hit.
public sealed partial class PlayerHero
{
    private static readonly Color WoundColor = new(1f, 0.25f, 0.4f);

    // What became of the last attack on the hero. The number rises with each.
    public int LastSurvivalSequence { get; private set; }
    public NetworkSurvivalOutcome LastSurvivalOutcome { get; private set; }
    public NetworkEnemyAction LastSurvivalAction { get; private set; }
    public float LastSurvivalDamage { get; private set; }
    /// <summary>
    /// While this is false, a LastSurvivalHealthLoss of 0 means that the loss is unknown, not that
    /// there was none.
    /// </summary>
    public bool LastSurvivalHealthLossKnown { get; private set; }
    public float LastSurvivalHealthLoss { get; private set; }

    /// <summary>Seconds between the attack, where it was decided, and its report here.</summary>
    public float LastSurvivalPresentationAge { get; private set; }

    /// <summary>How hard a body reacts to a hit that the host reports.</summary>
    public static float ReportedHitStrength(float damage) => 0.65f + 0.55f * Maths.Clamp01(damage / 20f);

    /// <summary>
    /// A blow without a source is taken to come from right behind the hero.
    /// </summary>
    public void TakeDamage(float amount) => TakeDamage(amount, Position - Forward);

    public void TakeDamage(float amount, Vector3 hitSource, NetworkEnemyAction attackAction = NetworkEnemyAction.None)
    {
        if (HostTwin is { } twin)
        {
            // Health, statistics and effects stay untouched here, or the blow would count twice
            // once the host's answer arrives.
            twin.ApplyServerDamage(amount, hitSource, attackAction);
            return;
        }

        // Nothing is recorded in these cases, so ResolveAttack answers None.
        if (IsDowned || Game is { IsSpawnProtected: true })
            return;
        // Comes before the dash check, so that a protected hero who dashes is not credited with a
        // perfect dodge.
        if (reviveProtectionRemaining > 0f)
        {
            PlayAuthoritativeSurvivalFeedback(NetworkSurvivalOutcome.ReviveProtected, 0f, hitSource, attackAction, 0f);
            return;
        }

        if (dashInvulnerabilityRemaining > 0f)
        {
            RegisterPerfectDodge(attackAction, isLocal: true, 0f);
            return;
        }

        // Only a blow that gets through breaks off a revive; the protected and dodged ones have
        // returned above.
        InterruptRevive();
        // The shares do not multiply: a guard goes before the party shield. Of a blow of 20, a
        // guard without Fortify lets 7 through and the shield 13.
        var (outcome, share) = IsGuarding ? (NetworkSurvivalOutcome.Guarded, Stats.GuardDamageMultiplier)
            : IsPartyShielded ? (NetworkSurvivalOutcome.Shielded, HeroStats.PartyShieldDamage)
            : (NetworkSurvivalOutcome.Hit, 1f);
        var applied = amount * share;
        // Kept to tell the damage from the real loss: with 5 health left, a blow of 13 records 13
        // as damage but 5 as health loss.
        var healthBefore = Health;
        Health = MathF.Max(Health - applied, 0f);
        DamageTaken += applied;
        RecordSurvival(outcome, applied, attackAction, 0f, healthBefore - Health);

        var isGuarded = outcome != NetworkSurvivalOutcome.Hit;
        // The body reacts to the full blow, not to what the guard let through. An amount of 12
        // gives 0.925, and from 24 on it stays at 1.2.
        visual.PlayHitReaction(hitSource, 0.65f + 0.55f * Maths.Clamp01(amount / 24f), isGuarded, 0f);
        if (isGuarded)
        {
            Game?.RecordRoleDefense(HeroRoleId.Zidu, amount - applied); // every shield is his, whoever bears it
            ShowGuardedHit(outcome);
        }
        else
        {
            CombatVfx.Impact(visual.HitVfxPosition, WoundColor, 0.5f);
            CombatFeedback.Play(CombatCue.Hit);
            CombatImpactFeedback.PlayerDamage(applied, guarded: false);
        }

        // IsDowned was false at the top, so this is the blow that felled the hero, and GoDown runs
        // once for it.
        if (IsDowned)
            GoDown();
    }

    NetworkSurvivalOutcome IPartyMember.ResolveAttack(in HostileAttackRecord attack, float damage)
    {
        // The number is compared and not the outcome, because two hits in a row have the same
        // outcome. It stays as it was when the shape misses.
        var before = LastSurvivalSequence;
        if (attack.TryHitHero(Position, out _))
            TakeDamage(damage, attack.Origin, attack.Action);
        return LastSurvivalSequence != before ? LastSurvivalOutcome : NetworkSurvivalOutcome.None;
    }

    /// <summary>Plays what the host decided about an attack on this hero.</summary>
    public void PlayAuthoritativeSurvivalFeedback(
        NetworkSurvivalOutcome outcome, float appliedDamage, Vector3 hitSource, NetworkEnemyAction attackAction, float presentationAge)
    {
        var age = MathF.Max(presentationAge, 0f);
        if (outcome == NetworkSurvivalOutcome.Dodged)
        {
            RegisterPerfectDodge(attackAction, isLocal: false, age);
            return;
        }

        DamageTaken += appliedDamage;
        // The health loss is left out, since the report carries only the damage. For a hit or a
        // guarded blow it therefore counts as unknown.
        RecordSurvival(outcome, appliedDamage, attackAction, age);
        CombatVfx.SurvivalResult(outcome, Ground, visual.HitVfxPosition, Role.AccentColor, age);
        if (outcome == NetworkSurvivalOutcome.ReviveProtected)
        {
            visual.PresentReviveProtectionResult(reviveProtectionRemaining, age);
            CombatFeedback.PlayReviveProtectionResult(Position, age);
            return;
        }

        var isGuarded = outcome is NetworkSurvivalOutcome.Guarded or NetworkSurvivalOutcome.Shielded;
        visual.PlayHitReaction(hitSource, ReportedHitStrength(appliedDamage), isGuarded, age);
        if (isGuarded)
        {
            CombatFeedback.PlaySurvivalResult(outcome, Position, age);
            CombatImpactFeedback.PlayerSurvival(outcome, age);
        }
        else
        {
            CombatFeedback.Play(CombatCue.Hit);
            CombatImpactFeedback.PlayerDamage(appliedDamage, guarded: false);
        }
    }

    /// <summary>Takes over the health that the host gives this hero.</summary>
    public void ApplyAuthoritativeHealth(float value)
    {
        // Must be read before Health is set, since IsDowned changes with it; the branches below
        // compare the two.
        var wasDowned = IsDowned;
        Health = Math.Clamp(value, 0f, MaxHealth);
        if (wasDowned && !IsDowned && IsRunDecided)
        {
            EndDowned();
            visual.Configure(Role); // stands there for the next run: nobody has revived it
            return;
        }

        visual.SetDowned(IsDowned);
        if (wasDowned && !IsDowned)
        {
            EndDowned();
            CombatVfx.Ring(Ground, Role.AccentColor, 1.8f, 0.3f);
        }
        else if (!wasDowned && IsDowned)
        {
            EndActions(); // or a windup would go on after the revive
            visual.CancelSkillPresentation();
            countsBleedout = false;
            ShowDownedRing();
        }
    }

    /// <summary>Takes over the times that the host gives this hero's shields.</summary>
    public void ApplyAuthoritativeDefense(float guardSeconds, float shieldSeconds, float reviveProtectionSeconds)
    {
        // The host's times replace the local ones even when they are shorter, so a shield can also
        // end early here.
        guardRemaining = MathF.Max(guardSeconds, 0f);
        partyShieldRemaining = MathF.Max(shieldSeconds, 0f);
        reviveProtectionRemaining = MathF.Max(reviveProtectionSeconds, 0f);
        // Revive protection is shown ahead of the others. Otherwise the longer one counts: a guard
        // of 1.2 seconds and a shield of 3 show 3.
        if (IsReviveProtected)
            visual.ShowReviveProtection(reviveProtectionRemaining);
        else if (IsGuarding || IsPartyShielded)
            visual.GuardRemaining = MathF.Max(guardRemaining, partyShieldRemaining);
    }

    private void RecordSurvival(
        NetworkSurvivalOutcome outcome, float appliedDamage, NetworkEnemyAction attackAction, float presentationAge,
        float? healthLoss = null)
    {
        LastSurvivalOutcome = outcome;
        LastSurvivalAction = attackAction;
        LastSurvivalDamage = MathF.Max(appliedDamage, 0f);
        LastSurvivalHealthLoss = MathF.Max(healthLoss ?? 0f, 0f);
        // A dodge or revive protection costs no health, so the 0 is certain there even when no
        // loss was passed in.
        LastSurvivalHealthLossKnown = healthLoss != null
            || outcome is NetworkSurvivalOutcome.Dodged or NetworkSurvivalOutcome.ReviveProtected;
        LastSurvivalPresentationAge = MathF.Max(presentationAge, 0f);
        // Raised last, when the fields above already describe the attack that the new number
        // stands for.
        LastSurvivalSequence++;
    }

    private void ShowGuardedHit(NetworkSurvivalOutcome outcome)
    {
        CombatVfx.Impact(visual.HitVfxPosition, new(1f, 0.72f, 0.25f), 0.38f);
        CombatVfx.Ring(Ground, HeroEffects.ShieldColor, 1.15f, 0.16f);
        CombatVfx.Burst(visual.HitVfxPosition, new(1f, 0.88f, 0.55f), 4, 1.15f);
        CombatFeedback.PlaySurvivalResult(outcome, Position, 0f);
        CombatImpactFeedback.PlayerSurvival(outcome, 0f);
    }
}
