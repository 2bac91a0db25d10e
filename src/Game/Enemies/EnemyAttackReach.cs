namespace Pellwicks.Tovrin.Enemies;

/// <summary>How far an attack reaches, and how hard it hits. Its warning on the floor shows just the same.</summary>
/// <param name="Length">Metres: the radius of a circle, or the length of a line.</param>
/// <param name="HalfWidth">Half of the band that a line hits. For runes, which fly on their own, half of the line to aim along.</param>
/// <param name="Damage">Before the factor of the difficulty.</param>
public readonly record struct EnemyAttackReach(float Length, float HalfWidth, float Damage)
{
    /// <summary>The whole band.</summary>
    public float Width => HalfWidth * 2f;

    /// <param name="phase">From 1 to 3 for bosses. Room specialists have two phases, all others one.</param>
    public static EnemyAttackReach Of(NetworkEnemyAction action, bool boss, int phase) => action switch
    {
        NetworkEnemyAction.Melee => boss ? new(3.2f, 0f, 20f) : new(2.2f, 0f, 8f),
        NetworkEnemyAction.Rune => new(8.5f, 0.21f, 11f),
        NetworkEnemyAction.Charge => new(7.5f, 0.9f, 16f),
        NetworkEnemyAction.CorruptPool => phase > 1 ? new(3.25f, 0f, 15f) : new(2.8f, 0f, 13f),
        NetworkEnemyAction.VaultSlam => phase > 1 ? new(4.1f, 0f, 20f) : new(3.65f, 0f, 18f),
        NetworkEnemyAction.ChampionCross => phase > 1 ? new(9.2f, 0.84f, 19f) : new(8.5f, 0.72f, 17f),
        NetworkEnemyAction.BossPulse => phase > 2 ? new(7f, 0f, 18f) : new(6.2f, 0f, 12f),
        NetworkEnemyAction.BossFissure => new(9f, phase > 2 ? 0.36f : 0.45f, EnemyAttackTiming.BossFissure(phase).BaseDamage),
        NetworkEnemyAction.BossSummon => new(3.4f, 0f, 0f),
        NetworkEnemyAction.BossRetaliation => new(6.4f, 0f, 20f),
        NetworkEnemyAction.BossPrismSweep => new(7.45f, 0.58f, phase switch { 1 => 14f, 2 => 17f, _ => 20f }),
        NetworkEnemyAction.BossPrismCage => new(6.6f, 0.5f, 22f),
        _ => default,
    };

    /// <summary>The shorter line of a champion's cross.</summary>
    public static EnemyAttackReach CrossSide(int phase)
        => Of(NetworkEnemyAction.ChampionCross, boss: false, phase) with { Length = phase > 1 ? 6.8f : 6f };
}
