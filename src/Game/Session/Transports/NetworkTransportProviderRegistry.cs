namespace Pellwicks.Tovrin.Session;

/// <summary>Chooses the way to other players: one that the platform brings, or else the direct one.</summary>
public static class NetworkTransportProviderRegistry
{
    private sealed class Installed
    {
        public ITovrinNetworkTransportProvider? Provider;
    }

    private static readonly PerApp<Installed> Held = new();

    public static ITovrinNetworkTransportProvider? Current => Held.Value.Provider;

    public static void Install(ITovrinNetworkTransportProvider? provider) => Held.Value.Provider = provider;

    public static void Clear(ITovrinNetworkTransportProvider provider)
    {
        if (Current == provider)
            Install(null);
    }

    /// <summary>Installs the provider that the configuration names, unless there is one already.</summary>
    public static bool TryInstallConfigured(SteamPlatformConfig? config)
    {
        if (Current != null)
            return true;
        Install(SteamPlatformConfig.Create<ITovrinNetworkTransportProvider>(
            config?.TransportProviderTypeName, "Network transport provider creation failed: "));
        return Current is { IsAvailable: true };
    }

    public static ITovrinNetworkTransportProvider Resolve()
    {
        if (SteamPlatformConfig.Load() is { PreferSteamWhenBridgeAvailable: true } config)
            TryInstallConfigured(config);
        return Current is { IsAvailable: true } installed ? installed : DirectTransportProvider.Instance;
    }
}
