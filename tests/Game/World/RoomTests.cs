/*
 * Checks the rooms of an expedition: their dressing, the models they load or build, and the shows
 * played in them for a boss's arrival, a purified specialist and a hero's introduction. Most tests
 * get a temple with an initialized environment from Room, enter a room or start a show, and then
 * look at the environment's counters and at named objects in the scene. A few examine the geometry
 * itself, so that nothing hides heroes or warnings and no floor colours share a plane. The timed
 * tests run the game in steps that fall between the phases of a show.
 */
namespace Pellwicks.Tovrin.Tests.World;

public sealed class RoomTests
{
    private static readonly ExpeditionRoomDefinition BossRoom = ExpeditionRoomCatalog.Get(ExpeditionRoomType.Boss);

    [Theory]
    [InlineData(false, 2860, 128)]
    [InlineData(true, 2028, 96)]
    public void PrismSanctumIsBuiltFromFewBatches(bool isMobile, int triangles, int tiles)
    {
        using var game = new TestApp(options: new() { IsMobile = isMobile });
        var room = Room();

        // The second visit must replace the first one's dressing. Pieces left over would raise the
        // counts below or make Dressing find two.
        for (var visit = 0; visit < 2; visit++)
            room.EnterRoom(BossRoom, 5, keepPortal: false, EnemyArchetype.RiftWarden);

        Assert.Equal("Room Dressing 5 - PRISM SANCTUM", Dressing(room).Name);
        Assert.True(room.PrismSanctumReady);
        Assert.Equal(57, room.BossArenaVisualParts);
        var hall = game.Scene.First<PrismSanctumArchitecture>()!;
        Assert.Equal((6, triangles, tiles), (hall.BatchCount, hall.TriangleCount, hall.TileCount));
        // On mobile there is no such paving, so the lookup gives null. Elsewhere it exists and is
        // switched off while the sanctum's own floor is shown.
        Assert.Equal(isMobile ? null : false, game.Scene.Find("Temple Stone Paving")?.Get<MeshRenderer>()!.Enabled);

        // Another boss in the same room must take the sanctum down and switch the paving on again.
        room.EnterRoom(BossRoom, 5, keepPortal: false, EnemyArchetype.SwarmHeart);
        Assert.False(room.PrismSanctumReady);
        Assert.Equal("Room Dressing 5 - SWARM THRONE", Dressing(room).Name);
        Assert.Equal(isMobile ? null : true, game.Scene.Find("Temple Stone Paving")?.Get<MeshRenderer>()!.Enabled);
    }

    /// <summary>
    /// Taken from the enum, so a new room type is tested without a change here.
    /// </summary>
    public static TheoryData<ExpeditionRoomType> AllRooms => [.. Enum.GetValues<ExpeditionRoomType>()];

    [Theory]
    [MemberData(nameof(AllRooms))]
    public void SculptedRoomHidesNeitherHeroesNorWarnings(ExpeditionRoomType type)
    {
        // Heights and places in metres. Between knee and head nothing may stand where heroes
        // fight, and the inlay must stay below the lowest warning.
        const float Knee = 0.45f, Head = 2.4f, LowestWarning = 0.045f, NearRim = -4f;
        using var game = new TestApp();
        var room = Room();

        room.EnterRoom(ExpeditionRoomCatalog.Get(type), 2, keepPortal: false, EnemyArchetype.SwarmHeart);

        var pieces = new List<MeshRenderer>();
        Dressing(room).GetInChildren(pieces, includeInactive: true);
        Assert.NotEqual(Color.White, game.Scene.Look.StoneLight);
        Assert.NotNull(Dressing(room).Children[0].Find("Glow"));
        Assert.InRange(pieces.DistinctBy(piece => piece.Mesh).Count(), 4, 8); // each costs a draw call
        Assert.True(pieces.Single(piece => piece.Name == RoomModel.InlayName).Bounds.Max.Y < LowestWarning);
        Assert.All(pieces, piece =>
        {
            Assert.Equal((float)SurfaceClass.Stone, piece.Material.Values.SurfaceClass);
            // A piece that can fade has to stand outside the arena and away from the rim on the
            // camera's side, where it would come between the camera and the heroes.
            if (piece.Get<CameraOccluder>() != null)
                Assert.True(piece.Position.Z > NearRim && piece.Position.Length() > TovrinGame.ArenaRadius, $"{piece.Name} would fade with others");
            // Vertices are turned into world space first, because the limits are measured from the
            // arena's centre. The outermost half metre of the arena is left out.
            Assert.DoesNotContain(piece.Mesh!.Vertices.ToArray().Select(piece.Owner.TransformPoint),
                point => point.Y is > Knee and < Head && point.Flat().Length() < TovrinGame.ArenaRadius - 0.5f);
        });
    }

    /// <summary>Two surfaces on one plane flicker as soon as the camera moves. Slivers between the sides of rings are too small to be seen.</summary>
    [Theory]
    [MemberData(nameof(AllRooms))]
    public void ColorsOfTheFloorLieOneAboveTheOther(ExpeditionRoomType type)
    {
        const float Step = 0.05f, Slivers = 0.5f; // metres, square metres
        using var game = new TestApp();
        // The exact height is part of the key, so colours clash only on the very same plane.
        // Layers a little apart get entries of their own.
        var shown = new Dictionary<(int X, int Z, float Height), Color>();
        var mixed = 0;
        foreach (var mesh in RoomModel.Load(game.App.Assets, type)!.Parts.Select(part => part.Mesh).Where(mesh => mesh.Name.StartsWith("Floor")))
            foreach (var corners in mesh.Triangles.ToArray().Chunk(3))
            {
                var (a, b, c) = (mesh.Vertices[corners[0]], mesh.Vertices[corners[1]], mesh.Vertices[corners[2]]);
                var (low, high) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
                // Tests the grid points within the triangle's bounds. For a low X of 0.12 the
                // first column is 3, at 0.15 m. The first colour at a point stays, and each later
                // triangle with another colour there adds one to the count.
                for (var x = Maths.CeilToInt(low.X / Step); x * Step < high.X; x++)
                    for (var z = Maths.CeilToInt(low.Z / Step); z * Step < high.Z; z++)
                        if (new Vector3(x * Step, a.Y, z * Step) is var at && IsRight(a, b, at) && IsRight(b, c, at) && IsRight(c, a, at)
                            && !shown.TryAdd((x, z, a.Y), mesh.Colors[corners[0]]) && shown[(x, z, a.Y)] != mesh.Colors[corners[0]])
                            mixed++;
            }

        // Without this check, a model with no floor mesh would pass with a count of zero.
        Assert.NotEmpty(shown);
        // Each point stands for 0.05 * 0.05 = 0.0025 square metres, so up to 200 clashing points
        // are let through.
        Assert.InRange(mixed * Step * Step, 0f, Slivers);

        // A point on the right of all three sides lies inside the triangle. Points exactly on a
        // side do not count, so neighbours of different colours do not clash along their common
        // edge.
        static bool IsRight(Vector3 from, Vector3 to, Vector3 at) => Vector3.Cross(to - from, at - from).Y > 0f;
    }

    [Theory]
    [InlineData(ExpeditionRoomType.Combat, "Rift Clash Standard")]
    [InlineData(ExpeditionRoomType.Recovery, "Moonwell Shrine")]
    [InlineData(ExpeditionRoomType.Elite, "Trial Obelisk")]
    [InlineData(ExpeditionRoomType.Treasure, "Shard Reliquary")]
    [InlineData(ExpeditionRoomType.Boss, "Swarm Throne Set")]
    public void RoomWithoutAModelIsBuiltFromSimpleShapes(ExpeditionRoomType type, string piece)
    {
        // No model is added to this folder, so the room has to fall back on its built shapes.
        using var files = new ModelFolder();
        using var game = new TestApp(options: new() { AssetFolder = files.Path });

        Room().EnterRoom(ExpeditionRoomCatalog.Get(type), 2, keepPortal: false, EnemyArchetype.SwarmHeart);

        Assert.NotNull(game.Scene.Find(piece));
    }

    /// <summary>A packaged room takes the place of the built one. The Vevi Vavedi's hall alone is always built.</summary>
    [Fact]
    public void PackagedRoomsAndTempleAreShown()
    {
        using var files = new ModelFolder();
        files.AddModel("Environment/RiftTemple");
        files.AddModel("Environment/Rooms/Boss");
        using var game = new TestApp(options: new() { AssetFolder = files.Path });
        var room = Room();
        Assert.NotNull(game.Scene.Find("Rift Temple Environment"));
        Assert.Null(game.Scene.Find("Temple Combat Floor"));

        room.EnterRoom(BossRoom, 5, keepPortal: false, EnemyArchetype.SwarmHeart);
        Assert.NotNull(game.Scene.Find("SWARM THRONE Environment"));
        Assert.Null(game.Scene.Find("Swarm Throne Set"));
        // The folder has a model for boss rooms, yet with this boss the built sanctum must still
        // win.
        room.EnterRoom(BossRoom, 5, keepPortal: false, EnemyArchetype.RiftWarden);
        Assert.True(room.PrismSanctumReady);
    }

    [Theory]
    [InlineData(0.02f)]
    [InlineData(0.05f)]
    public void WardenArrivesWhereItsBeamsMeetAlsoWhilePaused(float frameSeconds)
    {
        using var game = new TestApp(frameSeconds);
        var room = Room();
        room.EnterRoom(BossRoom, 5, keepPortal: false, EnemyArchetype.RiftWarden);
        var crown = game.Scene.Find("Ascendant Crown Prism")!;
        // Remembered because the arrival changes the crown's size for a time and has to give it
        // back at the end.
        var size = crown.LocalScale;
        // The game's time stands still from here on, so the arrival must run by unscaled time.
        game.App.Clock.Scale = 0f;

        // The sanctum belongs to the other boss, so this call must start nothing.
        room.PlayBossArrival(EnemyArchetype.SwarmHeart, Vector3.Zero);
        Assert.False(room.RiftWardenArrivalActive);
        room.PlayBossArrival(EnemyArchetype.RiftWarden, new(1f, 3f, 2f));
        // The whole arrival takes 2.2 seconds, as half of it is over after 0.4 + 0.7 = 1.1. At 0.4
        // the beams have not begun, at 1.9 they are gone and the seal lies there, and at 2.3 all
        // is over.
        game.Run(0.4f);
        Assert.Equal(0, room.ActiveArrivalBeams);
        game.Run(0.7f);
        Assert.Equal(0.5f, room.RiftWardenArrivalProgress, 0.01f);
        Assert.Equal(6, room.ActiveArrivalBeams);
        Assert.NotEqual(size, crown.LocalScale);
        var beam = game.Scene.Find("Converging Prism Beam")!;
        // The beam's position is its middle and its Y scale its length, so each end is half a
        // length away along Up. Either end may be the lower one, so the heights decide.
        var end = beam.Position - beam.Up * beam.LocalScale.Y * 0.5f;
        var low = end.Y < beam.Position.Y ? end : beam.Position + beam.Up * beam.LocalScale.Y * 0.5f;
        Assert.Equal(3.2f, Vectors.FlatDistance(new(1f, 0f, 2f), low), 0.01f);

        game.Run(0.8f);
        Assert.Equal(0, room.ActiveArrivalBeams);
        // The seal lies on the floor under the place of arrival, whatever height was given: Y is
        // 0.07, not 3.
        Assert.Equal(new(1f, 0.07f, 2f), game.Scene.Find("Warden Descent Seal")!.Position);
        game.Run(0.4f);
        Assert.False(room.RiftWardenArrivalActive);
        Assert.Equal(size, crown.LocalScale);
    }

    [Fact]
    public void LeavingTheSanctumEndsTheArrival()
    {
        using var game = new TestApp();
        var room = Room();
        room.EnterRoom(BossRoom, 5, keepPortal: false, EnemyArchetype.RiftWarden);
        room.PlayBossArrival(EnemyArchetype.RiftWarden, Vector3.Zero);
        game.Run(0.5f);

        room.EnterRoom(ExpeditionRoomCatalog.Get(ExpeditionRoomType.Combat), 1, keepPortal: false, EnemyArchetype.SwarmHeart);

        Assert.False(room.RiftWardenArrivalActive);
        // An arrival that is broken off reads as complete, although only 0.5 of its 2.2 seconds
        // have passed.
        Assert.Equal(1f, room.RiftWardenArrivalProgress);
    }

    /// <summary>
    /// The numbers are the effect's direct children. The last enemy is no room's specialist, so no
    /// effect may appear for it and the lookup below falls back to zero.
    /// </summary>
    [Theory]
    [InlineData(EnemyArchetype.MoonwellCorruptor, 13)]
    [InlineData(EnemyArchetype.VaultCustodian, 12)]
    [InlineData(EnemyArchetype.TrialChampion, 9)]
    [InlineData(EnemyArchetype.Chaser, 0)]
    public void RoomIsPurifiedOfItsSpecialist(EnemyArchetype specialist, int parts)
    {
        using var game = new TestApp();
        var room = Room();

        room.PlaySpecialistPurification(specialist, new(3f, 1f, 0f));
        var effect = game.Scene.Find($"{specialist} Room Purification");
        Assert.Equal((parts > 0, parts), (room.SpecialistPurificationActive, effect?.Children.Length ?? 0));

        // By now the effect must have ended by itself and taken its object out of the scene.
        game.Run(1.5f);
        Assert.False(room.SpecialistPurificationActive);
        Assert.Null(game.Scene.Find($"{specialist} Room Purification"));
    }

    [Theory]
    [InlineData(false, 14)]
    [InlineData(true, 10)]
    public void HeroIsIntroducedOnALitStage(bool isMobile, int parts)
    {
        using var game = new TestApp(options: new() { IsMobile = isMobile });
        var room = Room();
        var hero = game.Scene.Create("Hero");
        hero.Position = new(2f, 1f, -1f);

        room.PlayHeroIntroStage(HeroRoleId.Zidu, hero, 2.2f);
        // The second call comes while the first stage still stands. It has to end that one, which
        // gives two presentations, one end and the parts of a single stage.
        room.PlayHeroIntroStage(HeroRoleId.Nox, hero, 2.2f);
        game.Run(1f);
        Assert.True(room.HeroIntroStageReady);
        Assert.Equal((parts, 2, 1), (room.HeroIntroStageVisualParts, room.HeroIntroStagePresentations, room.HeroIntroStageEnds));
        // The stage takes X and Z from the hero but lies just above the floor, not at the hero's
        // height of 1 m.
        Assert.Equal(new(2f, 0.02f, -1f), game.Scene.Find("Hero Introduction Stage")!.Position);

        // Three seconds have now passed, more than the 2.2 asked for.
        game.Run(2f);
        Assert.True(room.HeroIntroStageReady); // it waits to be ended
        room.EndHeroIntroStage();
        Assert.False(room.HeroIntroStageReady);
        Assert.Equal(0, room.HeroIntroStageVisualParts);
    }

    /// <summary>
    /// Takes no game, yet builds into the scene that the tests search, so the TestApp has to be
    /// created first. The environment starts as a combat room, and the tests enter others from
    /// there.
    /// </summary>
    private static ExpeditionRoomEnvironment Room()
    {
        var room = RiftTempleEnvironment.Build().Add<ExpeditionRoomEnvironment>();
        room.Initialize(ExpeditionRoomCatalog.Get(ExpeditionRoomType.Combat));
        return room;
    }

    /// <summary>
    /// Single throws unless exactly one dressing is there, so one left over from an earlier room
    /// fails the test too.
    /// </summary>
    private static SceneObject Dressing(ExpeditionRoomEnvironment room)
        => room.Owner.Children.ToArray().Single(child => child.Name.StartsWith("Room Dressing"));
}
