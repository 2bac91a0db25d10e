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
    private const int FullWave = 9;
    private const int FramesToTheThick = 600;

    private TovrinGame game = null!;
    private int known; // enemies that cannot fall any more
    private bool isResting;

    /// <summary>Starts a run with a full wave.</summary>
    /// <param name="withParty">The two companions fight too.</param>
    /// <param name="withInterface">It is measured by itself.</param>
    public static Fight Begin(App app, bool withParty = false, bool withInterface = false)
    {
        GameStart.Begin(app);
        var fight = Join(app, HeroRoleId.Ridu);
        if (!withParty)
            fight.DismissCompanions();
        app.Scene.First<TovrinRuntimeUi>()!.Owner.ActiveSelf = withInterface;
        return fight;
    }

    /// <summary>Takes a role in the hero choice. Alone or as the host, that starts the run.</summary>
    public static Fight Join(App app, HeroRoleId role)
    {
        var fight = app.Scene.Create<Fight>("Fight");
        fight.game = app.Scene.First<TovrinGame>()!;
        fight.game.SetRunSeed("12345");
        fight.game.SelectHero(role);
        fight.FillWave();
        return fight;
    }

    /// <summary>Plays past the hero's introduction, which a slow machine would draw for seconds.</summary>
    public void PlayToTheThick()
    {
        App.IsDrawing = false;
        for (var i = 0; i < FramesToTheThick; i++)
            App.Frame();
        App.IsDrawing = true;
    }

    /// <summary>Puts a boss in its last phase in the place of the wave.</summary>
    public void CallBoss(EnemyArchetype archetype)
    {
        DismissWave();
        var boss = game.SpawnEnemy(new(0f, 0f, 4f), archetype, delay: 0f, EliteModifier.None)!;
        MakeEndless(boss);
        known = 1;
        var third = boss.Kind.Health * Endless * 0.7f;
        boss.TakeDamage(third, NetworkDamageKind.Basic, hitIndex: 0, boss.Position - boss.Forward);
    }

    private void DismissWave()
    {
        foreach (var enemy in game.Enemies)
            enemy.Owner.Destroy();
        game.Enemies.Clear();
    }

    private void FillWave()
    {
        for (var i = game.Enemies.Count; i < FullWave; i++)
            game.SpawnEnemy(new(i * 2f - FullWave, 0f, 5f), i % 2 == 0 ? EnemyArchetype.RuneCaster : EnemyArchetype.Chaser, delay: 0.65f,
                i % 3 == 0 ? EliteModifier.Volatile : EliteModifier.None);
    }

    private void DismissCompanions()
    {
        foreach (var companion in game.Companions)
            companion.Owner.Destroy();
        game.Companions.Clear();
    }

    /// <summary>Sends everyone away. The hero stands and waits.</summary>
    public void Rest()
    {
        isResting = true;
        DismissWave();
    }

    protected override void Step(float dt)
    {
        if (isResting)
            return;
        for (; game.LeadsRun && known < game.Enemies.Count; known++)
            MakeEndless(game.Enemies[known]);

        var hero = game.Player;
        if (game.IsInSession)
            HealParty();
        else
            hero.ApplyAuthoritativeHealth(hero.MaxHealth);
        hero.QueueVirtualAttack();
        hero.QueueVirtualSkill();
        var (sin, cos) = MathF.SinCos((float)Clock.Time * 4f);
        hero.SetVirtualMove(new(sin, cos));
        if (Clock.Frame % DashFrames == 0)
            hero.QueueVirtualDash();
    }

    private void HealParty()
    {
        if (game.LeadsRun)
            foreach (var member in game.Party.Members)
                member.Heal(1f);
    }

    private static void MakeEndless(EnemyAgent enemy)
    {
        var strength = enemy.DifficultyMultiplier;
        enemy.DifficultyMultiplier = Endless;
        enemy.RunFirst(); // takes its health from it
        enemy.DifficultyMultiplier = strength;
    }
}
