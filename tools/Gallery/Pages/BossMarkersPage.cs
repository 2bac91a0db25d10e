/*
 * Puts one boss and a row of heroes on the floor and attaches the signs to them in FirstRun. Step
 * holds lanes and locks at half their progress and repeats the short effects, while LateStep works
 * out the safe place again in each frame.
 */
namespace Pellwicks.Tovrin.Gallery;

/// <summary>What tells players about a boss's next move: free lanes, locks, the safe place in a sweep, the countdown, and rune signs.</summary>
[RunOrder(1000)] // shows the safe place after everything else has decided that there is no sweep
public sealed class BossMarkersPage : EnemiesPage
{
    /// <summary>
    /// No hero stands here; the point serves as the player for whom the safe place is resolved, and
    /// as the source of the shield crack.
    /// </summary>
    private static readonly Vector3 Player = new(-8f, 1f, -1f);

    private EnemyVisual boss = null!;
    private BossPrismSweepSafeMarker safePlace = null!;
    private readonly List<BossSafeLaneIndicator> lanes = [];
    private readonly List<BossFissureTargetIndicator> locks = [];

    /// <summary>
    /// The base method is not called, so its line-up of enemies stays away.
    /// </summary>
    protected override void Created()
    {
        Daylight();
        Look(FollowCamera.CombatOffset * 1.25f + Vectors.Up, new(0f, 1f, 1f), 50f);
    }

    protected override void FirstRun()
    {
        boss = AddEnemy(EnemyArchetype.RiftWarden, new(0f, 0f, 3f));
        boss.Add<BossRecoveryResumeWorldIndicator>().Present(4f, 0f);
        safePlace = boss.Add<BossPrismSweepSafeMarker>();
        // The lanes lie 30 degrees to either side of 180, the yaw that AddEnemy gives the boss.
        foreach (var degrees in (ReadOnlySpan<float>)[150f, 210f])
            lanes.Add(BossSafeLaneIndicator.Show(boss.Position, Vectors.Forward.Turned(degrees), 9f, phase: 2));
        foreach (var role in HeroRoleCatalog.All)
        {
            // Ids 0, 1 and 2 give x = -3.4, 0 and 3.4; the handoff in Step runs between the first
            // two of these places.
            var hero = AddHero(role.Id, new(3.4f * ((int)role.Id - 1), 0f, -4f));
            locks.Add(BossFissureTargetIndicator.Show(hero.Position, 3, hero.Owner, role.Id, localTarget: false, handoff: false));
        }
    }

    protected override void Step(float dt)
    {
        foreach (var lane in lanes)
            lane.SetProgress(0.5f);
        foreach (var marker in locks)
            marker.SetProgress(0.5f);
        // Spawned again every 90 frames, at 60, 150, 240 and so on, with the handoff 15 frames
        // behind, because each effect is brief.
        if (Clock.Frame % 90 == 60)
            BossRuneBossReactionVfx.Spawn(boss, BossRuneBossReaction.ShieldCrack, Color.White, Player, 0f);
        if (Clock.Frame % 90 == 75)
            BossRuneHandoffVfx.Spawn(null, null, new(-3.4f, 1f, -4f), new(0f, 1f, -4f), HeroRoleId.Ridu, HeroRoleId.Zidu);
    }

    protected override void LateStep(float dt)
    {
        var place = safePlace.ResolveSafePosition(boss.Position, boss.Forward, Player, out _);
        safePlace.Present(place, Player);
    }
}
