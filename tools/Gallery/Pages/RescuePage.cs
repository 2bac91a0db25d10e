/*
 * Starts the demo game with one hero, clears out the enemies and strikes the player down after
 * five seconds, which leaves three for the revival before the picture.
 */
namespace Pellwicks.Tovrin.Gallery;

/// <summary>The player's hero has fallen, and a companion revives it.</summary>
public sealed class RescuePage : Page
{
    private TovrinGame game = null!;

    public override float PictureAt => 8f;

    protected override void FirstRun()
    {
        TovrinBootstrap.CreateDemo();
        game = Scene.First<TovrinGame>()!;
        game.SelectHero(HeroRoleId.Ridu);
        foreach (var enemy in game.Enemies)
            enemy.Owner.Destroy();
        game.Enemies.Clear();
        CallLater(() => game.Player.TakeDamage(1000f), 5f);
    }
}
