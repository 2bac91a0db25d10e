namespace Pellwicks.Tovrin.Session;

/// <summary>The platform that the running game uses.</summary>
public static class PlatformServices
{
    private sealed class Chosen
    {
        public IPlatformService? Service;
    }

    private static readonly PerApp<Chosen> Held = new();

    public static IPlatformService Current
    {
        get
        {
            Initialize();
            return Held.Value.Service!;
        }
    }

    /// <summary>Chooses the platform at the first call and makes it ready.</summary>
    public static void Initialize()
    {
        var service = Held.Value.Service ??= StartSteam() ?? new LocalPlatformService();
        if (!service.IsInitialized)
            service.Initialize();
    }

    /// <summary>Puts another platform in place.</summary>
    public static void Install(IPlatformService service)
    {
        Held.Value.Service?.LeaveLobby();
        Held.Value.Service = service;
        service.Initialize();
    }

    public static void RecordRun(HeroRoleId role, bool cleared, ExpeditionDifficultyId difficulty)
        => PlatformAchievementProgress.RecordRun(role, cleared, difficulty);

    /// <summary>Null unless this copy is packaged for Steam, brings a bridge, and Steam answers.</summary>
    private static IPlatformService? StartSteam()
    {
        var config = SteamPlatformConfig.Load();
        SteamPlatformBridgeRegistry.TryInstallConfigured(config);
        if (config is not { PreferSteamWhenBridgeAvailable: true } || SteamPlatformBridgeRegistry.Current is not { } bridge)
            return null;
        var steam = new SteamPlatformService(config, bridge);
        steam.Initialize();
        return steam.IsInitialized ? steam : null;
    }
}
