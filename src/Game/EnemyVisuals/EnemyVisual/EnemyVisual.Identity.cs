namespace Pellwicks.Tovrin.EnemyVisuals;

// What tells one kind of enemy from another, and where things happen on a body.
public sealed partial class EnemyVisual
{
    public EnemySurfaceType SurfaceType => agent == null ? EnemySurfaceType.Rift
        : modelProfile.Exists() && modelProfile.SurfaceType != EnemySurfaceType.Automatic ? modelProfile.SurfaceType
        : agent.Kind.Surface;

    /// <summary>The boss's core, or the place in front of the chest where it would be.</summary>
    public Vector3 CoreVfxPosition => BossCore.Exists() ? BossCore.Position : Position + Forward * 0.32f + Vectors.Up * 1.45f;

    public Vector3 CenterVfxPosition => modelProfile.Exists() && modelProfile.CenterVfxAnchor != modelProfile.Owner
        ? modelProfile.CenterVfxAnchor.Position
        : Position + Vectors.Up * (IsBoss ? 1.35f : 0.9f);

    /// <summary>What the body's kind and elite sign do to its size.</summary>
    public Vector3 IdentityModelScale() => agent == null ? Vector3.One : agent.Kind.BodyScale * agent.Elite switch
    {
        EliteModifier.Charger => new(0.94f, 1.12f, 0.94f),
        EliteModifier.Bulwark => new(1.14f, 1.04f, 1.14f),
        EliteModifier.Volatile => new(1.1f, 1.1f, 1.1f),
        _ => Vector3.One,
    };

    /// <summary>The colour that the body takes a little of, and glows in.</summary>
    public Color IdentityColor() => agent?.Elite switch
    {
        null => new(0.68f, 0.3f, 1f),
        EliteModifier.Charger => new(1f, 0.34f, 0.06f),
        EliteModifier.Bulwark => new(0.08f, 0.7f, 1f),
        EliteModifier.Volatile => new(1f, 0.08f, 0.25f),
        _ => agent.Kind.BodyColor,
    };
}
