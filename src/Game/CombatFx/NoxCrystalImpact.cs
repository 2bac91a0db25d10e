namespace Pellwicks.Tovrin.CombatFx;

/// <summary>Crystal shards that burst where Nox's rune hits.</summary>
public sealed class NoxCrystalImpact : Component
{
    public const int MaxEffects = 12;
    public const int MaxShards = 8;
    public const int VerticesPerShard = 36;
    public const float BasicLifetime = 0.36f;
    public const float SkillLifetime = 0.54f;

    /// <summary>How strongly it shines among its neighbours.</summary>
    public float Exposure { get; private set; } = 1f;
    public float Age { get; private set; }
    public int ShardCount { get; private set; }
    public bool Empowered { get; private set; }
    public static int ActiveCount => 0;
    public static int CreatedCount => 0;

    /// <summary>The playing impact, or none when the effects have run out.</summary>
    public static NoxCrystalImpact? Play(Vector3 position, Vector3 incoming, Color color, bool skill,
        float presentationAge) => null;
}
