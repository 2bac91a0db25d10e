/*
 * Runs the finisher as a timeline on one clock, elapsed, kept in unscaled time. Play collects the
 * standing heroes with their start and target places, then Step moves them in, fires the strikes
 * that are due, lands the joint blow and ends the run. Landing starts the victory, if there is
 * one. Play does nothing while a run is active; otherwise it first clears what the last run left
 * through CancelForNewRun.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>
/// The joint last blow of the three heroes on a boss: they gather around it, strike one after another, and hand over to the victory.
/// </summary>
[RunOrder(1)] // after the heroes' own steps, which would lead them away
public sealed class BossFinisherPresentation : Component
{
    private const float GatherSeconds = 0.18f;
    private const float ImpactAt = 0.56f;
    private const float Seconds = 2.1f;

    /// <param name="MayStage">Whether this machine may move the hero.</param>
    private readonly record struct Fighter(
        CharacterVisual Visual, Vector3 StartPosition, Quaternion StartRotation, Vector3 TargetPosition, bool MayStage);

    /// <summary>
    /// Must stay sorted by time, because Step stops at the first strike that is not yet due. The
    /// last one, at 0.36, comes before the impact at 0.56.
    /// </summary>
    private static readonly (HeroRoleId Role, float At)[] Strikes = [(HeroRoleId.Zidu, 0.08f), (HeroRoleId.Nox, 0.22f), (HeroRoleId.Ridu, 0.36f)];

    private readonly List<Fighter> fighters = []; // at most one of each role
    private BossVictoryPresentation? victory;
    private RiftTempleStateController? temple;
    private Vector3 center;
    private EnemyArchetype bossArchetype;
    private float elapsed;
    /// <summary>
    /// Index of the next strike to fire, so a strike is not repeated within a run.
    /// </summary>
    private int struck; // of the strikes

    public bool Active { get; private set; }
    public bool ImpactTriggered { get; private set; }
    public bool VictoryBridged { get; private set; }
    /// <summary>
    /// Stays at 1 after a run that reached the victory, until the next run or a cancel. A run that
    /// ended without one falls back to 0.
    /// </summary>
    public float Progress => Active ? Maths.Clamp01(elapsed / Seconds) : VictoryBridged ? 1f : 0f;

    public void Play(Vector3 targetCenter, BossVictoryPresentation? targetVictory,
        RiftTempleStateController? targetTemple, EnemyArchetype archetype)
    {
        if (Active)
            return;
        CancelForNewRun();
        Active = true;
        (center, victory, temple, bossArchetype) = (targetCenter, targetVictory, targetTemple, archetype);
        var game = Scene.First<TovrinGame>();
        var isReplica = game is { NetworkReplicaActive: true };
        foreach (var visual in CharacterVisual.ActiveVisuals)
        {
            // FighterOf searches the list built so far, so the first usable visual of a role wins
            // and a second is skipped.
            if (!visual.IsOn || visual.IsDowned || FighterOf(visual.RoleId) != null)
                continue; // whoever has fallen stays where it lies
            var isOurs = visual.Get<PlayerHero>() != null || visual.Get<CoopCompanion>() != null;
            var spot = SpotOf(visual.RoleId).WithY(visual.Position.Y);
            // A visual with neither component, or any visual on a replica, is still listed: it
            // turns and strikes, but its position is left alone.
            fighters.Add(new(visual, visual.Position, visual.Rotation, game?.ClampToArena(spot) ?? spot, isOurs && !isReplica));
        }

        CombatCameraFeedback.PlayBossDefeatFocus(center + Vectors.Up * 0.65f);
    }

    public void CancelForNewRun()
    {
        Active = ImpactTriggered = VictoryBridged = false;
        elapsed = 0f;
        struck = 0;
        fighters.Clear();
        (victory, temple) = (null, null);
    }

    protected override void Step(float dt)
    {
        if (!Active)
            return;
        // Real time keeps the length the same when game time is slowed or stopped.
        elapsed += Clock.UnscaledDelta;
        Gather(Maths.SmoothStep(elapsed / GatherSeconds));
        // A loop rather than a single check, so a long frame catches up: a jump from 0.05 to 0.4
        // seconds fires all three strikes in order.
        while (struck < Strikes.Length && elapsed >= Strikes[struck].At)
            Strike(Strikes[struck++].Role);
        if (!ImpactTriggered && elapsed >= ImpactAt)
            Land();
        // Comes last, so a frame that leaps past the end still fires the strikes and the impact
        // before the run closes.
        Active = elapsed < Seconds;
    }

    private void Gather(float gathered)
    {
        foreach (var fighter in fighters)
        {
            if (!fighter.Visual.Exists())
                continue;
            var hero = fighter.Visual.Owner;
            if (fighter.MayStage)
            {
                // Interpolates from the stored start, not from the current place, so whatever
                // moved the hero earlier in the frame is overwritten and does not add up.
                hero.Position = Vector3.Lerp(fighter.StartPosition, fighter.TargetPosition, gathered);
                // Asks for the time that is left, renewed in every step: at 0.5 seconds it is 1.6.
                fighter.Visual.StandStill(Seconds - elapsed);
            }

            var way = (center - hero.Position).Flat();
            // Within 0.1 of the centre the direction means too little to turn by, so the hero
            // keeps its rotation.
            if (way.LengthSquared() > 0.01f)
                hero.Rotation = Rotations.Slerp(fighter.StartRotation, Rotations.Look(way), gathered);
        }
    }

    private void Strike(HeroRoleId role)
    {
        // A role that is missing or whose visual has gone loses its strike; Step has already
        // counted it, so the others keep their times.
        if (FighterOf(role) is not { } visual)
            return;
        var color = HeroRoleCatalog.Get(role).AccentColor;
        var way = (center - visual.Position).FlatDirection(visual.Forward);
        switch (role)
        {
            case HeroRoleId.Ridu:
                visual.PlayAttack(3, 0f);
                RoleSkillVfx.PlayRidu(visual, visual.Owner, color, 2.8f, 0f);
                break;
            case HeroRoleId.Zidu:
                visual.PlaySkill(0f);
                RoleSkillVfx.PlayZidu(visual, visual.Owner, color, 3.2f, 0f);
                break;
            default:
                visual.PlaySkill(0f);
                RoleSkillVfx.PlayNoxCast(visual, visual.Owner, way, color, 1.3f, 0f);
                break;
        }

        CombatVfx.WeaponTrail(visual.GetWeaponVfxPosition(true), center + Vectors.Up, color, role == HeroRoleId.Zidu ? 0.22f : 0.12f, 0.2f);
    }

    private void Land()
    {
        // Step tests this flag, so it is set before the early return below; otherwise a run
        // without a victory would repeat the effects in each step.
        ImpactTriggered = true;
        CombatVfx.Ring(ArenaFloor.Below(center), Color.White, 4.8f, 0.36f);
        CombatVfx.Burst(center + Vectors.Up, new(1f, 0.72f, 0.2f), App.IsMobile ? 10 : 16, 3.8f, 0.22f);
        CombatCameraFeedback.Impulse(0.28f, 0.32f, 2.8f, 0.06f);
        if (!victory.Exists())
            return;
        victory.Play(center + Vectors.Up * 1.2f, temple, bossArchetype);
        VictoryBridged = true;
    }

    /// <summary>
    /// Skips visuals destroyed since Play, which is why callers get null for a hero that left in
    /// the middle of a run.
    /// </summary>
    private CharacterVisual? FighterOf(HeroRoleId role)
    {
        foreach (var fighter in fighters)
            if (fighter.Visual.Exists() && fighter.Visual.RoleId == role)
                return fighter.Visual;
        return null;
    }

    /// <summary>
    /// Offsets lie along the world axes, whichever way the boss faces. Ridu and Zidu stand about
    /// 2.4 from the centre, Nox about 4.1.
    /// </summary>
    private Vector3 SpotOf(HeroRoleId role) => center + role switch
    {
        HeroRoleId.Ridu => new Vector3(-1.85f, 0f, -1.65f),
        HeroRoleId.Zidu => new(2.15f, 0f, -0.95f),
        _ => new(0.35f, 0f, -4.1f),
    };
}
