namespace Pellwicks.Tovrin.Enemies;

// Dying, the blast of a Volatile elite, and being pushed.
public sealed partial class EnemyAgent
{
    private const float BlastRadius = 3.8f;
    private const float BlastDamage = 18f;
    private const float BlastDelay = 0.58f;
    private const float BlastLifetime = 0.95f; // keeps the body until its blast is over
    private const float DeathSeconds = 0.76f, BossDeathSeconds = 1.5f; // without a body that says how long it falls
    private const float ShieldedKnockback = 0.3f, SpecialistKnockback = 0.42f;
    private const float KnockbackStun = 0.55f, BossKnockbackStun = 0.18f;

    private float blastRemaining;

    public bool IsDying { get; private set; }

    public void BeginDefeat()
    {
        var contact = IsNowhere(lastHitContact) ? GetHitVfxPosition(Position - lastHitDirection * 2f) : lastHitContact;
        if (!Die(lastHitDirection, lastBodySurface, replicatedDuration: 0f, out var duration))
            return;

        if (Elite == EliteModifier.Volatile)
            duration = MathF.Max(duration, BlastLifetime);
        if (HostTwin is { } twin)
            twin.BeginServerDefeat(duration, lastHitDirection, contact, lastBodySurface);
        else
            Owner.Destroy(duration);
    }

    /// <summary>Shows a defeat that the host decided. The host takes the object away.</summary>
    public void BeginNetworkDefeat(Vector3 direction, EnemySurfaceType surface, float duration)
        => Die(direction, surface, duration, out _);

    /// <summary>A push by a hero on this machine. A guest only asks the host for it.</summary>
    public void ApplyKnockback(Vector3 origin, float force)
    {
        if (IsDying)
            return;
        if (Replica is { } replica)
            replica.RouteKnockback(origin, force);
        else
            Push(origin, force, by: Game.Exists() ? Game.Party.HostTwin : null);
    }

    /// <param name="by">In a session, the player who gets the credit.</param>
    internal void Push(Vector3 origin, float force, CoopNetworkPlayer? by)
    {
        by?.RecordServerControl(1);
        if (Game.Exists())
            Game.RecordRoleControl(HeroRoleId.Zidu, 1);
        if (Health.IsShielded)
            force *= ShieldedKnockback;
        if (IsRoomSpecialist)
            force *= SpecialistKnockback;

        knockbackVelocity = (Position - origin).FlatDirection(Forward) * force;
        stunRemaining = IsBoss ? BossKnockbackStun : KnockbackStun;
        if (!IsBoss)
            Windup.Cancel();
    }

    /// <summary>Turns the living enemy into a falling body, once.</summary>
    /// <param name="duration">Seconds until the body may go.</param>
    private bool Die(Vector3 direction, EnemySurfaceType surface, float replicatedDuration, out float duration)
    {
        duration = 0f;
        if (IsDying)
            return false;
        IsDying = true;
        Boss?.Die();
        Windup.Cancel();
        riftMark.Clear();

        duration = replicatedDuration > 0f ? replicatedDuration : IsBoss ? BossDeathSeconds : DeathSeconds;
        if (Body is { } body)
        {
            body.SetMoving(false);
            duration = body.PlayDeath(direction, surface, replicatedDuration);
        }

        CombatFeedback.PlayAt(CombatCue.EnemyDeath, Position);
        if (Get<Collider>() is { } collider)
            collider.Enabled = false;
        if (Elite == EliteModifier.Volatile)
        {
            blastRemaining = BlastDelay;
            Markers.ShowCircle(Position, BlastRadius, new(1f, 0.42f, 0.12f), priority: 4);
            AttackEffects.GroundRing(Position, new(1f, 0.3f, 0.12f), BlastRadius, 0.55f);
        }

        return true;
    }

    private void StepBlast(float dt)
    {
        if (blastRemaining <= 0f)
            return;
        blastRemaining -= dt;
        Markers.SetProgress(1f - blastRemaining / BlastDelay);
        if (blastRemaining > 0f)
            return;

        Markers.Release();
        Blast();
    }

    private void Blast()
    {
        if (Game.Exists() && !UsesReplicatedAction)
            Game.DamagePartyInRadius(Position, BlastRadius, DifficultyMultiplier * BlastDamage, NetworkEnemyAction.VaultSlam);
        CombatVfx.Burst(Position, new(1f, 0.32f, 0.1f), 10, 3.4f);
        AttackEffects.GroundRing(Position, new(1f, 0.62f, 0.18f), BlastRadius, 0.3f);
        CombatCameraFeedback.Impulse(0.18f, 0.24f, 2f, 0.05f);
    }
}
