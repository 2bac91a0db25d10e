/*
 * Checks the stored side of the game: which checkpoints are accepted, what a run pays into mastery
 * and the vault, and which blessings may be offered. Most of it works on static stores, chiefly
 * SaveGameRepository.Data, which a test fills by hand before it asks ExpeditionCheckpoint or
 * MetaProgression about it. xUnit builds a new instance for each test, so each has a TestApp of
 * its own, opened before the body runs and closed by Dispose. Only the last test plays a piece of
 * a real run.
 */
namespace Pellwicks.Tovrin.Tests.Run;

/// <summary>What stays between runs: the checkpoint, mastery and records.</summary>
public sealed class ProgressTests : IDisposable
{
    private readonly TestApp app = new();

    public void Dispose() => app.Dispose();

    /// <summary>
    /// A sound checkpoint whose parts agree: wave 3 has three route entries, the last being the
    /// current room, and hero 1 has companions 0 and 2. Being a property, it builds new data on
    /// each read, so a test cannot spoil it for another.
    /// </summary>
    private static ExpeditionCheckpointData ThirdRoom => new()
    {
        Stage = (int)ExpeditionCheckpointStage.RouteSelection,
        Seed = 7,
        Difficulty = 2,
        Wave = 3,
        Room = (int)ExpeditionRoomType.Treasure,
        Hero = (int)HeroRoleId.Zidu,
        PlayerHealth = 40f,
        Route = [0, 1, 3],
        Blessings = [new() { Id = (int)BlessingId.RiftEdge, Stacks = 3 }],
        Companions = [new() { Role = 0, HealthFraction = 1f }, new() { Role = 2, HealthFraction = 0.2f }],
    };

    /// <summary>
    /// Also sound: the hero may lie downed as long as a companion stands and the time is in range.
    /// 8 seconds pass, 11 do not.
    /// </summary>
    private static ExpeditionCheckpointData Downed => ThirdRoom with { PlayerHealth = 0f, PlayerDowned = true, PlayerDownedSeconds = 8f };

    private static CheckpointBlessing AtItsMost(BlessingDefinition blessing) => new() { Id = (int)blessing.Id, Stacks = blessing.MaxStacks };

    /// <summary>
    /// Each row bends a sound checkpoint. Where one change would upset another rule, the rest is
    /// kept in step: wave 6 gets six route entries that still end in the current room, so the wave
    /// itself is at fault. A new rule of Validate deserves a row here. The text names the row when
    /// it fails.
    /// </summary>
    public static TheoryData<string, Func<ExpeditionCheckpointData>> BrokenCheckpoints => new()
    {
        { "from a newer game", () => ThirdRoom with { Version = ExpeditionCheckpoint.CurrentVersion + 1 } },
        { "without a seed", () => ThirdRoom with { Seed = 0 } },
        { "in a sixth room", () => ThirdRoom with { Wave = 6, Route = [0, 1, 3, 0, 1, 3] } },
        { "at a route choice behind the last room", () => ThirdRoom with { Wave = 5, Route = [0, 1, 3, 0, 3] } },
        { "with nothing left to offer", () => ThirdRoom with { Blessings = [.. BlessingCatalog.All.Select(AtItsMost)] } },
        { "in a room that is not on the route", () => ThirdRoom with { Room = 0 } },
        { "with a health that is no number", () => ThirdRoom with { PlayerHealth = float.NaN } },
        { "with endless damage", () => ThirdRoom with { DamageDealt = float.PositiveInfinity } },
        { "with a time that is no number", () => ThirdRoom with { RunSeconds = float.NaN } },
        { "with too many stacks", () => ThirdRoom with { Blessings = [new() { Id = 0, Stacks = 4 }] } },
        { "with a blessing twice", () => ThirdRoom with { Blessings = [new() { Id = 0, Stacks = 1 }, new() { Id = 0, Stacks = 1 }] } },
        { "with the hero as its own companion", () => ThirdRoom with { Companions = [new() { Role = 0 }, new() { Role = 1 }] } },
        { "downed for longer than anyone can be", () => Downed with { PlayerDownedSeconds = 11f } },
        { "downed with nobody to help", () => Downed with { Companions = [new() { Role = 0, Downed = true }, new() { Role = 2 }] } },
    };

    [Theory]
    [MemberData(nameof(BrokenCheckpoints))]
    public void BrokenCheckpointIsDroppedFromTheSave(string what, Func<ExpeditionCheckpointData> data)
    {
        SaveGameRepository.Data.Checkpoint = data();
        // Asking is what drops the data: the read of HasCheckpoint finds it broken and clears it.
        // The check for null must therefore come second.
        Assert.False(ExpeditionCheckpoint.HasCheckpoint, what);
        Assert.Null(SaveGameRepository.Data.Checkpoint);
    }

    [Fact]
    public void SoundCheckpointSaysWhereTheRunStands()
    {
        // Shows that the base of the two downed rows above is accepted, so that they fail for
        // their own change.
        Assert.True(ExpeditionCheckpoint.Validate(Downed));
        SaveGameRepository.Data.Checkpoint = ThirdRoom;
        Assert.Equal("ZIDU  ·  구역 3/5  ·  경로 선택", ExpeditionCheckpoint.Summary);
    }

    /// <summary>
    /// A cleared run banks more than was carried, here 95 for 40 on Ascendant. A run with nothing
    /// still earns 1 experience, and sums beyond the range of int stop at its maximum instead of
    /// turning negative.
    /// </summary>
    [Theory]
    [InlineData(40, 12, true, ExpeditionDifficultyId.Ascendant, 95, 251)]
    [InlineData(0, 0, false, ExpeditionDifficultyId.Ascendant, 0, 1)] // even a bad run teaches something
    [InlineData(int.MaxValue, int.MaxValue, true, ExpeditionDifficultyId.Story, int.MaxValue, int.MaxValue)]
    public void RunsPayShardsAndExperience(int shards, int kills, bool cleared, ExpeditionDifficultyId difficulty, int banked, int experience)
    {
        // The save is fresh, so the new totals equal what this one run paid.
        var reward = MetaProgression.AwardRun(HeroRoleId.Zidu, shards, kills, cleared, difficulty);
        Assert.Equal((banked, experience), (reward.NewVault, reward.NewExperience));
    }

    [Fact]
    public void ShardsOfAClearedRunBuyAPalette()
    {
        // Both conditions fail here, mastery and price, and the message names mastery. That check
        // comes first.
        Assert.False(MetaProgression.TryAcquireOrEquipCosmetic(HeroRoleId.Nox, PellwickCosmeticId.Radiant, out var message));
        Assert.Equal("숙련 2 필요", message);

        var reward = MetaProgression.AwardRun(HeroRoleId.Nox, shards: 70, kills: 10, cleared: true, ExpeditionDifficultyId.Standard);
        Assert.Equal((110, 230, true), (reward.Shards, reward.Experience, reward.LeveledUp));
        // Mastery now suffices and the price is what is missing: 110 shards are 10 short of 120.
        Assert.False(MetaProgression.TryAcquireOrEquipCosmetic(HeroRoleId.Nox, PellwickCosmeticId.Radiant, out message));
        Assert.Equal("파편 10 부족", message);

        // The vault is shared by the heroes, while mastery and palettes belong to one. A lost run
        // with Ridu adds its 30 shards as they are, so Nox can pay: 110 + 30 - 120 = 20.
        MetaProgression.AwardRun(HeroRoleId.Ridu, shards: 30, kills: 0, cleared: false, ExpeditionDifficultyId.Standard);
        Assert.True(MetaProgression.TryAcquireOrEquipCosmetic(HeroRoleId.Nox, PellwickCosmeticId.Radiant, out message));
        Assert.Equal("광휘 해금 및 장착", message);
        Assert.True(SaveGameRepository.ReloadFromPlatform(out _)); // as the next start finds it
        Assert.Equal(20, MetaProgression.BankedShards);
        Assert.Equal(PellwickCosmeticId.Radiant, MetaProgression.GetEquippedCosmetic(HeroRoleId.Nox));
        Assert.Equal(PellwickCosmeticId.Origin, MetaProgression.GetEquippedCosmetic(HeroRoleId.Ridu));
    }

    [Fact]
    public void DamagedProgressIsMended()
    {
        // Several faults at once: a negative vault, more clears than runs, and a role that does
        // not exist. What can be used is kept, as the 320 experience that still give level 3. Role
        // 8 is dropped, the missing roles 0 and 1 are added, and the palette falls back to Origin.
        SaveGameRepository.Data.Progression = new()
        {
            Version = 1,
            BankedShards = -5,
            Roles = [new() { RoleId = 2, Experience = 320, Runs = 2, Clears = 9, EquippedCosmetic = 2 }, new() { RoleId = 8 }],
        };
        Assert.Equal(0, MetaProgression.BankedShards);
        Assert.Equal(3, MetaProgression.GetRoleLevel(HeroRoleId.Nox));
        Assert.Equal(PellwickCosmeticId.Origin, MetaProgression.GetEquippedCosmetic(HeroRoleId.Nox));
        Assert.Equal([0, 1, 2], SaveGameRepository.Data.Progression.Roles!.Select(role => role.RoleId));
    }

    [Fact]
    public void OffersRespectRoleMasteryAndStacks()
    {
        // Three stacks are the most that RiftEdge takes, so it must not be offered again.
        var owned = new Dictionary<BlessingId, int> { [BlessingId.RiftEdge] = 3 };
        var alone = BlessingCatalog.RollOffers(HeroRoleId.Zidu, owned, 20, new(1));
        // Sorted before comparing, since it matters which blessings come and not in which order.
        // Alone there are three offers, in a party seven.
        Assert.Equal([BlessingId.Windstep, BlessingId.VitalWeave, BlessingId.ShieldBash], alone.Select(offer => offer.Id).Order());

        var party = BlessingCatalog.RollNetworkOffers(HeroRoleId.Zidu, owned, 20, new(1));
        Assert.Equal(7, party.Length);
        Assert.All(party, offer => Assert.True(offer.IsCompatible(HeroRoleId.Zidu)));
    }

    [Fact]
    public void TotalsStopAtTheLargestNumber()
    {
        const int Most = int.MaxValue;
        // Each total starts at the limit or one below it, where plain int addition would wrap to a
        // negative number. The role entry names no RoleId and so means 0, which is Ridu.
        SaveGameRepository.Data.Progression
            = new() { BankedShards = Most - 1, Roles = [new() { Experience = Most - 1, Runs = Most, Clears = Most }] };
        SaveGameRepository.Data.Records.Clears = Most;
        // Stage 0 resumes inside the room, so enemies appear and one can be defeated. That defeat
        // pushes the shards and the count of the run itself over the limit.
        SaveGameRepository.Data.Checkpoint = ThirdRoom with { Stage = 0, Shards = Most, DefeatedEnemies = Most };
        GameStart.Begin(app.App);
        var game = app.Scene.First<TovrinGame>()!;
        Assert.True(game.ContinueCheckpoint());
        app.Until(() => game.Enemies.Count > 0, atMost: 5f);
        game.Defeat(game.Enemies[0]);
        MetaProgression.AwardRun(HeroRoleId.Ridu, shards: 70, kills: 10, cleared: true, ExpeditionDifficultyId.Standard);
        RunRecordBook.Record(shards: 70, kills: 10, seconds: 100f, cleared: true, ExpeditionDifficultyId.Standard, seed: 1);

        var ridu = MetaProgression.GetRole(HeroRoleId.Ridu);
        Assert.All([game.Shards, game.DefeatedEnemies, MetaProgression.BankedShards, ridu.Experience, ridu.Runs, ridu.Clears, RunRecordBook.Clears],
            total => Assert.Equal(Most, total));
    }
}
