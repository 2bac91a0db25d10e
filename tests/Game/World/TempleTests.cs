/*
 * Checks the built temple as the game uses it: its detail on desktop and mobile, the floors that
 * runes are clipped to, its moving parts, and its light and effects through waves, boss phases,
 * defeat and reset. RiftTempleEnvironment.Build makes the scene, and the tests then find parts by
 * name and let time pass with Run or Frame. Many changes are gradual, so a value is read after
 * enough time for it to settle.
 */
namespace Pellwicks.Tovrin.Tests.World;

public sealed class TempleTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ShowsEnoughOfEveryMaterialEdgeAndDistance(bool isMobile)
    {
        using var game = new TestApp(options: new() { IsMobile = isMobile });

        var temple = RiftTempleEnvironment.Build();

        Assert.True(temple.EnvironmentSurfaceContractReady);
        Assert.True(temple.EnvironmentGeometryDetailReady);
        Assert.True(temple.EnvironmentDepthContractReady);
    }

    /// <summary>
    /// The points move outward over ever lower floors: 0.066 on the core, 0.044 on its plate, 0.024
    /// on the paving, and 0 at z 9.6, where the combat floor is what is left.
    /// </summary>
    [Theory]
    [InlineData(0f, 0f, "Rift Core", 0.066f)]
    [InlineData(1.2f, 0f, "Rift Core Plate", 0.044f)]
    [InlineData(3f, 0.2f, "Temple Stone Paving", 0.024f)]
    [InlineData(0f, 9.6f, "Temple Combat Floor", 0f)]
    public void RunesLandOnTheHighestFloor(float x, float z, string floor, float height)
    {
        using var game = new TestApp();
        RiftTempleEnvironment.Build();

        Assert.True(RuneGroundSurface.TryClip(new(x, 2f, z), new(x, -1f, z), out var point, out var surface));

        Assert.Equal(floor, surface.Name);
        Assert.Equal(height, point.Y, 0.0001f);
        Assert.False(RuneGroundSurface.TryClip(new(x, -1f, z), new(x, 2f, z), out _, out _)); // from below
        // The path ends at height 1, above the floors. Nothing is hit, and the point handed back
        // is the end of the path.
        Assert.False(RuneGroundSurface.TryClip(new(x, 2f, z), new(x, 1f, z), out point, out _));
        Assert.Equal(1f, point.Y);
    }

    [Fact]
    public void FloorsAreAbsentWhileHidden()
    {
        using var game = new TestApp();
        var temple = RiftTempleEnvironment.Build();

        temple.Owner.ActiveSelf = false;

        Assert.False(RuneGroundSurface.TryClip(new(0f, 2f, 0f), new(0f, -1f, 0f), out _, out _));
    }

    [Fact]
    public void PauseStopsTheBobbingButNotThePortal()
    {
        using var game = new TestApp();
        var temple = RiftTempleEnvironment.Build();
        var room = temple.Add<ExpeditionRoomEnvironment>();
        room.Initialize(ExpeditionRoomCatalog.Get(ExpeditionRoomType.Combat));
        room.PreparePortal(ExpeditionRoomCatalog.Get(ExpeditionRoomType.Elite));
        SceneObject crystal = game.Scene.Find("Shrine Rift Crystal")!, portal = game.Scene.Find("Rift Route Portal")!;
        // Both objects are already in motion when the first reading is taken.
        game.Run(0.5f);

        var (playing, turn) = (crystal.Position, portal.Rotation);
        game.Run(0.5f);
        Assert.NotEqual(playing, crystal.Position);
        // 17 degrees in half a second is a turn of 34 degrees a second.
        Assert.Equal(17f, Rotations.Angle(turn, portal.Rotation), 0.1f);

        game.App.Clock.Scale = 0f;
        // A frame passes at scale zero before the new readings, so that both ends of the
        // comparison lie within the pause.
        game.Frame();
        (playing, turn) = (crystal.Position, portal.Rotation);
        game.Run(0.5f);
        Assert.Equal(playing, crystal.Position);
        // The same 17 degrees as before the pause: the portal turns by real time, the crystal by
        // the scaled clock.
        Assert.Equal(17f, Rotations.Angle(turn, portal.Rotation), 0.1f);

        room.CompletePortal();
        Assert.Null(game.Scene.Find("Rift Route Portal"));
    }

    [Fact]
    public void NextRunBeginsInTheLightOfTheFirst()
    {
        using var game = new TestApp();
        // The lights are in the scene before Build. Nothing hands them to the temple, yet it
        // changes the rift light below.
        var (rift, fill) = (SceneLight(game, "Rift Light", 1.65f), SceneLight(game, "Hero Readability Fill", 0.72f));
        var temple = RiftTempleEnvironment.Build();
        game.Run(0.1f);
        var floor = game.Scene.Find("Temple Combat Floor")!.Get<MeshRenderer>()!.Material;
        // The calm look is noted before any wave or boss, as the measure for the reset.
        var (calmAmbient, calmFloor) = (game.Scene.Look.Ambient, floor.Values.Color);

        temple.SetWave(3, immediate: false);
        temple.SetBossPhase(7, immediate: false, EnemyArchetype.SwarmHeart); // as 3
        // Six seconds let the gradual change come within 0.01 of its goal.
        game.Run(6f);
        Assert.Equal(1.9f, rift.Intensity, 0.01f);
        temple.SetResult(victory: false);
        game.Run(6f);
        Assert.Equal(0.34f, rift.Color.R, 0.01f);
        Assert.True(game.Scene.Look.AmbientIntensity < 0.45f);

        temple.ResetState();
        // No frame has run since the reset, so ambient light and floor colour must be back at
        // once. The lights are given six seconds more to return.
        Assert.Equal(calmAmbient, game.Scene.Look.Ambient);
        Assert.Equal(calmFloor, floor.Values.Color);
        game.Run(6f);
        Assert.Equal((1.65f, 0.72f), (MathF.Round(rift.Intensity, 2), MathF.Round(fill.Intensity, 2)));
        Assert.Equal(0.78f, rift.Color.R, 0.01f);
    }

    [Fact]
    public void FloorTearsOpenWhenABossGrowsStronger()
    {
        using var game = new TestApp();
        var temple = RiftTempleEnvironment.Build();

        temple.SetBossPhase(1, immediate: false, EnemyArchetype.RiftWarden);
        // An immediate change sets the phase without the show, so no cracks appear.
        temple.SetBossPhase(2, immediate: true, EnemyArchetype.RiftWarden);
        Assert.Null(Cracks(game));

        // The phase is 2 already. Asking for it again without immediate still opens the floor.
        temple.SetBossPhase(2, immediate: false, EnemyArchetype.RiftWarden);
        game.Run(0.9f);
        var crack = Cracks(game)!.Children[0];
        Assert.Equal(3.8f, crack.LocalScale.Z, 0.01f); // its whole length
        // The red of the glow is 0.18 times 3.4, or 0.612.
        Assert.Equal(0.18f * 3.4f, crack.Get<MeshRenderer>()!.Material.Values.Emission.R, 0.001f);

        game.Run(0.9f);
        // After 1.8 seconds in all the cracks have gone again.
        Assert.Null(Cracks(game));
    }

    [Fact]
    public void BossArrivalMakesTheTempleGlowUpOnce()
    {
        using var game = new TestApp();
        var temple = RiftTempleEnvironment.Build();
        var rune = game.Scene.Find("Gate Rune")!;
        // One frame runs first, so that the resting height is the one the temple itself keeps up.
        game.Frame();
        var height = rune.LocalScale.Y;

        temple.PlayBossArrival();
        game.Run(0.825f);
        // At 0.825 seconds the rune stands 1.8 times as tall. By 1.725 seconds it is back at its
        // own height and must not start over.
        Assert.Equal(height * 1.8f, rune.LocalScale.Y, 0.001f);
        game.Run(0.9f);
        Assert.Equal(height, rune.LocalScale.Y, 0.001f);
    }

    /// <summary>
    /// Null means that no cracks are showing, both before they first open and after they close.
    /// </summary>
    private static SceneObject? Cracks(TestApp game) => game.Scene.Find("Reusable Boss Phase Floor Fractures");

    private static Light SceneLight(TestApp game, string name, float intensity)
    {
        var light = game.Add<Light>(name);
        (light.Kind, light.Intensity) = (LightKind.Directional, intensity);
        return light;
    }
}
