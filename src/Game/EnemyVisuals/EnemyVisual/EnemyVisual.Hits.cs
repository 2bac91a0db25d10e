/*
 * Takes a hit and turns it into the state that other steps play out. PlayDirectionalHit stores
 * direction, strength and time, tells the animator, and draws the specialist's effects; StepMotion
 * then reads the stored values to push the body. A stagger also cancels the running attack and
 * skill, and a lighter hit cannot cut it short.
 */
using static Pellwicks.Tovrin.EnemyVisuals.EnemyAnimationContract;

namespace Pellwicks.Tovrin.EnemyVisuals;

// Flinching and staggering.
public sealed partial class EnemyVisual
{
    private const float StaggerSeconds = 0.42f;

    private float hitRemaining, hitDuration = 0.16f, hitStrength;
    private float hitFlashRemaining, hitFlashDuration;
    private Vector3 localHitDirection = -Vectors.Forward;
    private bool hitReactionStaggered;
    private bool authoredHitReaction; // the model flinches by itself

    /// <param name="strength">0 to 1.</param>
    public void PlayDirectionalHit(Vector3 worldDirection, float strength, bool staggered)
    {
        if (deathStarted)
            return;
        StopRuneCharge();
        var direction = worldDirection.FlatDirection(-Forward);
        strength = Maths.Clamp01(strength);
        // A light hit lasts 0.14 to 0.24 seconds by strength, so 0.5 gives 0.19. A stagger has a
        // fixed length.
        var seconds = staggered ? StaggerSeconds : 0.14f + 0.1f * strength;
        hitFlashRemaining = hitFlashDuration = seconds;
        // Only the flash starts anew here. The push, its direction and the animator's state stay
        // those of the stagger.
        if (hitReactionStaggered && hitRemaining > 0f && !staggered)
        {
            PresentSpecialistHit(direction, staggered: false); // the stagger goes on
            return;
        }

        hitReactionStaggered = staggered;
        localHitDirection = Owner.InverseTransformDirection(direction).Flat();
        hitStrength = strength;
        hitRemaining = hitDuration = seconds;
        if (staggered)
        {
            bakedContactCached = false;
            ReleaseStartHold();
            CancelActions();
            if (IsBoss)
                SetBossPoiseBroken(true);
        }

        SetFloat(HitDirectionX, localHitDirection.X);
        SetFloat(HitDirectionZ, localHitDirection.Z);
        SetFloat(HitStrength, strength);
        // Old triggers go first, or one still waiting could fire after the flinch. Clearing them
        // later would also wipe the Hit or Stagger set below.
        ResetActionTriggers();
        SetBool(IsStaggered, staggered);
        authoredHitReaction = Trigger(staggered ? Stagger : Hit);
        PresentSpecialistHit(direction, staggered);
        // The recoil of a regular enemy is strongest at once, while that of the others starts at
        // zero and would show nothing yet. The hit's values must all be stored before this call.
        if (model.Exists() && IsRegular)
            StepMotion(); // the push shows in the frame of the hit
    }

    /// <summary>Ends what the body is doing.</summary>
    private void CancelActions()
    {
        attack.Cancel();
        skill.Cancel();
        clawTrails.Stop();
    }

    private void ResetActionTriggers()
    {
        ResetTrigger(Attack);
        ResetTrigger(Skill);
        ResetTrigger(Hit);
        ResetTrigger(Stagger);
    }
}
