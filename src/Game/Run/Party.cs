namespace Pellwicks.Tovrin.Run;

/// <summary>
/// Everybody who fights on the players' side. In a session this player exists twice, as the hero and as its networked twin;
/// the lists here name each person once. Their order is the hero, the companions, then the other players as they joined.
/// </summary>
public sealed class Party(PlayerHero hero, List<CoopCompanion> companions)
{
    private readonly PlayerHero hero = hero;
    private readonly List<CoopCompanion> companions = companions;
    private readonly List<CoopNetworkPlayer> twins = CoopNetworkPlayer.ActivePlayers;

    /// <summary>Everybody, fallen or not. This player is the hero.</summary>
    public Roster Members => new(this, standingOnly: false, ownTwin: null);

    /// <summary>Those of <see cref="Members"/> who are on their feet.</summary>
    public Roster Standing => new(this, standingOnly: true, ownTwin: null);

    /// <summary>Those whom an attack on an area can hit. On a host this player is the twin, which is judged like every guest's.</summary>
    public Roster Combatants => new(this, standingOnly: true, HostTwin);

    /// <summary>This player's twin, in a session.</summary>
    public CoopNetworkPlayer? OwnTwin
    {
        get
        {
            foreach (var twin in twins)
                if (twin.IsOwner)
                    return twin;
            return null;
        }
    }

    /// <summary>This player's twin while this machine hosts: it then decides about the hero's health.</summary>
    public CoopNetworkPlayer? HostTwin => OwnTwin is { IsServer: true } twin ? twin : null;

    public bool IsAnyoneStanding => Standing.MoveNext();

    /// <summary>The member as the session knows it. Companions, and a hero played alone, have no twin.</summary>
    public CoopNetworkPlayer? TwinOf(IPartyMember? member) => member == hero ? OwnTwin : member as CoopNetworkPlayer;

    /// <summary>The entry of <see cref="Members"/> for a twin.</summary>
    public IPartyMember MemberOf(CoopNetworkPlayer twin) => twin.IsOwner ? hero : twin;

    /// <summary>The member nearest to a point, fallen or not. The earlier one wins a tie.</summary>
    /// <param name="role">Only members of this role count.</param>
    public IPartyMember? Nearest(Vector3 point, HeroRoleId? role = null)
    {
        IPartyMember? nearest = null;
        var best = float.MaxValue;
        foreach (var member in Members)
            if ((role == null || member.RoleId == role) && Vector3.DistanceSquared(member.JudgedPosition, point) is var distance && distance < best)
                (nearest, best) = (member, distance);
        return nearest;
    }

    /// <summary>A walk through the party for <c>foreach</c>. It allocates nothing, and the party may change meanwhile.</summary>
    public struct Roster(Party party, bool standingOnly, CoopNetworkPlayer? ownTwin)
    {
        private int next;

        public IPartyMember Current { get; private set; } = null!;

        public readonly Roster GetEnumerator() => this;

        public bool MoveNext()
        {
            while (next <= party.companions.Count + party.twins.Count)
            {
                var member = At(next++);
                if (member.IsPresent() && !(standingOnly && member.IsDowned))
                {
                    Current = member;
                    return true;
                }
            }

            return false;
        }

        private readonly IPartyMember? At(int index)
        {
            if (index-- == 0)
                return ownTwin != null ? ownTwin : party.hero;
            if (index < party.companions.Count)
                return party.companions[index];
            return party.twins[index - party.companions.Count] is { IsOwner: false } other ? other : null;
        }
    }
}
