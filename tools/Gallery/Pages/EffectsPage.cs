/*
 * Lists the effects as pairs of a label and a call, which takes the place on the ground where the
 * effect should appear. The calls go to CombatVfx with fixed sizes and colours, so two pictures
 * differ only when the effects do. The later page inherits the whole list and changes only the
 * time, and an effect added here therefore appears on both.
 */
namespace Pellwicks.Tovrin.Gallery;

/// <summary>Every effect that the fight asks for, in its first moments.</summary>
public class EffectsPage : RequestsPage
{
    /// <summary>
    /// Taken from the catalog, so the effects follow the heroes' colours when these change.
    /// </summary>
    private static readonly Color Ridu = HeroRoleCatalog.Get(HeroRoleId.Ridu).AccentColor;
    private static readonly Color Zidu = HeroRoleCatalog.Get(HeroRoleId.Zidu).AccentColor;
    private static readonly Color Nox = HeroRoleCatalog.Get(HeroRoleId.Nox).AccentColor;

    /// <summary>
    /// Filled by an initialiser, which cannot reach the page itself: the calls may use only their
    /// argument and static members such as the colours, Chest and Hit. Creating the list spawns
    /// nothing; an effect starts when its call is invoked with a place. Rings, footsteps and deaths
    /// take the ground as it is, while blows and bursts are raised to the chest.
    /// </summary>
    protected override (string, Action<Vector3>)[] Requests { get; } =
    [
        ("Ring", at => CombatVfx.Ring(at, Zidu, 1.2f)),
        ("Burst", at => CombatVfx.Burst(Chest(at), Nox, 6, 1.2f)),
        ("Impact", at => CombatVfx.Impact(Chest(at), Zidu)),
        ("Slash 1", at => CombatVfx.Slash(Chest(at), Ridu, 1, 1.2f)),
        ("Slash 2", at => CombatVfx.Slash(Chest(at), Ridu, 2, 1.2f)),
        ("Slash 3", at => CombatVfx.Slash(Chest(at), Ridu, 3, 1.4f)),
        ("Weapon trail", at => CombatVfx.WeaponTrail(Chest(at) - Vectors.Right, Chest(at) + Vectors.Right, Ridu)),
        ("Whiff", at => CombatVfx.Whiff(Chest(at) - Vectors.Right, Vectors.Right, Ridu, 2f, 0.12f)),
        ("Footstep", at => CombatVfx.Footstep(at, Vectors.Right, Zidu, 0.3f)),
        ("Flesh", at => Hit(at, EnemySurfaceType.Flesh)),
        ("Armor", at => Hit(at, EnemySurfaceType.Armor)),
        ("Stone", at => Hit(at, EnemySurfaceType.Stone)),
        ("Rift", at => Hit(at, EnemySurfaceType.Rift)),
        ("Shield", at => Hit(at, EnemySurfaceType.Shield)),
        ("Death", at => CombatVfx.SurfaceDeath(at, Vectors.Right, EnemySurfaceType.Rift, boss: false, stage: 0)),
        ("Small death", at => CombatVfx.SurfaceDeath(at, Vectors.Right, EnemySurfaceType.Flesh, boss: false, stage: 0, compact: true)),
        ("Ridu's blow", at => CombatVfx.RoleImpact(HeroRoleId.Ridu, Chest(at), at, Vectors.Right, Ridu)),
        ("Zidu's blow", at => CombatVfx.RoleImpact(HeroRoleId.Zidu, Chest(at), at, Vectors.Right, Zidu)),
        ("Guarded", at => CombatVfx.SurvivalResult(NetworkSurvivalOutcome.Guarded, at, Chest(at), Zidu)),
        ("Dodged", at => CombatVfx.SurvivalResult(NetworkSurvivalOutcome.Dodged, at, Chest(at), Ridu)),
        ("Hit", at => CombatVfx.SurvivalResult(NetworkSurvivalOutcome.Hit, at, Chest(at), Ridu)),
        ("Moonfall", at => CombatVfx.RoleEffect(CombatVfxSlot.RiduMoonfall, at, Rotations.Euler(90f, 0f, 0f), 1.6f, Ridu, 0.68f)),
        ("Aegis", at => CombatVfx.RoleEffect(CombatVfxSlot.ZiduAegis, Chest(at), Quaternion.Identity, 1.6f, Zidu, 0.95f)),
        ("Void rune", at => CombatVfx.RoleEffect(CombatVfxSlot.NoxVoidRune, Chest(at), Quaternion.Identity, 1.4f, Nox, 0.72f)),
    ];

    /// <summary>
    /// One unit up, so (2, 0, 3) becomes (2, 1, 3). The weapon trail runs from one unit left of
    /// this point to one unit right of it.
    /// </summary>
    private static Vector3 Chest(Vector3 ground) => ground + Vectors.Up;

    /// <summary>
    /// Strength, direction and poise are the same for every surface, so the entries differ by
    /// surface alone.
    /// </summary>
    private static void Hit(Vector3 at, EnemySurfaceType surface)
        => CombatVfx.SurfaceImpact(Chest(at), Vectors.Right, surface, 0.8f, poiseBroken: false);
}

/// <summary>The same a little later, when they let go.</summary>
public sealed class LateEffectsPage : EffectsPage
{
    /// <summary>
    /// Replaces the time of the base page; the requests themselves stay the same.
    /// </summary>
    protected override float Shown => 0.19f;
}
