/*
 * Turns an enemy's attack that has landed into rings, bursts, cracks and camera shakes. Land first
 * lets the enemy's body, if it has one, present the impact, and then chooses the effects by the
 * kind of attack and by whether the enemy's action is replicated, which marks a guest. Fissure is
 * called separately, because it needs the lanes, which Land does not receive. The two prism
 * attacks take their lines from PrismGeometry and pass on the attack's age, so that a late showing
 * fits the time already gone. The class keeps no state between calls.
 */
namespace Pellwicks.Tovrin.Enemies;

/// <summary>What the host and its guests see of an attack as it lands. Guests see some attacks plainer, in colours of their own.</summary>
public static class AttackEffects
{
    /// <summary>
    /// The limit itself is excluded: an age of 0.14 still shakes the camera, 0.15 does not.
    /// </summary>
    private const float ShakeAgeLimit = 0.15f; // a later shake would seem to have no cause

    private static readonly Color GuestBlow = new(1f, 0.25f, 0.48f);

    /// <summary>
    /// The point is brought down to the floor first, so callers may pass a position at body height.
    /// </summary>
    public static void GroundRing(Vector3 above, Color color, float radius, float duration)
        => CombatVfx.Ring(ArenaFloor.Below(above), color, radius, duration);

    /// <summary>Shows an attack at its landing, without the runes that it throws.</summary>
    /// <param name="age">Seconds since it landed on the host.</param>
    public static void Land(EnemyAgent enemy, in WarnedAttack attack, float age)
    {
        var (kind, origin, direction, point) = attack;
        // The length of the reach serves as the radius of most rings, and as the length of the
        // lanes in the prism sweep.
        var (reach, isGuest) = (enemy.Reach(kind).Length, enemy.UsesReplicatedAction);
        enemy.Body?.PresentSpecialistSkillImpact(kind, point, direction);
        // A kind without a case, such as BossFissure, gets nothing here beyond the body's impact.
        switch (kind)
        {
            // For each kind with two cases, the guest's must stand first, since cases are tried
            // from the top and the plain one matches on both sides.
            case NetworkEnemyAction.Melee when isGuest:
                GroundRing(origin, GuestBlow, reach, 0.2f);
                break;
            case NetworkEnemyAction.Melee:
                GroundRing(origin, enemy.IsBoss ? new(1f, 0.14f, 0.4f) : new(1f, 0.3f, 0.62f), reach, 0.18f);
                break;

            // The condition covers both kinds, so a guest sees the same burst for a charge and a
            // cross, with no ring and no shake.
            case NetworkEnemyAction.Charge or NetworkEnemyAction.ChampionCross when isGuest:
                CombatVfx.Burst(enemy.Position + Vectors.Up * 0.5f, new(1f, 0.35f, 0.16f), 6, 2f);
                break;
            case NetworkEnemyAction.Charge:
                CombatVfx.Burst(enemy.Position, new(1f, 0.48f, 0.12f), 7, 2.2f);
                // Uses a fixed radius, not the reach, and is centred on where the enemy stands
                // now, not on the attack's origin.
                GroundRing(enemy.Position, new(1f, 0.62f, 0.18f), 2.2f, 0.25f);
                CombatCameraFeedback.Impulse(0.16f, 0.22f, 1.8f, 0.04f);
                break;
            case NetworkEnemyAction.ChampionCross:
                // One burst for each arm of the cross: 4 units along the direction, and 3 units
                // along the direction turned by 90 degrees.
                CombatVfx.Burst(origin + direction * 4f, new(1f, 0.28f, 0.1f), 7, 2.8f);
                CombatVfx.Burst(origin + direction.Turned(90f) * 3f, new(1f, 0.52f, 0.16f), 6, 2.4f);
                CombatCameraFeedback.Impulse(0.15f, 0.2f, 1.7f, 0.035f);
                break;

            case NetworkEnemyAction.CorruptPool:
                // Centred on the target point, not on the origin. Both sides see the ring, and the
                // host adds a burst, which is larger in the second phase.
                GroundRing(point, new(0.12f, 1f, 0.48f), reach, 0.3f);
                if (!isGuest)
                    CombatVfx.Burst(point, new(0.44f, 0.1f, 0.72f), enemy.SpecialistPhaseTwo ? 11 : 8, 2.4f);
                break;

            case NetworkEnemyAction.VaultSlam when isGuest:
                GroundRing(point, GuestBlow, reach, 0.2f);
                break;
            case NetworkEnemyAction.VaultSlam:
                GroundRing(point, new(1f, 0.72f, 0.18f), reach, 0.32f);
                CombatVfx.Burst(point, Color.White, enemy.SpecialistPhaseTwo ? 13 : 10, 3f);
                CombatCameraFeedback.Impulse(0.18f, 0.24f, 1.8f, 0.045f);
                break;

            case NetworkEnemyAction.BossPulse when isGuest:
                GroundRing(origin, enemy.BossPhaseColor, reach, 0.2f);
                break;
            case NetworkEnemyAction.BossPulse:
                // The host shows a disc of the same radius and colour as the guest's ring, but for
                // 0.3 seconds instead of 0.2.
                BossPulseDisc.Show(origin, enemy.BossPhaseColor, reach, 0.3f);
                break;

            case NetworkEnemyAction.BossRetaliation when isGuest:
                GroundRing(origin, BossBrain.TrinityRetaliationColor, reach, 0.2f);
                break;
            case NetworkEnemyAction.BossRetaliation:
                BossPulseDisc.Show(origin, BossBrain.TrinityRetaliationColor, reach, 0.42f);
                CombatVfx.Burst(origin + Vectors.Up * 1.1f, new(1f, 0.28f, 0.08f), 10, 3.2f);
                CombatCameraFeedback.Impulse(0.24f, 0.26f, 2.4f, 0.04f);
                break;

            case NetworkEnemyAction.BossSummon:
                // One case serves both sides, because only the colour differs.
                GroundRing(origin, isGuest ? new(0.72f, 0.28f, 1f) : enemy.BossPhaseSecondaryColor, reach, 0.32f);
                break;
            // The prism attacks look the same on host and guest. They are the ones here that use
            // the age, which also decides whether the camera shakes.
            case NetworkEnemyAction.BossPrismSweep:
                PrismSweep(origin, direction, reach, age);
                break;
            case NetworkEnemyAction.BossPrismCage:
                PrismCage(origin, direction, age);
                break;
        }
    }

    /// <summary>The cracks in the floor under a boss's runes.</summary>
    public static void Fissure(EnemyAgent boss, Vector3 origin, ReadOnlySpan<Vector3> lanes)
    {
        var length = boss.Reach(NetworkEnemyAction.BossFissure).Length;
        // Each lane starts from the same origin and has the same length. In the last phase the
        // value passed on rises from 0.62 to 0.72.
        foreach (var lane in lanes)
            CombatVfx.BossFissure(ArenaFloor.Below(origin), lane, length, boss.BossPhase >= BossBrain.LastPhase ? 0.72f : 0.62f, boss.BossPhaseColor);
        // Stands outside the loop, so that several lanes shake the camera once and not once each.
        CombatCameraFeedback.Impulse(0.2f, 0.24f, 2.2f, 0.035f);
    }

    private static void PrismSweep(Vector3 center, Vector3 baseDirection, float length, float age)
    {
        for (var i = 0; i < PrismGeometry.Lines; i++)
        {
            // The index picks the lane, and the geometry returns its own origin and direction for
            // it. The length is the same for all.
            PrismGeometry.PrismSweepLane(center, baseDirection, i, out var origin, out var direction);
            CombatVfx.BossFissure(
                ArenaFloor.Below(origin), direction, length, 0.783f, new(0.18f, 0.84f, 1f), compactDecoration: true, presentationAge: age);
        }

        // Played once around the centre, on top of the separate lanes.
        RiftWardenAttackPresentation.PlayResolution(NetworkEnemyAction.BossPrismSweep, center, baseDirection, age);
        if (age < ShakeAgeLimit)
            CombatCameraFeedback.Impulse(0.22f, 0.22f, 2.35f, 0.035f);
    }

    private static void PrismCage(Vector3 center, Vector3 baseDirection, float age)
    {
        for (var i = 0; i < PrismGeometry.Lines; i++)
        {
            // Unlike the lanes of the sweep, each wall brings its own length, so this method needs
            // no reach from Land.
            PrismGeometry.PrismCageWall(center, baseDirection, i, 1f, out var origin, out var direction, out var length);
            CombatVfx.BossFissure(
                ArenaFloor.Below(origin), direction, length, 0.725f, new(0.9f, 0.26f, 1f), compactDecoration: true, presentationAge: age);
        }

        RiftWardenAttackPresentation.PlayResolution(NetworkEnemyAction.BossPrismCage, center, baseDirection, age);
        // Calls CombatVfx directly, because GroundRing has no parameter for the age.
        CombatVfx.Ring(ArenaFloor.Below(center), new(0.28f, 1f, 0.86f), 3.05f, 0.24f, age);
        if (age < ShakeAgeLimit)
            CombatCameraFeedback.Impulse(0.25f, 0.26f, 2.5f, 0.04f);
    }
}
