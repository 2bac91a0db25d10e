namespace Pellwicks.Tovrin.Playthrough;

/// <summary>One member of a party: a player with its own game, and what it knows of playing and gathering.</summary>
internal sealed class Peer : IDisposable
{
    private readonly int shardsAtFirst;
    private readonly CounterTotals? counters;
    private int shardsEarned;

    public Peer(Player player, Options options)
    {
        Player = player;
        Expedition = new(player, options);
        Gathering = new(player, Expedition, options);
        shardsAtFirst = BankedShards;
        counters = options.WantsCounters ? player.Ask(static () => new CounterTotals()) : null;
    }

    public Player Player { get; }
    public Expedition Expedition { get; }
    public Gathering Gathering { get; }
    public TovrinGame Game => Player.Game;
    public bool IsHost => Player.Session.IsHost;
    public MemoryMachine? Machine => Player.App.Options.Machine;
    public CoopNetworkPlayer? Twin => Game.Party.OwnTwin;

    public PeerRecord Record
        => new($"{Game.Player.Role.Id}", Playthrough.Record.ResultOf(Game), Game.Shards, Game.DefeatedEnemies, BankedShards - shardsAtFirst);

    public SortedDictionary<string, double>? Counters => Player.Ask(() => counters?.Collect(Game));

    private int BankedShards => Player.Ask(static () => MetaProgression.BankedShards);

    /// <summary>Whoever took part in a run that has ended has its shards in the save, once.</summary>
    public void CheckPay()
    {
        if (!Game.HasEnded || !Expedition.HasTakenPart)
            return;
        shardsEarned += Game.Shards + MetaProgression.GetAscendantRelicReward(Game.DifficultyId, Game.IsRunComplete);
        if (Record.PaidShards != shardsEarned)
            throw new StuckException($"{Player.Name} was paid {Record.PaidShards} shards instead of {shardsEarned}.");
    }

    public void Dispose() => Player.App.Dispose();
}
