/*
 * Checks the rules by which the host closes a blessing round, declares a defeat and starts a
 * rematch, as seen from the host and its guests. A test sends requests through Do, lets simulated
 * time pass so that they reach the host and come back, and then compares the state of the members.
 * Several checks measure time: Until returns the seconds it waited, and the distance to a deadline
 * tells whether a wait was kept, shortened or stopped.
 */
namespace Pellwicks.Tovrin.Tests.Session;

/// <summary>What the host decides for the whole party: blessings, defeat and the rematch.</summary>
public sealed class PartyDecisionTests
{
    [Fact]
    public void ABlessingRoundTakesOneOfferedChoiceOfEachAndClosesWithTheLast()
    {
        using var party = new OnlineParty(players: 2).Begin();
        var (host, guest) = (party[0], party[1]);
        Ask(guest, static own => own.Session.RequestLocalRoleChange(HeroRoleId.Nox)); // in the fight
        // The request made during the fight has no effect; the same request is accepted after the
        // room is cleared.
        Assert.Equal(HeroRoleId.Zidu, guest.Session.LocalPlayer!.RoleId);
        party.ClearRoom();
        Ask(host, static own => own.Game.ChooseRoute(0));
        Ask(guest, static own => own.Session.RequestLocalRoleChange(HeroRoleId.Nox));
        var offers = guest.Ask(static own => own.Session.GetLocalBlessingOffers());

        // This blessing suits the hero, so if it is refused, that is because it was not among the
        // offers.
        var notOffered = BlessingCatalog.All.Except(offers).First(static blessing => blessing.IsCompatible(HeroRoleId.Nox));
        Ask(guest, own => own.Session.LocalPlayer!.RequestBlessingSelection(notOffered.Id));
        // The first valid choice counts. The later choice of offer 0 and the later change of hero
        // must change nothing, which leaves Nox with offers[1] as the single blessing.
        Ask(guest, static own => own.Game.ChooseBlessing(1));
        Ask(guest, static own => own.Game.ChooseBlessing(0));
        Ask(guest, static own => own.Session.RequestLocalRoleChange(HeroRoleId.Ridu));
        Assert.Equal((HeroRoleId.Nox, offers[1].Id), (guest.Game.Player.Role.Id, Assert.Single(guest.Game.Player.BlessingStacks).Key));

        // Both have chosen by the next line, yet the round stays open while the guest is not
        // ready. Its readiness is what closes it.
        Ask(guest, static own => own.Session.SetLocalReady(false));
        Ask(host, static own => own.Game.ChooseBlessing(0));
        Assert.True(host.Game.ShowUpgradeChoices);
        Ask(guest, static own => own.Session.SetLocalReady(true));
        Assert.True(host.Game.IsRoomTransitioning);

        // Gives each request 0.3 seconds to reach the host and return before the next one, so that
        // their order is certain.
        void Ask(OnlineParty.Member who, Action<OnlineParty.Member> what)
        {
            who.Do(what);
            party.Run(seconds: 0.3f);
        }
    }

    [Fact]
    public void ThePartyChoosesItsBlessingsInTheLastRoomWhoeverJoinsOrLeavesMeanwhile()
    {
        using var party = new OnlineParty(players: 2).Begin();
        ClearRoomAndChooseRoute();
        AssertAllSee(room: 1, portals: 1, areRingsThere: true);
        ChooseBlessings();
        AssertAllSee(room: 2, portals: 1);
        party.Until(() => party.Members.All(static member => member.Game.IsFightOn));
        AssertAllSee(room: 2, portals: 0);

        ClearRoomAndChooseRoute();
        party.Join(party.Add());
        party.Run(seconds: 3f); // until everybody knows the next host
        AssertAllSee(room: 2, portals: 1);
        // The newcomer has come during the blessing choice and now the old host goes, which leaves
        // two again. They must still be in room 2 with its portal, under a new host.
        party.Quit(party.Host);
        party.Until(() => party.Members.All(static member => member.Session is { ConnectedPlayers: 2, IsRecoveryInputLocked: false }));
        AssertAllSee(room: 2, portals: 1);
        ChooseBlessings();
        AssertAllSee(room: 3, portals: 1);

        void ClearRoomAndChooseRoute()
        {
            party.ClearRoom();
            party.Host.Do(static host => host.Game.ChooseRoute(0));
            party.Run(seconds: 0.3f);
        }

        void ChooseBlessings()
        {
            foreach (var member in party.Members)
                member.Do(static own => own.Game.ChooseBlessing(0));
            party.Until(() => party.Members.All(static member => member.Game.IsRoomTransitioning));
        }

        // Expects exactly one dressing of the given room for each member, so a room built twice or
        // left over from a takeover fails as well as a missing one.
        void AssertAllSee(int room, int portals, bool areRingsThere = false) => Assert.All(party.Members, member => Assert.Equal(
            (1, portals, areRingsThere),
            (CountOf(member, $"Room Dressing {room}"), CountOf(member, "Rift Route Portal"), member.App.Scene.Find("Rift Seal Node 1") != null)));

        static int CountOf(OnlineParty.Member member, string name) => member.App.Scene.First<ExpeditionRoomEnvironment>()!.Owner.Children.ToArray()
            .Count(child => child.Name.StartsWith(name, StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(false, 0.18f)]
    [InlineData(true, 6f)]
    public void WithEverybodyDownTheDefeatWaitsOnlyForALivingPlayerWhoIsAway(bool isOneAway, float seconds)
    {
        using var party = new OnlineParty(players: 3).Begin();
        var guest = party[2];
        if (isOneAway)
            party.Leave(guest);

        party.DownAll();
        // With nobody away the defeat comes after 0.18 seconds. One living player who is away
        // stretches this to 6 seconds, the time it has to come back.
        Assert.Equal(seconds, party.Until(() => party.Host.Game.IsRunOver), tolerance: 0.05f);

        if (isOneAway)
            Assert.True(party.Join(guest).Session.LocalPlayer!.IsLateResultReturn);
    }

    [Fact]
    public void ARescuerWhoIsBackInTimeSavesTheRun()
    {
        using var party = new OnlineParty(players: 2).Begin();
        party.Leave(party[1]);
        party.DownAll();
        party.Run(seconds: 4f);

        party.Join(party[1]);
        // The rescuer returns about 4 seconds into the wait of 6. Another 2.5 seconds lead past
        // the deadline, so a defeat that was merely delayed would have come by now.
        party.Run(seconds: 2.5f);

        Assert.False(party.Host.Game.HasEnded);
        Assert.Equal(NetworkPartyDefeatPhase.Recovered, party[1].Ask(static _ => NetworkExpeditionState.Active!.PartyDefeatState.Phase));
    }

    [Fact]
    public void WhoeverLeavesDownedBleedsOnButNotBetweenRooms()
    {
        using var party = new OnlineParty(players: 2).Begin();
        var (host, guest) = (party[0], party[1]);
        party.Down(guest);
        var left = host.TwinOf(guest)!.DownedTimeRemaining;

        party.Leave(guest);
        party.RunCalmly(seconds: 3.3f);
        party.Join(guest);
        // The 3.3 seconds away and the time for joining come to about 4. With 30 seconds left at
        // first, 25.6 to 26.4 may remain.
        Assert.Equal(left - 4f, guest.Session.LocalPlayer!.DownedTimeRemaining, tolerance: 0.4f);

        party.Leave(guest);
        var state = host.Session.Admission.ReconnectStates[guest.UserId];
        state.DownedTimeRemaining = 100f; // time enough to clear the room
        party.ClearRoom();
        // Time away is counted from DownedCapturedAt, so it has to be added to leave one second:
        // captured at 100 and now at 112, the value becomes 13, of which 12 are used up.
        state.DownedTimeRemaining = (float)host.App.App.Clock.RealTime - state.DownedCapturedAt + 1f;
        // Five seconds would use up the one that is left, but the countdown stands still while the
        // party chooses its route.
        party.Run(seconds: 5f);
        Assert.True(host.Game.ChoosingRoute);

        host.Do(static own => own.Game.ChooseRoute(0));
        host.Do(static own => own.Game.ChooseBlessing(0));
        // The next room sets the countdown going again, and the guest who is away bleeds out
        // within the limit, which ends the run for the host too.
        party.Until(() => host.Game.IsRunOver, atMost: 3f);
        Assert.Equal("PELLWICK LOST TO THE RIFT", host.Game.RunEndReason);
        Assert.Equal(HeroRoleId.Zidu, party.Join(guest).Session.LocalPlayer!.RoleId);
    }

    [Fact]
    public void APartyWhoseBossHasFallenHasWonWhoeverLiesOnTheGround()
    {
        using var party = new OnlineParty(players: 3).Begin();
        party.ReachBoss();
        var (host, guest, away) = (party[0], party[1], party[2]);
        party.Down(guest);
        party.Down(away);
        party.Leave(away);
        Assert.True(host.Session.Admission.ReconnectStates[away.UserId].WasDowned);
        party.RunCalmly(seconds: host.TwinOf(guest)!.DownedTimeRemaining - 1f);

        host.Do(static own => own.Game.Defeat(own.Game.Enemies.Single()));
        // Now nobody is left standing, which would be a defeat in a fight. As the boss has already
        // fallen, no defeat may even begin to be confirmed.
        party.Down(host);
        party.Until(() => guest.Game.HasEnded);

        Assert.Equal((true, 40), (guest.Game.IsRunComplete, guest.Game.MetaReward.RelicShards));
        Assert.Equal(0, host.Session.Defeat.Confirmations);
        Assert.InRange(guest.Session.LocalPlayer!.DownedTimeRemaining, 0.5f, 1.1f); // its countdown stood still
    }

    [Fact]
    public void APartyThatTheEnemiesBeatIsPaidOnceForEachRun()
    {
        using var party = new OnlineParty(players: 3, roundTripSeconds: 0.15f, loss: 0.05f).Begin();
        var earned = 0;
        for (var run = 1; run <= 2; run++)
        {
            // One fallen enemy gives the run some shards, so that there is something to pay.
            party.Host.Do(static host => host.Game.Defeat(host.Game.Enemies[0])); // and then nobody fights back
            party.Until(() => party.Members.All(static member => member.Game.IsRunOver), atMost: 180f);
            party.Run(seconds: 2f);

            // The bank keeps growing over the runs: 12 shards and then 15 must give 27 with 2
            // runs, while the count in the game itself starts again at zero.
            earned += party.Host.Game.Shards;
            Assert.All(party.Members, member => member.Do(own =>
            {
                Assert.Equal((earned, run), (MetaProgression.BankedShards, MetaProgression.GetRoleRuns(own.Hero.Role.Id)));
                Assert.Equal(party[0].Game.RunEndReason, own.Game.RunEndReason);
                own.Session.SetLocalRematchReady(true);
            }));

            party.Until(() => party.Members.All(static member => member.Game.IsFightOn), atMost: 5f);
            Assert.All(party.Members, static member => Assert.Equal((member.Hero.MaxHealth, 0), (member.Hero.Health, member.Game.Shards)));
        }

        // Without this the test would also pass if nothing had been earned or paid.
        Assert.InRange(earned, 10, int.MaxValue);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)] // one card is left for two who are missing
    public void ANewcomerInTheSeatOfAMissingMemberEndsTheWait(int missing)
    {
        using var party = new OnlineParty(players: 3).Begin();
        party.DownAll();
        party.Run(seconds: 1f);
        // The array fixes who is to go before the first Quit changes the party.
        foreach (var member in party.Members.TakeLast(missing).ToArray())
            party.Quit(member);
        party.Run(seconds: 0.3f);

        party.Join(party.Add());
        foreach (var member in party.Members)
            member.Do(static own => own.Session.SetLocalRematchReady(true));

        party.Until(() => party.Members[^1].Game.IsUnderWay, atMost: 2f);
    }

    [Fact]
    public void ARematchDoesNotWaitForAPlayerWhomTheHostRemovedFromTheResult()
    {
        using var party = new OnlineParty(players: 3).Begin();
        party.DownAll();
        party.Run(seconds: 1f);
        // The removed guest doesn't get ready, so a rematch that still expected it would run past
        // the limit of 2 seconds.
        party.Host.Do(static host => host.Session.KickPartyMember(1));
        foreach (var member in new[] { party[0], party[2] })
            member.Do(static own => own.Session.SetLocalRematchReady(true));

        party.Until(() => party[2].Game.IsUnderWay, atMost: 2f);
    }

    [Fact]
    public void ARematchStartsWhenAllWhoAreExpectedAreReadyForWhatTheHostHasSet()
    {
        using var party = new OnlineParty(players: 3).Begin();
        var (host, guest, gone) = (party[0], party[1], party[2]);
        party.DownAll();
        party.Until(() => guest.Game.IsRunOver);
        party.Leave(gone);

        // Both are ready, but the run stays over because the one who left is still expected.
        BothGetReady();
        host.Do(static own => own.Session.SetHostRematchConfiguration(ExpeditionDifficultyId.Ascendant, 1));
        host.Do(static own => own.Session.RerollHostRematchSeed());
        // A change of difficulty or seed takes back the readiness already given, since it was
        // given for other settings. The notice names the new ones.
        Assert.Equal((0, "다음 탐험: 승천자 / 568748"), host.Ask(static own => (own.Session.RematchReadyCount, own.Session.SessionNotice)));
        BothGetReady();
        Assert.Equal(RematchParticipantState.Missing, host.Ask(own => own.Session.GetRematchParticipantState(gone.UserId)));

        Assert.True(host.Ask(own => own.Session.ExcludeMissingRematchParticipant(gone.UserId) && own.Session.IsLobbyLocked));
        // The two are still ready from before, so the exclusion alone sets off the start half a
        // second later.
        Assert.Equal(0.5f, party.Until(() => host.Game.IsUnderWay), tolerance: 0.05f);
        party.Until(() => guest.Game.IsFightOn);
        Assert.Equal((ExpeditionDifficultyId.Ascendant, 568748), (guest.Game.DifficultyId, guest.Game.RunSeed));
        Assert.Equal((HeroRoleId.Zidu, false), (guest.Game.Player.Role.Id, guest.Game.Player.IsDefeated));

        void BothGetReady()
        {
            host.Do(static own => own.Session.SetLocalRematchReady(true));
            guest.Do(static own => own.Session.SetLocalRematchReady(true));
            party.Run(seconds: 1f);
            Assert.True(host.Game.IsRunOver);
        }
    }
}
