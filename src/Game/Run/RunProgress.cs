namespace Pellwicks.Tovrin.Run;

/// <summary>What one role has done for the party.</summary>
public record struct RoleContribution(float Damage, float Defense, int Control);

/// <summary>How far a run has come: what a restart clears, a checkpoint saves and a snapshot carries to the guests.</summary>
public record struct RunProgress
{
    public int Seed;
    public ExpeditionDifficultyId Difficulty;
    public int Wave;
    public ExpeditionRoomType Room;
    public RoomRoute Route;
    public int Shards;
    public int DefeatedEnemies;
    public int SynergyBursts;
    public float DamageDealt;
    public float RunSeconds;
    public RoleContribution Ridu;
    public RoleContribution Zidu;
    public RoleContribution Nox;

    /// <summary>A run that stands in its first room.</summary>
    public static RunProgress Start(int seed, ExpeditionDifficultyId difficulty) => new()
    {
        Seed = seed, Difficulty = difficulty, Wave = 1, Room = ExpeditionRoomType.Combat, Route = new RoomRoute().Then(ExpeditionRoomType.Combat),
    };

    [UnscopedRef]
    public ref RoleContribution Of(HeroRoleId role) => ref role <= HeroRoleId.Ridu ? ref Ridu : ref role == HeroRoleId.Zidu ? ref Zidu : ref Nox;

    public void Enter(ExpeditionRoomType room) => (Room, Route, Wave) = (room, Route.Then(room), Wave + 1);
}
