/*
 * Checks the records that tell other players about enemies, and how the runes of one volley are
 * judged. Sizes and refusals are tested on plain buffers: Written puts a record on the wire, and
 * reading it back shows whether it is accepted. One test uses a whole online fight to see each
 * archetype arrive. The volley test feeds results one by one to a VolleyOutcome, which answers
 * true once, when the last awaited rune is in.
 */
namespace Pellwicks.Tovrin.Tests.NetEnemies;

public sealed class EnemyRecordTests
{
    /// <summary>
    /// Client ids, as used for whoever a rune ended at.
    /// </summary>
    private const ulong Ridu = 0, Nobody = NetworkManager.Nobody;

    [Fact]
    public void RecordsKeepTheirSizesOnTheWire()
    {
        int[] sizes =
        [
            SizeOf<NetworkEnemyActionState>(), SizeOf<NetworkRuneProjectileBatchState>(), SizeOf<NetworkEnemyHitState>(),
            SizeOf<NetworkRoleSkillHitState>(), SizeOf<NetworkBasicAttackHitState>(), SizeOf<NetworkEnemyDeathState>(),
            SizeOf<NetworkRiftMarkState>(), SizeOf<NetworkBossWeakPointState>(), SizeOf<NetworkRoleSynergyState>(),
            SizeOf<NetworkRoleSynergyChargeState>(), SizeOf<NetworkTrinityClearState>(), SizeOf<NetworkTrinityBreakState>(),
            SizeOf<NetworkBossRuneAdaptState>(), SizeOf<NetworkBossRecoveryPacingState>(), SizeOf<NetworkBossExecutionState>(),
            SizeOf<NetworkBossRuneMigrationState>(),
        ];
        // In bytes, in the order of the list above. The last record carries a whole rune batch,
        // hence its 392 at the end: 655 in all.
        Assert.Equal([188, 392, 34, 52, 76, 34, 17, 33, 28, 13, 24, 24, 19, 22, 19, 134 + 4 + 125 + 392], sizes);

        // A default record is enough, as the size is taken from what is really written.
        static int SizeOf<T>() where T : struct => Written(default(T)).Length;
    }

    /// <summary>
    /// Writing lets these values through; it is the reading that ends incomplete. Covered are enum
    /// values out of range and NaN, as a double, as a float and inside a nested record.
    /// </summary>
    [Fact]
    public void ValuesThatNoHostWritesAreRefused()
    {
        Assert.True(Travels(new NetworkEnemyHitState { Surface = EnemySurfaceType.Shield }));
        Assert.False(Travels(new NetworkEnemyHitState { Surface = (EnemySurfaceType)9 }));
        Assert.False(Travels(new NetworkEnemyActionState { Kind = (NetworkEnemyAction)40 }));
        Assert.False(Travels(new NetworkRoleSkillHitState { ServerTime = double.NaN }));
        Assert.False(Travels(new NetworkBossRuneMigrationState { Boss = new() { HealthFraction = float.NaN } }));

        static bool Travels<T>(T record) where T : struct
        {
            var wire = new NetBuffer().BeginReading(Written(record));
            wire.Value(ref record);
            return wire.IsComplete;
        }
    }

    [Fact]
    public void EveryKindOfEnemyArrivesAsItself()
    {
        using var fight = new OnlineFight(players: 2);
        // Adds the enemy to the fight and looks at the copy that Zidu's side sees.
        foreach (var kind in Enum.GetValues<EnemyArchetype>())
            Assert.Equal(kind, OnlineFight.Seen(fight.Zidu, fight.Add(kind, new(0f, 1f, 5f))).Agent.Archetype);
    }

    /// <summary>One letter for the rune of each role: h hit, d dodged, x ran out, i dodged by an ally, - not aimed at.</summary>
    [Theory]
    [InlineData("dxh", NetworkEnemyAction.BossPrismCage, true, true)]
    [InlineData("xxx", NetworkEnemyAction.None, false, true)]
    [InlineData("xdi", NetworkEnemyAction.BossPrismSweep, false, true)]
    [InlineData("hhh", NetworkEnemyAction.BossPulse, true, true)]
    [InlineData("dx-", NetworkEnemyAction.BossPrismCage, false, false)]
    public void VolleyIsJudgedOnceByItsLastRune(string results, NetworkEnemyAction followUp, bool hasFailed, bool isTrinity)
    {
        // The place of a letter gives lane, role and client. In "xdi" the first rune ends at
        // nobody, the second is dodged by its own target, and the third, aimed at client 2, is
        // dodged by client 0. A dash at the end leaves only two runes.
        var runes = results.TrimEnd('-').Select((result, lane) => new NetworkRuneProjectileState
        {
            VolleySequence = 5, VolleySlot = (byte)lane, TargetRole = (byte)lane, TargetClientId = (ulong)lane,
            ResolutionClientId = result switch { 'x' => Nobody, 'i' => Ridu, _ => (ulong)lane },
            Hit = result == 'h', Dodged = result is 'd' or 'i',
        }).ToArray();
        // Holds the whole volley, which tells the outcome how many results to wait for.
        var batch = new NetworkRuneProjectileBatchState();
        for (var i = 0; i < runes.Length; i++)
            batch.Set(i, runes[i]);

        var outcome = new VolleyOutcome();
        foreach (var rune in runes[..^1])
        {
            Assert.False(outcome.Track(rune, batch));
            // Must be ignored, not only answered with false: in the row "xxx" a counted hit would
            // turn the volley into a failed one.
            Assert.False(outcome.Track(rune with { Hit = true }, batch)); // a second result of that role
        }

        // A rune of volley 4 must not complete volley 5, even though its role is the one still
        // awaited.
        Assert.False(outcome.Track(runes[^1] with { VolleySequence = 4 }, batch));
        Assert.True(outcome.Track(runes[^1], batch));
        // The same last rune again gives no second verdict.
        Assert.False(outcome.Track(runes[^1], batch));
        Assert.Equal((followUp, hasFailed, isTrinity), (outcome.Answer.FollowUp, outcome.HasFailed, outcome.IsTrinity));
    }

    /// <summary>
    /// The buffer takes the record by reference, so this writes from the method's own copy and
    /// returns the bytes as a new array.
    /// </summary>
    private static byte[] Written<T>(T record) where T : struct
    {
        var wire = new NetBuffer().BeginWriting();
        wire.Value(ref record);
        return wire.Written.ToArray();
    }
}
