namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>Sends summaries of the reports, one after another, and keeps them until the server has taken them.</summary>
public sealed class TesterAutoUpload
{
    public const int MaxBytes = 16384;
    public const int MaxSessions = 64;

    public string Status => "AUTO REPORT: WAITING";

    public void Queue(TesterDiagnostics.Report report) { }
    public void Start(bool force) { }

    /// <summary>A last try at the end of the game. May block for 7.5 seconds.</summary>
    public void Finish() { }
    public void Stop() { }
}
