/*
 * Draws a flat disc at full size that fades out over its lifetime. Show takes a disc from the
 * pool, or creates one, and sets its colour, place and size; Step fades it and puts it back.
 * Created sets only what stays the same between uses.
 */
namespace Pellwicks.Tovrin.Enemies;

/// <summary>The flash over the floor when a boss's pulse lands: a warning that is full, and dies away.</summary>
public sealed class BossPulseDisc : Component
{
    private const float Brightness = 1.2f;

    private static readonly PerApp<Stack<BossPulseDisc>> Pool = new();

    private MeshRenderer surface = null!;
    private Color color;
    private float lifetime;
    private float remaining;

    public static void Show(Vector3 center, Color color, float radius, float seconds)
    {
        if (!Pool.Value.TryTake(out var disc))
            disc = App.Current.Scene.Create<BossPulseDisc>("Swarm Heart Rift Pulse");

        disc.color = color * Brightness;
        disc.lifetime = disc.remaining = seconds;
        disc.Position = ArenaFloor.Below(center, EnemyAttackTelegraph.HighestLift);
        // The scale is the diameter: a radius of 3 gives 6 on both ground axes.
        disc.Owner.LocalScale = new(radius * 2f, 1f, radius * 2f);
        // A reused disc still has the faded colour of its last Step, so it is reset before it
        // shows again.
        disc.surface.Overrides.Color = disc.color;
        disc.Owner.ActiveSelf = true;
    }

    protected override void Created()
    {
        surface = Add<MeshRenderer>();
        surface.Mesh = EnemyAttackTelegraph.GroundQuad;
        surface.SharedMaterial = MaterialTemplates.Telegraph;
        surface.CastsShadow = surface.ReceivesShadow = false;
        surface.Overrides.Progress = 1f;
        surface.Overrides.ShapeMode = 0f;
        surface.Overrides.HazardPattern = 0f;
        surface.Overrides.BoundaryContrast = 1f;
    }

    protected override void Step(float dt)
    {
        remaining -= dt;
        // With 0.1 s left of 0.4 s the alpha is 0.25. The clamp catches the last step, where
        // remaining may fall below zero.
        surface.Overrides.Color = color.WithAlpha(Maths.Clamp01(remaining / lifetime));
        if (remaining > 0f)
            return;
        Owner.ActiveSelf = false;
        Pool.Value.Push(this);
    }
}
