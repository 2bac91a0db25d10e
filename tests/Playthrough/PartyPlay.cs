namespace Pellwicks.Tovrin.Playthrough;

/// <summary>
/// A party that plays a run, and perhaps a second one: all of it in this process on a line in memory, or one member in real
/// time over the real network.
/// </summary>
internal sealed class PartyPlay(Options options, Record record) : IDisposable
{
    private const float FrameSeconds = 1f / 60f;
    private const float SecondsToSettle = 1f; // for the last messages to arrive
    private const float MostSecondsToLinger = 60f;

    private readonly List<Peer> peers = [];
    private readonly FrameLimit? realTime = options.IsRealTime ? new() : null;
    private readonly Dictionary<string, int> hitsRefused = [];
    private string? folder;
    private int hitsSent;
    private Fault? fault;

    /// <summary>Those who are still there.</summary>
    public IReadOnlyList<Peer> Peers => peers;

    public void Play()
    {
        Gather();
        try
        {
            PlayRun();
            if (options.HasRematch)
            {
                foreach (var peer in peers)
                    peer.Player.Follow(peer.Gathering.Rematch());
                PlayRun();
            }

            if (options.IsRealTime && peers[0].IsHost)
                AwaitGuestsLeaving(peers[0].Player);
        }
        finally
        {
            Sum();
        }
    }

    /// <summary>Ends a member's game.</summary>
    public void Remove(Peer peer)
    {
        CountHits(peer);
        peers.Remove(peer);
        peer.Dispose();
    }

    /// <summary>Starts a removed guest's game anew, on its machine and its files.</summary>
    public void Restart(Peer gone, string address)
    {
        var again = Add(gone.Player.Name, gone.Player.App.Options with { StartDate = new(peers[0].Player.App.Clock.UtcTicks) });
        again.Player.Follow(again.Gathering.Join(address, HeroRoleId.Ridu));
    }

    public void Dispose()
    {
        foreach (var peer in peers)
            peer.Dispose();
        if (folder != null)
            Directory.Delete(folder, recursive: true);
    }

    private void Gather()
    {
        if (options.JoinAddress is { } address)
        {
            var guest = Add("guest", new());
            guest.Player.Follow(guest.Gathering.Join(address, options.Role));
            return;
        }

        var line = options.IsRealTime ? null : new MemoryLine(options.Seed) { RoundTripSeconds = options.LagMs / 1000f,
            Loss = options.LossPercent / 100f };
        var host = Add("host", line == null ? new() : MachineOn(line));
        host.Player.Follow(host.Gathering.Host(options.Players));
        if (line == null)
            return;

        if (options.Fault is { } kind)
            fault = new(kind, options, this);
        if (options.Fault == FaultKind.RestartGuest)
            folder = Directory.CreateTempSubdirectory("tovrin-").FullName;
        for (var number = 1; number < options.Players; number++)
        {
            var guest = Add($"guest {number}", MachineOn(line) with { DataFolder = folder == null ? null : Path.Combine(folder, $"{number}") });
            guest.Player.Follow(guest.Gathering.Join(host.Machine!.Address, (HeroRoleId)(((int)options.Role + number) % HeroRoleCatalog.All.Count)));
        }
    }

    private AppOptions MachineOn(MemoryLine line) => new() { FixedStep = FrameSeconds, Seed = peers.Count + 1, Machine = line.AddMachine() };

    private Peer Add(string name, AppOptions machine)
    {
        var isLookedAt = options.IsRealTime || name == "guest 1";
        peers.Add(new(Player.Start(machine, options, isLookedAt ? record.Moments : null, name), options));
        return peers[^1];
    }

    private void PlayRun()
    {
        while (!peers.TrueForAll(static peer => peer.Player.IsDone) || fault is { IsOver: false })
            Step();
        for (var frames = SecondsToSettle / FrameSeconds; frames > 0; frames--)
            Step();

        if (peers.DistinctBy(static peer => (peer.Game.Phase, peer.Game.Shards, peer.Game.DefeatedEnemies, peer.Game.RouteHistory)).Count() > 1)
            throw new StuckException("The peers disagree about the run.");
        if (!options.IsRealTime && peers.Find(peer => peer.Player.Session.ConnectedPlayers != peers.Count) is { } apart)
            throw new StuckException($"{apart.Player.Name} ends in a party of {apart.Player.Session.ConnectedPlayers}.");
        foreach (var peer in peers)
            peer.CheckPay();
    }

    /// <summary>A real host that quit first would end the run of a slower guest.</summary>
    private void AwaitGuestsLeaving(Player host)
    {
        host.Follow(host.WaitUntil(() => host.Session.ConnectedPlayers <= 1, MostSecondsToLinger));
        while (!host.IsDone)
            Step();
    }

    private void Step()
    {
        foreach (var peer in peers)
            peer.Player.Step();
        fault?.Step();
        realTime?.Wait((int)MathF.Round(1f / FrameSeconds));
    }

    private void CountHits(Peer peer)
    {
        var counters = peer.Player.Ask(static () => EnemyCounters.Shared);
        hitsSent += counters.HitsSent;
        foreach (var (code, count) in counters.HitsRefused)
            hitsRefused[code] = hitsRefused.GetValueOrDefault(code) + count;
    }

    private void Sum()
    {
        (peers.Find(static peer => peer.IsHost) ?? peers[0]).Player.Sum(record);
        peers.ForEach(CountHits);
        record.WorstFrames = peers.Select(static peer => peer.Player.WorstFrames).FirstOrDefault(static frames => frames != null);
        record.Peers = [.. peers.Select(static peer => peer.Record)];
        record.Counters = options.WantsCounters ? peers.ToDictionary(static peer => peer.Player.Name, static peer => peer.Counters) : null;
        (record.HitsSent, record.HitsRefused, record.RecoverySeconds) = (hitsSent, hitsRefused, fault?.RecoverySeconds);
        if (peers.FindLast(static peer => !peer.IsHost) is { Machine: { } machine })
            record.BytesPerSecond = Math.Round(machine.BytesReceived / peers[0].Player.Now);
    }
}
