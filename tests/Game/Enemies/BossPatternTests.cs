/*
 * Checks the geometry, timing and wire form of boss attack patterns by calculation, without a
 * running game. The sweep and cage tests hand a center and a direction to PrismGeometry and
 * measure the result. The volley tests fill a BossRuneVolleyPlan, let BossRuneVolleyGeometry
 * choose directions from it and turn it into aim points with BossRuneLaunchPlan. The wire tests
 * share Written and Read, which send a plan through the same Serialize both ways.
 */
namespace Pellwicks.Tovrin.Tests.Enemies;

public sealed class BossPatternTests
{
    /// <summary>
    /// The player stands 20 degrees beside a lane and the expected place lies at 45, which leaves
    /// 25 between them. Its distance follows the player's within 3.6 to 4.8, so 9 becomes 4.8 and 1
    /// becomes 3.6.
    /// </summary>
    [Theory]
    [InlineData(0f, 4f)]
    [InlineData(77f, 9f)]
    [InlineData(200f, 1f)]
    public void SafePlaceOfASweepLiesBetweenItsLanes(float laneDegrees, float playerDistance)
    {
        var center = new Vector3(1f, 0f, -2f);
        var lane = Vectors.Forward.Turned(laneDegrees);
        var player = center + lane.Turned(20f) * playerDistance;
        var safe = PrismGeometry.SweepSafePosition(center, lane, player, PrismGeometry.NearestSweepSafeIndex(center, lane, player));

        Assert.Equal(25f, Vectors.Angle(player - center, safe - center), 0.01f);
        Assert.Equal(Math.Clamp(playerDistance, 3.6f, 4.8f), Vector3.Distance(center, safe), 0.001f);
        Assert.False(PrismGeometry.PrismSweepEscapePathClear(center, lane, center + lane.Turned(-45f) * 4f, safe)); // a lane lies between
    }

    [Fact]
    public void WallsOfTheCageCloseAroundItsMiddle()
    {
        var center = new Vector3(2f, 1f, 0f);
        for (var index = 0; index < 4; index++)
        {
            PrismGeometry.PrismCageWall(center, Vectors.Forward, index, 1f, out var origin, out var direction, out var length);
            // The origin is one end of the wall, so half the length along it gives the middle,
            // expected at 48, 138, 228 and 318 degrees.
            var middle = origin + direction * (length * 0.5f) - center;
            Assert.Equal(3.7f, middle.Length(), 0.001f);
            Assert.Equal(0f, Vector3.Dot(middle, direction), 0.001f);
            Assert.Equal(0f, Vectors.Angle(middle, Vectors.Forward.Turned(90f * index + 48f)), 0.1f);
        }
    }

    [Fact]
    public void RunesOfAVolleyAimAtHeroesAndLeaveSafeLanes()
    {
        var boss = new Vector3(0f, 0f, -3f);
        var hero = new Vector3(0f, 1f, 2f);
        var plan = new BossRuneVolleyPlan { DirectionCount = 1, TargetCount = 1 };
        plan.SetDirection(0, Vectors.Forward);
        plan.SetTarget(0, hero, 5, HeroRoleId.Nox, " ");
        // The direction is chosen while the count is still 1, so that the empty slot 1 takes no
        // part; the count rises once the slot is filled.
        plan.SetDirection(1, BossRuneVolleyGeometry.SelectPressureDirection(boss, hero, plan));
        plan.DirectionCount = 2;

        var launch = BossRuneLaunchPlan.Distributed(boss, plan, BossRuneLaunchPlan.PressureAimRange);
        Assert.Equal(hero + new Vector3(0f, 0.45f, 0f), launch.GetAimPoint(0));
        Assert.Equal(58f, Vectors.Angle(Vectors.Forward, (launch.GetAimPoint(1) - boss).Flat()), 0.01f);
        Assert.Equal(launch.GetAimPoint(0).Y, launch.GetAimPoint(1).Y); // the lane without a hero is as high
        Assert.Throws<ArgumentOutOfRangeException>(() => launch.GetAimPoint(2));

        BossRuneVolleyGeometry.FindSafeDirections(plan, out var first, out var second);
        // Two lanes 58 degrees apart leave a gap of 302, whose middle is 151 from both, so 140 is
        // within reach.
        Assert.True(BossRuneVolleyGeometry.MinimumAngle(first, plan) > 140f);
        Assert.True(Vectors.Angle(first, second) >= 59.9f);
        Assert.False(BossRuneLaunchPlan.TryFan(boss, boss with { Y = 2f }, Vectors.Forward, 30f, out _)); // stands on the boss
    }

    /// <summary>Though rounding makes a later one a little more free.</summary>
    [Theory]
    [InlineData(0f, 2, 90f, 270f)]
    [InlineData(41f, 1, 225f, 165f)]
    [InlineData(61f, 1, 240f, 300f)]
    public void OfEquallyFreeLanesTheFirstCounts(float lane, byte lanes, float firstSafe, float secondSafe)
    {
        // With a count of 1, slot 1 must be ignored: for a lane at 41 the first safe angle is 225,
        // right beside the opposite direction stored there. The second keeps 60 degrees from the
        // first, and 165 beats 285 because it is 124 from the lane instead of 116.
        var plan = new BossRuneVolleyPlan { DirectionCount = lanes };
        var toParty = Vectors.Forward.Turned(lane);
        plan.SetDirection(0, toParty);
        plan.SetDirection(1, -toParty);

        BossRuneVolleyGeometry.FindSafeDirections(plan, out var first, out var second);
        var pressure = BossRuneVolleyGeometry.SelectPressureDirection(Vector3.Zero, toParty * 6f, plan);
        // Adding 360 before the remainder turns negative angles positive. Pressure comes 58
        // degrees below the lane though 58 above is as free, so lane 61 gives 363, thus 3.
        Assert.Equal([firstSafe, secondSafe, (lane + 302f) % 360f], new[] { first, second, pressure }.Select(static way
            => MathF.Round((MathF.Atan2(way.X, way.Z) * Maths.RadiansToDegrees + 360f) % 360f)));
    }

    /// <summary>
    /// Slot 2 lies past a TargetCount of 0, yet its name still counts in the comparison.
    /// </summary>
    [Fact]
    public void PlansAreEqualWhenEveryLaneIs()
    {
        var plan = new BossRuneVolleyPlan { DirectionCount = 1 };
        plan.SetTarget(2, Vector3.One, 5, HeroRoleId.Nox, "someone");
        var other = plan;
        Assert.Equal(plan, other);
        other.SetTarget(2, Vector3.One, 5, HeroRoleId.Nox, "someone else");
        Assert.NotEqual(plan, other);
    }

    /// <summary>
    /// A cage wanted 0.5 s after a fissure waits 0.95 s more, 1.45 s in all; after 2 s nothing is
    /// left to wait.
    /// </summary>
    [Theory]
    [InlineData(NetworkEnemyAction.BossFissure, NetworkEnemyAction.BossPrismCage, 0.5f, 0.95f)]
    [InlineData(NetworkEnemyAction.BossFissure, NetworkEnemyAction.BossPrismCage, 2f, 0f)]
    [InlineData(NetworkEnemyAction.BossPulse, NetworkEnemyAction.BossPrismCage, 0f, 0f)]
    public void LargePatternsLeaveTimeToReact(NetworkEnemyAction previous, NetworkEnemyAction next, float elapsed, float wait)
        => Assert.Equal(wait, EnemyAttackTiming.RiftWardenRequiredDeferral(previous, next, elapsed), 0.001f);

    [Fact]
    public void VolleysTravelWhole()
    {
        Assert.Equal(125, Written(default).Length);

        var plan = new BossRuneVolleyPlan { DirectionCount = 4, TargetCount = 2 };
        plan.SetDirection(3, Vectors.Right);
        plan.SetTarget(0, Vector3.One, CoopNetworkPlayer.Nobody, HeroRoleId.Zidu, null);
        plan.SetTarget(1, -Vector3.One, 7, HeroRoleId.Nox, new string('가', 30)); // three bytes each, so twenty fit
        Assert.Equal(plan, Read(Written(plan)));
        // The name is already cut in the plan itself, which is why the copy read back can equal
        // it.
        Assert.Equal(20, plan.GetTargetUserId(1).Length);
    }

    /// <summary>Bytes that no host writes, each changed in one place.</summary>
    [Theory]
    [InlineData(0, 5)] // lanes
    [InlineData(1, 3)] // more targets than lanes
    [InlineData(5, 0x7F)] // a direction that is not finite
    [InlineData(113, 62)] // a name that is too long
    [InlineData(116, 0x80)] // a name of negative length
    public void DamagedVolleysAreRefused(int at, byte value)
    {
        var plan = new BossRuneVolleyPlan { DirectionCount = 2 };
        // An X of -1 is stored as 00 00 80 BF from byte 2 on, so 0x7F at byte 5 makes it infinite.
        plan.SetDirection(0, new(-1f, 0f, 0f));
        var bytes = Written(plan);
        bytes[at] = value;
        Assert.Null(Read(bytes));
    }

    private static byte[] Written(BossRuneVolleyPlan plan)
    {
        var wire = new NetBuffer().BeginWriting();
        plan.Serialize(wire);
        return wire.Written.ToArray();
    }

    private static BossRuneVolleyPlan? Read(byte[] bytes)
    {
        var (wire, plan) = (new NetBuffer().BeginReading(bytes), default(BossRuneVolleyPlan));
        plan.Serialize(wire);
        return wire.IsComplete ? plan : null;
    }
}
