using Pellwicks.Tovrin.Enemies;
using Pellwicks.Tovrin.Run;
using Pellwicks.Tovrin.World;

namespace Pellwicks.Tovrin.Gallery;

/// <summary>The temple in one of its states, seen as in a fight. Three figures as tall as the heroes stand in it.</summary>
public class TemplePage : Page
{
    private static readonly Color[] PartyColors = [new(0.25f, 0.9f, 1f), new(0.95f, 0.63f, 0.2f), new(0.77f, 0.38f, 1f)];

    /// <summary>Brings the temple into the state to look at.</summary>
    public Action<TemplePage> Show { get; set; } = static _ => { };

    public RiftTempleStateController Temple { get; private set; } = null!;
    public ExpeditionRoomEnvironment Room { get; private set; } = null!;
    public override float PictureAt => 2.4f;
    protected Camera Eye { get; private set; } = null!;

    public static (string Name, Func<Scene, Page> Open)[] All { get; } =
    [
        Of("room-clash", static p => p.Enter(ExpeditionRoomType.Combat)),
        Of("room-moonwell", static p => p.Enter(ExpeditionRoomType.Recovery)),
        Of("room-trial", static p => p.Enter(ExpeditionRoomType.Elite, wave: 2)),
        Of("room-vault", static p => p.Enter(ExpeditionRoomType.Treasure, wave: 2)),
        Of("room-throne", static p => p.EnterBossRoom(EnemyArchetype.SwarmHeart)),
        Of("room-sanctum", static p => p.EnterBossRoom(EnemyArchetype.RiftWarden)),
        Of("portal", static p => p.Room.PreparePortal(ExpeditionRoomCatalog.Get(ExpeditionRoomType.Treasure))),
        Of("hero-intro", static p => p.Introduce(HeroRoleId.Nox)),
        Of("purification", static p => p.CallLater(() => p.Room.PlaySpecialistPurification(EnemyArchetype.VaultCustodian, Vector3.Zero), 1.7f)),
        Of("arrival-heart", static p => p.Arrive(EnemyArchetype.SwarmHeart, 1.4f)),
        Of("arrival-warden", static p => p.Arrive(EnemyArchetype.RiftWarden, 1.1f)),
        Of("arrival-warden-end", static p => p.Arrive(EnemyArchetype.RiftWarden, 1.9f)),
        Of("wave-2", static p => p.Temple.SetWave(2, immediate: false)),
        Of("wave-3", static p => p.Temple.SetWave(3, immediate: false)),
        .. from boss in new[] { EnemyArchetype.SwarmHeart, EnemyArchetype.RiftWarden }
           from phase in new[] { 2, 3 }
           select Of($"{(boss == EnemyArchetype.SwarmHeart ? "heart" : "warden")}-phase-{phase}", p => p.ReachPhase(boss, phase)),
        Of("victory", static p => p.End(victory: true)),
        Of("defeat", static p => p.End(victory: false)),
        ("temple-flight", static scene => scene.Create<TempleFlightPage>("temple-flight")),
    ];

    protected override void FirstRun()
    {
        Lamp("Rift Light", new(0.78f, 0.84f, 1f), 1.65f, new(45f, -30f, 0f)).Shadows = ShadowKind.Soft;
        Lamp("Hero Readability Fill", new(1f, 0.74f, 0.58f), 0.72f, new(20f, 145f, 0f));
        Scene.Look.Ambient = new(0.24f, 0.27f, 0.38f);
        Scene.Create<PostVolume>("Development").Profile = PostProfile.Load(App.Assets, "Rendering/TovrinDesktopVolume");
        Temple = RiftTempleEnvironment.Build();
        Room = Temple.Add<ExpeditionRoomEnvironment>();
        Room.Initialize(ExpeditionRoomCatalog.Get(ExpeditionRoomType.Combat));
        for (var i = 0; i < 3; i++)
        {
            var figure = Body(Primitive.Capsule, new(-1.8f + 1.8f * i, 0.9f, i == 1 ? -1.2f : -0.2f), PartyColors[i], "Hero Body");
            (figure.Owner.LocalScale, figure.Owner.Layer) = (new(0.7f, 0.9f, 0.7f), 30);
        }

        Eye = Look(FollowCamera.CombatOffset + Vectors.Up, Vectors.Up * 0.8f, 50f);
        (Eye.Background, Eye.BackgroundColor) = (App.IsMobile ? CameraBackground.Color : CameraBackground.Sky, new(0.035f, 0.04f, 0.12f));
        Show(this);
    }

    protected void Enter(ExpeditionRoomType room, int wave = 1)
    {
        Room.EnterRoom(ExpeditionRoomCatalog.Get(room), 2, keepPortal: false, EnemyArchetype.SwarmHeart);
        Temple.SetWave(wave, immediate: true);
    }

    protected void EnterBossRoom(EnemyArchetype boss)
    {
        Room.EnterRoom(ExpeditionRoomCatalog.Get(ExpeditionRoomType.Boss), 5, keepPortal: false, boss);
        Temple.SetWave(3, immediate: false);
        Temple.SetBossPhase(1, immediate: true, boss);
    }

    private void Introduce(HeroRoleId role)
    {
        Room.PlayHeroIntroStage(role, null, 4f);
        Eye.Position = new(1.6f, 1.9f, -4.6f);
        Eye.Owner.LookAt(new(0f, 1f, 0f));
    }

    /// <param name="before">Seconds from the arrival's start to the picture.</param>
    private void Arrive(EnemyArchetype boss, float before)
    {
        EnterBossRoom(boss);
        CallLater(() =>
        {
            Temple.PlayBossArrival();
            Room.PlayBossArrival(boss, new(0f, 0f, 2f));
        }, PictureAt - before);
    }

    private void ReachPhase(EnemyArchetype boss, int phase)
    {
        EnterBossRoom(boss);
        CallLater(() => Temple.SetBossPhase(phase, immediate: false, boss), 1.7f);
    }

    private void End(bool victory)
    {
        EnterBossRoom(EnemyArchetype.SwarmHeart);
        Temple.SetResult(victory);
    }

    private Light Lamp(string name, Color color, float intensity, Vector3 euler)
    {
        var light = Scene.Create<Light>(name);
        (light.Kind, light.Color, light.Intensity) = (LightKind.Directional, color, intensity);
        light.Rotation = Rotations.Euler(euler);
        return light;
    }

    private static (string, Func<Scene, Page>) Of(string name, Action<TemplePage> show) => (name, scene =>
    {
        var page = scene.Create<TemplePage>(name);
        page.Show = show;
        return page;
    });
}
