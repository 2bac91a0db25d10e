/*
 * Plays out, on a simulated party, how members who crash, lose their line or leave still end up in
 * the right run with the right pay. ReachSecondRoom builds a party on a slow, lossy line and sets
 * the party field, which Dispose and the helpers rely on; the test of a party still gathering sets
 * it itself. A test then breaks a member with Kill, Quit, Leave or the IsCut switch of its
 * machine, lets simulated time pass and waits with Until for the sessions to settle. PayOf then
 * reads what the member has been paid.
 */
namespace Pellwicks.Tovrin.Tests.Session;

/// <summary>Orders of events in which somebody is not there when a run ends. All end with one party, its heroes, and one pay each.</summary>
public sealed class MissedResultTests : IDisposable
{
    /// <summary>
    /// The host's data folder stands outside the party, so it outlives a killed and restarted host.
    /// xUnit makes a new instance for each case, which keeps the saves of the cases apart.
    /// </summary>
    private readonly string hostFolder = Directory.CreateTempSubdirectory("tovrin-").FullName;
    private OnlineParty party = null!;

    public void Dispose()
    {
        // The party goes first, because its host works in the folder that is deleted next.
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
        var (heroes, run) = (party.Members.Select(static member => member.HeroAndBuild).ToArray(), (host.Game.RunSeed, host.Game.Wave, host.Game.Shards));

        party.Kill(host);
        party.Run(secondsAway);
        host = party.Restart(host);
        host.Do(static own => own.Session.StartHost());
        party.Until(() =>
        {
            Assert.All(guests, guest => Assert.Equal(run.RunSeed, guest.Game.RunSeed)); // nobody sees the new party's lobby meanwhile
            // The guests carry on without the host: with 3 players each of them must count 2
            // connected, with 2 players the lone guest counts itself.
            return guests.All(guest => guest.Session is { IsRecoveryInputLocked: false } session && session.ConnectedPlayers == players - 1);
        });
        Assert.All(guests, guest => Assert.Equal(run, (guest.Game.RunSeed, guest.Game.Wave, guest.Game.Shards)));

        party.Leave(host);
        party.Join(host);
        party.Run(seconds: 0.5f);
        Assert.Equal(heroes, new[] { host }.Concat(guests).Select(static member => member.HeroAndBuild));
        Lose();
        Assert.All(party.Members, AssertPaidOnce);
        Assert.False(host.Ask(static own => own.Game.HasCheckpoint)); // or the same run could be played and paid again
    }

    [Fact]
    public void TheRunAlsoGoesOnWhenTheNextHostStartsItsGameAnewRightAfterTakingOver()
    {
        ReachSecondRoom(players: 3);
        var last = party[2];
        var run = (last.Game.RunSeed, last.Game.Wave);
        party.Quit(party.Host);
        party.Until(() => last.Session is { ConnectedPlayers: 2, IsRecoveryInputLocked: false });

        // Read again after the takeover, party.Host is the successor. Killing it too leaves the
        // last member, who must become host itself with seed and wave unchanged.
        var host = party.Host;
        party.Kill(host);
        party.Run(seconds: 1f);
        host = party.Restart(host);
        host.Do(static own => own.Session.StartHost());

        party.Until(() => last.Session is { IsHost: true, IsRecoveryInputLocked: false });
        Assert.Equal(run, (last.Game.RunSeed, last.Game.Wave));
    }

    [Fact]
    public void WhoeverLandsInTheNewPartyOfAHostIsPaidOnlyByItsOwn()
    {
        ReachSecondRoom(players: 3);
        var (host, next, guest) = (party[0], party[1], party[2]);
        guest.Machine.IsCut = true;
        // A cut of 40 seconds ends the guest's session, as another test here asserts, so it comes
        // back by joining and not by reconnecting.
        party.RunCalmly(seconds: 40f);
        guest.Machine.IsCut = false;
        party.Kill(host);
        host = party.Restart(host);
        host.Do(static own => own.Session.StartHost());
        for (var returns = 0; returns < 2; returns++) // the second time that host knows the guest
        {
            party.Join(guest, host);
            Assert.Equal((true, (0, 0)), (guest.Game.ChoosingHero, PayOf(guest)));
            party.Leave(guest);
        }

        party.Until(() => next.Session is { IsHost: true, IsRecoveryInputLocked: false });
        party.Join(guest, next);
        next.Do(static own => own.Game.PlayerDefeated());
        party.Until(() => guest.Game.HasEnded);
        AssertPaidOnce(guest);
    }

    [Fact]
    public void WhoeverWasExcludedFromTheNextRunIsPaidForTheLastOneOnComingBack()
    {
        ReachSecondRoom(players: 2);
        var (host, guest) = (party[0], party[1]);
        guest.Machine.IsCut = true;
        party.Run(seconds: 0.5f);
        var earned = guest.Game.Shards;
        host.Do(static own => own.Game.PlayerDefeated());
        party.Until(() => host.Ask(static own => own.Session.CanExcludeMissingRematchParticipants));
        host.Do(own => own.Session.ExcludeMissingRematchParticipant(guest.UserId));
        host.Do(static own => own.Session.SetLocalRematchReady(true));
        party.Until(() => host.Game.IsUnderWay);
        // Excluding a missing participant also locks the lobby, so it has to be unlocked before
        // the guest can get back in.
        host.Do(static own => own.Session.ToggleLobbyLock());

        guest.Machine.IsCut = false;
        party.Until(() => guest.Session is { ConnectedPlayers: 2, IsRecoveryInputLocked: false });
        Assert.Equal((earned, 1), PayOf(guest));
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

    /// <summary>
    /// The index names the member who is cut off. With hasGivenUp it stays away until its session
    /// has ended or it hosts alone, and must then leave and join by hand.
    /// </summary>
    [Theory]
    [InlineData(2, 1, false)]
    [InlineData(3, 1, false)]
    [InlineData(3, 2, false)]
    [InlineData(2, 1, true)] // hosts a copy of the run
    [InlineData(3, 2, true)] // is in the lobby
    public void WhoeverComesBackToTheNextRunIsPaidForTheLastOneAsFarAsItGot(int players, int index, bool hasGivenUp)
    {
        ReachSecondRoom(players);
        var (guest, others) = (party[index], party.Members.Where((_, member) => member != index).ToArray());
        guest.Machine.IsCut = true;
        party.RunCalmly(seconds: 6.2f);
        // Taken before the host awards the bonus, which the cut guest doesn't see, so its pay must
        // stop at this amount.
        var earned = guest.Game.Shards;
        party.Host.Do(static own => own.Game.AwardObjectiveBonus(50, ""));
        party.Host.Do(static own => own.Game.PlayerDefeated());
        party.Run(seconds: 0.2f);
        foreach (var member in others)
            member.Do(static own => own.Session.SetLocalRematchReady(true));
        party.Until(() => party.Host.Game.IsUnderWay);

        party.RunCalmly(seconds: 0.8f);
        if (hasGivenUp)
            party.Until(() => guest.Session is { IsIdle: true } or { IsHost: true, IsRecoveryInputLocked: false }, atMost: 40f);
        guest.Machine.IsCut = false;
        if (hasGivenUp)
        {
            party.Leave(guest);
            party.Join(guest);
        }

        party.Until(() => guest.Session is { IsHost: false, IsRecoveryInputLocked: false } session && session.ConnectedPlayers == players);
        Assert.Equal((earned, 1), PayOf(guest));
        Assert.Equal((party.Host.Game.RunSeed, 0), guest.Ask(static own => (own.Game.RunSeed, own.Game.MetaReward.RunShards)));
        party.ClearRoom();
        Lose();
        // The bank adds up over both runs: with 30 earned before the cut and 12 in the second run
        // it holds 42, with 2 runs counted.
        Assert.Equal((earned + guest.Game.Shards, 2), PayOf(guest));
    }

    [Theory]
    [InlineData(2, false)]
    [InlineData(3, false)]
    [InlineData(3, true)]
    public void AHostWithoutALineIsPaidOnComingBackFromItsCopy(int players, bool isNextRunOn)
    {
        ReachSecondRoom(players);
        var host = party.Host;
        // What the host had when its line went. It stays the expected pay if the next run is on by
        // the time it returns; otherwise the successor's final count replaces it, with the
        // progress made after the cut.
        var earned = host.Game.Shards;
        host.Machine.IsCut = true;
        // Enemies are switched off again at each poll, because the copies play on while the
        // condition is waited for. The wait ends once the first guest hosts and the guests have
        // their input back.
        party.Until(() =>
        {
            party.Members.ToList().ForEach(static member => member.Game.Enemies.ForEach(static enemy => enemy.Enabled = false)); // nobody loses a copy
            return party[1].Session.IsHost && party.Members.Skip(1).All(static own => !own.Session.IsRecoveryInputLocked);
        });
        party[1].Do(static own => own.Game.AwardObjectiveBonus(50, ""));
        party[1].Do(static own => own.Game.PlayerDefeated());
        party.Run(seconds: 0.5f);
        if (isNextRunOn)
        {
            foreach (var member in party.Members.Skip(1))
                member.Do(static own => own.Session.SetLocalRematchReady(true));
            party.Until(() => party[1].Game.IsUnderWay);
        }
        else
        {
            earned = party[1].Game.Shards;
        }

        // The second round checks that leaving and joining again doesn't pay the same result
        // twice.
        for (var returns = 0; returns < 2; returns++)
        {
            party.Leave(host);
            host.Machine.IsCut = false;
            party.Join(host);
            Assert.Equal((earned, 1), PayOf(host));
        }

        Assert.False(host.Ask(static own => own.Game.HasCheckpoint));
    }

    [Fact]
    public void AHostWhoLostItsFriendsKeepsTheSavedRunWhileItPlaysWithStrangers()
    {
        ReachSecondRoom(players: 2);
        var host = party.Host;
        party.Kill(party[1]);
        party.RunCalmly(seconds: 8f);
        party.Leave(host);
        var stranger = party.Add();
        stranger.Do(static own => own.Session.StartHost());
        party.Run(seconds: 0.5f);

        party.Join(host);
        stranger.Do(static own => own.Game.SelectHero(HeroRoleId.Ridu));
        party.Until(() => host.Game.IsFightOn);

        // Joining a stranger's run must neither pay out the saved one nor use up its checkpoint.
        Assert.Equal((0, 0), PayOf(host));
        Assert.True(host.Ask(static own => own.Game.HasCheckpoint));
    }

    [Fact]
    public void AHostWhoLeavesItsFriendsGetsNothingFromTheirResult()
    {
        ReachSecondRoom(players: 2);
        var host = party.Host;
        // Unlike a cut line this is a choice, so a result the friends reach later pays the host
        // zero shards and zero runs.
        host.Do(static own => own.Session.LeaveSession());
        party.Until(() => host.Session.IsIdle && party[1].Session is { IsHost: true, IsRecoveryInputLocked: false });
        party[1].Do(static own => own.Game.PlayerDefeated());
        party.Run(seconds: 0.5f);

        party.Join(host);

        Assert.Equal((0, 0), PayOf(host));
    }

    [Fact]
    public void WhoeverRejoinedAndThenChangedItsHeroIsPaidForTheNewOne()
    {
        ReachSecondRoom(players: 3);
        var guest = party[2];
        guest.Machine.IsCut = true;
        party.RunCalmly(seconds: 40f);
        Assert.True(guest.Session.IsIdle);
        guest.Machine.IsCut = false;
        party.Join(guest);

        party.ClearRoom();
        party.Host.Do(static own => own.Game.ChooseRoute(0));
        // A hero can be changed during the blessing choice but not in a fight, so the room has to
        // be cleared first.
        party.Until(() => guest.Game.Phase == RunPhase.BlessingChoice);
        guest.Do(static own => own.Game.SelectHero(HeroRoleId.Zidu));
        party.Until(() => guest.Hero.RoleId == HeroRoleId.Zidu);
        Lose();

        Assert.Equal((HeroRoleId.Zidu, 1, 0), guest.Ask(static own
            => (own.Hero.RoleId, MetaProgression.GetRoleRuns(HeroRoleId.Zidu), MetaProgression.GetRoleRuns(HeroRoleId.Nox))));
        AssertPaidOnce(guest);
    }

    /// <summary>
    /// Sums the runs over the heroes in the catalog, so a run booked a second time under another
    /// hero shows up as well. The static progress is read inside Ask and so belongs to that member.
    /// </summary>
    private static (int Shards, int Runs) PayOf(OnlineParty.Member member)
        => member.Ask(static _ => (MetaProgression.BankedShards, HeroRoleCatalog.All.Sum(static role => MetaProgression.GetRoleRuns(role.Id))));

    private static void AssertPaidOnce(OnlineParty.Member member) => Assert.Equal((member.Game.Shards, 1), PayOf(member));

    /// <summary>
    /// Delay and loss are part of the test: messages about results and takeovers must get through
    /// although some arrive late or get lost.
    /// </summary>
    private void ReachSecondRoom(int players)
    {
        party = new(players, roundTripSeconds: 0.15f, loss: 0.05f, host: new() { DataFolder = hostFolder });
        party.ReachSecondRoom();
    }

    /// <summary>
    /// Waits for each current member, so whoever should see the result must be back in the party
    /// before the call.
    /// </summary>
    private void Lose()
    {
        party.Host.Do(static own => own.Game.PlayerDefeated());
        party.Until(() => party.Members.All(static member => member.Game.HasEnded));
    }
}
