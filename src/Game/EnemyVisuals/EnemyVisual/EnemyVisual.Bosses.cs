/*
 * Carries a boss through its three phases. CreateBossRig must run first, since it makes the core
 * rig and the aura that the other methods use. SetBossPhase then stores the phase, grows missing
 * attachments and recolours the aura, and on a dramatic change PlayPhaseChange starts a timer.
 * StepBossPhase reads that timer to swell the core and crown and to grow the new attachment. Once
 * death has started it leaves the scales alone, and FadeBossSigns shrinks the attachments instead.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

// The phases of a boss: its colours, what grows on its body with each, and the moment in which it changes.
public sealed partial class EnemyVisual
{
    private const float PhaseChangeSeconds = 0.7f;
    private const float AuraLift = 0.05f; // above the floor
    private const float AuraRadius = 1.22f;

    private int bossPhase = 1;
    private float phaseTransitionRemaining;
    /// <summary>
    /// Null until CreateBossRig has run, and StepBossPhase does nothing until then.
    /// </summary>
    private BossCoreRig? coreRig; // every boss with a body has one
    private SceneObject? bossCrown;
    /// <summary>
    /// Resting sizes. Each step multiplies these and not the current scale, so pulses do not add up
    /// over time.
    /// </summary>
    private Vector3 bossCoreScale, bossCrownScale;
    private SceneObject? phaseTwoVisual, phaseThreeVisual;
    private LineRenderer? bossAura;

    private SceneObject? BossCore => coreRig?.Core;
    private Color PhaseColor => agent!.BossPhaseColor;
    private Color SecondaryPhaseColor => agent!.BossPhaseSecondaryColor;

    /// <param name="phase">1 to 3.</param>
    public void SetBossPhase(int phase, bool dramatic)
    {
        var previous = bossPhase;
        // Stored even when there is no body yet. Attachments are therefore tested by existence
        // below and not by a change of phase.
        bossPhase = Math.Clamp(phase, 1, 3);
        if (!model.Exists() || !IsBoss)
            return;
        SetInteger(EnemyAnimationContract.BossPhase, bossPhase);
        // A jump from 1 to 3 fires only the trigger of phase 3, though both attachments are made.
        // A return to phase 1 fires none.
        if (bossPhase >= 2 && bossPhase != previous)
            Trigger(bossPhase == 2 ? EnemyAnimationContract.Phase2 : EnemyAnimationContract.Phase3);
        if (bossPhase >= 2 && !phaseTwoVisual.Exists())
            phaseTwoVisual = CreatePhaseVisual(2, modelProfile.Exists() ? modelProfile.PhaseTwoAttachment : null);
        if (bossPhase == 3 && !phaseThreeVisual.Exists())
            phaseThreeVisual = CreatePhaseVisual(3, modelProfile.Exists() ? modelProfile.PhaseThreeAttachment : null);
        // CreateBody set the layer before these attachments existed, so it is set again.
        model.SetLayer(BodyLayer);
        ApplyBossCoreGlow();
        ApplyBossAuraColor();
        Scene.First<RiftTempleStateController>()?.SetBossPhase(bossPhase, immediate: !dramatic, agent!.Archetype);
        // Setting the same phase again brings no second show.
        if (dramatic && bossPhase != previous)
            PlayPhaseChange();
    }

    private void PlayPhaseChange()
    {
        var isLast = bossPhase == 3;
        phaseTransitionRemaining = PhaseChangeSeconds;
        // Starts at the smallest size that StepBossPhase allows, so the part does not flash at
        // full size before the first step.
        if ((isLast ? phaseThreeVisual : phaseTwoVisual) is { } grown && grown.Exists())
            grown.LocalScale = new(0.05f);
        CombatCameraFeedback.PlayBossPhaseFocus(bossPhase);
        CombatFeedback.PlayAt(CombatCue.BossPhase, Position, haptic: true);
        CombatVfx.Ring(ArenaFloor.Below(Position), PhaseColor, isLast ? 6.2f : 5.3f, 0.46f);
        CombatVfx.Burst(Position + Vectors.Up * 1.2f, SecondaryPhaseColor, isLast ? 12 : 8, isLast ? 3.8f : 2.8f, 0.22f);
        CombatCameraFeedback.Impulse(isLast ? 0.26f : 0.2f, 0.32f, isLast ? 2.8f : 2.1f, 0.055f);
    }

    /// <summary>Everything that makes a boss readable. It must stand before the looks of all parts are captured.</summary>
    private void CreateBossRig()
    {
        var core = (modelProfile.Exists() ? modelProfile.BossCoreAnchor : null) ?? FindPart("Heart Core");
        bossCrown = (modelProfile.Exists() ? modelProfile.BossCrownAnchor : null) ?? FindPart("Heart Crown");
        // The body builder is handed the same list, so the crown is added only if it is not there
        // yet.
        if (bossCrown.Exists() && !orbitRoots.Contains(bossCrown))
            orbitRoots.Add(bossCrown);
        bossCoreScale = core?.LocalScale ?? Vector3.One;
        bossCrownScale = bossCrown?.LocalScale ?? Vector3.One;
        coreRig = new(core, model!, IsWardenBoss, SecondaryPhaseColor);

        bossAura = MarkerLines.CreateLine(Owner, $"{coreRig.BossName} Phase Aura", 0.045f, isClosed: true, isLocal: true, caps: 1, corners: 1);
        bossAura.PointCount = Count(32, 48);
        // Drawn around the owner's own centre. StandOnFloor lowers it to the floor afterwards and
        // whenever the size changes.
        bossAura.DrawCircle(Vector3.Zero, AuraRadius);
    }

    private SceneObject CreatePhaseVisual(int phase, Model? authored)
    {
        // Phase 2 hangs on the core and phase 3 on the crown, so each moves and scales with it.
        // The model takes over where that part is missing.
        var parent = (phase == 2 ? BossCore : bossCrown) ?? model!;
        return authored != null ? authored.Create(Scene, $"Boss Phase {phase} Attachment", parent)
            : IsWardenBoss ? Builder.BuildWardenPhase(phase)
            : Builder.BuildHeartPhase(phase, SecondaryPhaseColor, parent);
    }

    private void ApplyBossAuraColor()
    {
        bossAura!.Enabled = bossPhase > 1;
        bossAura.Paint(SecondaryPhaseColor);
        RuntimeMaterials.ApplyGlow(bossAura, SecondaryPhaseColor, bossPhase == 3 ? 2.8f : 2f);
    }

    /// <summary>What hangs on a dying boss goes with its body.</summary>
    private void FadeBossSigns()
    {
        // Both the rig and the aura must exist here. The lines fade by leaving out pixels, while
        // attachments shrink: a visibility of 0.4 leaves them at scale 0.4.
        coreRig!.Dim(deathVisibility);
        bossAura!.Overrides.OcclusionFade = deathVisibility;
        if (phaseTwoVisual.Exists())
            phaseTwoVisual.LocalScale = new(deathVisibility);
        if (phaseThreeVisual.Exists())
            phaseThreeVisual.LocalScale = new(deathVisibility);
    }

    private void StepBossPhase(float dt)
    {
        if (coreRig == null)
            return;
        // Runs on below zero, so whatever uses the timer must first test that it is above zero.
        phaseTransitionRemaining -= dt;
        // These timers keep running while the boss dies; the animation below does not.
        StepCoreTimers(coreRig, dt);
        if (deathStarted)
            return;

        var time = (float)Clock.Time;
        var changing = 1f - phaseTransitionRemaining / PhaseChangeSeconds; // 0 to 1, beyond when it is over
        // Zero at both ends of the change and 1 in the middle, with 0.35 of the 0.7 seconds left.
        var pulse = phaseTransitionRemaining > 0f ? MathF.Sin(changing * MathF.PI) : 0f;
        coreRig.Animate(time, dt, bossPhase, PhaseColor);

        // An open core breathes at one fixed, fast rate. Otherwise phase 1 swings by 0.047 and
        // phase 3 by 0.071, and faster.
        var breath = coreRig.IsOpen ? 0.11f * MathF.Sin(10.5f * time)
            : (0.012f * bossPhase + 0.035f) * MathF.Sin(time * (1.1f * bossPhase + 3.4f));
        // Each phase adds 0.24 to the resting size, so phase 3 rests at 1.48 times the first. The
        // pulse adds up to 0.22 on top and is gone when the change ends.
        if (BossCore.Exists())
            BossCore.LocalScale = bossCoreScale * (0.22f * pulse + (1f + breath) * (1f + 0.24f * (bossPhase - 1)));
        if (bossCrown.Exists())
            bossCrown.LocalScale = bossCrownScale * (0.12f * pulse + 1f + 0.14f * (bossPhase - 1));

        var growth = phaseTransitionRemaining > 0f ? MathF.Max(0.05f, Maths.SmoothStep(changing)) : 1f;
        // Only the attachment of the current phase grows. During the change to phase 3 this one
        // stays at full size.
        if (phaseTwoVisual.Exists())
            phaseTwoVisual.SetLocal(new(0f, 0.06f * MathF.Sin(4.2f * time), 0f), phaseTwoVisual.LocalRotation, new(bossPhase == 2 ? growth : 1f));
        if (phaseThreeVisual.Exists())
            phaseThreeVisual.SetLocal(new(0f, 0.08f + 0.1f * MathF.Sin(6.2f * time), 0f), phaseThreeVisual.LocalRotation, new(growth));
        // In phase 2 the width is 0.054, swinging by 30 percent between about 0.038 and 0.070.
        if (bossAura is { Enabled: true })
            bossAura.WidthMultiplier = (0.042f + 0.006f * bossPhase) * (1f + 0.3f * MathF.Sin(time * (bossPhase + 2.8f)));
    }
}
