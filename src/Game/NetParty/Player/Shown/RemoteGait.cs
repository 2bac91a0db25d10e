namespace Pellwicks.Tovrin.NetParty;

/// <summary>Makes a calm walking speed of the uneven places that arrive for another player.</summary>
internal sealed class RemoteGait(Vector3 lastPosition)
{
    /// <summary>Slower than this, a hero stands.</summary>
    public const float StillSpeed = 0.08f;

    private const float JitterDistance = 0.003f;
    private const float FastestShare = 1.35f; // of the role's speed

    // A jump is no sprint: one that is longer than this, and faster than so many times the role's speed.
    private const float TeleportDistance = 1.2f;
    private const float TeleportShare = 6f;

    // How soon another speed is taken up, per second.
    private const float SpeedingRate = 14f;
    private const float SlowingRate = 20f;

    private Vector3 velocity;

    /// <returns>The velocity on the ground.</returns>
    public Vector3 FilterVisualVelocity(Vector3 position, float roleSpeed, float dt)
    {
        var way = (position - lastPosition).Flat();
        var distance = way.Length();
        lastPosition = position;
        dt = MathF.Max(dt, 0.001f);
        if (distance > MathF.Max(TeleportDistance, TeleportShare * roleSpeed * dt))
            return velocity = Vector3.Zero;

        var isStill = distance < JitterDistance;
        var target = isStill ? Vector3.Zero : Vectors.ClampLength(way / dt, FastestShare * roleSpeed);
        var rate = target.LengthSquared() > velocity.LengthSquared() ? SpeedingRate : SlowingRate;
        velocity = Vector3.Lerp(velocity, target, 1f - MathF.Exp(-rate * dt));
        return velocity = isStill && velocity.Length() < StillSpeed ? Vector3.Zero : velocity;
    }
}
