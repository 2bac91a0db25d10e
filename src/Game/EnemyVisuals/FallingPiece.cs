namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>A rigid box that tumbles over the arena's floor. It meets nothing else.</summary>
internal sealed class FallingPiece
{
    private const float Gravity = 9.81f;
    private const float LongestStep = 1f / 120f;
    private const float Bounce = 0.3f;
    private const float BouncesFrom = 1f; // metres each second; a slower corner stays down
    private const float Friction = 0.7f;
    private const float GroundDrag = 4f; // of the spin, each second
    private const float Touching = 0.01f;
    private const float RestSeconds = 0.1f;
    private const float RestSpeed = 0.15f;

    private readonly SceneObject shape;
    private readonly Vector3 scale, halfSize;
    private readonly float inertia; // of a unit of mass, the same around every axis
    private Vector3 position, velocity, spin;
    private Quaternion rotation;
    private float stillSeconds;

    /// <param name="renderer">Its mesh stands around the origin.</param>
    public FallingPiece(MeshRenderer renderer, Vector3 velocity, Vector3 spin)
    {
        (shape, this.velocity, this.spin) = (renderer.Owner, velocity, spin);
        (position, rotation, scale) = (shape.Position, shape.Rotation, shape.Scale);
        halfSize = renderer.Mesh!.Bounds.Size * scale * 0.5f;
        inertia = MathF.Max(halfSize.LengthSquared() * 2f / 9f, 0.0001f);
    }

    /// <param name="size">From 1 to 0 as the piece crumbles away.</param>
    public void Step(float dt, float size)
    {
        for (; dt > 0f && stillSeconds < RestSeconds; dt -= LongestStep)
            Advance(MathF.Min(dt, LongestStep));
        shape.Position = Vector3.Lerp(ArenaFloor.Below(position), position, size);
        (shape.Rotation, shape.LocalScale) = (rotation, scale * size);
    }

    private void Advance(float dt)
    {
        velocity.Y -= Gravity * dt;
        var depth = float.NegativeInfinity;
        for (var i = 0; i < 8; i++)
        {
            var corner = Vector3.Transform(halfSize * new Vector3((i & 1) * 2 - 1, (i & 2) - 1, (i & 4) / 2 - 1), rotation);
            var below = ArenaFloor.Height - position.Y - corner.Y;
            depth = MathF.Max(depth, below);
            if (below > -Touching)
                Collide(corner);
        }

        var isOnFloor = depth > -Touching;
        if (isOnFloor)
            spin *= 1f - GroundDrag * dt;
        position += velocity * dt + Vectors.Up * MathF.Max(depth, 0f);
        rotation = Quaternion.Normalize(rotation + new Quaternion(spin * dt * 0.5f, 0f) * rotation);
        stillSeconds = isOnFloor && velocity.Length() + spin.Length() * halfSize.Length() < RestSpeed ? stillSeconds + dt : 0f;
    }

    /// <summary>The floor stops a corner that moves into it, and brakes its sliding.</summary>
    private void Collide(Vector3 corner)
    {
        var motion = velocity + Vector3.Cross(spin, corner);
        if (motion.Y >= 0f)
            return;
        var stop = -motion.Y * (motion.Y < -BouncesFrom ? 1f + Bounce : 1f) * MassAlong(Vectors.Up, corner);
        var slide = motion.Flat().Normalized();
        var impulse = Vectors.Up * stop - slide * MathF.Min(motion.Flat().Length() * MassAlong(slide, corner), Friction * stop);
        velocity += impulse;
        spin += Vector3.Cross(corner, impulse) / inertia;
    }

    private float MassAlong(Vector3 direction, Vector3 corner) => 1f / (1f + Vector3.Cross(corner, direction).LengthSquared() / inertia);
}
