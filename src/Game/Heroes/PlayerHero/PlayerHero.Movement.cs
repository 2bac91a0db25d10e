namespace Pellwicks.Tovrin.Heroes;

// Walking and turning.
public sealed partial class PlayerHero
{
    private const float MovementTurnDegreesPerSecond = 1080f;

    // Shares of the remaining turn, per second.
    private const float WalkTurnRate = 14f;
    private const float AimTurnRate = 16f;

    /// <summary>One step of the body's turn toward the walking direction.</summary>
    public static Quaternion StepMovementFacing(Quaternion current, Vector3 direction, float deltaTime)
    {
        if (deltaTime <= 0f || direction.Flat().LengthSquared() <= 0.0001f)
            return current;
        var eased = Rotations.Slerp(current, Rotations.Look(direction.Flat()), WalkTurnRate * deltaTime);
        return Rotations.RotateTowards(current, eased, MovementTurnDegreesPerSecond * deltaTime);
    }

    /// <param name="mobility">Factor on the walking speed.</param>
    private void Walk(in HeroIntent intent, float mobility, float dt)
    {
        var direction = Forward;
        if (intent.Move.LengthSquared() > 0.01f)
        {
            // A stick that is tilted halfway walks at full speed: a fight needs no strolling.
            aimDirection = direction = OnGround(intent.Move);
            Position = ClampToArena(Position + direction * (MoveSpeed * mobility * dt));
            Rotation = StepMovementFacing(Rotation, direction, dt);
        }

        if (intent.Aim.LengthSquared() > 0.01f)
        {
            aimDirection = OnGround(intent.Aim);
            TurnToward(aimDirection, AimTurnRate * dt);
        }

        visual.SetMovement(mobility * Maths.Clamp01(intent.Move.Length()), direction);
    }

    private static Vector3 OnGround(Vector2 input) => new Vector3(input.X, 0f, input.Y).Normalized();
}
