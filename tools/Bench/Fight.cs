namespace Pellwicks.Tovrin.Bench;

/// <summary>
/// A fight that never ends: the hero strikes, dashes and uses its skill whenever it can, and nobody falls, so that every second
/// costs the same.
/// </summary>
[RunOrder(-1000)] // before new enemies take their health
public sealed class Fight : Component
{
    private const float Endless = 1e7f; // times the health
    private const int DashFrames = 120;

    private TovrinGame game = null!;
    private int known; // enemies that cannot fall any more

    /// <summary>Starts a run without companions, with its first wave.</summary>
    public static Fight Begin(App app)
    {
        GameStart.Begin(app);
        var fight = app.Scene.Create<Fight>("Fight");
        fight.game = app.Scene.First<TovrinGame>()!;
        fight.game.SetRunSeed("12345");
        fight.game.SelectHero(HeroRoleId.Ridu);
        foreach (var companion in fight.game.Companions)
            companion.Owner.Destroy();
        fight.game.Companions.Clear();
        // The goal of the room tells of every percent in new words, which is no part of the fight.
        app.Scene.First<EncounterObjectiveController>()!.Enabled = false;
        return fight;
    }

    /// <summary>Puts a boss in its last phase in the place of the wave.</summary>
    public void CallBoss(EnemyArchetype archetype)
    {
        foreach (var enemy in game.Enemies)
            enemy.Owner.Destroy();
        game.Enemies.Clear();
        var boss = game.SpawnEnemy(new(0f, 0f, 4f), archetype, isBoss: true, delay: 0f, EliteModifier.None)!;
        MakeEndless(boss);
        known = 1;
        var third = (archetype == EnemyArchetype.SwarmHeart ? 1140f : 760f) * Endless * 0.7f;
        boss.TakeDamage(third, NetworkDamageKind.Basic, hitIndex: 0, boss.Position - boss.Forward);
    }

    protected override void Step(float dt)
    {
        for (; known < game.Enemies.Count; known++)
            MakeEndless(game.Enemies[known]);

        var hero = game.Player;
        hero.ApplyAuthoritativeHealth(hero.MaxHealth, showDamageFeedback: false);
        hero.QueueVirtualAttack();
        hero.QueueVirtualSkill();
        var (sin, cos) = MathF.SinCos((float)Clock.Time * 4f);
        hero.SetVirtualMove(new(sin, cos));
        if (Clock.Frame % DashFrames == 0)
            hero.QueueVirtualDash();
    }

    private static void MakeEndless(EnemyAgent enemy)
    {
        var strength = enemy.DifficultyMultiplier;
        enemy.DifficultyMultiplier = Endless;
        enemy.RunFirst(); // takes its health from it
        enemy.DifficultyMultiplier = strength;
    }
}
