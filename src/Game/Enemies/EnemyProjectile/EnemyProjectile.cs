namespace Pellwicks.Tovrin.Enemies;

/// <summary>An enemy's rune in flight. On clients it is only shown: the host decides what it hits.</summary>
public sealed partial class EnemyProjectile : Component
{
    /// <summary>A hero is hit whose chest comes so close to it.</summary>
    public const float HitRadius = 0.85f;

    private const float WarningDistance = 4.2f; // closer than this to a hero the rune stands out

    /// <summary>The runes of one game.</summary>
    private sealed class Shared
    {
        public readonly Stack<EnemyProjectile> Pool = new();
        public readonly Dictionary<CopyKey, EnemyProjectile> Copies = [];
        public readonly Dictionary<CopyKey, double> Expired = [];
    }

    private static readonly PerApp<Shared> State = new();

    private TovrinGame? game; // none when the rune is only shown
    private Vector3 direction;
    private float speed;
    private float damage;
    private float lifetime;
    private bool hasWarned;
    private NetworkEnemyAgent? networkOwner;
    private int networkSequence;

    /// <summary>A rune that hits heroes, of an enemy that is not on the network.</summary>
    public static void SpawnTuned(TovrinGame game, Vector3 position, Vector3 direction, float damage, float speed, float lifetime)
        => Take().Fly(game, position, direction, damage, speed, lifetime);

    /// <summary>A rune that hits heroes and reports its end to the enemy that threw it.</summary>
    public static void SpawnNetworked(
        TovrinGame game, Vector3 position, Vector3 direction, float damage, float speed, float lifetime,
        NetworkEnemyAgent owner, int sequence)
    {
        var rune = Take();
        rune.networkOwner = owner;
        rune.networkSequence = sequence;
        rune.Fly(game, position, direction, damage, speed, lifetime);
    }

    /// <summary>Prepares at most one rune, so that a boss fight starts without a hitch. True when there are enough.</summary>
    public static bool Prewarm(int requiredAvailable)
    {
        var pool = State.Value.Pool;
        if (pool.Count < requiredAvailable)
            Create().Store();
        return pool.Count >= requiredAvailable;
    }

    /// <summary>Takes the rune out of flight, without any effect.</summary>
    public void Release()
    {
        if (!Owner.ActiveSelf)
            return;
        if (copyKey.Sequence > 0)
            State.Value.Copies.Remove(copyKey);
        Store();
    }

    protected override void Created() => BuildBody();

    protected override void Step(float dt)
    {
        if (dt <= 0f)
            return; // the game is paused
        if (networkOwner is { IsDestroyed: true })
        {
            Release(); // the guests' copies went with the enemy, and nobody must be hit by a rune that they cannot see
            return;
        }

        var from = Position;
        var to = from + direction * speed * dt;
        var isGrounded = game.Exists() && RuneGroundSurface.TryClip(from, to, out to, out _);
        Position = to;
        Spin(dt);
        lifetime -= dt;
        if (!hasWarned && DistanceToParty(to) <= WarningDistance)
        {
            hasWarned = true;
            SetApproachEmphasis(true);
            CombatFeedback.PlayAt(CombatCue.EnemyRuneFlight, to);
        }

        if (game.Exists())
        {
            var result = game.DamageFirstPartyAlongSegment(from, to, HitRadius, damage, out var clientId, out var role);
            if (result != HostileProjectileResolution.None)
            {
                End(result == HostileProjectileResolution.Hit, result == HostileProjectileResolution.Dodged, clientId, role);
                return;
            }
        }

        if (!isGrounded && lifetime > 0f)
            return;
        if (copyKey.Sequence > 0)
            RememberExpiry(copyKey);
        PlayResolution(to, hit: false, dodged: false);
        End(hit: false, dodged: false, CoopNetworkPlayer.Nobody, role: null);
    }

    protected override void LateStep(float dt) => UpdateDirectionContrast();

    protected override void Destroyed()
    {
        if (copyKey.Sequence > 0)
            State.Value.Copies.Remove(copyKey);
    }

    private static EnemyProjectile Take() => State.Value.Pool.TryTake(out var rune) ? rune : Create();

    private static EnemyProjectile Create() => App.Current.Scene.Create<EnemyProjectile>("Riftling Rune");

    private void Fly(TovrinGame? target, Vector3 position, Vector3 toward, float harm, float pace, float seconds)
    {
        game = target;
        direction = toward.Normalized();
        damage = harm;
        speed = MathF.Max(0.1f, pace);
        lifetime = MathF.Max(0.01f, seconds);
        hasWarned = false;
        Owner.SetPlacement(position, Rotations.Look(direction));
        Owner.ActiveSelf = true;
        BeginPresentation();
        CombatFeedback.PlayAt(CombatCue.EnemyRuneFlight, position);
    }

    private void End(bool hit, bool dodged, ulong resolvedClientId, HeroRoleId? role)
    {
        if (networkOwner.Exists())
            networkOwner.Runes.ResolveRuneProjectile(networkSequence, Position, hit, dodged, resolvedClientId, role);
        Release();
    }

    private void Store()
    {
        game = null;
        networkOwner = null;
        copyKey = default;
        Owner.ActiveSelf = false;
        State.Value.Pool.Push(this);
    }

    private float DistanceToParty(Vector3 point)
    {
        var nearest = float.MaxValue;
        if (Scene.First<TovrinGame>() is { } run)
            foreach (var member in run.Party.Standing)
                nearest = MathF.Min(nearest, Vector3.Distance(point, member.Position + Vectors.Up * TovrinGame.ChestHeight));
        return nearest;
    }
}
