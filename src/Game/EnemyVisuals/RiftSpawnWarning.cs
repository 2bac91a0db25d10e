namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>The rift in the floor out of which an enemy rises: it tears open, and closes behind the enemy.</summary>
public sealed class RiftSpawnWarning : Component
{
    private const float Seconds = 0.65f;
    private const float OpenSeconds = 0.1f, CloseSeconds = 0.18f;
    private const float Lift = 0.04f, Thickness = 0.03f;
    private const float Depth = 0.12f; // how much of its colour is left in the dark between the glowing veins

    private float size, elapsed;

    /// <param name="size">Metres across.</param>
    public static void Show(Vector3 position, Color color, float size)
    {
        var rift = App.Current.Scene.CreatePrimitive(Primitive.Cylinder, "Rift Spawn Warning").Add<RiftSpawnWarning>();
        rift.Position = ArenaFloor.Below(position, Lift);
        rift.size = size;
        var surface = rift.Get<MeshRenderer>()!;
        surface.CastsShadow = false;
        RuntimeMaterials.ApplyGlow(surface, color, 0.3f);
        surface.Material.Values.Color = (color * Depth).WithAlpha(1f);
        rift.Spread();
    }

    protected override void Step(float dt)
    {
        elapsed += dt;
        if (elapsed < Seconds)
            Spread();
        else
            Owner.Destroy();
    }

    private void Spread()
    {
        var open = Maths.SmoothStep((elapsed + 0.02f) / OpenSeconds) * Maths.SmoothStep((Seconds - elapsed) / CloseSeconds);
        Owner.LocalScale = new(size * open, Thickness, size * open);
    }
}
