namespace Pellwicks.Tovrin.Heroes;

// Walking and turning, without standing inside others.
public sealed partial class CoopCompanion
{
    private const float CatchUpDistance = 7f; // farther behind it runs
    private const float CatchUpSpeed = 1.35f;
    private const float Agility = 16f; // how soon it takes up another pace, per second

    // Metres that the companion keeps from others.
    private const float ZiduRoomToPlayer = 1.45f;
    private const float RoomToPlayer = 1.65f;
    private const float RoomToCompanion = 1.7f;
    private const float RoomToEnemy = 1.1f;
    private const float RoomToBoss = 2.2f;

    private const float PushStrength = 1.8f;
    private const float LongestPush = 2.2f;
    private const float PushedSpeed = 0.7f; // of the walking speed

    // Metres from its place at which the companion stays.
    private const float ExactArrival = 0.08f, ZiduArrival = 0.3f, LooseArrival = 0.45f;

    // Shares of the remaining turn, per second.
    private const float WalkTurnRate = 8f, TargetTurnRate = 10f;

    private Vector3 pace; // metres each second
    private bool isEscaping; // from a prism or a breaking floor

    /// <summary>A blow or a skill winds up, on firm feet.</summary>
    private bool IsPlanted => attackWindup.IsRunning || skillWindupRemaining > 0f;

    /// <summary>It kneels exactly beside an ally, and flees all the way.</summary>
    private float NearEnough
        => fallenAlly != null || dangerRemaining > 0f ? ExactArrival : Role.Id == HeroRoleId.Zidu ? ZiduArrival : LooseArrival;

    /// <summary>Walks on until it is near enough. Answers the metres that were still to go.</summary>
    /// <param name="looksAhead">It turns to where it goes.</param>
    private float MoveToward(Vector3 destination, bool separate, float dt, bool looksAhead = true)
    {
        if (separate)
            destination += Separation();
        if (Game is { } game)
            destination = game.ClampToArena(destination);

        var way = (destination - Position).Flat();
        var distance = way.Length();
        var left = distance - NearEnough;
        if (left <= 0f)
            return 0f;

        var direction = way / distance;
        var mobility = RoleAttackTiming.RecoveryMobility(Role.Id, attackRecoveryRemaining);
        var wholeStep = Role.MoveSpeed * mobility * (distance > CatchUpDistance ? CatchUpSpeed : 1f) * dt;
        var step = MathF.Min(wholeStep, left); // a longer one would lead past, and back again in the next frame
        Walk(direction * step);
        if (looksAhead)
            Owner.Forward = Vectors.Slerp(Forward, direction, WalkTurnRate * dt * (step / MathF.Max(wholeStep, step)));
        return left;
    }

    /// <summary>Smooths this frame's movement against jitter between two pushes, and animates the legs by the way really covered.</summary>
    private void Settle(Vector3 from, float dt)
    {
        if (dt <= 0f)
            return;
        if (IsPlanted)
        {
            pace = Vector3.Zero; // a lunge goes just as far as it has to
            visual.SetMovement(0f);
            return;
        }

        pace = Vectors.Lerp(pace, (Position - from) / dt, Agility * dt);
        Position = from;
        Walk(pace * dt);
        visual.SetMovement(pace.Length() / Role.MoveSpeed, pace);
    }

    private void TurnToward(Vector3 direction, float dt)
    {
        if (direction.Flat() is var way && way.LengthSquared() > 0.01f)
            Owner.Forward = Vectors.Slerp(Forward, Vector3.Normalize(way), TargetTurnRate * dt);
    }

    private void KeepApart(float dt)
    {
        var push = IsPlanted ? Vector3.Zero : Separation();
        if (push.LengthSquared() >= 0.0001f)
            Walk(Vectors.ClampLength(push, Role.MoveSpeed * PushedSpeed * dt));
    }

    private void Walk(Vector3 way) => Position = Game?.ClampToArena(Position + way) ?? Position + way;

    /// <summary>
    /// Away from every other hero that stands too close to tell the two apart, and out of the bodies of enemies. Those must not hold up
    /// a rescue or an escape.
    /// </summary>
    private Vector3 Separation()
    {
        if (Game is not { } game)
            return Vector3.Zero;
        var push = Vector3.Zero;
        if (game.Player.Exists() && fallenAlly is not PlayerHero)
            push += PushFrom(game.Player.Position, Role.Id == HeroRoleId.Zidu ? ZiduRoomToPlayer : RoomToPlayer);
        foreach (var other in game.Companions)
            if (other != this && other.IsStanding())
                push += PushFrom(other.Position, RoomToCompanion);
        if (fallenAlly == null && !isEscaping)
            foreach (var enemy in game.Enemies)
                if (enemy.IsAlive())
                    push += PushFrom(enemy.Position, enemy.IsBoss ? RoomToBoss : RoomToEnemy);
        return Vectors.ClampLength(push * PushStrength, LongestPush);
    }

    private Vector3 PushFrom(Vector3 point, float room)
    {
        var way = (Position - point).Flat();
        var distance = way.Length();
        if (distance >= room)
            return Vector3.Zero;
        if (distance < 0.01f) // both on one spot: each to its own side
            way = Role.Id == HeroRoleId.Zidu ? Forward : Vectors.Right * flankSign;
        return way.Normalized() * (room - distance);
    }
}
