namespace Pellwicks.Tovrin.Session;

/// <summary>
/// Hosts and joins sessions, and keeps the party together. Screens, heroes and the run talk to it alone; each matter with a
/// state of its own is one of the types below. Here stand the session's state and the order of its step.
/// </summary>
public sealed partial class NetworkSessionLauncher : Component
{
    public const int MaximumPlayers = 3; // the host included

    /// <summary>Only equal versions play together. Raise it with every change of what goes over the network.</summary>
    public const ushort CurrentProtocolVersion = 69;

    private const int TicksPerSecond = 30;

    private static readonly NetworkTemplate PlayerTemplate = new("Networking/CoopNetworkPlayer", static built =>
    {
        built.Add<CoopNetworkPlayer>();
        built.Add<TovrinNetworkTransform>();
    });

    public static readonly string GameVersion = typeof(TovrinGame).Assembly.GetName().Version!.ToString(3);

    internal readonly PlatformOperation Operation = new();
    internal readonly HostedLobby Lobby;
    internal readonly BlessingRounds Blessings;
    internal readonly PartyRematch Rematch;
    internal readonly MigrationObserver Migration;
    internal readonly HostRecoveryStandby Standby;
    internal readonly HostTransfer Transfer;
    internal readonly RecoveryTransition Transition;
    private readonly LobbyFinder finder;
    private readonly ConnectionRecovery recovery;

    public NetworkSessionLauncher()
    {
        (Admission, Diagnostics, Lobby, finder) = (new(this), new(this), new(this), new(this));
        (Blessings, Defeat, Rematch) = (new(this), new(this), new(this));
        (Migration, Standby, Transfer, Transition, recovery) = (new(this), new(this), new(this), new(this), new(this));
    }

    public static NetworkSessionLauncher? Active => App.Current.Scene.First<NetworkSessionLauncher>();

    public NetworkManager Manager { get; private set; } = null!;
    public Admission Admission { get; }
    public ConnectionDiagnostics Diagnostics { get; }
    public PartyDefeatArbiter Defeat { get; }

    /// <summary>Hosting, joining or joined.</summary>
    public bool IsRunning => Manager.IsListening;

    public bool IsHost => Manager.IsHost;
    public int ConnectedPlayers => Manager.ConnectedClientIds.Length;

    /// <summary>The platform or the transport is still at work on the last request.</summary>
    public bool IsConnectionPending => Operation.IsPending || Manager.IsShuttingDown || IsLeaving;

    /// <summary>Nothing runs and nothing is under way: a session can be hosted or joined.</summary>
    public bool IsIdle => !IsRunning && !IsConnectionPending && !recovery.IsRunning;

    /// <summary>The latest status message of the session, in one line.</summary>
    public string SessionNotice { get; internal set; } = "";

    public string PlatformName => PlatformServices.Current.ProviderName;
    public string TransportName => Provider.ProviderName;
    public ReadOnlySpan<char> NetworkDiagnosticsSummary => Diagnostics.Summary;

    /// <summary>The session runs through the private relay, and the player joins with a room code.</summary>
    public bool UsesPrivateRelay => PrivateRelay != null;

    public PrivateRelayTransport? PrivateRelay => Manager.Transport as PrivateRelayTransport;

    internal ITovrinNetworkTransportProvider Provider { get; private set; } = null!;
    internal TovrinGame Game => field ??= Scene.First<TovrinGame>()!;

    /// <summary>Changes the way to other players. False while a session runs.</summary>
    public bool UsePrivateRelay(bool enabled)
    {
        if (!IsIdle)
            return false;
        Use(enabled ? new PrivateRelayProvider() : NetworkTransportProviderRegistry.Resolve());
        SessionNotice = enabled ? "PRIVATE INTERNET · HOST LEAVING CLOSES ROOM" : "LOCAL / STEAM MODE";
        return true;
    }

    /// <summary>Makes an enemy that every player sees. Only a host can.</summary>
    public EnemyAgent? SpawnNetworkEnemy(Vector3 position, EnemyArchetype archetype, float delay, EliteModifier elite, float difficulty)
    {
        if (!IsHost)
            return null;
        var enemy = Manager.Instantiate(NetworkEnemyAgent.Template, position);
        enemy.Get<NetworkEnemyAgent>()!.ConfigureAndSpawn(Game, position, archetype, delay, elite, difficulty);
        return enemy.Get<EnemyAgent>();
    }

    protected override void Created()
    {
        Manager = NetworkManager.Active ?? Scene.Create<NetworkManager>("TOVRIN_NETWORK_SESSION");
        Manager.Templates = [PlayerTemplate, NetworkEnemyAgent.Template, NetworkExpeditionState.Template];
        Manager.PlayerTemplate = PlayerTemplate;
        (Manager.ProtocolVersion, Manager.ProtocolMismatchReason) = (CurrentProtocolVersion, Admission.IncompatibleClient);
        Manager.TickRate = TicksPerSecond;
        Manager.Approve = Admission.ApproveConnection;
        Manager.ClientConnected += OnClientConnected;
        Manager.ClientDisconnected += OnClientDisconnected;
        Manager.TransportFailed += OnTransportFailed;
        Use(NetworkTransportProviderRegistry.Resolve());
    }

    protected override void Step(float dt)
    {
        if (IsLeaving)
        {
            FinishLeaving();
            return;
        }

        Migration.ObserveHostMigrationPlan();
        Transition.UpdateRecoveryTransition();
        Diagnostics.UpdateNetworkDiagnostics();
        if (!IsHost || NetworkExpeditionState.Active is not { } shared)
            return;

        Lobby.PublishLobbyMetadata();
        Defeat.ExpireDisconnectedBleedouts();
        Defeat.Evaluate();
        Standby.EnsureHostRecoveryStandby(shared);
        if (Game.HasEnded)
            Rematch.TryStartPartyRematch(shared);
        else
            Blessings.Step();
    }

    protected override void Quitting() => PlatformServices.Current.LeaveLobby();

    private void Use(ITovrinNetworkTransportProvider provider)
    {
        Manager.Transport?.Shutdown();
        (Provider, Manager.Transport) = (provider, provider.Attach(Manager.Owner));
    }
}
