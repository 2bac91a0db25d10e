namespace Pellwicks.Tovrin.CombatFx;

/// <summary>The relic that rises from a purified room specialist.</summary>
public sealed class SpecialistRelicPresentation : Component
{
    public const float PresentDuration = 1.55f;

    public EnemyArchetype Archetype { get; private set; }
    public int VisualParts { get; private set; }
    public bool UsesImportedModel { get; private set; }
    public static int ActiveCount => 0;
    public static int PresentationSequence => 0;
    public static int PresentationMask => 0;
    public static int MinimumVisualParts => 0;

    public static void Play(TovrinGame? game, EnemyArchetype archetype, Vector3 worldPosition) { }

    public static string DisplayName(EnemyArchetype archetype) => archetype switch
    {
        EnemyArchetype.MoonwellCorruptor => "VERDANT SIGIL",
        EnemyArchetype.VaultCustodian => "VAULTHEART PRISM",
        EnemyArchetype.TrialChampion => "ASCENDANT CREST",
        _ => "SPECIALIST RELIC",
    };

    public static Color RelicColor(EnemyArchetype archetype) => archetype switch
    {
        EnemyArchetype.MoonwellCorruptor => new(0.26f, 1f, 0.62f),
        EnemyArchetype.VaultCustodian => new(1f, 0.76f, 0.2f),
        _ => new(1f, 0.32f, 0.14f),
    };
}
