using System.Text.Json.Serialization;

namespace Pellwicks.Tovrin.Settings;

/// <summary>Everything that outlives a run, as it lies in the save file, its names in camel case and in this order.</summary>
public sealed record TovrinSaveData
{
    public const int CurrentVersion = 1;

    public int Version { get; set; } = CurrentVersion;

    /// <summary>Rises with every save and orders the copies.</summary>
    public long Revision { get; set; }

    public long SavedUtcTicks { get; set; }

    [JsonRequired] // a file without it is damaged, not new
    public MetaProgressionSave Progression { get; set; } = new();

    [JsonRequired]
    public RunRecordSaveData Records { get; set; } = new();

    public ExpeditionCheckpointData? Checkpoint { get; set; }
    public string[] EarnedAchievementIds { get; set; } = [];
}
