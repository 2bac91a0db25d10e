namespace Pellwicks.Tovrin.Tests.Session;

/// <summary>Orders of events in which somebody is not there when a run ends. All end with one party, its heroes, and one pay each.</summary>
public sealed class MissedResultTests : IDisposable
{
    private readonly string hostFolder = Directory.CreateTempSubdirectory("tovrin-").FullName;
    private OnlineParty party = null!;

    public void Dispose()
    {
        party.Dispose();
        Directory.Delete(hostFolder, recursive: true);
    }

    [Theory]
    [InlineData(2, 1f)]
    [InlineData(3, 1f)]
    [InlineData(3, 5f)]
    [InlineData(2, 8f)]
    [InlineData(3, 8f)]
    public void TheRunGoesOnWithoutAHostWhoStartsItsGameAnewAndHostsAgain(int players, float secondsAway)
    {
        ReachSecondRoom(players);
        var (host, guests) = (party.Host, party.Members.Skip(1).ToArray());
        var (heroes, run) = (party.Members.Select(HeroOf).ToArray(), (host.Game.RunSeed, host.Game.Wave, host.Game.Shards));

        party.Kill(host);
        party.Run(secondsAway);
        host = party.Restart(host);
        host.Do(static own => own.Session.StartHost());
        party.Until(() => guests.All(guest => guest.Session is { IsRecoveryInputLocked: false } session && session.ConnectedPlayers == players - 1));
        Assert.All(guests, guest => Assert.Equal(run, (guest.Game.RunSeed, guest.Game.Wave, guest.Game.Shards)));

        party.Leave(host);
        party.Join(host);
        party.Run(seconds: 0.5f);
        Assert.Equal(heroes, new[] { host }.Concat(guests).Select(HeroOf));
        Lose();
        Assert.All(party.Members, AssertPaidOnce);
        Assert.False(host.Ask(static own => own.Game.HasCheckpoint)); // or the same run could be played and paid again
    }

    [Fact]
    public void APartyThatStillGathersMeetsAgainAtAHostWhoStartsItsGameAnew()
    {
        party = new(players: 3);
        var host = party.Host;

        party.Kill(host);
        party.Run(seconds: 1f);
        host = party.Restart(host);
        host.Do(static own => own.Session.StartHost());

        party.Until(() => host.Session.ConnectedPlayers == 3);
        party.Begin();
    }

    private static (HeroRoleId, uint) HeroOf(OnlineParty.Member member)
        => (member.Game.Player.Role.Id, NetworkHeroBuildCodec.Pack(member.Game.Player.BlessingStacks));

    private static (int Shards, int Runs) PayOf(OnlineParty.Member member)
        => member.Ask(static _ => (MetaProgression.BankedShards, HeroRoleCatalog.All.Sum(static role => MetaProgression.GetRoleRuns(role.Id))));

    private static void AssertPaidOnce(OnlineParty.Member member) => Assert.Equal((member.Game.Shards, 1), PayOf(member));

    private void ReachSecondRoom(int players)
    {
        party = new(players, roundTripSeconds: 0.15f, loss: 0.05f, host: new() { DataFolder = hostFolder });
        party.Begin().ClearRoom();
        party.EnterNextRoom();
        party.Run(seconds: 0.5f);
    }

    private void Lose()
    {
        party.Host.Do(static own => own.Game.PlayerDefeated());
        party.Until(() => party.Members.All(static member => member.Game.HasEnded));
    }
}
