namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>Adds simple shapes to an enemy's body: a whole body where there is no model, and what grows on it with a new phase.</summary>
/// <param name="orbits">Receives every new point that should turn by itself.</param>
internal sealed partial class BodyBuilder(SceneObject model, List<SceneObject> orbits)
{
    /// <param name="rotation">Degrees.</param>
    /// <param name="parent">The body itself unless another is named.</param>
    private SceneObject AddPart(Primitive type, string partName, Vector3 position, Vector3 scale, Color color,
        Vector3 rotation = default, SceneObject? parent = null)
    {
        var part = model.Scene.CreatePrimitive(type, partName, parent ?? model);
        part.SetLocal(position, Rotations.Euler(rotation), scale);
        RuntimeMaterials.ApplyCharacterTint(part.Get<MeshRenderer>(), color);
        return part;
    }

    /// <summary>Adds a point that turns by itself, with everything hung on it.</summary>
    private SceneObject NewOrbit(string orbitName, Vector3 position, SceneObject? parent = null)
    {
        var orbit = model.Scene.Create(orbitName, parent ?? model);
        orbit.LocalPosition = position;
        orbits.Add(orbit);
        return orbit;
    }
}
