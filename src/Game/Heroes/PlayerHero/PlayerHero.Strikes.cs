/*
 * Turns a basic attack that has landed into damage and effects, with a method each for Ridu, Zidu
 * and Nox. The two melee strikes need a target and hurt it at once, while Nox's cast also works
 * without one, because its damage travels with the rune and is dealt when that meets an enemy.
 * Ridu's chain is raised here but runs out in StepTimers, and Nox's bonus for a perfect dodge is
 * spent here by the next cast.
 */
namespace Pellwicks.Tovrin.Heroes;

// What the basic attack of each role does to its target.
public sealed partial class PlayerHero
{
    private const float ShieldKnockback = 2.2f;
    private const float ShieldSplashReach = 1.75f;

    private float riduComboTimer;
    private int riduComboStacks;

    public int RiduComboStacks => riduComboStacks;
    public int NextComboStep => riduComboStacks % HeroStats.LongestCombo + 1;
    /// <summary>
    /// StepTimers goes on subtracting after the chain has ended, so the raw timer can lie below
    /// zero.
    /// </summary>
    public float RiduComboRemaining => MathF.Max(riduComboTimer, 0f);
    public float RiduComboDuration => Stats.ComboWindow;

    /// <summary>Ridu: every hit of a chain is stronger, up to the third.</summary>
    private void StrikeWithBlades(EnemyAgent target)
    {
        // The step is capped at LongestCombo, and each hit starts the window anew. StepTimers sets
        // the count back to 0 once the window has run out.
        var step = riduComboStacks = Math.Min(riduComboStacks + 1, HeroStats.LongestCombo);
        riduComboTimer = Stats.ComboWindow;
        MaxRiduCombo = Math.Max(MaxRiduCombo, step);

        var (ground, away) = (ArenaFloor.Below(target.Position), target.Position - Position);
        target.ConsumeRiftMark(Stats.RiftMarkDamage, NetworkDamageKind.Basic);
        var contact = target.GetHitVfxPosition(Position);
        visual.SetAttackContactTarget(contact);
        target.TakeDamage(Stats.HitDamage(NetworkDamageKind.Basic, step), NetworkDamageKind.Basic, 0, Position);

        // The effects grow with the step: this size is 0.90, 0.98 and 1.06 for steps 1 to 3.
        CombatVfx.RoleImpact(HeroRoleId.Ridu, contact, ground, away, Role.AccentColor, 0.82f + 0.08f * step);
        CombatFeedback.PlayRoleAttackLayer(HeroRoleId.Ridu, contact, step);
        CombatVfx.WeaponTrail(visual.GetHandVfxPosition(right: step != 2), contact, Role.AccentColor, 0.1f + 0.018f * step);
        CombatVfx.Slash(contact, Role.AccentColor, step, 1.2f + 0.16f * step);
        if (step == HeroStats.LongestCombo)
        {
            CombatVfx.WeaponTrail(visual.GetWeaponVfxPosition(right: false), contact, Role.AccentColor, 0.11f, 0.16f);
            RoleSkillVfx.PlayRiduBasicFinisher(visual, Owner, contact, Role.AccentColor);
        }

        CombatImpactFeedback.HeroBasicAttack(HeroRoleId.Ridu, step);
    }

    /// <summary>Zidu: the shield pushes its target back and hurts those beside it.</summary>
    private void StrikeWithShield(EnemyAgent target)
    {
        // Taken before the blow, so the splash is measured from where the target stood when it was
        // hit.
        var (center, away) = (target.Position, target.Position - Position);
        var contact = target.GetHitVfxPosition(Position);
        visual.SetAttackContactTarget(contact);
        target.TakeDamage(Stats.HitDamage(NetworkDamageKind.Basic), NetworkDamageKind.Basic, 0, Position);
        CombatFeedback.PlayRoleAttackLayer(HeroRoleId.Zidu, contact, 1);
        // Walks a copy of the game's list, because a list that shrinks during a foreach throws.
        // The target is left out, as it has already taken the full hit.
        foreach (var enemy in EnemiesAtHit())
            if (enemy != target && enemy.IsWithin(ShieldSplashReach, of: center))
                enemy.TakeDamage(Stats.HitDamage(NetworkDamageKind.Secondary), NetworkDamageKind.Secondary, 0, center);

        CombatVfx.WeaponTrail(visual.GetWeaponVfxPosition(right: false), contact, Role.AccentColor, 0.2f, 0.18f);
        CombatVfx.RoleImpact(HeroRoleId.Zidu, contact, ArenaFloor.Below(center), away, Role.AccentColor, 1.08f);
        CombatVfx.Ring(ArenaFloor.Below(center), Role.AccentColor, 1.8f, 0.2f);
        CombatVfx.Burst(contact, Role.AccentColor, 4, 1.25f);
        RoleSkillVfx.PlayZiduBasicImpact(visual, Owner, contact, Role.AccentColor, 1f);
        target.ApplyKnockback(Position, ShieldKnockback * Stats.Knockback);
        CombatImpactFeedback.HeroBasicAttack(HeroRoleId.Zidu, 1);
    }

    /// <summary>Nox: a rune that turns toward its target. After a perfect dodge it is stronger, once.</summary>
    private void CastBasicRune(EnemyAgent? target)
    {
        var hand = visual.GetHandVfxPosition(right: true);
        // Aimed from the hand, not from the hero's root. Without a target the rune flies straight
        // ahead and has nothing to turn toward.
        var direction = target != null ? (target.Position + Vectors.Up * RuneProjectile.AimHeight - hand).Normalized() : Forward;
        var (damage, color) = (Damage, Role.AccentColor);
        if (noxPerfectDodgeRune)
        {
            // Cleared before the rune is spawned, so one dodge pays for one rune. The twin's own
            // multiplier is used up with it, but only a hosting machine has a twin.
            noxPerfectDodgeRune = false;
            HostTwin?.ConsumePerfectDodgeDamageMultiplier(NetworkDamageKind.BasicProjectile);
            (damage, color) = (Damage * HeroStats.DodgeRuneDamage, Role.AccentColor.Lighten(0.3f));
            CombatVfx.Ring(hand, Color.White, 1.05f, 0.2f);
            CombatVfx.Burst(hand, Role.AccentColor, 6, 1.35f);
        }
        else
        {
            CombatVfx.Ring(hand, Role.AccentColor, 0.65f, 0.12f);
        }

        var start = hand + direction * RuneProjectile.BasicStart;
        // A dodge rune isn't empowered either: that would give it the size, flight time and hit
        // radius of a skill rune. It differs only in damage and color.
        RuneProjectile.Spawn(Game, start, direction, damage, Stats.BasicRuneSpeed, color, empowered: false,
            NetworkDamageKind.BasicProjectile, target: target);
        NoxStaffConduit.Fire(visual, start, direction, Role.AccentColor, skill: false, age: 0f);
        CombatImpactFeedback.HeroBasicAttack(HeroRoleId.Nox, 1);
    }
}
