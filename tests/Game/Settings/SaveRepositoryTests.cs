/*
 * Runs the static save repository against a test app: old preference keys go in, and the tests
 * compare the loaded data, the keys left over, the log and the file on disk. The first read of
 * SaveGameRepository.Data brings the takeover, so old keys and a refusing disk must be in place
 * before it. LegacyKeys and ChecksumOf serve the takeover tests; the last two tests change loaded
 * data and look at what a save makes of it.
 */
namespace Pellwicks.Tovrin.Tests.Settings;

/// <summary>The progress of the running game: taken over from early versions, saved, mended and changed by the cloud.</summary>
public sealed class SaveRepositoryTests : IDisposable
{
    /// <summary>
    /// xUnit builds a new instance for each test, so each one starts with its own app.
    /// </summary>
    private readonly TestApp app = new();

    private Preferences Preferences => app.App.Preferences;

    public void Dispose() => app.Dispose();

    [Fact]
    public void ProgressOfEarlyVersionsIsTakenOverOnce()
    {
        const string Checkpoint = """{"version":2,"seed":7,"wave":1,"route":[0]}""";
        Preferences.SetText("Tovrin.MetaProgression", """{"version":2,"bankedShards":55,"roles":[{"roleId":1,"experience":130}]}""");
        Preferences.SetInt("Tovrin.Record.BestShards", -4);
        Preferences.SetInt("Tovrin.Record.HighestDifficulty", 9);
        Preferences.SetFloat("Tovrin.Record.BestClearSeconds", 412.5f);
        Preferences.SetText("Tovrin.ExpeditionCheckpoint.v1", Checkpoint);
        Preferences.SetText("Tovrin.ExpeditionCheckpointChecksum.v1", ChecksumOf(Checkpoint));

        // Revision 1 is the takeover's own save. Records out of range go to the nearest limit: -4
        // shards become 0, difficulty 9 becomes 2.
        var data = SaveGameRepository.Data;
        Assert.Equal((1, 55, 7), (data.Revision, data.Progression.BankedShards, data.Checkpoint?.Seed));
        Assert.Equal((0, 2, 412.5f), (data.Records.BestShards, data.Records.HighestDifficulty, data.Records.BestClearSeconds));
        Assert.Equal(2, MetaProgression.GetRoleLevel(HeroRoleId.Zidu));
        Assert.Equal("", SaveGameRepository.LoadedSource);
        Assert.DoesNotContain(LegacyKeys, Preferences.Has);
    }

    [Fact]
    public void WhatCouldNotBeReadStaysWhereItWas()
    {
        Preferences.SetText("Tovrin.MetaProgression", """{"version":2,"bankedShards":""");
        Preferences.SetInt("Tovrin.Record.BestShards", 40);
        Preferences.SetText("Tovrin.ExpeditionCheckpoint.v1", "{}");
        Preferences.SetText("Tovrin.ExpeditionCheckpointChecksum.v1", "damaged");

        // The parts are taken over independently: the cut-off progression gives 0 shards and the
        // wrong checksum gives no checkpoint, yet the record of 40 arrives and its key goes.
        Assert.Equal((0, 40), (SaveGameRepository.Data.Progression.BankedShards, SaveGameRepository.Data.Records.BestShards));
        Assert.Null(SaveGameRepository.Data.Checkpoint);
        Assert.Equal(["Tovrin.MetaProgression", "Tovrin.ExpeditionCheckpoint.v1", "Tovrin.ExpeditionCheckpointChecksum.v1"],
            LegacyKeys.Where(Preferences.Has));
        Assert.Single(app.Lines, line => line.Message.StartsWith("Legacy progression migration failed: ", StringComparison.Ordinal));
    }

    [Fact]
    public void AFullDiskCostsNothingOnceThereIsRoomAgain()
    {
        Preferences.SetInt("Tovrin.Record.BestShards", 40);
        app.App.Files.RefusesWrites = true;
        Assert.Equal(40, SaveGameRepository.Data.Records.BestShards);
        // The old key may go only once the save is written, or the 40 would be lost if the game
        // ended here.
        Assert.True(Preferences.Has("Tovrin.Record.BestShards"));
        Assert.False(SaveGameRepository.Save());
        Assert.Contains(app.Lines, line => line.Level == LogLevel.Error && line.Message.StartsWith("Save write failed: ", StringComparison.Ordinal));

        app.App.Files.RefusesWrites = false;
        Assert.True(SaveGameRepository.Save());
        // The takeover's failed write made revision 1, the refused Save 2, and this one 3.
        Assert.Equal(3, SaveGameRepository.Data.Revision); // the failed one counts, so that this is newer than all others
    }

    [Fact]
    public void AValueThatIsNoNumberStopsNoSaving()
    {
        RunRecordBook.Record(10, 3, seconds: float.NaN, cleared: true, ExpeditionDifficultyId.Story, seed: 7);
        RunRecordBook.RecordContributions(float.NaN, float.PositiveInfinity, 2, saveImmediately: true, participantMask: 7);
        Assert.Equal((0f, 0f, 0f, 2), (RunRecordBook.BestClearSeconds, RunRecordBook.BestContribution(HeroRoleId.Ridu),
            RunRecordBook.BestContribution(HeroRoleId.Zidu), (int)RunRecordBook.BestContribution(HeroRoleId.Nox)));

        // Set without RunRecordBook, so Save itself has to cope with the NaN. Decoding the written
        // bytes proves the file readable, not just the object in memory.
        SaveGameRepository.Data.Checkpoint = new() { PlayerHealth = float.NaN };
        Assert.True(SaveGameRepository.Save());
        Assert.True(SaveGameFileStore.TryDecode(app.App.Files.Read(SaveGameRepository.LocalPath), out var data));
        Assert.Equal(1, data.Records.Clears);
    }

    [Fact]
    public void AchievementsAreKnownAndNamedOnce()
    {
        // Saving drops the unknown OTHER and the repeated id, and puts FIRST_EXPEDITION first
        // although it came second.
        SaveGameRepository.Data.EarnedAchievementIds = ["RIFT_PURIFIED", "FIRST_EXPEDITION", "OTHER", "RIFT_PURIFIED"];
        SaveGameRepository.Save();
        Assert.Equal(["FIRST_EXPEDITION", "RIFT_PURIFIED"], SaveGameRepository.Data.EarnedAchievementIds);
    }

    private static readonly string[] LegacyKeys =
    [
        "Tovrin.MetaProgression", "Tovrin.Record.BestShards", "Tovrin.Record.BestKills", "Tovrin.Record.Clears",
        "Tovrin.Record.BestClearSeconds", "Tovrin.Record.HighestDifficulty", "Tovrin.Record.LastSeed",
        "Tovrin.ExpeditionCheckpoint.v1", "Tovrin.ExpeditionCheckpointChecksum.v1",
    ];

    /// <summary>
    /// FNV-1a with 32 bits over the UTF-16 chars, as eight uppercase hex digits. The uint product
    /// has to wrap around; checked arithmetic would throw.
    /// </summary>
    private static string ChecksumOf(string text) => text.Aggregate(2166136261u, (hash, c) => (hash ^ c) * 16777619u).ToString("X8");
}
