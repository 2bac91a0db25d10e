/*
 * Maps each name to a function that creates its page in a given scene, so that listing the pages
 * builds none of them. Of makes the entry for a class that is one page; a class with several
 * variants brings a list of its own, which is spread into this one.
 */
namespace Pellwicks.Tovrin.Gallery;

/// <summary>Everything the gallery can show. Add your page here.</summary>
public static class Pages
{
    /// <summary>
    /// The lists of the other classes are read once, when this field is initialised, and keep their
    /// place in the order.
    /// </summary>
    public static readonly (string Name, Func<Scene, Page> Open)[] All =
    [
        Of<SurfacesPage>("surfaces"),
        Of<NamedLooksPage>("named-looks"),
        Of<GlowsPage>("glows"),
        Of<LinesPage>("lines"),
        Of<TrailsPage>("trails"),
        Of<WarningsPage>("warnings"),
        Of<SkyPage>("sky"),
        Of<PlaySkyPage>("sky-in-play"),
        .. TemplePage.All,
        .. AttacksPage.All,
        Of<WidgetPage>("widgets"),
        Of<InputPage>("input"),
        .. ScreenPage.All,
        .. PartyPage.All,
        .. StagePage.All,
        Of<WorldTextPage>("world-text"),
        Of<HeroesPage>("heroes"),
        Of<HeroBacksPage>("heroes-from-behind"),
        Of<HeroesInPlayPage>("heroes-in-play"),
        .. HeroMovesPage.All,
        Of<RunesPage>("runes"),
        .. CameraPage.All,
        .. FightPage.All,
        Of<EnemiesPage>("enemies"),
        .. GoalsPage.All,
        .. RunPage.All,
        .. HudPage.All,
        .. EnemyMovesPage.All,
        Of<BossesPage>("bosses"),
        Of<BossMarkersPage>("boss-markers"),
        Of<RescuePage>("rescue"),
        Of<MeleePage>("melee"),
        Of<EffectsPage>("effects"),
        Of<LateEffectsPage>("effects-later"),
        Of<SkillEffectsPage>("skill-effects"),
        Of<LateSkillEffectsPage>("skill-effects-later"),
    ];

    /// <summary>
    /// The name serves both as the entry's key and as the name given to the created component.
    /// </summary>
    private static (string, Func<Scene, Page>) Of<T>(string name) where T : Page, new() => (name, scene => scene.Create<T>(name));
}
