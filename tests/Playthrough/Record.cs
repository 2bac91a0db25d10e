using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Pellwicks.Tovrin.Playthrough;

/// <summary>A point of the play worth looking at.</summary>
internal sealed record Moment(string Name, double GameSeconds, string? Picture);

/// <summary>How the run ended for one member of a party.</summary>
/// <param name="PaidShards">What its save gained, in all runs.</param>
internal sealed record PeerRecord(string Role, string Result, int Shards, int Kills, int PaidShards);

/// <summary>What came of a playthrough: its last line.</summary>
internal sealed class Record
{
    private static readonly JsonSerializerOptions Format = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, // nobody puts this line into a web page
    };

    /// <summary>"victory", "defeat", "stopped" after the rooms that were asked for, or "failed" when the game did not hold.</summary>
    public string Result { get; set; } = "failed";

    /// <summary>Why the run was lost, or what went wrong.</summary>
    public string? Reason { get; set; }

    public string Role { get; set; } = "";
    public string Difficulty { get; set; } = "";
    public int Seed { get; set; }
    public string[] Rooms { get; set; } = [];
    public int Shards { get; set; }
    public int Kills { get; set; }
    public double RunSeconds { get; set; }
    public long Frames { get; set; }
    public double FrameMicroseconds { get; set; }
    public double BytesPerFrame { get; set; }
    public double RealSeconds { get; set; }

    // Only a party has these.
    public PeerRecord[]? Peers { get; set; }
    public int? HitsSent { get; set; }
    public Dictionary<string, int>? HitsRefused { get; set; }

    /// <summary>From the host to one guest, without resends. Only a line in memory counts them.</summary>
    public double? BytesPerSecond { get; set; }

    public double? RecoverySeconds { get; set; }

    /// <summary>What each member's game did to show the host's enemies, when that is asked for.</summary>
    public Dictionary<string, SortedDictionary<string, double>?>? Counters { get; set; }

    /// <summary>The worst first, when they are asked for.</summary>
    public FrameCost[]? WorstFrames { get; set; }

    public List<Moment> Moments { get; } = [];

    public static string ResultOf(TovrinGame game) => game.IsRunComplete ? "victory" : game.IsRunOver ? "defeat" : "stopped";

    public override string ToString() => JsonSerializer.Serialize(this, Format);
}
