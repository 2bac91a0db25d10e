/*
 * Lets the boss fall and then takes members away by leaving, quitting or being killed, to check
 * that the win still reaches whoever should have it. The three fields name the members by their
 * seat: the first hosts, the second is next in line, the third stays to watch the outcome.
 * Expected pay is read half a second after the fall, before anybody goes, and compared with the
 * bank once the result has arrived.
 */
namespace Pellwicks.Tovrin.Tests.Session;

/// <summary>Once the boss has fallen the run is won, whoever goes before the result.</summary>
public sealed class OnlineVictoryTests : IDisposable
{
    private readonly OnlineParty party = new(players: 3, roundTripSeconds: 0.15f, loss: 0.05f);
    private readonly OnlineParty.Member host, successor, follower;

    public OnlineVictoryTests() => (host, successor, follower) = (party[0], party[1], party[2]);

    public void Dispose() => party.Dispose();

    [Fact]
    public void AVictoryOutlivesItsHostThoughAHeroStillLiesOnTheGround()
    {
        party.Begin().ReachBoss();
        party.Down(follower);
        // Stops one second before the follower would bleed out: with 30 seconds left it runs 29,
        // so the hero is still down when the boss falls.
        party.RunCalmly(seconds: host.TwinOf(follower)!.DownedTimeRemaining - 1f);
        host.Do(static own => own.Game.Defeat(own.Game.Enemies.Single()));
        party.Run(seconds: 0.5f);

        party.Quit(host);
        party.Until(() => follower.Game.HasEnded && !follower.Session.IsRecoveryInputLocked);

        Assert.All(party.Members, static member => Assert.Equal((true, 40), (member.Game.IsRunComplete, member.Game.MetaReward.RelicShards)));
    }

    [Fact]
    public void AVictoryIsPaidToWhoeverIsLeftAloneBeforeTheResult()
    {
        party.Begin().ReachBoss();
        host.Do(static own => own.Game.Defeat(own.Game.Enemies.Single()));
        party.Run(seconds: 0.5f);
        // The victory adds 40 relic shards to those of the run, so 120 collected shards make 160
        // in the bank.
        var won = follower.Game.Shards + 40;

        party.Kill(host);
        party.Kill(successor);
        party.Until(() => follower.Session.IsIdle, atMost: 40f);

        Assert.Equal(won, follower.Ask(static _ => MetaProgression.BankedShards));
    }

    [Theory]
    [InlineData(0, "leaves")]
    [InlineData(0, "quits")]
    [InlineData(1, "leaves")]
    [InlineData(1, "leaves", "before the result")]
    [InlineData(1, "leaves", "for the result")]
    [InlineData(1, "quits")]
    [InlineData(1, "has left already", "before the result")]
    public void WhoeverGoesAroundTheBosssFallIsPaidForTheVictoryOnce(int index, string how, string comesBack = "")
    {
        var member = party[index];
        party.Begin().ReachBoss();
        if (how == "has left already")
            party.Leave(member);
        host.Do(static own => own.Game.Defeat(own.Game.Enemies.Single()));
        party.Run(seconds: 0.5f);
        var won = follower.Game.Shards + 40;

        if (how == "quits")
            party.Quit(member);
        else if (how == "leaves")
            party.Leave(member);
        if (comesBack == "for the result")
            party.Until(() => host.Game.HasEnded);
        if (comesBack != "")
        {
            party.Join(member);
            // Whoever returns before the result finds the run still under way; whoever waited for
            // HasEnded on the host finds it over.
            Assert.Equal(comesBack == "before the result", member.Game.IsUnderWay);
        }

        party.Until(() => follower.Game.HasEnded && (comesBack == "" || member.Game.HasEnded));
        Assert.All([member, follower], own => Assert.Equal((won, 1), own.Ask(static _ => (MetaProgression.BankedShards, RunRecordBook.Clears))));
        Assert.True(comesBack == "" || member.Ask(static own => own.Game.MetaReward.Shards) == won);
    }

    [Fact]
    public void TheSameSeedIsPaidAgainInTheNextParty()
    {
        party.Begin().ReachBoss();
        host.Do(static own => own.Game.Defeat(own.Game.Enemies.Single()));
        party.Run(seconds: 0.5f);
        // The host leaves last, so there is no member left who could take the run over.
        foreach (var member in new[] { successor, follower, host })
            party.Leave(member);
        party.Until(() => host.Session.IsIdle);
        host.Do(static own => own.Session.StartHost());
        party.Join(successor);
        party.Join(follower);

        party.Begin();
        host.Do(static own => own.Game.PlayerDefeated());
        party.Until(() => party.Members.All(static member => member.Game.HasEnded));
        // One win and one defeat with the same hero make two paid runs.
        Assert.All(party.Members, static member => Assert.Equal(2, member.Ask(own => MetaProgression.GetRoleRuns(own.Hero.RoleId))));
    }
}
