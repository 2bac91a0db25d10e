namespace Pellwicks.Tovrin.Heroes;

// Input, from devices and from the touch controls.
public sealed partial class PlayerHero
{
    private Vector2 virtualMove;
    private HeroPresses virtualPresses;
    private bool virtualReviveHeld;

    /// <summary>The run is at a point where nobody fights.</summary>
    public bool GameBlocksCombatInput => Game is { IsFightOn: false };

    /// <summary>A press that comes now is lost.</summary>
    public bool RejectQueuedCombatInput
        => IsDowned || GameBlocksCombatInput || IsHeldByScreen || PcGamepadSupport.IsCombatSuppressed;

    /// <summary>A screen lies over the fight, or the party moves to another host.</summary>
    private static bool IsHeldByScreen
        => PcGamepadSupport.IsUiCombatBlocked || NetworkSessionLauncher.Active is { IsRecoveryInputLocked: true };

    public void SetVirtualMove(Vector2 input) => virtualMove = RejectQueuedCombatInput ? default : Vectors.ClampLength(input, 1f);

    public void SetVirtualReviveHeld(bool held) => virtualReviveHeld = held && !RejectQueuedCombatInput;

    public void QueueVirtualAttack() => Queue(HeroPresses.Attack);

    public void QueueVirtualDash() => Queue(HeroPresses.Dash);

    public void QueueVirtualSkill() => Queue(HeroPresses.Skill);

    public void QueueFocusCommand() => Queue(HeroPresses.Focus);

    public void QueueRallyCommand() => Queue(HeroPresses.Rally);

    public void QueueDangerCommand() => Queue(HeroPresses.Danger);

    /// <summary>Forgets every press and hold, and stops a revive.</summary>
    public void ClearTransientInput()
    {
        attackBufferRemaining = dashBufferRemaining = skillAfterDashBufferRemaining = 0f;
        virtualPresses = HeroPresses.None;
        virtualMove = default;
        virtualReviveHeld = false;
        StopReviveInteraction();
    }

    private void Queue(HeroPresses press)
    {
        if (!RejectQueuedCombatInput)
            virtualPresses |= press;
    }

    /// <summary>Takes the presses of the touch controls with it: they count in one frame only.</summary>
    private HeroIntent ReadIntent()
    {
        var pressed = virtualPresses;
        virtualPresses = HeroPresses.None;
        Add(TovrinInputRouter.AttackPressed(), HeroPresses.Attack);
        Add(TovrinInputRouter.DashPressed(), HeroPresses.Dash);
        Add(TovrinInputRouter.SkillPressed(), HeroPresses.Skill);
        var isVoting = NetworkExpeditionState.Active is { SpecialistRelicVote.Active: true } // the directional pad votes, and gives no order
            && PcGamepadSupport.ActiveGamepad?.Dpad is { Up.WasPressed: true } or { Left.WasPressed: true };
        Add(TovrinInputRouter.FocusPressed() && !isVoting, HeroPresses.Focus);
        Add(TovrinInputRouter.RallyPressed(), HeroPresses.Rally);
        Add(TovrinInputRouter.DangerPressed() && !isVoting, HeroPresses.Danger);
        return new(
            PcGamepadSupport.FilterStick(TovrinInputRouter.ReadMove()) + virtualMove,
            PcGamepadSupport.FilterStick(TovrinInputRouter.ReadAim()),
            pressed, TovrinInputRouter.ReviveHeld() || virtualReviveHeld);

        void Add(bool isPressed, HeroPresses press) => pressed |= isPressed ? press : HeroPresses.None;
    }
}
