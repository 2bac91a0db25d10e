namespace Pellwicks.Tovrin.EnemyVisuals;

// What tells one kind of enemy from another, and where things happen on a body.
public sealed partial class EnemyVisual
{
    public EnemySurfaceType SurfaceType => agent == null ? EnemySurfaceType.Rift
        : modelProfile.Exists() && modelProfile.SurfaceType != EnemySurfaceType.Automatic ? modelProfile.SurfaceType
        : agent.Archetype switch
        {
            EnemyArchetype.VaultCustodian => EnemySurfaceType.Stone,
            EnemyArchetype.TrialChampion => EnemySurfaceType.Armor,
            EnemyArchetype.RuneCaster or EnemyArchetype.MoonwellCorruptor or EnemyArchetype.SwarmHeart or EnemyArchetype.RiftWarden
                => EnemySurfaceType.Rift,
            _ => EnemySurfaceType.Flesh,
        };

    /// <summary>The boss's core, or the place in front of the chest where it would be.</summary>
    public Vector3 CoreVfxPosition => BossCore.Exists() ? BossCore.Position : Position + Forward * 0.32f + Vectors.Up * 1.45f;

    public Vector3 CenterVfxPosition => modelProfile.Exists() && modelProfile.CenterVfxAnchor != modelProfile.Owner
        ? modelProfile.CenterVfxAnchor.Position
        : Position + Vectors.Up * (IsBoss ? 1.35f : 0.9f);

    /// <summary>What the body's kind and elite sign do to its size.</summary>
    public Vector3 IdentityModelScale() => agent == null ? Vector3.One : agent.Archetype switch
    {
        EnemyArchetype.Chaser => new(0.94f, 1.06f, 0.94f),
        EnemyArchetype.RuneCaster => new(0.82f, 1.04f, 0.82f),
        EnemyArchetype.MoonwellCorruptor => new(1.08f, 1.12f, 1.08f),
        EnemyArchetype.VaultCustodian => new(1.16f, 1.04f, 1.16f),
        EnemyArchetype.TrialChampion => new(1.08f, 1.14f, 1.08f),
        EnemyArchetype.SwarmHeart => new(1.08f, 1.08f, 1.08f),
        EnemyArchetype.RiftWarden => new(1.04f, 1.12f, 1.04f),
        _ => Vector3.One,
    } * agent.Elite switch
    {
        EliteModifier.Charger => new(0.94f, 1.12f, 0.94f),
        EliteModifier.Bulwark => new(1.14f, 1.04f, 1.14f),
        EliteModifier.Volatile => new(1.1f, 1.1f, 1.1f),
        _ => Vector3.One,
    };

    /// <summary>The colour that the body takes a little of, and glows in.</summary>
    public Color IdentityColor() => (agent?.Archetype, agent?.Elite) switch
    {
        (null, _) => new(0.68f, 0.3f, 1f),
        (_, EliteModifier.Charger) => new(1f, 0.34f, 0.06f),
        (_, EliteModifier.Bulwark) => new(0.08f, 0.7f, 1f),
        (_, EliteModifier.Volatile) => new(1f, 0.08f, 0.25f),
        (EnemyArchetype.Chaser, _) => new(0.88f, 0.12f, 0.3f),
        (EnemyArchetype.RuneCaster, _) => new(0.18f, 0.58f, 1f),
        (EnemyArchetype.MoonwellCorruptor, _) => new(0.08f, 0.78f, 0.44f),
        (EnemyArchetype.VaultCustodian, _) => new(0.82f, 0.61f, 0.26f),
        (EnemyArchetype.TrialChampion, _) => new(1f, 0.28f, 0.08f),
        (EnemyArchetype.RiftWarden, _) => new(0.12f, 0.72f, 1f),
        _ => new(0.86f, 0.08f, 0.3f),
    };
}
