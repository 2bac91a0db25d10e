/*
 * Pins down the rules of the shared expedition records without a party or a running game: their
 * bytes on the wire, who wins a relic vote, whose votes count, and how user ids form one party
 * identity. BytesOf writes a record through a NetBuffer for the layout test, and the other tests
 * call the record types directly.
 */
namespace Pellwicks.Tovrin.Tests.NetParty;

public class ExpeditionRecordTests
{
    [Fact]
    public void RecordsKeepTheirLayoutOnTheWire()
    {
        var snapshot = new ExpeditionNetworkSnapshot { Wave = 3, Paused = true, RunEndReason = "균열", NoxControl = 7, Revision = 9 };
        var bytes = BytesOf(snapshot);
        // The two Hangul syllables take 3 bytes each in UTF-8, hence 178 + 6. Fields behind the
        // text are indexed from the end, where its length doesn't move them.
        Assert.Equal((178 + 6, 3, 1, 7, 9), (bytes.Length, bytes[0], bytes[105], bytes[^24], bytes[^4]));
        Assert.Equal(61, BytesOf(new NetworkPartyCommandState()).Length);
        Assert.Equal(25, BytesOf(new NetworkPartyDefeatState()).Length);
        Assert.Equal(13 + 4, BytesOf(new NetworkPartyDefeatMigrationState()).Length);
        Assert.Equal(78, BytesOf(new NetworkSpecialistRelicVoteState()).Length);
        Assert.Equal(38 + 16 + 16, BytesOf(new HostMigrationNetworkPlan()).Length);
    }

    /// <summary>
    /// Each row holds three votes, the host's vote and the winner, with -1 for no vote. Votes 0 and
    /// 1 tie, so the host's choice decides; if it has none, the lower offer wins, as 1 does over 2.
    /// </summary>
    [Theory]
    [InlineData(1, 2, 1, 2, 1)]
    [InlineData(0, 1, -1, 0, 0)]
    [InlineData(0, 1, -1, 1, 1)]
    [InlineData(-1, 2, 1, -1, 1)]
    [InlineData(-1, -1, -1, -1, 0)]
    public void MostVotesWinAndTheHostBreaksATie(int first, int second, int third, int host, int winner)
        => Assert.Equal(winner, NetworkSpecialistRelicVoteState.ResolveWinner(first, second, third, host));

    [Fact]
    public void AVoteWaitsOnlyForThoseWhoAreStillThere()
    {
        var vote = new NetworkSpecialistRelicVoteState().Next(EnemyArchetype.VaultCustodian, [20, 10], deadline: 8);
        Assert.Equal((BlessingId.RiftEdge, BlessingId.VitalWeave, 10ul), (vote.Offer0, vote.Offer(7), vote.Voter0));
        // Refused are a client that is no voter, Nobody, and offer 3, since offers run from 0 to
        // 2.
        Assert.False(vote.TryVote(30, 1) || vote.TryVote(NetworkManager.Nobody, 1) || vote.TryVote(10, 3));
        Assert.True(vote.TryVote(10, 2) && vote.TryVote(10, 1));
        Assert.Equal((false, true), (vote.ShouldResolve(7.9), vote.ShouldResolve(8)));

        // With 20 gone everybody left has voted, so the vote resolves at time 0, long before its
        // deadline of 8. The vote is 1, because the later one replaced 2.
        vote.KeepOnly([10]);
        Assert.Equal((true, 1, 1), (vote.ShouldResolve(0), vote.VoterCount, vote.VoteOf(10)));
    }

    [Theory]
    [InlineData("bravo alpha charlie", "3:alpha|bravo|charlie", true)]
    [InlineData("abc ab B", "3:B|ab|abc", true)]
    [InlineData("😀 ﬁ", "2:ﬁ|😀|", true)] // in UTF-16 they sort the other way round
    [InlineData("alpha  alpha", "2:alpha|alpha|", false)]
    [InlineData("b c d a", "4:b|c|d", false)]
    [InlineData("a 01234567890123456789012345678901234567890123456789012345678901", "4:||", false)]
    public void APartyHasOneIdentityWhoeverCameFirst(string userIds, string text, bool isValid)
    {
        var roster = NetworkMigrationRosterIdentity.FromUserIds(userIds.Split(' '));
        Assert.Equal((text, isValid), (roster.ToString(), roster.IsValid));
    }

    private static byte[] BytesOf<T>(T record) where T : struct
    {
        var wire = new NetBuffer().BeginWriting();
        wire.Value(ref record);
        return wire.Written.ToArray();
    }
}
