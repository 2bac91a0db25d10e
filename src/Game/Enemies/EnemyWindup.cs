namespace Pellwicks.Tovrin.Enemies;

/// <summary>An attack as its warning announces it.</summary>
/// <param name="Origin">Where the enemy stands. A boss's pattern lands around it, even if a push moves the boss meanwhile.</param>
/// <param name="Point">The middle of an attack that falls on a place.</param>
public readonly record struct WarnedAttack(NetworkEnemyAction Kind, Vector3 Origin, Vector3 Direction, Vector3 Point);

/// <summary>
/// The one attack that an enemy is winding up, from its warning to its landing, be it a blow or a boss's pattern. On a guest it
/// follows the host's.
/// </summary>
public sealed class EnemyWindup(EnemyAgent enemy)
{
    /// <summary>Of kind None between two attacks.</summary>
    public WarnedAttack Attack { get; private set; }

    public float Duration { get; private set; }
    public float Remaining { get; private set; }

    /// <summary>Rises with every attack.</summary>
    public int Revision { get; private set; }

    public bool IsRunning => Attack.Kind != NetworkEnemyAction.None;

    /// <summary>How much of the warning is over, from 0 to 1.</summary>
    public float Progress => 1f - Maths.Clamp01(Remaining / MathF.Max(Duration, 0.01f));

    /// <summary>Begins an attack, maybe part of the way through its windup: the body moves, and the warning is seen and heard.</summary>
    /// <param name="keepsMotion">The body goes on with the motion that it is in.</param>
    public void Begin(in WarnedAttack attack, float duration, float remaining, bool keepsMotion = false)
    {
        if (IsRunning)
            Cancel();
        Revision++;
        var (elapsed, recovery) = (duration - remaining, EnemyAttackCatalog.Get(attack.Kind).Recovery);
        enemy.Body?.SetMoving(false);
        if (attack.Kind is NetworkEnemyAction.Melee or NetworkEnemyAction.Rune)
            enemy.Body?.PlayAttack(duration, recovery, elapsed);
        else if (!keepsMotion)
            enemy.Body?.PlaySkill(duration, recovery, elapsed);
        CombatFeedback.PlayEnemyWarning(attack.Kind, attack.Origin, specialistPhaseTwo: enemy.BossPhase > 1, enemy);
        RiftWardenAttackPresentation.PlayWindup(attack.Kind, attack.Origin, elapsed);
        Mark(attack, duration, remaining);
    }

    /// <summary>Shows the warning on the floor alone.</summary>
    public void Mark(in WarnedAttack attack, float duration, float remaining)
    {
        (Attack, Duration) = (attack, duration);
        if (attack.Kind != NetworkEnemyAction.BossFissure) // its lanes go by its targets, and are shown with them
            enemy.Markers.Show(attack.Kind, attack.Origin, attack.Direction, attack.Point);
        SetRemaining(remaining);
    }

    public void SetRemaining(float seconds)
    {
        Remaining = MathF.Max(seconds, 0f);
        enemy.Markers.SetProgress(Progress);
    }

    /// <summary>Ends an attack that has not landed yet, with its warning.</summary>
    public void Cancel()
    {
        enemy.Body?.ClearBakedContactPose();
        End();
        enemy.HostTwin?.Actions.CancelPublishedAction();
    }

    /// <param name="handoffTargets">The runes turn to other heroes, and the locks on the old ones fade into the new ones.</param>
    public void End(bool handoffTargets = false)
    {
        (Attack, Remaining) = (Attack with { Kind = NetworkEnemyAction.None }, 0f);
        enemy.Body?.StopRuneCharge();
        enemy.Markers.Release(handoffTargets);
    }
}
