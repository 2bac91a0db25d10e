/*
 * Declares the replicated values and the remote calls that join an owner, the host and the other
 * peers over one player. An owner's requests reach host parts such as Validator and Approvals, and
 * answers meant for the owner alone go to its mirror. The outcome that everybody may see stands in
 * Variables, which the properties of the twin read. The constructor must create the parts before
 * Calls, because the initializers there bind methods of those parts.
 */
namespace Pellwicks.Tovrin.NetParty;

// Everything of a hero that travels. The order of these lines is part of the protocol.
public sealed partial class CoopNetworkPlayer
{
    /// <summary>What the host writes and everybody reads. Times are the host's.</summary>
    internal sealed class Variables
    {
        public readonly NetVariable<HeroRoleId> RoleId = Variable(HeroRoleId.Ridu);
        public readonly NetVariable<PellwickCosmeticId> CosmeticId = Variable(PellwickCosmeticId.Origin);
        /// <summary>
        /// Zero or less means downed. On the host, a change that crosses zero publishes the fall or
        /// the rise, and a rise also clears the bleedout.
        /// </summary>
        public readonly NetVariable<float> Health = Variable(100f);
        public readonly NetVariable<double> GuardUntil = Variable(0.0);
        /// <summary>
        /// A grant never shortens a shield: at time 10 with an end of 12, one more second would
        /// give 11, so 12 stays.
        /// </summary>
        public readonly NetVariable<double> PartyShieldUntil = Variable(0.0);
        public readonly NetVariable<double> ReviveProtectionFrom = Variable(0.0);
        public readonly NetVariable<double> ReviveProtectionUntil = Variable(0.0);
        public readonly NetVariable<double> SkillReadyAt = Variable(0.0);

        /// <summary>
        /// Held from 0 to 1. One second of channelling adds 1 / 2.5 = 0.4, and idle work fades by
        /// 0.06 a second.
        /// </summary>
        public readonly NetVariable<float> ReviveProgress = Variable(0f);
        public readonly NetVariable<ulong> ReviveOwnerClientId = Variable(Nobody); // who revives this hero
        /// <summary>
        /// This is an object id, while the owner above is a client id, so the two must not be
        /// compared.
        /// </summary>
        public readonly NetVariable<ulong> RevivePresentationTargetId = Variable(Nobody); // whom this hero revives
        public readonly NetVariable<bool> ReviveApproaching = Variable(false);
        public readonly NetVariable<NetworkReviveInterruptionEvent> ReviveInterruption = EventVariable<NetworkReviveInterruptionEvent>();
        /// <summary>
        /// Zero means that no countdown runs, and the bleedout step then does nothing.
        /// </summary>
        public readonly NetVariable<double> DownedUntil = Variable(0.0);
        public readonly NetVariable<float> DownedDuration = Variable(0f);

        public readonly NetVariable<NetworkSurvivalEvent> Survival = EventVariable<NetworkSurvivalEvent>();
        public readonly NetVariable<NetworkDownedPresentationState> Downed = EventVariable<NetworkDownedPresentationState>();
        public readonly NetVariable<NetworkAttackPresentationState> Attack = EventVariable<NetworkAttackPresentationState>();
        public readonly NetVariable<NetworkDashPresentationState> Dash = EventVariable<NetworkDashPresentationState>();
        public readonly NetVariable<NetworkSkillPresentationState> Skill = EventVariable<NetworkSkillPresentationState>();
        /// <summary>
        /// A cast is pending while the sequence in Skill is above the one here.
        /// </summary>
        public readonly NetVariable<NetworkSkillReleaseState> SkillRelease = EventVariable<NetworkSkillReleaseState>();
        public readonly NetVariable<Vector3> ActionDirection = Variable(Vectors.Forward);
        /// <summary>
        /// Sequence 5 with action 2 is 5 * 256 + 2 = 1282, and the cast to byte in LastAction gives
        /// 2 again.
        /// </summary>
        public readonly NetVariable<int> ActionToken = Variable(0); // the last accepted action in the low byte, its sequence above

        /// <summary>
        /// Maximum health follows from this and the role, so a change here moves HealthFraction
        /// even if Health stays.
        /// </summary>
        public readonly NetVariable<uint> BuildCode = Variable(0u);
        public readonly NetVariable<FixedText64> UserId = Variable<FixedText64>();
        public readonly NetVariable<FixedText64> DisplayName = Variable<FixedText64>();
        public readonly NetVariable<int> RestoreRevision = Variable(0);
        public readonly NetVariable<int> BlessingSelectionToken = Variable(0);
        public readonly NetVariable<bool> PartyReady = Variable(true); // until the player says otherwise
        public readonly NetVariable<bool> RematchReady = Variable(false);
        public readonly NetVariable<bool> ResultLobbyOnly = Variable(false);

        /// <summary>
        /// Credit adds only amounts above zero to these three, and only on the host.
        /// </summary>
        public readonly NetVariable<float> ContributionDamage = Variable(0f);
        public readonly NetVariable<float> ContributionDefense = Variable(0f);
        public readonly NetVariable<int> ContributionControl = Variable(0);
    }

    /// <summary>The remote calls, each with the part that handles it.</summary>
    internal sealed class Calls(CoopNetworkPlayer p)
    {
        /// <summary>
        /// An unreliable message may be lost, so the handler cannot count on seeing each one.
        /// </summary>
        public readonly NetCall<SubmittedState> SubmitStateRpc = p.OwnerToHost<SubmittedState>(p.Validator.Submit, NetDelivery.Unreliable);
        public readonly NetCall<bool> SubmitReviveApproachRpc = p.OwnerToHost<bool>(p.Rescuer.SubmitApproach, NetDelivery.Unreliable);
        public readonly NetCall<PartyCommandRequest> RequestPartyCommandRpc = p.OwnerToHost<PartyCommandRequest>(p.Approvals.RequestCommand);
        public readonly NetCall<HeroRoleId> RequestRoleChangeRpc = p.OwnerToHost<HeroRoleId>(p.Approvals.RequestRole);
        public readonly NetCall<HeroRoleId> ApplyApprovedRoleRpc = p.HostToOwner<HeroRoleId>(p.mirror.ApplyRole);
        public readonly NetCall<bool> SetRematchReadyRpc = p.OwnerToHost<bool>(p.Approvals.SetRematchReady);
        public readonly NetCall<HeroRoleId> ApplyRematchRpc = p.HostToOwner<HeroRoleId>(p.mirror.ApplyRematch);
        public readonly NetCall<bool> SetPartyReadyRpc = p.OwnerToHost<bool>(p.Approvals.SetPartyReady);
        public readonly NetCall<BlessingId> RequestBlessingSelectionRpc = p.OwnerToHost<BlessingId>(p.Approvals.RequestBlessing);
        public readonly NetCall<ApprovedBlessing> ApplyApprovedBlessingRpc = p.HostToOwner<ApprovedBlessing>(p.mirror.ApplyBlessing);
        public readonly NetCall<PellwickCosmeticId> RequestCosmeticRpc = p.OwnerToHost<PellwickCosmeticId>(p.Approvals.SetCosmetic);
    }
}
