/*
 * Builds, places and animates the marks that show where a hero stands. The constructor hangs a
 * footprint with its shadow and runes on the hero, and an occlusion marker beside it;
 * CharacterVisual makes a new set whenever it is configured, and adds the aura if the role has
 * earned one. From then on PlaceOn sets the places in the world, Animate turns and scales, and
 * CharacterVisual switches the marks on and off.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>The marks below a hero, and the shards around one who has mastered its role.</summary>
internal sealed class HeroMarks
{
    private const float ShadowLift = 0.018f;
    private const float Lift = 0.042f; // above the ground, or the floor's plates would cover all marks but the shadow, which is a decal

    private readonly HeroRoleDefinition role;
    private readonly SceneObject shadow;

    /// <param name="ground">The height of the ground, as the hero measures.</param>
    public HeroMarks(SceneObject hero, HeroRoleDefinition role, float ground)
    {
        this.role = role;
        Footprint = hero.Scene.Create($"{role.DisplayName} Readability Footprint", hero);
        Footprint.LocalPosition = new(0f, ground + ShadowLift, 0f);
        shadow = AddShadow();
        AddRunes();
        // Decided once, here: a PlayerHero added to the hero later brings no locator until the
        // marks are built again.
        if (hero.Get<PlayerHero>() != null)
            Locator = CreateLocator();

        // A child of the hero and not of the footprint, so it can be shown by itself and neither
        // turns nor swells with the runes.
        OcclusionMarker = hero.Scene.CreatePrimitive(Primitive.Cylinder, "Occlusion Locator", hero);
        OcclusionMarker.SetLocal(new(0f, ground + 0.02f, 0f), Quaternion.Identity, new(0.82f, 0.012f, 0.82f));
        RuntimeMaterials.ApplyGlow(OcclusionMarker.Get<MeshRenderer>(), role.AccentColor, 1.5f);
        OcclusionMarker.ActiveSelf = false;
    }

    /// <summary>The shadow, and the role's runes that turn around it.</summary>
    public SceneObject Footprint { get; }

    /// <summary>An arrowhead that only the player's own hero has.</summary>
    public SceneObject? Locator { get; }

    /// <summary>Shown while scenery hides the hero.</summary>
    public SceneObject OcclusionMarker { get; }

    public SceneObject? MasteryAura { get; private set; }

    /// <summary>It hangs on the body, and goes with it.</summary>
    public void AddMasteryAura(SceneObject body, PellwickCosmeticId cosmetic)
    {
        MasteryAura = body.Scene.Create("Mastery Aura", body);
        MasteryAura.LocalPosition = new(0f, 0.18f, 0f);
        var color = PellwickCosmeticCatalog.Accent(role, cosmetic).Lighten(0.22f);
        // Even places sit 0.09 higher than odd ones, which makes the ring zigzag.
        foreach (var place in RingPlace.All(6))
            AddMark(MasteryAura, "Mastery Crystal Shard", place.At(0.64f, place.IsEven ? 0.08f : -0.01f),
                new(18f, -place.Degrees, 45f), new(0.035f, 0.13f, 0.03f), color, 0.42f);
    }

    /// <summary>
    /// The footprint has to move first, because it carries the shadow along. The shadow then gets
    /// its own height in the world, 0.024 below the footprint.
    /// </summary>
    public void PlaceOn(Vector3 ground)
    {
        Footprint.Position = OcclusionMarker.Position = ground + Vectors.Up * Lift;
        shadow.Position = ground + Vectors.Up * ShadowLift;
    }

    public void Animate(float dt, float footprintScale)
    {
        MasteryAura?.Rotate(0f, 42f * dt, 0f);
        // Set anew and not multiplied, so pulses don't pile up: a guard in a busy fight gives 1 +
        // 0.045 + 0.045 = 1.09 for as long as it lasts.
        Footprint.LocalScale = new(footprintScale);
        Footprint.Rotate(0f, role.Id.Pick(-9f, 5f, 18f) * dt, 0f);
        // Has to follow the turn above, or the arrowhead would lag one step behind.
        Locator?.LocalRotation = Quaternion.Inverse(Footprint.LocalRotation); // keeps the hero's heading
    }

    /// <summary>
    /// Shadow, runes and locator are children of the footprint and go with it; the aura is left to
    /// the body.
    /// </summary>
    public void Destroy()
    {
        Footprint.Destroy();
        OcclusionMarker.Destroy();
    }

    private SceneObject AddShadow()
    {
        var shadow = Footprint.Scene.CreatePrimitive(Primitive.Cylinder, "Contact Shadow", Footprint);
        shadow.LocalScale = new(0.48f, 0.006f, 0.48f);
        RuntimeMaterials.ApplyContactShadow(shadow.Get<MeshRenderer>());
        return shadow;
    }

    private void AddRunes()
    {
        var (count, radius, length, width, glow) = role.Id switch
        {
            HeroRoleId.Ridu => (8, 0.62f, 0.16f, 0.045f, 0.58f),
            HeroRoleId.Zidu => (4, 0.69f, 0.22f, 0.075f, 0.58f),
            _ => (6, 0.62f, 0.12f, 0.055f, 0.75f),
        };
        // The length lies along X, which points outward, so the runes stand like spokes: those of
        // Ridu reach from 0.54 to 0.70.
        foreach (var place in RingPlace.All(count))
            AddMark(Footprint, $"{role.DisplayName} Ground Rune {place.Index + 1}", place.At(radius, 0.012f), place.XOutward,
                new(length, 0.012f, width), role.AccentColor.Lighten(0.18f), glow);
    }

    private SceneObject CreateLocator()
    {
        var locator = Footprint.Scene.Create("Local Hero Locator", Footprint);
        // Two mirrored bars behind the hero. Half a bar is 0.19 long and spans about 0.127
        // sideways at 42 degrees, so with their middles at 0.13 the inner ends almost meet.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            AddMark(locator, side < 0f ? "Left" : "Right", new(0.13f * side, 0.014f, -0.86f), new(0f, 42f * side, 0f),
                new(0.055f, 0.012f, 0.38f), role.AccentColor.Lighten(0.62f), 0.7f);
        return locator;
    }

    private static void AddMark(SceneObject parent, string name, Vector3 place, Vector3 euler, Vector3 size, Color color, float glow)
    {
        var mark = parent.Scene.CreatePrimitive(Primitive.Cube, name, parent);
        mark.SetLocal(place, Rotations.Euler(euler), size);
        RuntimeMaterials.ApplyGlow(mark.Get<MeshRenderer>(), color, glow);
    }
}
