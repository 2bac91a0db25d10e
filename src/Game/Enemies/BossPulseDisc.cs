/*
 * Shows a flat cylinder on the floor that fades out, and reuses its discs through a pool kept per
 * app. Show takes a disc from the pool or creates one, then sets its time, place, size and tint;
 * Step fades it, switches it off when its time is up and pushes it back for the next Show.
 */
namespace Pellwicks.Tovrin.Enemies;

/// <summary>The flash over the floor when a boss's pulse lands. It dissolves within its time.</summary>
public sealed class BossPulseDisc : Component
{
    private static readonly PerApp<Stack<BossPulseDisc>> Pool = new();

    private MeshRenderer surface = null!;
    private float lifetime;
    private float remaining;

    public static void Show(Vector3 center, Color color, float radius, float seconds)
    {
        BossPulseDisc? disc = null;
        while (!disc.Exists() && Pool.Value.Count > 0)
            disc = Pool.Value.Pop(); // one may have gone with its scene
        if (!disc.Exists())
            disc = App.Current.Scene.Create<BossPulseDisc>("Swarm Heart Rift Pulse");

        disc.lifetime = disc.remaining = seconds;
        disc.Position = ArenaFloor.Below(center, 0.05f);
        // The scale is a diameter: a radius of 3 makes the disc 6 wide.
        disc.Owner.LocalScale = new(radius * 2f, 0.02f, radius * 2f);
        RuntimeMaterials.ApplyTint(disc.surface, color);
        disc.surface.Overrides.OcclusionFade = 1f;
        disc.Owner.ActiveSelf = true;
    }

    protected override void Created()
    {
        surface = Add<MeshRenderer>();
        surface.Mesh = Primitives.MeshOf(Primitive.Cylinder);
        surface.CastsShadow = surface.ReceivesShadow = false;
    }

    protected override void Step(float dt)
    {
        remaining -= dt;
        surface.Overrides.OcclusionFade = Maths.Clamp01(remaining / lifetime);
        if (remaining > 0f)
            return;
        // The disc is only switched off, not destroyed, so Show can wake it again.
        Owner.ActiveSelf = false;
        Pool.Value.Push(this);
    }
}
