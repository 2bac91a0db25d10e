/*
 * Checks SaveGameFileStore, which keeps the progress in a primary file, a backup and, if one is
 * passed, a cloud copy. Saving replaces the primary and leaves the one before it as backup;
 * loading compares the copies that can be read, returns the best one with its source, and brings
 * the other places up to date. What cannot be read, or loses to an equal, goes into a conflict
 * folder. A store remembers what it has seen between calls, so the order of loads and saves
 * matters in these tests.
 */
using System.Text;

namespace Pellwicks.Tovrin.Tests.Settings;

/// <summary>The save file on a real disk: what it holds, what survives damage, and which of several copies wins.</summary>
public sealed class SaveFileTests : IDisposable
{
    /// <summary>
    /// xUnit builds a new instance of the class for each test case, so each gets a folder and a
    /// store of its own.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("tovrin-").FullName;
    private readonly TestApp app;
    private readonly SaveGameFileStore store;
    private readonly TestCloud cloud = new();

    public SaveFileTests()
    {
        app = new(options: new() { DataFolder = folder });
        store = new(Path.Combine(folder, "Saves"), "tovrin-save-v1.json");
    }

    /// <summary>
    /// The app goes first, since its data folder lies here and is deleted next.
    /// </summary>
    public void Dispose()
    {
        app.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Lists the folder anew at each use, so it shows what is kept at that moment.
    /// </summary>
    private string[] Conflicts => app.App.Files.List(store.ConflictDirectory);

    /// <summary>
    /// The shards do not decide which copy wins. Tests use them as a mark to tell two copies of the
    /// same revision apart.
    /// </summary>
    private static TovrinSaveData Progress(long revision, int shards = 0, long ticks = 0)
        => new() { Revision = revision, SavedUtcTicks = ticks, Records = new() { BestShards = shards } };

    private static byte[] Copy(long revision, int shards = 0, long ticks = 0) => SaveGameFileStore.Encode(Progress(revision, shards, ticks));

    [Fact]
    public void FileHoldsTheProgressAndItsChecksum()
    {
        var full = Progress(3) with
        {
            Checkpoint = new() { Seed = 7, Route = [0, 1], Blessings = [new() { Id = 2, Stacks = 1 }], PlayerHealth = 0.1f },
            EarnedAchievementIds = ["FIRST_EXPEDITION"],
        };
        var text = Encoding.UTF8.GetString(SaveGameFileStore.Encode(full));
        // The payload is JSON inside a JSON string, which is why its quotes are escaped. That
        // gives the checksum one exact text to cover.
        Assert.StartsWith("{\n  \"formatVersion\": 1,\n  \"payload\": \"{\\\"version\\\":1,\\\"revision\\\":3,\\\"savedUtcTicks\\\":0,\\\"progression\\\":{", text);
        Assert.Matches("\"checksum\": \"[0-9A-F]{64}\"\n}$", text);

        Assert.True(SaveGameFileStore.TryDecode(Encoding.UTF8.GetBytes(text), out var read));
        Assert.Equivalent(full, read, strict: true);
        // Line breaks between the outer properties are layout and may go, since the payload itself
        // is not touched.
        Assert.True(SaveGameFileStore.TryDecode(Encoding.UTF8.GetBytes(text.Replace("\n", "", StringComparison.Ordinal)), out _));
    }

    /// <summary>
    /// Each row changes one thing in a sound file: its format version, a number that the checksum
    /// covers, or the case of a property name.
    /// </summary>
    public static TheoryData<string, string> OtherFiles => new()
    {
        { "\"formatVersion\": 1", "\"formatVersion\": 2" },
        { "\\\"revision\\\":5", "\\\"revision\\\":6" },
        { "\"payload\"", "\"Payload\"" },
    };

    [Theory]
    [MemberData(nameof(OtherFiles))]
    public void FilesOfAnotherKindAreRefused(string sound, string other)
    {
        var text = Encoding.UTF8.GetString(Copy(5));
        // Replace does nothing when the pattern is absent. This check then names the cause, where
        // the next one would only report that the file was read.
        Assert.Contains(sound, text, StringComparison.Ordinal);
        Assert.False(SaveGameFileStore.TryDecode(Encoding.UTF8.GetBytes(text.Replace(sound, other, StringComparison.Ordinal)), out _));
    }

    [Theory]
    [InlineData("""{"version":2,"revision":1,"progression":{},"records":{}}""")]
    [InlineData("""{"version":1,"revision":-1,"progression":{},"records":{}}""")]
    [InlineData("""{"version":1,"revision":1,"progression":{}}""")]
    [InlineData("""{"version":1,"revision":1,"progression":{},"records":null}""")]
    [InlineData("null")]
    [InlineData(" ")]
    public void ProgressThatIsNotWholeIsRefused(string payload)
    {
        // The checksum is worked out for the payload given, so it fits, and the refusal must come
        // from the content: another version, a negative revision, records missing or null, or no
        // object at all.
        var file = $$"""{"formatVersion":1,"payload":{{System.Text.Json.JsonSerializer.Serialize(payload)}},"checksum":"{{SaveGameFileStore.Checksum(payload)}}"}""";
        Assert.False(SaveGameFileStore.TryDecode(Encoding.UTF8.GetBytes(file), out _));
    }

    [Fact]
    public void NoFlippedByteChangesTheProgress()
    {
        var sound = Copy(revision: 5, shards: 70);
        // Goes through the whole file, so names, numbers, checksum and layout are each hit. A
        // changed file may still be read, but only with the same progress.
        for (var at = 0; at < sound.Length; at++)
        {
            var flipped = sound.ToArray();
            flipped[at] ^= 1;
            if (SaveGameFileStore.TryDecode(flipped, out var read)) // only the room between the words was hit
                Assert.Equal((5, 70), (read.Revision, read.Records.BestShards));
        }
    }

    [Fact]
    public void DamagedFileIsReplacedByItsBackupAndKept()
    {
        Assert.True(store.TrySave(Progress(1), null, deferCloudWrite: false));
        Assert.True(store.TrySave(Progress(2), null, deferCloudWrite: false));
        // The second save has moved revision 1 into the backup, so one damaged primary costs one
        // revision.
        var backup = File.ReadAllBytes(store.BackupPath);
        Assert.Equal(Copy(1), backup);
        Damage(store.PrimaryPath);

        Assert.True(store.TryLoadBest(null, out var data, out var source));
        Assert.Equal((1, "backup"), (data.Revision, source));
        // Loading has already repaired the primary from the backup, without waiting for the next
        // save. The backup itself is unchanged.
        Assert.Equal(backup, File.ReadAllBytes(store.PrimaryPath));
        Assert.Equal(backup, File.ReadAllBytes(store.BackupPath));
        // No cloud was passed, which is a state of its own and not a failed upload.
        Assert.Equal(SaveCloudSyncState.Unavailable, store.LastCloudSyncState);
        Assert.Single(Conflicts);
    }

    /// <summary>It may come from a later version of the game, which can still read it.</summary>
    [Fact]
    public void NothingThatCannotBeReadIsLost()
    {
        store.TrySave(Progress(1), null, deferCloudWrite: false);
        store.TrySave(Progress(2), null, deferCloudWrite: false);
        Damage(store.PrimaryPath);
        Damage(store.BackupPath);
        cloud.Copy = "{ \"formatVersion\": 2 }"u8.ToArray();
        // Taken before anything is loaded, because the saves below replace these three copies.
        byte[][] unread = [File.ReadAllBytes(store.PrimaryPath), File.ReadAllBytes(store.BackupPath), cloud.Copy];

        // No copy can be read, so there is no progress to return, but saving must go on
        // afterwards.
        Assert.False(store.TryLoadBest(cloud, out _, out _));
        Assert.True(store.TrySave(Progress(1, shards: 5), cloud, deferCloudWrite: false));
        Assert.True(store.TrySave(Progress(2, shards: 5), cloud, deferCloudWrite: false));

        // Each unreadable copy is kept exactly once, although a load and two saves came across
        // them. Sorting the contents makes the order of the files irrelevant.
        Assert.Equal(unread.Select(Convert.ToHexString).Order(), Conflicts.Select(path => Convert.ToHexString(File.ReadAllBytes(path))).Order());
        Assert.True(store.TryLoadBest(cloud, out var data, out _));
        Assert.Equal(5, data.Records.BestShards);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void AFileThatTheDiskDoesNotGiveOutStopsNoSaving(bool isPrimaryBad, bool isBackupBad)
    {
        store.TrySave(Progress(1), null, deferCloudWrite: false);
        store.TrySave(Progress(2), null, deferCloudWrite: false);
        using var primary = isPrimaryBad ? Unreadable(store.PrimaryPath) : null;
        using var backup = isBackupBad ? Unreadable(store.BackupPath) : null;

        Assert.Equal(!isPrimaryBad || !isBackupBad, store.TryLoadBest(null, out var data, out _));
        // The primary holds revision 2 and the backup revision 1. With both closed off, nothing is
        // loaded and data is null.
        Assert.Equal((isPrimaryBad, isBackupBad) switch { (false, _) => 2, (_, false) => 1, _ => null }, data?.Revision);
        Assert.True(store.TrySave(Progress(3), null, deferCloudWrite: false));
        // Each file that could not be read was moved aside, not overwritten, and counts as one
        // conflict.
        Assert.Equal((isPrimaryBad ? 1 : 0) + (isBackupBad ? 1 : 0), Conflicts.Length);

        // Now the new primary is closed off between two saves, with no load in between. The save
        // itself must cope with it.
        using var later = Unreadable(store.PrimaryPath);
        Assert.True(store.TrySave(Progress(4), null, deferCloudWrite: false));
        Assert.True(store.TryLoadBest(null, out data, out _));
        Assert.Equal(4, data.Revision);

        // A file that somebody else holds open can be renamed here, but not read.
        static FileStream Unreadable(string path) => new(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
    }

    /// <summary>What the end of the program can leave behind while it saves.</summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void HalfAWriteCostsNoMoreThanTheLastChange(bool hasPrimary, bool hasBackup)
    {
        store.TrySave(Progress(1), null, deferCloudWrite: false);
        store.TrySave(Progress(2), null, deferCloudWrite: false);
        // Only the first 100 bytes of revision 3 were written. This leftover must not be loaded,
        // even when it is newer than the files that remain.
        File.WriteAllBytes(store.TemporaryPath, Copy(3)[..100]);
        if (!hasPrimary)
            File.Delete(store.PrimaryPath);
        if (!hasBackup)
            File.Delete(store.BackupPath);

        Assert.True(store.TryLoadBest(null, out var data, out _));
        // Without the primary the backup counts, one revision behind.
        Assert.Equal(hasPrimary ? 2 : 1, data.Revision);
        // The half file is still in the way here and must not stop the next save.
        Assert.True(store.TrySave(Progress(4), null, deferCloudWrite: false));
        Assert.True(store.TryLoadBest(null, out data, out _));
        Assert.Equal(4, data.Revision);
    }

    //                 local copy      cloud copy     the winner   state afterwards                   copies kept
    public static TheoryData<(int Revision, int Ticks)?, (int Revision, int Ticks)?, string, SaveCloudSyncState, int> Choices => new()
    {
        { (7, 1),          null,          "local",     SaveCloudSyncState.InSync,           0 },
        { null,            (7, 1),        "cloud",     SaveCloudSyncState.InSync,           0 },
        { (7, 9),          (9, 1),        "cloud",     SaveCloudSyncState.ConflictResolved, 1 }, // the player may have put it back
        { (9, 1),          (7, 9),        "local",     SaveCloudSyncState.InSync,           0 },
        { (9, 1),          (9, 2),        "cloud",     SaveCloudSyncState.ConflictResolved, 1 },
        { (9, 2),          (9, 1),        "local",     SaveCloudSyncState.ConflictResolved, 1 },
        { (9, 1),          (9, 1),        "local",     SaveCloudSyncState.ConflictResolved, 1 },
        { null,            null,          "",          SaveCloudSyncState.NoRemoteData,     0 },
    };

    /// <summary>
    /// The revision decides, then the time, and the local copy wins if both are equal. (7, 9)
    /// therefore loses to (9, 1) although it was saved later. A local copy that loses is kept, and
    /// so is a loser of the same revision, but an older cloud copy is simply replaced.
    /// </summary>
    [Theory]
    [MemberData(nameof(Choices))]
    public void NewestCopyWinsAndItsEqualsAreKept(
        (int Revision, int Ticks)? local, (int Revision, int Ticks)? remote, string winner, SaveCloudSyncState state, int kept)
    {
        // One shard marks the local copy and two the cloud's, so the progress returned shows where
        // it came from.
        if (local is { } here)
            app.App.Files.Write(store.PrimaryPath, Copy(here.Revision, shards: 1, here.Ticks));
        if (remote is { } there)
            cloud.Copy = Copy(there.Revision, shards: 2, there.Ticks);

        Assert.Equal(winner != "", store.TryLoadBest(cloud, out var data, out var source));
        Assert.Equal((winner, state), (source, store.LastCloudSyncState));
        Assert.Equal(winner switch { "local" => 1, "cloud" => 2, _ => null }, data?.Records.BestShards);
        Assert.Equal(kept == 0 ? "" : Assert.Single(Conflicts), store.LastConflictPath);
        // A local winner is uploaded during the load. A cloud winner only has to be written to the
        // disk.
        Assert.Equal(winner == "local" ? 1 : 0, cloud.Uploads);

        store.TryLoadBest(cloud, out _, out _); // both places hold the winner by now
        Assert.Equal(kept, Conflicts.Length);
    }

    [Fact]
    public void ACloudThatCannotBeReadIsNotWrittenOver()
    {
        var newer = cloud.Copy = Copy(revision: 40);
        cloud.FailsToRead = true;
        Assert.False(store.TryLoadBest(cloud, out _, out _));
        // The save succeeds on the disk. Only the cloud's state reports that the upload was held
        // back.
        Assert.True(store.TrySave(Progress(1), cloud, deferCloudWrite: false));
        Assert.Equal(SaveCloudSyncState.UploadFailed, store.LastCloudSyncState);

        // It is back, and holds what nobody has compared with the new progress yet.
        cloud.FailsToRead = false;
        Assert.True(store.TrySave(Progress(2), cloud, deferCloudWrite: false));
        // A save does not overwrite a cloud copy that no load has compared yet, so revision 40 is
        // still there although the cloud answers again.
        Assert.Equal((SaveCloudSyncState.UploadFailed, newer), (store.LastCloudSyncState, cloud.Copy));

        // This load compares the two, finds 40 above the local 2, and thereby allows uploads
        // again.
        Assert.True(store.TryLoadBest(cloud, out var data, out _));
        Assert.Equal(40, data.Revision);
        Assert.True(store.TrySave(Progress(41), cloud, deferCloudWrite: false));
        // One upload in total: neither the earlier saves nor the load wrote to the cloud.
        Assert.Equal((SaveCloudSyncState.InSync, 1), (store.LastCloudSyncState, cloud.Uploads));
    }

    [Fact]
    public void AnEmptyCloudTakesTheProgressAsSoonAsItAnswers()
    {
        cloud.FailsToRead = true;
        store.TryLoadBest(cloud, out _, out _);
        store.TrySave(Progress(1), cloud, deferCloudWrite: false);
        cloud.FailsToRead = false;
        store.TrySave(Progress(2), cloud, deferCloudWrite: false);
        // Here the cloud turned out to be empty, so there was nothing to compare and the save
        // could upload without another load.
        Assert.Equal((SaveCloudSyncState.InSync, 1), (store.LastCloudSyncState, cloud.Uploads));

        cloud.FailsToWrite = true;
        Assert.True(store.TrySave(Progress(3), cloud, deferCloudWrite: false)); // the file is what counts
        Assert.Equal(SaveCloudSyncState.UploadFailed, store.LastCloudSyncState);
        Assert.True(store.TrySave(Progress(4), cloud, deferCloudWrite: true));
        // A deferred save leaves the cloud alone, so the count stays at 1 and the state says that
        // an upload is still due.
        Assert.Equal((SaveCloudSyncState.Deferred, 1), (store.LastCloudSyncState, cloud.Uploads));
    }

    [Fact]
    public void ASaveOfASecondGameOnTheSameFolderIsKeptBeforeItIsReplaced()
    {
        // Uses the same files as the first store, but each remembers only what it has loaded or
        // saved itself.
        var other = new SaveGameFileStore(Path.Combine(folder, "Saves"), "tovrin-save-v1.json");
        store.TrySave(Progress(1), null, deferCloudWrite: false);
        other.TryLoadBest(null, out _, out _);
        other.TrySave(Progress(2, shards: 70), null, deferCloudWrite: false);
        // The second store had loaded revision 1 before replacing it, so no foreign progress was
        // lost and nothing had to be kept.
        Assert.Empty(Conflicts);

        // The first store never saw the save with 70 shards. Its own revision 2 is no newer, so
        // that save is set aside before two more saves push it out of both files.
        store.TrySave(Progress(2), null, deferCloudWrite: false);
        store.TrySave(Progress(3), null, deferCloudWrite: false); // the backup has lost it now, too
        Assert.Equal(Copy(2, shards: 70), File.ReadAllBytes(Assert.Single(Conflicts)));
    }

    /// <summary>
    /// Flips one bit in the middle and leaves the length as it was, so the damage shows only when
    /// the content is checked.
    /// </summary>
    private static void Damage(string path)
    {
        var bytes = File.ReadAllBytes(path);
        bytes[bytes.Length / 2] ^= 1;
        File.WriteAllBytes(path, bytes);
    }
}
