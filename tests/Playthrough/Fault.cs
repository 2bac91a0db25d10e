/*
 * Strikes a running party once with the chosen fault and measures how long it takes to become
 * whole. Step is to be called once per frame, since it adds up frame times: it first waits for the
 * moment, remembering the boss's recent states, then notes the heroes and strikes, and afterwards
 * watches the recovery. One second after the party is whole it compares heroes and boss with what
 * was noted. A lasting split or a loss ends in a StuckException.
 */
namespace Pellwicks.Tovrin.Playthrough;

internal enum FaultKind { KillHost, LeaveHost, CutGuest, RestartGuest }

/// <summary>Lets something go wrong in a party, waits until it is whole again, and checks that nobody has lost anything.</summary>
internal sealed class Fault(FaultKind kind, Options options, PartyPlay party)
{
    private const double CutSeconds = 8;
    private const double MostRecoverySeconds = 60;
    private const double OldestPlanSeconds = 2;
    private const double SecondsUntilRestored = 1; // after the party is whole, for the last restore to reach its owner
    private const float HealthTolerance = 0.011f; // a plan is renewed for every percent of a boss's health

    private readonly Dictionary<string, (HeroRoleId Role, uint Build)> heroes = [];
    private readonly Queue<(double Time, float Health, int Phase)> bossStates = [];
    private double now;
    private double? runStart;
    private double? struckAt;
    /// <summary>
    /// Set while the fault still has a step to come: a host on its way out, or a guest to be
    /// reconnected. Recovery is not recognised until it is null again.
    /// </summary>
    private Peer? victim;

    /// <summary>From the fault until all who remain are in one session and can play.</summary>
    public double? RecoverySeconds { get; private set; }

    public bool IsOver { get; private set; }

    /// <summary>
    /// Exactly one host rules out a party that split in two. After one of three is killed, both
    /// others must count 2 connected players.
    /// </summary>
    private bool IsWhole => party.Peers.Count(static peer => peer.IsHost) == 1 && party.Peers.All(peer
        => peer.Twin != null && peer.Player.Session is { IsRecoveryInputLocked: false } session && session.ConnectedPlayers == party.Peers.Count);

    private EnemyAgent? Boss => party.Peers.FirstOrDefault(static peer => peer.IsHost)?.Game.Enemies.Find(static enemy => enemy.IsBoss);

    public void Step()
    {
        // Summing the deltas keeps the time running on when the first peer is removed and another
        // game's clock takes its place.
        now += party.Peers[0].Player.App.Clock.UnscaledDelta;
        if (struckAt is not { } since)
            AwaitMoment();
        else if (!IsOver)
            AwaitRecovery(now - since);
    }

    private void AwaitMoment()
    {
        if (party.Peers[0].Game.IsUnderWay)
            runStart ??= now;
        if (Boss is { } boss)
            bossStates.Enqueue((now, boss.AuthoritativeHealthFraction, boss.BossPhase));
        // The front of the queue is thus the oldest state of the last 2 s: at 50 s, what was seen
        // before 48 s is gone. Recording ends with the strike, so the front stays a state from
        // before the fault.
        while (bossStates.TryPeek(out var oldest) && now - oldest.Time > OldestPlanSeconds)
            bossStates.Dequeue();
        // Before the run has begun runStart is null, the comparison is false, and nothing strikes.
        if (!(now - runStart >= options.FaultAt))
            return;

        struckAt = now;
        // Must precede the strike, which may take twins away. Names are the keys, so that a
        // restarted guest is still found.
        foreach (var peer in party.Peers)
            heroes[peer.Player.Name] = (peer.Twin!.RoleId, peer.Twin.BuildCode);
        options.Log.WriteLine($"{now,7:0.00} {kind} in room {party.Peers[0].Game.Wave}, {MomentOf(party.Peers[0])}");
        Strike();
    }

    /// <summary>
    /// The order matters, from the special to the general: a finisher or a vote would otherwise be
    /// logged as a mere boss phase.
    /// </summary>
    private string MomentOf(Peer host) => host.Game switch
    {
        { IsFightOn: false } game => $"{game.Phase}",
        { IsBossFinisherActive: true } => "finisher",
        { IsBossVictorySequencePlaying: true } => "boss's end",
        _ when host.Player.Ask(static () => NetworkExpeditionState.Active!.SpecialistRelicVote.Active) => "vote",
        _ => Boss is { } boss ? $"boss phase {boss.BossPhase}" : "fight",
    };

    private void Strike()
    {
        var host = party.Peers[0];
        // With three peers, seed 4 picks index 1 and seed 5 index 2. There must be at least two
        // peers, or the remainder divides by zero.
        var guest = party.Peers[1 + options.Seed % (party.Peers.Count - 1)]; // the successor or the other one
        switch (kind)
        {
            case FaultKind.KillHost:
                Kill(host);
                break;
            case FaultKind.LeaveHost:
                victim = host;
                // Leaving is a script that takes its time, so the host stays among the peers until
                // AwaitRecovery sees that it is done.
                host.Player.Follow(host.Gathering.Leave());
                break;
            case FaultKind.CutGuest:
                victim = guest;
                guest.Machine!.IsCut = true;
                break;
            default:
                Kill(guest);
                // Kill has cut the machine's line, which must be restored before the new game
                // tries to reach the host.
                guest.Machine!.IsCut = false;
                party.Restart(guest, host.Machine!.Address);
                break;
        }
    }

    private void Kill(Peer peer)
    {
        peer.Machine!.IsCut = true; // so that it says no goodbye
        party.Remove(peer);
    }

    private void AwaitRecovery(double seconds)
    {
        if (kind == FaultKind.LeaveHost && victim is { Player.IsDone: true })
        {
            party.Remove(victim);
            victim = null;
        }
        else if (kind == FaultKind.CutGuest && victim != null && seconds >= CutSeconds)
        {
            victim.Machine!.IsCut = false;
            victim = null;
        }

        // Kept from the first whole moment and counted from the strike, so for a cut guest it
        // includes the 8 s without a line.
        if (RecoverySeconds == null && victim == null && IsWhole)
            RecoverySeconds = Math.Round(seconds, 2);
        if (RecoverySeconds == null && seconds > MostRecoverySeconds)
            throw new StuckException("The party did not recover: " + string.Join(", ", party.Peers.Select(static peer
                => $"{peer.Player.Name} is in a party of {peer.Player.Session.ConnectedPlayers} ({peer.Player.Session.SessionNotice})")));
        // While RecoverySeconds is null this comparison is false and the wait goes on. A recovery
        // at 12.4 s is checked from 13.4 s.
        if (!(seconds >= RecoverySeconds + SecondsUntilRestored))
            return;

        IsOver = true;
        CheckHeroes();
        CheckBoss();
    }

    private void CheckHeroes()
    {
        foreach (var peer in party.Peers)
        {
            var (role, build) = heroes[peer.Player.Name];
            var hero = peer.Game.Player;
            // More stacks than before are accepted, because the run goes on meanwhile and may
            // grant blessings; fewer are a loss.
            if (hero.Role.Id != role || BlessingCatalog.All.Any(blessing
                => hero.GetBlessingStacks(blessing.Id) < NetworkHeroBuildCodec.GetStacks(build, blessing.Id)))
                throw new StuckException($"{peer.Player.Name} was {role} with {NetworkHeroBuildCodec.Summary(build)}, and is {hero.Role.Id} with {hero.BuildSummary}.");
        }
    }

    private void CheckBoss()
    {
        // Compares only if a boss was seen shortly before the fault and one is there now. From 50
        // % health, 51 % passes and 52 % throws; less health or a later phase is normal progress.
        if (bossStates.TryPeek(out var was) && Boss is { } boss
            && (boss.AuthoritativeHealthFraction > was.Health + HealthTolerance || boss.BossPhase < was.Phase))
            throw new StuckException($"The boss had {was.Health:P0} in phase {was.Phase} shortly before the fault, "
                + $"and has {boss.AuthoritativeHealthFraction:P0} in phase {boss.BossPhase} after it.");
    }
}
