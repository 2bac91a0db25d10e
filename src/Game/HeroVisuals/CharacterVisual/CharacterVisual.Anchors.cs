namespace Pellwicks.Tovrin.HeroVisuals;

// Points of the body that effects, markers and cameras need.
public sealed partial class CharacterVisual
{
    private const float HeadHeight = 1.45f; // above the root, which stands a metre above the floor
    private const float ChestHeight = 0.4f;

    /// <summary>The ground below the hero.</summary>
    public Vector3 GroundVfxPosition => Position.WithY(sampledGroundPoint.Y);

    /// <summary>The hero's soles.</summary>
    public Vector3 PresentationGroundPosition => ModelProfile.Exists() ? ModelProfile.GroundAnchor.Position : Position - Vectors.Up * SoleDepth;

    public Vector3 PresentationHeadPosition => ModelProfile.Exists() ? ModelProfile.HeadAnchor.Position : Position + Vectors.Up * HeadHeight;
    public Vector3 CenterVfxPosition => Authored(ModelProfile?.CenterVfxAnchor) ?? Position + Vectors.Up * ChestHeight;
    public Vector3 HitVfxPosition => Authored(ModelProfile?.HitVfxAnchor) ?? CenterVfxPosition;

    /// <summary>Metres from the ground to the head of the upright hero, whatever its pose is now.</summary>
    public float StandingHeight
        => ModelProfile is { IsDestroyed: false, RestHeight: > 0f } model ? model.RestHeight * model.Owner.Scale.Y : SoleDepth + HeadHeight;

    /// <summary>Where the hand of a reviver touches the fallen hero.</summary>
    public Vector3 ReviveContactPosition => Vector3.Lerp(GroundVfxPosition, CenterVfxPosition, 0.62f);

    public Vector3 GetHandVfxPosition(bool right)
        => Authored(right ? ModelProfile?.RightHandSocket : ModelProfile?.LeftHandSocket)
            ?? figure?.HandPosition(right) ?? OnPrototypeArm(right, FigureArm.HandPoint)
            ?? Owner.TransformPoint(new(right ? 0.46f : -0.46f, 0.82f, 0.24f));

    public Vector3 GetWeaponVfxPosition(bool right)
        => Authored(right ? ModelProfile?.RightWeaponTip : ModelProfile?.LeftWeaponTip)
            ?? figure?.WeaponTip(right) ?? OnPrototypeArm(right, new(0f, -RoleId.Pick(0.88f, 0.7f, 1.02f), 0.1f))
            ?? GetHandVfxPosition(right);

    /// <summary>Moves the body for this frame only; the feet find the ground with it.</summary>
    public void ApplyFootPlacementOffset(Vector3 worldOffset)
    {
        if (body.Exists())
            body.Position += worldOffset;
    }

    private Vector3? OnPrototypeArm(bool right, Vector3 local) => UsesPrototypeRig ? (right ? rightArm : leftArm).PointAt(local) : null;

    /// <summary>The height of the ground below the hero's middle, as the model's author sees it.</summary>
    private float GroundHeight(float unknown)
        => Authored(ModelProfile?.GroundAnchor) is { } ground ? Owner.InverseTransformPoint(ground).Y : unknown;

    /// <summary>A model answers with its own root where its author set no anchor.</summary>
    private Vector3? Authored(SceneObject? anchor)
        => anchor.Exists() && anchor != ModelProfile!.Owner ? anchor.Position : null;
}
