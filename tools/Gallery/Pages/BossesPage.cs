/*
 * Builds a row of bosses for each of the two kinds, one boss for every entry of States, and
 * changes them all in a single frame. The picture follows about 0.6 seconds later, while the
 * changes can still be seen.
 */
namespace Pellwicks.Tovrin.Gallery;

/// <summary>The two bosses in their phases, with an open weak point, hit there, and with a burst core.</summary>
public sealed class BossesPage : EnemiesPage
{
    private const float Space = 5.4f;

    private static readonly Action<EnemyVisual>[] States =
    [
        static _ => { },
        static boss => boss.SetBossPhase(2, dramatic: false),
        static boss => boss.SetBossPhase(3, dramatic: false),
        static boss => boss.SetBossWeakPoint(true, 5f),
        static boss =>
        {
            boss.SetBossWeakPoint(true, 5f);
            for (var hit = 0; hit < 3; hit++)
                boss.PlayBossWeakPointHit(boss.CoreVfxPosition);
        },
        static boss => boss.SetBossPoiseBroken(true),
    ];

    private readonly List<EnemyVisual> bosses = [];

    public override float PictureAt => 3.6f;

    protected override void Created()
    {
        Daylight();
        Look(new(0f, 13f, -19f), new(0f, 1.6f, 0f), 46f);
        // Six states give x from -2.5 * 5.4 = -13.5 to 13.5. The rows are added one after the
        // other, which Step relies on.
        foreach (var kind in (ReadOnlySpan<EnemyArchetype>)[EnemyArchetype.SwarmHeart, EnemyArchetype.RiftWarden])
            for (var i = 0; i < States.Length; i++)
                bosses.Add(AddEnemy(kind, new((i - (States.Length - 1) * 0.5f) * Space, 0f, kind == EnemyArchetype.SwarmHeart ? 4f : -3f), yaw: 180f));
    }

    protected override void Step(float dt)
    {
        // Exactly frame 180, so that each state is applied once.
        if (Clock.Frame != (long)(3f * 60f))
            return;
        // Boss 7 is the second of the second row: 7 % 6 = 1, phase 2.
        for (var i = 0; i < bosses.Count; i++)
            States[i % States.Length](bosses[i]);
    }
}
