namespace Pellwicks.Tovrin.Heroes;

// Walking and turning, without standing inside others.
public sealed partial class CoopCompanion
{
    private const float CatchUpDistance = 7f; // farther behind it runs

    private void MoveToward(Vector3 destination, bool separate, float dt)
    {
        if (separate)
            destination += Separation();
        if (Game is { } game)
            destination = game.ClampToArena(destination);

        var way = (destination - Position).Flat();
        var distance = way.Length();
        if (distance <= (Role.Id == HeroRoleId.Zidu ? 0.3f : 0.45f))
        {
            visual.SetMovement(0f);
            return;
        }

        var direction = way / distance;
        var mobility = RoleAttackTiming.RecoveryMobility(Role.Id, attackRecoveryRemaining);
        var speed = Role.MoveSpeed * mobility * (distance > CatchUpDistance ? 1.35f : 1f);
        Walk(direction * (speed * dt));
        Owner.Forward = Vectors.Slerp(Forward, direction, 8f * dt);
        visual.SetMovement(mobility, direction);
    }

    private void TurnToward(Vector3 direction, float dt)
    {
        if (direction.Flat() is var way && way.LengthSquared() > 0.01f)
            Owner.Forward = Vectors.Slerp(Forward, Vector3.Normalize(way), 10f * dt);
    }

    private void KeepApart(float dt)
    {
        var push = Separation();
        if (push.LengthSquared() >= 0.0001f)
            Walk(Vectors.ClampLength(push, Role.MoveSpeed * 0.7f * dt));
    }

    private void Walk(Vector3 way) => Position = Game?.ClampToArena(Position + way) ?? Position + way;

    /// <summary>Away from every other hero that stands too close to tell the two apart.</summary>
    private Vector3 Separation()
    {
        if (Game is not { } game)
            return Vector3.Zero;
        var push = Vector3.Zero;
        if (game.Player.Exists())
            push += PushFrom(game.Player.Position, Role.Id == HeroRoleId.Zidu ? 1.45f : 1.65f);
        foreach (var other in game.Companions)
            if (other != this && other.Exists() && !other.IsDowned)
                push += PushFrom(other.Position, 1.7f);
        return Vectors.ClampLength(push * 1.8f, 2.2f);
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
