/*
 * Circles a set of small shapes around the hero and puts one more on the weapon or hand, as long
 * as the hero's bonus is ready and the hero is not defeated. Step builds the shapes for the
 * current role when there are none or the role has changed, then shows or hides their root and
 * moves them. All motion comes from one phase in degrees and the clock. Without a PlayerHero on
 * the same object nothing is built.
 */
namespace Pellwicks.Tovrin.CombatFx;

/// <summary>Signs that circle the hero while a perfect dodge waits to be used, and a light on the weapon that will use it.</summary>
public sealed class PerfectDodgeRewardAura : Component
{
    /// <summary>What circles a hero, and how.</summary>
    private sealed record Look(int Count, Primitive Shape, Vector3 Size, float DegreesPerSecond, float Radius, float BobFactor, float Bob,
        Vector2 Tilt, Primitive Socket, float SocketSize);

    /// <summary>
    /// Indexed by the number of the role, so the order here must follow that of HeroRoleId.
    /// </summary>
    private static readonly Look[] Looks = // one for each role
    [
        new(5, Primitive.Cube, new(0.08f, 0.28f, 0.045f), 190f, 0.58f, 1.5f, 0.16f, new(35f, 45f), Primitive.Sphere, 0.13f),
        new(6, Primitive.Cube, new(0.2f, 0.34f, 0.055f), 70f, 0.72f, 2f, 0.08f, new(0f, 12f), Primitive.Cube, 0.18f),
        new(3, Primitive.Cylinder, new(0.16f, 0.018f, 0.16f), 135f, 0.5f, 1.5f, 0.16f, new(35f, 45f), Primitive.Sphere, 0.13f),
    ];

    private readonly List<SceneObject> sigils = [];
    private PlayerHero? hero;
    private SceneObject? root;
    private SceneObject socket = null!;
    private HeroRoleId builtRole;
    private float phase; // degrees

    protected override void Created() => hero = Get<PlayerHero>();

    protected override void Step(float dt)
    {
        if (hero == null)
            return;
        if (root == null || builtRole != hero.Role.Id)
            Build(hero.Role);
        root.ActiveSelf = hero.IsPerfectDodgeBonusReady && !hero.IsDefeated;
        if (!root.ActiveSelf)
            return;

        var look = Looks[(int)builtRole];
        var visual = hero.Visual;
        var time = (float)Clock.Time;
        // The slowest follower turns at 0.45 of the phase and the others at 1, 1.5 or 2 times.
        // Twenty turns make 9, 20, 30 and 40 whole ones, so nothing jumps at the wrap.
        phase = Maths.Repeat(phase + look.DegreesPerSecond * dt, 360f * 20f); // whole turns of everything that follows it
        root.SetPlacement(visual.CenterVfxPosition, Quaternion.Identity);
        for (var i = 0; i < sigils.Count; i++)
        {
            var angle = (i * 360f / sigils.Count + phase) * Maths.DegreesToRadians;
            // The bob factor sets how often a sigil rises and sinks in one round, such as twice
            // for 2.
            var place = new Vector3(MathF.Cos(angle) * look.Radius, MathF.Sin(angle * look.BobFactor) * look.Bob, MathF.Sin(angle) * look.Radius);
            sigils[i].SetLocal(place, Rotations.Euler(look.Tilt.X, -35f * i - phase, look.Tilt.Y),
                look.Size * (1f + 0.12f * MathF.Sin(7f * time + i)));
        }

        // Nox has it at the right hand, Ridu at the right weapon and Zidu at the left one.
        socket.SetPlacement(builtRole == HeroRoleId.Nox ? visual.GetHandVfxPosition(true) : visual.GetWeaponVfxPosition(builtRole == HeroRoleId.Ridu),
            Rotations.Euler(0.45f * phase, phase, 0f));
        socket.LocalScale = new(look.SocketSize * (1f + 0.16f * MathF.Sin(9f * time)));
    }

    [MemberNotNull(nameof(root))]
    private void Build(HeroRoleDefinition role)
    {
        if (root != null)
            root.Destroy();
        // Step moves whatever is in this list, so the pieces of the former role must leave it.
        sigils.Clear();
        (builtRole, phase) = (role.Id, 0f);
        // Add hangs its pieces under root, so root has to be replaced before the first call.
        root = Scene.Create("Perfect Dodge Reward Aura", Owner);
        var look = Looks[(int)role.Id];
        for (var i = 0; i < look.Count; i++)
            sigils.Add(Add(look.Shape, $"{role.DisplayName} Reward Sigil {i + 1}", role.AccentColor));
        socket = Add(look.Socket, $"{role.DisplayName} Reward Socket", role.AccentColor.Lighten(0.48f));
    }

    private SceneObject Add(Primitive shape, string name, Color color)
    {
        var piece = Scene.CreatePrimitive(shape, name, root);
        var renderer = piece.Get<MeshRenderer>()!;
        renderer.CastsShadow = false;
        RuntimeMaterials.ApplyTint(renderer, color);
        return piece;
    }
}
