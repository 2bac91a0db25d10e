namespace Pellwicks.Tovrin.World;

/// <summary>Lets scenery bob and turn.</summary>
public sealed class RiftTempleMotion : Component
{
    private Vector3 origin;
    private float amplitude, speed, phase;
    private float turnDegrees; // each second

    /// <param name="bobAmplitude">Metres.</param>
    /// <param name="spinSpeed">Degrees a second.</param>
    public void Configure(float bobAmplitude, float bobSpeed, float spinSpeed)
    {
        (amplitude, speed, turnDegrees) = (bobAmplitude, bobSpeed, spinSpeed);
        phase = Position.LengthSquared() * 0.17f; // neighbours bob out of step
    }

    protected override void FirstRun() => origin = Owner.LocalPosition;

    protected override void Step(float dt)
    {
        Owner.LocalPosition = origin + Vectors.Up * (amplitude * (float)Math.Sin(Clock.Time * speed + phase));
        Owner.Rotate(0f, turnDegrees * dt, 0f);
    }
}
