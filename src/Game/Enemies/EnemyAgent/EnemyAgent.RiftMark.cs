/*
 * Keeps the timed rift mark on an enemy: a countdown in seconds, and an indicator that follows it.
 * Where the enemy decides for itself, applying starts or prolongs the countdown, stepping runs it
 * down, and consuming clears it and deals the bonus damage. Where its actions are replicated,
 * applying does nothing, consuming is left to the host or routed through the twin, and the
 * replicated methods set or clear the countdown and indicator.
 */
namespace Pellwicks.Tovrin.Enemies;

// Nox's rift mark, that Ridu spends on a stronger blow.
public sealed partial class EnemyAgent
{
    private const float MarkRingSeconds = 0.22f;

    private RiftMarkWorldIndicator? riftMarkVisual;
    private float riftMarkRemaining;
    private int riftMarkRevision;

    public void ApplyRiftMark(float duration)
    {
        if (IsDying || UsesReplicatedAction)
            return;
        if (Game.Exists())
            Game.RecordRoleControl(HeroRoleId.Nox, 1);
        riftMarkRevision++;
        // A shorter mark never cuts a longer one: with 3 s left, a new 2 s mark leaves 3 s, and
        // times don't add up.
        riftMarkRemaining = MathF.Max(riftMarkRemaining, duration);
        EnsureRiftMarkVisual().Present(riftMarkRemaining, presentationAge: 0f);
        PlayMarkRing(presentationAge: 0f, critical: false);
    }

    /// <summary>Spends the rift mark on extra damage. False when there is none.</summary>
    public bool ConsumeRiftMark(float bonusDamage, NetworkDamageKind triggeringKind)
    {
        if (!IsRiftMarked || IsDying)
            return false;
        // A basic hit reports success here without sending anything; any other kind needs the twin
        // to route it, so no twin means false.
        if (!UsesReplicatedAction)
            return ConsumeRiftMarkAuthoritative(bonusDamage);
        // With a basic hit of Ridu the host spends the mark by itself.
        return triggeringKind == NetworkDamageKind.Basic || Twin?.RouteConsumeRiftMark(bonusDamage) == true;
    }

    public bool ConsumeRiftMarkAuthoritative(float bonusDamage)
    {
        if (riftMarkRemaining <= 0f || IsDying)
            return false;
        // Cleared before the damage, so that anything the hit sets off finds no mark to spend
        // twice.
        ClearRiftMark();
        GroundRing(Position, new(0.28f, 0.92f, 1f), IsBoss ? 4f : 2.4f, 0.28f);
        CombatVfx.Burst(Position, Color.White, IsBoss ? 9 : 6, IsBoss ? 3.2f : 2f);
        CombatCameraFeedback.Impulse(IsBoss ? 0.2f : 0.12f, 0.2f, IsBoss ? 2.2f : 1.4f, 0.035f);
        if (Game.Exists())
            Game.RecordSynergyBurst();
        TakeDamage(MathF.Max(bonusDamage, 0f), NetworkDamageKind.Basic, hitIndex: 0, hitOrigin: Vector3.Zero);
        return true;
    }

    /// <summary>Shows a rift mark that the host set. False when it is already over.</summary>
    public bool PresentReplicatedRiftMark(float duration, float presentationAge)
    {
        if (duration <= 0f || IsDying)
        {
            ReleaseRiftMarkVisual();
            return false;
        }

        // The age is time already gone: a 3 s mark shown 0.5 s late has 2.5 s left. The indicator
        // gets both numbers unreduced.
        riftMarkRemaining = MathF.Max(duration - presentationAge, 0f);
        if (!EnsureRiftMarkVisual().Present(duration, presentationAge))
        {
            riftMarkRemaining = 0f;
            return false;
        }

        // A mark that arrives later than the ring lasts shows no ring; an earlier one joins it
        // partway, at its age.
        if (presentationAge < MarkRingSeconds)
            PlayMarkRing(presentationAge, critical: true);
        return true;
    }

    public void ClearReplicatedRiftMark()
    {
        riftMarkRemaining = 0f;
        ReleaseRiftMarkVisual();
    }

    private void StepRiftMark(float dt)
    {
        if (riftMarkRemaining <= 0f)
            return;
        riftMarkRemaining = MathF.Max(riftMarkRemaining - dt, 0f);
        // The step that reaches zero clears the mark; until then a missing indicator is shown
        // again with the time left.
        if (riftMarkRemaining <= 0f)
            ClearRiftMark();
        else if (!HasRiftMarkVisual)
            EnsureRiftMarkVisual().Present(riftMarkRemaining, presentationAge: 0f);
    }

    private void ClearRiftMark()
    {
        riftMarkRemaining = 0f;
        riftMarkRevision++;
        ReleaseRiftMarkVisual();
    }

    private RiftMarkWorldIndicator EnsureRiftMarkVisual()
    {
        if (!riftMarkVisual.Exists())
            riftMarkVisual = Owner.GetOrAdd<RiftMarkWorldIndicator>();
        riftMarkVisual.Configure(this);
        return riftMarkVisual;
    }

    private void ReleaseRiftMarkVisual()
    {
        if (riftMarkVisual.Exists())
            riftMarkVisual.Cancel();
    }

    private void PlayMarkRing(float presentationAge, bool critical)
        => CombatVfx.Ring(ArenaFloor.Below(Position), new(0.72f, 0.28f, 1f), IsBoss ? 2.6f : 1.35f, MarkRingSeconds,
            presentationAge, critical);
}
