namespace Pellwicks.Tovrin.Tests.Enemies;

/// <summary>A hero who stands still in the arena, and the enemies that a test puts around it.</summary>
public sealed class EnemyFight : IDisposable
{
    public EnemyFight(float frameSeconds = 1f / 60f)
    {
        App = new(frameSeconds);
        Game = App.Add<TovrinGame>();
        Game.BuildDemo();
    }

    public TestApp App { get; }
    public TovrinGame Game { get; }
    public PlayerHero Hero => Game.Player;

    public EnemyAgent Add(
        EnemyArchetype archetype, Vector3 at, EliteModifier elite = EliteModifier.None, float difficulty = 1f)
    {
        var enemy = App.Add<EnemyAgent>(archetype.ToString());
        enemy.Position = at.WithY(1f);
        (enemy.Game, enemy.Archetype, enemy.Elite, enemy.DifficultyMultiplier) = (Game, archetype, elite, difficulty);
        Game.Enemies.Add(enemy);
        return enemy;
    }

    public CoopCompanion AddCompanion(HeroRoleId role, Vector3 at)
    {
        var companion = App.Add<CoopCompanion>(role.ToString());
        companion.Position = at.WithY(1f);
        companion.Game = Game;
        companion.Configure(HeroRoleCatalog.Get(role));
        Game.Companions.Add(companion);
        return companion;
    }

    /// <summary>A boss that has lost some of its health already, and so may stand in a later phase.</summary>
    public EnemyAgent AddBoss(EnemyArchetype archetype, float health = 1f)
    {
        var boss = Add(archetype, new(0f, 0f, 5f));
        boss.RunFirst();
        if (health < 1f)
            boss.TakeDamage((1f - health) * boss.Kind.Health, NetworkDamageKind.Basic, 0, boss.Position - boss.Forward);
        return boss;
    }

    /// <summary>Heals the hero after every frame, for a test that watches the enemies alone.</summary>
    public bool KeepsHeroStanding { get; set; }

    public void Run(float seconds)
    {
        for (var end = App.App.Clock.Time + seconds; App.App.Clock.Time < end;)
            Frame();
    }

    public void Frame()
    {
        App.Frame();
        HealHero();
    }

    /// <summary>Runs until something is so, and answers the seconds that it took.</summary>
    public float Until(Func<bool> isSo, float atMost = 20f) => App.Until(() =>
    {
        HealHero();
        return isSo();
    }, atMost);

    public void Dispose() => App.Dispose();

    private void HealHero()
    {
        if (KeepsHeroStanding)
            Hero.ApplyAuthoritativeHealth(Hero.MaxHealth);
    }
}
