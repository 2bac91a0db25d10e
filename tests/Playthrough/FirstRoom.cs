namespace Pellwicks.Tovrin.Playthrough;

/// <summary>From the choice of the hero into the first fight.</summary>
internal static class FirstRoom
{
    public static void Play(Player player)
    {
        var game = player.App.Scene.First<TovrinGame>() ?? throw new StuckException("The game has not begun.");
        player.Wait(0.5f);
        player.Look("choice");

        using (player.App.Enter())
            game.SelectHero(HeroRoleId.Ridu);
        player.Until(() => !game.IsHeroIntroPlaying, "the introduction ends", seconds: 5f);
        player.Wait(0.4f);
        player.Look("fight");
    }
}
