/*
 * Starts the game through GameStart, as a program would, and checks the first wave of a shared
 * seed. Each test gets its own TestApp, and the seed must be set before SelectHero, which starts
 * the run and brings the enemies.
 */
namespace Pellwicks.Tovrin.Tests.Run;

public sealed class RunStartTests : IDisposable
{
    private readonly TestApp app = new();
    private readonly TovrinGame game;

    public RunStartTests()
    {
        GameStart.Begin(app.App);
        game = app.Scene.First<TovrinGame>()!;
    }

    public void Dispose() => app.Dispose();

    /// <summary>Players share seeds: who comes, and where, must never change.</summary>
    [Fact]
    public void SameSeedBringsTheSameFirstWave()
    {
        game.SetRunSeed("12345");
        game.SelectHero(HeroRoleId.Ridu);

        Assert.Equal(
            [EnemyArchetype.RuneCaster, EnemyArchetype.Chaser, EnemyArchetype.Chaser, EnemyArchetype.RuneCaster, EnemyArchetype.Chaser],
            game.Enemies.Select(enemy => enemy.Archetype));
        // Only the first enemy is an elite; 0 is the enum value zero.
        Assert.Equal([EliteModifier.Bulwark, 0, 0, 0, 0], game.Enemies.Select(enemy => enemy.Elite));
        Assert.All(game.Enemies, enemy => Assert.Equal(5.7f, enemy.Position.Flat().Length(), 0.001f));
    }
}
