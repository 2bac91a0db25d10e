namespace Pellwicks.Tovrin.Heroes;

// Which enemy an attack would choose.
public sealed partial class PlayerHero
{
    private const float TargetStickiness = 0.7f; // metres by which another enemy has to be better
    private const float OutOfRangeCost = 100f; // more than all else together: whoever is in reach comes first

    // Metres beyond the attack range in which enemies are considered, and metres that a right angle off the aim costs.
    private static readonly (float BeyondRange, float AimWeight) MeleeSearch = (1.15f, 1.1f);
    private static readonly (float BeyondRange, float AimWeight) RangedSearch = (1.6f, 1.8f);

    /// <summary>The enemy that an attack would choose now.</summary>
    public EnemyAgent? CurrentTarget { get => field.Exists() ? field : null; private set; }

    /// <summary>An attack winds up against a living enemy.</summary>
    public bool IsAttackTargetLocked => attackWindup.Target != null;

    /// <summary>The enemy that the hero shows as its target.</summary>
    public EnemyAgent? PresentationTarget => attackWindup.Target ?? CurrentTarget;

    public bool IsLockedTargetOutsideRange => IsAttackTargetLocked && Role.Id != HeroRoleId.Nox && !IsInMeleeReach(attackWindup.Target);

    /// <summary>Prefers what is near and where the player looks, and stays with its choice.</summary>
    private void UpdateTargeting()
    {
        if (IsAttackTargetLocked)
        {
            CurrentTarget = attackWindup.Target;
            return;
        }

        var (beyondRange, aimWeight) = Role.Id == HeroRoleId.Nox ? RangedSearch : MeleeSearch;
        var reach = Stats.AttackRange + beyondRange;
        EnemyAgent? best = null;
        var bestScore = float.MaxValue;
        foreach (var enemy in Game?.Enemies ?? [])
        {
            if (!enemy.IsAlive())
                continue;
            var way = (enemy.Position - Position).Flat();
            var distance = way.Length();
            if (distance > reach || distance <= 0.01f)
                continue;
            var score = distance + (1f - Vector3.Dot(way / distance, aimDirection)) * aimWeight;
            if (enemy == CurrentTarget)
                score -= TargetStickiness;
            if (!enemy.IsWithin(EffectiveAttackRange, of: Position))
                score += OutOfRangeCost;
            if (score < bestScore)
                (best, bestScore) = (enemy, score);
        }

        CurrentTarget = best;
    }
}
