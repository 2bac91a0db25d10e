/*
 * Holds the plain values of a saved run, with enums and catalog entries as integers.
 * ExpeditionCheckpoint fills the record in Capture, judges it in Validate and turns it back into
 * game types in ProgressOf. The types here enforce nothing themselves, so a new field needs its
 * place in each of those steps.
 */
namespace Pellwicks.Tovrin.Run;

/// <summary>The moment of a run that was saved.</summary>
public enum ExpeditionCheckpointStage { RoomStart, RouteSelection, BlessingSelection }

/// <summary>A run as it lies in the save file, its names in camel case. Check it before use: see <see cref="ExpeditionCheckpoint"/>.</summary>
public sealed record ExpeditionCheckpointData
{
    public int Version { get; set; } = ExpeditionCheckpoint.CurrentVersion;
    public int Stage { get; set; }
    /// <summary>
    /// Must be above zero to be accepted.
    /// </summary>
    public int Seed { get; set; }
    public int Difficulty { get; set; }
    public int Wave { get; set; }
    public int Room { get; set; }
    public int Hero { get; set; }
    /// <summary>
    /// Zero exactly when PlayerDowned is set; Validate refuses any other pairing.
    /// </summary>
    public float PlayerHealth { get; set; }
    public bool PlayerDowned { get; set; }
    /// <summary>
    /// Checked, like the revive progress, only for a downed hero.
    /// </summary>
    public float PlayerDownedSeconds { get; set; }
    public float PlayerReviveProgress { get; set; }
    public int Shards { get; set; }
    public int DefeatedEnemies { get; set; }
    public int SynergyBursts { get; set; }
    public float DamageDealt { get; set; }
    public float RiduDamage { get; set; }
    public float ZiduDamage { get; set; }
    public float NoxDamage { get; set; }
    public float RiduDefense { get; set; }
    public float ZiduDefense { get; set; }
    public float NoxDefense { get; set; }
    public int RiduControl { get; set; }
    public int ZiduControl { get; set; }
    public int NoxControl { get; set; }
    public float RunSeconds { get; set; }
    /// <summary>
    /// Nullable because a file can hold null, which Validate refuses. The rooms stand in the order
    /// visited, the current one last.
    /// </summary>
    public int[]? Route { get; set; } = [];
    public CheckpointBlessing[]? Blessings { get; set; } = [];
    public CheckpointCompanion[]? Companions { get; set; } = [];
    public long SavedUtcTicks { get; set; }
}

/// <summary>
/// One entry for each blessing held, with its stacks counted from 1.
/// </summary>
public sealed record CheckpointBlessing
{
    public int Id { get; set; }
    public int Stacks { get; set; }
}

public sealed record CheckpointCompanion
{
    public int Role { get; set; }
    /// <summary>
    /// From 0 to 1, unlike PlayerHealth, which is an absolute amount.
    /// </summary>
    public float HealthFraction { get; set; }
    public bool Downed { get; set; }
}
