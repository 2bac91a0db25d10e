/*
 * Adds effects for three archetypes on top of those that other enemies share. PlayDirectionalHit
 * and PlayDeath call the private methods here, while skill impacts and phase changes come in
 * through the public ones. Each picks its effects by archetype and does nothing for one it does
 * not know. Phases share bossPhase with bosses and only ever rise here, and the aura built for
 * them is shrunk by FadeAway during the death.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

// The three room specialists show more than others when they are hit, when they die, when their skill lands and when they change.
public sealed partial class EnemyVisual
{
    private static readonly Color Moonwell = new(0.18f, 1f, 0.58f), Vault = new(1f, 0.7f, 0.18f), Trial = new(1f, 0.27f, 0.08f);

    private SceneObject? specialistPhaseAura;

    /// <summary>
    /// Mobile gets thinner trails and, through Count, fewer particles.
    /// </summary>
    private static float Width(float mobile, float desktop) => App.Current.IsMobile ? mobile : desktop;

    private static int Count(int mobile, int desktop) => App.Current.IsMobile ? mobile : desktop;

    /// <summary>
    /// Direction is expected flat and in world space, as PlayDirectionalHit passes it; the sideways
    /// trail is drawn at right angles to it. A light hit shows at 68% of the size of a stagger.
    /// </summary>
    private void PresentSpecialistHit(Vector3 direction, bool staggered)
    {
        if (agent is not { IsRoomSpecialist: true, IsDying: false })
            return;
        var strength = staggered ? 1f : 0.68f;
        var center = CenterVfxPosition;
        var side = Vector3.Cross(Vectors.Up, direction).Normalized();
        switch (agent.Archetype)
        {
            case EnemyArchetype.MoonwellCorruptor:
                CombatVfx.Ring(center, Moonwell, 0.62f * strength, 0.14f);
                CombatVfx.WeaponTrail(center - direction * 0.34f, center + Vectors.Up * (0.52f * strength), new(0.408f, 0.696f, 0.7396f),
                    Width(0.05f, 0.07f), 0.16f);
                if (staggered)
                    CombatVfx.Burst(center, Moonwell, Count(3, 5), 0.78f, 0.18f);
                break;
            case EnemyArchetype.VaultCustodian:
                CombatVfx.Impact(center - Vectors.Up * 0.24f, Vault, 0.48f * strength, 0.16f);
                if (!staggered)
                    break;
                CombatVfx.WeaponTrail(center - side * 0.58f, center + side * 0.58f, Vault, Width(0.075f, 0.1f), 0.18f);
                CombatVfx.Burst(center - Vectors.Up * 0.2f, new(1f, 0.784f, 0.4096f), Count(3, 5), 0.68f, 0.18f);
                break;
            case EnemyArchetype.TrialChampion:
                // The slash takes its variant from the side the blow goes to in world space. A
                // stagger adds the other one, since 3 - step turns 1 into 2 and 2 into 1, and the
                // two cross.
                var step = direction.X < 0f ? 2 : 1;
                CombatVfx.Slash(center, Trial, step, 0.72f * strength, 0.14f);
                if (staggered)
                    CombatVfx.Slash(center + Vectors.Up * 0.08f, new(1f, 0.4842f, 0.1304f), 3 - step, 1f, 0.18f);
                break;
        }
    }

    /// <summary>
    /// Unlike the hit effects this does not ask whether the agent is dying, because it runs as part
    /// of the death. PlayDeath must have set deathWorldDirection first, as the sideways offsets
    /// come from it.
    /// </summary>
    private void PresentSpecialistDeath()
    {
        var center = CenterVfxPosition;
        var floor = ArenaFloor.Below(Position);
        var side = Vector3.Cross(Vectors.Up, deathWorldDirection).Normalized();
        switch (agent?.Archetype)
        {
            case EnemyArchetype.MoonwellCorruptor:
                CombatVfx.Ring(floor, Moonwell, 1.42f, 0.26f);
                CombatVfx.Burst(center, new(0.72f, 0.18f, 1f), Count(4, 7), 1.18f, 0.24f);
                CombatVfx.WeaponTrail(center - side * 0.48f, center + Vectors.Up * 0.92f, Moonwell, Width(0.065f, 0.09f), 0.24f);
                break;
            case EnemyArchetype.VaultCustodian:
                CombatVfx.Impact(floor + Vectors.Up * 0.18f, new(1f, 0.68f, 0.16f), 1.05f, 0.24f);
                CombatVfx.Ring(floor, new(1f, 0.68f, 0.16f), 1.55f, 0.28f);
                CombatVfx.Burst(center - Vectors.Up * 0.3f, new(1f, 0.792f, 0.454f), Count(4, 7), 1.08f, 0.24f);
                break;
            case EnemyArchetype.TrialChampion:
                CombatVfx.Slash(center - side * 0.12f, new(1f, 0.24f, 0.06f), 1, 1.45f, 0.24f);
                CombatVfx.Slash(center + side * 0.12f, new(1f, 0.76f, 0.18f), 2, 1.45f, 0.24f);
                CombatVfx.Burst(center, new(1f, 0.43f, 0.295f), Count(4, 6), 1f, 0.22f);
                break;
        }
    }

    /// <summary>Shows where the skill of a room specialist lands. False when the enemy has no such skill.</summary>
    public bool PresentSpecialistSkillImpact(NetworkEnemyAction action, Vector3 impactPoint, Vector3 direction)
    {
        if (agent is not { IsDying: false })
            return false;
        direction = direction.FlatDirection(Forward);
        var from = GetAttackReleasePosition(direction);
        // Without a second origin both trails start from the same point, and the middle used for
        // the champion's slashes is that point too.
        var second = secondaryAttackOrigin.Exists() ? secondaryAttackOrigin.Position : from;
        // Action and archetype must both match. A VaultSlam from a TrialChampion, for instance,
        // draws nothing and returns false.
        switch (action, agent.Archetype)
        {
            case (NetworkEnemyAction.CorruptPool, EnemyArchetype.MoonwellCorruptor):
                var pool = ArenaFloor.Below(impactPoint, 0.12f);
                // The trail stops at 78% of the way to the pool, so from 5 units away it covers
                // 3.9, and the burst marks the end.
                CombatVfx.WeaponTrail(from, from + (pool - from) * 0.78f, new(0.2f, 1f, 0.58f), Width(0.055f, 0.075f), 0.2f);
                CombatVfx.Burst(pool, new(0.4184f, 0.6556f, 0.7564f), Count(3, 5), 0.72f, 0.2f);
                return true;
            case (NetworkEnemyAction.VaultSlam, EnemyArchetype.VaultCustodian):
                var ground = ArenaFloor.Below(impactPoint, 0.08f);
                // The trails from both origins meet at the same point on the ground, where the
                // impact is drawn.
                CombatVfx.WeaponTrail(from, ground, Vault, Width(0.09f, 0.12f), 0.18f);
                CombatVfx.WeaponTrail(second, ground, new(1f, 0.796f, 0.4424f), Width(0.08f, 0.105f), 0.18f);
                CombatVfx.Impact(ground, Vault, 0.72f, 0.2f);
                return true;
            case (NetworkEnemyAction.ChampionCross, EnemyArchetype.TrialChampion):
                // The second trail runs across the blow and the first along it, so together they
                // form a cross.
                var side = direction.Turned(90f);
                var middle = (from + second) * 0.5f;
                CombatVfx.WeaponTrail(from - direction * 0.5f, from + direction * 0.78f, new(1f, 0.28f, 0.1f), Width(0.065f, 0.085f), 0.18f);
                CombatVfx.WeaponTrail(second - side * 0.46f, second + side * 0.72f, new(1f, 0.49f, 0.142f), Width(0.06f, 0.08f), 0.18f);
                CombatVfx.Slash(middle, new(1f, 0.28f, 0.1f), 1, 1.2f, 0.18f);
                CombatVfx.Slash(middle, new(1f, 0.46f, 0.325f), 2, 1.2f, 0.18f);
                return true;
            default:
                return false;
        }
    }

    /// <summary>
    /// Moves a room specialist to a later phase. Phase 1 or less is ignored, and so is a dying
    /// enemy. With dramatic false the aura and the animator still change, but sound, effects and
    /// camera are left out.
    /// </summary>
    public void SetSpecialistPhase(int phase, bool dramatic)
    {
        if (phase < 2 || agent is not { IsRoomSpecialist: true, IsDying: false })
            return;
        var previous = bossPhase;
        // Max keeps a late call with a lower phase from setting the enemy back.
        bossPhase = Math.Max(previous, phase);
        // Built before the check for a new phase on purpose: if phase 2 arrives while there is no
        // model, a second call with 2 still adds the aura and then returns below.
        if (model.Exists() && !specialistPhaseAura.Exists())
            specialistPhaseAura = Builder.BuildSpecialistAura(agent.Archetype);
        if (previous >= phase)
            return;
        // The integer carries the exact phase, while the Phase2 trigger fires for every rise, a
        // rise to 3 included.
        SetInteger(EnemyAnimationContract.BossPhase, phase);
        Trigger(EnemyAnimationContract.Phase2);
        if (!dramatic)
            return;

        var isChampion = agent.Archetype == EnemyArchetype.TrialChampion;
        // A room specialist is expected to have Specialist data; the radius is read from it even
        // for the champion, whose colour is fixed here.
        var moment = agent.Kind.Specialist!.SecondPhase;
        var color = isChampion ? new(1f, 0.34f, 0.14f) : moment.Color;
        CombatFeedback.PlayAt(CombatCue.BossPhase, Position, haptic: true);
        CombatVfx.Ring(ArenaFloor.Below(Position), color, moment.Radius, 0.42f);
        CombatVfx.Burst(CenterVfxPosition, color.Lighten(0.24f), Count(7, 11), 3.1f, 0.32f);
        if (isChampion)
        {
            CombatVfx.Slash(CenterVfxPosition, color, 1, 2.1f, 0.28f);
            CombatVfx.Slash(CenterVfxPosition, color.Lighten(0.35f), 2, 2.1f, 0.28f);
        }

        CombatCameraFeedback.Impulse(0.13f, 0.3f, 1.25f, 0.025f);
    }
}
