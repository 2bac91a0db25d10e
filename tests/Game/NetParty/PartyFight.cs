using Member = Pellwicks.Tovrin.Tests.OnlineParty.Member;

namespace Pellwicks.Tovrin.Tests.NetParty;

/// <summary>Ridu hosts, Zidu and Nox have joined over a bad line, and all three stand in an empty room.</summary>
public sealed class PartyFight : IDisposable
{
    /// <summary>Seconds in which anything has gone from one peer to another and back, resends included.</summary>
    public const float Settle = 0.6f;

    /// <param name="loses">False where a test follows one unreliable message.</param>
    public PartyFight(bool loses = true)
    {
        Party = new OnlineParty(players: 3, roundTripSeconds: 0.15f, loss: loses ? 0.05f : 0f).Begin();
        EmptyRoom();
    }

    public OnlineParty Party { get; }
    public IReadOnlyList<Member> Members => Party.Members;
    public Member Host => Party.Host;
    public Member Ridu => Party[0];
    public Member Zidu => Party[1];
    public Member Nox => Party[2];

    public void Run(float seconds) => Party.Run(seconds);

    public void Frame() => Party.Run(1f / 60f);

    public float Until(Func<bool> isSo, float atMost = 5f) => Party.Until(isSo, atMost);

    /// <summary>Takes enemies and goal out of a run that has just begun, and waits until the heroes can be hurt.</summary>
    public void EmptyRoom()
    {
        Host.Do(_ =>
        {
            Host.Game.Get<EncounterObjectiveController>()!.Enabled = false;
            foreach (var enemy in Host.Game.Enemies.ToArray())
                enemy.Owner.Destroy();
            Host.Game.Enemies.Clear();
        });
        Until(() => Host.Game.IsFightOn && !Host.Game.IsSpawnProtected, atMost: 10f);
    }

    /// <summary>Puts a hero somewhere, and waits until everybody sees it there.</summary>
    public void Place(Member member, float x, float z)
    {
        var place = new Vector3(x, 1f, z);
        member.Do(_ => member.Hero.Position = place);
        Until(() => Members.All(peer => peer.Ask(_ => Vector3.Distance(peer.TwinOf(member)!.Position, place) < 0.03f)));
    }

    public void Hurt(Member member, float damage) => Host.Do(_ => Host.TwinOf(member)!.ApplyServerDamage(damage, Vector3.Zero));

    /// <summary>An enemy that stands still, once every peer has it.</summary>
    public EnemyAgent AddEnemy(float x, float z)
    {
        Host.Do(_ => Host.Session.SpawnNetworkEnemy(new(x, 1f, z), EnemyArchetype.Chaser, 1000f, EliteModifier.None, 500f));
        Run(Settle);
        return Host.Game.Enemies[^1];
    }

    public void Dispose() => Party.Dispose();
}
