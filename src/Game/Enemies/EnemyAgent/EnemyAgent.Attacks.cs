namespace Pellwicks.Tovrin.Enemies;

// Which attack an enemy begins, and when. A boss has patterns besides, which it chooses by its BossBrain.
public sealed partial class EnemyAgent
{
    private const float RuneHandReach = 0.6f; // of an enemy without a body
    private const float ShortestCharge = 3f, LongestCharge = 8.5f;

    private float attackCooldown;
    private float specialCooldown; // of a Charger's charge, or of a specialist's own attack
    private IPartyMember? attackTarget; // none of a boss's patterns has it

    public EnemyWindup Windup { get; }

    public EnemyAttackReach Reach(NetworkEnemyAction attack) => EnemyAttackCatalog.Get(attack, IsBoss).Reach(BossPhase);

    /// <summary>Takes a rune from the enemy's hand.</summary>
    private EnemyRune ReadyRune(Vector3 direction, float baseDamage, float speed, float lifetime)
    {
        var hand = Body?.GetAttackReleasePosition(direction) ?? Position + Vectors.Up + direction * RuneHandReach;
        var origin = (Position + direction * Vector3.Dot(hand - Position, direction)).WithY(hand.Y); // or it would fly beside its lane
        return new(origin, direction, DifficultyMultiplier * baseDamage, speed, lifetime);
    }

    internal void Throw(in EnemyRune rune)
    {
        if (HostTwin is { } twin)
            twin.Runes.SpawnRuneProjectile(rune);
        else
            EnemyProjectile.SpawnTuned(Game!, rune.Origin, rune.Direction, rune.Damage, rune.Speed, rune.Lifetime);
    }

    /// <summary>Walks to the target, and begins an attack when it is in reach.</summary>
    /// <param name="way">From the enemy to its target.</param>
    private void Hunt(Vector3 way, float dt)
    {
        var distance = way.Length();
        if (TrySpecialAttack(way, distance))
            return;

        TurnToward(way, dt);
        var isWalking = Approach(way, Kind.Range, Kind.Speed * (SpecialistPhaseTwo ? Kind.EnragedSpeed : 1f), dt);
        if (attackCooldown > 0f || Kind.Attack == NetworkEnemyAction.None)
            return;
        if (Kind.Attack == NetworkEnemyAction.Rune ? distance <= Reach(Kind.Attack).Length : !isWalking) // it casts while it walks
            BeginAttack(Kind.Attack, way);
    }

    private bool TrySpecialAttack(Vector3 way, float distance)
    {
        if (specialCooldown > 0f)
            return false;
        if (Kind.SpecialAttack != NetworkEnemyAction.None && distance <= Kind.SpecialRange)
            BeginAttack(Kind.SpecialAttack, way);
        else if (Elite == EliteModifier.Charger && distance is >= ShortestCharge and <= LongestCharge)
            BeginAttack(NetworkEnemyAction.Charge, way);
        else
            return false;
        return true;
    }

    private void BeginAttack(NetworkEnemyAction attack, Vector3 way)
    {
        var definition = EnemyAttackCatalog.Get(attack, IsBoss);
        (attackCooldown, specialCooldown) = (definition.Cooldown(BossPhase), definition.SpecialCooldown(BossPhase) ?? specialCooldown);
        attackTarget = Targets.Current;
        var direction = way.FlatDirection(Vectors.Forward);
        var point = attack switch
        {
            NetworkEnemyAction.CorruptPool => Game!.ClampToArena(attackTarget!.JudgedPosition),
            NetworkEnemyAction.Rune or NetworkEnemyAction.Charge => Position + direction * Reach(attack).Length,
            _ => Position,
        };
        Windup.Begin(new(attack, Position, direction, point), definition.Windup, definition.Windup);
        HostTwin?.Actions.PublishAction(Windup.Attack, definition.Windup);
    }

    private void StepAttack(float dt)
    {
        if (!attackTarget.IsPresent() || attackTarget is CoopCompanion { IsDowned: true })
        {
            Windup.Cancel();
            return;
        }

        Body?.SetMoving(false);
        TurnToward(Reach(Windup.Attack.Kind).IsLine ? Windup.Attack.Direction : attackTarget.JudgedPosition - Position, dt);
        StepWindup(dt);
    }
}
