namespace Pellwicks.Tovrin.Run;

/// <summary>Starts the game in an empty scene.</summary>
public static class TovrinBootstrap
{
    /// <summary>Saves and settings come first: everything that is created after them reads them.</summary>
    public static void CreateDemo()
    {
        PlatformServices.Initialize();
        SaveGameRepository.Initialize();
        PlatformAchievementProgress.SynchronizeEarned();
        ConfigurePlatformRuntime();
        var scene = App.Current.Scene;
        if (scene.First<TovrinGame>(includeInactive: true) != null)
            return;

        scene.Create<TovrinInputRouter>("TOVRIN_INPUT");
        var game = scene.Create<TovrinGame>("TOVRIN_GAME");
        game.BuildDemo();
        scene.Create<CloudSaveSyncCoordinator>("CLOUD_SAVE_SYNC").Initialize(game);
        if (App.Current is { IsMobile: false, Options: { FixedStep: 0f, IsForPictures: false } }) // tools keep the level that they ask for
            scene.Create<PictureFitting>("PICTURE_FITTING").Initialize(game);
        scene.Create<CombatFeedback>("COMBAT_FEEDBACK");
        scene.Create<NetworkSessionLauncher>("NETWORK_SESSION_LAUNCHER");
        var touch = scene.Create<MobileCombatInput>("MOBILE_COMBAT_INPUT");
        touch.Player = game.Player;
        scene.Create<TovrinRuntimeUi>("TOVRIN_UI").Initialize(game, touch);
    }

    private static void ConfigurePlatformRuntime()
    {
        var app = App.Current;
        if (!app.IsMobile)
        {
            DesktopGraphicsSettings.ApplySaved();
            return;
        }

        (app.Screen.TargetFrameRate, app.Screen.VSync, app.Graphics.QualityLevel) = (60, false, 2);
        MobileGraphicsQuality.Apply(); // may raise the frame rate again
    }
}
