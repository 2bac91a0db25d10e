/*
 * Numbers the sound cues by their place in the list, since no member has an explicit value. Other
 * code calculates with these numbers: CombatFeedback adds a hero role to the first cue of a group
 * of three to get that hero's cue. New members shift all that follow, which is harmless to such
 * groups as long as nothing comes between their three cues.
 */
namespace Pellwicks.Tovrin.CombatFx;

/// <summary>Every sound cue of the game. A cue's name is also the name of its packaged clip.</summary>
public enum CombatCue
{
    Attack, RiduAttack, RiduAttackAccent, RiduImpact, RiduFinisher, ZiduAttack, ZiduAttackAccent, ZiduImpact,
    NoxAttack, NoxAttackAccent, NoxImpact, Dash, PerfectDodge, GuardImpact, AegisImpact, RiduSkill, ZiduSkill,
    NoxSkill, HeroLaunchRidu, HeroLaunchZidu, HeroLaunchNox, Hit, DownedImpact, ReviveRise, ReviveGuardEnding,
    ReviveBreakMove, ReviveBreakAction, ReviveBreakHit, RiduFootstep, ZiduFootstep, NoxFootstep, EnemyMeleeWindup,
    EnemyRuneCast, EnemyRuneFlight, EnemyChargeWindup, EnemyAreaWindup, EnemyCrossWindup, BossPulseWindup,
    /// <summary>
    /// BossTargetAcquireRidu, BossTargetAcquireZidu and BossTargetAcquireNox must stay adjacent and
    /// in the order of HeroRoleId, because PlayLocalBossTargetHandoff adds the role to the first.
    /// </summary>
    BossFissureWindup, BossTargetLock, BossTargetAcquireRidu, BossTargetAcquireZidu, BossTargetAcquireNox,
    /// <summary>
    /// The same holds here: role 2 added to BossTargetReleaseRidu gives BossTargetReleaseNox.
    /// </summary>
    BossTargetReleaseRidu, BossTargetReleaseZidu, BossTargetReleaseNox, BossSummonWindup, BossPrismSweepWindup,
    BossPrismCageWindup, BossPrismSweepImpact, BossPrismCageImpact, BossWardenReassess, BossWardenResume, EnemyHit,
    EnemyHitFlesh, EnemyHitArmor, EnemyHitStone, EnemyHitRift, EnemyHitShield, EnemyDeath, RewardCollect, WaveStart,
    BossArrival, BossPhase, BossWeakPointOpen, BossWeakPointHit, BossWardenCoreOpen, BossWardenCoreHit,
    BossWardenPrismShatter, BossWardenPrismReform, PartyFocus, PartyRally, PartyEvade, VitalWeaveBoon, RiftEdgeBoon,
    WindstepBoon, PartyRescueWaiting, PartyRescueReturned, PartyRescueExpired, RecoveryInterrupted,
    RecoveryHostElection, RecoveryPartyReconnect, RecoveryRestore, RecoveryComplete, RecoveryFailed, Victory,
    Defeat, BossRuneCoreFlare, BossRuneEnergyBackflow, BossRuneShieldCrack, BossRuneLocalHit, BossRuneLocalDodge,
    BossRuneLocalIntercept, BossRuneLocalClear, BossPrismSweepSafeArrival, BossPrismSweepSafetyLost, HeroSelectRidu,
    HeroSelectZidu, HeroSelectNox,
}
