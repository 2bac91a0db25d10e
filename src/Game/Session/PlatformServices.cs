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
        var service = Held.Value.Service ??= new LocalPlatformService();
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
}
