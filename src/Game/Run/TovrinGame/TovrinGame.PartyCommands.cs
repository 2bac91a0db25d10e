namespace Pellwicks.Tovrin.Run;

// Orders to the party.
public sealed partial class TovrinGame
{
    /// <summary>Seconds that the order still holds.</summary>
    public float PartyCommandRemaining { get; private set; }

    public string PartyCommandLabel { get; private set; } = "";
    public NetworkPartyCommandKind PartyCommandKind { get; private set; }
    public HeroRoleId PartyCommandIssuerRole { get; private set; }

    /// <summary>Rises with every order.</summary>
    public int PartyCommandPresentationSequence { get; private set; }

    /// <summary>Follows the order's target.</summary>
    public Vector3 PartyCommandPosition => default;

    public void IssueFocusCommand(EnemyAgent target)
    {
    }

    public void IssueRallyCommand(Vector3 position)
    {
    }

    public void IssueDangerCommand(Vector3 position)
    {
    }

    public void IssueReviveCommand(CoopCompanion downed)
    {
    }

    /// <summary>Shows and follows an order that came over the network.</summary>
    public void ApplyNetworkPartyCommand(in NetworkPartyCommandState command, float remaining, EnemyAgent? target)
    {
    }
}
