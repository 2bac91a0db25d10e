/*
 * Plays a short whirl of runes and shards where a specialist fell. PlaySpecialistPurification
 * takes the look from the enemy's catalog entry and builds one group, which StepPurification turns
 * and scales on unscaled time until it ends it. Entering a room or destroying the component ends
 * it early.
 */
namespace Pellwicks.Tovrin.World;

/// <summary>The runes and shards that turn in a room when its specialist falls.</summary>
public readonly record struct PurificationRunes(
    Color Color, int Runes, float Radius, Vector3 RuneScale, int Shards, Vector3 ShardScale, float Tilt);

// The room is freed of the specialist that ruled it.
public sealed partial class ExpeditionRoomEnvironment
{
    private const float PurificationSeconds = 1.45f;

    private SceneObject? purification;
    private float purificationRemaining;

    public bool SpecialistPurificationActive => purification.Exists() && purificationRemaining > 0f;

    public void PlaySpecialistPurification(EnemyArchetype archetype, Vector3 worldTarget)
    {
        // Comes before the lookup, so an archetype without a specialist entry still ends a running
        // effect and starts none.
        EndSpecialistPurification();
        if (EnemyCatalog.Get(archetype).Specialist is not { Runes: var look })
            return;

        purificationRemaining = PurificationSeconds;
        purification = Owner.AddGroup($"{archetype} Room Purification");
        purification.Position = worldTarget.WithY(0.055f);
        foreach (var place in RingPlace.All(look.Runes))
            Create(purification, Primitive.Cube, "Purification Rune", place.At(look.Radius), look.RuneScale,
                place.IsEven ? look.Color.Lighten(0.16f) : look.Color, place.XOutward, glow: 2.1f);
        // The offset is half the spacing between shards, 30 degrees for six. Each shard floats
        // 0.12 higher than the one before.
        foreach (var place in RingPlace.All(look.Shards, offset: MathF.PI / look.Shards))
            Create(purification, Primitive.Cube, "Purification Shard", place.At(0.82f, 0.48f + 0.12f * place.Index), look.ShardScale, look.Color,
                    new(look.Tilt, -place.Degrees, 14f * place.Index), glow: 2.35f)
                .Bob(0.12f, 0.7f + 0.08f * place.Index, spin: 28f + 4f * place.Index);
    }

    public void EndSpecialistPurification()
    {
        purificationRemaining = 0f;
        if (purification.Exists())
            purification.Destroy();
        purification = null;
    }

    private void StepPurification(float realSeconds)
    {
        if (!SpecialistPurificationActive)
            return;
        purificationRemaining = MathF.Max(purificationRemaining - realSeconds, 0f);
        var progress = 1f - purificationRemaining / PurificationSeconds;
        // Zero at both ends and 1 halfway, so the turning rate goes from 22 to 58 and back.
        var wave = MathF.Sin(MathF.PI * progress);
        purification!.Rotate(0f, (22f + 36f * wave) * realSeconds, 0f);
        // Opens from 0.72 to full size in the first quarter, while the wave swells it to 1.08 at
        // the middle and lets it settle at 1.
        purification.LocalScale = new((0.72f + 0.28f * Maths.Clamp01(4f * progress)) * (1f + 0.08f * wave));
        if (purificationRemaining == 0f)
            EndSpecialistPurification();
    }
}
