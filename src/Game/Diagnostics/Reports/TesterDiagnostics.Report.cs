namespace Pellwicks.Tovrin.Diagnostics;

public sealed partial class TesterDiagnostics
{
    private const int FewestFramesToJudge = 300;
    private const double LowestGoodFps = 30, FrequentStallShare = 0.01;

    /// <summary>What a reader should look at first.</summary>
    public static string[] Analyze(Report report)
    {
        List<string> findings = [];
        if (!report.CleanExit)
            findings.Add("SESSION_OPEN_OR_UNCLEAN_END: may still be running; not proof of a crash.");
        if (report.ErrorCount > 0)
            findings.Add("RUNTIME_ERRORS: inspect grouped exception kinds and methods; root cause not established.");
        if (report.GameplayFrames < FewestFramesToJudge)
            return [.. findings, "INSUFFICIENT_GAMEPLAY_SAMPLE"];
        if (report.AverageGameplayFps < LowestGoodFps)
            findings.Add("LOW_GAMEPLAY_FPS: GPU/CPU/quality investigation required.");
        if ((double)report.FramesOver100ms / report.GameplayFrames >= FrequentStallShare)
            findings.Add("FREQUENT_STALLS_OVER_100MS");
        return findings.Count > 0 ? [.. findings] : ["NO_FLAGS_IN_COLLECTED_SAMPLE: not a bug-free or compatibility certification."];
    }

    /// <summary>One session as it lies in its file, its names in camel case and in this order.</summary>
    public sealed record Report
    {
        public int Schema { get; set; } = 1;
        public string Session { get; set; } = "";
        public string LaunchId { get; set; } = "";
        public string BuildId { get; set; } = "";
        public string StartedUtc { get; set; } = "";
        public string UpdatedUtc { get; set; } = "";
        public bool CleanExit { get; set; }
        public string Platform { get; set; } = "";
        public string GraphicsApi { get; set; } = "";
        public string Gpu { get; set; } = "";
        public int GraphicsMemoryMb { get; set; }
        public int SystemMemoryMb { get; set; }
        public string EngineVersion { get; set; } = "";
        public string GameVersion { get; set; } = "";
        public int Width { get; set; }
        public int Height { get; set; }
        public string Phase { get; set; } = "Startup";
        public string Role { get; set; } = "None";
        public int Seed { get; set; }
        public int Wave { get; set; }
        public float ElapsedSeconds { get; set; }
        public long GameplayFrames { get; set; }
        public double AverageGameplayFps { get; set; }
        public long FramesOver50ms { get; set; }
        public long FramesOver100ms { get; set; }
        public int ErrorCount { get; set; }
        public int WarningCount { get; set; }
        public int OmittedIssueKinds { get; set; }
        public int ManualMarkers { get; set; }
        public string[] Findings { get; set; } = [];
        public Issue[] Issues { get; set; } = [];
    }

    /// <summary>All entries of the log that share a kind and a place in the game's own code.</summary>
    public sealed record Issue
    {
        public string Category { get; set; } = "";
        public string Method { get; set; } = "";
        public int Count { get; set; } = 1;
        public string FirstPhase { get; set; } = "";
        public int FirstWave { get; set; }
        public float FirstElapsedSeconds { get; set; }
    }
}
