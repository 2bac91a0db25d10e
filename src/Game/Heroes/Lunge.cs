namespace Pellwicks.Tovrin.Heroes;

/// <summary>The short way by which a fighter throws itself at its target before the blow lands.</summary>
internal struct Lunge
{
    private float metresLeft;
    private float secondsLeft;

    public readonly bool IsRunning => metresLeft > 0f && secondsLeft > 0f;

    /// <summary>Runs up to where the weapon meets the target, as far as the role can jump.</summary>
    public void Begin(HeroRoleId role, float distanceToTarget)
    {
        End();
        var gap = distanceToTarget - RoleAttackTiming.VisualContactDistance(role);
        metresLeft = Math.Clamp(gap, 0f, RoleAttackTiming.MaximumCombatStep(role));
        if (metresLeft > 0.025f)
            secondsLeft = RoleAttackTiming.CombatStepDuration(role);
    }

    /// <summary>Moves and turns the fighter. False when there is nothing left to run.</summary>
    /// <param name="turnShare">How much of the way to the target is turned, from 0 to 1.</param>
    public bool Step(Component fighter, Vector3 target, TovrinGame? game, float turnShare, float dt)
    {
        if (!IsRunning)
            return false;
        var from = fighter.Position;
        var way = (target - from).Flat();
        if (way.LengthSquared() < 0.01f)
        {
            End();
            return false;
        }

        var direction = Vector3.Normalize(way);
        var to = from + direction * MathF.Min(metresLeft, dt * metresLeft / MathF.Max(secondsLeft, 0.001f));
        fighter.Position = game?.ClampToArena(to) ?? to;
        fighter.Owner.Forward = Vectors.Slerp(fighter.Forward, direction, turnShare);
        metresLeft = MathF.Max(metresLeft - Vector3.Distance(from, fighter.Position), 0f);
        secondsLeft -= dt;
        return true;
    }

    public void End() => metresLeft = secondsLeft = 0f;
}
