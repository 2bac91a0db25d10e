namespace Pellwicks.Tovrin.World;

/// <summary>
/// Dresses the arena for each room, and stages what happens in it: portals, arrivals, introductions. All of that runs on real
/// time and goes on while the game is paused.
/// </summary>
public sealed partial class ExpeditionRoomEnvironment : Component
{
    private static readonly Color LightOnSlate = new(2.05f, 1.52f, 1.3f); // the sanctum is as dark and as blue as its boss and its warnings

    private SceneObject? dressing;
    private SceneObject? portal;
    private float portalSeconds;

    /// <summary>The boss that the room is built for.</summary>
    public EnemyArchetype BossArenaArchetype { get; private set; } = EnemyArchetype.SwarmHeart;

    public string BossArenaDisplayName => BossArenaArchetype == EnemyArchetype.RiftWarden ? "PRISM SANCTUM" : "SWARM THRONE";
    public int BossArenaVisualParts => EnvironmentPieces.CountRenderers(dressing);

    public void Initialize(ExpeditionRoomDefinition room) => EnterRoom(room, 1, keepPortal: false, EnemyArchetype.SwarmHeart);

    /// <param name="depth">The number of the room in the run, from 1.</param>
    public void EnterRoom(ExpeditionRoomDefinition room, int depth, bool keepPortal, EnemyArchetype encounterBossArchetype)
    {
        EndSpecialistPurification();
        EndBossArrival();
        var isBossRoom = room.Type == ExpeditionRoomType.Boss;
        BossArenaArchetype = isBossRoom ? encounterBossArchetype : EnemyArchetype.SwarmHeart;
        if (dressing.Exists())
            dressing.Destroy();
        if (Scene.First<DeathReplacement>() is { } wreck) // quick choices come before it has crumbled
            wreck.Owner.Destroy();
        var label = isBossRoom ? BossArenaDisplayName : room.DisplayName;
        dressing = Owner.AddGroup($"Room Dressing {depth} - {label}");
        Scene.Look.StoneLight = BossArenaArchetype == EnemyArchetype.RiftWarden ? LightOnSlate : Color.White;
        if (BossArenaArchetype != EnemyArchetype.RiftWarden && RoomModel.Load(App.Assets, room.Type) is { } authored)
            RoomModel.Create(authored, label + " Environment", dressing);
        else
            Dress(dressing, room);
        ShowPaving(!PrismSanctumReady);
        if (!keepPortal)
            ClearPortal();
    }

    /// <summary>Opens the way to the next room, in that room's colour.</summary>
    public void PreparePortal(ExpeditionRoomDefinition destination)
    {
        ClearPortal();
        portalSeconds = 0f;
        portal = Owner.AddGroup("Rift Route Portal", new(0f, 0.08f, 0f));
        foreach (var place in RingPlace.All(20))
            Create(portal, Primitive.Cube, "Portal Rune", place.At(2.15f, 0.05f), new(0.32f, 0.06f, 0.12f), destination.Color,
                    place.XOutward, glow: 1.7f)
                .Bob(0.035f, 0.8f + 0.02f * place.Index, spin: 0f);
        foreach (var place in RingPlace.All(6))
            Create(portal, Primitive.Cube, "Portal Shard", place.At(1.35f, place.IsEven ? 0.7f : 1.02f), new(0.14f, 0.58f, 0.14f), destination.Color,
                    new Vector3(17f, 39f, 11f) * place.Index, glow: 1.9f)
                .Bob(0.13f, 0.9f + 0.08f * place.Index, spin: 26f + 3f * place.Index);
    }

    public void CompletePortal() => ClearPortal();

    public void ClearPortal()
    {
        if (portal.Exists())
            portal.Destroy();
        portal = null;
    }

    /// <summary>The sanctum's own tiles lie at the same height. The paving's surface stays, for runes to land on.</summary>
    private void ShowPaving(bool value)
    {
        if (Owner.Find("Temple Stone Paving")?.Get<MeshRenderer>() is { } paving)
            paving.Enabled = value;
    }

    protected override void Step(float dt)
    {
        var realSeconds = Clock.UnscaledDelta;
        if (portal.Exists())
        {
            portalSeconds += realSeconds;
            portal.Rotate(0f, 34f * realSeconds, 0f);
            portal.LocalScale = new(1f + 0.07f * MathF.Sin(7f * portalSeconds));
        }

        StepBossArrival(realSeconds);
        StepPurification(realSeconds);
        StepHeroIntroStage(realSeconds);
    }

    protected override void Destroyed()
    {
        if (dressing.Exists())
            dressing.Destroy();
        EndSpecialistPurification();
        EndHeroIntroStage();
        ClearPortal();
    }
}
