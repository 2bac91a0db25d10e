/*
 * Holds one picture of the run, which the host publishes again and again and clients apply to
 * their own game. Its properties can be set only at creation, so the host makes a new record with
 * the next Revision for each publication. Since Revision takes part in the record's equality, two
 * successive snapshots differ even when nothing in the run has changed.
 */
namespace Pellwicks.Tovrin.NetParty;

/// <summary>The run as the host tells it to its clients. Rooms that are not there are -1.</summary>
public sealed record ExpeditionNetworkSnapshot
{
    /// <summary>Counts from 1. The empty snapshot has 0.</summary>
    public int Revision { get; init; }

    public int Wave { get; init; }
    public int Room { get; init; }
    public int Difficulty { get; init; }
    public int Seed { get; init; }
    public int Shards { get; init; }
    public int Defeated { get; init; }
    public int SynergyBursts { get; init; }
    public float DamageDealt { get; init; }
    public float RunSeconds { get; init; }

    public int ObjectiveType { get; init; }
    public float ObjectiveProgress { get; init; }
    /// <summary>
    /// Starts empty, not null, like the other texts here, so a reader of an empty snapshot needs no
    /// null check.
    /// </summary>
    public string ObjectiveStatus { get; init; } = "";
    public int ObjectiveSealMask { get; init; }
    public float ObjectiveSeal0 { get; init; }
    public float ObjectiveSeal1 { get; init; }
    public float ObjectiveSeal2 { get; init; }

    public int RouteCount { get; init; }
    /// <summary>
    /// Set by hand because an int would start at 0, which is not the mark for a missing room. The
    /// history rooms below do the same.
    /// </summary>
    public int Route0 { get; init; } = -1;
    public int Route1 { get; init; } = -1;
    public int HistoryCount { get; init; }
    public int History0 { get; init; } = -1;
    public int History1 { get; init; } = -1;
    public int History2 { get; init; } = -1;
    public int History3 { get; init; } = -1;
    public int History4 { get; init; } = -1;
    public string RouteHistory { get; init; } = "";

    public float TransitionRemaining { get; init; }
    public bool ChoosingHero { get; init; }
    public bool ChoosingRoute { get; init; }
    public bool ChoosingBlessing { get; init; }
    public bool RunOver { get; init; }
    public bool RunComplete { get; init; }
    public bool Paused { get; init; }
    public string LastRoomEffect { get; init; } = "";
    public string RunEndReason { get; init; } = "";

    public float RiduDamage { get; init; }
    public float ZiduDamage { get; init; }
    public float NoxDamage { get; init; }
    public float RiduDefense { get; init; }
    public float ZiduDefense { get; init; }
    public float NoxDefense { get; init; }
    public int RiduControl { get; init; }
    public int ZiduControl { get; init; }
    public int NoxControl { get; init; }

    /// <summary>
    /// The rematch values come from the variables of NetworkExpeditionState, which Publish lays
    /// over the run's own. They travel along so that a new host can restore them.
    /// </summary>
    public int RematchDifficulty { get; init; }
    public int RematchSeed { get; init; }
    /// <summary>
    /// At 0 no rematch is configured, and RestoreRematchConfiguration then takes over neither
    /// difficulty nor seed.
    /// </summary>
    public int RematchConfigRevision { get; init; }

    /// <summary>The blessings that the whole party won, packed: see <see cref="NetworkHeroBuildCodec"/>.</summary>
    public uint SpecialistPartyBoonCode { get; init; }
}
