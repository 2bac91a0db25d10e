/*
 * Starts a demo run, switches off the room's objective and adds four enemies, then lets the party
 * fight without end. Step gives enemies enormous health and refills the hero's, so neither side is
 * finished before the picture, and it steers the hero by virtual input.
 */
namespace Pellwicks.Tovrin.Gallery;

/// <summary>The whole party in the thick of a wave that lasts: whether blows, warnings and bodies can still be told apart.</summary>
public sealed class MeleePage : Page
{
    private const float Endless = 1e5f;

    private TovrinGame game = null!;
    private int known;

    public override float PictureAt => 9f;

    protected override void FirstRun()
    {
        TovrinBootstrap.CreateDemo();
        game = Scene.First<TovrinGame>()!;
        game.SetRunSeed("12345");
        game.SelectHero(HeroRoleId.Ridu);
        Scene.First<EncounterObjectiveController>()!.Enabled = false;
        for (var i = 0; i < 4; i++)
            game.SpawnEnemy(new(i * 2f - 3f, 0f, 5f), i % 2 == 0 ? EnemyArchetype.RuneCaster : EnemyArchetype.Chaser, delay: 0.65f,
                (EliteModifier)i);
    }

    protected override void Step(float dt)
    {
        // Enemies below known have been dealt with; only those added at the end of the list since
        // then go through the loop.
        for (; known < game.Enemies.Count; known++)
        {
            var enemy = game.Enemies[known];
            var strength = enemy.DifficultyMultiplier;
            enemy.DifficultyMultiplier = Endless;
            enemy.RunFirst(); // takes its health from it
            // Only the health should come from Endless, so the enemy's own strength is put back
            // for whatever reads it later.
            enemy.DifficultyMultiplier = strength;
        }

        var hero = game.Player;
        hero.ApplyAuthoritativeHealth(hero.MaxHealth);
        // Without a target the hero heads for the middle of the arena. In both cases it stops
        // within 1.6.
        var way = hero.CurrentTarget is { } near ? (near.Position - hero.Position).Flat() : -hero.Position.Flat();
        hero.SetVirtualMove(way.Length() > 1.6f ? new Vector2(way.X, way.Z).Normalized() : default);
        hero.QueueVirtualAttack();
        if (Clock.Frame % 200 == 0)
            hero.QueueVirtualSkill();
    }
}
