namespace Pellwicks.Tovrin.Gallery;

/// <summary>The first fight of a run, with a hero that somebody plays: another moment shows another blow.</summary>
public sealed class FightPage : Page
{
    private static readonly Key[] Presses = [Key.Space, Key.Space, Key.Space, Key.E, Key.Space, Key.LeftShift];

    private HeroRoleId role;
    private TovrinGame game = null!;

    public static IEnumerable<(string Name, Func<Scene, Page> Open)> All
        => HeroRoleCatalog.All.Select(role => ("fight-" + role.DisplayName.ToLowerInvariant(), Open(role.Id)));

    public override float PictureAt => 7.35f;

    protected override void FirstRun()
    {
        TovrinBootstrap.CreateDemo();
        game = Scene.First<TovrinGame>()!;
        game.SetRunSeed("12345");
        game.SelectHero(role);
    }

    protected override void Step(float dt)
    {
        var hero = game.Player;
        hero.SetVirtualMove(hero.CurrentTarget is { } near && Vectors.FlatDistance(near.Position, hero.Position) < hero.Role.AttackRange * 0.6f
            ? default : WayToTheNearest());
        if (Clock.Frame % 25 == 0)
            App.Input.Tap(Presses[Clock.Frame / 25 % Presses.Length]);
    }

    private static Func<Scene, Page> Open(HeroRoleId role) => scene =>
    {
        var page = scene.Create<FightPage>("fight");
        page.role = role;
        return page;
    };

    private Vector2 WayToTheNearest()
    {
        var nearest = game.Enemies.Where(enemy => !enemy.IsDying).MinBy(enemy => Vector3.DistanceSquared(enemy.Position, game.Player.Position));
        var way = nearest == null ? default : nearest.Position - game.Player.Position;
        return new Vector2(way.X, way.Z).Normalized();
    }
}
