/*
 * Plays the demo run with a chosen hero and takes the picture at a given moment of it, so the
 * game's camera and not one of the page's own is seen. Of stores the variant in the page's
 * properties, and FirstRun reads them to build the game and to schedule Begin.
 */
namespace Pellwicks.Tovrin.Gallery;

/// <summary>What the game's own camera shows of a run, from the hero's introduction on.</summary>
public sealed class CameraPage : Page
{
    /// <summary>
    /// Moments of the fight are written as this plus a little: "camera-follows" begins to move at
    /// 5.5 seconds and is taken at 6.4.
    /// </summary>
    private const float InFight = 5.5f; // after the introduction

    private TovrinGame game = null!;

    /// <summary>When the picture is taken, in seconds of the run.</summary>
    public float Moment { get; set; }

    /// <summary>Prepares the fight.</summary>
    public Action<CameraPage>? Begin { get; set; }

    public HeroRoleId Role { get; set; }
    public bool FromShowcase { get; set; }
    public override float PictureAt => Moment;

    public static (string Name, Func<Scene, Page> Open)[] All { get; } =
    [
        Of("intro-start", 0.05f),
        Of("intro-side", 1.2f, role: HeroRoleId.Zidu),
        Of("intro-from-card", 0.5f, role: HeroRoleId.Zidu, fromShowcase: false),
        Of("intro-end", 1.9f, role: HeroRoleId.Nox),
        Of("camera-follows", InFight + 0.9f, static page => page.game.Player.SetVirtualMove(new(1f, 0.4f))),
        Of("camera-wall", InFight + 1f, static page => page.Hide()),
        Of("camera-room-change", InFight + 0.6f, static page => page.Scene.First<FollowCamera>()!.PlayRoomTransition(1.25f)),
    ];

    protected override void FirstRun()
    {
        game = Scene.Create<TovrinGame>("Game");
        game.BuildDemo();
        // The hero is selected only after the demo is built, and this starts the introduction that
        // the intro pages show.
        game.SelectHero(Role, introViewportHeight: FromShowcase ? 0.5f : 0f, introCenterY: 0.5f);
        if (Begin != null)
            CallLater(() => Begin(this), InFight);
    }

    private void Hide()
    {
        // Two walls on the near side of the player, each 3 wide and centred 4 apart, so a gap of 1
        // stays between them. Centred 1.2 above the player and 4.4 high, they reach from 1 below
        // to 3.4 above.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(0f, -2.4f), (4f, -2.4f)])
        {
            var wall = Body(Primitive.Cube, game.Player.Position + new Vector3(x, 1.2f, z), new(0.4f, 0.38f, 0.34f), "Temple Wall");
            wall.Owner.LocalScale = new(3f, 4.4f, 0.5f);
            CameraOccluder.TryAttach(wall);
        }
    }

    private static (string, Func<Scene, Page>) Of(string name, float moment, Action<CameraPage>? begin = null, HeroRoleId role = HeroRoleId.Ridu,
        bool fromShowcase = true)
        => (name, scene =>
        {
            // The properties are set once Create has returned, so code that needs them belongs in
            // FirstRun or later.
            var page = scene.Create<CameraPage>(name);
            (page.Moment, page.Begin, page.Role, page.FromShowcase) = (moment, begin, role, fromShowcase);
            return page;
        });
}
