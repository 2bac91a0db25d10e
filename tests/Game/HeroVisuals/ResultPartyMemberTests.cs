/*
 * Checks how a member of the result party cleans up the values given to its constructor.
 */
namespace Pellwicks.Tovrin.Tests.HeroVisuals;

public sealed class ResultPartyMemberTests
{
    [Fact]
    public void NamesOfOtherPlayersCannotBreakTheResultScreen()
    {
        // Angle brackets are dropped, \r and \n each become a space, and the ends are trimmed.
        Assert.Equal("bBig  Mira/b", Named("<b>Big\r\nMira</b> "));
        Assert.Equal("Zidu", Named("\n "));
        // The limit of 18 counts visible signs. Each of these is five UTF-16 units, so cutting by
        // units would split one.
        Assert.Equal(string.Concat(Enumerable.Repeat("👩‍🚀", 18)), Named(string.Concat(Enumerable.Repeat("👩‍🚀", 20))));

        static string Named(string name)
            => new ResultPartyMemberSnapshot(HeroRoleId.Zidu, default, name, false, true, "id", 0f, 0f, 0).DisplayName;
    }

    [Fact]
    public void AMemberWithoutAnIdIsToldByRoleAndName()
    {
        var member = new ResultPartyMemberSnapshot(HeroRoleId.Nox, default, "Mira", true, true, " ", -1f, -2f, 10);

        // The blank id is replaced, negative damage and defense are raised to 0, and a control of
        // 10 alone gives 0.5.
        Assert.Equal(("Nox:Mira", 0f, 0f, 0.5f), (member.ParticipantId, member.Damage, member.Defense, member.NormalizedContribution));
    }
}
