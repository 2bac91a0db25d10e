namespace Pellwicks.Tovrin.Run;

// Who rescues whom, and when the party is beaten.
public sealed partial class TovrinGame
{
    /// <summary>Why the run was lost, as a code that <see cref="EncounterObjectiveText.FailureReason"/> explains.</summary>
    public string RunEndReason { get; private set; } = "";

    /// <summary>The companion that is on its way to the fallen hero.</summary>
    public CoopCompanion? PlayerRescueAssignee => null;

    public int PlayerRescueHandoffs { get; private set; }
    public string PlayerRescueHandoffLabel { get; private set; } = "";

    public void PlayerDowned()
    {
    }

    public void PlayerRevived()
    {
    }

    public bool IsDesignatedPlayerRescuer(CoopCompanion companion) => false;

    /// <summary>Ends the run when nobody stands.</summary>
    public void EvaluatePartyDefeat()
    {
    }

    public void PlayerBleedoutExpired()
    {
    }

    public void NetworkPlayerBleedoutExpired(CoopNetworkPlayer player)
    {
    }

    public void NetworkDisconnectedPlayerBleedoutExpired(string userId)
    {
    }

    public void PlayerDefeated()
    {
    }

    public void ObjectiveFailed(string reason)
    {
    }
}
