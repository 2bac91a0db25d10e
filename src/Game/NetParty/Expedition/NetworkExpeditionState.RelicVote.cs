/*
 * Runs the party's vote on a relic and hands the winning blessing to the players. The host opens a
 * vote, and ballots reach RegisterSpecialistRelicVote either directly from the host's player or by
 * message from a guest. StepRelicVote then decides whether the vote is over, and
 * ResolveSpecialistRelicVote applies the winner and publishes the result. The vote and the packed
 * party boons are networked values that this code changes on the host, while ShowRelicVoteResult
 * reacts to a newly resolved vote.
 */
namespace Pellwicks.Tovrin.NetParty;

// The vote on a beaten specialist's relic, and the boons that the whole party has won by it.
public sealed partial class NetworkExpeditionState
{
    private const double VoteSeconds = 8;
    /// <summary>
    /// Added to the time of resolving to give the new Deadline, and subtracted again in
    /// ShowRelicVoteResult to find that time. Both places must use the same value.
    /// </summary>
    private const double VoteResultSeconds = 2.4;

    private record struct RelicBallot(int Sequence, int OfferIndex) : INetRecord<RelicBallot>
    {
        /// <summary>
        /// Declared as fields in place of the record's generated properties, because Serialize
        /// passes them by ref and a property cannot be passed so.
        /// </summary>
        public int Sequence = Sequence, OfferIndex = OfferIndex;

        public void Serialize(NetBuffer wire)
        {
            wire.Compact(ref Sequence);
            wire.Compact(ref OfferIndex);
        }
    }

    /// <summary>The blessings that the whole party won, packed: see <see cref="NetworkHeroBuildCodec"/>.</summary>
    public uint SpecialistPartyBoonCode => specialistPartyBoonCode.Value;

    public NetworkSpecialistRelicVoteState SpecialistRelicVote => specialistRelicVote.Value;
    /// <summary>
    /// Counts down to the end of the voting, and after resolving to the end of the result, since
    /// Deadline is set anew then.
    /// </summary>
    public float SpecialistRelicVoteRemaining => ServerRemaining(SpecialistRelicVote.Deadline);
    public int SpecialistRelicVoterCount => SpecialistRelicVote.VoterCount;
    public int SpecialistRelicResponseCount => SpecialistRelicVote.ResponseCount;

    /// <summary>The offer that this player chose, or -1.</summary>
    public int LocalSpecialistRelicVoteChoice => SpecialistRelicVote.VoteOf(Manager?.LocalClientId ?? NetworkManager.Nobody);

    /// <summary>Opens the vote for everybody who is connected.</summary>
    public bool BeginSpecialistRelicVote(EnemyArchetype archetype)
    {
        // Only an archetype with a specialist entry has a vote, and an open vote is not replaced.
        // A resolved one does not stand in the way, even while its result is still showing.
        if (!IsServer || EnemyCatalog.Get(archetype).Specialist == null || SpecialistRelicVote.Active)
            return false;
        specialistRelicVote.Value = SpecialistRelicVote.Next(archetype, Manager!.ConnectedClientIds, ServerTime + VoteSeconds);
        return true;
    }

    /// <summary>Closes a vote that the former host left open, with the choices made so far.</summary>
    public void SettleRelicVote(in NetworkSpecialistRelicVoteState vote)
    {
        // Resolves the vote passed in, not the stored one, and without waiting for its deadline.
        if (IsServer && vote.Active)
            ResolveSpecialistRelicVote(vote);
    }

    /// <summary>This player's choice, on any peer.</summary>
    public bool SubmitSpecialistRelicVote(int offerIndex)
    {
        if (!IsSpawned || offerIndex is < 0 or >= NetworkSpecialistRelicVoteState.Offers)
            return false;
        if (IsServer)
            return RegisterSpecialistRelicVote(NetworkManager.HostClientId, offerIndex);
        // For a guest, true means only that the ballot was sent; the host may still turn it down.
        submitSpecialistRelicVoteRpc.Send(new(SpecialistRelicVote.Sequence, offerIndex));
        return true;
    }

    /// <summary>Gives a player the party's boons that it lacks, and answers how many stacks that were.</summary>
    public int ServerReconcileSpecialistPartyBoons(CoopNetworkPlayer player)
        => IsServer && player.IsSpawned ? player.ServerReconcilePartyBoons(SpecialistPartyBoonCode) : 0;

    private void OnRelicBallot(RelicBallot ballot, ulong sender)
    {
        // A ballot that arrives after the next vote has opened names the old Sequence and is
        // dropped, so it cannot count for a different offer.
        if (ballot.Sequence == SpecialistRelicVote.Sequence)
            RegisterSpecialistRelicVote(sender, ballot.OfferIndex);
    }

    private bool RegisterSpecialistRelicVote(ulong clientId, int offerIndex)
    {
        var vote = SpecialistRelicVote;
        if (!vote.TryVote(clientId, offerIndex))
            return false;
        // Stored before the step, because StepRelicVote starts from the stored vote. Stepping at
        // once lets this ballot end the vote without waiting for a later step.
        specialistRelicVote.Value = vote;
        StepRelicVote();
        return true;
    }

    private void StepRelicVote()
    {
        if (SpecialistRelicVote is not { Active: true } vote)
            return;
        // Comes before ShouldResolve, so that the decision rests on those who are still connected.
        vote.KeepOnly(Manager!.ConnectedClientIds);
        specialistRelicVote.Value = vote;
        if (vote.ShouldResolve(ServerTime))
            ResolveSpecialistRelicVote(vote);
    }

    private void ResolveSpecialistRelicVote(NetworkSpecialistRelicVoteState vote)
    {
        var winner = NetworkSpecialistRelicVoteState.ResolveWinner(vote.Vote0, vote.Vote1, vote.Vote2, vote.VoteOf(NetworkManager.HostClientId));
        // Applied before the result is written, so that AppliedPlayers is published together with
        // the winner.
        var applied = ApplySpecialistPartyBoon(vote.Offer(winner));
        // Resolved at server time 100, the vote gets the Deadline 102.4. The raised ResolvedCount
        // is what ShowRelicVoteResult watches for.
        specialistRelicVote.Value = vote = vote with
        {
            Active = false, Resolved = true, Winner = winner, AppliedPlayers = applied,
            ResolvedCount = vote.ResolvedCount + 1, Deadline = ServerTime + VoteResultSeconds,
        };
        App.Log.Info($"[ServerSpecialistRelicVote] sequence={vote.Sequence} archetype={vote.Archetype} votes={vote.Vote0}/{vote.Vote1}/{vote.Vote2} "
            + $"winner={winner}/{vote.Offer(winner)} applied={applied} resolved={vote.ResolvedCount}");
    }

    /// <returns>How many players gained a stack.</returns>
    private int ApplySpecialistPartyBoon(BlessingId blessing)
    {
        // If the stack cannot be added, the party's code stays as it is and the vote still
        // resolves, with 0 players.
        if (!NetworkHeroBuildCodec.TryAddStack(SpecialistPartyBoonCode, blessing, HeroRoleId.Ridu, out var code)) // relics fit every role
            return 0;
        // Must be stored before the loop, since ServerReconcileSpecialistPartyBoons reads the
        // party's code from here.
        specialistPartyBoonCode.Value = code;
        var applied = 0;
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (ServerReconcileSpecialistPartyBoons(player) > 0)
                applied++;
        return applied;
    }

    private void ShowRelicVoteResult(NetworkSpecialistRelicVoteState previous, NetworkSpecialistRelicVoteState vote)
    {
        // Changes that only add ballots leave ResolvedCount alone and show nothing. The age is
        // measured from the moment of resolving: 102.4 - 2.4 gives 100.
        if (vote.ResolvedCount > previous.ResolvedCount)
            SpecialistRelicBoonPresentation.Present(Owner.Id, vote, AgeOf(vote.Deadline - VoteResultSeconds));
    }
}
