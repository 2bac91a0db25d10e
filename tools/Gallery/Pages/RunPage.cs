/*
 * Plays a run by itself up to the stop that an entry asks for and waits there for the picture.
 * FirstRun begins the game with a fixed seed and hero, and each Step then takes at most one
 * decision: a route, a blessing, a failed objective or a won room. Open sets the stop on the new
 * page, and both PictureAt and Step depend on it.
 */
using Pellwicks.Tovrin.Run;

namespace Pellwicks.Tovrin.Gallery;

/// <summary>The choices between the rooms of a run, and its end. The way there is played in no time.</summary>
public sealed class RunPage : Page
{
    private const float Seconds = 90f; // enough for a whole run without a fight

    private Stop stop;
    private TovrinGame game = null!;

    private enum Stop { Route, Blessings, Gate, Victory, Defeat }

    public static IEnumerable<(string Name, Func<Scene, Page> Open)> All
        => Enum.GetValues<Stop>().Select(stop => ("run-" + stop.ToString().ToLowerInvariant(), Open(stop)));

    public override float PictureAt => stop == Stop.Victory ? Seconds : 20f;

    protected override void FirstRun()
    {
        GameStart.Begin(App);
        game = Scene.First<TovrinGame>()!;
        game.SetRunSeed("12345");
        game.SelectHero(HeroRoleId.Ridu);
    }

    protected override void Step(float dt)
    {
        // For the gate the blessings stay open until 0.8 seconds before the picture, which is 19.2
        // of 20 seconds.
        var isLastMoment = Clock.UnscaledTime > PictureAt - 0.8f;
        // The remainder keeps the index in range: wave 4 with 3 options takes index 1. A choice
        // that is itself the stop matches no branch, as the last one wants both choices closed, so
        // it stays on screen.
        if (game.ChoosingRoute && stop != Stop.Route)
            game.ChooseRoute(game.Wave % game.RouteOptions.Length);
        else if (game.Player.ShowUpgradeChoices && stop != Stop.Blessings && (stop != Stop.Gate || isLastMoment))
            game.ChooseBlessing(1);
        else if (stop == Stop.Defeat && game.RunSeconds > 3f)
            game.ObjectiveFailed("AEGIS WARD DESTROYED");
        else if (!game.IsHeroIntroPlaying && !game.ChoosingRoute && !game.Player.ShowUpgradeChoices)
            WinRoom(game);
    }

    private static Func<Scene, Page> Open(Stop stop) => scene =>
    {
        var page = scene.Create<RunPage>("Run");
        page.stop = stop;
        return page;
    };

    /// <summary>Wins every fight at once, and stands wherever the room wants somebody.</summary>
    internal static void WinRoom(TovrinGame game)
    {
        // At most one enemy falls per call, so a fight is won over several steps.
        if (game.Enemies.Count > 0)
        {
            game.RecordDamage(310f, NetworkDamageKind.Basic, game.Player.Position);
            game.Defeat(game.Enemies[0]);
        }

        game.Player.Position = game.ObjectiveType == EncounterObjectiveType.AttuneMoonwell ? new(0f, 1f, 6.5f) : new(0f, 1f, 0f);
        // A clear bit marks a node still wanted, and the last match wins: with mask 0b001 the
        // player ends on node 3, if it is found.
        for (var i = 0; i < 3; i++)
            if ((game.ObjectiveSealMask & 1 << i) == 0 && game.Scene.Find($"Rift Seal Node {i + 1}") is { } ring)
                game.Player.Position = ring.Position.WithY(1f);
    }
}
