namespace Pellwicks.Tovrin.Tests.Settings;

/// <summary>Another machine saves while this one plays.</summary>
public sealed class CloudSaveTests : IDisposable
{
    private readonly TestApp app = new();
    private readonly TestCloud cloud = new();

    public CloudSaveTests()
    {
        PlatformServices.Install(cloud);
        GameStart.Begin(app.App);
    }

    public void Dispose() => app.Dispose();

    private TovrinGame Game => app.Scene.First<TovrinGame>()!;
    private CloudSaveSyncCoordinator Coordinator => app.Scene.First<CloudSaveSyncCoordinator>()!;

    private static byte[] Newer(int shards)
        => SaveGameFileStore.Encode(SaveGameRepository.Data with { Revision = 1000, Progression = new() { BankedShards = shards } });

    [Fact]
    public void BetweenRunsItIsTakenOverAtOnce()
    {
        cloud.Change(Newer(shards: 70), "settings.json");
        Assert.Equal(0, MetaProgression.BankedShards);

        cloud.Change(Newer(shards: 70), "TOVRIN-SAVE-V1.json");
        Assert.Equal(70, MetaProgression.BankedShards);
        Assert.Equal("CLOUD UPDATE APPLIED · CLOUD · ConflictResolved", Coordinator.LastStatus);
    }

    [Fact]
    public void TheHeroChoiceShowsThePaletteThatTheOtherMachineEquipped()
    {
        app.Run(seconds: 0.1f);
        var progression = new MetaProgressionSave
        {
            Roles = [new() { RoleId = (int)HeroRoleId.Zidu, OwnedCosmeticsMask = 0b11, EquippedCosmetic = (int)PellwickCosmeticId.Radiant }],
        };

        cloud.Change(SaveGameFileStore.Encode(SaveGameRepository.Data with { Revision = 1000, Progression = progression }));
        app.Frame();

        Assert.Equal(PellwickCosmeticId.Radiant, MetaProgression.GetEquippedCosmetic(HeroRoleId.Zidu));
        Assert.Equal(PellwickCosmeticId.Radiant, app.Scene.Find("Zidu Preview Model")!.Get<CharacterVisual>()!.CosmeticId);
    }

    [Fact]
    public void DuringARunItWaitsAndIsNotWrittenOver()
    {
        Game.SelectHero(HeroRoleId.Ridu);
        var newer = Newer(shards: 70);
        cloud.Change(newer);
        cloud.Change(newer);
        SaveGameRepository.Save();
        app.Run(seconds: 1f);
        Assert.Equal((SaveCloudSyncState.Deferred, newer), (SaveGameRepository.CloudSyncState, cloud.Copy));
        Assert.Equal((2, 0, true), (Coordinator.DeferredChanges, Coordinator.AppliedChanges, Coordinator.HasPendingChange));

        Game.RestartRun();
        app.Frame();
        Assert.Equal(70, MetaProgression.BankedShards);
        Assert.Equal((1, false, false), (Coordinator.AppliedChanges, Coordinator.HasPendingChange, SaveGameRepository.CloudWritesDeferred));
    }

    [Fact]
    public void AnotherPlatformTakesOver()
    {
        var next = new TestCloud();
        PlatformServices.Install(next);
        app.Frame();
        cloud.Change(Newer(shards: 10));
        next.Change(Newer(shards: 20));
        Assert.Equal((20, 1), (MetaProgression.BankedShards, Coordinator.AppliedChanges));
    }
}
