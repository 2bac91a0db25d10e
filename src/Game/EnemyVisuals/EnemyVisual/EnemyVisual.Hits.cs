namespace Pellwicks.Tovrin.EnemyVisuals;

// Being hit and dying.
public sealed partial class EnemyVisual
{
    private const float StaggerSeconds = 0.42f;

    private float hitRemaining, hitDuration = 0.16f, hitStrength;
    private Vector3 localHitDirection = -Vectors.Forward;
    private bool hitReactionStaggered;
    private bool deathStarted;
    private float deathRemaining, deathDuration;

    public int SpecialistHitPresentationMask { get; private set; }
    public int SpecialistStaggerPresentationMask { get; private set; }
    public int SpecialistDeathPresentationMask { get; private set; }
    public int SpecialistReactionPresentations { get; private set; }

    /// <param name="strength">0 to 1.</param>
    public void PlayDirectionalHit(Vector3 worldDirection, float strength, bool staggered)
    {
        if (deathStarted)
            return;
        var direction = FlatOrBack(worldDirection);
        strength = Maths.Clamp01(strength);
        if (hitReactionStaggered && hitRemaining > 0f && !staggered)
            return;
        hitReactionStaggered = staggered;
        localHitDirection = Owner.InverseTransformDirection(direction).Flat();
        hitStrength = strength;
        hitRemaining = hitDuration = staggered ? StaggerSeconds : 0.14f + 0.1f * strength;
        if (staggered)
            attackRemaining = skillRemaining = 0f;
    }

    /// <summary>Starts the death once and returns its length in seconds, for the agent to wait.</summary>
    /// <param name="replicatedDuration">The host's length, or 0 to choose it here.</param>
    public float PlayDeath(Vector3 worldDirection, EnemySurfaceType surface, float replicatedDuration)
    {
        if (deathStarted)
            return deathDuration;
        deathStarted = true;
        attackRemaining = skillRemaining = 0f;
        deathRemaining = deathDuration = replicatedDuration > 0f ? replicatedDuration
            : IsBoss ? 1.5f
            : SurfaceType is EnemySurfaceType.Stone or EnemySurfaceType.Armor ? 0.92f : 0.76f;
        return deathDuration;
    }

    /// <summary>How strongly a hit still pushes. Small enemies are thrown at once, heavy ones give way and come back.</summary>
    private float Recoil()
    {
        if (hitRemaining <= 0f)
            return 0f;
        var left = hitRemaining / MathF.Max(hitDuration, 0.01f);
        return IsRegular ? 1f - Maths.SmoothStep(1f - left) : MathF.Sin((1f - left) * MathF.PI);
    }

    private Vector3 FlatOrBack(Vector3 direction)
        => direction.Flat().LengthSquared() < 0.01f ? -Forward : direction.Flat().Normalized();

    private void StepDeath(float dt)
    {
        var shrunk = Maths.SmoothStep(1f - Maths.Clamp01(deathRemaining / deathDuration));
        model!.LocalScale = modelScale * MathF.Max(1f - shrunk, 0.08f);
    }
}
