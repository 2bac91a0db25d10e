namespace Pellwicks.Tovrin.Tests.Enemies;

/// <summary>A hero who stands still in the arena, and the enemies that a test puts around it.</summary>
public sealed class EnemyFight : IDisposable
{
    public EnemyFight(float frameSeconds = 1f / 60f)
    {
        App = new(frameSeconds);
        Game = App.Add<TovrinGame>();
        Game.BuildDemo();
    }

    public TestApp App { get; }
    public TovrinGame Game { get; }
    public PlayerHero Hero => Game.Player;

    public EnemyAgent Add(
        EnemyArchetype archetype, Vector3 at, EliteModifier elite = EliteModifier.None, bool boss = false, float difficulty = 1f)
    {
        var enemy = App.Add<EnemyAgent>(archetype.ToString());
        enemy.Position = at.WithY(1f);
        (enemy.Game, enemy.Archetype, enemy.Elite, enemy.IsBoss, enemy.DifficultyMultiplier) = (Game, archetype, elite, boss, difficulty);
        Game.Enemies.Add(enemy);
        return enemy;
    }

    /// <summary>Runs until something is so, and answers the seconds that it took.</summary>
    public float Until(Func<bool> isSo, float atMost = 20f)
    {
        var start = App.App.Clock.Time;
        while (!isSo())
        {
            Assert.True(App.App.Clock.Time - start < atMost, $"Nothing happened within {atMost} s.");
            App.Frame();
        }

        return (float)(App.App.Clock.Time - start);
    }

    public void Dispose() => App.Dispose();
}
