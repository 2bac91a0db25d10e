namespace Pellwicks.Tovrin.Gallery;

/// <summary>The three heroes, close enough to see how they are made.</summary>
public class HeroesPage : Page
{
    protected override void Created()
    {
        Daylight();
        Look(new(0f, 2.1f, 5.2f), new(0f, 0.95f, 0f), 42f);
        foreach (var role in HeroRoleCatalog.All)
            AddHero(role.Id, new(1.75f * ((int)role.Id - 1), 0f, 0f), 180f - 14f * ((int)role.Id - 1) - 180f);
    }
}

/// <summary>The heroes as players see them: from the distance of the game's camera, from all sides.</summary>
public sealed class HeroesInPlayPage : HeroesPage
{
    protected override void Created()
    {
        Daylight();
        Look(FollowCamera.CombatOffset + Vectors.Up, new(0f, 1.8f, 0f), 50f);
        for (var i = 0; i < 12; i++)
            AddHero((HeroRoleId)(i % 3), new((i % 6 - 2.5f) * 2.2f, 0f, i < 6 ? -1.6f : 2.2f), i * 60f);
    }
}
