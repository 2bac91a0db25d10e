/*
 * Checks the expedition state that the host shares with its guests: setting up and starting a run,
 * relic votes, rally orders, room goals, the boss's floor hazard and the standby for a host
 * migration. Each test builds an OnlineParty, acts on one member through Do or Ask, steps frames
 * until the news has crossed, and compares what the members see. NetworkExpeditionState.Active is
 * static, so it is read within the member whose state is meant.
 */
using Pellwicks.Tovrin.Tests.Run;

namespace Pellwicks.Tovrin.Tests.NetParty;

public sealed class ExpeditionStateTests
{
    [Fact]
    public void OnlyTheHostSetsUpAndStartsTheRunAndOnlyItsSavedRunIsReplaced()
    {
        using var party = new OnlineParty(players: 0);
        var (host, guest) = (party.Add(), party.Add());
        // Both members play alone first and return to the lobby, which leaves each with a saved
        // Nox run of the same summary. The asserts on saved build on that.
        foreach (var member in party.Members)
            member.Do(static own =>
            {
                own.Game.SelectHero(HeroRoleId.Nox);
                own.Game.ReturnToLocalLobby(null);
            });
        var saved = CheckpointOf(guest);
        host.Do(static own => own.Session.StartHost());
        party.BeginJoining(guest);
        TryToLead(); // while it still connects
        party.Until(() => guest.Session.LocalPlayer is { PartyReady: true });
        TryToLead();
        host.Do(static own => own.Game.SetRunSeed("77"));
        party.Run(seconds: 0.5f);
        // The seed 77 came from the host, and nothing remains of the guest's tries with seed 5 and
        // the Story difficulty. Only its choice of hero counts.
        Assert.True(guest.Game is { ChoosingHero: true, RunSeed: 77, DifficultyId: ExpeditionDifficultyId.Standard,
            Player.Role.Id: HeroRoleId.Zidu });
        // Opening a lobby and setting the seed must not touch the host's saved run. It is replaced
        // only once the host picks a hero and the run starts.
        Assert.Equal(saved, CheckpointOf(host));

        host.Do(static own => own.Game.SelectHero(HeroRoleId.Ridu));
        party.Until(() => guest.Game is { IsFightOn: true, Enemies.Count: > 0 });
        Assert.Empty(host.Game.Companions);
        Assert.StartsWith("RIDU", CheckpointOf(host));

        host.Do(static own => own.Game.ObjectiveFailed("AEGIS WARD DESTROYED"));
        party.Until(() => guest.Game.IsRunOver);
        party.Leave(guest);
        // The failed run empties the host's checkpoint, while the guest gets back to the run it
        // had saved alone.
        Assert.Equal(("", saved), (CheckpointOf(host), CheckpointOf(guest)));

        // Runs once while the guest connects and once when it is ready. The asserts are inside, so
        // each refusal has to show at once and not after an answer from the host.
        void TryToLead() => guest.Do(static own =>
        {
            own.Game.SetDifficulty(ExpeditionDifficultyId.Story);
            own.Game.SetRunSeed("5");
            own.Game.SelectHero(HeroRoleId.Zidu);
            Assert.False(own.Game.ContinueCheckpoint());
            Assert.True(own.Game is { ChoosingHero: true, RunSeed: not 5, DifficultyId: ExpeditionDifficultyId.Standard });
        });

        static string CheckpointOf(OnlineParty.Member member) => member.Ask(static own => own.Game.CheckpointSummary);
    }

    [Fact]
    public void TheRouteWaitsForTheVoteWhoseBoonEverybodyGets()
    {
        using var party = new OnlineParty(players: 3).Begin();
        party.Host.Do(static _ => Assert.True(NetworkExpeditionState.Active!.BeginSpecialistRelicVote(EnemyArchetype.MoonwellCorruptor)));
        party.Run(seconds: 0.2f);
        Vote(party[1], 0);
        // Replaces this member's first vote, so offer 2 has two votes and offer 0 has none.
        Vote(party[1], 2);
        Vote(party[2], 2);

        // Each frame takes one more step toward the clear, which can't finish while the vote is
        // open. The 7.9 s come on top of the 0.2 s that already ran.
        var seconds = party.Until(() => party.Host.Ask(static host => TestRun.StepTowardClear(host.Game)));
        party.Run(seconds: 0.3f);

        Assert.Equal(7.9f, seconds, tolerance: 0.2f); // the host never voted
        Assert.All(party.Members, static member => Assert.Equal(1, member.Game.Player.GetBlessingStacks(BlessingId.Windstep)));

        static void Vote(OnlineParty.Member member, int offer) => member.Do(_ => NetworkExpeditionState.Active!.SubmitSpecialistRelicVote(offer));
    }

    [Fact]
    public void AnOrderAndItsSignStayBehindForEverybodyHoweverQuicklyThePartyChooses()
    {
        using var party = new OnlineParty(players: 2).Begin();
        party.Until(() => party.Host.Ask(static host => TestRun.StepTowardClear(host.Game) || host.Game.IsRoomCleared));
        party[1].Do(static guest => guest.Game.IssueRallyCommand(Vector3.Zero));
        party.ClearRoom();
        // The order must still have time left here. Otherwise the check in the next room would
        // pass because it had simply run out.
        Assert.All(party.Members, static member => Assert.InRange(member.Game.PartyCommandRemaining, 2.7f, 4f));

        party.EnterNextRoom();
        Assert.All(party.Members, static member
            => Assert.Equal((0f, null), (member.Game.PartyCommandRemaining, member.App.Scene.First<TacticalWorldPing>())));
    }

    [Fact]
    public void AGuestReadsNoOtherGoalUntilItHearsOfTheRoomsOwn()
    {
        using var party = new OnlineParty(players: 2).Begin();
        party.ClearRoom();
        party.EnterNextRoom();
        // No frames have run for the news to cross, so the guest must show no goal at all rather
        // than one that it made up or kept.
        Assert.Null(party[1].App.Scene.Find("Encounter Objective"));

        party.Run(seconds: 0.3f);
        Assert.NotNull(party[1].App.Scene.Find("Encounter Objective"));
    }

    [Fact]
    public void AGuestSeesWhereTheBossBreaksTheFloorWhileItCanStillLeave()
    {
        using var party = new OnlineParty(players: 2, roundTripSeconds: 0.15f).Begin();
        var (host, guest) = (party.Host.Game, party[1].Game);
        while (host.Wave < ExpeditionRoomCatalog.TotalRooms)
        {
            party.ClearRoom();
            party.EnterNextRoom();
        }

        party.Until(() =>
        {
            party.Host.Do(static own =>
            {
                // Deals 20 a frame only while the boss is in phase 1, so the blows stop as soon as
                // the next phase begins and don't kill it.
                if (own.Game.Enemies.Find(static enemy => enemy.IsBoss) is { BossPhase: 1 } boss)
                    boss.TakeDamage(20f, NetworkDamageKind.Basic, hitIndex: 0, boss.Position);
            });
            return host.TryGetBossFloorHazard(out _, out _, out _);
        });
        host.TryGetBossFloorHazard(out var center, out var radius, out _);

        // Centre and radius must match the host's exactly within 0.25 s. The hazard then has to
        // stay for at least another 0.7 s, the time in which the guest can leave.
        Assert.InRange(party.Until(() => guest.TryGetBossFloorHazard(out var seen, out var size, out _)
            && (seen, size) == (center, radius)), 0f, 0.25f);
        Assert.InRange(party.Until(() => !guest.TryGetBossFloorHazard(out _, out _, out _)), 0.7f, 1.1f);
    }

    [Fact]
    public void AStandbyCountsAsHeldOnlyWhenEveryGuestHasAnsweredItsEpoch()
    {
        using var party = new OnlineParty(players: 3);
        var shared = party.Host.Ask(static _ => NetworkExpeditionState.Active!);
        Assert.True(IsHeld());

        // The new epoch reaches only one of the two guests, and its answer alone must not be
        // enough, even after a second.
        party[2].Machine.IsCut = true;
        party.Host.Do(_ => Assert.True(shared.RefreshHostMigrationStandby(default)));
        party.Run(seconds: 1f);
        Assert.False(IsHeld());
        party[2].Machine.IsCut = false;
        party.Until(IsHeld, atMost: 0.4f);

        party.Host.Do(_ =>
        {
            // Activation works once. After it a second one and a refresh are refused, and the
            // standby no longer counts as held.
            Assert.True(shared.ActivateHostMigration());
            Assert.False(shared.ActivateHostMigration() || shared.RefreshHostMigrationStandby(default)
                || shared.AllMigrationStandbyClientsAcknowledged);
        });
        party[1].Do(static _ => Assert.False(NetworkExpeditionState.Active!.CancelHostMigration()));

        bool IsHeld() => party.Host.Ask(_ => shared.AllMigrationStandbyClientsAcknowledged);
    }
}
