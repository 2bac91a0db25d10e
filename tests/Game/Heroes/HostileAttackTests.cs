/*
 * Checks the geometry of hostile attacks without a game: which points a circle, a line and a swept
 * rune hit, and how far along they do. Three shared records serve as the shapes, and Hits pairs
 * them with points just inside and just outside their borders. The other tests ask whether an
 * escape crosses a lane and what the history keeps when it is full.
 */
namespace Pellwicks.Tovrin.Tests.Heroes;

public sealed class HostileAttackTests
{
    /// <summary>
    /// Centred on x = 1 with a radius of 2, so its edge is at x = 3.
    /// </summary>
    private static readonly HostileAttackRecord Circle
        = HostileAttackRecord.Circle(1, NetworkEnemyAction.Melee, new(1f, 0f, 0f), 2f, 0);

    /// <summary>
    /// The direction is neither level nor of length 1. A point at z = 1 must still give 1 / 4 =
    /// 0.25, so only its heading on the floor may count, and the length is the 4.
    /// </summary>
    private static readonly HostileAttackRecord Line
        = HostileAttackRecord.Line(2, NetworkEnemyAction.Charge, Vector3.Zero, new(0f, 5f, 3f), 4f, 0.5f, 0);

    /// <summary>
    /// Measured in space, unlike the others: 0.6 above the path is outside the radius of 0.5. Past
    /// the end the progress stays at 1, as for z = 4.4.
    /// </summary>
    private static readonly HostileAttackRecord Rune
        = HostileAttackRecord.SweptSegment(3, NetworkEnemyAction.Rune, Vector3.Zero, new(0f, 0f, 4f), 0.5f, 0);

    public static TheoryData<HostileAttackRecord, Vector3, float?> Hits => new()
    {
        { Circle, new(3f, 9f, 0f), 0f }, // on the edge, and height saves nobody
        { Circle, new(3.1f, 0f, 0f), null },
        { Line, new(0.5f, 9f, 1f), 0.25f },
        { Line, new(0.6f, 0f, 1f), null },
        { Line, new(0f, 0f, -0.1f), null },
        { Line, new(0f, 0f, 4.1f), null },
        { Rune, new(0.4f, 0f, 3f), 0.75f },
        { Rune, new(0f, 0.6f, 3f), null }, // a rune can fly over somebody
        { Rune, new(0f, 0f, 4.4f), 1f },
    };

    /// <param name="expected">How far along the attack it hits, or null for a miss.</param>
    [Theory]
    [MemberData(nameof(Hits))]
    public void AttacksHitWhatTheyShow(HostileAttackRecord attack, Vector3 point, float? expected)
    {
        Assert.Equal(expected != null, attack.TryHit(point, out var progress));
        if (expected != null)
            Assert.Equal(expected.Value, progress, 0.0001f);
    }

    /// <summary>
    /// The lane runs from z = 0 to 4 and reaches 0.5 to each side, with a reserve of 0.3. Stopping
    /// at x = -0.7 is therefore within 0.8, and -0.9 is not. The end point lies 1 higher, which
    /// must not matter.
    /// </summary>
    [Theory]
    [InlineData(-3f, 2f, 3f, 2f, true)] // straight across
    [InlineData(-3f, 2f, -0.9f, 2f, false)] // stops well before
    [InlineData(-3f, 2f, -0.7f, 2f, true)] // stops closer than the reserve
    [InlineData(0f, 2f, 0.1f, 2.1f, true)] // inside all the time
    [InlineData(-3f, 5f, 3f, 5f, false)] // passes behind
    public void EscapeNoticesTheLaneItCrosses(float fromX, float fromZ, float toX, float toZ, bool crosses)
        => Assert.Equal(crosses, HostileAttackGeometry.SegmentIntersectsLine(
            new(fromX, 0f, fromZ), new(toX, 1f, toZ), Vector3.Zero, Vector3.UnitZ, 4f, 0.5f, 0.3f));

    [Fact]
    public void HistoryKeepsTheLatest()
    {
        var history = new HostileAttackHistory();
        Assert.Equal(default, history.Latest);
        // Three more than fit: the count stays at the capacity, while the latest is still the last
        // one recorded.
        for (var i = 1; i <= HostileAttackHistory.Capacity + 3; i++)
            history.Record(Circle with { Sequence = i });
        Assert.Equal((HostileAttackHistory.Capacity, HostileAttackHistory.Capacity + 3), (history.Count, history.Latest.Sequence));
    }
}
