/*
 * Shows a hero's moves as strips, in which five copies of the hero begin the same move at
 * different times and so are caught at five moments of it in one picture. FirstRun builds the
 * shelves, places the heroes and works out from PictureAt when each must begin. Step starts those
 * that are due and pushes the moving ones along, so that they reach their places just in time.
 * Each role has its moves spread over several pages, and first tells where in Moves a page begins.
 */
namespace Pellwicks.Tovrin.Gallery;

/// <summary>Everything that a hero does, each move as a strip of five moments.</summary>
public sealed class HeroMovesPage : Page
{
    private const int Moments = 5, StripsInRow = 2, StripsOnPage = 8;
    private const float Across = 2.5f, ShelfHeight = 3.7f;
    private const float LyingSeconds = 1f;

    /// <param name="Seconds">That the strip spans.</param>
    /// <param name="Lead">Seconds that pass before it begins.</param>
    /// <param name="Way">Where the hero moves all the while, as it sees it; 1 is its full speed.</param>
    private sealed record Move(Action<CharacterVisual> Begin, float Seconds, float Lead = 0f, Vector3 Way = default);

    /// <summary>
    /// One title for each page of eight moves: page 0 shows moves 0 to 7, page 1 shows 8 to 15,
    /// page 2 shows 16 to 23. Whoever adds a move beyond these needs another title, or it is on no
    /// page.
    /// </summary>
    private static readonly string[] Titles = ["moves", "reactions", "steps"];

    /// <summary>
    /// Heroes whose move has not begun. StartsAt is compared with Clock.Time.
    /// </summary>
    private readonly List<(CharacterVisual Hero, Move Move, float StartsAt)> waiting = [];
    /// <summary>
    /// Heroes that walk during their strip. Place is where they stand at PictureAt, and Way is
    /// already turned from the hero's own directions into those of the world.
    /// </summary>
    private readonly List<(CharacterVisual Hero, Vector3 Place, Vector3 Way)> moving = [];
    private HeroRoleId role;
    private int first;

    public static IEnumerable<(string Name, Func<Scene, Page> Open)> All
        => HeroRoleCatalog.All.SelectMany(role => (IEnumerable<(string, Func<Scene, Page>)>)
        [.. Titles.Select((title, page) => ($"{title}-of-{role.DisplayName.ToLowerInvariant()}", Open(role.Id, page * StripsOnPage)))]);

    public override float PictureAt => 2.5f;

    private Move[] Moves
    {
        get
        {
            // At the picture, moment number 1 has gone through 2/5 of the strip, and 2/5 of 2.5
            // windups is exactly one windup.
            var attack = RoleAttackTiming.Windup(role) * 2.5f; // the second moment is the blow
            return
            [
                new(hero => hero.PlayAttack(1, 0f), attack),
                new(hero => hero.PlayAttack(2, 0f), attack),
                new(hero => hero.PlayAttack(3, 0f), attack),
                new(hero => hero.PlaySkill(0f), RoleSkillTiming.Windup(role) + RoleSkillTiming.Recovery(role)),
                Steps(Vectors.Forward, 0.45f),
                new(FallAndRise, CharacterVisual.RiseDuration(role), Lead: LyingSeconds),
                new(hero => hero.PlayDash(false, 0f), CharacterVisual.DashDuration(role) + 0.1f),
                new(hero => hero.ShowGuard(3f), 0.2f),
                new(hero => hero.PlayHitReaction(hero.Position + hero.Forward, 1.2f, guarded: false, 0f), 0.4f),
                new(hero => hero.SetDowned(true, hero.Position + hero.Forward), 0.7f),
                new(hero => hero.SetDowned(true, hero.Position + hero.Owner.Right), 0.7f),
                new(hero => hero.SetReviveApproach(true, 0.5f), 0.8f, Way: Vectors.Forward * 0.4f),
                new(hero => hero.SetReviveChannel(true, hero.Position + hero.Forward - Vectors.Up * 0.6f), 0.4f),
                new(hero => hero.PlayBossRuneHitStagger(hero.Position + hero.Forward, 0f), 0.6f),
                new(hero => hero.PlayBossRuneDodgeRecovery(-hero.Forward, 0f), 0.45f),
                new(hero => hero.PlayBossRuneInterceptGuard(hero.Position + hero.Forward, 0f), 0.55f),
                Steps(Vectors.Forward * 0.15f, 1.2f),
                Steps(Vectors.Forward * 0.4f, 0.8f),
                Steps(Vectors.Right, 0.45f),
                Steps(-Vectors.Forward, 0.45f),
                new(hero => hero.PlayAttack(1, 0f), attack, Way: Vectors.Forward * RoleAttackTiming.WindupMobility(role)),
                new(hero => hero.PlayHeroIntroPose(), 1.6f),
                new(hero => hero.SetResultPortrait(subdued: false), 0.5f),
                new(hero => hero.SetResultPortrait(subdued: true), 0.5f),
            ];
        }
    }

    protected override void Created()
    {
        Daylight(hasFloor: false);
        Look(new(0f, 22f, -56f), new(0f, 7.2f, 0f), 14.5f).BackgroundColor = new(0.3f, 0.3f, 0.36f);
    }

    protected override void FirstRun()
    {
        // Eight strips, two in a row, make four shelves.
        const int Rows = StripsOnPage / StripsInRow;
        for (var row = 0; row < Rows; row++)
        {
            var shelf = Body(Primitive.Cube, new(0f, row * ShelfHeight - 0.05f, 0f), new(0.4f, 0.4f, 0.42f), "Shelf");
            (shelf.Owner.LocalScale, shelf.CastsShadow) = (new(30f, 0.1f, 2.4f), false);
            shelf.Add<BoxCollider>();
        }

        foreach (var (strip, move) in Moves.Skip(first).Take(StripsOnPage).Index())
        {
            for (var moment = 0; moment < Moments; moment++)
            {
                // The second strip begins 5.3 columns after the first, which leaves a wider gap
                // between strips than within them. Subtracting 4.65 centres the row: the columns
                // run from -4.65 to -0.65 and from 0.65 to 4.65.
                var column = strip % StripsInRow * (Moments + 0.3f) + moment - (StripsInRow * Moments - 0.7f) * 0.5f;
                var hero = AddHero(role, new(column * Across, (Rows - 1 - strip / StripsInRow) * ShelfHeight, 0f), 125f);
                // This holds just the moves made by Steps, which have both a way and a lead. A
                // walking attack has no lead and is not paused.
                hero.SetPresentationPaused(move.Way != default && move.Lead > 0f);
                if (move.Way != default)
                    moving.Add((hero, hero.Position, hero.Owner.TransformDirection(move.Way)));
                // The first moment begins last, as it shows the least of the move. For a strip of
                // 0.45 seconds with a lead of 1, the starts run from 2.5 - 1 - 0.09 = 1.41 down to
                // 2.5 - 1 - 0.45 = 1.05.
                waiting.Add((hero, move, PictureAt - move.Lead - move.Seconds * (moment + 1) / Moments));
            }
        }
    }

    protected override void Step(float dt)
    {
        foreach (var (hero, move, _) in waiting.Where(IsDue))
            move.Begin(hero);
        // The same test that started them takes them off the list, so that no move is begun again
        // in the next step.
        waiting.RemoveAll(IsDue);

        // They arrive at their places when the picture is taken.
        foreach (var (hero, place, way) in moving)
        {
            // Before PictureAt the difference is negative and the hero is still short of its
            // place; at 2.5 seconds it is zero. The cap lets it overshoot by a tenth of a second's
            // walk at most.
            hero.Position = place + way * (HeroRoleCatalog.Get(role).MoveSpeed * MathF.Min((float)Clock.Time - PictureAt, 0.1f));
            hero.SetMovement(way.Length(), way);
        }

        bool IsDue((CharacterVisual, Move, float StartsAt) start) => Clock.Time >= start.StartsAt;
    }

    /// <summary>The heroes are held until their turn, so that each is at another point of its stride.</summary>
    private static Move Steps(Vector3 way, float seconds) => new(hero => hero.SetPresentationPaused(false), seconds, Lead: 1f, way);

    private static void FallAndRise(CharacterVisual hero)
    {
        // The rise comes LyingSeconds after the fall. The move's Lead has the same length, so the
        // strip's own seconds cover just the rise.
        hero.SetDowned(true);
        hero.CallLater(() => hero.SetDowned(false), LyingSeconds);
    }

    private static Func<Scene, Page> Open(HeroRoleId role, int first) => scene =>
    {
        // Role and first are filled in after the page is created, so what depends on them belongs
        // in FirstRun or Step and not in Created.
        var page = scene.Create<HeroMovesPage>($"Moves of {role}");
        (page.role, page.first) = (role, first);
        return page;
    };
}
