/*
 * Holds one Steam bridge per app, where null means none; TryInstallConfigured fills the place from
 * the configuration but keeps a bridge that is already there.
 */
using System.Runtime.CompilerServices;

namespace Pellwicks.Tovrin.Session;

/// <summary>The running game's bridge to Steam, if it has one.</summary>
public static class SteamPlatformBridgeRegistry
{
    private static readonly PerApp<StrongBox<ISteamPlatformBridge?>> Held = new();

    public static ISteamPlatformBridge? Current => Held.Value.Value;

    public static void Install(ISteamPlatformBridge? bridge) => Held.Value.Value = bridge;

    public static void Clear(ISteamPlatformBridge bridge)
    {
        // A bridge that was replaced in the meantime cannot remove its successor here.
        if (Current == bridge)
            Install(null);
    }

    public static bool TryInstallConfigured(SteamPlatformConfig? config)
    {
        Install(Current ?? SteamPlatformConfig.Create<ISteamPlatformBridge>(config?.BridgeTypeName, "Steam bridge creation failed: "));
        return Current != null;
    }
}
