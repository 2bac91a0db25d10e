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
}
