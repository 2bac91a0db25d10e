/*
 * Keeps the poise of an enemy: LosePoise takes it away on a hit, and StepPoise refills it after a
 * delay that every hit starts again. At zero the enemy is stunned and its attack dropped, and
 * poiseExhausted then blocks another break until RestorePoise runs at full poise.
 */
namespace Pellwicks.Tovrin.Enemies;

// Poise: hits wear it down, and an enemy whose poise breaks loses its attack and staggers.
public sealed partial class EnemyAgent
{
    private const float FlinchSeconds = 0.08f;

    private float poise;
    private float maxPoise;
    private float poiseRecoveryDelay;
    private bool poiseExhausted; // until it is full again

    private float BasePoise => IsBoss
        ? 180f
        : Archetype switch
        {
            EnemyArchetype.MoonwellCorruptor => 78f,
            EnemyArchetype.VaultCustodian => 105f,
            EnemyArchetype.TrialChampion => 92f,
            _ => IsElite ? 56f : 36f,
        };

    private void StepPoise(float dt)
    {
        if (poise >= maxPoise)
            return;
        if (poiseRecoveryDelay > 0f)
        {
            poiseRecoveryDelay -= dt;
            return;
        }

        // The rate is a share of the maximum, so size does not matter: from zero a boss needs
        // about 5.6 s, others about 3.1 s.
        poise = Maths.MoveTowards(poise, maxPoise, maxPoise * (IsBoss ? 0.18f : 0.32f) * dt);
        if (poise >= maxPoise)
            RestorePoise();
    }

    private void RestorePoise()
    {
        poise = maxPoise;
        poiseExhausted = false;
        Body?.SetBossPoiseBroken(false);
    }

    /// <summary>True when this hit broke it.</summary>
    private bool LosePoise(float amount, NetworkDamageKind kind)
    {
        var factor = kind switch
        {
            NetworkDamageKind.Secondary => 0.82f,
            NetworkDamageKind.BasicProjectile => 0.72f,
            NetworkDamageKind.Skill => 1.35f,
            NetworkDamageKind.SkillProjectile => 1.05f,
            _ => 1f,
        };
        // A Skill hit of 20 takes 27, a BasicProjectile hit of 20 only 14.4.
        poise = MathF.Max(poise - factor * amount, 0f);
        poiseRecoveryDelay = IsBoss ? 2.8f : 1.7f;
        // Hits on an enemy that is already broken end here too, so they restart the delay and may
        // flinch it, but cannot stagger it again.
        if (poise > 0f || poiseExhausted)
        {
            if (!IsBoss)
                stunRemaining = MathF.Max(stunRemaining, FlinchSeconds);
            return false;
        }

        poiseExhausted = true;
        stunRemaining = MathF.Max(stunRemaining, IsBoss ? 0.72f : 0.36f);
        Body?.SetBossPoiseBroken(true);
        InterruptForStagger();
        GroundRing(Position, new(1f, 0.72f, 0.24f), IsBoss ? 4.2f : 1.8f, 0.28f);
        CombatVfx.Burst(Position + Vectors.Up, Color.White, IsBoss ? 10 : 5, IsBoss ? 3f : 1.5f);
        if (IsBoss)
            CombatCameraFeedback.Impulse(0.2f, 0.22f, 2f, 0.05f);
        else
            CombatCameraFeedback.Impulse(0.09f, 0.22f, 1f, 0.02f);
        return true;
    }

    private void InterruptForStagger()
    {
        CancelPendingAttack();
        if (bossAction == NetworkEnemyAction.None)
            return;
        AbandonBossAction();
        // Reached only when a boss action was cut off; a stagger between actions leaves the
        // cooldown alone.
        if (IsBoss)
            patternCooldown = 1.15f;
    }
}
