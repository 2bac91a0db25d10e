namespace Pellwicks.Tovrin.HeroVisuals;

internal enum LocomotionChange { None, Start, Stop, Pivot }

/// <summary>How fast and which way a hero walks, and how its body leans into that.</summary>
internal sealed class Locomotion(SceneObject hero, HeroRoleId role)
{
    public const float StartsAbove = 0.16f;

    private const float StopsBelow = 0.08f;
    private const float SharpTurn = -0.34f; // of the old direction along the new one
    private const float LeastSide = 0.05f;

    private bool isWalking;
    private float wantedTurn;
    private Countdown start, stop, pivot;

    public LocomotionProfile Profile { get; } = LocomotionProfile.For(role);

    /// <summary>0 stands, 1 runs. It follows <see cref="WantedSpeed"/>.</summary>
    public float Speed { get; set; }

    public float WantedSpeed { get; set; }

    /// <summary>From -1, to the left, to 1.</summary>
    public float Turn { get; set; }

    public Vector3 LocalDirection { get; private set; } = Vectors.Forward;
    public Vector3 WorldDirection { get; private set; } = hero.Forward;

    /// <summary>The part of the walk that goes sideways and backwards.</summary>
    public Vector2 Sidestep { get; private set; }

    /// <summary>-1 or 1.</summary>
    public float PivotDirection { get; private set; } = 1f;

    public bool IsSteering => isWalking || WantedSpeed > StartsAbove;

    /// <summary>A start, a stop or a pivot is under way.</summary>
    public bool IsChanging => start.IsRunning || stop.IsRunning || pivot.IsRunning;

    /// <summary>Degrees by which a pivot twists the body.</summary>
    public float PivotYaw => Profile.PivotYaw * pivot.Arc;

    /// <summary>Degrees by which a start bends the body forward, and a stop back.</summary>
    public float Bow => start.IsRunning ? Profile.StartLean * start.Arc : -Profile.StopLean * stop.Arc;

    /// <param name="isFree">The body does nothing else, so that it can show a start, a stop or a pivot.</param>
    /// <returns>Which of these begins now.</returns>
    public LocomotionChange Steer(float speed, Vector3 worldDirection, bool isFree)
    {
        var change = LocomotionChange.None;
        if (isWalking ? speed < StopsBelow : speed > StartsAbove)
        {
            isWalking = !isWalking;
            if (isFree)
                change = isWalking ? BeginStart() : BeginStop();
        }

        wantedTurn = 0f;
        var direction = worldDirection.Flat();
        if (direction.LengthSquared() > 0.001f)
        {
            direction = direction.Normalized();
            LocalDirection = hero.InverseTransformDirection(direction).Flat().Normalized();
            if (isFree && speed > StartsAbove && WantedSpeed > StartsAbove && Vector3.Dot(WorldDirection, direction) < SharpTurn)
                change = BeginPivot(hero.InverseTransformDirection(WorldDirection), LocalDirection);
            WorldDirection = direction;
            wantedTurn = LocalDirection.X;
        }

        WantedSpeed = speed;
        return change;
    }

    /// <summary>Lets the walk run out without showing a stop.</summary>
    public void Release()
    {
        WantedSpeed = wantedTurn = 0f;
        isWalking = false;
    }

    public void CancelChange() => start = stop = pivot = default;

    public void Step(float dt)
    {
        start.Step(dt);
        stop.Step(dt);
        pivot.Step(dt);
        Speed = Maths.MoveTowards(Speed, WantedSpeed, dt * (WantedSpeed > Speed ? Profile.Acceleration : Profile.Deceleration));
        Turn = Maths.MoveTowards(Turn, wantedTurn, dt * Profile.TurnResponse);
        var wanted = new Vector2(LocalDirection.X, MathF.Min(LocalDirection.Z, 0f)) * Speed;
        Sidestep += Vectors.ClampLength(wanted - Sidestep, dt * Profile.DirectionalResponse);
    }

    /// <summary>Into the run, and out of turns and side steps.</summary>
    public Quaternion Lean(float amount) => Rotations.Euler(
        amount * (Profile.ForwardLean * MathF.Max(LocalDirection.Z, 0f) * Speed + Profile.BackwardLean * Sidestep.Y),
        amount * Profile.StrafeYaw * Sidestep.X,
        -amount * (Profile.TurnLean * Turn * Speed + Profile.StrafeLean * Sidestep.X));

    private LocomotionChange BeginStart()
    {
        (start, stop) = (new(Profile.StartDuration), default);
        return LocomotionChange.Start;
    }

    private LocomotionChange BeginStop()
    {
        (start, stop) = (default, new(Profile.StopDuration));
        return LocomotionChange.Stop;
    }

    private LocomotionChange BeginPivot(Vector3 previous, Vector3 next)
    {
        var side = previous.Z * next.X - previous.X * next.Z;
        if (MathF.Abs(side) <= LeastSide)
            side = MathF.Abs(Turn) > LeastSide ? Turn : role == HeroRoleId.Nox ? -1f : 1f;
        PivotDirection = side < 0f ? -1f : 1f;
        pivot = new(Profile.PivotDuration);
        return LocomotionChange.Pivot;
    }
}
