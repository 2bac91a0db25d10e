namespace Pellwicks.Tovrin.Heroes;

// The dash, and what a perfect dodge brings.
public sealed partial class PlayerHero
{
    private float dashCooldown;
    private float dashBufferRemaining;
    private float dashTravelRemaining;
    private float perfectDodgeRoleBonusRemaining;
    private bool noxPerfectDodgeRune;

    /// <summary>The last dash cut an attack short.</summary>
    public bool LastDashCancelledAttack { get; private set; }

    public bool IsDashing => dashTravelRemaining > 0f;
    public bool IsDashQueued => dashBufferRemaining > 0f;
    public float DashCooldownRemaining => MathF.Max(dashCooldown, 0f);

    public bool CanDashCancelAttack
        => Role != null && RoleAttackTiming.CanDashCancel(Role.Id, attackWindup, attackRecoveryRemaining);

    public bool IsPerfectDodgeBonusReady => Role?.Id switch
    {
        null => false,
        HeroRoleId.Nox => noxPerfectDodgeRune,
        _ => perfectDodgeRoleBonusRemaining > 0f,
    };

    /// <summary>Seconds left of the bonus; -1 for Nox, whose rune waits as long as it takes.</summary>
    public float PerfectDodgeBonusRemaining => Role?.Id == HeroRoleId.Nox
        ? (noxPerfectDodgeRune ? -1f : 0f)
        : MathF.Max(perfectDodgeRoleBonusRemaining, 0f);

    public string PerfectDodgeBonusLabel => Role?.Id switch
    {
        HeroRoleId.Ridu => "CHAIN PRESERVED",
        HeroRoleId.Zidu => "IRON GUARD",
        HeroRoleId.Nox => "RUNE EMPOWERED",
        _ => "",
    };
}
