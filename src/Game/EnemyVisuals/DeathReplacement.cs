namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>Takes the place of a body that breaks as it dies: every shape of a model is thrown, falls and comes to rest on the floor.</summary>
public sealed class DeathReplacement : Component
{
    private const float Lift = 0.24f; // of the throw
    private const float Spin = 1.6f; // radians each second
    private const float LingerSeconds = 2f; // after the death itself
    private const float CrumbleSeconds = 0.4f;

    private FallingPiece[] pieces = [];
    private float remaining;

    /// <param name="body">Gives the place and the size.</param>
    /// <param name="direction">Along the floor, away from the last blow.</param>
    public static void Spawn(Model template, SceneObject body, Vector3 direction, float speed, float deathSeconds)
    {
        var root = template.Create(body.Scene, template.Name + " Death Presentation");
        root.SetLocal(body.Position, body.Rotation, body.Scale);
        root.SetLayer(body.Layer);
        var shapes = new List<MeshRenderer>();
        root.GetInChildren(shapes, includeInactive: true);
        var (velocity, spin) = ((direction + Vectors.Up * Lift) * speed, Vector3.Cross(direction, Vectors.Up) * Spin);
        var replacement = root.Add<DeathReplacement>();
        replacement.pieces = [.. shapes.Select(shape => new FallingPiece(shape, velocity, spin))];
        replacement.remaining = deathSeconds + LingerSeconds;
        root.LocalScale = Vector3.One; // every piece has its size now, and an uneven one above would shear it as it turns
        replacement.Step(0f);
    }

    protected override void Step(float dt)
    {
        remaining -= dt;
        if (remaining <= 0f)
        {
            Owner.Destroy();
            return;
        }

        foreach (var piece in pieces)
            piece.Step(dt, size: Maths.SmoothStep(remaining / CrumbleSeconds));
    }
}
