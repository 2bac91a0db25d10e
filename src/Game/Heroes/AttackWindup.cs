namespace Pellwicks.Tovrin.Heroes;

/// <summary>A basic attack from its start to its hit: the fighter lunges at one enemy, turns with it, and plants its feet at the end.</summary>
/// <param name="lungeTurnRate">Share of the remaining turn, per second.</param>
internal sealed class AttackWindup(IPartyMember fighter, float lungeTurnRate)
{
    private const float ShortestLunge = 0.025f;
    private const float ContactHeight = 0.8f; // of a blow at nobody

    private float lungeMetres;
    private float lungeSeconds;

    public float Remaining { get; private set; }
    public bool IsRunning => Remaining > 0f;

    /// <summary>The enemy that the attack is meant for, while it lives.</summary>
    public EnemyAgent? Target { get => field.IsAlive() ? field : null; private set; }

    /// <summary>Where the blow goes. It stays after the hit.</summary>
    public Vector3 Direction { get; private set; } = Vectors.Forward;

    /// <summary>In its last moments the fighter stands, and its aim no longer follows.</summary>
    public bool IsPlanted => Remaining <= RoleAttackTiming.PlantWindow(Role);

    private HeroRoleId Role => fighter.RoleId;
    private SceneObject Body => fighter.Owner;

    public void Begin(EnemyAgent? target, Vector3 direction, int comboStep)
    {
        (Target, Direction, Remaining) = (target, direction, RoleAttackTiming.Windup(Role));

        // The lunge ends where the weapon meets the target.
        var contactDistance = RoleAttackTiming.VisualContactDistance(Role);
        var gap = target == null ? 0f : Vector3.Distance(Body.Position, target.Position) - contactDistance;
        lungeMetres = Math.Clamp(gap, 0f, RoleAttackTiming.MaximumCombatStep(Role));
        lungeSeconds = lungeMetres > ShortestLunge ? RoleAttackTiming.CombatStepDuration(Role) : 0f;

        fighter.Visual.PlayAttack(comboStep, 0f);
        fighter.Visual.SetAttackContactTarget(
            target?.GetHitVfxPosition(Body.Position) ?? Body.Position + direction * contactDistance + Vectors.Up * ContactHeight);
        fighter.Visual.BeginAttackPlant(direction, Remaining);
    }

    /// <summary>Moves and turns the fighter along its lunge. False when there is none, or it is over.</summary>
    public bool StepLunge(TovrinGame? game, float dt)
    {
        if (Target is not { } target || lungeMetres <= 0f || lungeSeconds <= 0f)
            return false;
        var from = Body.Position;
        var direction = (target.Position - from).FlatDirection(Vector3.Zero);
        if (direction == Vector3.Zero)
        {
            lungeMetres = 0f;
            return false;
        }

        var to = from + direction * MathF.Min(lungeMetres, dt * lungeMetres / MathF.Max(lungeSeconds, 0.001f));
        Body.Position = game?.ClampToArena(to) ?? to;
        Body.Forward = Vectors.Slerp(Body.Forward, direction, lungeTurnRate * dt);
        lungeMetres -= Vector3.Distance(from, Body.Position);
        lungeSeconds -= dt;
        return true;
    }

    /// <summary>Counts down, and turns the fighter after its target. True in the step in which the attack lands.</summary>
    /// <param name="struck">The target of an attack that lands, if it still lives.</param>
    public bool Step(float dt, out EnemyAgent? struck)
    {
        struck = null;
        if (!IsRunning)
            return false;

        Remaining -= dt;
        var turn = RoleAttackTiming.LockTurnSpeed(Role) * dt;
        if (Target is { } target && !IsPlanted)
            Direction = Vectors.RotateTowards(Direction, (target.Position - Body.Position).FlatDirection(Direction), turn).Normalized();
        Body.Forward = Vectors.RotateTowards(Body.Forward, Direction.FlatDirection(Body.Forward), turn);
        if (IsRunning)
            return false;

        (struck, Target) = (Target, null);
        fighter.Visual.CompleteAttackPlant();
        return true;
    }

    public void Cancel()
    {
        (Target, Remaining) = (null, 0f);
        fighter.Visual.CancelAttackPlant();
    }
}
