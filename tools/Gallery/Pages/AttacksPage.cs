/*
 * Sets up enemies in the temple and freezes their warnings shortly before the blow. Each entry of
 * All creates the page and gives it a Show that calls one of the methods here; these place enemies
 * through Enemy or Boss, which also collects them, and then raise their markers. Step holds the
 * markers of all collected enemies at one progress. What moves by itself, such as runes and the
 * landing pulse, is started by CallLater a fraction of a second short of PictureAt.
 */
using Pellwicks.Tovrin.Enemies;
using Pellwicks.Tovrin.EnemyVisuals;
using Pellwicks.Tovrin.NetParty;
using Pellwicks.Tovrin.Run;

namespace Pellwicks.Tovrin.Gallery;

/// <summary>What enemies warn of, right before it lands, with the runes that fly. Three heroes' sizes stand in it.</summary>
public sealed class AttacksPage : TemplePage
{
    private const float Progress = 0.7f;

    private readonly List<EnemyAgent> enemies = [];
    /// <summary>
    /// Counts the runes thrown, because they share one owner id and each needs a sequence number of
    /// its own; the first gets 1.
    /// </summary>
    private int runes;

    /// <summary>
    /// Hides the list of TemplePage; without it, AttacksPage.All would name the temple's pages a
    /// second time.
    /// </summary>
    public static new (string Name, Func<Scene, Page> Open)[] All { get; } =
    [
        Of("attacks", static page => page.ShowOrdinary()),
        Of("attacks-of-specialists", static page => page.ShowSpecialists()),
        Of("boss-pulse", static page => page.ShowBoss(EnemyArchetype.SwarmHeart, NetworkEnemyAction.BossPulse)),
        Of("boss-pulse-lands", static page => page.LandPulse()),
        Of("boss-sweep", static page => page.ShowBoss(EnemyArchetype.RiftWarden, NetworkEnemyAction.BossPrismSweep)),
        Of("boss-cage", static page => page.ShowBoss(EnemyArchetype.RiftWarden, NetworkEnemyAction.BossPrismCage)),
        Of("boss-fan", static page => page.ShowFan()),
        Of("boss-volley", static page => page.ShowVolley()),
    ];

    protected override void Step(float dt)
    {
        // Set anew in every step, so the picture shows the same stage whenever it is taken.
        foreach (var enemy in enemies)
            enemy.Markers.SetProgress(Progress);
    }

    private void ShowOrdinary()
    {
        Warn(Enemy(EnemyArchetype.Chaser, new(-3f, 1f, 1.4f)), NetworkEnemyAction.Melee);
        Warn(Enemy(EnemyArchetype.Chaser, new(4.5f, 1f, 4f)), NetworkEnemyAction.Charge);
        var caster = Enemy(EnemyArchetype.RuneCaster, new(0.5f, 1f, 5f));
        Warn(caster, NetworkEnemyAction.Rune);
        // A quarter of a second at speed 8 makes 2 units of flight, enough to bring the rune clear
        // of its caster.
        CallLater(() => Throw(caster.Position + caster.Forward * 0.5f, caster.Forward, 8f), PictureAt - 0.25f);
    }

    private void ShowSpecialists()
    {
        Warn(Enemy(EnemyArchetype.MoonwellCorruptor, new(-4f, 1f, 4f)), NetworkEnemyAction.CorruptPool);
        Warn(Enemy(EnemyArchetype.VaultCustodian, new(4.5f, 1f, -0.5f)), NetworkEnemyAction.VaultSlam);
        Warn(Enemy(EnemyArchetype.TrialChampion, new(1f, 1f, 5f)), NetworkEnemyAction.ChampionCross);
    }

    private void ShowBoss(EnemyArchetype archetype, NetworkEnemyAction action)
    {
        EnterBossRoom(archetype);
        Warn(Boss(archetype, phase: 1), action);
    }

    private void LandPulse()
    {
        EnterBossRoom(EnemyArchetype.SwarmHeart);
        var boss = Boss(EnemyArchetype.SwarmHeart, phase: 1);
        // Here the pulse itself is shown and no warning is raised, so its start has to lie close
        // to the picture.
        CallLater(() => BossPulseDisc.Show(boss.Position, boss.BossPhaseColor, 6.2f, 0.3f), PictureAt - 0.12f);
    }

    private void ShowFan()
    {
        EnterBossRoom(EnemyArchetype.SwarmHeart);
        var boss = Boss(EnemyArchetype.SwarmHeart, phase: 2);
        boss.Markers.ShowRuneFan(boss.Position, boss.Forward, new(0f, 1f, -1f));
    }

    private void ShowVolley()
    {
        EnterBossRoom(EnemyArchetype.RiftWarden);
        var boss = Boss(EnemyArchetype.RiftWarden, phase: 3);
        // Four directions, of which the first two also have a target: indices 0 and 1 aim at the
        // places of two heroes, 2 and 3 go 70 degrees to either side of the boss's view.
        var plan = new BossRuneVolleyPlan { DirectionCount = 4, TargetCount = 2 };
        Vector3[] heroes = [new(-1.8f, 1f, -0.2f), new(1.8f, 1f, -0.2f)];
        for (var i = 0; i < heroes.Length; i++)
        {
            plan.SetDirection(i, BossRuneVolleyGeometry.Flatten(heroes[i] - boss.Position));
            plan.SetTarget(i, heroes[i], CoopNetworkPlayer.Nobody, i == 0 ? HeroRoleId.Ridu : HeroRoleId.Nox, null);
        }

        plan.SetDirection(2, boss.Forward.Turned(-70f));
        plan.SetDirection(3, boss.Forward.Turned(70f));
        boss.Markers.ShowRuneVolley(boss.Position, plan);
        for (var i = 0; i < plan.DirectionCount; i++)
        {
            // Declared inside the loop so that each delayed throw keeps its own direction; a
            // lambda that read i would find it at 4 by the time it ran.
            var direction = plan.GetDirection(i);
            CallLater(() => Throw(boss.Position + Vectors.Up * TovrinGame.ChestHeight + direction, direction, 9.4f), PictureAt - 0.12f);
        }
    }

    private EnemyAgent Boss(EnemyArchetype archetype, int phase)
    {
        var boss = Enemy(archetype, new(0f, 1f, 3.2f));
        // The state that restores a boss after a change of host is used to put it straight into a
        // phase, with full health and poise. The archetype must be one that has a Boss part.
        boss.Boss!.RestoreBossHostMigrationState(new() { HealthFraction = 1f, PoiseFraction = 1f, BossPhase = phase });
        return boss;
    }

    private EnemyAgent Enemy(EnemyArchetype archetype, Vector3 at)
    {
        var enemy = Scene.Create<EnemyAgent>(archetype.ToString());
        (enemy.Archetype, enemy.Position) = (archetype, at);
        // All look toward the same point near the middle: from (0, 1, 3.2) the difference given to
        // Flat is (0, -1, -3.8).
        enemy.Rotation = Rotations.Look((new Vector3(0f, 0f, -0.6f) - at).Flat());
        enemy.Add<EnemyVisual>();
        // Runs the agent's first run at once, after its archetype and place are set, since callers
        // use its markers or boss part as soon as they get it.
        enemy.RunFirst();
        enemies.Add(enemy);
        return enemy;
    }

    /// <summary>
    /// Only the pool is aimed away from its enemy, at the spot where the volley has its first hero;
    /// the other actions are centred on the enemy.
    /// </summary>
    private static void Warn(EnemyAgent enemy, NetworkEnemyAction action)
        => enemy.Markers.Show(action, enemy.Position, enemy.Forward,
            action == NetworkEnemyAction.CorruptPool ? new(-1.8f, 1f, -0.2f) : enemy.Position);

    private void Throw(Vector3 from, Vector3 direction, float speed)
        => EnemyProjectile.SpawnReplicatedVisual(from, direction, speed, elapsed: 0f, lifetime: 5f, ownerId: 1, sequence: ++runes);

    private static (string, Func<Scene, Page>) Of(string name, Action<AttacksPage> show) => (name, scene =>
    {
        var page = scene.Create<AttacksPage>(name);
        // Show's own argument is ignored, because the methods need the page as an AttacksPage.
        page.Show = _ => show(page);
        return page;
    });
}
