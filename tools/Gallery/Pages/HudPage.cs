/*
 * Starts the real game, waits until the hero can be put to use and then arranges one of several
 * crowded situations, so that the interface can be judged in it. All makes a page for each value
 * of Scenery, named after it in lower case, and Open notes the value on the page. Step does the
 * arranging once, and from then on the game runs by itself until PictureAt.
 */
namespace Pellwicks.Tovrin.Gallery;

/// <summary>Everything that the interface shows in the thick of a fight.</summary>
public sealed class HudPage : Page
{
    private Scenery scenery;
    private TovrinGame game = null!;
    /// <summary>
    /// Set before the scene is arranged, so that enemies are not removed and spawned anew in each
    /// later step.
    /// </summary>
    private bool isSet;

    private enum Scenery { Boss, Swarm, Party, Fallen, Edges, Aimed }

    public static IEnumerable<(string Name, Func<Scene, Page> Open)> All
        => Enum.GetValues<Scenery>().Select(scenery => ("hud-" + scenery.ToString().ToLowerInvariant(), Open(scenery)));

    public override float PictureAt => 7f;

    protected override void FirstRun()
    {
        GameStart.Begin(App);
        game = Scene.First<TovrinGame>()!;
        game.SetRunSeed("12345");
        game.SelectHero(HeroRoleId.Ridu);
    }

    protected override void Step(float dt)
    {
        if (game.IsHeroIntroPlaying || game.IsSpawnProtected || isSet)
            return;
        isSet = true;
        foreach (var enemy in game.Enemies)
            enemy.Owner.Destroy();
        game.Enemies.Clear();
        // The common starting place. It comes before the switch because the Edges scene moves the
        // hero again and the Aimed scene reads this position.
        game.Player.Position = new(0f, 1f, -2f);
        switch (scenery)
        {
            case Scenery.Boss:
                var boss = game.SpawnEnemy(new(0f, 0f, 3f), EnemyArchetype.SwarmHeart, delay: 0f, EliteModifier.None)!;
                // A fresh enemy takes its health in RunFirst, so the damage has to come after it.
                boss.RunFirst();
                boss.TakeDamage(420f, NetworkDamageKind.Basic, hitIndex: 0, boss.Position - boss.Forward);
                break;
            case Scenery.Swarm:
                // Nine enemies at steps of 40 degrees close a full ring of radius 7. Numbers 0, 3
                // and 6 are casters, and the chasers 1 and 5 carry Bulwark.
                for (var i = 0; i < 9; i++)
                    game.SpawnEnemy(new Vector3(0f, 0f, 7f).Turned(i * 40f),
                        i % 3 == 0 ? EnemyArchetype.RuneCaster : EnemyArchetype.Chaser, delay: 0f,
                        i % 4 == 1 ? EliteModifier.Bulwark : EliteModifier.None)!.DifficultyMultiplier = 12f;
                break;
            case Scenery.Party:
                game.Companions[0].TakeDamage(45f);
                game.Companions[1].Position = new(1f, 1f, -1f);
                game.Companions[1].TakeDamage(1e6f);
                break;
            case Scenery.Edges:
                game.Player.Position = new(0f, 1f, 8.5f);
                game.Companions[0].Position = new(8f, 1f, -4f);
                game.Companions[0].TakeDamage(1e6f);
                // The casters stand in a line at z -7, with x at -6, -3, 0, 3 and 6.
                for (var i = 0; i < 5; i++)
                    game.SpawnEnemy(new(i * 3f - 6f, 0f, -7f), EnemyArchetype.RuneCaster, delay: 0f,
                        EliteModifier.None)!.DifficultyMultiplier = 12f;
                break;
            case Scenery.Aimed:
                game.SpawnEnemy(new(2f, 0f, -1f), EnemyArchetype.MoonwellCorruptor, delay: 1000f, EliteModifier.None);
                BossFissureTargetIndicator.Show(game.Player.Position, phase: 2, game.Player.Owner, HeroRoleId.Ridu,
                    localTarget: true, handoff: false);
                break;
            // Fallen comes here, the one value without a case of its own. A new Scenery value
            // without a case would show the same.
            default:
                game.Companions[0].Position = new(1.5f, 1f, -3f);
                game.Player.TakeDamage(1e6f);
                break;
        }
    }

    private static Func<Scene, Page> Open(Scenery scenery) => scene =>
    {
        var page = scene.Create<HudPage>("Interface");
        page.scenery = scenery;
        return page;
    };
}
