/*
 * Takes an online party of one host and two guests through lost connections, departures and
 * changes of host, and checks what each player still has afterwards. A test brings the party to
 * some moment of a run, takes down a line or a member, waits with Until for the recovery, and
 * compares the state with a snapshot taken before. Do and Ask run code as one member, so static
 * state named inside them is read for that member. TwinOf gives one member's copy of another's
 * hero, which lets a test check both ends. Snapshots must be taken before the break and after
 * enough running time for the last change to reach the guests.
 */
namespace Pellwicks.Tovrin.Tests.Session;

/// <summary>Lines that drop and hosts that go, on a bad line and with three addresses.</summary>
public sealed class RecoveryTests : IDisposable
{
    /// <summary>
    /// xUnit constructs the class anew for each fact and each data row, so no case inherits a cut
    /// line or a dead host from another.
    /// </summary>
    private readonly OnlineParty party = new(players: 3, roundTripSeconds: 0.15f, loss: 0.05f, network: "fd00::");
    private readonly OnlineParty.Member host, successor, follower;

    /// <summary>
    /// The order matters: rows that pass an index mean 1 for the successor and 2 for the follower,
    /// and the tests expect party[1] to be the one who takes over from party[0].
    /// </summary>
    public RecoveryTests() => (host, successor, follower) = (party[0], party[1], party[2]);

    public void Dispose() => party.Dispose();

    /// <summary>
    /// The time limit counts from the moment the line is restored, not from the cut. A guest away
    /// for 8 s has 2 s to finish, while one away for 13 s or 20 s has 7 s.
    /// </summary>
    [Theory]
    [InlineData(1, 8f, 2f)] // the successor, who must not host a copy
    [InlineData(2, 8f, 2f)]
    [InlineData(2, 13f, 7f)] // calls the successor by now, who hosts nothing
    [InlineData(2, 20f, 7f)]
    public void AGuestWhoseOwnLineDropsComesBackToTheLivingHost(int index, float secondsAway, float atMostSeconds)
    {
        var guest = party[index];
        party.ReachSecondRoom();
        party.RunCalmly(seconds: 2f); // until blows hurt again
        // The wound is dealt to the host's twin and needs the following half second to reach the
        // guest's own hero.
        host.Do(own => own.TwinOf(guest)!.ApplyServerDamage(30f, default));
        party.RunCalmly(seconds: 0.5f);
        var before = (guest.HeroAndBuild, guest.Hero.Health);
        // Guards the comparison at the end: the hero must be hurt but alive, or a guest who came
        // back with fresh full health would pass as well.
        Assert.InRange(guest.Hero.Health, 1f, guest.Hero.MaxHealth - 1f);

        guest.Machine.IsCut = true;
        party.RunCalmly(secondsAway);
        guest.Machine.IsCut = false;
        party.Until(() => guest.Session.RecoveryTransitionStage == HostRecoveryTransitionStage.Complete, atMostSeconds);

        // Three players at the host means that the guest has its old place again, and the second
        // value rules out that it recovered by hosting a game of its own.
        Assert.Equal((3, false), (host.Session.ConnectedPlayers, guest.Session.IsHost));
        Assert.Equal(before, (guest.HeroAndBuild, guest.Hero.Health));
    }

    /// <summary>
    /// The follower is cut off before the defeat, so it still holds the build of the second room
    /// when the others have already started the next run.
    /// </summary>
    [Fact]
    public void AGuestWhoMissedTheRematchBringsNoBlessingsIntoIt()
    {
        party.ReachSecondRoom();
        follower.Machine.IsCut = true;
        party.RunCalmly(seconds: 6.2f);
        host.Do(static own => own.Game.PlayerDefeated());
        party.Until(() => successor.Game.HasEnded);
        // Only the two who are connected declare themselves ready. The rematch must begin without
        // the follower, or the wait below would not end.
        foreach (var member in new[] { host, successor })
            member.Do(static own => own.Session.SetLocalRematchReady(true));
        party.Until(() => host.Game.IsUnderWay);

        follower.Machine.IsCut = false;
        party.Until(() => !follower.Session.IsRecoveryInputLocked);

        // Checked on both sides, since a build code of 0 at the host alone would leave the
        // follower playing with blessings that the new run never gave. The hero itself is kept.
        Assert.Equal((0u, (HeroRoleId.Nox, 0u)), (host.TwinOf(follower)!.BuildCode, follower.HeroAndBuild));
        Assert.True(follower.Session.IsLocalReady); // or the next blessings would wait for it
    }

    /// <summary>
    /// Readiness passes through three hosts here: the first host sees the follower return, then the
    /// successor takes over, then the follower. Each time the follower must still be unready, and
    /// while the successor is in the party it must still be ready.
    /// </summary>
    [Fact]
    public void WhoeverIsNotReadyStaysSoUnderEveryHostAndTheOthersStayReady()
    {
        party.Begin();
        follower.Do(static own => own.Session.SetLocalReady(false));
        party.RunCalmly(seconds: 1f);

        follower.Machine.IsCut = true;
        party.RunCalmly(seconds: 8f);
        follower.Machine.IsCut = false;
        // The twin must exist before it is read, and the input lock must be gone, because the
        // follower's return is complete only when both ends agree.
        party.Until(() => host.TwinOf(follower).Exists() && !follower.Session.IsRecoveryInputLocked);
        party.RunCalmly(seconds: 2f);
        Assert.Equal((true, false), (host.TwinOf(successor)!.PartyReady, host.TwinOf(follower)!.PartyReady));

        party.Kill(host);
        WaitForRecovery(atMostSeconds: 15f);
        party.RunCalmly(seconds: 2f);
        Assert.Equal((true, false), (successor.Session.IsLocalReady, successor.TwinOf(follower)!.PartyReady));

        party.Kill(successor);
        party.Until(() => follower.Session is { IsHost: true, IsRecoveryInputLocked: false });
        Assert.False(follower.Session.IsLocalReady);
    }

    /// <summary>
    /// The first half shows that a guest who left in the regular way causes no timeout. The second
    /// half cuts the successor's line and changes the difficulty, so the host has something new to
    /// send and gets no answer.
    /// </summary>
    [Fact]
    public void AStandbyIsRepeatedForAGuestWhoIsSilentButNotForOneWhoLeaves()
    {
        party.Run(seconds: 3f);
        party.Leave(follower);
        party.Run(seconds: 3f);
        Assert.Equal((0, "HOST RECOVERY READY · P2 LOCAL PELLWICK"), (Timeouts(), host.Session.SessionNotice));

        successor.Machine.IsCut = true;
        host.Do(static own => own.Game.SetDifficulty(ExpeditionDifficultyId.Story));
        // Five seconds hold both timeouts: the first at 1.5 s and the second at 1.5 + 2.25 = 3.75
        // s.
        party.Run(seconds: 5f);
        Assert.Equal((2, "HOST RECOVERY SYNCING · P2 LOCAL PELLWICK"), (Timeouts(), host.Session.SessionNotice)); // after 1.5 s, and 2.25 s more

        // Counts over the whole log of the host, so the 2 in the second check is only meaningful
        // because the first check found 0.
        int Timeouts() => host.App.Lines.Count(static line => line.Message.StartsWith("[HostRecoveryStandbyTimeout]"));
    }

    /// <summary>
    /// Clearing the reconnect states as soon as the successor is host, before the follower arrives,
    /// leaves the new host with nothing to restore it from.
    /// </summary>
    [Fact]
    public void AFollowerWhomTheHostDoesNotRestorePlaysOnAllTheSame()
    {
        party.Quit(host);
        party.Until(() => successor.Session.IsHost);
        successor.Session.Admission.ReconnectStates.Clear();

        party.Until(() => follower.Session.RecoveryTransitionStage == HostRecoveryTransitionStage.Restoring);
        // Until returns the seconds it waited. Measured from the Restoring stage, the follower
        // gives up waiting after 2 s and gets its input back, with 0.05 s of tolerance for the
        // steps.
        Assert.Equal(2f, party.Until(() => !follower.Session.IsRecoveryInputLocked), tolerance: 0.05f);
    }

    /// <summary>
    /// With the timeout at 12 s the host still counts the old connection when the successor
    /// returns, so the party looks full to it. A locked lobby must make no difference to the answer
    /// or to the outcome.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AHostThatStillHoldsTheOldConnectionIsAskedAgain(bool isLocked)
    {
        if (isLocked)
            host.Do(static own => own.Session.ToggleLobbyLock());
        ((DirectTransport)host.Session.Manager.Transport!).DisconnectTimeoutMs = 12_000;

        successor.Machine.IsCut = true;
        party.Until(() => successor.Session.IsRecoveryInputLocked);
        successor.Machine.IsCut = false;
        // This wait proves that the first attempt really was refused. Without it the test could
        // pass by a return that never met the old connection.
        party.Until(() => successor.Session.SessionNotice == "LOBBY FULL");
        party.Until(() => !successor.Session.IsRecoveryInputLocked);

        Assert.Equal((3, false), (successor.Session.ConnectedPlayers, successor.Session.IsHost));
    }

    /// <summary>
    /// The limits follow from how much warning the guests get: a killed host needs up to 15 s, one
    /// that leaves through its session up to 6 s, one that quits up to 4 s.
    /// </summary>
    [Theory]
    [InlineData("killed", 15f)]
    [InlineData("leaves", 6f)]
    [InlineData("quits", 4f)]
    public void ThePartyOutlivesItsHost(string how, float atMostSeconds)
    {
        party.ReachSecondRoom();
        // Locked on purpose, so that the check on the follower below can tell whether the lock
        // passes to the new host along with the wave and the fight.
        host.Do(static own => own.Session.ToggleLobbyLock());
        party.RunCalmly(seconds: 0.5f);
        // Shards and seed are read from the old host but compared later with the follower's, which
        // by then gets them from the successor.
        var before = (successor.HeroAndBuild, follower.HeroAndBuild, host.Game.Shards, host.Game.RunSeed);

        if (how == "killed")
            party.Kill(host);
        else if (how == "quits")
            party.Quit(host);
        else
            host.Do(static own => own.Session.LeaveSession());
        WaitForRecovery(atMostSeconds);

        Assert.Equal(before, (successor.HeroAndBuild, follower.HeroAndBuild, follower.Game.Shards, follower.Game.RunSeed));
        Assert.True(follower.Ask(static own => own.Session.IsLobbyLocked && own.Game is { Wave: 2, IsFightOn: true, Enemies.Count: > 0 }));
        Assert.Empty(successor.Session.RematchRoster);
        // Reads as an implication: only in the "leaves" row is the old host asked for its idle
        // state and notice, and the other two rows pass without looking at it.
        Assert.True(how != "leaves" || host.Session is { IsIdle: true, SessionNotice: "HOST TRANSFERRED" });

        party.Kill(successor); // and the next one
        party.Until(() => follower.Session is { IsHost: true, IsRecoveryInputLocked: false });
        Assert.Equal(before.Item2, follower.HeroAndBuild);
    }

    /// <summary>
    /// The text of each row also steers the test through EndsWith and Contains, so rewording a row
    /// can silently change its path. For example, the row ending in "goodbye" also contains "is
    /// back" and takes both branches.
    /// </summary>
    [Theory]
    [InlineData("stays")]
    [InlineData("leaves")]
    [InlineData("leaves, before the next host has joined")]
    [InlineData("leaves, and is back just before")]
    [InlineData("leaves, and is back while the host says goodbye")]
    [InlineData("has no line")]
    public void WhoeverIsAwayWhenTheHostChangesGetsTheHeroBack(string what)
    {
        party.ReachSecondRoom();
        host.Do(static own => own.Session.ToggleLobbyLock());
        (successor.Hero.Position, follower.Hero.Position) = (new(-3f, 1f, 2f), new(4f, 1f, -2f));
        party.RunCalmly(seconds: 1.5f);
        var before = (successor.HeroAndBuild, follower.HeroAndBuild);

        if (what == "has no line")
            follower.Machine.IsCut = true;
        else if (what != "stays")
            party.Leave(follower);
        // The follower has already left at this point, so the successor's new connection begins
        // while the follower is away.
        if (what.EndsWith("joined"))
        {
            party.Leave(successor);
            party.Join(successor);
        }

        party.RunCalmly(seconds: 1f);
        var saysGoodbye = what.EndsWith("goodbye");
        // In this row the host starts to leave before the follower begins to join, so the return
        // falls into the handover itself. That is also why Quit is skipped further down.
        if (saysGoodbye)
            host.Do(static own => own.Session.LeaveSession());
        if (what.Contains("is back"))
        {
            // BeginJoining is used instead of Join so that the test can stop as soon as the host
            // counts three players, before the follower has finished coming in.
            party.BeginJoining(follower);
            party.Until(() => host.Session.ConnectedPlayers == 3);
            party.Run(seconds: 0.05f); // the follower has been told everything by now, and has not heard it yet
        }

        if (!saysGoodbye)
            party.Quit(host);
        party.Until(() => successor.Session is { IsHost: true, IsRecoveryInputLocked: false });
        follower.Machine.IsCut = false;
        // Only a follower who left needs to join by hand. One that stayed, or that lost its line
        // and is still recovering, finds the new host without help, so it must not be idle here.
        if (follower.Session.IsIdle)
            party.Join(follower);
        party.Until(() => successor.TwinOf(follower).Exists() && !follower.Session.IsRecoveryInputLocked);
        party.RunCalmly(seconds: 0.5f);

        var twin = successor.TwinOf(follower)!;
        Assert.Equal(before, (successor.HeroAndBuild, follower.HeroAndBuild));
        Assert.Equal(before.Item2, (twin.RoleId, twin.BuildCode)); // or its hits would be refused
        // The positions are those set at the start, which lie well apart, so a hero put back at a
        // common starting point or at the other's place would miss the 0.1 range.
        Assert.InRange(Vector3.Distance(new(-3f, 1f, 2f), successor.Hero.Position), 0f, 0.1f);
        Assert.InRange(Vector3.Distance(new(4f, 1f, -2f), follower.Hero.Position), 0f, 0.1f);
    }

    /// <summary>
    /// With both possible hosts dead the follower's recovery has to run out, hence the long limit
    /// of 40 s. The address is taken before the run because recovery may change it, and failure
    /// must put it back.
    /// </summary>
    [Fact]
    public void WithTheSuccessorGoneTooTheLastOneReachesTheLobbyAndKeepsNothingOfTheOldParty()
    {
        var address = follower.Session.ClientAddress;
        party.Begin();

        party.Kill(host);
        party.Kill(successor);
        party.Until(() => follower.Session.IsIdle, atMost: 40f);

        Assert.Equal((HostRecoveryTransitionStage.Failed, address), (follower.Session.RecoveryTransitionStage, follower.Session.ClientAddress));
        Assert.False(follower.Session.HasHostRecoveryStandby);
        // Choosing a hero now starts a solo run with two companions, which shows that neither the
        // failed recovery nor its overlay holds the player back.
        follower.Do(static own => own.Game.SelectHero(HeroRoleId.Nox));
        party.Until(() => follower.Game is { IsFightOn: true, Companions.Count: 2 } && !follower.Session.IsRecoveryTransitionVisible);
    }

    /// <summary>
    /// The successor has chosen and the follower has not when the host quits. After the takeover
    /// only the follower chooses, so the fight can begin only if the successor's choice was kept,
    /// and Single fails if a blessing was lost or given twice.
    /// </summary>
    [Fact]
    public void AReopenedBlessingRoundWaitsForTheFollower()
    {
        party.Begin().ClearRoom();
        host.Do(static own => own.Game.ChooseRoute(0));
        party.Run(seconds: 1f);
        successor.Do(static own => own.Game.ChooseBlessing(0));
        party.Run(seconds: 1f);

        party.Quit(host);
        WaitForRecovery(atMostSeconds: 4f);
        follower.Do(static own => own.Game.ChooseBlessing(0));
        party.Until(() => follower.Game.IsFightOn);

        Assert.All(party.Members, static member => Assert.Single(member.Game.Player.BlessingStacks));
    }

    [Fact]
    public void ARoomThatWasJustClearedIsNotPlayedAndPaidAgain()
    {
        party.Begin();
        // The condition does work as well as test: each time it is asked, it plays one step on the
        // host, until the room is cleared there.
        party.Until(() => host.Ask(static own =>
        {
            Tests.Run.TestRun.StepTowardClear(own.Game);
            return own.Game.ObjectiveStatus.EndsWith("PREPARING NEXT ROUTE");
        }));
        party.Run(seconds: 0.6f);
        var shards = host.Game.Shards;
        // Makes sure that the host goes in the narrow gap where it has finished the room and paid
        // for it while the successor still sees a fight. The new host must nevertheless open the
        // route choice of wave 1 with the same shards.
        Assert.True(successor.Game.IsFightOn);

        party.Kill(host);
        WaitForRecovery(atMostSeconds: 15f);

        Assert.Equal((RunPhase.RouteChoice, 1, shards), (follower.Game.Phase, follower.Game.Wave, follower.Game.Shards));
        party.EnterNextRoom();
    }

    /// <summary>
    /// The successor quits half a second into the handover it was chosen for, so the follower must
    /// change its plan and take over in the second room itself.
    /// </summary>
    [Fact]
    public void WhenTheSuccessorLeavesWithTheHostTheOneWhoStaysTakesOver()
    {
        party.ReachSecondRoom();

        host.Do(static own => own.Session.LeaveSession());
        party.Run(seconds: 0.5f);
        party.Quit(successor);
        party.Until(() => follower.Session is { IsHost: true, IsRecoveryInputLocked: false }, atMost: 6f);

        Assert.Equal((2, "HOST TRANSFERRED"), (follower.Game.Wave, host.Session.SessionNotice));
    }

    /// <summary>
    /// The party never begins a run here, so the new host has to come up in the hero choice,
    /// without enemies, and with the hero that the old host last knew.
    /// </summary>
    [Fact]
    public void APartyThatGathersGoesOnGathering()
    {
        follower.Do(static own => own.Game.SelectHero(HeroRoleId.Nox));
        party.Run(seconds: 1f);

        party.Quit(host);
        party.Run(seconds: 1f);
        follower.Do(static own => own.Game.SelectHero(HeroRoleId.Zidu)); // nobody hears it, and the hero stays
        Assert.Equal(HeroRoleId.Nox, follower.Hero.RoleId);
        WaitForRecovery(atMostSeconds: 4f);

        Assert.True(follower.Game is { ChoosingHero: true, Enemies.Count: 0, Player.Role.Id: HeroRoleId.Nox });
    }

    /// <summary>
    /// The boon is won before the host quits, so it must live on in the party's state. The newcomer
    /// joins only after the takeover and never voted, and still has to get it.
    /// </summary>
    [Fact]
    public void ABoonThatThePartyHasWonOutlivesTheHostAndReachesANewcomer()
    {
        party.Begin();
        host.Do(static _ => NetworkExpeditionState.Active!.BeginSpecialistRelicVote(EnemyArchetype.MoonwellCorruptor));
        party.Run(seconds: 0.5f);
        foreach (var member in party.Members)
            member.Do(static _ => NetworkExpeditionState.Active!.SubmitSpecialistRelicVote(2));
        party.Until(() => party.Members.All(HasBoon));

        party.Quit(host);
        WaitForRecovery(atMostSeconds: 4f);
        var newcomer = party.Join(party.Add());
        party.Run(seconds: 0.5f);

        Assert.True(HasBoon(follower) && HasBoon(newcomer));

        static bool HasBoon(OnlineParty.Member member) => member.Hero.GetBlessingStacks(BlessingId.Windstep) == 1;
    }

    /// <summary>
    /// One vote of three is in when the host clears the room and goes. The new host must settle the
    /// vote with that alone, giving both players exactly one stack, including the successor who did
    /// not vote.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AVoteThatTheHostLeavesOpenStillBringsItsBoon(bool leaves)
    {
        party.Begin();
        host.Do(static _ => NetworkExpeditionState.Active!.BeginSpecialistRelicVote(EnemyArchetype.MoonwellCorruptor));
        party.Run(seconds: 0.5f);
        follower.Do(static _ => NetworkExpeditionState.Active!.SubmitSpecialistRelicVote(2));
        party.Until(() => host.Ask(static own =>
        {
            Tests.Run.TestRun.StepTowardClear(own.Game);
            return own.Game.ObjectiveStatus.EndsWith("PREPARING NEXT ROUTE");
        }));
        party.Run(seconds: 0.3f);

        if (leaves)
            host.Do(static own => own.Session.LeaveSession());
        else
            party.Quit(host);
        WaitForRecovery(atMostSeconds: 6f);
        party.Run(seconds: 0.5f);

        Assert.Equal((1, 1), (successor.Hero.GetBlessingStacks(BlessingId.Windstep), follower.Hero.GetBlessingStacks(BlessingId.Windstep)));
    }

    /// <summary>
    /// Nobody votes here at all, yet a boon must come out. Only the number of stacks in the party's
    /// boon code is checked, not which boon it is.
    /// </summary>
    [Theory]
    [InlineData(RunPhase.Transition)]
    [InlineData(RunPhase.Fight)]
    public void AVoteOfTheLastRoomBringsItsBoonThoughTheHostGoesOnTheWayToTheNext(RunPhase hostGoesIn)
    {
        party.Begin().ClearRoom();
        host.Do(static own => own.Game.ChooseRoute(0));
        party.Run(seconds: 0.5f);
        foreach (var member in party.Members)
            member.Do(static own => own.Game.ChooseBlessing(0));
        // Waits for the successor's phase rather than the host's, because the successor carries on
        // from what it has seen itself.
        party.Until(() => successor.Game.Phase == hostGoesIn);
        host.Do(static _ => NetworkExpeditionState.Active!.BeginSpecialistRelicVote(EnemyArchetype.MoonwellCorruptor));
        party.Run(seconds: 0.3f);

        party.Quit(host);
        WaitForRecovery(atMostSeconds: 4f);

        Assert.Equal(1u, successor.Ask(static _ => (uint)NetworkHeroBuildCodec.TotalStacks(NetworkExpeditionState.Active!.SpecialistPartyBoonCode)));
    }

    /// <summary>
    /// The follower can't hear of its removal while it is cut off, so it learns of it only on its
    /// return. The same notice is expected when the host has quit meanwhile, which means that the
    /// removal has to outlive the host.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AGuestWhoIsRemovedWhileItHasNoLineStaysRemoved(bool hostLeaves)
    {
        follower.Machine.IsCut = true;
        party.Run(seconds: 1f);
        // The removal comes one second after the cut, while the host still has the follower's
        // twin, from which the client id is read.
        host.Do(own => own.Session.KickPartyMember(own.TwinOf(follower)!.OwnerClientId));
        party.Run(seconds: 1f);
        if (hostLeaves)
            party.Quit(host);
        party.Run(seconds: 3f);
        follower.Machine.IsCut = false;

        party.Until(() => follower.Session.IsIdle, atMost: 20f);
        // With the host gone the successor is alone and counts 1; otherwise host and successor
        // make 2.
        Assert.Equal(("REMOVED BY HOST", hostLeaves ? 1 : 2), (follower.Session.SessionNotice, successor.Session.ConnectedPlayers));
    }

    /// <summary>
    /// A killed host takes the longest to replace. The downed successor must come out of that wait
    /// with at least 5 s left and the fight still on.
    /// </summary>
    [Fact]
    public void NobodyBleedsWhileThePartyRecovers()
    {
        party.Begin();
        party.Down(successor);
        party.RunCalmly(seconds: 1f);

        party.Kill(host);
        WaitForRecovery(atMostSeconds: 15f);

        Assert.True(successor.Game.IsFightOn);
        Assert.InRange(successor.Session.LocalPlayer!.DownedTimeRemaining, 5f, 30f);
    }

    [Fact]
    public void TheWaitForARescuerGoesOnUnderTheNewHost()
    {
        party.Begin();
        party.Leave(follower);
        party.Run(seconds: 0.5f);
        party.DownAll();
        party.Run(seconds: 1f);

        party.Quit(host);
        party.Until(() => successor.Session.IsHost);
        // Read at once when the successor becomes host, before the follower joins, since its
        // return ends the wait and is then counted as one reconnect recovery.
        Assert.InRange(successor.Ask(static _ => NetworkExpeditionState.Active!.PartyDefeatGraceRemaining), 3.5f, 4.6f);
        party.Join(follower);

        Assert.Equal((HeroRoleId.Nox, 1), (follower.Session.LocalPlayer!.RoleId, successor.Session.Defeat.ReconnectRecoveries));
    }

    /// <summary>
    /// The difficulty and seed 42 are set on the old host only, so a rematch with that seed shows
    /// that the new host took them over. It starts with two players ready, so nobody waits for the
    /// old host.
    /// </summary>
    [Fact]
    public void AfterTheRunTheNewHostExpectsTheOthersButNotTheOldHost()
    {
        party.Begin();
        party.DownAll();
        party.Run(seconds: 1f);
        host.Do(static own => own.Session.SetHostRematchConfiguration(ExpeditionDifficultyId.Story, 42));
        party.Run(seconds: 1f);

        party.Quit(host);
        party.Until(() => successor.Session.IsHost);
        // Asked before the follower has arrived, while the new host knows it only by its user id.
        Assert.Equal(RematchParticipantState.Reconnect, successor.Ask(own => own.Session.GetRematchParticipantState(follower.UserId)));
        WaitForRecovery(atMostSeconds: 4f);
        foreach (var member in party.Members)
            member.Do(static own => own.Session.SetLocalRematchReady(true));

        party.Until(() => follower.Game is { IsFightOn: true, RunSeed: 42 });
    }

    /// <summary>
    /// The saved expedition is made by a separate solo player and then placed in the successor's
    /// store. Whatever the phase at the takeover, each row goes on through a defeat, a rematch, a
    /// cleared room and both departures, and none of these may touch the save.
    /// </summary>
    [Theory]
    [InlineData(RunPhase.HeroChoice)]
    [InlineData(RunPhase.Fight)]
    [InlineData(RunPhase.Lost)]
    public void WhoeverTakesOverKeepsItsOwnSavedExpedition(RunPhase partyIn)
    {
        var solo = party.Add();
        solo.Do(static own => own.Game.SelectHero(HeroRoleId.Nox));
        var saved = solo.Ask(static _ => SaveGameRepository.Data.Checkpoint!);
        party.Quit(solo);
        successor.Do(_ =>
        {
            // The cache has to be dropped after the checkpoint is set, or the game could go on
            // using what it read earlier.
            SaveGameRepository.SetCheckpoint(saved);
            ExpeditionCheckpoint.InvalidateCache();
        });

        if (partyIn != RunPhase.HeroChoice)
            party.Begin();
        if (partyIn == RunPhase.Lost)
            Lose(host);
        party.Quit(host);
        WaitForRecovery(atMostSeconds: 4f);
        if (partyIn == RunPhase.HeroChoice)
            party.Begin();

        if (partyIn != RunPhase.Lost)
            Lose(successor);
        foreach (var member in party.Members)
            member.Do(static own => own.Session.SetLocalRematchReady(true));
        party.Until(() => successor.Game.IsFightOn);
        party.ClearRoom();
        party.Leave(follower);
        party.Leave(successor);
        // Same compares references, so even an equal checkpoint written anew would fail. The solo
        // hero chosen next must replace it, which shows that saving still works.
        Assert.Same(saved, successor.Ask(static _ => SaveGameRepository.Data.Checkpoint));

        successor.Do(static own => own.Game.SelectHero(HeroRoleId.Ridu)); // alone again, and on purpose
        Assert.Equal((int)HeroRoleId.Ridu, successor.Ask(static _ => SaveGameRepository.Data.Checkpoint!.Hero));

        void Lose(OnlineParty.Member leader)
        {
            leader.Do(static own => own.Game.PlayerDefeated());
            party.Until(() => party.Members.All(static member => member.Game.HasEnded));
        }
    }

    /// <summary>
    /// The successor misses the defeat, so after taking over it leads the follower back into a
    /// fight that the follower has already been paid for. Losing that fight again must give the
    /// same reward and the same vault.
    /// </summary>
    [Fact]
    public void AResultThatOnlyTheFollowerSawIsPaidOnceAndTheRematchAgain()
    {
        party.ReachSecondRoom();
        successor.Machine.IsCut = true;
        host.Do(static own => own.Game.PlayerDefeated());
        party.Until(() => follower.Game.HasEnded);
        var (reward, seed) = (follower.Game.MetaReward, follower.Game.RunSeed);
        // The host must die before the successor's line comes back, or the successor would hear of
        // the defeat after all.
        party.Kill(host);
        successor.Machine.IsCut = false;
        party.Until(() => follower.Game.IsFightOn && !follower.Session.IsRecoveryInputLocked);

        Lose();
        Assert.Equal((reward, reward.NewVault), (follower.Game.MetaReward, successor.Game.MetaReward.NewVault));

        // The rematch gets the seed of the run already paid, so a check that went by the seed
        // alone would wrongly refuse the second payment. It must start from the old vault and add
        // to it.
        successor.Do(own => own.Session.SetHostRematchConfiguration(own.Game.DifficultyId, seed));
        party.Run(seconds: 1f);
        foreach (var member in party.Members)
            member.Do(static own => own.Session.SetLocalRematchReady(true));
        party.Until(() => follower.Game.IsFightOn);
        party.ClearRoom();
        party.EnterNextRoom();
        Lose();
        Assert.Equal((seed, reward.NewVault), (follower.Game.RunSeed, follower.Game.MetaReward.PreviousVault));
        Assert.True(follower.Game.MetaReward.NewVault > reward.NewVault);

        void Lose()
        {
            successor.Do(static own => own.Game.PlayerDefeated());
            party.Until(() => follower.Game.HasEnded);
        }
    }

    [Theory]
    [InlineData(1)] // finds itself hosting a copy of the run
    [InlineData(2)]
    public void WhoeverLosesTheLineJustBeforeADefeatIsPaidOnceOnComingBackToTheResult(int index)
    {
        var guest = party[index];
        party.ReachSecondRoom();
        guest.Machine.IsCut = true;
        party.Run(seconds: 1f);
        host.Do(static own => own.Game.PlayerDefeated());
        party.Until(() => guest.Session.IsHost || guest.Session.IsIdle, atMost: 40f);
        guest.Machine.IsCut = false;
        var earned = host.Game.Shards;
        Assert.True(earned > 0);

        // Comes back twice, since a payment made on each return would show only from the second
        // one on: the bank must hold the run's shards once, and the hero's count of runs must stay
        // at 1.
        for (var returns = 0; returns < 2; returns++)
        {
            party.Leave(guest);
            party.Join(guest);
            Assert.Equal((earned, earned, 1), guest.Ask(own
                => (own.Game.MetaReward.RunShards, MetaProgression.BankedShards, MetaProgression.GetRoleRuns((HeroRoleId)index))));
        }
    }

    /// <summary>
    /// Each guest attacks once and takes 10 damage, so both numbers are above zero before the host
    /// quits. Otherwise statistics that were reset would equal the snapshot.
    /// </summary>
    [Fact]
    public void ATakeoverInAFightKeepsEverybodysStatistics()
    {
        party.Begin();
        foreach (var guest in new[] { successor, follower })
        {
            guest.Do(static own => own.App.Scene.First<MobileCombatInput>()!.Attack());
            party.RunCalmly(seconds: 1f);
            host.Do(own => own.TwinOf(guest)!.ApplyServerDamage(10f, default));
        }

        party.RunCalmly(seconds: 1f);
        var before = Statistics();
        Assert.All(before, static own => Assert.True(own is ( > 0, > 0f)));

        party.Quit(host);
        WaitForRecovery(atMostSeconds: 4f);

        Assert.Equal(before, Statistics());

        (int, float)[] Statistics() => [.. new[] { successor.Hero, follower.Hero }.Select(static hero => (hero.AttacksUsed, hero.DamageTaken))];
    }

    [Fact]
    public void ATakeoverAfterTheRunKeepsEverybodysStatisticsAndPromisesNoFight()
    {
        party.Begin();
        party.DownAll();
        party.Run(seconds: 2f);
        var before = (successor.Hero.DamageTaken, follower.Hero.DamageTaken);
        Assert.True(before is ( > 0f, > 0f));

        party.Quit(host);
        WaitForRecovery(atMostSeconds: 4f);
        // Leaves time for a notice to appear, so that finding none below means something.
        party.Run(seconds: 0.2f);

        Assert.Equal(before, (successor.Hero.DamageTaken, follower.Hero.DamageTaken));
        Assert.Null(follower.Ask(static own => own.App.Scene.Find("Recovery Complete Notice")));
    }

    /// <summary>
    /// The cancellation comes after the successor has been told, so the plan is already out and
    /// must be withdrawn. The follower is the one asked, as it must have dropped the plan but kept
    /// its standby.
    /// </summary>
    [Fact]
    public void ACancelledTransferLeavesThePartyAsItWas()
    {
        host.Do(static own => own.Session.LeaveSession());
        party.Until(() => successor.Session.SessionNotice == "YOU ARE THE HOST SUCCESSOR", atMost: 1f);

        host.Do(static own => own.Session.CancelHostTransfer());
        party.Run(seconds: 3f);

        Assert.True(follower.Session is { ConnectedPlayers: 3, HasHostMigrationPlan: false, HasHostRecoveryStandby: true });
    }

    [Fact]
    public void TheBossFightsOnWithItsWoundsAndDoesNotArriveAgain()
    {
        host.Do(static own => own.Game.SetDifficulty(ExpeditionDifficultyId.Ascendant));
        party.Begin(seed: "12344").ReachBoss();
        party.Run(seconds: 3f);
        // Sets the boss to half health and phase 2 directly, values that a newly arrived boss
        // would hardly show, and the second after it lets the guests learn them.
        host.Do(static own => BossOf(own).Boss!.RestoreBossHostMigrationState(new() { HealthFraction = 0.5f, PoiseFraction = 1f, BossPhase = 2 }));
        party.Run(seconds: 1f);
        party.Quit(host);
        var arrivals = 0;
        // Spells out the recovery condition instead of calling WaitForRecovery, because an arrival
        // may be short and has to be looked for at every step of the wait.
        party.Until(() =>
        {
            arrivals += party.Members.Count(static member => member.Game.BossArrivalRemaining > 0f || member.Game.IsBossPresentationPlaying);
            return successor.Session is { IsHost: true, ConnectedPlayers: 2, IsRecoveryInputLocked: false } && !follower.Session.IsRecoveryInputLocked;
        }, atMost: 4f);
        party.Run(seconds: 1f);

        Assert.Equal(0, arrivals);
        Assert.Equal((0.5f, 2), follower.Ask(static own => (MathF.Round(BossOf(own).HealthFraction, 2), BossOf(own).BossPhase)));

        // Single throws for no boss and for two, so it also catches a second boss brought in by
        // the takeover.
        static EnemyAgent BossOf(OnlineParty.Member member) => member.Game.Enemies.Single(static enemy => enemy.IsBoss);
    }

    [Theory]
    [InlineData(RunPhase.HeroChoice, false)]
    [InlineData(RunPhase.Fight, true)]
    [InlineData(RunPhase.RouteChoice, false)]
    [InlineData(RunPhase.BlessingChoice, false)]
    public void OnlyAFollowerWhoIsBackInAFightIsToldThatItCanFightAgain(RunPhase partyIn, bool isTold)
    {
        if (partyIn != RunPhase.HeroChoice)
            party.Begin();
        if (partyIn is RunPhase.RouteChoice or RunPhase.BlessingChoice)
            party.ClearRoom();
        if (partyIn == RunPhase.BlessingChoice)
            host.Do(static own => own.Game.ChooseRoute(0));
        party.Run(seconds: 1f);

        party.Quit(host);
        // The notice goes away again, so the set gathers whoever showed it at any step. In a fight
        // it must hold the follower alone, not the successor, and in the other phases nobody.
        var told = new HashSet<OnlineParty.Member>();
        party.Until(() =>
        {
            told.UnionWith(party.Members.Where(static member => member.Ask(static own => own.App.Scene.Find("Recovery Complete Notice") != null)));
            return follower.Session is { ConnectedPlayers: 2, IsRecoveryTransitionVisible: false };
        });
        Assert.Equal((partyIn, isTold ? 1 : 0, isTold), (follower.Game.Phase, told.Count, told.Contains(follower)));
    }

    [Fact]
    public void ANewHostWaitsForTheBlessingsOfThoseWhoAreOnTheirWayToIt()
    {
        party.Begin().ClearRoom();
        host.Do(static own => own.Game.ChooseRoute(0));
        party.Run(seconds: 0.5f);
        successor.Do(static own => own.Game.ChooseBlessing(0));
        follower.Do(static own => own.Game.ChooseBlessing(0));
        party.Run(seconds: 0.5f);

        party.Quit(host);
        party.Until(() => successor.Session is { IsHost: true, IsRecoveryInputLocked: false });
        // One choice of two: the successor's own is in, and the follower is already expected
        // although it is still on its way. Counting only those present would give 1 of 1 and start
        // the fight without it.
        Assert.Equal((1, 2), successor.Ask(static own => own.Session.BlessingChoices));

        var isTold = false; // that it can fight again, although the fight begins only later
        party.Until(() =>
        {
            isTold |= follower.Ask(static own => own.App.Scene.Find("Recovery Complete Notice") != null);
            return follower is { Game.IsFightOn: true, Session.IsRecoveryTransitionVisible: false };
        });
        Assert.False(isTold);
    }

    /// <summary>
    /// Fits only tests in which the successor takes over and the follower alone stays with it, as
    /// it asks for exactly two players. Both ends must be unlocked, because the host may be ready
    /// before the follower is restored.
    /// </summary>
    private void WaitForRecovery(float atMostSeconds) => party.Until(
        () => successor.Session is { IsHost: true, ConnectedPlayers: 2, IsRecoveryInputLocked: false } && !follower.Session.IsRecoveryInputLocked,
        atMostSeconds);
}
