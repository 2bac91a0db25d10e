namespace Pellwicks.Tovrin.Tests.Heroes;

internal static class HeroTestExtensions
{
    /// <summary>A hero in an empty world.</summary>
    public static PlayerHero AddHero(this TestApp test, HeroRoleId role)
    {
        var hero = test.Add<PlayerHero>();
        hero.Position = new(0f, 1f, 0f);
        hero.Configure(HeroRoleCatalog.Get(role));
        return hero;
    }

    /// <summary>The body of a hero, without the hero.</summary>
    public static CharacterVisual AddHeroBody(this TestApp test, HeroRoleId role)
    {
        var body = test.Add<CharacterVisual>(role.ToString());
        body.Position = Vectors.Up;
        body.Configure(HeroRoleCatalog.Get(role));
        return body;
    }
}
