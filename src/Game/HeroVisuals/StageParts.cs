namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>What the stages of the interface are built from. Cameras and lights of a stage know its layer alone.</summary>
internal static class StageParts
{
    private const float Exposure = 1.3f; // a few lamps light a stage, and no sky

    public static MeshRenderer AddShape(SceneObject parent, string name, Primitive shape, Vector3 place, Vector3 size)
    {
        var part = parent.Scene.CreatePrimitive(shape, name, parent);
        part.SetLocal(place, Quaternion.Identity, size);
        return part.Get<MeshRenderer>()!;
    }

    public static Camera AddCamera(SceneObject parent, string name, Color background, float fieldOfView, float far, RenderTexture target)
    {
        var camera = parent.Scene.Create<Camera>(name, parent);
        (camera.Background, camera.BackgroundColor, camera.Layers) = (CameraBackground.Color, background, 1 << parent.Layer);
        (camera.FieldOfView, camera.Near, camera.Far, camera.Target) = (fieldOfView, 0.1f, far, target);
        camera.Exposure = Exposure;
        return camera;
    }

    /// <summary>A round stand with its top at the height of its middle plus its own height, and a line of light around it.</summary>
    public static MeshRenderer AddPedestal(SceneObject parent, string name, Vector3 place, Vector3 size)
    {
        var pedestal = AddShape(parent, name, Primitive.Cylinder, place, size);
        AddShape(pedestal.Owner, "Line of Light", Primitive.Cylinder, Vectors.Up * 0.55f, new(1.02f, 0.13f, 1.02f));
        return pedestal;
    }

    public static void PaintPedestal(MeshRenderer pedestal, Color stone, Color light)
    {
        RuntimeMaterials.ApplyTint(pedestal, stone);
        RuntimeMaterials.ApplyGlow(pedestal.Owner.Children[0].Get<MeshRenderer>(), light, 0.5f);
    }

    /// <param name="from">Place on the stage.</param>
    /// <param name="at">The point on the stage that the light is aimed at.</param>
    public static Light AddSpot(SceneObject parent, string name, Vector3 from, Vector3 at, float angle, float range)
    {
        var light = parent.Scene.Create<Light>(name, parent);
        (light.Kind, light.Layers, light.Range, light.SpotAngle) = (LightKind.Spot, 1 << parent.Layer, range, angle);
        Aim(light, from, at);
        return light;
    }

    /// <summary>Places a camera or a light on its stage, and turns it to a point there.</summary>
    public static void Aim(Component eye, Vector3 from, Vector3 at)
    {
        eye.Owner.LocalPosition = from;
        eye.Owner.LocalRotation = Rotations.Look(at - from);
    }

    /// <summary>Puts a hero's soles at a height of its parent, whatever body it has.</summary>
    public static void Stand(CharacterVisual hero, float height)
    {
        var soles = hero.Owner.Parent!.InverseTransformPoint(hero.PresentationGroundPosition).Y;
        hero.Owner.LocalPosition += Vectors.Up * (height - soles);
    }
}
