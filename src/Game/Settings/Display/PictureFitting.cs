namespace Pellwicks.Tovrin.Settings;

/// <summary>
/// Before the first fight, lets the graphics card time the room that is drawn anyway, and chooses a lighter picture if the best one
/// would be too slow. Players who have chosen a level keep it.
/// </summary>
public sealed class PictureFitting : Component
{
    private const double FirstSeconds = 1; // in which shaders are compiled and pictures loaded
    private const int Frames = 30;

    private readonly List<double> times = new(Frames);
    private TovrinGame game = null!;
    private (int Width, int Height, int Samples, float Scale) timed;
    private FirstPicture fitting = FirstPicture.Best;

    public void Initialize(TovrinGame targetGame) => game = targetGame;

    protected override void Step(float dt)
    {
        if (!DesktopGraphicsSettings.IsBestOnTrial)
            App.Graphics.TimesScene = false;
        else if (fitting == FirstPicture.Best)
            Measure();
        else
            DesktopGraphicsSettings.TryStartWith(fitting);
    }

    private void Measure()
    {
        var (screen, graphics) = (App.Screen, App.Graphics);
        var picture = (screen.Width, screen.Height, graphics.Samples, graphics.RenderScale);
        if (timed != picture) // a larger one asks for more
        {
            timed = picture;
            times.Clear();
        }

        graphics.TimesScene = times.Count < Frames && (game.ChoosingHero || game.IsHeroIntroPlaying)
            && Clock.UnscaledTime > FirstSeconds && App.HasFocus;
        if (!graphics.TimesScene || graphics.Statistics.SceneMs <= 0)
            return;
        times.Add(graphics.Statistics.SceneMs);
        if (times.Count < Frames)
            return;

        times.Sort();
        var roomMs = times[Frames / 4]; // the longer ones may have waited for a compiler or another program
        fitting = FirstPicture.For(roomMs, screen.Desktop.RefreshRate);
        if (fitting != FirstPicture.Best)
            App.Log.Info($"The graphics card takes {roomMs:0} ms for the best picture of a room, so the game starts with a lighter one.");
    }
}
