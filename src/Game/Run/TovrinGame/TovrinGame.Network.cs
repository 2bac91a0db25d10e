namespace Pellwicks.Tovrin.Run;

// Playing in a session: as host, as a copy of the host's run, and as the next host.
public sealed partial class TovrinGame
{
    /// <summary>This game only shows the host's run.</summary>
    public bool NetworkReplicaActive { get; private set; }

    public void EnterNetworkCombatAsHost(NetworkSessionLauncher network)
    {
    }

    public void EnterNetworkCombatAsClient()
    {
    }

    /// <summary>In a session other players are the company.</summary>
    private void ClearCompanionsForNetwork()
    {
        ClearCompanions();
        areCompanionsSpawned = true;
    }

    public void EnterNetworkExpeditionReplica() => NetworkReplicaActive = true;

    public void ApplyNetworkExpeditionSnapshot(ExpeditionNetworkSnapshot state)
    {
    }

    /// <summary>Rebuilds the run here, because this player becomes the host.</summary>
    public bool PrepareHostMigration(ExpeditionNetworkSnapshot state, NetworkReconnectState? localState) => false;
}
