/*
 * Starts the real game with a fixed seed, removes its enemies and begins the objective that
 * belongs to Room. Step then puts the hero back on the goal each time, so that the work on it goes
 * on until the picture is taken. Open sets Room right after it creates the page, and both FirstRun
 * and Step rely on it.
 */
using Pellwicks.Tovrin.Run;

namespace Pellwicks.Tovrin.Gallery;

/// <summary>The marks of a room's goal in the real arena, with a hero who works on it and no enemies.</summary>
public sealed class GoalsPage : Page
{
    private TovrinGame game = null!;

    public ExpeditionRoomType Room { get; set; }
    public override float PictureAt => 4.8f;

    public static (string Name, Func<Scene, Page> Open)[] All { get; } =
    [
        ("goal-rings", scene => Open(scene, ExpeditionRoomType.Combat)),
        ("goal-moonwell", scene => Open(scene, ExpeditionRoomType.Recovery)),
        ("goal-core", scene => Open(scene, ExpeditionRoomType.Elite)),
    ];

    protected override void FirstRun()
    {
        GameStart.Begin(App);
        game = Scene.First<TovrinGame>()!;
        game.SetRunSeed("1");
        game.SelectHero(HeroRoleId.Ridu);
        foreach (var enemy in game.Enemies)
            enemy.Owner.Destroy();
        // The list is emptied after the loop, as it must not change while foreach goes through it.
        game.Enemies.Clear();
        Scene.First<EncounterObjectiveController>()!.BeginRoom(Room, wave: 1, patternOffset: 0);
    }

    protected override void Step(float dt)
    {
        // In a combat room the hero stands on the first seal node while the mask is 0 and on the
        // second afterwards. A node that is not found gives the origin.
        var goal = Room switch
        {
            ExpeditionRoomType.Recovery => new(0f, 0f, 6.5f),
            ExpeditionRoomType.Elite => new(0f, 0f, -2f),
            _ => Scene.Find(game.ObjectiveSealMask == 0 ? "Rift Seal Node 1" : "Rift Seal Node 2")?.Position ?? default,
        };
        game.Player.Position = goal.WithY(1f);
    }

    private static GoalsPage Open(Scene scene, ExpeditionRoomType room)
    {
        var page = scene.Create<GoalsPage>($"Goal of {room}");
        page.Room = room;
        return page;
    }
}
