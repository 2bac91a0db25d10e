namespace Pellwicks.Tovrin.Heroes;

/// <summary>Nox's rune in flight: it turns toward its target, and hits the first enemy that its way touches.</summary>
public sealed partial class RuneProjectile : Component
{
    /// <summary>Above an enemy's root, where a rune is aimed.</summary>
    public const float AimHeight = 0.7f;

    // Metres ahead of the hand at which a player's runes appear.
    public const float BasicStart = 0.55f;
    public const float SkillStart = 0.7f;

    private readonly record struct Kind(
        float Size, float Seconds, float HitRadius, float TurnDegreesPerSecond, float Shake, float Zoom, float HitStop);

    //                                       size  life  radius turn  shake   zoom  stop
    private static readonly Kind Basic = new(0.26f, 1.45f, 0.7f, 620f, 0.065f, 0.8f, 0.015f);
    private static readonly Kind Skill = new(0.42f, 2f, 1f, 420f, 0.14f, 1.8f, 0.035f);

    private static readonly PerApp<Stack<RuneProjectile>> Pool = new();

    private RuneProjectileVisual visual = null!;
    private TovrinGame? game;
    private EnemyAgent? target;
    private Vector3 direction;
    private Color color;
    private float damage;
    private float speed;
    private float lifetime;
    private bool isEmpowered;
    private NetworkDamageKind damageKind;
    private int hitIndex;
    private int? attackNumber; // a far rune lands when the next attack has begun
    private bool isCopy;

    private Kind Traits => isEmpowered ? Skill : Basic;

    /// <param name="game">Whose enemies the rune can hit, or null to only show it.</param>
    /// <param name="empowered">A rune of the skill: larger, and it flies longer.</param>
    /// <param name="hitIndex">Which of the runes of one skill this is.</param>
    /// <param name="target">The enemy that the rune turns toward.</param>
    public static RuneProjectile Spawn(
        TovrinGame? game, Vector3 position, Vector3 direction, float damage, float speed, Color color, bool empowered,
        NetworkDamageKind damageKind, int hitIndex = 0, EnemyAgent? target = null)
    {
        if (!Pool.Value.TryTake(out var rune))
            rune = App.Current.Scene.Create<RuneProjectile>("Nox Rune Projectile");

        rune.game = game;
        rune.target = target;
        rune.direction = direction.Normalized();
        rune.color = color;
        rune.damage = damage;
        rune.speed = speed;
        rune.isEmpowered = empowered;
        rune.damageKind = damageKind;
        rune.hitIndex = hitIndex;
        rune.attackNumber = empowered ? null : game?.Player.AttacksUsed;
        rune.isCopy = false;
        rune.lifetime = rune.Traits.Seconds;
        rune.Position = position;
        rune.Owner.LocalScale = new(rune.Traits.Size);
        rune.Owner.ActiveSelf = true;
        rune.visual.Begin(color, empowered, speed, direction);
        return rune;
    }

    /// <summary>Takes the rune out of flight.</summary>
    public void Release()
    {
        ForgetCopy();
        game = null;
        target = null;
        Owner.ActiveSelf = false;
        Pool.Value.Push(this);
    }

    protected override void Created() => visual = Add<RuneProjectileVisual>();

    protected override void Step(float dt)
    {
        var start = Position;
        if (target.IsAlive() && target.GetHitVfxPosition(start) - start is var way && way.LengthSquared() > 0.01f)
            direction = Vectors.RotateTowards(direction, way.Normalized(), Traits.TurnDegreesPerSecond * dt).Normalized();

        Position = start + direction * (speed * dt);
        visual.Align(direction, dt);
        lifetime -= dt;
        if (!TryHit(start) && lifetime <= 0f)
            Release();
    }

    protected override void Destroyed() => ForgetCopy();

    /// <summary>Tests the whole way of the frame, so that a fast rune jumps over nobody.</summary>
    private bool TryHit(Vector3 start)
    {
        if (!game.Exists())
            return false;
        foreach (var enemy in game.Enemies)
        {
            if (!enemy.IsAlive())
                continue;
            var contact = enemy.GetHitVfxPosition(start);
            if (Vector3.Distance(Vectors.ClosestOnSegment(start, Position, contact), contact) >= Traits.HitRadius)
                continue;
            Position = contact;
            if (isCopy)
            {
                Release(); // the host reports the hit
                return true;
            }

            enemy.TakeDamage(damage, damageKind, hitIndex, start, attackNumber);
            CombatFeedback.PlayRoleAttackLayer(HeroRoleId.Nox, contact, 1);
            CombatVfx.NoxImpact(contact, direction, color, isEmpowered);
            CombatCameraFeedback.Impulse(Traits.Shake, 0.16f, Traits.Zoom, Traits.HitStop);
            Release();
            return true;
        }

        return false;
    }
}
