namespace Pellwicks.Tovrin.Enemies;

/// <summary>The numbers of one kind of enemy, before difficulty and elite modifiers.</summary>
/// <param name="Speed">Metres each second.</param>
/// <param name="Range">It stops walking this close to its target.</param>
/// <param name="Separation">How far it keeps from other enemies.</param>
/// <param name="Formation">How far from its target it looks for its own place in the ring.</param>
/// <param name="HitHeight">Where hits show above its root when the body has no surface.</param>
public readonly record struct EnemyStats(
    float Health, float Poise, float Speed, float Range, float Separation, float Formation, float HitHeight)
{
    public static EnemyStats Of(EnemyArchetype archetype, bool isBoss) => archetype switch
    {
        //                                           health poise  speed  range  apart  ring   hit
        EnemyArchetype.SwarmHeart when isBoss => new(1140f, 180f, 1.25f, 3.20f, 0.00f, 0.00f, 1.45f),
        _ when isBoss                         => new( 760f, 180f, 1.25f, 3.20f, 0.00f, 0.00f, 1.45f),
        EnemyArchetype.MoonwellCorruptor      => new( 300f,  78f, 1.05f, 7.00f, 1.40f, 6.80f, 1.05f),
        EnemyArchetype.VaultCustodian         => new( 420f, 105f, 1.15f, 2.65f, 1.40f, 2.35f, 1.05f),
        EnemyArchetype.TrialChampion          => new( 480f,  92f, 1.50f, 2.80f, 1.40f, 2.35f, 1.05f),
        EnemyArchetype.RuneCaster             => new(  42f,  36f, 1.35f, 6.20f, 1.28f, 6.35f, 0.78f),
        _                                     => new(  55f,  36f, 1.70f, 2.20f, 1.05f, 1.65f, 0.78f),
    };
}
