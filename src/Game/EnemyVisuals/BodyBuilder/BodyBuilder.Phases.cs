/*
 * Hangs crystals on a body that already stands: a ring of shards for a heart boss, side armour or
 * a large ring of prisms for the warden, and a floating aura for a specialist. Each public method
 * makes one group, fills it through AddCrystal and returns its top object, so the caller holds a
 * single handle for the whole growth. Groups made by NewOrbit also enter the shared orbits list
 * and so turn by themselves. No method remembers earlier calls, so calling one twice adds a second
 * set.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

// What grows on a boss or a room specialist in its later phases.
internal sealed partial class BodyBuilder
{
    public SceneObject BuildHeartPhase(int phase, Color color, SceneObject parent)
    {
        var shards = NewOrbit($"Boss Phase {phase} Prototype Shards", Vector3.Zero, parent);
        // Phase 2 gives 3 shards at radius 0.78; any other number, not only 3, gives 6 larger ones
        // at 1.12.
        var (count, radius, width, height, roll) = phase == 2 ? (3, 0.78f, 0.1f, 0.42f, 12f) : (6, 1.12f, 0.13f, 0.68f, 28f);
        foreach (var place in RingPlace.All(count))
            AddCrystal($"Phase {phase} Crown Shard", place.At(radius, place.IsEven ? 0f : 0.18f), new(width, height, width), color,
                new(24f, place.Degrees, roll), shards);
        return shards;
    }

    public SceneObject BuildWardenPhase(int phase)
    {
        // A plain root rather than an orbit, so the guard armour does not circle with the prisms,
        // whose own orbit hangs beneath it.
        var root = model.Scene.Create($"Vevi Vavedi Phase {phase} Replaceable Transformation", model);
        if (phase == 2)
            AddWardenGuard(root);
        else
            AddWardenAscendance(root);
        return root;
    }

    public SceneObject BuildSpecialistAura(EnemyArchetype archetype)
    {
        var isMobile = model.Scene.App.IsMobile;
        // Archetypes without an arm of their own take the last one. Only the corruptor's ring is
        // thinned on mobile, from 6 shards to 4.
        var (count, height, color, size, radius, roll) = archetype switch
        {
            EnemyArchetype.MoonwellCorruptor => (isMobile ? 4 : 6, 1.02f, new Color(0.24f, 1f, 0.64f), new Vector3(0.13f), 0.92f, 16f),
            EnemyArchetype.VaultCustodian => (4, 0.72f, new(1f, 0.72f, 0.2f), new(0.18f, 0.34f, 0.12f), 1.08f, 16f),
            _ => (4, 1.02f, new(1f, 0.28f, 0.1f), new(0.08f, 0.62f, 0.1f), 0.92f, 42f),
        };
        var aura = NewOrbit("Specialist Phase II Aura", new(0f, height, 0f));
        foreach (var place in RingPlace.All(count))
        {
            var shard = AddCrystal("Phase II Aura Shard", place.At(radius, place.IsEven ? 0f : 0.18f), size, color,
                new(22f, -place.Degrees, roll), aura);
            // Goes over the plain tint that AddPart has already given the shard, in the same
            // colour.
            RuntimeMaterials.ApplyCharacterGlow(shard, color, 2.05f);
        }

        aura.SetLayer(model.Layer);
        return aura;
    }

    private void AddWardenGuard(SceneObject root)
    {
        var guard = new Color(0.18f, 0.82f, 1f);
        AddCrystal("Warden Guard Armor L", new(-0.82f, 1.32f, 0f), new(0.3f, 0.72f, 0.48f), guard, new(8f, 0f, -28f), root);
        AddCrystal("Warden Guard Armor R", new(0.82f, 1.32f, 0f), new(0.3f, 0.72f, 0.48f), guard, new(8f, 0f, 28f), root);
        var orbit = NewOrbit("Warden Phase 2 Guard Orbit", new(0f, 2.6f, 0f), root);
        foreach (var place in RingPlace.All(4))
            AddCrystal($"Warden Guard Prism {place.Index + 1}", place.At(1.02f, place.IsEven ? 0f : 0.1f), new(0.12f, 0.28f, 0.12f),
                place.IsEven ? guard : new(0.28f, 1f, 0.82f), new(28f, place.Degrees, 45f), orbit);
    }

    private void AddWardenAscendance(SceneObject root)
    {
        var orbit = NewOrbit("Warden Phase 3 Ascendant Orbit", new(0f, 2.95f, 0f), root);
        foreach (var place in RingPlace.All(8))
        {
            // Even prisms sit higher, are longer and lean the other way: their centres lie at 2.95
            // + 0.1 = 3.05 above the root, the odd ones at 2.87.
            var (lift, height, roll, color) = place.IsEven
                ? (0.1f, 0.36f, 48f, new Color(0.66f, 0.3f, 1f))
                : (-0.08f, 0.28f, -32f, new Color(0.24f, 0.9f, 1f));
            AddCrystal($"Warden Ascendant Prism {place.Index + 1}", place.At(1.28f, lift), new(0.12f, height, 0.12f), color,
                new(34f, place.Degrees, roll), orbit);
        }
    }

    /// <summary>Adds a crystal as large as a cube.</summary>
    private MeshRenderer AddCrystal(string partName, Vector3 position, Vector3 scale, Color color, Vector3 rotation, SceneObject parent)
    {
        // AddPart gives a cube its renderer, which the next line relies on to swap the mesh while
        // keeping tint, place and scale.
        var crystal = AddPart(Primitive.Cube, partName, position, scale, color, rotation, parent).Get<MeshRenderer>()!;
        crystal.Mesh = EnvironmentGeometryMeshes.Crystal;
        return crystal;
    }
}
