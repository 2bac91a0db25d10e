namespace Pellwicks.Tovrin.Gallery;

/// <summary>Nox's runes in flight: two basic ones, the second after a perfect dodge, and the rune of the skill.</summary>
public sealed class RunesPage : Page
{
    private static readonly Color Violet = HeroRoleCatalog.Get(HeroRoleId.Nox).AccentColor;

    public override float PictureAt => 0.3f;

    protected override void FirstRun()
    {
        Daylight();
        Look(new(0f, 2.1f, -3f), new(0f, 1f, 0f), 40f);
        Fly(0.7f, 15.5f, Violet, isSkill: false);
        Fly(0f, 15.5f, Violet.Lighten(0.3f), isSkill: false);
        Fly(-0.7f, 13f, Violet, isSkill: true);
    }

    private static void Fly(float along, float speed, Color color, bool isSkill)
    {
        var way = Vector3.Normalize(new(1f, 0f, 0.25f));
        RuneProjectile.Spawn(null, new Vector3(0f, 1f, along) - way * (speed * 0.3f), way, 0f, speed, color, isSkill, default);
    }
}
