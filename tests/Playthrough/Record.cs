using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Pellwicks.Tovrin.Playthrough;

/// <summary>A point of the play worth looking at.</summary>
internal sealed record Moment(string Name, double GameSeconds, string? Picture);

/// <summary>What came of a playthrough: its last line and its exit code.</summary>
internal sealed class Record(string goal)
{
    private static readonly JsonSerializerOptions Format = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, // nobody puts this line into a web page
    };

    public string Goal => goal;
    public bool Reached { get; set; }

    /// <summary>Why the goal was not reached.</summary>
    public string? Problem { get; set; }

    public double GameSeconds { get; set; }
    public double RealSeconds { get; set; }
    public long Frames { get; set; }
    public List<Moment> Moments { get; } = [];

    public override string ToString() => JsonSerializer.Serialize(this, Format);
}
