/*
 * Composes the role effects out of the shared CombatVfx pieces: rings, trails, slashes, impacts
 * and bursts. Most methods follow one path: check the actor and the age, build Anchors for the
 * hero's points, take the presentation scale, then start the pieces, which run on their own. Nox's
 * thread and crystal burst are left to NoxStaffConduit and NoxCrystalImpact. The class keeps no
 * state. An age tells how long ago the effect began, so that one learned of late joins in the
 * middle or is dropped.
 */
namespace Pellwicks.Tovrin.CombatFx;

/// <summary>The signature effects of the three roles. The results tell whether the effect was shown.</summary>
public static class RoleSkillVfx
{
    /// <summary>
    /// Ages from which an effect is refused. In the three cast methods each lies a little above the
    /// longest piece: Zidu's shield lasts 0.95 seconds and its limit is 1.
    /// </summary>
    private const float LatestRidu = 0.72f, LatestZidu = 1f, LatestNox = 0.76f, LatestHit = 0.72f;

    private static readonly Color MarkColor = new(0.28f, 0.92f, 1f);

    /// <summary>The points of a hero where its effects begin; without a body, the places where it would have them.</summary>
    private readonly record struct Anchors(CharacterVisual? Visual, SceneObject Actor, float Scale)
    {
        public Vector3 Right => Actor.Right;
        public Vector3 Forward => Actor.Forward;
        /// <summary>
        /// Visual is tested at every read, so an actor without a body still gets a point, one unit
        /// above its position.
        /// </summary>
        public Vector3 Center => Visual.Exists() ? Visual.CenterVfxPosition : Actor.Position + Vectors.Up;
        public Vector3 Ground => Visual.Exists() ? Visual.GroundVfxPosition : ArenaFloor.Below(Actor.Position);

        /// <summary>
        /// The distance aside matters only without a body; then the hand is that far from the
        /// centre along the actor's right or left.
        /// </summary>
        public Vector3 Hand(bool right, float aside = 0.4f) => Visual.Exists() ? Visual.GetHandVfxPosition(right) : Beside(right, aside);

        public Vector3 Weapon(bool right, float aside = 0.4f) => Visual.Exists() ? Visual.GetWeaponVfxPosition(right) : Beside(right, aside);

        private Vector3 Beside(bool right, float aside) => Center + Right * (right ? aside : -aside);
    }

    /// <summary>Companions show smaller effects than the player's hero.</summary>
    public static float PresentationScale(SceneObject? actor)
        => !actor.Exists() || actor.Get<CoopCompanion>() == null ? 1f : actor.Scene.App.IsMobile ? 0.64f : 0.72f;

    /// <summary>
    /// Shows the preparation of a skill. The role picks the pieces and the ring's size, and the
    /// ring is drawn for all three.
    /// </summary>
    public static bool PlayWindup(CharacterVisual? visual, SceneObject? actor, HeroRoleId role, Color color,
        Vector3 direction, float duration, float presentationAge)
    {
        var age = MathF.Max(presentationAge, 0f);
        // The sign outlasts the wind-up by 0.1 seconds and lasts 0.16 at the least: a duration of
        // 0.5 gives 0.6, one of 0.02 gives 0.16.
        var lifetime = MathF.Max(0.16f, duration + 0.1f);
        if (!actor.Exists() || age >= lifetime)
            return false;

        var hero = new Anchors(visual, actor, PresentationScale(actor));
        var scale = hero.Scale;
        // The height is taken out of the aim, so the signs stand upright; the hero's own forward
        // serves when no flat direction is left.
        var forward = direction.FlatDirection(hero.Forward);
        var side = Vector3.Cross(Vectors.Up, forward).Normalized();
        float ring;
        switch (role)
        {
            case HeroRoleId.Ridu:
                CombatVfx.RoleEffect(CombatVfxSlot.RiduMoonfall, hero.Ground + Vectors.Up * 0.06f, FlatWith(actor), 1.12f * scale, color,
                    lifetime, age);
                // Both trails lead to points near this one, before the chest, 0.18 to either side
                // of it.
                var crossing = hero.Center + forward * 0.48f + Vectors.Up * 0.08f;
                CombatVfx.WeaponTrail(hero.Weapon(false, 0.38f), crossing - side * 0.18f, color, 0.085f * scale, lifetime, age);
                CombatVfx.WeaponTrail(hero.Weapon(true, 0.38f), crossing + side * 0.18f, color.Lighten(0.42f), 0.085f * scale, lifetime, age);
                ring = 1.15f;
                break;
            case HeroRoleId.Zidu:
                var shield = hero.Center + forward * 0.62f + Vectors.Up * 0.02f;
                CombatVfx.RoleEffect(CombatVfxSlot.ZiduAegis, shield, Rotations.Look(forward), 0.82f * scale, color, lifetime, age);
                CombatVfx.WeaponTrail(hero.Hand(false, 0.38f), shield, color, 0.13f * scale, lifetime, age);
                CombatVfx.WeaponTrail(shield - side * (0.42f * scale), shield + side * (0.42f * scale), color.Lighten(0.35f),
                    0.07f * scale, lifetime, age);
                ring = 1.05f;
                break;
            default:
                // The thread needs a staff to start from, so without a body a rune effect beside
                // the centre stands for it. What Windup returns is ignored: the ring follows and
                // the method reports true even if the thread was refused.
                if (visual.Exists())
                    NoxStaffConduit.Windup(visual, forward, color, lifetime, age);
                else
                    CombatVfx.RoleEffect(CombatVfxSlot.NoxVoidRune, hero.Hand(true, 0.38f) + forward * 0.18f, Rotations.Look(forward),
                        0.72f * scale, color, lifetime, age);
                ring = 0.82f;
                break;
        }

        CombatVfx.Ring(hero.Ground, color, ring * scale, lifetime, age);
        return true;
    }

    /// <summary>Moonfall: blades cross all around the hero.</summary>
    public static bool PlayRidu(CharacterVisual? visual, SceneObject? actor, Color color, float radius,
        float presentationAge)
    {
        // The raw age will do for this test, since a negative one is below the limit; the next
        // step raises it to 0.
        if (!actor.Exists() || presentationAge >= LatestRidu)
            return false;
        var age = MathF.Max(presentationAge, 0f);
        var hero = new Anchors(visual, actor, PresentationScale(actor));
        var scale = hero.Scale;
        // The blades' reach follows the skill's radius: radius 3 at full scale gives 1.2 to each
        // side.
        var reach = radius * 0.4f * scale;
        var (center, forward) = (hero.Center, hero.Forward);
        CombatVfx.RoleEffect(CombatVfxSlot.RiduMoonfall, hero.Ground + Vectors.Up * 0.08f, FlatWith(actor), scale * radius, color, 0.68f, age,
            particleDensity: 0.5f, playbackSpeed: 1.6f, emissionScale: 0.65f);

        var ahead = center + forward * (0.58f * reach) + Vectors.Up * 0.12f;
        Vector3 left = ahead - hero.Right * reach, right = ahead + hero.Right * reach;
        Vector3 leftBlade = hero.Weapon(false, 0.42f), rightBlade = hero.Weapon(true, 0.42f);
        CombatVfx.WeaponTrail(leftBlade, left, color, 0.135f * scale, 0.22f, age);
        CombatVfx.WeaponTrail(rightBlade, right, color, 0.135f * scale, 0.22f, age);
        // On desktop each blade gets a second, thinner trail to the opposite side, so that the
        // four cross. Mobile does without them.
        if (!actor.Scene.App.IsMobile)
        {
            CombatVfx.WeaponTrail(leftBlade, right - forward * 0.2f, color.Lighten(0.3f), 0.085f * scale, 0.18f, age);
            CombatVfx.WeaponTrail(rightBlade, left - forward * 0.2f, color.Lighten(0.3f), 0.085f * scale, 0.18f, age);
        }

        CombatVfx.Slash(center + forward * 0.5f, color, 1, radius * 0.5f * scale, 0.13f, age);
        CombatVfx.Slash(center + forward * 0.56f, color.Lighten(0.36f), 2, radius * 0.46f * scale, 0.13f, age);
        CombatVfx.Ring(hero.Ground, color, scale * radius, 0.3f, age, particleDensity: 0.45f, playbackSpeed: 2f, emissionScale: 0.6f);
        // Like the ring and the area effect, the burst runs faster and thinner than normal,
        // through the playback, density and emission factors.
        CombatVfx.Burst(center + forward * 0.4f, color.Lighten(0.28f), CountFor(scale, 5, 8), radius * 0.36f * scale, 0.22f, age,
            particleDensity: 0.3f, playbackSpeed: 2.2f, emissionScale: 0.5f);
        // True means that the pieces were requested; the results of the single pieces are not
        // looked at.
        return true;
    }

    /// <summary>Aegis Pulse: a shield of light opens before the hero.</summary>
    public static bool PlayZidu(CharacterVisual? visual, SceneObject? actor, Color color, float radius,
        float presentationAge)
    {
        if (!actor.Exists() || presentationAge >= LatestZidu)
            return false;
        var age = MathF.Max(presentationAge, 0f);
        var hero = new Anchors(visual, actor, PresentationScale(actor));
        var scale = hero.Scale;
        var shield = actor.Position + hero.Forward * 0.95f + Vectors.Up * 0.42f; // its lower edge stands on the floor
        // Half the width and half the height of the shield. The trails below run from minus to
        // plus these, so the cross is 1.4 wide and 1.44 high at full scale.
        Vector3 across = hero.Right * (0.7f * scale), upward = Vectors.Up * (0.72f * scale);
        CombatVfx.RoleEffect(CombatVfxSlot.ZiduAegis, shield, actor.Rotation, 2.15f * scale, color, 0.95f, age,
            particleDensity: 0.55f, playbackSpeed: 1.5f, emissionScale: 0.65f);
        // The widest trail ties the shield to the left hand that raises it.
        CombatVfx.WeaponTrail(hero.Hand(false), shield, color, 0.24f * scale, 0.24f, age);
        CombatVfx.WeaponTrail(shield - across, shield + across, color.Lighten(0.25f), 0.11f * scale, 0.34f, age);
        CombatVfx.WeaponTrail(shield - upward, shield + upward, color.Lighten(0.42f), 0.11f * scale, 0.34f, age);
        // Two diagonals over the cross, flattened to 0.55 of the height; left out on mobile.
        if (!actor.Scene.App.IsMobile)
        {
            CombatVfx.WeaponTrail(shield - across - upward * 0.55f, shield + across + upward * 0.55f, color, 0.07f, 0.28f, age);
            CombatVfx.WeaponTrail(shield + across - upward * 0.55f, shield - across + upward * 0.55f, color, 0.07f, 0.28f, age);
        }

        CombatVfx.Impact(shield + hero.Forward * 0.16f, color.Lighten(0.25f), 0.42f * scale, 0.16f, age);
        CombatVfx.Ring(hero.Ground, color, scale * radius, 0.45f, age, particleDensity: 0.42f, playbackSpeed: 1.9f, emissionScale: 0.6f);
        CombatVfx.Burst(shield, color, CountFor(scale, 5, 7), radius * 0.32f * scale, 0.22f, age,
            particleDensity: 0.35f, playbackSpeed: 2.2f, emissionScale: 0.5f);
        return true;
    }

    /// <summary>Rift Rune: a frame of light around the hand that casts it.</summary>
    public static bool PlayNoxCast(CharacterVisual? visual, SceneObject? actor, Vector3 direction, Color color,
        float scale, float presentationAge)
    {
        if (!actor.Exists() || presentationAge >= LatestNox)
            return false;
        var age = MathF.Max(presentationAge, 0f);
        // Here the aim keeps its height, unlike in PlayWindup, so the frame tilts with a shot up
        // or down. An aim of almost no length falls back to the actor's forward.
        var way = direction.LengthSquared() > 0.01f ? direction.Normalized() : actor.Forward;
        var hero = new Anchors(visual, actor, PresentationScale(actor));
        var size = hero.Scale * scale;
        // Without a body the cast starts at the centre itself, not beside it.
        var hand = visual.Exists() ? hero.Hand(true) : hero.Center;
        // The thread ends a short way before the hand, 0.6 for a companion and 0.7 for others. A
        // refusal by the conduit does not stop the rest.
        if (visual.Exists())
            NoxStaffConduit.Fire(visual, hand + way * (actor.Get<CoopCompanion>() != null ? 0.6f : 0.7f), way, color, skill: true, age);

        var center = hand + way * 0.18f;
        CombatVfx.RoleEffect(CombatVfxSlot.NoxVoidRune, center, Rotations.Look(way), size, color, 0.72f, age);
        var across = Vector3.Cross(Vectors.Up, way);
        // For a nearly vertical aim the cross product with up almost vanishes and could not be
        // normalised, so the actor's right is used.
        across = across.LengthSquared() < 0.01f ? actor.Right : across.Normalized();
        var upward = Vector3.Cross(way, across).Normalized();
        // A square on mobile, a hexagon elsewhere; one trail is drawn for each edge.
        var corners = actor.Scene.App.IsMobile ? 4 : 6;
        for (var i = 0; i < corners; i++)
            CombatVfx.WeaponTrail(Corner(i), Corner(i + 1), color, 0.065f, 0.3f, age);

        CombatVfx.Impact(center, color.Lighten(0.38f), 0.48f * size, 0.16f, age);
        CombatVfx.Ring(hero.Ground, color, 0.82f * size, 0.18f, age);
        return true;

        Vector3 Corner(int number)
        {
            // The remainder closes the frame: with 6 corners, number 6 is corner 0 again, so the
            // last edge ends exactly where the first began.
            var (sin, cos) = MathF.SinCos(MathF.Tau * (number % corners) / corners);
            return center + (across * cos + upward * sin) * (0.42f * size);
        }
    }

    /// <summary>The third blow of the combo.</summary>
    public static void PlayRiduBasicFinisher(CharacterVisual? visual, SceneObject? actor, Vector3 contact,
        Color color)
    {
        if (!actor.Exists())
            return;
        var hero = new Anchors(visual, actor, PresentationScale(actor));
        var scale = hero.Scale;
        // The left blade's trail ends to the right of the contact and the right one's to the left,
        // so the two cross before the enemy.
        CombatVfx.WeaponTrail(hero.Weapon(false), contact + hero.Right * 0.34f, color.Lighten(0.45f), 0.14f * scale, 0.2f);
        CombatVfx.WeaponTrail(hero.Weapon(true), contact - hero.Right * 0.34f, color, 0.14f * scale, 0.2f);
        CombatVfx.Slash(contact + Vectors.Up * 0.06f, Color.White, 3, 1.95f * scale);
        CombatVfx.Ring(ArenaFloor.Below(contact, 0.06f), color, 0.82f * scale, 0.14f);
        CombatVfx.Burst(contact, color.Lighten(0.62f), CountFor(scale, 5, 8), 1.7f * scale);
    }

    /// <summary>
    /// The given scale multiplies that of the presentation, so a companion's blow stays smaller at
    /// the same strength. No age is passed on: the pieces start from their beginning.
    /// </summary>
    public static void PlayZiduBasicImpact(CharacterVisual? visual, SceneObject? actor, Vector3 contact, Color color,
        float scale)
    {
        if (!actor.Exists())
            return;
        var hero = new Anchors(visual, actor, PresentationScale(actor));
        var size = hero.Scale * scale;
        CombatVfx.RoleEffect(CombatVfxSlot.ZiduAegis, contact, actor.Rotation, 1.05f * size, color, 0.32f);
        CombatVfx.WeaponTrail(hero.Weapon(false), contact, color, 0.18f * size, 0.22f);
        CombatVfx.WeaponTrail(contact - hero.Right * 0.58f, contact + hero.Right * 0.58f, color.Lighten(0.36f), 0.095f * size, 0.18f);
        CombatVfx.Ring(ArenaFloor.Below(contact, 0.06f), color.Lighten(0.28f), 1.15f * size, 0.2f);
        // The count depends on the platform alone; here the scale changes just the reach of the
        // burst.
        CombatVfx.Burst(contact, color, actor.Scene.App.IsMobile ? 4 : 6, 1.25f * size);
    }

    /// <param name="awayDirection">The way of the blow that the shield stops.</param>
    /// <param name="strength">0 to 1.</param>
    public static void PlayZiduGuardImpact(CharacterVisual? visual, SceneObject? actor, Vector3 awayDirection,
        Color color, float strength, float presentationAge)
    {
        if (!actor.Exists())
            return;
        var hero = new Anchors(visual, actor, PresentationScale(actor));
        var scale = hero.Scale;
        // Flattened, so the shield stands upright even if the blow came from above; without a flat
        // direction it follows the hero's forward.
        var away = awayDirection.FlatDirection(hero.Forward);
        // Moved from the left weapon against the way of the blow, so that the flash lies before
        // the shield and, turned by the opposite direction, faces the blow.
        var point = hero.Weapon(false) - away * 0.12f;
        Vector3 across = hero.Right * (0.34f * scale), upward = Vectors.Up * (0.36f * scale);
        CombatVfx.RoleEffect(CombatVfxSlot.ZiduAegis, point, Rotations.Look(-away), 0.68f * scale, color.Lighten(0.3f), 0.24f, presentationAge);
        // The flash grows with the strength from 0.36 to 0.58, before the scale.
        CombatVfx.Impact(point, color.Lighten(0.68f), (0.36f + 0.22f * strength) * scale, 0.16f, presentationAge);
        CombatVfx.WeaponTrail(point - across, point + across, color, 0.065f * scale, 0.16f, presentationAge);
        CombatVfx.WeaponTrail(point - upward, point + upward, Color.White, 0.05f * scale, 0.14f, presentationAge);
        CombatVfx.Burst(point, color, actor.Scene.App.IsMobile ? 3 : 5, 0.75f * scale, 0.22f, presentationAge);
    }

    /// <summary>
    /// Drops the returned impact, so a caller cannot tell whether the budget or the limit of
    /// crystals refused it.
    /// </summary>
    public static void PlayNoxDetonation(Vector3 position, Vector3 incomingDirection, Color color, bool empowered,
        float presentationAge) => NoxCrystalImpact.Play(position, incomingDirection, color, empowered, presentationAge);

    /// <summary>All three roles have struck the same enemy: their colours meet.</summary>
    public static void PlayTriadSynergy(Vector3 position, float scale)
    {
        // The first three entries are used by position, so the catalogue must hold at least three;
        // their order decides which colour gets which ring.
        var roles = HeroRoleCatalog.All;
        var ground = ArenaFloor.Below(position);
        var radius = 2.15f * scale;
        CombatVfx.Ring(ground, roles[0].AccentColor, radius, 0.34f);
        // The rings lie 0.08 apart in height and narrow to 0.76 and 0.5 of the radius, so that
        // they do not cover one another.
        CombatVfx.Ring(ground + Vectors.Up * 0.08f, roles[1].AccentColor, 0.76f * radius, 0.3f);
        CombatVfx.Ring(ground + Vectors.Up * 0.16f, roles[2].AccentColor, 0.5f * radius, 0.26f);
        // Three trails make a closed triangle: corners at 0, 120 and 240 degrees, and the last
        // trail ends at 360, where the first began.
        for (var i = 0; i < 3; i++)
            CombatVfx.WeaponTrail(position + Vectors.Forward.Turned(120f * i) * radius, position + Vectors.Forward.Turned(120f * (i + 1)) * radius,
                roles[i].AccentColor, 0.11f * scale, 0.5f);

        CombatVfx.Impact(position, Color.White, 1.15f * scale);
        // There is no actor to ask here, so the platform comes from the running app.
        CombatVfx.Burst(position, roles[2].AccentColor.Lighten(0.55f), App.Current.IsMobile ? 8 : 14, 2.8f * scale);
        CombatCameraFeedback.Impulse(0.18f, 0.24f, 2.1f * scale, 0.04f);
    }

    /// <summary>What another player's skill did to an enemy.</summary>
    public static bool PlayNetworkHitResult(HeroRoleId role, NetworkRoleSkillHitResult result, Vector3 position,
        Vector3 direction, Color color, float presentationAge)
    {
        var age = MathF.Max(presentationAge, 0f);
        if (age >= LatestHit)
            return false;
        // No actor is known here, so a direction without a flat part falls back to the world's
        // forward.
        var way = direction.FlatDirection(Vectors.Forward);
        var ground = ArenaFloor.Below(position);
        var isMobile = App.Current.IsMobile;
        // The result is matched before the role: a knockback or a consumed mark looks the same
        // whoever caused it, apart from the colour. Only a plain impact goes on to the role cases,
        // so these must stay below the first two.
        switch (result, role)
        {
            case (NetworkRoleSkillHitResult.Knockback, _):
                ShowShield(0.72f, 0.38f, 0.42f, 0.62f, 1.3f, 0.24f);
                break;
            case (NetworkRoleSkillHitResult.RiftMarkConsumed, _):
                var side = Vector3.Cross(Vectors.Up, way).Normalized() * 0.72f;
                CombatVfx.Ring(ground, MarkColor, 2.4f, 0.28f, age, critical: true);
                CombatVfx.Burst(position, Color.White, isMobile ? 5 : 7, 2f, 0.24f, age, critical: true);
                CombatVfx.WeaponTrail(position - side, position + side, color, 0.08f, 0.3f, age);
                break;
            case (_, HeroRoleId.Zidu):
                ShowShield(0.82f, 0.42f, 0.38f, 0.68f, 1.45f, 0.26f);
                break;
            case (_, HeroRoleId.Nox):
                // The crystal may be refused by its own shorter lifetime of 0.54 seconds or by the
                // budget; this method still returns true.
                PlayNoxDetonation(position, way, color, empowered: true, age);
                break;
            // Reached by a plain impact of Ridu.
            default:
                CombatVfx.Slash(position, color, 2, 1.55f, 0.18f, age, critical: true);
                CombatVfx.Burst(position, color.Lighten(0.58f), isMobile ? 4 : 6, 1.5f, 0.22f, age, critical: true);
                break;
        }

        return true;

        // Shared by the knockback and Zidu's impact, which differ just in numbers. It takes
        // position, way, colour and age from the method around it, so these must be set before the
        // switch.
        void ShowShield(float scale, float lifetime, float whiteness, float impact, float ring, float ringSeconds)
        {
            CombatVfx.RoleEffect(CombatVfxSlot.ZiduAegis, position, Rotations.Look(way), scale, color, lifetime, age);
            CombatVfx.Impact(position, color.Lighten(whiteness), impact, 0.18f, age, critical: true);
            CombatVfx.Ring(ground, color, ring, ringSeconds, age, critical: true);
        }
    }

    /// <summary>Lying on the ground, turned as the hero is.</summary>
    private static Quaternion FlatWith(SceneObject actor) => Rotations.Euler(90f, actor.Rotation.ToEuler().Y, 0f);

    /// <summary>
    /// Scales the number of particles and rounds it, but keeps at least 3, so small companions
    /// still show a burst. Counts 5 and 8 give 6 on desktop at scale 0.72 (5.76 rounded) and 3 on
    /// mobile at 0.64 (3.2 rounded).
    /// </summary>
    private static int CountFor(float scale, int mobile, int desktop)
        => Math.Max(3, Maths.RoundToInt(scale * (App.Current.IsMobile ? mobile : desktop)));
}
