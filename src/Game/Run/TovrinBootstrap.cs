namespace Pellwicks.Tovrin.Run;

/// <summary>Starts the game in an empty scene.</summary>
public static class TovrinBootstrap
{
    public static void CreateDemo()
    {
        ConfigurePlatformRuntime();
        var scene = App.Current.Scene;
        scene.Create<TovrinInputRouter>("TOVRIN_INPUT");
        var game = scene.Create<TovrinGame>("TOVRIN_GAME");
        game.BuildDemo();
        scene.Create<NetworkSessionLauncher>("NETWORK_SESSION_LAUNCHER");
        scene.Create<MobileCombatInput>("MOBILE_COMBAT_INPUT").Player = game.Player;
    }

    public static void ConfigurePlatformRuntime()
    {
    }
}
