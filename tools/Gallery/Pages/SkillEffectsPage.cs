/*
 * Lists the effects of the heroes' skills and blows as requests, which the base page calls with
 * the ground point of each place. Most entries go through Windup, Skill or Blow, which add a hero,
 * set its pose and then play the effect on it; the others play at a bare point. The base page
 * makes all requests once, Shown seconds before the picture, so the late variant needs only a
 * larger Shown to catch the effects further on.
 */
namespace Pellwicks.Tovrin.Gallery;

/// <summary>What the heroes' skills and special blows look like around them.</summary>
public class SkillEffectsPage : RequestsPage
{
    private const float Yaw = 115f; // seen from the side

    private static readonly Color Ridu = HeroRoleCatalog.Get(HeroRoleId.Ridu).AccentColor;
    private static readonly Color Zidu = HeroRoleCatalog.Get(HeroRoleId.Zidu).AccentColor;
    private static readonly Color Nox = HeroRoleCatalog.Get(HeroRoleId.Nox).AccentColor;

    /// <summary>
    /// Twelve requests in four columns make three rows, each place 4.65 units wide.
    /// </summary>
    protected override int Columns => 4;

    /// <summary>
    /// Every read builds a new array; the base page reads it once, in Created, and keeps the
    /// result. The order sets both the letter, from A to L, and the place.
    /// </summary>
    protected override (string, Action<Vector3>)[] Requests =>
    [
        ("Ridu winds up", at => Windup(HeroRoleId.Ridu, at)),
        ("Moonfall", at => Skill(HeroRoleId.Ridu, at, (hero, _) => RoleSkillVfx.PlayRidu(hero, hero.Owner, Ridu, 4f, 0f))),
        ("Ridu's third blow", at => Blow(HeroRoleId.Ridu, at, (hero, contact) =>
        {
            // The blow consists of three effects that start together at one contact point.
            RoleSkillVfx.PlayRiduBasicFinisher(hero, hero.Owner, contact, Ridu);
            CombatVfx.RoleImpact(HeroRoleId.Ridu, contact, ArenaFloor.Below(contact), hero.Forward, Ridu, 1.06f);
            CombatVfx.Slash(contact, Ridu, 3, 1.68f);
        })),
        ("Three roles at once", at => RoleSkillVfx.PlayTriadSynergy(at + Vectors.Up, 0.8f)),
        ("Zidu winds up", at => Windup(HeroRoleId.Zidu, at)),
        ("Aegis Pulse", at => Skill(HeroRoleId.Zidu, at, (hero, _) => RoleSkillVfx.PlayZidu(hero, hero.Owner, Zidu, 4.6f, 0f))),
        ("Zidu's blow", at => Blow(HeroRoleId.Zidu, at, (hero, contact) =>
        {
            RoleSkillVfx.PlayZiduBasicImpact(hero, hero.Owner, contact, Zidu, 1f);
            CombatVfx.RoleImpact(HeroRoleId.Zidu, contact, ArenaFloor.Below(contact), hero.Forward, Zidu, 1.08f);
        })),
        ("Zidu guards", at => Blow(HeroRoleId.Zidu, at,
            (hero, _) => RoleSkillVfx.PlayZiduGuardImpact(hero, hero.Owner, -hero.Forward, Zidu, 0.8f, 0f))),
        ("Nox winds up", at => Windup(HeroRoleId.Nox, at)),
        ("Rift Rune", at => Skill(HeroRoleId.Nox, at, (hero, _) => RoleSkillVfx.PlayNoxCast(hero, hero.Owner, hero.Forward, Nox, 1.4f, 0f))),
        ("Nox's rune hits", at => NoxCrystalImpact.Play(at + Vectors.Up, Vectors.Right, Nox, skill: false, 0f)),
        ("Nox's skill hits", at => NoxCrystalImpact.Play(at + Vectors.Up, Vectors.Right, Nox, skill: true, 0f)),
    ];

    private void Windup(HeroRoleId role, Vector3 at)
    {
        var hero = AddHero(role, at, Yaw);
        hero.PlaySkill(0f);
        RoleSkillVfx.PlayWindup(hero, hero.Owner, role, HeroRoleCatalog.Get(role).AccentColor, hero.Forward, 0.3f, 0f);
    }

    /// <summary>
    /// Passes on the hero and a point 1.2 units in front of it. The skills in the list ignore the
    /// point and take their place from the hero.
    /// </summary>
    private void Skill(HeroRoleId role, Vector3 at, Action<CharacterVisual, Vector3> show)
    {
        var hero = AddHero(role, at, Yaw);
        hero.PlaySkill(0.2f);
        show(hero, hero.Position + hero.Forward * 1.2f);
    }

    /// <summary>
    /// The contact point is measured from the hero's own position and facing, so it turns with Yaw.
    /// </summary>
    private void Blow(HeroRoleId role, Vector3 at, Action<CharacterVisual, Vector3> show)
    {
        var hero = AddHero(role, at, Yaw);
        hero.PlayAttack(3, 0.1f);
        show(hero, hero.Position + hero.Forward * 1.2f);
    }
}

/// <summary>The same a little later, when they let go.</summary>
public sealed class LateSkillEffectsPage : SkillEffectsPage
{
    /// <summary>
    /// With the picture at 1 second, the requests go out at 0.8 instead of 0.93.
    /// </summary>
    protected override float Shown => 0.2f;
}
