/*
 * Carries an enemy from its last blow to its disappearance. PlayDeath runs once, fixes the length
 * and direction, ends what the body was doing and picks one of three ways to die: a replacement in
 * pieces, the model's clip, or Collapse. After that StepDeath poses the body while FadeAway runs
 * the clock down and hides what is left. Both read DeathProgress, which only FadeAway moves on, so
 * the pose stands still unless FadeAway is called.
 */
using static Pellwicks.Tovrin.EnemyVisuals.EnemyAnimationContract;

namespace Pellwicks.Tovrin.EnemyVisuals;

// Dying: by breaking into pieces, by the model's own clip, or by a fall that suits what the body is made of.
public sealed partial class EnemyVisual
{
    private const float PieceSpeed = 2.4f, BossPieceSpeed = 4.8f;

    private bool deathStarted;
    /// <summary>
    /// The pieces have taken the body's place, so StepDeath no longer poses the model.
    /// </summary>
    private bool deathReplacementActive;
    private bool deathUsesDither; // what cannot fade shrinks
    private bool authoredDeathPlaying;
    /// <summary>
    /// The remaining time may fall below zero; DeathProgress clamps it.
    /// </summary>
    private float deathRemaining, deathDuration;
    private float deathVisibility = 1f;
    /// <summary>
    /// The last burst shown: 0 is the one PlayDeath draws, 2 the final one.
    /// </summary>
    private int deathStage; // of a boss
    private EnemySurfaceType deathSurface = EnemySurfaceType.Rift;
    private Vector3 deathWorldDirection = -Vectors.Forward, localDeathDirection = -Vectors.Forward;
    private NodePose deathStart; // the body's place as it began
    private Vector3 deathShadowScale;

    /// <summary>
    /// Runs from 0 to 1. With a length of 0.76 and 0.19 seconds left it is 0.75. It has a meaning
    /// only once PlayDeath has set the length.
    /// </summary>
    private float DeathProgress => 1f - Maths.Clamp01(deathRemaining / deathDuration);

    /// <summary>Starts the death once and returns its length in seconds, for the agent to wait.</summary>
    /// <param name="replicatedDuration">The host's length, or 0 to choose it here.</param>
    public float PlayDeath(Vector3 worldDirection, EnemySurfaceType surface, float replicatedDuration)
    {
        if (deathStarted)
            return deathDuration;
        // Shield and Automatic have no fall of their own in Collapse and would take the default
        // one, so the body's own surface stands in for them.
        deathSurface = surface is EnemySurfaceType.Shield or EnemySurfaceType.Automatic ? SurfaceType : surface;
        // The first length above zero wins: the host's, then the profile's, then one by kind. A
        // Stone enemy that is no boss, with neither of the first two, takes 0.92 seconds.
        deathDuration = replicatedDuration > 0f ? replicatedDuration
            : modelProfile.Exists() && modelProfile.DeathDurationOverride > 0f ? modelProfile.DeathDurationOverride
            : IsBoss ? 1.5f
            : deathSurface is EnemySurfaceType.Stone or EnemySurfaceType.Armor ? 0.92f : 0.76f;
        // deathStarted is still false here, so a later call, once there is a model, starts the
        // death in full.
        if (!model.Exists())
            return deathDuration; // killed before it could appear

        deathStarted = true;
        deathRemaining = deathDuration;
        bakedContactCached = false;
        ReleaseStartHold();
        CancelActions();
        StopRuneCharge();
        EndArrival();
        // The count is tested because TrueForAll is true for an empty list, and a body without
        // surfaces would then neither fade nor shrink during its clip.
        deathUsesDither = surfaces.Count > 0 && surfaces.TrueForAll(s => s.Has(MaterialProperty.OcclusionFade) || !s.Renderer.IsOn);
        deathStart = new(model.LocalPosition, model.LocalRotation, model.LocalScale);
        // FadeAway multiplies this starting scale each time; working from the current scale would
        // shrink the shadow faster with every step.
        if (contactShadow.Exists())
            deathShadowScale = contactShadow.LocalScale;
        // A blow without a usable horizontal direction throws the body backwards. The local copy
        // turns it into the enemy's own space, where Collapse moves the model.
        deathWorldDirection = worldDirection.FlatDirection(-Forward);
        localDeathDirection = Owner.InverseTransformDirection(deathWorldDirection).Flat();
        movementAmount = hitRemaining = hitFlashRemaining = 0f;
        authoredHitReaction = hitReactionStaggered = visibilityHighlighted = false;

        SetBool(IsMoving, false);
        SetBool(IsStaggered, false);
        SetBool(IsDying, true);
        // Waiting attack, skill and hit triggers are dropped before Death is set, so that none of
        // them can pull the animator out of the dying state.
        ResetActionTriggers();
        // The direction and length must be set by now, since the pieces are given both. The Death
        // trigger is tried only when no replacement appeared; if the animator does not take it,
        // Collapse moves the body.
        deathReplacementActive = SpawnDeathReplacement();
        authoredDeathPlaying = !deathReplacementActive && Trigger(Death);
        CombatVfx.SurfaceDeath(Position, deathWorldDirection, deathSurface, IsBoss, stage: 0, compact: IsRegular);
        PresentSpecialistDeath();
        return deathDuration;
    }

    private bool SpawnDeathReplacement()
    {
        if (modelProfile is not { IsDestroyed: false, DeathReplacementTemplate: { } template })
            return false;
        // The pieces are spawned from the model before it is hidden. FadeAway still counts down
        // afterwards, so the death keeps its length.
        DeathReplacement.Spawn(template, model!, deathWorldDirection, IsBoss ? BossPieceSpeed : PieceSpeed, deathDuration);
        model!.ActiveSelf = false;
        if (contactShadow.Exists())
            contactShadow.ActiveSelf = false;
        return true;
    }

    private void StepDeath()
    {
        var progress = DeathProgress;
        // Comes before the check for a replacement, so a boss in pieces still shows its later
        // bursts.
        if (IsBoss)
            BreakApart(progress);
        if (deathReplacementActive)
            return;
        if (authoredDeathPlaying)
        {
            // The clip plays on a body that may be off its rest pose from a lunge or a push, so it
            // slides back over the first 18% of the death, which is 0.27 seconds of 1.5.
            var settled = Maths.SmoothStep(progress / 0.18f); // from wherever the last blow had pushed it
            model!.SetLocal(Vector3.Lerp(deathStart.Position, modelPosition, settled), Quaternion.Slerp(deathStart.Rotation, modelRotation, settled),
                Vector3.Lerp(deathStart.Scale, modelScale, settled) * (deathUsesDither ? 1f : deathVisibility));
        }
        else
            Collapse(progress);
    }

    /// <summary>A boss dies in three bursts.</summary>
    private void BreakApart(float progress)
    {
        // The second burst comes at 32% and the third at 68%, or 0.48 and 1.02 seconds into a
        // death of 1.5. A call shows one burst at most, so a long step past both marks leaves the
        // last one to the next call.
        if (deathStage >= 2 || progress < (deathStage == 0 ? 0.32f : 0.68f))
            return;
        deathStage++;
        CombatVfx.SurfaceDeath(Position, deathWorldDirection, deathSurface, boss: true, deathStage);
        if (deathStage == 1)
            CombatCameraFeedback.Impulse(0.16f, 0.22f, 1.8f, 0.035f);
        else
            CombatCameraFeedback.Impulse(0.22f, 0.28f, 2.4f, 0.045f);
    }

    /// <summary>
    /// Fades the body and all that hangs on it. A hit stop holds the fall and not this: the agent takes the enemy away on time.
    /// </summary>
    private void FadeAway(float dt)
    {
        deathRemaining -= dt;
        // The body keeps full visibility for the first 62% of the death, 0.93 seconds of 1.5, and
        // loses it over the rest.
        deathVisibility = Maths.FadeOut(DeathProgress, from: 0.62f);
        Get<EliteEnemyAdornment>()?.FadeWithDeath(DeathProgress);
        if (contactShadow.Exists())
            contactShadow.LocalScale = deathShadowScale * deathVisibility;
        if (specialistPhaseAura.Exists())
            specialistPhaseAura.LocalScale = new(deathVisibility);
        if (IsBoss)
            FadeBossSigns();
        if (DeathProgress < 1f)
            return;
        model!.ActiveSelf = false;
        if (contactShadow.Exists())
            contactShadow.ActiveSelf = false;
    }

    /// <summary>
    /// Poses a body that has neither pieces nor a clip, working from the rest pose each time so
    /// that nothing adds up between steps. A fall along Z tips the body about X, and one along X
    /// tips it about Z, hence the crossed components in the turns. Stone flattens and spreads a
    /// little, Rift rises, spins and sinks again, and the others drop as they shrink. For Armor
    /// thrown towards (0, 0, -1), the end is 0.22 back, 0.34 down and 48 degrees about X.
    /// </summary>
    private void Collapse(float progress)
    {
        var smooth = Maths.SmoothStep(progress);
        var (x, z, along) = (localDeathDirection.X, localDeathDirection.Z, localDeathDirection);
        var (shift, turn, scale) = deathSurface switch
        {
            EnemySurfaceType.Stone => (along * 0.12f * progress - Vectors.Up * 0.58f * progress,
                new Vector3(-26f * z, 18f, -28f * x) * progress,
                new Vector3(1f + 0.1f * progress, Shrunk(0.28f, 0.06f), 1f + 0.1f * progress)),
            EnemySurfaceType.Rift => (along * 0.15f * progress + Vectors.Up * (MathF.Sin(MathF.PI * progress) * (IsBoss ? 0.42f : 0.2f)),
                new Vector3(22f, IsBoss ? 210f : 125f, -35f * x) * progress,
                new Vector3(MathF.Max((1f + 0.12f * MathF.Sin(MathF.PI * progress)) * Shrunk(0.18f, 0f), 0.04f))),
            EnemySurfaceType.Armor => (along * 0.22f * smooth - Vectors.Up * 0.34f * smooth, new Vector3(-48f * z, 18f, -52f * x) * smooth,
                new Vector3(Shrunk(0.62f, 0.08f))),
            _ => (along * 0.42f * smooth - Vectors.Up * 0.48f * smooth, new Vector3(-76f * z, 34f, -82f * x) * smooth,
                new Vector3(Shrunk(0.78f, 0.08f))),
        };
        model!.SetLocal(modelPosition + shift, modelRotation * Rotations.Euler(turn), modelScale * scale);

        // Full size for a part of the time, then smoothly down to what is left.
        float Shrunk(float whole, float least) => MathF.Max(least, Maths.FadeOut(progress, from: whole));
    }
}
