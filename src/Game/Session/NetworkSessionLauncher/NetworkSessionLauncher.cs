namespace Pellwicks.Tovrin.Session;

/// <summary>Hosts and joins sessions, and keeps the party together. Here stands how the session is.</summary>
public sealed partial class NetworkSessionLauncher : Component
{
    public const int MaximumPlayers = 3; // the host included

    /// <summary>Only equal versions play together. Raise it with every change of what goes over the network.</summary>
    public const ushort CurrentProtocolVersion = 69;

    private sealed class Holder
    {
        public NetworkSessionLauncher? Launcher;
    }

    private static readonly PerApp<Holder> Live = new();

    public static NetworkSessionLauncher? Active => Live.Value.Launcher.Exists() ? Live.Value.Launcher : null;

    /// <summary>Hosting or joined.</summary>
    public bool IsRunning => false;

    public bool IsHost => false;

    /// <summary>Joined. A host counts as its own client too.</summary>
    public bool IsClient => false;

    public int ConnectedPlayers => 0;

    /// <summary>The platform or the transport is still at work on the last wish.</summary>
    public bool IsConnectionPending => false;

    /// <summary>The latest news of the session, in one line.</summary>
    public string SessionNotice { get; private set; } = "";

    public string PlatformName => PlatformServices.Current.ProviderName;
    public string TransportName => "TRANSPORT UNAVAILABLE";
    public string NetworkDiagnosticsSummary => "";

    /// <summary>The session runs through the private relay, and the player joins with a room code.</summary>
    public bool UsesPrivateRelay => false;

    /// <summary>The relay in use.</summary>
    public PrivateRelayTransport? PrivateRelay => null;

    protected override void Created() => Live.Value.Launcher = this;

    /// <summary>Changes the way to other players. False while a session runs.</summary>
    public bool UsePrivateRelay(bool enabled) => false;

    /// <summary>Makes an enemy that every player sees. Only a host can.</summary>
    public EnemyAgent? SpawnNetworkEnemy(
        Vector3 position, EnemyArchetype archetype, bool boss, float delay, EliteModifier elite, float difficulty) => null;
}
