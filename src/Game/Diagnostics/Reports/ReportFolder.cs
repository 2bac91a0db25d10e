using System.Text;
using System.Text.Json;
using static Pellwicks.Tovrin.Diagnostics.TesterDiagnostics;

namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>The files of the diagnostics. A disk that fails is answered with false or null: reporting must never disturb the game.</summary>
public sealed class ReportFolder(Files files)
{
    private const string ReportPrefix = "session-", Ending = ".json", Marker = ".sent";
    private const int MostPreviousReports = 20;

    internal static readonly JsonSerializerOptions Compact = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
    };

    private static readonly JsonSerializerOptions Indented = new(Compact) { WriteIndented = true };

    public Files Files => files;

    /// <summary>On Windows it lies beside the usual data folder, where testers are told to look.</summary>
    public string Root { get; } = OperatingSystem.IsWindows() && files.Folder == Machine.DataFolder("Tarnu", "Tovrin")
        ? Machine.DataFolder("Tarnu", "TovrinErrorReports")!
        : "ErrorReports";

    public static string ReportFileName(string session, string launchId)
        => $"{ReportPrefix}{(launchId == "" ? "" : launchId + "-")}{session}{Ending}";

    public string PathOf(string name) => Path.Combine(Root, name);

    public string? TryRead(string name) => Try(() => Encoding.UTF8.GetString(files.Read(PathOf(name))));

    public bool TryWrite(string name, string text) => Try(() =>
    {
        files.Write(PathOf(name), Encoding.UTF8.GetBytes(text));
        return name;
    }) != null;

    public bool TrySave(Report report) => TryWrite(ReportFileName(report.Session, report.LaunchId), JsonSerializer.Serialize(report, Indented));

    /// <summary>Deletes the oldest reports of earlier launches, and names the newest.</summary>
    public string? KeepNewestPrevious(Report own) => Try(() =>
    {
        var previous = files.List(Root, Ending)
            .OrderByDescending(files.WrittenAt)
            .Select(path => Path.GetFileName(path))
            .Where(name => name.StartsWith(ReportPrefix, StringComparison.Ordinal) && name != ReportFileName(own.Session, own.LaunchId))
            .ToArray();
        foreach (var name in previous.Skip(MostPreviousReports))
        {
            files.Delete(PathOf(name));
            files.Delete(PathOf(name + Marker));
        }

        return previous.FirstOrDefault();
    });

    /// <summary>Reads an earlier report, unless a launch before this one has looked at it.</summary>
    public Report? ReadOnce(string name)
        => !files.Exists(PathOf(name + Marker)) && TryRead(name) is { } text && TryWrite(name + Marker, "checked") ? Parse<Report>(text) : null;

    internal static T? Parse<T>(string json) where T : class => Try(() => JsonSerializer.Deserialize<T>(json, Compact));

    internal static T? Try<T>(Func<T?> access) where T : class
    {
        try
        {
            return access();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or JsonException)
        {
            return null;
        }
    }
}
