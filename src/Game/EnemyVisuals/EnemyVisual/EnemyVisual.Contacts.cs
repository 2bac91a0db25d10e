/*
 * Draws the short effects of a blow when a clip event reports it, and steers the claw trails
 * around that moment. CaptureBakedContactPose can store a contact pose in world space, which
 * OnAuthoredAttackContact uses for a Chaser and then drops; without one, the points come from the
 * body as it stands. The handlers for skill, phase burst and weak point draw nothing while the
 * presentation is paused or once the enemy has fallen. StepClawTrails goes by the attack's own
 * clock and not by an event.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

// Short effects that make an attack readable as it lands. A model's clips call for most of them.
public sealed partial class EnemyVisual
{
    private readonly ClawTrails clawTrails = new();

    /// <summary>
    /// Once contactEventPresented is set, a capture is refused, so a late one cannot leave a pose
    /// behind for a blow already shown.
    /// </summary>
    private bool bakedContactCached, contactEventPresented;
    private Vector3 bakedContactPosition, bakedContactSecondary, bakedContactDirection;

    public int AuthoredAttackContactEvents { get; private set; }

    /// <summary>
    /// A missing agent counts as fallen too, which is why code past this check uses the agent
    /// without a null test.
    /// </summary>
    private bool HasFallen => agent is not { IsDying: false };

    /// <summary>Remembers where the running attack touches, for its effect. False when the body has no such point.</summary>
    public bool CaptureBakedContactPose(Vector3 direction)
    {
        // Cleared before the checks, so a refused capture also drops the pose of an earlier one.
        bakedContactCached = false;
        if (!IsOn || presentationPaused || deathStarted || attack.IsCancelled || contactEventPresented || attack.StartFrame < 0
            || agent is not { Archetype: EnemyArchetype.Chaser } || prototype || !modelProfile.Exists()
            || !modelProfile.TryGetContactPose(animator, out var primary, out var secondary))
            return false;

        direction = direction.FlatDirection(Forward);
        primary = animator!.Owner.TransformPoint(primary);
        secondary = animator.Owner.TransformPoint(secondary);
        // A positive dot product means the second claw lies further along the blow. With direction
        // (0, 0, 1) and claws at z 0.4 and 0.7 it is 0.3, so they change places and the contact
        // point lands at 0.7 + 0.12 = 0.82.
        if (Vector3.Dot(secondary - primary, direction) > 0f)
            (primary, secondary) = (secondary, primary); // the claw that reaches further touches
        bakedContactPosition = primary + direction * 0.12f;
        bakedContactSecondary = secondary;
        bakedContactDirection = direction;
        return bakedContactCached = true;
    }

    public void ClearBakedContactPose() => bakedContactCached = false;

    public void OnAuthoredAttackContact()
    {
        if (presentationPaused || HasFallen || attack.IsCancelled)
            return;
        AuthoredAttackContactEvents++;
        var direction = Forward.FlatDirection(Vectors.Forward);
        var contact = IsBoss ? CenterVfxPosition + direction * 0.75f : GetAttackReleasePosition(direction);
        var second = secondaryAttackOrigin.Exists() ? secondaryAttackOrigin.Position : contact;
        // The stored pose replaces all three values together, so that the points and the direction
        // belong to the same moment.
        if (bakedContactCached && agent!.Archetype == EnemyArchetype.Chaser)
            (contact, second, direction) = (bakedContactPosition, bakedContactSecondary, bakedContactDirection);
        contactEventPresented = true;
        // A stored pose serves one contact only; the next blow must capture its own.
        bakedContactCached = false;

        CombatVfx.Impact(contact, EnemySurfaceFeedback.Primary(SurfaceType), IsBoss ? 0.48f : 0.26f, 0.16f);
        if (agent!.Archetype == EnemyArchetype.RuneCaster)
        {
            StopRuneCharge();
            CombatVfx.WeaponTrail(contact - direction * 0.16f, contact + direction * 0.76f, new(0.36f, 0.92f, 1f), Width(0.075f, 0.1f), 0.16f);
            CombatVfx.Burst(contact + direction * 0.18f, new(0.4752f, 0.9344f, 1f), Count(3, 5), 0.36f, 0.16f, particleDensity: 0.4f,
                playbackSpeed: 2.2f, emissionScale: 0.65f);
        }
        else if (agent.Archetype == EnemyArchetype.Chaser)
        {
            CombatVfx.WeaponTrail(contact - direction * 0.48f, contact + direction * 0.34f, new(1f, 0.2f, 0.62f), Width(0.065f, 0.085f), 0.14f);
            if (secondaryAttackOrigin.Exists())
                CombatVfx.WeaponTrail(second - direction * 0.42f, second + direction * 0.28f, new(1f, 0.424f, 0.7264f), Width(0.055f, 0.075f), 0.13f);
        }
    }

    public void OnAuthoredSkillRelease()
    {
        if (presentationPaused || HasFallen || skill.IsCancelled)
            return;
        CombatVfx.Ring(ArenaFloor.Below(Position), EnemySurfaceFeedback.Primary(SurfaceType), IsBoss ? 1.5f : 0.72f, 0.13f);
    }

    public void OnAuthoredBossPhaseBurst()
    {
        if (!presentationPaused && !HasFallen && IsBoss)
            CombatVfx.Burst(CoreVfxPosition, agent!.BossPhaseSecondaryColor, Count(4, 6), 1.25f, 0.22f);
    }

    public void OnAuthoredBossWeakPointOpen()
    {
        if (!presentationPaused && !HasFallen && IsBoss)
            CombatVfx.Ring(CoreVfxPosition, new(1f, 0.88f, 0.38f), 1.05f, 0.16f);
    }

    private void StepClawTrails(float dt)
    {
        // The strike runs from 78% of the windup to at most 0.06 seconds into the recovery. With a
        // windup of 0.5 and a recovery of 0.3 that is 0.39 to 0.56 seconds; a recovery shorter
        // than 0.06 ends it sooner.
        var isStriking = attack.IsRunning && attack.Elapsed >= 0.78f * attack.Windup
            && attack.Elapsed <= attack.Windup + MathF.Min(attack.Recovery, 0.06f);
        // Any condition that fails stops the trails, even in mid-strike: a hit still pushing the
        // body, a death, or a step of no time.
        if (isStriking && agent is { Archetype: EnemyArchetype.Chaser, IsDying: false } && primaryAttackOrigin.Exists()
            && !deathStarted && hitRemaining <= 0f && dt > 0f)
            clawTrails.Follow(primaryAttackOrigin.Position, secondaryAttackOrigin.Exists() ? secondaryAttackOrigin.Position : null, dt);
        else
            clawTrails.Stop();
    }
}
