namespace Pellwicks.Tovrin.Enemies;

/// <summary>The effects of landing attacks that the host and its clients show alike.</summary>
public static class AttackEffects
{
    private const float ShakeAgeLimit = 0.15f; // a later shake would seem to have no cause

    public static void GroundRing(Vector3 above, Color color, float radius, float duration)
        => CombatVfx.Ring(ArenaFloor.Below(above), color, radius, duration);

    /// <summary>The cracks in the floor under a boss's runes.</summary>
    public static void Fissure(EnemyAgent boss, Vector3 origin, ReadOnlySpan<Vector3> lanes)
    {
        var length = boss.Reach(NetworkEnemyAction.BossFissure).Length;
        foreach (var lane in lanes)
            CombatVfx.BossFissure(ArenaFloor.Below(origin), lane, length, boss.BossPhase >= BossBrain.LastPhase ? 0.72f : 0.62f, boss.BossPhaseColor);
        CombatCameraFeedback.Impulse(0.2f, 0.24f, 2.2f, 0.035f);
    }

    /// <param name="age">Seconds since it landed on the host.</param>
    public static void PrismSweep(Vector3 center, Vector3 baseDirection, float length, float age)
    {
        for (var i = 0; i < PrismGeometry.Lines; i++)
        {
            PrismGeometry.PrismSweepLane(center, baseDirection, i, out var origin, out var direction);
            CombatVfx.BossFissure(
                ArenaFloor.Below(origin), direction, length, 0.783f, new(0.18f, 0.84f, 1f), compactDecoration: true, presentationAge: age);
        }

        RiftWardenAttackPresentation.PlayResolution(NetworkEnemyAction.BossPrismSweep, center, baseDirection, age);
        if (age < ShakeAgeLimit)
            CombatCameraFeedback.Impulse(0.22f, 0.22f, 2.35f, 0.035f);
    }

    /// <inheritdoc cref="PrismSweep"/>
    public static void PrismCage(Vector3 center, Vector3 baseDirection, float age)
    {
        for (var i = 0; i < PrismGeometry.Lines; i++)
        {
            PrismGeometry.PrismCageWall(center, baseDirection, i, 1f, out var origin, out var direction, out var length);
            CombatVfx.BossFissure(
                ArenaFloor.Below(origin), direction, length, 0.725f, new(0.9f, 0.26f, 1f), compactDecoration: true, presentationAge: age);
        }

        RiftWardenAttackPresentation.PlayResolution(NetworkEnemyAction.BossPrismCage, center, baseDirection, age);
        CombatVfx.Ring(ArenaFloor.Below(center), new(0.28f, 1f, 0.86f), 3.05f, 0.24f, age);
        if (age < ShakeAgeLimit)
            CombatCameraFeedback.Impulse(0.25f, 0.26f, 2.5f, 0.04f);
    }
}
