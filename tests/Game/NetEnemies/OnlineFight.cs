namespace Pellwicks.Tovrin.Tests.NetEnemies;

/// <summary>A party on a bad line in a room that holds only the enemies that a test puts there. Ridu hosts Zidu and Nox.</summary>
public sealed class OnlineFight : IDisposable
{
    public OnlineFight(int players = 3, float roundTripSeconds = 0.15f, float loss = 0.05f, AppOptions? lastGuest = null)
    {
        Party = new OnlineParty(players, roundTripSeconds, loss, lastGuest).Begin();
        Host.Do(static host => host.Game.Enemies.ToList().ForEach(static enemy => enemy.Owner.Destroy()));
        Place(new(0f, 1f, -1f), new(-4f, 1f, 0f), new(4f, 1f, 0f));
    }

    public OnlineParty Party { get; }
    public OnlineParty.Member Host => Party[0];
    public OnlineParty.Member Zidu => Party[1];
    public OnlineParty.Member Nox => Party[2];
    public IEnumerable<OnlineParty.Member> Guests => Party.Members.Skip(1);

    /// <summary>Heals the standing heroes after every frame.</summary>
    public bool KeepsHeroesStanding { get; set; } = true;

    /// <summary>Puts each player's hero somewhere, and waits until the host knows.</summary>
    public void Place(params Vector3[] places)
    {
        foreach (var (member, place) in Party.Members.Zip(places))
            member.Game.Player.Position = place;
        Run(seconds: 1f);
    }

    /// <summary>The host's enemy, once every guest has it too. It looks toward the heroes, and waits unless it fights.</summary>
    public NetworkEnemyAgent Add(
        EnemyArchetype archetype, Vector3 at, bool fights = false, EliteModifier elite = EliteModifier.None, float healthFactor = 1f)
    {
        var enemy = Host.Ask(host => host.Session.SpawnNetworkEnemy(at, archetype, 0f, elite, 1f))!;
        enemy.DifficultyMultiplier = healthFactor;
        Host.Do(_ => enemy.RunFirst()); // takes its health from it
        enemy.DifficultyMultiplier = 1f;
        (enemy.SpawnDelay, enemy.Rotation) = (float.MaxValue, Rotations.Look(-Vectors.Forward));
        var twin = enemy.Get<NetworkEnemyAgent>()!;
        Until(() => Guests.All(guest => guest.Session.Manager.FindObject(twin.NetworkObjectId) != null));
        enemy.SpawnDelay = fights ? 0f : float.MaxValue;
        return twin;
    }

    /// <summary>A boss that has just entered its last phase.</summary>
    public NetworkEnemyAgent AddLateBoss(EnemyArchetype archetype, bool fights = true)
    {
        var boss = Add(archetype, new(0f, 1f, 4.5f), fights);
        Strike(boss, 0.7f * EnemyCatalog.Get(archetype).Health, fromFront: false);
        return boss;
    }

    /// <summary>The host's hero deals this much.</summary>
    public void Strike(NetworkEnemyAgent enemy, float damage, bool fromFront = true, NetworkDamageKind kind = NetworkDamageKind.Basic)
        => Host.Do(_ => enemy.Agent.TakeDamage(damage, kind, 0, enemy.Position + enemy.Forward * (fromFront ? 2f : -2f)));

    /// <summary>A member's copy of the host's enemy.</summary>
    public static NetworkEnemyAgent Seen(OnlineParty.Member by, NetworkEnemyAgent enemy)
        => by.Session.Manager.FindObject(enemy.NetworkObjectId)!.Get<NetworkEnemyAgent>()!;

    public static SharedEnemyCounters CountersOf(OnlineParty.Member member) => member.Ask(static _ => EnemyCounters.Shared);

    public void Run(float seconds, Action? eachFrame = null)
    {
        for (var frames = (int)MathF.Round(seconds * 60f); frames > 0; frames--)
        {
            Party.Run(1f / 60f);
            Heal();
            eachFrame?.Invoke();
        }
    }

    public float Until(Func<bool> isSo, float atMost = 20f) => Party.Until(() =>
    {
        Heal();
        return isSo();
    }, atMost);

    public void Dispose() => Party.Dispose();

    public void Heal()
    {
        if (KeepsHeroesStanding)
            Host.Do(static _ => CoopNetworkPlayer.ActivePlayers.ForEach(static player => player.ApplyServerHealing(1f)));
    }
}
