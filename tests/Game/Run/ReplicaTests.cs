/*
 * Follows a guest's game through a network run, up to the point where it takes over as host. The
 * constructor begins a run to get a checkpoint, goes back to the lobby and enters the fight as a
 * client. From then on Show feeds snapshots to the director, and PrepareHostMigration turns the
 * replica into a running game, using the last snapshot and the guest's own hero state. Through all
 * this the guest's checkpoint has to stay as it was, which is why its summary is kept in
 * ownCheckpoint.
 */
namespace Pellwicks.Tovrin.Tests.Run;

/// <summary>A director that is handed the host's snapshots, and then the run itself. It has a saved run of its own to lose.</summary>
public sealed class ReplicaTests : IDisposable
{
    /// <summary>
    /// Revision must be above 0, since a snapshot with 0 is refused at migration. Tests vary this
    /// one through with, so the shared value itself stays unchanged.
    /// </summary>
    private static readonly ExpeditionNetworkSnapshot Fight = new()
    {
        Revision = 1, Wave = 3, Seed = 77, Difficulty = 1, Shards = 50, Defeated = 9, ObjectiveType = (int)EncounterObjectiveType.SealRifts,
        HistoryCount = 3, History1 = (int)ExpeditionRoomType.Recovery,
    };

    private static readonly ExpeditionNetworkSnapshot Hunt = Fight with
    {
        Wave = 5, Room = (int)ExpeditionRoomType.Boss, ObjectiveType = (int)EncounterObjectiveType.HuntBoss,
    };

    /// <summary>
    /// Health 0 is deliberate: a hero who takes over must come back with at least 1. The build code
    /// stands for one blessing stack.
    /// </summary>
    private static readonly NetworkReconnectState Zidu = new() { Role = HeroRoleId.Zidu, Health = 0f, BuildCode = 1 };

    private readonly TestRun run = new TestRun().Begin(HeroRoleId.Nox);
    private readonly string ownCheckpoint;

    public ReplicaTests()
    {
        // Must be read while the guest's own run is still there to describe, before it becomes a
        // client.
        ownCheckpoint = Game.CheckpointSummary;
        Game.ReturnToLocalLobby(null);
        Game.EnterNetworkCombatAsClient();
    }

    private TovrinGame Game => run.Game;

    [Fact]
    public void NumbersOutOfRangeAreClamped()
    {
        // Wave and Seed are left at 0 and come out as 1. Of five announced routes two remain, with
        // -1 raised to Combat and 40 lowered to Boss.
        Show(new() { Revision = 1, Room = 9, Difficulty = 7, Shards = -3, ChoosingRoute = true, RouteCount = 5, Route0 = -1, Route1 = 40 });
        Assert.Equal((ExpeditionRoomType.Boss, 1, 1, 0), (Game.CurrentRoom.Type, Game.Wave, Game.RunSeed, Game.Shards));
        Assert.Equal([ExpeditionRoomType.Combat, ExpeditionRoomType.Boss], Game.RouteOptions.Select(static room => room.Type));
    }

    [Fact]
    public void MarkersStandOnlyInTheFightAndAreBuiltOnce()
    {
        foreach (var between in new[] { Fight with { ChoosingRoute = true }, Fight with { ChoosingBlessing = true },
            Fight with { TransitionRemaining = 0.2f } })
        {
            Show(between);
            Assert.Null(run.Scene.Find("Rift Seal Node 1"));
            // A client does not open the blessing choice from the snapshot alone; it opens in the
            // migration test below, once the guest is host.
            Assert.False(Game.IsFightOn || run.Hero.ShowUpgradeChoices);
        }

        // 0.3 seconds outlast the transition of 0.2. A late snapshot that still speaks of a
        // transition must not take the party out of the fight again.
        run.Run(0.3f);
        Show(Fight with { TransitionRemaining = 0.05f }); // it was resent
        Assert.True(Game.IsFightOn);

        Show(Fight);
        var ring = run.Ring(1);
        Show(Fight with { ObjectiveSealMask = 2, ObjectiveSeal0 = 0.4f });
        // Applying another snapshot of the same room must reuse the ring and change just its
        // progress, not build it anew.
        Assert.Same(ring, run.Ring(1));
        Assert.Equal((0.4f, 2), (Game.ObjectiveSealProgress(0), Game.ObjectiveSealMask));
    }

    [Fact]
    public void AGuestIsPaidOnceForEachRunThatItSawUnderWay()
    {
        // This guest never saw the run under way, so its end pays nothing.
        Show(Fight with { RunOver = true });
        Assert.Equal(0, MetaProgression.BankedShards);

        // Being paid depends on seeing a run go from under way to over, as the same seed and
        // revision pay twice here. The repeated end pays nothing more, so the vault holds 50 and
        // then 100.
        foreach (var total in new[] { 50, 100 })
        {
            Show(Fight);
            Assert.Equal(0, Game.MetaReward.Experience);
            Show(Fight with { RunOver = true });
            Show(Fight with { RunOver = true });
            Assert.Equal(total, MetaProgression.BankedShards);
        }

        // Taking over a run that has ended keeps the result and must not pay a third time.
        Assert.True(Game.PrepareHostMigration(Fight with { RunOver = true }, Zidu));
        Assert.Equal((100, true), (MetaProgression.BankedShards, Game.IsRunOver));
        Assert.Equal(ownCheckpoint, Game.CheckpointSummary);
    }

    [Fact]
    public void AnOrderToThePartyRunsOut()
    {
        Show(Fight);
        Game.ApplyNetworkPartyCommand(new() { Kind = NetworkPartyCommandKind.Rally }, remaining: 1f, target: null);
        // No further snapshot arrives, so the guest has to count the order down by itself.
        Assert.Equal(1f, run.Until(() => Game.PartyCommandLabel == ""), tolerance: 0.05f);
    }

    [Fact]
    public void ANewHostRestartsTheFightAndLeavesItsOwnSavedRunAlone()
    {
        Show(Fight);
        // Refused for want of a hero state, for revision 0, and for a build code that cannot be
        // read. A refusal must leave the replica active, so that the guest can go on as before.
        Assert.False(Game.PrepareHostMigration(Fight, null) || Game.PrepareHostMigration(Fight with { Revision = 0 }, Zidu)
            || Game.PrepareHostMigration(Fight, new() { BuildCode = uint.MaxValue }));
        Assert.True(Game.NetworkReplicaActive);

        Assert.True(Game.PrepareHostMigration(Fight, Zidu));
        Assert.Equal((HeroRoleId.Zidu, 1f, 1), (run.Hero.Role.Id, run.Hero.Health, run.Hero.BlessingStacks.Count));
        // The fight begins anew with three seconds of protection, but shards and route history
        // carry on.
        Assert.Equal((true, 3f, 50, 3), (Game.IsFightOn, Game.SpawnProtectionRemaining, Game.Shards, Game.RouteHistory.Count));
        Assert.NotEmpty(Game.Enemies);

        // Clearing a room and losing a run would normally write and remove the checkpoint. In a
        // run inherited from a host, neither may touch the guest's own.
        run.ClearRoom();
        Game.ObjectiveFailed("AEGIS WARD DESTROYED");
        Assert.Equal(ownCheckpoint, Game.CheckpointSummary);
    }

    [Theory]
    [InlineData(RunPhase.HeroChoice)]
    [InlineData(RunPhase.RouteChoice)]
    [InlineData(RunPhase.BlessingChoice)]
    [InlineData(RunPhase.Lost)]
    public void ANewHostKeepsTheChoiceOrResultThatThePartySawLast(RunPhase phase)
    {
        // The party last saw revision 2, but the migration below is handed the older Fight. What
        // was seen last must win, or a finished choice would turn back into a fight.
        Show(Fight with
        {
            Revision = 2, ChoosingHero = phase == RunPhase.HeroChoice, ChoosingRoute = phase == RunPhase.RouteChoice, RouteCount = 2,
            ChoosingBlessing = phase == RunPhase.BlessingChoice, RunOver = phase == RunPhase.Lost,
        });
        Assert.True(Game.PrepareHostMigration(Fight, Zidu));
        // A second of play gives wrongly scheduled enemies time to appear.
        run.Run(1f);
        Assert.Equal((phase, 0), (Game.Phase, Game.Enemies.Count));
        Assert.Equal(phase == RunPhase.RouteChoice ? 2 : 0, Game.RouteOptions.Length);
        Assert.Equal(phase == RunPhase.BlessingChoice, run.Hero.ShowUpgradeChoices);
    }

    [Fact]
    public void ARoomThatHasBeenPaidIsNotPlayedAgain()
    {
        ExpeditionNetworkSnapshot last;
        using (var host = new TestRun().Begin())
        {
            // Stops in the first frame that reports a cleared room, because the snapshot is wanted
            // from just after the payment. Revision is then set to 1 so that migration accepts it.
            while (!host.Game.ObjectiveStatus.StartsWith("ROOM CLEAR"))
            {
                TestRun.StepTowardClear(host.Game);
                host.Frame();
            }

            last = ExpeditionNetworkSnapshot.Of(host.Game) with { Revision = 1 };
        }

        Show(last);
        Assert.True(Game.PrepareHostMigration(last, Zidu));
        Assert.Equal((RunPhase.RouteChoice, 2, 0), (Game.Phase, Game.RouteOptions.Length, Game.Enemies.Count));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ABossThatWasSeenToDieStaysDead(bool didSnapshotTell)
    {
        // Either the last snapshot already tells of the win, with 90 shards, or the guest knows it
        // from the victory scene alone and still holds 50. Both must end with 90: the 40 for the
        // boss are added once in the second case and not again in the first.
        var last = didSnapshotTell ? Hunt with { ObjectiveProgress = 1f, Shards = 90 } : Hunt;
        Show(Hunt);
        Show(last);
        Game.PlayBossVictoryPresentation(Vector3.Zero, EnemyArchetype.SwarmHeart);
        run.Run(8f);

        Assert.True(Game.PrepareHostMigration(last, Zidu));
        Assert.Empty(Game.Enemies);
        // A defeat that arrives after the win must not turn the result; the run still completes.
        Game.PlayerDefeated();
        run.Until(() => Game.IsRunComplete, atMost: 3f);
        Assert.Equal(90, Game.MetaReward.RunShards);
    }

    public void Dispose() => run.Dispose();

    /// <summary>
    /// The frame after applying lets the game work the snapshot in, so tests see its effects in the
    /// scene too.
    /// </summary>
    private void Show(ExpeditionNetworkSnapshot state)
    {
        Game.ApplyNetworkExpeditionSnapshot(state);
        run.Frame();
    }
}
