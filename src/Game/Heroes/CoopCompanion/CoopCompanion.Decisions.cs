namespace Pellwicks.Tovrin.Heroes;

// What the companion does next, where it stands, and the player's orders.
public sealed partial class CoopCompanion
{
    private const float DangerDistance = 5.2f;
    private const float FleeDistance = 5.4f; // a little beyond, so that it does not stop on the edge

    // Places in a fight, in metres.
    private const float ZiduShareOfWay = 0.45f;
    private const float ZiduMostAhead = 2.1f;
    private const float RiduBefore = 1.7f;
    private const float RiduAside = 2.15f;
    private const float NoxAway = 5.4f;
    private const float NoxAside = 2.05f;

    private const float TargetStickiness = 0.7f; // metres by which another enemy has to be nearer

    private float focusRemaining;
    private float rallyRemaining;
    private float dangerRemaining;
    private Vector3 orderedPosition; // where to gather, or what to flee
    private EnemyAgent? focusTarget;
    private EnemyAgent? nearTarget;

    public void ReceiveFocusCommand(EnemyAgent target, float duration)
    {
        if (IsDowned || !target.Exists())
            return;
        focusTarget = target;
        focusRemaining = duration;
        rallyRemaining = dangerRemaining = 0f;
    }

    public void ReceiveRallyCommand(Vector3 position, float duration)
    {
        if (IsDowned)
            return;
        orderedPosition = position;
        rallyRemaining = duration;
        dangerRemaining = 0f;
    }

    public void ReceiveDangerCommand(Vector3 position, float duration)
    {
        if (IsDowned)
            return;
        orderedPosition = position;
        dangerRemaining = duration;
        rallyRemaining = 0f;
    }

    /// <summary>Before the next room. An order's time stands still while the party chooses.</summary>
    public void EndOrder() => rallyRemaining = dangerRemaining = 0f;

    private void Fight(TovrinGame game, float dt)
    {
        var target = ChooseTarget(game);
        var isFleeing = dangerRemaining > 0f;
        var destination = isFleeing ? DangerPosition(game.Player)
            : rallyRemaining > 0f ? RallyPosition()
            : target == null ? FormationPosition(game.Player)
            : CombatPosition(game.Player, target);
        MoveToward(destination, separate: true, dt, looksAhead: isFleeing || target == null);
        if (isFleeing || target == null)
            return;

        var way = target.Position - Position; // it faces its enemy, also as it steps back
        TurnToward(way, dt);
        if (skillRecoveryRemaining > 0f || attackRecoveryRemaining > 0f)
            return;
        var distance = way.Length();
        if (skillCooldown <= 0f && WantsSkill(game, target, distance))
            UseSkill(target);
        else if (attackCooldown <= 0f && distance <= Role.AttackRange)
            Attack(target);
    }

    /// <summary>The enemy that the player named, or the nearest. Between two equally near ones it does not waver.</summary>
    private EnemyAgent? ChooseTarget(TovrinGame game)
    {
        if (focusRemaining > 0f && focusTarget.IsAlive())
            return focusTarget;
        focusTarget = null;
        focusRemaining = 0f;

        EnemyAgent? nearest = null;
        var nearestDistance = float.MaxValue;
        foreach (var enemy in game.Enemies)
        {
            if (!enemy.IsAlive())
                continue;
            var distance = Vector3.Distance(Position, enemy.Position) - (enemy == nearTarget ? TargetStickiness : 0f);
            if (distance < nearestDistance)
                (nearest, nearestDistance) = (enemy, distance);
        }

        return nearTarget = nearest;
    }

    private Vector3 Side(Vector3 direction) => new Vector3(direction.Z, 0f, -direction.X) * flankSign;

    /// <summary>On the way: Zidu goes ahead of the player, the others follow, each on its side.</summary>
    private Vector3 FormationPosition(PlayerHero hero)
    {
        var (ahead, aside) = Role.Id switch
        {
            HeroRoleId.Ridu => (-1.45f, 1.75f),
            HeroRoleId.Zidu => (0.7f, 1.35f),
            _ => (-2.4f, 2f),
        };
        return hero.Position + hero.Forward * ahead + Side(hero.Forward) * aside;
    }

    /// <summary>In a fight: Zidu stands between player and enemy, Ridu at the enemy's flank, Nox well away.</summary>
    private Vector3 CombatPosition(PlayerHero hero, EnemyAgent target)
    {
        var way = (target.Position - hero.Position).Flat();
        var direction = way.FlatDirection(hero.Forward);
        switch (Role.Id)
        {
            case HeroRoleId.Zidu:
                return hero.Position + direction * MathF.Min(ZiduShareOfWay * way.Length(), ZiduMostAhead);
            case HeroRoleId.Ridu:
                return target.Position - direction * RiduBefore + Side(direction) * RiduAside;
            default:
                var away = (Position - target.Position).FlatDirection(-direction);
                // Both together would lead out of reach, and the companion stops a little before its place.
                return target.Position + Vectors.ClampLength(away * NoxAway + Side(direction) * NoxAside, Role.AttackRange - LooseArrival);
        }
    }

    private Vector3 RallyPosition() => orderedPosition + Role.Id switch
    {
        HeroRoleId.Ridu => new(1.3f * flankSign, 0f, 0f),
        HeroRoleId.Zidu => new(0f, 0f, 1.25f),
        _ => new(1.8f * flankSign, 0f, -1.2f),
    };

    private Vector3 DangerPosition(PlayerHero hero)
    {
        var away = (Position - orderedPosition).Flat();
        if (away.Length() >= DangerDistance)
            return Position;
        if (away.LengthSquared() < 0.01f)
            away = Position - hero.Position;
        if (away.LengthSquared() < 0.01f)
            away = Vectors.Right * flankSign;
        return orderedPosition + Vector3.Normalize(away) * FleeDistance;
    }
}
