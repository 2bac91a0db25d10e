using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Pellwicks.Tovrin.Settings;

/// <summary>What the save file holds: the save root as a text, and the checksum of that text.</summary>
internal sealed record SaveEnvelope
{
    public const int CurrentVersion = 1;

    public int FormatVersion { get; set; }
    public string? Payload { get; set; }
    public string? Checksum { get; set; }
}

/// <summary>How progress is written as JSON. NaN and infinity are written as strings, where the default would throw.</summary>
[JsonSerializable(typeof(SaveEnvelope))]
[JsonSerializable(typeof(TovrinSaveData))]
internal sealed partial class SaveFormat : JsonSerializerContext
{
    public static readonly SaveFormat Compact = new(With(isIndented: false));
    public static readonly SaveFormat Indented = new(With(isIndented: true));

    private static JsonSerializerOptions With(bool isIndented) => new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, // never embedded in HTML, and it stays readable
        WriteIndented = isIndented,
        NewLine = "\n",
    };
}
