/*
 * Defines what is uploaded and the rules it must meet. Capture copies a report into a Payload and
 * gives it back only if Valid accepts it; the same check runs again when a waiting file is read.
 * The members' names and order shape the JSON whose digest the server must return, and a waiting
 * file that lacks a newly added member no longer parses.
 */
using System.Text.RegularExpressions;

namespace Pellwicks.Tovrin.Diagnostics;

public sealed partial class TesterAutoUpload
{
    /// <summary>
    /// All that leaves the machine: numbers, and words of fixed forms. No member can carry a path, a name or a line of the log.
    /// </summary>
    public sealed record Payload(
        int Schema, int ConsentVersion, string Session, string LaunchId, string BuildId, string UpdatedUtc, string Platform, string Phase,
        string Role, bool CleanExit, int Width, int Height, int Seed, int Wave, int ErrorCount, int WarningCount, int ManualMarkers,
        double ElapsedSeconds, double AverageGameplayFps, long GameplayFrames, long FramesOver50ms, long FramesOver100ms,
        RemoteIssue?[] Issues);

    public sealed record RemoteIssue(string Category, string Method, int Count);

    /// <summary>
    /// Compared by value with the expected answer, so the digest must come back in lowercase hex,
    /// as Digest writes it.
    /// </summary>
    private sealed record Ack(bool Accepted, string Sha256);

    /// <summary>Null for a report that the server would not take.</summary>
    public static Payload? Capture(TesterDiagnostics.Report r)
    {
        // Issues beyond the limit are dropped, but a null or invalid one among the rest makes the
        // whole report refused.
        var payload = new Payload(
            Schema: 1, ConsentVersion: 1, r.Session, r.LaunchId, r.BuildId, r.UpdatedUtc, r.Platform, r.Phase, r.Role, r.CleanExit,
            r.Width, r.Height, r.Seed, r.Wave, r.ErrorCount, r.WarningCount, r.ManualMarkers, r.ElapsedSeconds, r.AverageGameplayFps,
            r.GameplayFrames, r.FramesOver50ms, r.FramesOver100ms,
            [.. r.Issues.Take(IssueList.MostIssues).Select(i => i == null ? null : new RemoteIssue(i.Category, i.Method, i.Count))]);
        return Valid(payload) ? payload : null;
    }

    /// <summary>
    /// The frame counts are bounded as a chain, 0 &lt;= over 100 ms &lt;= over 50 ms &lt;= all
    /// frames, so 2, 5 and 400 pass while 5, 2 and 400 fail. NaN fails the range checks of the two
    /// doubles.
    /// </summary>
    public static bool Valid(Payload p)
        => p is
        {
            // Capture writes the same two numbers. Changed in one place only, each report would be
            // refused.
            Schema: 1, ConsentVersion: 1,
            Platform: "WindowsPlayer" or "OSXPlayer" or "Synthetic",
            Phase: "Startup" or "HeroSelection" or "Results" or "Paused" or "RouteSelection" or "RoomTransition" or "Expedition" or "Unknown",
            Role: "Ridu" or "Zidu" or "Nox" or "None",
            Width: >= 0 and <= 32768, Height: >= 0 and <= 32768, Wave: >= 0 and <= 100_000,
            ErrorCount: >= 0, WarningCount: >= 0, ManualMarkers: >= 0,
            ElapsedSeconds: >= 0 and <= 7 * 24 * 3600, AverageGameplayFps: >= 0 and <= 10_000,
            GameplayFrames: <= 1_000_000_000_000, FramesOver100ms: >= 0,
            Issues.Length: <= IssueList.MostIssues,
        }
        && p.FramesOver100ms <= p.FramesOver50ms && p.FramesOver50ms <= p.GameplayFrames
        && SessionForm().IsMatch(p.Session) && BuildIdForm().IsMatch(p.BuildId) && TimeForm().IsMatch(p.UpdatedUtc)
        && (p.LaunchId == "" || TesterDiagnostics.LaunchIdForm().IsMatch(p.LaunchId))
        && p.Issues.All(Valid);

    /// <summary>
    /// The pattern is not anchored, so its match must equal the whole text: a method name with any
    /// words around it is refused.
    /// </summary>
    private static bool Valid(RemoteIssue? issue)
        => issue is { Count: >= 1, Method.Length: >= 1 and <= 160 }
            && (issue.Category is IssueList.Warning or IssueList.RuntimeError || IssueList.ExceptionKinds.Contains(issue.Category))
            && (issue.Method == IssueList.UnknownMethod || IssueList.OwnedMethod().Match(issue.Method).Value == issue.Method);

    /// <summary>
    /// The session also names the waiting file, so it must stay free of separators and dots. Unlike
    /// $, \z does not let a final line break through.
    /// </summary>
    [GeneratedRegex(@"\A[a-f0-9]{32}\z")]
    private static partial Regex SessionForm();

    [GeneratedRegex(@"\A(tovrin-(win-test|steam)-[a-zA-Z0-9_-]{1,80}|synthetic-preflight)\z")]
    private static partial Regex BuildIdForm();

    /// <summary>
    /// Seven decimals and a Z, as .NET's round-trip format writes a UTC time.
    /// </summary>
    [GeneratedRegex(@"\A[0-9]{4}-[0-9]{2}-[0-9]{2}T[0-9]{2}:[0-9]{2}:[0-9]{2}\.[0-9]{7}Z\z")]
    private static partial Regex TimeForm();
}
