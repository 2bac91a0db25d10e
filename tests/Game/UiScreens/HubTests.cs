/*
 * Follows one purchase through the hub: progress is put straight into the save data, then clicks
 * choose a hero and buy a palette, and the labels, the usable buttons and the equipped cosmetic
 * are compared after each step.
 */
namespace Pellwicks.Tovrin.Tests.UiScreens;

public sealed class HubTests
{
    [Fact]
    public void ShardsBuyColoursThatTheHeroHasEarned()
    {
        using var screens = new Screens();
        SaveGameRepository.Data.Progression = new()
        {
            BankedShards = 200,
            Roles = [new() { RoleId = (int)HeroRoleId.Zidu, Experience = 300 }], // mastery 3
        };
        // The progression was replaced behind the back of MetaProgression, so its cache has to go
        // before the hub reads it.
        MetaProgression.InvalidateCache();

        screens.Click("Expedition Hub");
        Assert.Equal("보관 파편 200", screens.TextOf("Vault"));
        Assert.Equal([("장착 중", true), ("숙련 2 필요", false), ("숙련 3 필요", false)], Palettes());

        screens.Click("Zidu Hub");
        Assert.Equal([("장착 중", true), ("해금 · 120 파편", true), ("해금 · 300 파편", false)], Palettes()); // the last is too dear
        // The price of 120 leaves 80 of the 200 shards. The third palette costs 300, so it is
        // earned by mastery 3 but cannot be pressed before or after.
        screens.Click("Radiant");
        Assert.Equal(("광휘 해금 및 장착", "보관 파편 80"), (screens.TextOf("Hub Message"), screens.TextOf("Vault")));
        Assert.Equal([("보유 · 장착하기", true), ("장착 중", true), ("해금 · 300 파편", false)], Palettes());
        Assert.Equal(PellwickCosmeticId.Radiant, MetaProgression.GetEquippedCosmetic(HeroRoleId.Zidu));

        screens.Click("Close Hub");
        Assert.Equal("heroes", screens.Open);
        screens.Run(seconds: 0.5f); // or it would be a double click
        screens.Click("Expedition Hub"); // it remembers the hero, and has no old news
        Assert.Equal(("장착 중", ""), (Palettes()[1].Status, screens.TextOf("Hub Message")));

        (string Status, bool CanPress)[] Palettes() => [.. PellwickCosmeticCatalog.All.Select(palette
            => (screens.TextOf(palette.DisplayName).Split('\n')[^1], screens.Find(palette.DisplayName).Get<UiButton>()!.IsUsable))];
    }
}
