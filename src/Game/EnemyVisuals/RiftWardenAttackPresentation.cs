/*
 * Draws the prism cage and prism sweep as rings, core accents and impacts, with a sound when they
 * land. PlayWindup shows the warning and PlayResolution the blow; neither keeps state, and both
 * pass the age on so that an event shown late is not drawn as new. Violet leads for the cage and
 * cyan for the sweep in both phases.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>Rings and core light around the Vevi Vavedi's prism attacks. Other attacks show nothing here.</summary>
public static class RiftWardenAttackPresentation
{
    private const float LatestResolution = 0.9f;
    private const float LatestSound = 0.15f;

    public static void PlayWindup(NetworkEnemyAction action, Vector3 origin, float presentationAge)
    {
        // A negative age counts as zero, so the effects never receive a time before their start.
        var age = MathF.Max(presentationAge, 0f);
        var floor = ArenaFloor.Below(origin, 0.08f);
        switch (action)
        {
            case NetworkEnemyAction.BossPrismCage:
                CombatVfx.Ring(floor, new(0.9f, 0.3f, 1f), 3.7f, 0.34f, age);
                CombatVfx.WardenCoreAccent(origin + Vectors.Up * 1.45f, new(0.9f, 0.3f, 1f), age);
                break;
            case NetworkEnemyAction.BossPrismSweep:
                CombatVfx.Ring(floor, new(0.18f, 0.9f, 1f), 2.15f, 0.32f, age);
                CombatVfx.WardenCoreAccent(origin + Vectors.Up * 1.35f, new(0.18f, 0.9f, 1f), age);
                break;
        }
    }

    public static void PlayResolution(NetworkEnemyAction action, Vector3 origin, Vector3 direction,
        float presentationAge)
    {
        var age = MathF.Max(presentationAge, 0f);
        // From 0.9 on nothing is shown. Other actions leave here too, which lets the code below
        // treat whatever is not a sweep as a cage.
        if (age >= LatestResolution || action is not (NetworkEnemyAction.BossPrismSweep or NetworkEnemyAction.BossPrismCage))
            return;

        var floor = ArenaFloor.Below(origin);
        for (var i = 0; i < 4; i++)
        {
            // Turns of 0, 90, 180 and 270 degrees put four impacts in a cross, 8.8 from the centre
            // if direction has unit length.
            if (action == NetworkEnemyAction.BossPrismSweep)
            {
                CombatVfx.Impact(floor + direction.Turned(90f * i) * 8.8f + Vectors.Up * 0.12f, i % 2 == 0 ? new(0.22f, 0.94f, 1f) : Color.White,
                    0.42f, 0.16f, age);
                continue;
            }

            // Half the length along the wall is its middle: a wall 6 long gets its impact 3 from
            // its start.
            PrismGeometry.PrismCageWall(floor, direction, i, 1f, out var start, out var along, out var length);
            CombatVfx.Impact(start + along * (length * 0.5f) + Vectors.Up * 0.12f, i % 2 == 0 ? new(0.92f, 0.28f, 1f) : new(0.28f, 1f, 0.86f),
                0.52f, 0.16f, age);
        }

        if (action == NetworkEnemyAction.BossPrismSweep)
            CombatVfx.Ring(floor + Vectors.Up * 0.1f, new(0.22f, 0.94f, 1f), 3.15f, 0.24f, age);
        else
            CombatVfx.Ring(floor + Vectors.Up * 0.1f, new(0.92f, 0.28f, 1f), 4.05f, 0.3f, age);
        // The sound has a shorter limit than the picture: at age 0.5 the impacts still show, but
        // silently.
        if (age < LatestSound)
            CombatFeedback.PlayPrismResolution(action, origin);
    }
}
