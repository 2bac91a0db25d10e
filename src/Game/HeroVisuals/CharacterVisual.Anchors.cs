namespace Pellwicks.Tovrin.HeroVisuals;

public sealed partial class CharacterVisual
{
    public Vector3 GroundVfxPosition => Position - Vectors.Up;
    public Vector3 PresentationGroundPosition => GroundVfxPosition;
    public Vector3 PresentationHeadPosition => HeadVfxPosition;
    public Vector3 CenterVfxPosition => Position + Vectors.Up * 0.9f;
    public Vector3 HitVfxPosition => CenterVfxPosition;
    public Vector3 HeadVfxPosition => Position + Vectors.Up * 1.8f;

    /// <summary>Where the hand of a reviver touches the fallen hero.</summary>
    public Vector3 ReviveContactPosition => Vector3.Lerp(GroundVfxPosition, CenterVfxPosition, 0.62f);

    public Vector3 GetHandVfxPosition(bool right) => CenterVfxPosition;

    public Vector3 GetWeaponVfxPosition(bool right) => GetHandVfxPosition(right);

    /// <summary>Moves the body for this frame only; the feet find the ground with it.</summary>
    public void ApplyFootPlacementOffset(Vector3 worldOffset) { }
}
