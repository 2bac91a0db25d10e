/*
 * Gathers the state that the host replicates for one enemy into a set of network variables, which
 * the agent holds as Replicated. ConfigureAndSpawn fills the first group before the object spawns,
 * and ApplyConfiguration reads it once the enemy has spawned. From then on the host rewrites the
 * vitals in each LateStep and assigns a new record for an event. Guests receive changes through
 * the handlers that Subscribe hooks up, after which Replay hands the values already present to the
 * presenters.
 */
namespace Pellwicks.Tovrin.NetEnemies;

public sealed partial class NetworkEnemyAgent
{
    /// <summary>
    /// Everything that the host tells about one enemy. The order is each variable's identity on the wire. An event carries a
    /// sequence that starts at 1, so a record of zeros has never happened.
    /// </summary>
    public sealed class Variables
    {
        // What the enemy is. These travel with the spawn.
        public readonly NetVariable<int>   Archetype  = Variable(0);
        /// <summary>
        /// Holds an EliteModifier as its number, just as Archetype does for its enum.
        /// ApplyConfiguration passes both through Maths.ClampTo, so reordering either enum changes
        /// what a sent number means.
        /// </summary>
        public readonly NetVariable<int>   Elite      = Variable(0);
        public readonly NetVariable<bool>  Boss       = Variable(false);
        /// <summary>
        /// Clamped to 0.25 to 5 before the spawn, so a multiplier of 8 travels as 5.
        /// ApplyConfiguration copies it without a second clamp.
        /// </summary>
        public readonly NetVariable<float> Difficulty = Variable(1f);
        public readonly NetVariable<float> SpawnDelay = Variable(0f);

        // How it fares, and what it does.
        public readonly NetVariable<float>                   HealthFraction = Variable(1f);
        public readonly NetVariable<float>                   PoiseFraction  = Variable(1f);
        public readonly NetVariable<float>                   ShieldFraction = Variable(0f);
        /// <summary>
        /// Written only when the agent's mark revision differs from the last one published. The end
        /// of a mark is an event too, with Active false and a higher Sequence.
        /// </summary>
        public readonly NetVariable<NetworkRiftMarkState>    RiftMark       = EventVariable<NetworkRiftMarkState>();
        public readonly NetVariable<NetworkEnemyDeathState>  Death          = EventVariable<NetworkEnemyDeathState>();
        /// <summary>
        /// ReplicatedBossPhase clamps this to 1 or more, so a 0 would read as phase 1.
        /// </summary>
        public readonly NetVariable<int>                     BossPhase      = Variable(1);
        public readonly NetVariable<NetworkEnemyActionState> Action         = EventVariable<NetworkEnemyActionState>();

        // The volley and the orders that a new host has restored.
        public readonly NetVariable<BossRuneVolleyPlan>              RestoredBossMigrationFissurePlan = Variable<BossRuneVolleyPlan>();
        public readonly NetVariable<NetworkRuneProjectileBatchState> RestoredBossMigrationProjectiles = Variable<NetworkRuneProjectileBatchState>();
        public readonly NetVariable<NetworkEnemyAction> RestoredBossMigrationQueuedFollowUp               = Variable(NetworkEnemyAction.None);
        public readonly NetVariable<int>                RestoredBossMigrationQueuedFollowUpVolleySequence = Variable(0);
        public readonly NetVariable<bool>               RestoredBossMigrationRetaliationPending           = Variable(false);

        // What happens to it.
        public readonly NetVariable<NetworkRuneProjectileBatchState> RuneProjectiles    = EventVariable<NetworkRuneProjectileBatchState>();
        /// <summary>
        /// Subscribe hooks two handlers, the hit numbers first and the body's reaction second.
        /// Replay leaves it out, so a late joiner is not shown an old hit.
        /// </summary>
        public readonly NetVariable<NetworkEnemyHitState>            Hit                = EventVariable<NetworkEnemyHitState>();
        public readonly NetVariable<NetworkRoleSkillHitState>        RoleSkillHit       = EventVariable<NetworkRoleSkillHitState>();
        /// <summary>
        /// Subscribe hooks nothing to this one. PresentBasicAttackHitRpc carries such hits to the
        /// clients, and Replay reads the variable for a guest that has just spawned the enemy.
        /// </summary>
        public readonly NetVariable<NetworkBasicAttackHitState>      BasicAttackHit     = Variable<NetworkBasicAttackHitState>();
        public readonly NetVariable<NetworkBossWeakPointState>       WeakPoint          = EventVariable<NetworkBossWeakPointState>();
        public readonly NetVariable<NetworkRoleSynergyState>         RoleSynergy        = EventVariable<NetworkRoleSynergyState>();
        public readonly NetVariable<NetworkRoleSynergyChargeState>   RoleSynergyCharge  = EventVariable<NetworkRoleSynergyChargeState>();
        public readonly NetVariable<NetworkTrinityClearState>        TrinityClear       = EventVariable<NetworkTrinityClearState>();
        public readonly NetVariable<NetworkTrinityBreakState>        TrinityBreak       = EventVariable<NetworkTrinityBreakState>();
        public readonly NetVariable<NetworkBossRuneAdaptState>       BossRuneAdapt      = EventVariable<NetworkBossRuneAdaptState>();
        public readonly NetVariable<NetworkBossRecoveryPacingState>  BossRecoveryPacing = EventVariable<NetworkBossRecoveryPacingState>();
        /// <summary>
        /// PresentRemoteDeath also reads Completed from here, one frame after the death arrives, to
        /// tell PresentDefeat whether the execution ended the fight.
        /// </summary>
        public readonly NetVariable<NetworkBossExecutionState>       FinalExecution     = EventVariable<NetworkBossExecutionState>();

        // The rest of what a new host has restored.
        public readonly NetVariable<int>                RestoredBossMigrationSequence       = Variable(0);
        public readonly NetVariable<NetworkEnemyAction> RestoredBossMigrationAction         = Variable(NetworkEnemyAction.None);
        public readonly NetVariable<float>              RestoredBossMigrationResidualHazard = Variable(0f);
        public readonly NetVariable<float>              RestoredBossMigrationHealth         = Variable(0f);
        public readonly NetVariable<float>              RestoredBossMigrationPoise          = Variable(0f);
        /// <summary>
        /// Starts at 0, which lies below the lowest phase that ReplicatedBossPhase can return.
        /// </summary>
        public readonly NetVariable<int>                RestoredBossMigrationPhase          = Variable(0);
        public readonly NetVariable<float>              RestoredBossMigrationWeakPoint      = Variable(0f);
    }
}
