namespace Pellwicks.Tovrin.Playthrough;

/// <summary>What a player sees first, and that it answers to a key.</summary>
internal static class Opening
{
    public static void Play(Player player)
    {
        var scene = player.App.Scene.First<OpeningScene>() ?? throw new StuckException("The opening scene is missing.");
        player.Until(() => !scene.IsRinging, "the bell falls silent", seconds: 5f);
        player.Look("opening");

        player.Input.Tap(Key.Space);
        player.Until(() => scene.IsRinging, "the bell answers to the space key", seconds: 1f);
        player.Wait(0.1f);
        player.Look("struck");
    }
}
