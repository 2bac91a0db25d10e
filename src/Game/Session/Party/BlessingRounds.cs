namespace Pellwicks.Tovrin.Session;

/// <summary>The blessing choice of a party. Every peer rolls the same offers for a player, and the host checks each choice against them.</summary>
internal sealed class BlessingRounds(NetworkSessionLauncher session)
{
    private const int Offers = 3;
    private const int OfferSalt = 5000;
    private const float LongestHoldSeconds = 15f;

    private readonly List<string> awaited = [];
    private double holdUntil;
    private (int Seed, int Wave, HeroRoleId Role, uint Build)? offersKey;
    private BlessingDefinition[] offers = [];

    /// <summary>A player who holds it has chosen in this round. Never 0, which is what everybody starts with.</summary>
    public int BlessingRoundToken => unchecked(Game.Wave + Game.RunSeed * 31) is not 0 and var token ? token : int.MinValue;

    /// <summary>Those who have chosen and are ready.</summary>
    public int PlayersDone
    {
        get
        {
            var done = 0;
            foreach (var player in CoopNetworkPlayer.ActivePlayers)
                done += player.PartyReady && player.BlessingSelectionToken == BlessingRoundToken ? 1 : 0;
            return done;
        }
    }

    /// <summary>Those who choose: everybody here, and on a new host also those who are on their way to it.</summary>
    public int Players => CoopNetworkPlayer.ActivePlayers.Count + awaited.Count;

    private TovrinGame Game => session.Game;

    public BlessingDefinition[] OffersFor(CoopNetworkPlayer player)
    {
        var key = (Game.RunSeed, Game.Wave, player.RoleId, player.BuildCode);
        if (offersKey == key)
            return offers;

        var salt = OfferSalt + (int)player.RoleId * 17 + Game.Wave * 131 + NetworkHeroBuildCodec.TotalStacks(player.BuildCode);
        offersKey = key;
        return offers = BlessingCatalog.RollNetworkOffers(
            player.RoleId, NetworkHeroBuildCodec.DecodeDictionary(player.BuildCode), Offers, Game.CreateSeededRandom(salt));
    }

    public bool MayChoose(CoopNetworkPlayer player) => Game.ShowUpgradeChoices && player.BlessingSelectionToken != BlessingRoundToken;

    public void HandleBlessingSelection(CoopNetworkPlayer player, BlessingId requested)
    {
        if (MayChoose(player) && OffersFor(player).Any(offer => offer.Id == requested) && player.ServerApproveBlessing(requested, BlessingRoundToken))
            session.App.Log.Info($"Network blessing approved: {player.DisplayName}, wave {Game.Wave}, {requested}.");
    }

    /// <summary>Keeps a round open for players who are on their way to a new host, and would else miss their blessing.</summary>
    public void HoldFor(IEnumerable<string> userIds)
    {
        awaited.Clear();
        awaited.AddRange(userIds);
        holdUntil = session.Clock.UnscaledTime + LongestHoldSeconds;
    }

    /// <summary>On the host: closes the round once everybody has chosen.</summary>
    public void Step()
    {
        var players = CoopNetworkPlayer.ActivePlayers;
        foreach (var player in players)
            awaited.Remove(player.UserId);
        if (session.Clock.UnscaledTime >= holdUntil)
            awaited.Clear();

        if (Game.ShowUpgradeChoices && players.Count > 0 && PlayersDone == Players)
            Game.CompleteNetworkBlessingSelection();
    }
}
