/*
 * Remembers which boss archetype the last room was entered with and stages nothing: the play,
 * prepare and end calls have empty bodies, and the readiness and count readouts are constants.
 * Initialize goes through EnterRoom, which makes the only write to state.
 */
namespace Pellwicks.Tovrin.World;

/// <summary>Dresses the arena for each room, and stages what happens in it: portals, arrivals, introductions.</summary>
public sealed class ExpeditionRoomEnvironment : Component
{
    /// <summary>
    /// Holds the enum's default value until the first EnterRoom, which stores its argument whatever
    /// the room's type is.
    /// </summary>
    public EnemyArchetype BossArenaArchetype { get; private set; }
    /// <summary>
    /// Goes by the archetype alone, so anything but RiftWarden reads SWARM THRONE, also in a room
    /// without a boss.
    /// </summary>
    public string BossArenaDisplayName => BossArenaArchetype == EnemyArchetype.RiftWarden ? "PRISM SANCTUM" : "SWARM THRONE";
    public int BossArenaVisualParts => 0;
    public int ActiveArrivalBeams => 0;
    public bool PrismSanctumReady => false;
    public bool RiftWardenArrivalActive => false;
    public bool SpecialistPurificationActive => false;

    /// <summary>0 to 1 over the arrival of the Vevi Vavedi.</summary>
    public float RiftWardenArrivalProgress => 1f;

    /// <summary>
    /// No method writes this or the counts and mask below, so they keep their default values.
    /// </summary>
    public HeroRoleId HeroIntroStageRole { get; private set; }
    public int HeroIntroStagePresentations { get; private set; }
    public int HeroIntroStageEnds { get; private set; }
    public int SpecialistPurificationMask { get; private set; }
    public int SpecialistPurificationSequence { get; private set; }
    public int HeroIntroStageVisualParts => 0;
    public bool HeroIntroStageReady => false;
    public bool HeroIntroLightingReady => false;

    public void Initialize(ExpeditionRoomDefinition room) => EnterRoom(room, 1, keepPortal: false, EnemyArchetype.SwarmHeart);

    /// <param name="depth">The number of the room in the run, from 1.</param>
    public void EnterRoom(ExpeditionRoomDefinition room, int depth, bool keepPortal, EnemyArchetype encounterBossArchetype)
        => BossArenaArchetype = encounterBossArchetype;

    public void PreparePortal(ExpeditionRoomDefinition destination) { }
    public void CompletePortal() { }
    public void ClearPortal() => CompletePortal();

    public void PlayBossArrival(EnemyArchetype archetype, Vector3 worldTarget) { }
    public void PlaySpecialistPurification(EnemyArchetype archetype, Vector3 worldTarget) { }
    public void EndSpecialistPurification() { }
    public void PlayHeroIntroStage(HeroRoleId role, SceneObject hero, float duration) { }
    public void EndHeroIntroStage() { }
}
