/*
 * Checks three markers of the boss fights: the safe place of a prism sweep, the lock over a
 * fissure's target and the countdown to a boss's recovery. The sweep marker resolves a place, is
 * shown with Present and is then kept up to date with Refresh, which decides on arrival, loss and
 * blocked ways. Locks are taken with Show and given back with Release, after which they are used
 * again. The countdown starts at the age it is told.
 */
using Pellwicks.Tovrin.Tests.Enemies;
using Pellwicks.Tovrin.Tests.Run;

namespace Pellwicks.Tovrin.Tests.WorldMarkers;

public sealed class BossMarkerTests
{
    private const float Frame = 1f / 60f;

    /// <summary>The safe place stays on its side while the hero wanders along the border to the next one.</summary>
    [Fact]
    public void TheSafePlaceOfASweepIsSteadyAndTellsWhenItIsReachedAndLeft()
    {
        using var fight = new EnemyFight();
        var boss = fight.AddBoss(EnemyArchetype.RiftWarden, health: 0.6f);
        boss.Position = Vectors.Up;
        var marker = boss.Add<BossPrismSweepSafeMarker>();
        marker.Configure(boss);

        // The borders lie at 0, 90 and 180 degrees, and the heroes stand one degree before them,
        // so the place is on the hero's own side.
        Assert.Equal(["NW", "NE", "SE"], ((float[])[-1f, 89f, 179f]).Select(degrees => QuadrantFor(At(degrees))));
        var first = Show(At(89f));
        // 91 degrees is over the border, but the place already shown is kept. Without this it
        // would jump back and forth with a hero who walks along the line.
        Assert.All([91f, 89f, 91f], degrees => Assert.Equal(first, Show(At(degrees))));
        // Twenty degrees past the border is far enough for the place to change sides.
        Assert.NotEqual(first, Show(At(110f)));

        var place = marker.ResolveSafePosition(boss.Position, Vectors.Forward, At(110f), out var quadrant);
        Assert.Equal("SE", quadrant);
        var signals = CombatVfxBudget.ActiveCount;
        // Arriving takes a distance somewhere between 1.04 and 1.1, leaving one between 1.34 and
        // 1.36. The gap keeps a hero at the edge from setting off signals again and again: 1.2 is
        // too far to arrive but near enough to stay.
        foreach (var (away, isThere, signal) in ((float, bool, int)[])
                 [(1.1f, false, 0), (1.04f, true, 1), (1.34f, true, 0), (1.2f, true, 0), (1.36f, false, 1)])
        {
            marker.Refresh(place, place + Vectors.Right * away);
            // The expected count grows with the signals. No frame runs inside the loop, so effects
            // that have begun are still counted.
            Assert.Equal((isThere, signals += signal), (marker.ArrivalConfirmed, CombatVfxBudget.ActiveCount));
        }

        Assert.True(marker.SafetyLost);

        marker.Refresh(new(9f, 1f, 9f), At(45f)); // outside the arena
        // A blocked place takes back the loss reported just before, so the two are not shown
        // together.
        Assert.True(marker.GuidanceBlocked && !marker.SafetyLost);
        fight.Frame(); // the boss sweeps nothing
        Assert.False(marker.Active);
        Assert.Equal(0, BossPrismSweepSafeMarker.ActiveCount);
        marker.Present(place, place + Vectors.Right * 3f);
        Assert.False(marker.SafetyLost); // at the next sweep nobody has been there yet

        Vector3 At(float degrees) => boss.Position + Vectors.Forward.Turned(degrees) * 4f;

        string QuadrantFor(Vector3 hero)
        {
            marker.ResolveSafePosition(boss.Position, Vectors.Forward, hero, out var side);
            return side;
        }

        Vector3 Show(Vector3 hero)
        {
            var safe = marker.ResolveSafePosition(boss.Position, Vectors.Forward, hero, out _);
            marker.Present(safe, hero);
            return safe;
        }
    }

    [Fact]
    public void NoWayIsShownOverABreakingFloor()
    {
        using var run = new TestRun().Begin();
        var boss = run.ReachBreakingFloor();
        run.Game.TryGetBossFloorHazard(out var center, out var radius, out _);
        var marker = boss.Add<BossPrismSweepSafeMarker>();
        marker.Configure(boss);
        // Inward points from the hazard to the middle of the arena floor, across runs at right
        // angles to it.
        var (inward, across) = (-center.Flat().Normalized(), center.Flat().Normalized().Turned(90f));
        // Both points are outside the radius. At 0.8 beyond it the margin is still touched, at 1
        // it is not.
        Vector3 near = center + inward * (radius + 0.8f), clear = center + inward * (radius + 1f);

        marker.Present(clear, clear);
        Assert.True(marker is { FloorConflict: false, ArrivalConfirmed: true });
        var signals = CombatVfxBudget.ActiveCount;
        marker.Refresh(near, clear); // the place, with its margin
        // The place became unusable under a hero who stood still, so arrival ends without counting
        // as safety lost.
        Assert.True(marker is { FloorConflict: true, GuidanceBlocked: true, ArrivalConfirmed: false, SafetyLost: false });
        Assert.Equal(signals, CombatVfxBudget.ActiveCount); // the hero has not left it
        // Both ends lie farther out than the middle of the way. With a radius of 2 they would be
        // 4.1 from the centre and the middle 2.8, so a check of the ends alone would miss the
        // conflict.
        marker.Refresh(near + across * 3f, near - across * 3f); // only the way there
        Assert.True(marker.FloorConflict);
        marker.Refresh(clear + across * 3f, clear - across * 3f);
        Assert.False(marker.FloorConflict);
    }

    [Fact]
    public void LocksFollowTheirHeroAndPassOnToTheNext()
    {
        using var game = new TestApp(Frame);
        SceneObject first = game.Scene.Create("First"), second = game.Scene.Create("Second");
        Assert.False(BossFissureTargetIndicator.Prewarm(2)); // one in each frame
        // The answer is true once both locks are ready, so a caller has to repeat the call until
        // then.
        Assert.True(BossFissureTargetIndicator.Prewarm(2));
        var old = BossFissureTargetIndicator.Show(default, 2, first, HeroRoleId.Ridu, localTarget: true, handoff: false);
        first.Position = new(3f, 1f, 0f);
        game.Frame();
        List<BossFissureTargetIndicator.ActiveTarget> targets = [];
        BossFissureTargetIndicator.CopyActiveTargets(targets);
        // The lock was shown at the default position but hangs 2.35 above its hero, who is at
        // height 1.
        Assert.Equal(new Vector3(3f, 3.35f, 0f), Assert.Single(targets).Position);
        Assert.True(BossFissureTargetIndicator.IsTargeting(first) && !BossFissureTargetIndicator.IsTargeting(null));

        old.ReleaseForHandoff();
        var next = BossFissureTargetIndicator.Show(default, 3, second, HeroRoleId.Nox, localTarget: false, handoff: true);
        next.SetProgress(0.1f);
        // In a handoff the new lock starts small while the old one is still visible. The old one
        // no longer counts as targeting, though, so its hero is free at once.
        Assert.True(next.Owner.LocalScale.X < 0.65f && old.Owner.IsActive);
        Assert.False(BossFissureTargetIndicator.IsTargeting(first));
        game.Run(0.3f);
        // The progress is the same 0.1 as before, so the larger size comes from the time that has
        // passed.
        next.SetProgress(0.1f);
        Assert.InRange(next.Owner.LocalScale.X, 0.85f, 1.13f);
        Assert.False(old.Owner.IsActive);
        next.Release();
        // A second release must change nothing. If it put the lock back twice, the two calls to
        // Show below would hand the same one to two targets.
        next.Release();
        Assert.False(BossFissureTargetIndicator.TryGetActiveTarget(out _, out _, out _));
        Assert.Same(next, BossFissureTargetIndicator.Show(default, 1, null, HeroRoleId.Zidu, false, false));
        Assert.NotSame(next, BossFissureTargetIndicator.Show(default, 1, null, HeroRoleId.Zidu, false, false)); // it rests only once
    }

    /// <summary>
    /// What is left is grace minus age: 3 - 1 = 2. A grace of 0 still gives 0.1 seconds, and one
    /// that is used up gives 0, for which Present answers false.
    /// </summary>
    [Theory]
    [InlineData(3f, 1f, 2f)]
    [InlineData(0f, 0f, 0.1f)]
    [InlineData(3f, 3f, 0f)]
    public void ALateCountdownShowsWhatIsLeft(float grace, float age, float left)
    {
        using var game = new TestApp(Frame);
        var countdown = game.Add<BossRecoveryResumeWorldIndicator>();
        Assert.Equal(left > 0f, countdown.Present(grace, age));
        Assert.Equal(left, countdown.Remaining, 0.001f);
        // Two frames more than the time left allow for rounding in the steps.
        game.Run(left + 2f * Frame);
        Assert.False(countdown.Active);
    }
}
