/*
 * Builds a still scene that puts different kinds of surface side by side under one light and fog.
 * Created does all the work: camera and light come first, then the groups of bodies, each adjusted
 * through its own material or overrides, and a coloured lamp last. No step changes anything
 * afterwards.
 */
namespace Pellwicks.Tovrin.Gallery;

/// <summary>Lit, shadowed, glowing, outlined, fading and fogged bodies.</summary>
public sealed class SurfacesPage : Page
{
    protected override void Created()
    {
        Look(new(0, 5.2f, -8.5f), new(0, 0.9f, 0), 48f);
        Daylight();
        (Scene.Look.HasFog, Scene.Look.FogColor, Scene.Look.FogStart, Scene.Look.FogEnd) = (true, new(0.22f, 0.27f, 0.29f), 12, 22);

        // Surface classes: cloth, stone, metal, rune.
        (string Name, Color Color, float Class, float Metallic, float Smoothness)[] classes =
        [
            ("Robe", new(0.55f, 0.2f, 0.24f), 0, 0f, 0.2f),
            ("Stone", new(0.4f, 0.38f, 0.34f), 1, 0.025f, 0.2f),
            ("Blade", new(0.62f, 0.66f, 0.74f), 2, 0.68f, 0.72f),
            ("Crystal", new(0.3f, 0.6f, 0.85f), 3, 0.18f, 0.8f),
        ];
        for (var i = 0; i < classes.Length; i++)
        {
            var (name, color, surface, metallic, smoothness) = classes[i];
            var body = Body(Primitive.Sphere, new(-4.2f + i * 1.7f, 0.7f, -1.2f), color, name);
            body.Owner.LocalScale = new(1.35f);
            // Taken by reference, so that the assignments below reach the material's own values
            // and not a local copy.
            ref var values = ref body.Material.Values;
            (values.SurfaceClass, values.Metallic, values.Smoothness) = (surface, metallic, smoothness);
            (values.SurfaceVariation, values.SurfaceScale, values.WearStrength, values.RimStrength) = (0.09f, 1.2f, 0.16f, 0.16f);
        }

        var glowing = Body(Primitive.Cube, new(3f, 0.9f, -1.2f), Color.White, "Rift Shard");
        glowing.Owner.LocalScale = new(0.35f, 1.5f, 0.35f);
        glowing.Rotation = Rotations.Euler(10, 30, 14);
        Glow(glowing, new(0.22f, 0.78f, 1f), 1.8f);

        for (var i = 0; i < 3; i++)
        {
            var enemy = Body(Primitive.Capsule, new(-3.6f + i * 1.5f, 1f, 1.8f), new(0.42f, 0.3f, 0.55f), "Enemy");
            // Replaced before Material is touched, so that the colour below goes to the toon
            // material. Each enemy gets a new one and shares it with no other.
            enemy.SharedMaterial = new(Shader.Toon);
            enemy.Material.Values.Color = new(0.42f, 0.3f, 0.55f);
            // The three enemies get 1, 0.65 and 0.3 from left to right.
            enemy.Overrides.OcclusionFade = 1f - i * 0.35f;
        }

        // The pillars stand about 10.8 to 21.1 units from the camera, so they run from just before
        // the fog starts, at 12, almost to its end at 22.
        for (var i = 0; i < 5; i++)
        {
            var pillar = Body(Primitive.Cube, new(1.4f + i * 1.3f, 1.5f, 1.6f + i * 2.4f), new(0.4f, 0.38f, 0.34f), "Pillar");
            pillar.Owner.LocalScale = new(0.8f, 3f, 0.8f);
        }

        // See-through bodies among solid ones.
        var veil = Body(Primitive.Sphere, new(4.7f, 0.9f, -1f), Color.White, "Shell");
        veil.Owner.LocalScale = new(1.6f);
        Glow(veil, new(0.68f, 0.25f, 1f, 0.3f), 0.6f);
        // The colour's alpha of 0.3 needs this queue as well, so that the shell is drawn after the
        // solid bodies and they show through it.
        veil.Material.Queue = RenderQueue.Transparent;

        // A range of 5 takes in the shard, the shell and the two right-hand spheres, but not the
        // robe and stone ones.
        var lamp = Scene.Create<Light>("Lamp");
        (lamp.Color, lamp.Intensity, lamp.Range) = (new(0.22f, 0.78f, 1f), 3f, 5f);
        lamp.Position = new(3.4f, 1.6f, -2.8f);
    }
}
