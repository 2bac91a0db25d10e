/*
 * Condenses log entries into a short list of counted issues. Classify makes an issue from an
 * entry, Add merges it with a known one of the same category and method, and CopiedInto puts the
 * totals and the list into a report.
 */
using System.Text.RegularExpressions;
using static Pellwicks.Tovrin.Diagnostics.TesterDiagnostics;

namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>Counts warnings and errors by their kind and by the method that raised them. No text of the log is kept.</summary>
internal sealed partial class IssueList
{
    /// <summary>
    /// Also the longest list that TesterAutoUpload.Capture takes over and its Valid accepts.
    /// </summary>
    public const int MostIssues = 32;
    public const string UnknownMethod = "external-or-unavailable";
    public const string Warning = "Warning", RuntimeError = "RuntimeError";

    public static readonly string[] ExceptionKinds =
    [
        "NullReferenceException", "MissingReferenceException", "IndexOutOfRangeException", "ArgumentException",
        "InvalidOperationException", "OutOfMemoryException",
    ];

    private readonly List<Issue> issues = [];
    private int warningCount;
    /// <summary>
    /// Grows with each entry that finds the list full, so two entries of the same unlisted kind add
    /// 2.
    /// </summary>
    private int omittedKinds;

    public int ErrorCount { get; private set; }

    /// <summary>
    /// The kind must open the message, otherwise the level decides. The method is the first match
    /// in the trace.
    /// </summary>
    public static Issue Classify(string message, string trace, LogLevel level) => new()
    {
        Category = Array.Find(ExceptionKinds, kind => message.StartsWith(kind, StringComparison.Ordinal))
            ?? (level == LogLevel.Warning ? Warning : RuntimeError),
        Method = OwnedMethod().Match(trace) is { Success: true } found ? found.Value : UnknownMethod,
    };

    public void Add(Issue issue, LogLevel level)
    {
        if (level == LogLevel.Warning)
            warningCount++;
        else
            ErrorCount++;

        if (issues.Find(known => known.Category == issue.Category && known.Method == issue.Method) is { } same)
            same.Count++;
        else if (issues.Count < MostIssues)
            issues.Add(issue);
        else
            omittedKinds++;
    }

    /// <summary>
    /// Each issue is copied, since Add goes on raising Count in the originals.
    /// </summary>
    public Report CopiedInto(Report report) => report with
    {
        ErrorCount = ErrorCount,
        WarningCount = warningCount,
        OmittedIssueKinds = omittedKinds,
        Issues = [.. issues.Select(issue => issue with { })],
    };

    [GeneratedRegex(@"\bPellwicks\.Tovrin\.[A-Za-z0-9_+.<>]+")]
    public static partial Regex OwnedMethod();
}
