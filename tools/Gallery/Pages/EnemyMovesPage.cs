/*
 * Shows one body of the chosen kind for every entry of Moves, in two rows of five. The moves begin
 * at different times, each counted back from the picture, so that all are caught at their intended
 * stage in the same frame. FirstRun places the bodies and queues them in waiting; Step starts each
 * one when its time comes and takes it off the queue.
 */
namespace Pellwicks.Tovrin.Gallery;

/// <summary>Everything that one kind of enemy does, held in the middle of it.</summary>
public sealed class EnemyMovesPage : EnemiesPage
{
    private const int Columns = 5;
    /// <summary>
    /// Begun 0.6 * 0.6 = 0.36 seconds before the picture, an attack is seen at 60% of its windup;
    /// begun a whole windup before, at its end.
    /// </summary>
    private const float Windup = 0.6f;

    // What happens, and how many seconds before the picture it begins.
    private static readonly (float Ago, Action<EnemyVisual> Begin)[] Moves =
    [
        (9f, static _ => { }),
        (1.13f, static _ => { }), // walks
        (Windup * 0.6f, static body => body.PlayAttack(Windup, 0.3f, 0f)),
        (Windup, static body => body.PlayAttack(Windup, 0.3f, 0f)),
        (Windup + 0.07f, static body => body.PlayAttack(Windup, 0.3f, 0f)),
        (Windup * 0.7f, static body => body.PlaySkill(Windup, 0.3f, 0f)),
        (Windup, static body => body.PlaySkill(Windup, 0.3f, 0f)),
        (0.05f, static body => body.PlayDirectionalHit(-body.Forward, 0.8f, staggered: false)),
        (0.2f, static body => body.PlayDirectionalHit(-body.Forward, 1f, staggered: true)),
        (0.45f, static body => body.PlayDeath(-body.Forward, EnemySurfaceType.Automatic, 0f)),
    ];

    private readonly List<(EnemyVisual Body, int Move)> waiting = [];
    private EnemyVisual? walker;
    private EnemyArchetype archetype;

    public static IEnumerable<(string Name, Func<Scene, Page> Open)> All
        => Enum.GetValues<EnemyArchetype>().Select(kind => ($"moves-of-{kind}", Open(kind)));

    /// <summary>
    /// Left empty so that the line-up of the base class is not built; the kind is not known yet
    /// either.
    /// </summary>
    protected override void Created()
    {
    }

    protected override void FirstRun()
    {
        // Larger kinds get more room, and the camera moves back in proportion.
        var space = EnemyCatalog.Get(archetype) switch { { IsBoss: true } => 5f, { Specialist: not null } => 3.6f, _ => 2.6f };
        Daylight();
        Look(new(0f, 2.1f * space, -3.6f * space), new(0f, 0.3f * space, 0f), 47f);
        for (var move = 0; move < Moves.Length; move++)
        {
            // Move 7 stands in column 7 % 5 = 2, the middle, and in the near row; for a space of
            // 2.6 that is x = 0 and z = -1.82.
            var place = new Vector3((move % Columns - (Columns - 1) * 0.5f) * space, 0f, (move < Columns ? 0.7f : -0.7f) * space);
            waiting.Add((AddEnemy(archetype, place, yaw: 150f), move));
        }

        // Kept apart, because Step removes entries from the queue and their indices shift.
        walker = waiting[1].Body;
    }

    protected override void Step(float dt)
    {
        walker!.SetMoving(true);
        // Backwards, so that a removal does not skip the next entry.
        for (var i = waiting.Count - 1; i >= 0; i--)
        {
            var (body, move) = waiting[i];
            // With the picture at 3 seconds, the death waits until 2.55, while an entry of 9
            // seconds is due at once.
            if (Clock.Time < PictureAt - Moves[move].Ago)
                continue;
            Moves[move].Begin(body);
            waiting.RemoveAt(i);
        }
    }

    private static Func<Scene, Page> Open(EnemyArchetype kind) => scene =>
    {
        var page = scene.Create<EnemyMovesPage>($"Moves of {kind}");
        page.archetype = kind;
        return page;
    };
}
