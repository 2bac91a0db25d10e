namespace Pellwicks.Tovrin.World;

/// <summary>Lets scenery bob and turn.</summary>
public sealed class RiftTempleMotion : Component
{
    /// <param name="bobAmplitude">Metres.</param>
    /// <param name="spinSpeed">Degrees a second.</param>
    public void Configure(float bobAmplitude, float bobSpeed, float spinSpeed) { }
}
