namespace Pellwicks.Tovrin.Gallery;

/// <summary>Everything the gallery can show. Add your page here.</summary>
public static class Pages
{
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
        Of<WidgetPage>("widgets"),
        Of<WorldTextPage>("world-text"),
        Of<HeroesPage>("heroes"),
        Of<HeroesInPlayPage>("heroes-in-play"),
        Of<HeroMovesPage>("hero-moves"),
    ];

    private static (string, Func<Scene, Page>) Of<T>(string name) where T : Page, new() => (name, scene => scene.Create<T>(name));
}
