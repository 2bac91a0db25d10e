namespace Pellwicks.Tovrin.Gallery;

/// <summary>
/// One thing to look at, such as an effect, a body, a marker or a widget. Override <see cref="Component.Created"/> to build it and
/// <see cref="Component.Step"/> to move it, then name it in <see cref="Pages"/>.
/// </summary>
public abstract class Page : Component
{
    /// <summary>False while the page still plays toward what it wants to show.</summary>
    public virtual bool IsReady => true;

    /// <summary>Seconds that pass from then until the picture is taken, always the same ones.</summary>
    public virtual float PictureAt => 1.5f;

    /// <summary>A camera at one point that looks at another, as the game's own does.</summary>
    protected Camera Look(Vector3 from, Vector3 at, float fieldOfView = 55f)
    {
        var camera = Scene.Create<Camera>("Gallery Camera");
        camera.Position = from;
        camera.Owner.LookAt(at);
        camera.FieldOfView = fieldOfView;
        camera.BackgroundColor = new(0.05f, 0.055f, 0.09f);
        camera.Background = CameraBackground.Color;
        return camera;
    }

    /// <summary>The game's lights, its way of developing pictures, and a floor of stone.</summary>
    protected void Daylight(bool hasFloor = true)
    {
        Scene.Look.Ambient = new(0.24f, 0.27f, 0.38f);
        var key = Scene.Create<Light>("Key");
        key.Kind = LightKind.Directional;
        key.Color = new(0.78f, 0.84f, 1f);
        key.Intensity = 1.65f;
        key.Shadows = ShadowKind.Soft;
        key.ShadowStrength = 0.78f;
        key.Rotation = Rotations.Euler(45, -30, 0);
        var fill = Scene.Create<Light>("Fill");
        fill.Kind = LightKind.Directional;
        fill.Color = new(1f, 0.74f, 0.58f);
        fill.Intensity = 0.72f;
        fill.Rotation = Rotations.Euler(20, 145, 0);
        Scene.Create<PostVolume>("Development").Profile = PostProfile.Load(App.Assets, "Rendering/TovrinDesktopVolume");
        if (!hasFloor)
            return;

        var floor = Body(Primitive.Cylinder, new(0, -0.16f, 0), new(0.33f, 0.32f, 0.3f), "Temple Floor");
        floor.Owner.LocalScale = new(20, 0.16f, 20);
        floor.Add<CylinderCollider>();
    }

    /// <summary>A shape with a look of its own.</summary>
    protected MeshRenderer Body(Primitive shape, Vector3 at, Color color, string name = "Body")
    {
        var renderer = Scene.CreatePrimitive(shape, name).Get<MeshRenderer>()!;
        renderer.Position = at;
        renderer.SharedMaterial = new(Shader.Tint);
        renderer.Material.Values.Color = color;
        return renderer;
    }

    /// <summary>A hero that stands on the floor.</summary>
    /// <param name="yaw">Degrees; 0 faces away from the game's camera.</param>
    protected CharacterVisual AddHero(HeroRoleId role, Vector3 floor, float yaw = 0f)
    {
        var hero = Scene.Create<CharacterVisual>(role.ToString());
        hero.Owner.SetPlacement(floor + Vectors.Up, Rotations.Euler(0f, yaw, 0f));
        hero.Configure(HeroRoleCatalog.Get(role), PellwickCosmeticId.Origin);
        return hero;
    }

    /// <summary>Lets something shine in a colour.</summary>
    protected static void Glow(Renderer renderer, Color color, float intensity)
    {
        renderer.SharedMaterial ??= new(Shader.Tint);
        var material = renderer.Material;
        material.Values.Color = color;
        material.Values.Emission = color * intensity;
        material.Glows = true;
    }
}
