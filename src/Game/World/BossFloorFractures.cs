namespace Pellwicks.Tovrin.World;

/// <summary>A ring of glowing cracks that tears across the floor when a boss grows stronger. It is hidden between its uses.</summary>
public sealed class BossFloorFractures : Component
{
    private const float Seconds = 1.75f;

    private readonly record struct Crack(MeshRenderer Renderer, Vector3 Direction, float Start, float Length, float Width, float Delay);

    private Crack[] cracks = [];
    private float remaining;

    public static BossFloorFractures Create(SceneObject temple)
    {
        var fractures = temple.Scene.Create<BossFloorFractures>("Reusable Boss Phase Floor Fractures", temple);
        fractures.Owner.LocalPosition = new(0f, 0.072f, 0f);
        fractures.Owner.ActiveSelf = false;
        return fractures;
    }

    /// <param name="phase">2 or 3.</param>
    public void Play(EnemyArchetype boss, int phase)
    {
        remaining = Seconds;
        Owner.ActiveSelf = true;
        var color = (boss == EnemyArchetype.RiftWarden, phase) switch
        {
            (true, 2) => new(0.18f, 0.82f, 1f),
            (true, _) => new(0.52f, 0.28f, 1f),
            (false, 2) => new(0.86f, 0.2f, 1f),
            (false, _) => new Color(1f, 0.2f, 0.08f),
        };
        foreach (var crack in cracks)
            RuntimeMaterials.ApplyGlow(crack.Renderer, color, phase == 2 ? 3.4f : 4.2f);
        Place();
    }

    public void Hide()
    {
        remaining = 0f;
        Owner.ActiveSelf = false;
    }

    protected override void Created()
    {
        var count = App.IsMobile ? 10 : 14;
        cracks = new Crack[count];
        foreach (var place in RingPlace.All(count))
        {
            var i = place.Index;
            var ragged = place with { Angle = place.Angle + (i % 3 - 1) * 7f * Maths.DegreesToRadians };
            var renderer = Owner.AddShape(Primitive.Cube, $"Boss Phase Fracture {i + 1}", Vector3.Zero, Vector3.One, ragged.ZOutward);
            renderer.CastsShadow = false;
            cracks[i] = new(renderer, ragged.Outward, 0.7f + 0.34f * (i % 3), 3.8f + 0.48f * (i % 4), i % 2 == 0 ? 0.085f : 0.06f, 0.22f * i / count);
        }
    }

    protected override void Step(float dt)
    {
        remaining = MathF.Max(remaining - dt, 0f);
        if (remaining > 0f)
            Place();
        else
            Owner.ActiveSelf = false;
    }

    private void Place()
    {
        var progress = 1f - remaining / Seconds;
        var lift = 0.035f * MathF.Sin(progress * MathF.PI);
        var thickness = 0.28f * (1f - Maths.SmoothStep(progress));
        foreach (var crack in cracks)
        {
            var length = crack.Length * Maths.SmoothStep((progress - crack.Delay) / 0.42f);
            var piece = crack.Renderer.Owner;
            piece.LocalPosition = crack.Direction * (crack.Start + length * 0.5f) + Vectors.Up * lift;
            piece.LocalScale = new(thickness * crack.Width, thickness * 0.045f, MathF.Max(length, 0.01f));
        }
    }
}
