namespace Pellwicks.Tovrin.Heroes;

// Input, from devices and from the touch controls, and walking.
public sealed partial class PlayerHero
{
    private const float MovementTurnDegreesPerSecond = 1080f;

    private Vector2 virtualMove;
    private bool virtualReviveHeld;

    /// <summary>The run is at a point where nobody fights.</summary>
    public bool GameBlocksCombatInput
        => ShowUpgradeChoices
            || (Game.Exists()
                && (Game.IsPaused || Game.ChoosingHero || Game.ChoosingRoute || Game.IsSharedDecisionPending
                    || Game.IsRoomTransitioning || Game.IsHeroIntroPlaying || Game.IsRunOver || Game.IsRunComplete));

    /// <summary>A press that comes now is lost.</summary>
    public bool RejectQueuedCombatInput
        => IsDowned || GameBlocksCombatInput || NetworkSessionLauncher.Active is { IsRecoveryInputLocked: true };

    public bool ReviveHeld => !RejectQueuedCombatInput && virtualReviveHeld;

    public void SetVirtualMove(Vector2 input) => virtualMove = RejectQueuedCombatInput ? default : Vectors.ClampLength(input, 1f);

    public void SetVirtualReviveHeld(bool held) => virtualReviveHeld = held && !RejectQueuedCombatInput;

    public void QueueVirtualAttack()
    {
    }

    public void QueueVirtualDash()
    {
    }

    public void QueueVirtualSkill()
    {
    }

    public void QueueFocusCommand()
    {
    }

    public void QueueRallyCommand()
    {
    }

    public void QueueDangerCommand()
    {
    }

    /// <summary>Forgets every press and hold, and stops a revive.</summary>
    public void ClearTransientInput()
    {
        virtualMove = default;
        virtualReviveHeld = false;
        StopReviveInteraction();
    }

    /// <summary>One step of the body's turn toward the walking direction.</summary>
    public static Quaternion StepMovementFacing(Quaternion current, Vector3 direction, float deltaTime)
    {
        if (deltaTime <= 0f || direction.Flat().LengthSquared() <= 0.0001f)
            return current;
        var eased = Rotations.Slerp(current, Rotations.Look(direction.Flat()), 14f * deltaTime);
        return Rotations.RotateTowards(current, eased, MovementTurnDegreesPerSecond * deltaTime);
    }
}
