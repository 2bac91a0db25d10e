namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Raises Nox's free arm while he casts.</summary>
public sealed class NoxCastingArm : Component
{
    public bool Ready => false;

    public void RestorePose() { }
}
