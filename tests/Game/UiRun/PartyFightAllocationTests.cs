using Pellwicks.Tovrin.Bench;

namespace Pellwicks.Tovrin.Tests.UiRun;

public sealed class PartyFightAllocationTests
{
    private const int Frames = 30 * 60;

    /// <summary>The benchmark's fight, on the host and both guests. Now and then a pool or a buffer may still grow.</summary>
    [Fact]
    public void APartyFightsWithAllPanelsInThreeLanguagesWithoutAllocating()
    {
        using var party = new OnlineParty(players: 3);
        foreach (var (seat, language) in new[] { (2, GameLanguage.Japanese), (1, GameLanguage.Korean), (0, GameLanguage.English) })
        {
            party[seat].Do(member =>
            {
                member.App.KeepsLines = false;
                GameLocalization.Select(language, persist: false);
                Fight.Join(member.App.App, (HeroRoleId)seat);
            });
            party.Run(seconds: 0.5f);
        }

        party.Run(seconds: 60f); // the pools of effects fill
        var allocatingFrames = Enumerable.Range(0, Frames).Count(_ =>
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            party.Run(seconds: 1f / 60f);
            return GC.GetAllocatedBytesForCurrentThread() != before;
        });
        Assert.InRange(allocatingFrames, 0, Frames / 20); // one countdown in strings would take every sixth
        Assert.All(party.Members, member => Assert.True(member.Game.IsFightOn && member.Hero.SkillsUsed > 2));
    }
}
