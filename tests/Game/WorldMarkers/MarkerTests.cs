/*
 * Checks the hero's target ring and aim line, the rift mark over an enemy and the tactical ping.
 * The first two tests use a HeroFight with enemies, the ping just a bare scene. They all let time
 * run and then ask whether a marker is still there and where.
 */
using Pellwicks.Tovrin.Tests.Heroes;

namespace Pellwicks.Tovrin.Tests.WorldMarkers;

public sealed class MarkerTests
{
    [Fact]
    public void TargetIsRingedOnTheFloor()
    {
        using var fight = new HeroFight();
        var enemy = fight.Add(new(0f, 0f, 3f));
        fight.App.Run(seconds: 0.1f);
        var ring = Line(fight, "Target Lock Ring");
        Assert.True(ring.Owner.IsActive && Line(fight, "Aim Direction").Owner.IsActive);
        // The points lie flat just above the floor, in a circle around the enemy and not around
        // the hero, who owns the line.
        Assert.All(ring.Points.ToArray(), point =>
        {
            Assert.Equal(0.06f, point.Y);
            Assert.InRange(Vectors.FlatDistance(point, enemy.Position), 0.7f, 0.95f);
        });

        fight.Game.TogglePause();
        fight.App.Frame();
        Assert.False(ring.Owner.IsActive);
        fight.Game.TogglePause();
        fight.App.Frame();
        Assert.True(ring.Owner.IsActive);
        enemy.Owner.Destroy();
        // The enemy is destroyed and also taken off the game's list, so nothing is left to aim at.
        fight.Game.Enemies.Clear();
        fight.App.Run(seconds: 0.1f);
        Assert.False(ring.Owner.IsActive);
    }

    [Fact]
    public void RiftMarkRunsOutInRealTime()
    {
        using var fight = new HeroFight();
        var mark = fight.Add(new(0f, 0f, 5f)).Add<RiftMarkWorldIndicator>();
        // A mark whose age has reached its duration is refused, and the counts below do not
        // include it.
        Assert.False(mark.Present(markDuration: 1f, presentationAge: 1f));
        Assert.True(mark.Present(markDuration: 5f, presentationAge: 0.6f));
        // 5 - 0.6 leaves 4.4 seconds, and joining in the middle is counted as a seek and a
        // restore.
        Assert.Equal((4.4f, 1, 1), (mark.Remaining, mark.TimelineSeeks, mark.LateJoinRestores));
        fight.App.App.Clock.Scale = 0f;
        fight.App.Run(seconds: 4f);
        Assert.True(mark.Active);
        Assert.True(mark.Present(markDuration: 50f, presentationAge: 0f)); // renewed, for eight seconds at most
        Assert.Equal((1, 1, 8f), (mark.Presentations, mark.Renewals, mark.Remaining));
        fight.App.Run(seconds: 8.1f);
        // The clock still stands at scale zero, so the mark can only have run out in real time.
        Assert.Equal((false, 1), (mark.Active, mark.Expirations));
    }

    [Fact]
    public void PingFollowsItsTargetOnTheFloorAndEnds()
    {
        using var game = new TestApp();
        var target = game.Scene.Create("Enemy");
        TacticalWorldPing.Spawn(default, Color.White, "FOCUS FIRE", 0f, default, target, NetworkPartyCommandKind.Focus);
        target.Position = new(3f, 1f, 4f);
        game.Frame();
        var ping = game.Scene.First<TacticalWorldPing>()!;
        // Only x and z come from the target. The height stays at 0.05, although the target is at
        // 1.
        Assert.Equal(new(3f, 0.05f, 4f), ping.Position);
        game.Run(seconds: 0.25f);
        Assert.False(ping.Exists());
    }

    /// <summary>
    /// Looks below the hero, so the lines have to be among the hero's own children.
    /// </summary>
    private static LineRenderer Line(HeroFight fight, string name) => fight.Hero.Owner.Find(name)!.Get<LineRenderer>()!;
}
