namespace Pellwicks.Tovrin.Gallery;

/// <summary>The three heroes, close enough to see how they are made.</summary>
public class HeroesPage : Page
{
    protected virtual float Yaw => 0f;

    protected override void Created()
    {
        Daylight();
        Look(new(0f, 2.6f, 8f), new(0f, 1.45f, 0f), 27f);
        foreach (var role in HeroRoleCatalog.All)
            AddHero(role.Id, new(2.1f * ((int)role.Id - 1), 0f, 0f), Yaw - 14f * ((int)role.Id - 1));
    }
}

/// <summary>The side of them that players see most.</summary>
public sealed class HeroBacksPage : HeroesPage
{
    protected override float Yaw => 150f;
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
