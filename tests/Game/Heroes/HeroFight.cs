namespace Pellwicks.Tovrin.Tests.Heroes;

/// <summary>A hero in the arena of a run, with keyboard and touch controls, and enemies that stand where a test puts them.</summary>
public sealed class HeroFight : IDisposable
{
    private const float IntroAndProtection = 2.2f + 2.5f + 0.2f;

    public HeroFight(HeroRoleId role = HeroRoleId.Ridu, float frameSeconds = 1f / 60f, bool companions = false)
    {
        App = new(frameSeconds);
        GameStart.Begin(App.App);
        Game = App.Scene.First<TovrinGame>()!;
        Game.SelectHero(role);
        Game.Get<EncounterObjectiveController>()!.Enabled = false; // the room's goal is no part of the fight
        foreach (var enemy in Game.Enemies.ToArray())
            enemy.Owner.Destroy();
        Game.Enemies.Clear();
        if (!companions)
        {
            foreach (var companion in Game.Companions)
                companion.Owner.Destroy();
            Game.Companions.Clear();
        }

        App.Run(IntroAndProtection);
        Assert.False(Hero.GameBlocksCombatInput || Game.IsSpawnProtected);
        Hero.Position = new(0f, 1f, 0f);
    }

    public TestApp App { get; }
    public TovrinGame Game { get; }
    public PlayerHero Hero => Game.Player;
    public InputSystem Input => App.App.Input;

    /// <summary>An enemy that stands still, unless it is told to fight.</summary>
    public EnemyAgent Add(
        Vector3 at, EnemyArchetype archetype = EnemyArchetype.Chaser, float difficulty = 5f, bool fights = false)
    {
        var enemy = App.Add<EnemyAgent>(archetype.ToString());
        enemy.Position = at.WithY(1f);
        (enemy.Game, enemy.Archetype, enemy.DifficultyMultiplier) = (Game, archetype, difficulty);
        enemy.SpawnDelay = fights ? 0f : 1000f;
        enemy.RunFirst();
        Game.Enemies.Add(enemy);
        return enemy;
    }

    /// <summary>Presses a key for one frame, and plays on.</summary>
    public void Press(Key key, float thenSeconds = 0f)
    {
        Input.Tap(key);
        App.Frame();
        App.Run(thenSeconds);
    }

    /// <summary>The health that an enemy lost since it came.</summary>
    public static float Lost(EnemyAgent enemy, float fullHealth) => (1f - enemy.HealthFraction) * fullHealth;

    public void Dispose() => App.Dispose();
}
