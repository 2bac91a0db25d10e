namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>
/// Carries one enemy over the network, beside its agent. On the host it sends what the agent decides, on clients it shows
/// that, and sends the hits of the own hero to the host.
/// </summary>
public sealed partial class NetworkEnemyAgent : Component
{
    public bool IsSpawned => false;

    /// <summary>This machine is the host.</summary>
    public bool IsServer => false;

    public ulong NetworkObjectId => CoopNetworkPlayer.Nobody;
    public bool IsBossEnemy => false;

    // What the host last said.
    public float ReplicatedHealthFraction => 1f;
    public float ReplicatedPoiseFraction => 1f;
    public float ReplicatedShieldFraction => 0f;
    public bool ReplicatedDying => false;
    public bool ReplicatedRiftMarked => false;
    public float ReplicatedRiftMarkRemaining => 0f;
    public float ActionRemaining => 0f;
    public int ReplicatedBossPhase => 1;
    public bool ReplicatedWeakPointActive => false;
    public float ReplicatedWeakPointRemaining => 0f;
    public float ReplicatedWeakPointFraction => 0f;
    public bool ReplicatedFinalExecutionActive => false;
    public float ReplicatedFinalExecutionRemaining => 0f;
    public NetworkEnemyAction ActiveAction => NetworkEnemyAction.None;
    public Vector3 ActiveActionOrigin => default;
    public Vector3 ActiveActionDirection => default;
    public int ActiveActionSequence => 0;

    /// <summary>How much of the warning is over, from 0 to 1.</summary>
    public float ActionProgress => 0f;

    /// <summary>Puts the enemy into the session. Only the host can.</summary>
    public void ConfigureAndSpawn(
        TovrinGame game, Vector3 position, EnemyArchetype type, bool isBoss, float delay, EliteModifier modifier, float multiplier)
    {
    }

    public void ApplyConfiguration(TovrinGame game)
    {
    }
}
