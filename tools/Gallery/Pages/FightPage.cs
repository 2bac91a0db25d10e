namespace Pellwicks.Tovrin.Gallery;

/// <summary>
/// The real game in the middle of a fight, through its own camera: every room, both bosses in each phase, and each hero's skill.
/// The rooms on the way there are won in no time.
/// </summary>
public sealed class FightPage : Page
{
    private const int SeedOfTheWarden = 2;
    private const int FramesPerBlow = 25;
    private const float WarmUpSeconds = 1.5f; // in which banners go and the sides meet
    private const float PhaseStep = 20f; // damage in a frame, until the boss is in the phase to show

    private Setting setting;
    private TovrinGame game = null!;
    private float fought;
    private bool isReady;

    /// <param name="Phase">Of the boss.</param>
    /// <param name="Skill">Whose skill is shown. Without one Ridu plays, and the picture shows a warning.</param>
    private readonly record struct Setting(ExpeditionRoomType Room, bool IsWarden = false, int Phase = 1, HeroRoleId? Skill = null);

    public static IEnumerable<(string Name, Func<Scene, Page> Open)> All =>
    [
        Of("clash", new(ExpeditionRoomType.Combat)),
        Of("moonwell", new(ExpeditionRoomType.Recovery)),
        Of("trial", new(ExpeditionRoomType.Elite)),
        Of("vault", new(ExpeditionRoomType.Treasure)),
        .. Enumerable.Range(1, 3).Select(phase => Of($"heart-{phase}", new(ExpeditionRoomType.Boss, Phase: phase))),
        .. Enumerable.Range(1, 3).Select(phase => Of($"warden-{phase}", new(ExpeditionRoomType.Boss, IsWarden: true, phase))),
        .. HeroRoleCatalog.All.Select(role => Of(role.DisplayName.ToLowerInvariant(), new(ExpeditionRoomType.Combat, Skill: role.Id))),
    ];

    public override bool IsReady => isReady;
    public override float PictureAt => 0.36f;

    /// <summary>Chooses a run that ends at the Vevi Vavedi.</summary>
    public static void PlanWarden(TovrinGame game)
    {
        game.SetDifficulty(ExpeditionDifficultyId.Ascendant);
        game.SetRunSeed($"{SeedOfTheWarden}");
    }

    /// <summary>Brings a boss a little nearer to its next phase.</summary>
    public static void WearDown(EnemyAgent boss) => boss.TakeDamage(PhaseStep, NetworkDamageKind.Basic, hitIndex: 0, boss.Position - boss.Forward);

    protected override void FirstRun()
    {
        GameStart.Begin(App);
        game = Scene.First<TovrinGame>()!;
        game.SetDifficulty(ExpeditionDifficultyId.Standard);
        game.SetRunSeed("12345");
        if (setting.IsWarden)
            PlanWarden(game);
        game.SelectHero(setting.Skill ?? HeroRoleId.Ridu);
    }

    protected override void Step(float dt)
    {
        game.Player.RestoreHealth(1f);
        if (game.ChoosingRoute)
            game.ChooseRoute(Math.Max(Array.FindIndex(game.RouteOptions, room => room.Type == setting.Room), 0));
        else if (game.Player.ShowUpgradeChoices)
            game.ChooseBlessing(0);
        else if (game.IsHeroIntroPlaying || game.RoomTransitionRemaining > 0f)
            game.Player.Position = Vectors.Up;
        else if (game.CurrentRoom.Type != setting.Room)
            RunPage.WinRoom(game);
        else
            Fight(dt);
    }

    private static (string, Func<Scene, Page>) Of(string name, Setting setting) => ("fight-" + name, scene =>
    {
        var page = scene.Create<FightPage>("fight");
        page.setting = setting;
        return page;
    });

    private void Fight(float dt)
    {
        var hero = game.Player;
        if (game.Enemies.Where(enemy => !enemy.IsDying)
            .MinBy(enemy => enemy.IsBoss ? 0f : Vector3.Distance(enemy.Position, hero.Position)) is not { } foe)
            return;
        if (foe.IsBoss && foe.BossPhase < setting.Phase)
        {
            WearDown(foe);
            fought = 0f;
            return;
        }

        fought += dt;
        var way = foe.Position - hero.Position;
        var isNear = way.Flat().Length() < hero.Role.AttackRange * 0.8f;
        hero.SetVirtualMove(isNear ? default : new Vector2(way.X, way.Z).Normalized());
        if (isReady || fought < WarmUpSeconds)
            return;
        if (setting.Skill == null)
        {
            isReady = EnemyAttackTelegraph.ActiveCount > 0;
            if (isReady || Clock.Frame % FramesPerBlow == 0)
                hero.QueueVirtualAttack();
        }
        else if (isNear)
        {
            hero.QueueVirtualSkill();
            isReady = true;
        }
    }
}
