using Pellwicks.Tovrin.Playthrough;
using Pellwicks.Tovrin.Tests.UiWorld;

namespace Pellwicks.Tovrin.Tests.Run;

/// <summary>
/// Whole runs, played with a gamepad by somebody who knows the game. They guard many rules at once: nothing fails, no room gets
/// stuck, no number runs away, and the words over the fight can be read.
/// </summary>
public sealed class ExpeditionTests
{
    [Theory]
    [InlineData("ridu", "story", 1, true)]
    [InlineData("zidu", "story", 4, true)]
    [InlineData("nox", "story", 5, true)]
    [InlineData("zidu", "ascendant", 2, false)] // meets Vevi Vavedi, and may lose
    public void PractisedPlayerReachesTheEnd(string role, string difficulty, int seed, bool wins)
    {
        using var test = new TestApp();
        GameStart.Begin(test.App);
        var words = test.Add<WordWatch>();
        var record = Play(test.App, role, difficulty, seed);
        Assert.True(record.Result == "victory" || (!wins && record.Result == "defeat"), $"{record}");
        words.AssertReadable();
    }

    /// <summary>A party's play fails by itself when its peers disagree, or one is paid wrongly or loses its hero.</summary>
    [Fact]
    public void FriendsOnABadLineOutliveTheirHostAndPlayAgain()
    {
        var options = Options.Read("--players 3 --difficulty story --lag 150 --loss 5 --fault kill-host --fault-at 15 --rematch".Split(' '));
        var record = new Playthrough.Record();
        using var party = new PartyPlay(options, record);
        party.Play();

        Assert.Equal(["victory", "victory"], record.Peers!.Select(static peer => peer.Result));
        Assert.InRange(record.RecoverySeconds!.Value, 6, 15);
    }

    internal static Playthrough.Record Play(App app, string role, string difficulty, int seed)
    {
        var options = Options.Read(["--role", role, "--difficulty", difficulty, "--seed", $"{seed}"]);
        var record = new Playthrough.Record();
        new Player(app, options, record.Moments).PlayAlone(record);
        return record;
    }
}
