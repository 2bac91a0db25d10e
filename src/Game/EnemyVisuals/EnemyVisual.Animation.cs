namespace Pellwicks.Tovrin.EnemyVisuals;

public sealed partial class EnemyVisual
{
    public void SetMoving(bool moving) { }

    /// <summary>Plays an attack so that it lands after the delay.</summary>
    /// <param name="elapsed">Seconds that have already passed since it began.</param>
    public void PlayAttack(float impactDelay, float recovery, float elapsed) { }

    /// <summary>Plays the skill motion. Zeros take its usual times.</summary>
    public void PlaySkill(float impactDelay, float recovery, float elapsed) { }
    public void StopRuneCharge() { }

    /// <summary>The world point where an attack or a rune leaves the body.</summary>
    public Vector3 GetAttackReleasePosition(Vector3 direction) => CenterVfxPosition;
}
