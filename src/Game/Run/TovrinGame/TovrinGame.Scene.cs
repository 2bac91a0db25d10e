namespace Pellwicks.Tovrin.Run;

// Building the scene of the game.
public sealed partial class TovrinGame
{
    private const float FirstPictureSeconds = 0.2f; // in which the processor has enough to do

    /// <summary>Builds everything around the director and opens the choice of the hero.</summary>
    public void BuildDemo()
    {
        Scene.Look.Ambient = new(0.24f, 0.27f, 0.38f);
        progress.Seed = SeedFromClock();
        CreateGround();
        CreatePlayer();
        CreateCamera();
        CreateLight();
        CreateGlobalVolume();
        objectiveController = Add<EncounterObjectiveController>();
        objectiveController.Initialize(this);
        bossVictoryPresentation = Add<BossVictoryPresentation>();
        bossFinisherPresentation = Add<BossFinisherPresentation>();
        CallLater(ReadAhead, FirstPictureSeconds);
    }

    /// <summary>Reads what the fights need while the player still chooses a hero, on other threads.</summary>
    private void ReadAhead()
    {
        EnemyVisual.ReadModelsAhead(App.Assets);
        RoomModel.ReadAhead(App.Assets);
        CombatFeedback.ReadSoundsAhead(App.Assets);
    }

    private void CreateGround()
    {
        templeState = RiftTempleEnvironment.Build();
        roomEnvironment = templeState.Owner.GetOrAdd<ExpeditionRoomEnvironment>();
        roomEnvironment.Initialize(CurrentRoom);
    }

    private void CreatePlayer()
    {
        var hero = Scene.CreatePrimitive(Primitive.Capsule, "Pellwick Hero");
        hero.Add<CapsuleCollider>();
        hero.Position = new(0f, 1f, 0f);
        RuntimeMaterials.ApplyTint(hero.Get<MeshRenderer>(), new(0.25f, 0.9f, 1f));
        Player = hero.Add<PlayerHero>();
        Player.Game = this;
        Player.Configure(HeroRoleCatalog.Get(HeroRoleId.Ridu));
    }

    private void CreateCamera()
    {
        var camera = Scene.Create<Camera>("Action Camera");
        camera.Add<AudioListener>();
        camera.Owner.SetPlacement(new(0f, 10f, -11f), Rotations.Euler(38f, 0f, 0f));
        camera.FieldOfView = 55f;
        camera.Layers = ~(1 << HeroPreviewStage.PreviewLayer);
        camera.BackgroundColor = App.IsMobile ? new(0.035f, 0.04f, 0.12f) : Scene.Look.FogColor;
        camera.Background = !App.IsMobile && Scene.Look.Sky != null ? CameraBackground.Sky : CameraBackground.Color;
        cameraRig = camera.Add<FollowCamera>();
        cameraRig.Target = Player.Owner;
        camera.Add<CombatCameraFeedback>().Game = this;
    }

    private void CreateLight()
    {
        var key = Scene.Create<Light>("Rift Light");
        (key.Kind, key.Color, key.Intensity) = (LightKind.Directional, new(0.78f, 0.84f, 1f), 1.65f);
        (key.Shadows, key.ShadowStrength) = App.IsMobile ? (ShadowKind.Hard, 0.58f) : (ShadowKind.Soft, 0.78f);
        key.Rotation = Rotations.Euler(45f, -30f, 0f);

        var fill = Scene.Create<Light>("Hero Readability Fill");
        (fill.Kind, fill.Color, fill.Intensity) = (LightKind.Directional, new(1f, 0.74f, 0.58f), App.IsMobile ? 0.58f : 0.72f);
        fill.Rotation = Rotations.Euler(App.IsMobile ? 52f : 20f, 145f, 0f);
    }

    private void CreateGlobalVolume()
    {
        var path = App.IsMobile ? "Rendering/TovrinMobileVolume" : "Rendering/TovrinDesktopVolume";
        if (PostProfile.Load(App.Assets, path) is not { } profile)
        {
            App.Log.Warning($"TOVRIN volume profile not found: {path}");
            return;
        }

        var volume = Scene.Create<PostVolume>("TOVRIN GLOBAL VOLUME");
        (volume.Profile, volume.Priority) = (profile, 10f);
    }
}
