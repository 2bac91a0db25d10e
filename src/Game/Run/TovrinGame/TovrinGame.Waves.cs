using System.Globalization;

namespace Pellwicks.Tovrin.Run;

// The seed of the run, and the enemies that come from it.
public sealed partial class TovrinGame
{
    /// <summary>The same seed brings the same rooms, enemies and offers.</summary>
    public int RunSeed { get; private set; } = 1;

    /// <summary>The boss that waits at the end, or the one that is here.</summary>
    public EnemyArchetype PlannedBossArchetype
    {
        get
        {
            foreach (var enemy in Enemies)
                if (enemy.Exists() && enemy.IsBoss)
                    return enemy.Archetype;
            return BossOf(DifficultyId, RunSeed);
        }
    }

    /// <summary>The boss that waits at the end of a run.</summary>
    public static EnemyArchetype BossOf(ExpeditionDifficultyId difficulty, int seed)
        => difficulty == ExpeditionDifficultyId.Ascendant && seed % 3 == 2 ? EnemyArchetype.RiftWarden : EnemyArchetype.SwarmHeart;

    /// <summary>Chance for one use. Each use has a salt of its own, so that none disturbs another.</summary>
    public SeededRandom CreateSeededRandom(int salt) => new(unchecked(RunSeed * 486187739 + salt * 16777619 + 31));

    /// <summary>Takes the seed that the player typed: a number, or any text.</summary>
    public void SetRunSeed(string? seedText)
    {
        if (!ChoosingHero || string.IsNullOrWhiteSpace(seedText))
            return;
        if (!int.TryParse(seedText, NumberStyles.Integer, CultureInfo.InvariantCulture, out var seed))
        {
            seed = 17;
            foreach (var letter in seedText)
                seed = unchecked(seed * 31 + letter);
        }

        RunSeed = Math.Max(seed == int.MinValue ? int.MaxValue : Math.Abs(seed), 1);
    }

    public void SpawnWave()
    {
    }

    /// <returns>The enemy, or null on a client, where the host's enemies come over the network.</returns>
    public EnemyAgent? SpawnEnemy(
        Vector3 groundPosition, EnemyArchetype archetype, bool isBoss, float delay, EliteModifier elite) => null;

    public void SpawnBossMinions(Vector3 origin, int requestedCount)
    {
    }

    public void SpawnCombatReinforcements()
    {
    }

    public void SpawnTrialReinforcements(int stage)
    {
    }
}
