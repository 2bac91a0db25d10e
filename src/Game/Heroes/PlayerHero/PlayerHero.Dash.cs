namespace Pellwicks.Tovrin.Heroes;

// The dash, and what a perfect dodge brings.
public sealed partial class PlayerHero
{
    private const float DashSoftness = 2.4f; // fast at the start, gentle at the end

    private float dashCooldown;
    private float dashBufferRemaining;
    private float dashTravelRemaining;
    private float dashTravelDuration;
    private float dashInvulnerabilityRemaining;
    private float dashAfterimageTimer;
    private Vector3 dashStart;
    private Vector3 dashEnd;

    private float perfectDodgeRoleBonusRemaining;
    private bool perfectDodgeAwardedThisDash;
    private bool noxPerfectDodgeRune;

    /// <summary>The last dash cut an attack short.</summary>
    public bool LastDashCancelledAttack { get; private set; }

    public bool IsDashing => dashTravelRemaining > 0f;
    public bool IsDashQueued => dashBufferRemaining > 0f;
    public float DashCooldownRemaining => MathF.Max(dashCooldown, 0f);
    public bool CanDashCancelAttack => RoleAttackTiming.CanDashCancel(Role.Id, attackWindup.Remaining, attackRecoveryRemaining);

    public bool IsPerfectDodgeBonusReady => Role.Id == HeroRoleId.Nox ? noxPerfectDodgeRune : perfectDodgeRoleBonusRemaining > 0f;

    /// <summary>Seconds left of the bonus; -1 for Nox, whose rune waits as long as it takes.</summary>
    public float PerfectDodgeBonusRemaining => Role.Id == HeroRoleId.Nox
        ? (noxPerfectDodgeRune ? -1f : 0f)
        : MathF.Max(perfectDodgeRoleBonusRemaining, 0f);

    private bool TryDash(in HeroIntent intent)
    {
        var isPressed = intent.Wants(HeroPresses.Dash);
        if (isPressed && dashCooldown <= RoleAttackTiming.DashBufferWindow)
            dashBufferRemaining = RoleAttackTiming.DashBufferWindow;
        if (!IsDashQueued || dashCooldown > 0f || !CanDashCancelAttack)
            return false;
        Dash();
        return true;
    }

    private void Dash()
    {
        LastDashCancelledAttack = attackWindup.IsRunning || attackRecoveryRemaining > 0f;
        EndAttack();
        attackBufferRemaining = dashBufferRemaining = 0f;
        dashCooldown = Stats.DashCooldown;
        perfectDodgeAwardedThisDash = false;
        DashesUsed++;

        var direction = CameraAimDirection;
        Owner.Forward = direction;
        dashStart = Position;
        dashEnd = ClampToArena(dashStart + direction * Role.DashDistance);
        dashTravelRemaining = dashTravelDuration = Stats.DashSeconds;
        dashInvulnerabilityRemaining = Stats.DashInvulnerability;
        dashAfterimageTimer = 0f;

        visual.PlayDash(LastDashCancelledAttack, 0f);
        CombatFeedback.Play(CombatCue.Dash, haptic: true);
        CombatVfx.Ring(Ground, Role.AccentColor, Role.Id == HeroRoleId.Zidu ? 1.55f : 1.15f, 0.16f);
        DashAfterimage.Spawn(Position, Rotation, Role);
        CombatCameraFeedback.Impulse(shake: 0.055f, duration: 0.12f, zoom: 0.7f, hitStop: 0f);
    }

    private void StepDash(in HeroIntent intent, float dt)
    {
        // A skill pressed at the very end of the dash comes right after it.
        if (intent.Wants(HeroPresses.Skill) && dashTravelRemaining <= RoleAttackTiming.SkillAfterDashBufferWindow && skillCooldown <= 0f)
            skillAfterDashBufferRemaining = RoleAttackTiming.SkillAfterDashBufferWindow;

        visual.SetMovement(0f);
        Travel(dt);
        UpdateTargeting();
        if (!IsDashing && skillAfterDashBufferRemaining > 0f)
            UseSkill();
    }

    private void Travel(float dt)
    {
        dashTravelRemaining = MathF.Max(dashTravelRemaining - dt, 0f);
        Position = Vector3.Lerp(dashEnd, dashStart, MathF.Pow(dashTravelRemaining / dashTravelDuration, DashSoftness));
        dashAfterimageTimer -= dt;
        if (IsDashing)
        {
            if (dashAfterimageTimer > 0f)
                return;
            dashAfterimageTimer = App.IsMobile ? 0.065f : 0.035f;
            DashAfterimage.Spawn(Position, Rotation, Role);
            return;
        }

        var isZidu = Role.Id == HeroRoleId.Zidu;
        CombatVfx.Ring(Ground, Role.AccentColor, isZidu ? 1.4f : 0.85f, 0.13f);
        CombatVfx.Impact(Position + Vectors.Up * 0.35f, Role.AccentColor, isZidu ? 0.6f : 0.35f);
    }

    private void EndDash() => dashTravelRemaining = dashInvulnerabilityRemaining = 0f;

    /// <summary>The hero dashed through a hit. The first one in each dash brings the role's reward.</summary>
    /// <param name="isLocal">Decided here, not by a host that rewards the hero itself.</param>
    private void RegisterPerfectDodge(NetworkEnemyAction attackAction, bool isLocal, float presentationAge)
    {
        RecordSurvival(NetworkSurvivalOutcome.Dodged, 0f, attackAction, presentationAge);
        if (perfectDodgeAwardedThisDash)
            return;
        perfectDodgeAwardedThisDash = true;
        PerfectDodges++;
        switch (Role.Id)
        {
            case HeroRoleId.Ridu:
                riduComboTimer = perfectDodgeRoleBonusRemaining = Stats.ComboWindow;
                riduComboStacks = Math.Max(riduComboStacks, 1);
                MaxRiduCombo = Math.Max(MaxRiduCombo, riduComboStacks);
                break;
            case HeroRoleId.Zidu:
                perfectDodgeRoleBonusRemaining = HeroStats.DodgeGuardSeconds;
                Guard(MathF.Max(guardRemaining, HeroStats.DodgeGuardSeconds));
                break;
            default:
                noxPerfectDodgeRune = true;
                break;
        }

        CombatVfx.SurvivalResult(NetworkSurvivalOutcome.Dodged, Ground, visual.CenterVfxPosition, Role.AccentColor, presentationAge);
        DashAfterimage.Spawn(Position, Rotation, Role, presentationAge);
        if (attackAction == NetworkEnemyAction.BossRetaliation)
        {
            TrinityRetaliationDodges++;
            if (isLocal)
                Health = MathF.Min(MaxHealth, Health + HeroStats.RetaliationDodgeHealing * MaxHealth);
            CombatFeedback.PresentTrinityRetaliationDodge(Role.Id, Position, local: true);
        }

        CombatFeedback.PlaySurvivalResult(NetworkSurvivalOutcome.Dodged, Position, presentationAge);
        CombatImpactFeedback.PlayerSurvival(NetworkSurvivalOutcome.Dodged, presentationAge);
    }
}
