using Pellwicks.Tovrin.CombatFx;

namespace Pellwicks.Tovrin.Tools;

/// <summary>
/// How loud each file has to be, so that the player hears the fight in its right order: steps below blows, blows below warnings. Most
/// cues sound from the arena, a dozen metres from the listener, and arrive with a quarter of their strength.
/// </summary>
internal static class Mix
{
    /// <summary>Of the loudest moment in the file, in decibels.</summary>
    public static float LoudnessOf(CombatCue cue)
    {
        var share = CombatFeedback.CueMixProfile.For(cue).Volume * CombatFeedback.DefaultSfxVolume;
        if (!SoundsEverywhere(cue))
            share *= CombatFeedback.ArenaShare;
        return MathF.Min(HeardAt(cue) - 20f * MathF.Log10(share), -7f); // beyond that it would only distort
    }

    private static float HeardAt(CombatCue cue) => cue switch
    {
        >= CombatCue.RiduFootstep and <= CombatCue.NoxFootstep => -40f,
        CombatCue.Attack or CombatCue.RiduAttack or CombatCue.ZiduAttack or CombatCue.NoxAttack or CombatCue.Dash => -27f,
        CombatCue.RiduAttackAccent or CombatCue.ZiduAttackAccent or CombatCue.NoxAttackAccent => -33f,
        >= CombatCue.EnemyHit and <= CombatCue.EnemyHitShield => -27f,
        CombatCue.RewardCollect or (>= CombatCue.HeroSelectRidu and <= CombatCue.HeroSelectNox) => -28f,
        >= CombatCue.EnemyMeleeWindup and <= CombatCue.EnemyCrossWindup => -26f,
        CombatCue.RiduSkill or CombatCue.ZiduSkill or CombatCue.NoxSkill or CombatCue.Hit => -21f,
        CombatCue.BossArrival or CombatCue.Victory or CombatCue.Defeat => -18f,
        _ => -22f,
    };

    /// <summary>Cues that are not levelled for the arena: those of the own hero, of the run and of the menus.</summary>
    private static bool SoundsEverywhere(CombatCue cue) => cue
        is CombatCue.Attack or CombatCue.RiduAttack or CombatCue.ZiduAttack or CombatCue.NoxAttack or CombatCue.Dash
        or CombatCue.RiduSkill or CombatCue.ZiduSkill or CombatCue.NoxSkill or CombatCue.Hit or CombatCue.RewardCollect or CombatCue.WaveStart
        or CombatCue.Victory or CombatCue.Defeat or CombatCue.BossArrival or CombatCue.BossPhase or CombatCue.BossTargetLock
        or (>= CombatCue.HeroLaunchRidu and <= CombatCue.HeroLaunchNox) or (>= CombatCue.ReviveBreakMove and <= CombatCue.ReviveBreakHit)
        or (>= CombatCue.PartyRescueWaiting and <= CombatCue.PartyRescueExpired)
        or (>= CombatCue.BossRuneLocalHit and <= CombatCue.BossRuneLocalClear)
        or (>= CombatCue.HeroSelectRidu and <= CombatCue.HeroSelectNox);
}
