namespace Pellwicks.Tovrin.Enemies;

/// <summary>Every attack of an enemy. The number indexes the catalog, and goes over the network.</summary>
public enum NetworkEnemyAction : byte
{
    None, Melee, Rune, Charge, CorruptPool, VaultSlam, ChampionCross,
    BossPulse, BossFissure, BossSummon, BossRetaliation, BossPrismSweep, BossPrismCage,
}

/// <summary>How far an attack reaches, and how hard it hits. Its warning on the floor is just as large, but a rune's shows the whole flight.</summary>
/// <param name="Length">Metres: the radius of a circle, or the length of a line. Runes are thrown from so far, and fly on.</param>
/// <param name="HalfWidth">Half of the band that a line hits, or 0 for a circle.</param>
/// <param name="Damage">Before the factor of the difficulty.</param>
public readonly record struct EnemyAttackReach(float Length, float HalfWidth, float Damage)
{
    public bool IsLine => HalfWidth > 0f;

    /// <summary>The whole band.</summary>
    public float Width => HalfWidth * 2f;
}

/// <summary>
/// All that tells one attack from another, but for what it does as it lands. Times are seconds. Lists go by the enemy's phase, and
/// their last value holds for all later phases: bosses have three, room specialists two, all others one.
/// </summary>
/// <param name="ShapeCode">The shape in a word, for the marks at the edge of the screen.</param>
/// <param name="SignPriority">Which attack the signs show first: from 1 to 5, or 0 for what needs no sign.</param>
/// <param name="SoundPriority">Which warning the subtitles keep. Called minions are heard, though they need no sign.</param>
/// <param name="Color">Of the warning on the floor. Some patterns of bosses wear the colour of the phase instead.</param>
/// <param name="Windup">From the warning until it lands.</param>
/// <param name="Recovery">Of the animation after the hit. It doesn't hold back the next attack.</param>
/// <param name="Cooldowns">Until any next attack, from the start of this one. For a boss's pattern until the next pattern, from its end.</param>
/// <param name="Counters">What to do against it.</param>
/// <param name="SpecialCooldowns">Until the next special attack, where this is one.</param>
public sealed record EnemyAttackDefinition(
    NetworkEnemyAction Action,
    string ShapeCode,
    int SignPriority,
    int SoundPriority,
    CombatCue Cue,
    Color Color,
    float Windup,
    float Recovery,
    float[] Cooldowns,
    EnemyAttackReach[] Reaches,
    string[] KoreanNames,
    string[] Counters,
    float[]? SpecialCooldowns = null)
{
    private readonly string[] warnings = [.. KoreanNames.Zip(Counters, static (name, counter) => $"{name} · {counter}")];

    public float Cooldown(int phase) => In(phase, Cooldowns);
    public float? SpecialCooldown(int phase) => SpecialCooldowns == null ? null : In(phase, SpecialCooldowns);
    public EnemyAttackReach Reach(int phase) => In(phase, Reaches);
    public string KoreanName(int phase) => In(phase, KoreanNames);
    public string Counter(int phase) => In(phase, Counters);

    /// <summary>Its name, and what to do against it.</summary>
    public string Warning(int phase) => In(phase, warnings);

    private static T In<T>(int phase, T[] values) => values[Math.Clamp(phase, 1, values.Length) - 1];
}

public static class EnemyAttackCatalog
{
    public static IReadOnlyList<EnemyAttackDefinition> All { get; } =
    [
        new(NetworkEnemyAction.None, "DANGER", SignPriority: 0, SoundPriority: 1, CombatCue.EnemyMeleeWindup, default,
            Windup: 0.3f, Recovery: 0.24f, Cooldowns: [0f], Reaches: [default], [""], [""]),
        new(NetworkEnemyAction.Melee, "AREA O", SignPriority: 1, SoundPriority: 1, CombatCue.EnemyMeleeWindup, new(1f, 0.34f, 0.62f),
            Windup: 0.3f, Recovery: 0.16f, Cooldowns: [1.25f],
            Reaches: [new(2.2f, 0f, 8f)],
            ["근접 공격"], ["범위 밖으로 이동"]),
        new(NetworkEnemyAction.Rune, "LINE >>>", SignPriority: 2, SoundPriority: 2, CombatCue.EnemyRuneCast, new(1f, 0.28f, 0.72f),
            Windup: 0.42f, Recovery: 0.16f, Cooldowns: [1.75f],
            Reaches: [new(8.5f, EnemyProjectile.HitRadius, 11f)],
            ["룬 투사체"], ["옆으로 피하기"]),
        new(NetworkEnemyAction.Charge, "LANE >>>", SignPriority: 3, SoundPriority: 3, CombatCue.EnemyChargeWindup, new(1f, 0.52f, 0.12f),
            Windup: 0.72f, Recovery: 0.2f, Cooldowns: [1.4f],
            Reaches: [new(7.5f, 0.9f, 16f)],
            ["돌진"], ["옆으로 피하기"],
            SpecialCooldowns: [4.8f]),
        new(NetworkEnemyAction.CorruptPool, "ZONE O", SignPriority: 4, SoundPriority: 4, CombatCue.EnemyAreaWindup, new(0.12f, 1f, 0.55f),
            Windup: 0.82f, Recovery: 0.24f, Cooldowns: [1.6f],
            Reaches: [new(2.8f, 0f, 13f), new(3.25f, 0f, 15f)],
            ["오염 지대", "오염 지대 확장"], ["원 밖으로 이동", "넓어진 원 밖으로 이동"],
            SpecialCooldowns: [4.4f, 3.35f]),
        new(NetworkEnemyAction.VaultSlam, "RING O", SignPriority: 4, SoundPriority: 4, CombatCue.EnemyAreaWindup, new(1f, 0.7f, 0.16f),
            Windup: 0.76f, Recovery: 0.24f, Cooldowns: [1.5f],
            Reaches: [new(3.65f, 0f, 18f), new(4.1f, 0f, 20f)],
            ["강타", "광폭 강타"], ["원 밖으로 이동", "넓어진 원 밖으로 이동"],
            SpecialCooldowns: [4.8f, 3.75f]),
        new(NetworkEnemyAction.ChampionCross, "CROSS +", SignPriority: 4, SoundPriority: 4, CombatCue.EnemyCrossWindup, new(1f, 0.3f, 0.12f),
            Windup: 0.72f, Recovery: 0.2f, Cooldowns: [1.4f],
            Reaches: [new(8.5f, 0.72f, 17f), new(9.2f, 0.84f, 19f)],
            ["십자 공격", "강화 십자 공격"], ["십자 범위에서 벗어나기", "넓어진 십자 범위 이탈"],
            SpecialCooldowns: [4.1f, 3.1f]),
        new(NetworkEnemyAction.BossPulse, "RING O", SignPriority: 5, SoundPriority: 5, CombatCue.BossPulseWindup, default,
            Windup: 0.82f, Recovery: 0.24f, Cooldowns: [3.7f, 2.8f, 2.15f],
            Reaches: [new(6.2f, 0f, 12f), new(6.2f, 0f, 12f), new(7f, 0f, 18f)],
            ["균열 파동"], ["원 밖으로 대시"]),
        // The volley itself winds up as EnemyAttackTiming.BossFissure says. The time here only spaces the large patterns and their signs.
        new(NetworkEnemyAction.BossFissure, "FAN >>>", SignPriority: 5, SoundPriority: 5, CombatCue.BossFissureWindup, default,
            Windup: 0.82f, Recovery: 0.24f, Cooldowns: [3.7f, 2.65f, 2.35f],
            Reaches: [new(9f, EnemyProjectile.HitRadius, 14f), new(9f, EnemyProjectile.HitRadius, 14f), new(9f, EnemyProjectile.HitRadius, 18f)],
            ["룬 연사"], ["옆으로 피하기"]),
        new(NetworkEnemyAction.BossSummon, "SUMMON +", SignPriority: 0, SoundPriority: 4, CombatCue.BossSummonWindup, default,
            Windup: 1.05f, Recovery: 0.24f, Cooldowns: [3.7f, 2.8f, 2.55f],
            Reaches: [new(3.4f, 0f, 0f)],
            ["지원군 소환"], ["소환된 적 주의"]),
        new(NetworkEnemyAction.BossRetaliation, "BREAK O", SignPriority: 5, SoundPriority: 5, CombatCue.BossPulseWindup,
            BossBrain.TrinityRetaliationColor, Windup: 0.95f, Recovery: 0.24f, Cooldowns: [3.7f, 2.8f, 2.55f],
            Reaches: [new(6.4f, 0f, 20f)],
            ["붕괴 반격"], ["원 밖으로 대시"]),
        new(NetworkEnemyAction.BossPrismSweep, "PRISM +", SignPriority: 5, SoundPriority: 5, CombatCue.BossPrismSweepWindup, new(0.2f, 0.82f, 1f),
            Windup: 1.05f, Recovery: 0.24f, Cooldowns: [3.7f, 2.8f, 2.3f],
            Reaches: [new(7.45f, 0.58f, 14f), new(7.45f, 0.58f, 17f), new(7.45f, 0.58f, 20f)],
            ["프리즘 회전"], ["안전한 구역으로 이동"]),
        new(NetworkEnemyAction.BossPrismCage, "CAGE O", SignPriority: 5, SoundPriority: 5, CombatCue.BossPrismCageWindup, new(0.88f, 0.3f, 1f),
            Windup: 1.35f, Recovery: 0.24f, Cooldowns: [3.7f, 2.8f, 2.8f],
            Reaches: [new(6.6f, 0.5f, 22f)],
            ["프리즘 감옥"], ["중앙 유지"]),
    ];

    private static EnemyAttackDefinition BossMelee { get; } = All[(int)NetworkEnemyAction.Melee] with
    {
        Color = new(1f, 0.18f, 0.42f), Windup = 0.46f, Cooldowns = [1.05f], Reaches = [new(3.2f, 0f, 20f)],
    };

    /// <summary>What isn't known, from a host of a later version, counts as no attack.</summary>
    public static EnemyAttackDefinition Get(NetworkEnemyAction action, bool byBoss = false)
        => byBoss && action == NetworkEnemyAction.Melee ? BossMelee : All[(int)action < All.Count ? (int)action : 0];

    /// <summary>The shorter line of a champion's cross.</summary>
    public static EnemyAttackReach CrossSide(int phase)
        => Get(NetworkEnemyAction.ChampionCross).Reach(phase) with { Length = phase > 1 ? 6.8f : 6f };
}
