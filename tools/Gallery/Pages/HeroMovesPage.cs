namespace Pellwicks.Tovrin.Gallery;

/// <summary>Everything that one hero does, held in the middle of it.</summary>
public sealed class HeroMovesPage : HeroesPage
{
    private const int Columns = 6;

    // What happens, and how long before the picture it begins; blows and skills are shown at their own moments.
    private static readonly (float Ago, Action<CharacterVisual> Begin)[] Moves =
    [
        (0f, hero => hero.PlayIdle()),
        (1.2f, hero => hero.SetMovement(1f, hero.Forward)),
        (0.1f, hero => hero.PlayDash(false, 0f)),
        (0.5f, hero => hero.ShowGuard(3f)),
        (0.09f, hero => hero.PlayHitReaction(hero.Position + hero.Forward, 1.2f, guarded: false, 0f)),
        (1.2f, hero => hero.SetDowned(true, hero.Position + hero.Forward)),
        (0f, hero => hero.PlayAttack(1, 0f)),
        (0f, hero => hero.PlayAttack(1, 0f)),
        (0f, hero => hero.PlayAttack(2, 0f)),
        (0f, hero => hero.PlayAttack(3, 0f)),
        (0f, hero => hero.PlaySkill(0f)),
        (0.9f, hero => hero.SetReviveChannel(true, hero.Position + hero.Forward)),
    ];

    private readonly List<(CharacterVisual Hero, int Move)> waiting = [];

    public HeroRoleId Role { get; set; }

    protected override void Created()
    {
        Daylight();
        Look(new(0f, 5.2f, -9.2f), new(0f, 0.6f, 0f), 47f);
    }

    protected override void FirstRun()
    {
        for (var move = 0; move < Moves.Length; move++)
        {
            var place = new Vector3((move % Columns - (Columns - 1) * 0.5f) * 2.1f, 0f, move < Columns ? 1.7f : -1.9f);
            waiting.Add((AddHero(Role, place, 145f), move));
        }
    }

    protected override void Step(float dt)
    {
        for (var i = waiting.Count - 1; i >= 0; i--)
        {
            var (hero, move) = waiting[i];
            if (Clock.Time < PictureAt - SecondsBefore(move))
                continue;
            Moves[move].Begin(hero);
            waiting.RemoveAt(i);
        }
    }

    private float SecondsBefore(int move) => move switch
    {
        6 => RoleAttackTiming.Windup(Role) * 0.5f, // coiled
        7 or 8 or 9 => RoleAttackTiming.Windup(Role) + 0.02f, // as the blow lands
        10 => RoleSkillTiming.Windup(Role),
        _ => Moves[move].Ago,
    };
}
