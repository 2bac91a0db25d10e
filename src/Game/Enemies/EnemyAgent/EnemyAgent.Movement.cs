namespace Pellwicks.Tovrin.Enemies;

// How the enemy gets to its target: in a ring around it, and without standing in the others' way.
public sealed partial class EnemyAgent
{
    private const float TurnRate = 9f; // of the remaining turn, each second
    private const float SeparationWeight = 0.92f;
    private const int FormationSlots = 12;
    private const int FormationStride = 5; // enemies that come one after another stand far apart
    private const float FormationSlack = 0.35f; // this close to the ring the enemy walks straight at its target
    private const float FormationPull = 0.48f, CasterFormationPull = 0.72f;
    private const float CasterSlotDegrees = 15f; // casters stand between the others' places
    private const float KnockbackDrag = 8f;

    private int spawnNumber; // in the run, so that one seed gives one fight
    private Vector3 knockbackVelocity;
    private float stunRemaining;

    private void Stun(float seconds) => stunRemaining = MathF.Max(stunRemaining, seconds);

    private void StepStun(float dt)
    {
        stunRemaining -= dt;
        Body?.SetMoving(false);
        Position = Game!.ClampToArena(Position + knockbackVelocity * dt);
        knockbackVelocity = Vectors.Lerp(knockbackVelocity, Vector3.Zero, KnockbackDrag * dt);
    }

    private void TurnToward(Vector3 direction, float dt)
    {
        if (direction.Flat().LengthSquared() > 0.01f)
            Rotation = Rotations.Slerp(Rotation, Rotations.Look(direction.Flat()), TurnRate * dt);
    }

    /// <summary>Walks on while the way is longer than the range. False when the enemy is near enough.</summary>
    private bool Approach(Vector3 way, float range, float speed, float dt)
    {
        var isMoving = way.Length() > range;
        Body?.SetMoving(isMoving);
        if (isMoving)
            MoveToward(way.Flat(), speed, dt);
        return isMoving;
    }

    private void MoveToward(Vector3 way, float speed, float dt)
    {
        if (way.LengthSquared() < 0.0001f)
            return;
        var direction = SteerToFormation(way).Normalized();
        var separation = IsBoss ? Vector3.Zero : Separation();
        if (separation.LengthSquared() > 0.0001f)
            direction = (direction + separation * SeparationWeight).Normalized();
        Position = Game!.ClampToArena(Position + direction * speed * dt);
    }

    /// <summary>Bends the way toward the enemy's own place in the ring around its target, until it is close.</summary>
    private Vector3 SteerToFormation(Vector3 way)
    {
        if (IsBoss || way.Length() <= Kind.Formation + FormationSlack)
            return way;

        var isCaster = Kind.Attack == NetworkEnemyAction.Rune;
        var degrees = spawnNumber * FormationStride % FormationSlots * (360f / FormationSlots) + (isCaster ? CasterSlotDegrees : 0f);
        var slot = Targets.Current!.JudgedPosition + Vectors.Forward.Turned(degrees) * Kind.Formation;
        var toSlot = (slot - Position).Flat();
        return toSlot.LengthSquared() < 0.01f
            ? way
            : Vectors.Lerp(way.Normalized(), toSlot.Normalized(), isCaster ? CasterFormationPull : FormationPull);
    }

    /// <summary>Away from everyone who is too close, the closer the more.</summary>
    private Vector3 Separation()
    {
        var sum = Vector3.Zero;
        foreach (var other in Game!.Enemies)
        {
            if (other == this || !other.IsAlive() || other.IsBoss)
                continue;
            var away = (Position - other.Position).Flat();
            var distance = away.Length();
            var wanted = MathF.Max(Kind.Separation, other.Kind.Separation);
            if (distance >= wanted)
                continue;
            if (distance < 0.001f) // on one spot: to opposite sides
                (away, distance) = (Owner.Id < other.Owner.Id ? -Owner.Right : Owner.Right, 1f);
            sum += away / distance * (1f - distance / wanted);
        }

        return sum;
    }
}
