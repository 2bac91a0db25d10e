namespace Pellwicks.Tovrin.Session;

// What the own player asks of the host, and how the host decides it.
public sealed partial class NetworkSessionLauncher
{
    /// <summary>The networked hero of this game's player.</summary>
    public CoopNetworkPlayer? LocalPlayer => Manager.LocalPlayerObject?.Get<CoopNetworkPlayer>();

    public bool IsLocalReady => LocalPlayer is { PartyReady: true };

    /// <summary>How many players have chosen in the open round of blessings, and of how many.</summary>
    public (int Done, int Players) BlessingChoices => (Blessings.PlayersDone, Blessings.Players);

    public static CoopNetworkPlayer? FindPlayerByUserId(string userId)
    {
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (player.UserId == userId && userId != "")
                return player;
        return null;
    }

    public void SetLocalReady(bool ready) => LocalPlayer?.SetPartyReady(ready);

    /// <summary>This round's blessings for the own hero. The host rolls the same.</summary>
    public BlessingDefinition[] GetLocalBlessingOffers() => LocalPlayer is { } player ? Blessings.OffersFor(player) : [];

    public bool IsLocalBlessingSelected() => LocalPlayer?.BlessingSelectionToken == Blessings.BlessingRoundToken;

    public void RequestLocalBlessingSelection(int offerIndex)
    {
        if (GetLocalBlessingOffers().ElementAtOrDefault(offerIndex) is { } offer)
            LocalPlayer!.RequestBlessingSelection(offer.Id);
    }

    public void RequestLocalRoleChange(HeroRoleId role)
    {
        if (LocalPlayer is { } player)
            player.RequestRoleChange(role);
        else if (Game is { ChoosingHero: true, NetworkReplicaActive: false }) // a lost party gives back the hero that it knows
            Game.Player.Configure(HeroRoleCatalog.Get(role)); // which the first message to the host will name
    }

    /// <returns>True when the order went to the host, which then gives it to everyone.</returns>
    public bool RequestLocalPartyCommand(NetworkPartyCommandKind kind, Vector3 position, Vector3 direction, EnemyAgent? target)
    {
        LocalPlayer?.RequestPartyCommand(kind, position, direction, target.Exists() ? target.Get<NetworkEnemyAgent>() : null);
        return LocalPlayer != null;
    }

    public void HandleBlessingSelection(CoopNetworkPlayer player, BlessingId requested) => Blessings.HandleBlessingSelection(player, requested);

    /// <summary>A role is free to choose before and after a run, and within one before the player's blessing of a round.</summary>
    public void HandleRoleChange(CoopNetworkPlayer player, HeroRoleId requested)
    {
        if ((Game.IsUnderWay && !Blessings.MayChoose(player)) || !player.ServerApproveRole(requested))
            return;
        if (Game.HasEnded)
            player.ServerClearRematchReady();
        App.Log.Info($"Network role change approved: {player.DisplayName}, {requested}.");
    }

    /// <summary>On the host, right after a hero was hurt.</summary>
    public void EvaluateNetworkPartyDefeat() => Defeat.Evaluate();
}
