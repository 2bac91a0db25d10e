/*
 * Shows a HeroPreviewStage through images on a screen of its own. Created builds the screen and
 * the stage, and FirstRun binds the images, makes the stage visible and only then runs the entry's
 * action, which can therefore count on a bound stage. Entries made by Open bring their own action
 * and picture time, while the choice keeps the defaults.
 */
namespace Pellwicks.Tovrin.Gallery;

/// <summary>The stages on which heroes pose for the menus, larger than any menu shows them.</summary>
public sealed class StagePage : Page
{
    /// <summary>
    /// Does nothing by default, so that FirstRun can call it for the choice without a check.
    /// </summary>
    private Action<HeroPreviewStage> begin = static _ => { };
    private float pictureAt = 1.5f;
    private HeroPreviewStage stage = null!;

    public static IEnumerable<(string Name, Func<Scene, Page> Open)> All =>
    [
        ("stage-choice", scene => scene.Create<StagePage>("Choice")),
        .. HeroRoleCatalog.All.Select(role => ("stage-" + role.DisplayName.ToLowerInvariant(), Open(1.5f, stage => stage.SetShowcaseRole(role.Id)))),
        ("stage-attack", Open(0.27f, static stage => stage.PlayShowcaseAttack())),
        ("stage-eclipse", Open(1.5f, static stage => stage.SetShowcaseRole(HeroRoleId.Zidu, PellwickCosmeticId.Eclipse))),
        .. PellwickCosmeticCatalog.All.Select(cosmetic => ("stage-party-" + cosmetic.DisplayName.ToLowerInvariant(), Open(1.5f, stage =>
        {
            stage.SetShowcaseLineup(true);
            stage.SetShowcaseCosmetic(cosmetic.Id);
        }))),
        .. HeroRoleCatalog.All.Select(role => ($"stage-{role.DisplayName.ToLowerInvariant()}-leaves",
            Open(0.6f, stage => stage.PrepareShowcaseLaunch(role.Id, PellwickCosmeticId.Origin)))),
    ];

    public override float PictureAt => pictureAt;

    protected override void Created()
    {
        var screen = Add<UiScreen>();
        stage = screen.Add<HeroPreviewStage>();
        stage.Initialize();
    }

    protected override void FirstRun()
    {
        var screen = Get<UiScreen>()!;
        // The name given at creation selects the layout: "Choice" gets an image for each role, any
        // other name a single large one. Renaming the page there changes what is bound here.
        var isChoice = Name == "Choice";
        // The images are 612 wide and placed in steps of 620, which leaves gaps of 8. A role with
        // id 1 lands in the middle, one with id 2 at 620.
        foreach (var role in HeroRoleCatalog.All)
            if (isChoice)
                stage.Bind(role, Image(screen, new(620f * ((int)role.Id - 1), 0f), new(612f, 348f)));
        if (!isChoice)
            stage.BindShowcase(Image(screen, Vector2.Zero, new(1000f, 1000f)));
        stage.SetVisible(true);
        begin(stage);
    }

    private static UiImage Image(UiScreen screen, Vector2 place, Vector2 size)
    {
        var image = screen.Scene.Create<UiRect>("Picture", screen.Owner).Add<UiImage>();
        image.Rect.Place(new(0.5f, 0.5f), place, size);
        return image;
    }

    private static Func<Scene, Page> Open(float pictureAt, Action<HeroPreviewStage> begin) => scene =>
    {
        // Set before FirstRun, which calls the action.
        var page = scene.Create<StagePage>("Showcase");
        (page.pictureAt, page.begin) = (pictureAt, begin);
        return page;
    };
}
