namespace Pellwicks.Tovrin.Gallery;

/// <summary>Everything that the heroes do, held in the middle of it: one row for each hero.</summary>
public sealed class HeroMovesPage : HeroesPage
{
    private const float Spacing = 2.15f;

    // What happens, and how long before the picture it begins.
    private static readonly (float Ago, Action<CharacterVisual> Begin)[] Moves =
    [
        (1.2f, hero => hero.SetMovement(1f, hero.Forward)),
        (0.06f, hero => hero.PlayAttack(1, 0f)),
        (0.16f, hero => hero.PlayAttack(1, 0f)),
        (0.16f, hero => hero.PlayAttack(2, 0f)),
        (0.16f, hero => hero.PlayAttack(3, 0f)),
        (0.12f, hero => hero.PlayDash(false, 0f)),
        (0.24f, hero => hero.PlaySkill(0f)),
        (0.8f, hero => hero.ShowGuard(3f)),
        (0.09f, hero => hero.PlayHitReaction(hero.Position + hero.Forward, 1.2f, guarded: false, 0f)),
        (1.2f, hero => hero.SetDowned(true, hero.Position + hero.Forward)),
        (0.9f, hero => hero.SetReviveChannel(true, hero.Position + hero.Forward)),
    ];

    private readonly List<(CharacterVisual Hero, int Move)> waiting = [];

    protected override void Created()
    {
        Daylight();
        Look(new(0f, 9f, -13.5f), new(0f, 0.2f, 0.4f), 52f);
        for (var role = 0; role < 3; role++)
            for (var move = 0; move < Moves.Length; move++)
                waiting.Add((AddHero((HeroRoleId)role, new((move - (Moves.Length - 1) * 0.5f) * Spacing, 0f, 3.6f - role * 3.6f), 150f), move));
    }

    protected override void Step(float dt)
    {
        for (var i = waiting.Count - 1; i >= 0; i--)
        {
            var (hero, move) = waiting[i];
            if (Clock.Time < PictureAt - Moves[move].Ago)
                continue;
            Moves[move].Begin(hero);
            waiting.RemoveAt(i);
        }
    }
}
