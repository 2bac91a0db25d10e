/*
 * Checks what is remembered about good runs: the record line, the choice of the best contributor,
 * and the achievements that wait for a platform. The tests call the static RunRecordBook,
 * PlatformServices and PlatformAchievementProgress directly and play no run; the TestApp is opened
 * before each test and closed after it.
 */
namespace Pellwicks.Tovrin.Tests.Run;

/// <summary>What a player can boast of: records, the best of the party, achievements.</summary>
public sealed class RecordTests : IDisposable
{
    private readonly TestApp app = new();

    public void Dispose() => app.Dispose();

    [Fact]
    public void RecordsKeepTheBestOfAllRuns()
    {
        Assert.Equal("BEST  SHARDS 0 · KILLS 0 · CLEAR 0 · FAST — · PEAK —", RunRecordBook.Summary);

        RunRecordBook.Record(120, kills: 30, seconds: 412.37f, cleared: true, ExpeditionDifficultyId.Standard, seed: 7);
        RunRecordBook.Record(90, kills: 40, seconds: 500f, cleared: true, ExpeditionDifficultyId.Story, seed: 8);
        // The lost run is the fastest and the hardest, yet FAST and PEAK ignore it because they
        // count cleared runs. LastSeed takes it all the same.
        RunRecordBook.Record(10, kills: 1, seconds: 20f, cleared: false, ExpeditionDifficultyId.Ascendant, seed: 9);
        Assert.Equal("BEST  SHARDS 120 · KILLS 40 · CLEAR 2 · FAST 412.4s · PEAK STANDARD", RunRecordBook.Summary);
        Assert.Equal(9, RunRecordBook.LastSeed);
    }

    /// <summary>
    /// By their own measures 4000 damage, 400 defense and 16 control weigh the same. So 600 and 24
    /// tie again at one and a half times that, and the earlier role wins, while 17 control just
    /// beats 4000 damage. Participants is a set of bits by role id: 7 means all three, 2 only Zidu.
    /// </summary>
    [Theory]
    [InlineData(4000f, 400f, 16, 7, HeroRoleId.Ridu)] // all did their task equally well: the first
    [InlineData(0f, 600f, 24, 7, HeroRoleId.Zidu)]
    [InlineData(4000f, 0f, 17, 7, HeroRoleId.Nox)]
    [InlineData(9000f, 0f, 99, 2, HeroRoleId.Zidu)] // nobody else was there
    public void EachRoleIsMeasuredByItsOwnTask(float damage, float defense, int control, int participants, HeroRoleId best)
        => Assert.Equal(best, RunRecordBook.ResolveContributionMvp(damage, defense, control, participants).Role);

    [Fact]
    public void AchievementsAreKeptWhileNoPlatformTakesThem()
    {
        PlatformServices.RecordRun(HeroRoleId.Nox, cleared: true, ExpeditionDifficultyId.Ascendant);
        PlatformServices.RecordRun(HeroRoleId.Nox, cleared: false, ExpeditionDifficultyId.Story);
        var earned = SaveGameRepository.Data.EarnedAchievementIds;
        // The second run repeats FIRST_EXPEDITION and CLEAR_NOX at most, so nothing is listed
        // twice.
        Assert.Equal(["ASCENDANT_CLEAR", "CLEAR_NOX", "FIRST_EXPEDITION", "RIFT_PURIFIED"], earned);

        // With no platform nothing can be handed over. Five ids go in, but the unknown one is not
        // counted as pending.
        Assert.False(PlatformAchievementProgress.TrySynchronize(platform: null, [.. earned, "UNKNOWN"], out var pending));
        Assert.Equal((4, 4), (pending, PlatformAchievementProgress.LastPendingCount));
        Assert.Equal("ACHIEVEMENTS PENDING · 4", PlatformAchievementProgress.LastStatus);
    }
}
