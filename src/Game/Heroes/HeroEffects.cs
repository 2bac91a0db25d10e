/*
 * Picks the attack and skill sounds by role, and draws the ring and burst that mark a revive
 * broken off or completed.
 */
namespace Pellwicks.Tovrin.Heroes;

/// <summary>The sounds and effects that a player's hero and a companion share.</summary>
internal static class HeroEffects
{
    public static readonly Color ShieldColor = new(1f, 0.76f, 0.3f);
    public static readonly Color DownedColor = new(1f, 0.18f, 0.36f);

    /// <summary>
    /// Ridu and Zidu are named and everything else falls through to Nox, so a role added to the
    /// enum would sound like Nox here and in SkillCue, without an error.
    /// </summary>
    public static CombatCue AttackCue(HeroRoleId role) => role switch
    {
        HeroRoleId.Ridu => CombatCue.RiduAttack,
        HeroRoleId.Zidu => CombatCue.ZiduAttack,
        _ => CombatCue.NoxAttack,
    };

    public static CombatCue SkillCue(HeroRoleId role) => role switch
    {
        HeroRoleId.Ridu => CombatCue.RiduSkill,
        HeroRoleId.Zidu => CombatCue.ZiduSkill,
        _ => CombatCue.NoxSkill,
    };

    public static void ShowReviveBroken(IPartyMember fallen)
        => CombatVfx.Ring(ArenaFloor.Below(fallen.Position), new(1f, 0.22f, 0.42f), 1.1f, 0.14f);

    public static void ShowRevived(IPartyMember hero, Color accent)
    {
        CombatVfx.Ring(ArenaFloor.Below(hero.Position), accent, 1.8f, 0.3f);
        CombatVfx.Burst(hero.Visual.CenterVfxPosition, accent, 7, 1.5f);
    }
}
