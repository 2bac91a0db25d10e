/*
 * Turns fight messages into timed blows, dashes and skills. A play call drops a message whose time
 * is over, lets Interrupt clear what it overrides, starts its own countdown and the shared action,
 * then triggers the animator and seeks if late. The network versions first set direction, foot
 * plant and movement lock. RaiseActionMoments watches the countdowns for the start of the trails
 * and, on bodies without an animator, for contact and release. Contact ends in ShowContact, which
 * draws the streak.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

// What a hero does in a fight: blows, dashes and skills, from their first moment or from the middle when the message comes late.
public sealed partial class CharacterVisual
{
    /// <summary>
    /// ShowContact cuts a streak to this length when the target is farther off.
    /// </summary>
    private const float LongestContactArc = 2.8f;

    private float pulseRemaining;
    private Countdown action; // whichever of the following, or a hit, began last
    private Countdown attack, attackPlant, dash, skill;
    private float actionSpeed = 1f;
    private int attackVariant = 1;
    private Vector3 localAttackDirection = Vectors.Forward;
    private Vector3? attackContactTarget;
    private float movementLockRemaining; // walking would fight with the direction of another player's blow
    private float hitStopRemaining;

    /// <summary>What overrides what. An action is an attack, a skill or a revive.</summary>
    private enum Priority { Action, Dash, Hit, Fall }

    /// <summary>A blow, a dash, a skill or a hit is being shown.</summary>
    public bool IsActing => action.IsRunning;

    /// <summary>
    /// Nox strikes with the right and Zidu with the left. Ridu goes right, left, then both, the
    /// third blow counting as right here and adding the left through StrikesWithBoth.
    /// </summary>
    private bool StrikesRight => RoleId == HeroRoleId.Nox || (RoleId == HeroRoleId.Ridu && attackVariant != 2);
    private bool StrikesWithBoth => RoleId == HeroRoleId.Ridu && attackVariant == 3;
    /// <summary>
    /// Measured against the whole window, because PlayAttack gives the countdown only the time
    /// left. With a window of 0.6 and a blow 0.15 late, 0.45 remains and progress starts at 0.25,
    /// not at 0.
    /// </summary>
    private float AttackProgress => 1f - attack.Remaining / AttackWindow(RoleId);

    /// <summary>The swing comes a little before the blow, because the weapon follows it on springs.</summary>
    private float AttackContact => 0.85f * RoleAttackTiming.Windup(RoleId) / AttackWindow(RoleId);

    public static float DashDuration(HeroRoleId role) => role.Pick(0.24f, 0.38f, 0.3f);

    /// <param name="variant">1 to 3, the step of Ridu's combo.</param>
    public void PlayAttack(int variant, float presentationAge)
    {
        // A negative age counts as zero, so a message can't lengthen the blow.
        var remaining = AttackWindow(RoleId) - MathF.Max(presentationAge, 0f);
        if (remaining <= 0f)
        {
            NetworkAttackLateSkips++;
            return;
        }

        NetworkAttackTimelineSeeks += presentationAge > OnTime ? 1 : 0;
        Interrupt(Priority.Action);
        attackVariant = Math.Clamp(variant, 1, 3);
        // Forgets the last blow's target. A caller with a new one must therefore set it after this
        // method, as PlayNetworkAttack does.
        attackContactTarget = null;
        (attack, pulseRemaining) = (new(remaining), remaining);
        BeginAction(remaining, RoleId.Pick(1.18f, 0.88f, 1f));
        var trigger = AttackTriggers[attackVariant - 1]; // and the name of its state
        // Fails if the model lacks the numbered trigger, and then the general one is tried. A
        // downed hero gets neither.
        if (!Trigger(trigger))
            Trigger(CharacterAnimationContract.Attack);
        Seek(trigger, trigger, presentationAge, AttackWindow(RoleId));
        // RaiseActionMoments waits for the frame that crosses this moment. A blow that starts
        // beyond it never crosses, so its trails begin here.
        if (presentationAge > CoilSeconds)
            SpawnWeaponTrails();
    }

    public bool PlayNetworkAttack(int variant, Vector3 worldDirection, Vector3 contactPoint, float presentationAge)
    {
        var age = MathF.Max(presentationAge, 0f);
        NetworkAttackPresentations++;
        // Checked before anything moves, so an overdue blow neither turns nor plants the hero, and
        // the skip is counted once.
        if (age >= AttackWindow(RoleId))
        {
            NetworkAttackLateSkips++;
            return false;
        }

        // The plant lasts until the blow lands. For a message later than the windup this is
        // negative, and BeginAttackPlant raises it to 0.05.
        BeginNetworkDirectionalAction(worldDirection, RoleAttackTiming.Windup(RoleId) - age);
        PlayAttack(variant, age);
        SetAttackContactTarget(contactPoint);
        return true;
    }

    /// <summary>The point that the next blow aims at.</summary>
    public void SetAttackContactTarget(Vector3 worldPosition) => attackContactTarget = worldPosition;

    /// <summary>Plants the feet for a blow, until it is completed or cancelled.</summary>
    public void BeginAttackPlant(Vector3 worldDirection, float duration)
    {
        localAttackDirection = LocalDirection(worldDirection, Forward);
        footstepPhase = 0f;
        attackPlant = new(MathF.Max(duration, 0.05f));
    }

    public void CompleteAttackPlant()
    {
        // A plant lasts at least 0.05, so zero means that none was begun or that it has already
        // been completed or cancelled. A second call thus raises no more dust.
        if (attackPlant.Duration <= 0f)
            return;
        CancelAttackPlant();
        ZiduAttackPlantCompletions += RoleId == HeroRoleId.Zidu ? 1 : 0;
        var dust = locomotion.Profile.DustSize * (RoleId == HeroRoleId.Zidu ? 1.15f : 0.72f);
        CombatVfx.Footstep(FootPosition(false), Forward, VisibilityColor, dust);
        if (RoleId == HeroRoleId.Zidu)
            CombatVfx.Footstep(FootPosition(true), Forward, VisibilityColor, dust);
    }

    public void CancelAttackPlant() => attackPlant = default;

    public void BeginNetworkDirectionalAction(Vector3 worldDirection, float duration)
    {
        BeginAttackPlant(worldDirection, duration);
        NetworkDirectionalActionPresentations++;
        // Has to look at the movement before Release is called on it below.
        NetworkActionLocomotionInterruptions += locomotion.IsSteering || locomotion.Speed > Locomotion.StartsAbove ? 1 : 0;
        // Turns the stored local direction back into the world and compares it with the wanted
        // one: 1 is a perfect match, and the worst value is kept.
        MinimumNetworkActionDirectionAlignment = MathF.Min(MinimumNetworkActionDirectionAlignment,
            Vector3.Dot(worldDirection.FlatDirection(Forward), Owner.TransformDirection(localAttackDirection)));
        awaitingLocomotionRecovery = true;
        locomotion.Release();
        // Takes the plant's duration, with its lower limit, and never shortens a longer lock.
        movementLockRemaining = MathF.Max(movementLockRemaining, attackPlant.Duration);
    }

    /// <summary>Freezes the body for the moment of a hit. False when that moment is over.</summary>
    public bool PlayNetworkAttackHitStop(float presentationAge, float fullDuration)
    {
        var isHeld = TryHold(presentationAge, fullDuration);
        NetworkAttackHitStops += isHeld ? 1 : 0;
        NetworkAttackHitStopLateSkips += isHeld ? 0 : 1;
        return isHeld;
    }

    public void PlayDash(bool cancelledAttack, float presentationAge)
    {
        var remaining = DashDuration(RoleId) - MathF.Max(presentationAge, 0f);
        if (remaining <= 0f)
        {
            NetworkDashLateSkips++;
            return;
        }

        NetworkDashTimelineSeeks += presentationAge > OnTime ? 1 : 0;
        RiduDashCancelTransitions += cancelledAttack && RoleId == HeroRoleId.Ridu ? 1 : 0;
        Interrupt(Priority.Dash);
        // A dash out of a blow starts the steps afresh; any other dash keeps their rhythm.
        if (cancelledAttack)
            footstepPhase = 0f;
        (dash, pulseRemaining) = (new(DashDuration(RoleId), MathF.Max(presentationAge, 0f)), remaining);
        BeginAction(remaining, RoleId.Pick(1.2f, 0.9f, 1.05f));
        Trigger(CharacterAnimationContract.Dash);
        Seek("Dash", CharacterAnimationContract.Dash, presentationAge, DashDuration(RoleId));
    }

    public bool PlayNetworkDash(Vector3 worldDirection, bool cancelledAttack, float presentationAge)
    {
        var remaining = DashDuration(RoleId) - MathF.Max(presentationAge, 0f);
        NetworkDashPresentations++;
        // Zidu's dash of 0.38 plants for 0.16 when on time, but for 0.08 at an age of 0.3.
        // PlayDash then cancels the plant through Interrupt, while the direction and the movement
        // lock stay.
        if (remaining > 0f)
            BeginNetworkDirectionalAction(worldDirection, MathF.Min(remaining, 0.16f));
        // Called even when the dash is over, because PlayDash counts the late skip.
        PlayDash(cancelledAttack, presentationAge);
        return remaining > 0f;
    }

    public bool PlaySkill(float presentationAge)
    {
        // Comes before the check for lateness, so the arm is restored even if the skill is no
        // longer shown.
        RestoreCastingArm();
        var remaining = SkillWindow(RoleId) - MathF.Max(presentationAge, 0f);
        if (remaining <= 0f)
            return false;
        Interrupt(Priority.Action);
        (skill, pulseRemaining) = (new(SkillWindow(RoleId), MathF.Max(presentationAge, 0f)), remaining);
        BeginAction(remaining, RoleId.Pick(1.1f, 0.86f, 0.94f));
        Trigger(CharacterAnimationContract.Skill);
        Seek(CharacterAnimationContract.SkillState(RoleId), CharacterAnimationContract.Skill, presentationAge, SkillWindow(RoleId));
        return true;
    }

    public void CancelSkillPresentation()
    {
        if (Get<NoxStaffConduit>() is { } conduit)
            conduit.CancelWindup();
        ResetTriggers(CharacterAnimationContract.Skill);
        // The shared action ends too, whatever began it, but the attack and dash countdowns run
        // on.
        skill = action = default;
        movementLockRemaining = pulseRemaining = 0f;
        CancelAttackPlant();
    }

    /// <summary>Ends every action at once. Guard and flash run on.</summary>
    public void PlayIdle()
    {
        RestoreCastingArm();
        action = attack = dash = skill = flinch = default;
        pulseRemaining = 0f;
        attackContactTarget = null;
        CancelAttackPlant();
        if (!animator.Exists())
            return;
        // A trigger still waiting would pull the animator out of Idle again, so they are cleared
        // before Play.
        ResetTriggers(CharacterAnimationContract.Spawn, CharacterAnimationContract.Attack, CharacterAnimationContract.Dash,
            CharacterAnimationContract.Skill, CharacterAnimationContract.Hit, CharacterAnimationContract.Salute);
        ResetTriggers(AttackTriggers);
        SetParameter(CharacterAnimationContract.IsActing, false);
        SetParameter(CharacterAnimationContract.ActionPhase, 1f);
        animator.Play("Idle");
        animator.Advance(0f);
    }

    public void OnAuthoredAttackContact()
    {
        if (presentationPaused || downed)
            return;
        AuthoredAttackContactEvents++;
        // One bit for each step of the combo: 1, 2 and 4, so a full combo gives 7.
        RiduComboContactMask |= RoleId == HeroRoleId.Ridu ? 1 << (attackVariant - 1) : 0;
        // In a blow with both hands the right streak ends 0.1 to the left of the target and the
        // left one 0.1 to the right, so they cross.
        ShowContact(StrikesRight, StrikesWithBoth ? -0.1f : 0f);
        if (StrikesWithBoth)
            ShowContact(right: false, 0.1f);
    }

    public void OnAuthoredSkillRelease()
    {
        if (presentationPaused || downed)
            return;
        AuthoredSkillReleaseEvents++;
        if (RoleId != HeroRoleId.Nox)
            CombatVfx.Ring(CenterVfxPosition, VisibilityColor.Lighten(0.28f), RoleId == HeroRoleId.Zidu ? 1.1f : 0.78f, 0.14f);
    }

    private static float AttackWindow(HeroRoleId role) => RoleAttackTiming.Windup(role) + RoleAttackTiming.Recovery(role);

    private static float SkillWindow(HeroRoleId role) => RoleSkillTiming.Windup(role) + RoleSkillTiming.Recovery(role);

    /// <summary>
    /// Unlike PlayIdle this also clears the movement lock and the hit stop, but leaves the flinch
    /// and the animator alone.
    /// </summary>
    private void ResetActions()
    {
        action = attack = dash = skill = default;
        pulseRemaining = movementLockRemaining = hitStopRemaining = 0f;
        attackVariant = 1;
        localAttackDirection = Vectors.Forward;
        attackContactTarget = null;
        CancelAttackPlant();
    }

    /// <summary>Ends a start, a stop or a pivot, and everything of a lower priority.</summary>
    private void Interrupt(Priority priority)
    {
        // Worked out before the countdowns are cleared below. A dash during a skill counts; a blow
        // during a blow counts only if the locomotion was changing.
        var interrupts = locomotion.IsChanging
            || (priority >= Priority.Dash && (attack.IsRunning || skill.IsRunning))
            || (priority >= Priority.Hit && dash.IsRunning) || (priority >= Priority.Fall && flinch.IsRunning);
        PriorityInterruptions += interrupts ? 1 : 0;
        awaitingLocomotionRecovery |= locomotion.IsSteering;
        locomotion.CancelChange();
        ResetTriggers(CharacterAnimationContract.Pivot, CharacterAnimationContract.LocomotionStart,
            CharacterAnimationContract.LocomotionStop, CharacterAnimationContract.Salute);
        // The steps build on each other: a hit passes this one and the next, a fall passes all
        // three. An action passes none, so running countdowns stay.
        if (priority >= Priority.Dash)
        {
            ResetTriggers(CharacterAnimationContract.Attack, CharacterAnimationContract.Skill);
            ResetTriggers(AttackTriggers);
            // Clears the shared action as well, so callers must interrupt first and call
            // BeginAction afterwards.
            skill = attack = action = default;
            attackContactTarget = null;
            CancelAttackPlant();
        }

        if (priority >= Priority.Hit)
        {
            ResetTriggers(CharacterAnimationContract.Dash);
            dash = default;
        }

        if (priority >= Priority.Fall)
        {
            ResetTriggers(CharacterAnimationContract.Hit);
            flinch = default;
        }
    }

    private void BeginAction(float duration, float speed)
    {
        // Even a very late action with 0.01 left keeps IsActing true for 0.05.
        action = new(MathF.Max(duration, 0.05f));
        actionSpeed = speed;
    }

    /// <summary>For how long a blow only draws back.</summary>
    private float CoilSeconds => HeroFigure.CoilPart * AttackContact * AttackWindow(RoleId);

    private void SpawnWeaponTrails()
    {
        var (width, seconds) = (RoleId.Pick(0.105f, 0.24f, 0.13f), attack.Remaining + 0.04f);
        WeaponMotionTrail.Spawn(this, StrikesRight, VisibilityColor, width, seconds);
        if (StrikesWithBoth)
            WeaponMotionTrail.Spawn(this, false, VisibilityColor, width, seconds);
    }

    /// <summary>
    /// Trails begin once the weapon has drawn back. Bodies without clips also tell by the clock when a blow lands and a skill breaks loose.
    /// </summary>
    private void RaiseActionMoments(float dt)
    {
        // Without an attack the age is -1, which lies before every moment and so raises nothing.
        var attackAge = attack.IsRunning ? AttackWindow(RoleId) - attack.Remaining : -1f;
        if (HasJustPassed(attackAge, CoilSeconds, dt))
            SpawnWeaponTrails();
        if (animator.Exists())
            return;
        if (HasJustPassed(attackAge, RoleAttackTiming.Windup(RoleId), dt))
            OnAuthoredAttackContact();
        if (skill.IsRunning && HasJustPassed(SkillWindow(RoleId) - skill.Remaining, RoleSkillTiming.Windup(RoleId), dt))
            OnAuthoredSkillRelease();
    }

    /// <summary>
    /// True in one frame only, if dt is what the countdown was stepped by. For a moment of 0.2 and
    /// a dt of 0.05, 0.22 passes because 0.17 lay before it; 0.27 doesn't.
    /// </summary>
    private static bool HasJustPassed(float elapsed, float moment, float dt) => elapsed >= moment && elapsed - dt < moment;

    private bool TryHold(float age, float fullDuration)
    {
        var remaining = fullDuration - MathF.Max(age, 0f);
        if (remaining <= 0f || presentationPaused || !body.Exists())
            return false;
        // Holds don't add up; the longer one wins. With 0.06 left, a new 0.04 changes nothing.
        hitStopRemaining = MathF.Max(hitStopRemaining, remaining);
        return true;
    }

    /// <summary>Counts in real time, as the hit stops of the whole fight do.</summary>
    private bool CountHitStop()
    {
        if (hitStopRemaining <= 0f)
            return false;
        hitStopRemaining -= Clock.UnscaledDelta;
        // The frame that uses up the rest is no longer held.
        return hitStopRemaining > 0f;
    }

    /// <summary>A streak from the weapon to what it meets.</summary>
    private void ShowContact(bool right, float sideways)
    {
        var from = GetWeaponVfxPosition(right);
        var to = attackContactTarget is { } target ? target + Owner.Right * sideways : from + Forward * 0.48f;
        // A target 4 away gets a streak of 2.8 in its direction, so the recorded maximum stays
        // within that limit too.
        to = from + Vectors.ClampLength(to - from, LongestContactArc);
        var aimed = attackContactTarget == null ? 0 : 1;
        AuthoredContactArcs++;
        TargetedContactArcs += aimed;
        MaximumAuthoredContactDistance = MathF.Max(MaximumAuthoredContactDistance, Vector3.Distance(from, to));
        // Right sets 2 and left sets 1, so 3 means that both sides have struck.
        if (RoleId == HeroRoleId.Ridu)
            RiduWeaponSideMask |= right ? 2 : 1;
        else if (RoleId == HeroRoleId.Zidu)
            (ZiduShieldContactEvents, ZiduTargetedShieldContacts) = (ZiduShieldContactEvents + 1, ZiduTargetedShieldContacts + aimed);
        CombatVfx.WeaponTrail(from - Forward * 0.08f, to, VisibilityColor, RoleId == HeroRoleId.Zidu ? 0.16f : 0.085f,
            attackVariant == 3 ? 0.16f : 0.12f);
        CombatFeedback.PlayRoleAttackAccent(RoleId, to);
    }
}
