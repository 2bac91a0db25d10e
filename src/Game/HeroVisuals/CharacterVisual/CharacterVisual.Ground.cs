/*
 * Builds the flat marks under a hero and the crystal ring of a mastered role, and keeps them
 * moving. The Build methods create the scene objects and keep them in fields; TurnGroundRunes then
 * turns the runes and the aura by the time passed, and skips what does not exist. Runes and
 * occlusion marker take their height from GroundHeight, which reads the model's ground anchor or
 * returns the fallback it was given. The locator hangs on the runes, so it has to be turned
 * against them.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

// The marks below a hero, and the shards around one who has mastered its role.
public sealed partial class CharacterVisual
{
    private SceneObject? readabilityFootprint;
    private SceneObject? localHeroLocator;
    private SceneObject? visibilityMarker;
    private SceneObject? masteryAura;

    private void BuildReadabilityFootprint()
    {
        if (readabilityFootprint.Exists())
            readabilityFootprint.Destroy();
        var name = role!.DisplayName;
        readabilityFootprint = Scene.Create($"{name} Readability Footprint", Owner);
        // Without a ground anchor GroundHeight returns -0.9, which puts the runes at -0.882. The
        // 0.018 lifts them out of the plane of the ground.
        readabilityFootprint.LocalPosition = new(0f, GroundHeight(-SoleDepth) + 0.018f, 0f);
        localHeroLocator = null;

        var shadow = Scene.CreatePrimitive(Primitive.Cylinder, "Contact Shadow", readabilityFootprint);
        shadow.LocalScale = new(0.48f, 0.006f, 0.48f);
        RuntimeMaterials.ApplyContactShadow(shadow.Get<MeshRenderer>());

        var count = RoleId switch { HeroRoleId.Ridu => 8, HeroRoleId.Zidu => 4, _ => 6 };
        var radius = ByRole(0.62f, 0.69f, 0.62f);
        var size = new Vector3(ByRole(0.16f, 0.22f, 0.12f), 0.012f, ByRole(0.045f, 0.075f, 0.055f));
        foreach (var place in RingPlace.All(count))
            AddMark(readabilityFootprint, $"{name} Ground Rune {place.Index + 1}", place.At(radius, 0.012f), place.XOutward, size,
                VisibilityColor.Lighten(0.18f), ByRole(0.58f, 0.58f, 0.75f));

        // For a visual without a PlayerHero the locator stays null, and TurnGroundRunes leaves it
        // out.
        if (Get<PlayerHero>() == null)
            return;
        localHeroLocator = Scene.Create("Local Hero Locator", readabilityFootprint);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            AddMark(localHeroLocator, side < 0f ? "Left" : "Right", new(0.13f * side, 0.014f, -0.86f), new(0f, 42f * side, 0f),
                new(0.055f, 0.012f, 0.38f), VisibilityColor.Lighten(0.62f), 0.7f);
    }

    private void BuildVisibilityMarker()
    {
        if (visibilityMarker.Exists())
            visibilityMarker.Destroy();
        visibilityMarker = Scene.CreatePrimitive(Primitive.Cylinder, "Occlusion Locator", Owner);
        visibilityMarker.LocalPosition = new(0f, GroundHeight(-SoleDepth) + 0.02f, 0f);
        visibilityMarker.LocalScale = new(0.82f, 0.012f, 0.82f);
        RuntimeMaterials.ApplyGlow(visibilityMarker.Get<MeshRenderer>(), VisibilityColor, 1.5f);
        visibilityMarker.ActiveSelf = false;
    }

    private void BuildMasteryAura()
    {
        // Cleared before the check, so a role without mastery ends with null and nothing is turned
        // for it.
        masteryAura = null;
        if (!MetaProgression.HasMasteryAura(RoleId))
            return;
        masteryAura = Scene.Create("Mastery Aura", body);
        masteryAura.LocalPosition = new(0f, 0.18f, 0f);
        var color = PellwickCosmeticCatalog.Accent(role!, CosmeticId).Lighten(0.22f);
        // Even shards sit at 0.08 and odd ones at -0.01. With the aura's own 0.18 the ring
        // alternates between 0.26 and 0.17 in the body's space.
        foreach (var place in RingPlace.All(6))
            AddMark(masteryAura, "Mastery Crystal Shard", place.At(0.64f, place.IsEven ? 0.08f : -0.01f),
                new(18f, -place.Degrees, 45f), new(0.035f, 0.13f, 0.03f), color, 0.42f);
    }

    private void TurnGroundRunes(float dt)
    {
        if (masteryAura.Exists())
            masteryAura.Rotate(0f, 42f * dt, 0f);
        if (!readabilityFootprint.Exists())
            return;
        // A hit outweighs the guard: while it lasts only its arc counts, then the steady 0.045
        // returns. Guarding with a combat blend of 1 gives a scale of 1.09.
        var pulse = hitRemaining > 0f ? 0.13f * Arc(hitRemaining, hitDuration) : GuardRemaining > 0f ? 0.045f : 0f;
        readabilityFootprint.LocalScale = new(1f + pulse + 0.045f * combatReadabilityBlend);
        readabilityFootprint.Rotate(0f, ByRole(-9f, 5f, 18f) * dt, 0f);
        // Undoes the turn inherited from the runes, so both bars keep their direction relative to
        // the hero. It has to follow the Rotate above, or it would lag one frame behind.
        if (localHeroLocator.Exists())
            localHeroLocator.LocalRotation = Quaternion.Inverse(readabilityFootprint.LocalRotation);
    }

    /// <summary>The height of the ground below the hero's middle, as the model's author sees it.</summary>
    private float GroundHeight(float unknown) => ModelProfile.Exists() && ModelProfile.GroundAnchor != ModelProfile.Owner
        ? Owner.InverseTransformPoint(ModelProfile.GroundAnchor.Position).Y
        : unknown;

    private void AddMark(SceneObject parent, string name, Vector3 place, Vector3 euler, Vector3 size, Color color, float glow)
    {
        var mark = Scene.CreatePrimitive(Primitive.Cube, name, parent);
        mark.SetLocal(place, Rotations.Euler(euler), size);
        RuntimeMaterials.ApplyGlow(mark.Get<MeshRenderer>(), color, glow);
    }
}
