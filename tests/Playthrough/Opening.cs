namespace Pellwicks.Tovrin.Playthrough;

/// <summary>What a player sees first.</summary>
internal static class Opening
{
    public static void Play(Player player)
    {
        player.Wait(0.5f);
        player.Look("opening");
        player.Wait(2f);
        player.Look("later");
    }
}
