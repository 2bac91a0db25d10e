namespace Pellwicks.Tovrin.Session;

// What the own player asks of the host.
public sealed partial class NetworkSessionLauncher
{
    public bool IsLocalReady => false;

    public void SetLocalReady(bool ready)
    {
    }

    /// <summary>This round's blessings for the own hero. The host rolls the same.</summary>
    public BlessingDefinition[] GetLocalBlessingOffers() => [];

    public bool IsLocalBlessingSelected() => false;

    public void RequestLocalBlessingSelection(int offerIndex)
    {
    }

    public void RequestLocalRoleChange(HeroRoleId role)
    {
    }

    /// <returns>True when the order went to the host, which then gives it to everyone.</returns>
    public bool RequestLocalPartyCommand(
        NetworkPartyCommandKind kind, Vector3 position, Vector3 direction, EnemyAgent? target) => false;
}
