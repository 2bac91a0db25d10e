namespace Pellwicks.Tovrin.NetParty;

/// <summary>The party's vote on the relic of a beaten room specialist, with the rules of counting it.</summary>
public record struct NetworkSpecialistRelicVoteState : INetRecord<NetworkSpecialistRelicVoteState>
{
    public const int NoVote = -1;
    public const int Offers = 3;

    private const int Slots = 3;
    private const ulong Nobody = NetworkManager.Nobody;

    public bool Active, Resolved;
    public EnemyArchetype Archetype;
    public BlessingId Offer0, Offer1, Offer2;

    /// <summary>The offer that the voter of the slot chose, or <see cref="NoVote"/>.</summary>
    public int Vote0, Vote1, Vote2;

    /// <summary>The offer that won, or <see cref="NoVote"/> while the vote is open.</summary>
    public int Winner;

    public int AppliedPlayers, Sequence, ResolvedCount;

    /// <summary>Client ids in ascending order, with <see cref="NetworkManager.Nobody"/> in an empty slot.</summary>
    public ulong Voter0, Voter1, Voter2;

    /// <summary>When the vote closes, and after that when its result is no longer shown, on the host's clock.</summary>
    public double Deadline;

    public readonly int VoterCount => CountSlots(leastVote: NoVote);
    public readonly int ResponseCount => CountSlots(leastVote: 0);

    /// <summary>The offer with most votes. Of equals the host's wins, or else the first.</summary>
    public static int ResolveWinner(int vote0, int vote1, int vote2, int hostVote)
    {
        var winner = 0;
        for (var offer = 1; offer < Offers; offer++)
            if (VotesFor(offer) > VotesFor(winner))
                winner = offer;
        return hostVote is >= 0 and < Offers && VotesFor(hostVote) == VotesFor(winner) ? hostVote : winner;

        int VotesFor(int offer) => ((ReadOnlySpan<int>)[vote0, vote1, vote2]).Count(offer);
    }

    /// <summary>The vote that follows this one. Each specialist puts another blessing first.</summary>
    public readonly NetworkSpecialistRelicVoteState Next(EnemyArchetype archetype, ReadOnlySpan<ulong> clientIds, double deadline)
    {
        ReadOnlySpan<BlessingId> relics = [BlessingId.VitalWeave, BlessingId.RiftEdge, BlessingId.Windstep];
        var first = relics.IndexOf(EnemyCatalog.Get(archetype).Specialist!.Blessing);
        Span<ulong> voters = [.. clientIds, Nobody, Nobody, Nobody];
        voters.Sort();
        return new()
        {
            Active = true, Archetype = archetype,
            Offer0 = relics[first], Offer1 = relics[(first + 1) % Offers], Offer2 = relics[(first + 2) % Offers],
            Vote0 = NoVote, Vote1 = NoVote, Vote2 = NoVote, Winner = NoVote,
            Voter0 = voters[0], Voter1 = voters[1], Voter2 = voters[2],
            Sequence = Sequence + 1, ResolvedCount = ResolvedCount, Deadline = deadline,
        };
    }

    public readonly BlessingId Offer(int index) => index switch { 0 => Offer0, 1 => Offer1, _ => Offer2 };

    /// <summary>The client's choice, or <see cref="NoVote"/>.</summary>
    public readonly int VoteOf(ulong clientId) => SlotOf(clientId) is >= 0 and var slot ? this[slot].Vote : NoVote;

    /// <summary>A later choice replaces an earlier one. False for somebody who is no voter.</summary>
    public bool TryVote(ulong clientId, int offerIndex)
    {
        if (!Active || offerIndex is < 0 or >= Offers || SlotOf(clientId) is not (>= 0 and var slot))
            return false;
        this[slot] = (clientId, offerIndex);
        return true;
    }

    /// <summary>Whoever has left loses slot and vote.</summary>
    public void KeepOnly(ReadOnlySpan<ulong> connectedClientIds)
    {
        for (var slot = 0; slot < Slots; slot++)
            if (!connectedClientIds.Contains(this[slot].Voter))
                this[slot] = (Nobody, NoVote);
    }

    public readonly bool ShouldResolve(double serverTime) => Active && (serverTime >= Deadline || ResponseCount == VoterCount);

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Active);
        wire.Value(ref Resolved);
        wire.Value(ref Archetype);
        wire.Value(ref Offer0);
        wire.Value(ref Offer1);
        wire.Value(ref Offer2);
        wire.Value(ref Vote0, NoVote, Offers - 1);
        wire.Value(ref Vote1, NoVote, Offers - 1);
        wire.Value(ref Vote2, NoVote, Offers - 1);
        wire.Value(ref Winner, NoVote, Offers - 1);
        wire.Value(ref AppliedPlayers);
        wire.Value(ref Sequence);
        wire.Value(ref ResolvedCount);
        wire.Value(ref Voter0);
        wire.Value(ref Voter1);
        wire.Value(ref Voter2);
        wire.Value(ref Deadline);
    }

    private (ulong Voter, int Vote) this[int slot]
    {
        readonly get => slot switch { 0 => (Voter0, Vote0), 1 => (Voter1, Vote1), _ => (Voter2, Vote2) };
        set
        {
            if (slot == 0)
                (Voter0, Vote0) = value;
            else if (slot == 1)
                (Voter1, Vote1) = value;
            else
                (Voter2, Vote2) = value;
        }
    }

    private readonly int SlotOf(ulong clientId) => clientId == Nobody ? -1 : ((ReadOnlySpan<ulong>)[Voter0, Voter1, Voter2]).IndexOf(clientId);

    private readonly int CountSlots(int leastVote)
    {
        var count = 0;
        for (var slot = 0; slot < Slots; slot++)
            if (this[slot].Voter != Nobody && this[slot].Vote >= leastVote)
                count++;
        return count;
    }
}
