/*
 * Works out one pose for the whole model from its rest pose, the lean of attack and skill, the
 * recoil of the last hit and the offset of a rush. StepMotion sums these afresh on each call, so
 * nothing drifts and it may run more than once in a frame. Recoil gives the strength of the push
 * over time, and Bearing adds what sets some archetypes apart. A prototype body also has its limbs
 * swung here.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

// What moves the whole body, whatever its limbs do: breath, lunges and the push of a hit.
public sealed partial class EnemyVisual
{
    private const float AuthoredHitShare = 0.34f; // of the push, when the model flinches by itself

    /// <summary>How a kind of enemy takes a hit, times the strength of its recoil.</summary>
    private readonly record struct HitBearing(float Lift, float Yaw, Vector3 Squash);

    private HitBearing Bearing => agent?.Archetype switch
    {
        EnemyArchetype.MoonwellCorruptor => new(0.12f, -18f, new(-0.03f, 0.07f, -0.03f)),
        EnemyArchetype.VaultCustodian => new(-0.045f, -6f, new(0.055f, -0.07f, 0.055f)),
        EnemyArchetype.TrialChampion => new(0.025f, -28f, new(0.02f, -0.035f, 0.02f)),
        _ => default,
    };

    private void StepMotion()
    {
        var time = (float)Clock.Time;
        var (attack, skill) = (this.attack.Lean, this.skill.Lean);
        var recoil = Recoil();
        var strength = Maths.Clamp01(hitStrength);
        var bearing = Bearing;

        // Every boss turns with its skill, but the RuneCaster case below replaces this yaw with
        // its own.
        var (lift, lunge, pitch, yaw) = (0f, 0f, 0f, IsBoss ? 24f * skill : 0f);
        switch (agent?.Archetype)
        {
            case EnemyArchetype.Chaser:
                (lunge, pitch) = (0.34f * attack, -14f * attack);
                break;
            case EnemyArchetype.RuneCaster:
                (lift, pitch, yaw) = (0.1f * attack + 0.24f * skill + Hover(time), 7f * attack, 18f * attack);
                break;
            case EnemyArchetype.MoonwellCorruptor:
                lift = Hover(time);
                break;
        }

        lift += 0.018f * MathF.Sin(2.3f * time) + (IsBoss ? 0.18f * skill : 0f) + bearing.Lift * recoil;
        // A model that plays its own flinch gets about a third of the push and tilt, or the two
        // would add up to too much. Yaw, squash and shrinking are not reduced.
        var share = authoredHitReaction && !prototype ? AuthoredHitShare : 1f;
        // For a full-strength hit at the peak of its recoil, 0.08 + 0.22 gives 0.3, and Armor
        // takes 0.68 of that, about 0.2 units.
        var push = recoil * share * (0.08f + 0.22f * strength) * SurfaceType switch
        {
            EnemySurfaceType.Stone or EnemySurfaceType.Armor => 0.68f,
            EnemySurfaceType.Rift => 1.12f,
            _ => 1f,
        };
        // The body tips the way it is pushed: a push along Z pitches it by up to 20 degrees and
        // one along X rolls it by up to 26.
        var turn = new Vector3(
            pitch - share * recoil * localHitDirection.Z * (15f * strength + 5f),
            yaw + hitStrength * bearing.Yaw * recoil * localHitDirection.X,
            -share * recoil * localHitDirection.X * (20f * strength + 6f));
        var size = 1f + attack * (agent?.Archetype == EnemyArchetype.Chaser ? 0.075f : 0.035f) + skill * (IsBoss ? 0.12f : 0.07f)
            - recoil * (0.025f + 0.055f * strength);
        model!.SetLocal(
            modelPosition + Vectors.Forward * lunge + Vectors.Up * lift + localHitDirection * push + RushOffset,
            modelRotation * Rotations.Euler(turn),
            modelScale * size * (Vector3.One + bearing.Squash * recoil));
        if (prototype)
            SwingLimbs(time, attack, skill, recoil);

        static float Hover(float time) => 0.16f + 0.07f * MathF.Sin(2.8f * time);
    }

    private void SwingLimbs(float time, float attack, float skill, float recoil)
    {
        // Each arm swings against the leg on its own side, up to 30 degrees at a movementAmount of
        // 1. Standing still makes it zero and leaves only the attack and skill poses.
        var swing = movementAmount * MathF.Sin(9f * time) * 30f;
        leftLeg.Turn(swing, 0f, 0f);
        rightLeg.Turn(-swing, 0f, 0f);
        leftArm.Turn(-92f * attack - swing - 48f * skill, 0f, 24f * skill);
        rightArm.Turn(swing - 105f * attack - 48f * skill, 0f, -24f * skill);
        head.Turn(hitStrength * recoil * localHitDirection.Z * -18f, 5f * MathF.Sin(1.8f * time),
            hitStrength * recoil * localHitDirection.X * -15f);
    }

    /// <summary>How strongly a hit still pushes. Small enemies are thrown at once, heavy ones give way and come back.</summary>
    private float Recoil()
    {
        if (hitRemaining <= 0f)
            return 0f;
        // Falls from 1 to 0 over the hit. A regular enemy starts at full push and eases back; the
        // others follow half a sine wave, so a stagger of 0.42 seconds peaks with 0.21 left.
        var left = Maths.Clamp01(hitRemaining / MathF.Max(hitDuration, 0.01f));
        return IsRegular ? 1f - Maths.SmoothStep(1f - left) : MathF.Sin((1f - left) * MathF.PI);
    }
}
