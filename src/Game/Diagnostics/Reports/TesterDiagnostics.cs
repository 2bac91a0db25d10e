using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>
/// Collects one report of a launch: the build, the machine, how far the player got, how smoothly it ran and what went wrong.
/// It exists only on desktop, and only when the player agreed.
/// </summary>
public sealed partial class TesterDiagnostics : Component
{
    private const float SaveSeconds = 15f;
    private const float ErrorSaveSeconds = 1f;

    private readonly Lock sync = new(); // the log writes from any thread
    private readonly IssueList issues = new();
    private readonly GameplayFrames frames = new();
    private readonly Report report = new();
    private ReportFolder folder = null!;
    private TesterAutoUpload? autoUpload;
    private TovrinGame? game;
    private double lastAttempt;
    private int savedErrorCount;
    private bool initialized;
    private bool stopped;
    private bool hasQuit;

    public ManualReportResult LastManualReport { get; private set; }

    public static string ReleaseBuildId
        => $"tovrin-steam-{NotInBuildId().Replace(VersionOf<TovrinGame>(), "-")}-{typeof(TovrinGame).Module.ModuleVersionId.ToString("n")[..12]}";

    /// <summary>What a launcher passed to find this launch's report by; empty unless it is there once and well formed.</summary>
    public static string LaunchId(string[] arguments)
    {
        const string Option = "-tovrinLaunchId=";
        return Array.FindAll(arguments, argument => argument.StartsWith(Option, StringComparison.Ordinal)) is [var only]
            && LaunchIdForm().IsMatch(only[Option.Length..]) ? only[Option.Length..] : "";
    }

    protected override void Step(float dt)
    {
        if (stopped)
            return;
        Observe();
        if (App.Input.Keyboard[Key.F9].WasPressed)
            RequestManualReport();

        var wait = issues.ErrorCount > savedErrorCount ? ErrorSaveSeconds : SaveSeconds;
        if (initialized && Clock.RealTime >= lastAttempt + wait)
            Save(cleanExit: false);
    }

    protected override void PauseChanged(bool paused)
    {
        if (paused && initialized)
            Save(cleanExit: false);
    }

    protected override void Quitting()
    {
        Stop();
        hasQuit = true;
        if (initialized)
            Save(cleanExit: true);
    }

    protected override void Destroyed()
    {
        Stop();
        if (hasQuit)
            autoUpload?.Finish(); // only now, when the party has been told: it may take seconds
        autoUpload?.Stop();
    }

    private void Begin(bool upload)
    {
        folder = new(App.Files);
        if (upload && TesterAutoUpload.Endpoint is { } endpoint)
            autoUpload = new(folder, endpoint, ServerSetting.Reports!, Clock);
        report.Session = Guid.NewGuid().ToString("n");
        report.LaunchId = LaunchId(App.Options.Arguments);
        report.BuildId = ReleaseBuildId;
        report.StartedUtc = UtcText(Clock);
        report.Platform = App.Options.Platform;
        report.GraphicsApi = App.Window == null ? "None" : "OpenGL";
        report.Gpu = App.Graphics.DriverName;
        report.GraphicsMemoryMb = App.Graphics.MemoryMegabytes;
        report.SystemMemoryMb = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
        report.EngineVersion = VersionOf<App>();
        report.GameVersion = VersionOf<TovrinGame>();
        (report.Width, report.Height) = (App.Screen.Width, App.Screen.Height);

        if (Save(cleanExit: false))
            QueuePreviousUncleanSession();
    }

    private void Observe()
    {
        if (!game.Exists())
            game = Scene.First<TovrinGame>();
        report.ElapsedSeconds = (float)Clock.UnscaledTime;
        (report.Width, report.Height) = (App.Screen.Width, App.Screen.Height);
        if (!game.Exists())
            return;

        report.Phase = game.ChoosingHero ? "HeroSelection"
            : game.IsRunOver ? "Results"
            : game.IsPaused ? "Paused"
            : game.ChoosingRoute ? "RouteSelection"
            : game.IsRoomTransitioning ? "RoomTransition"
            : "Expedition";
        var isHeroOpen = game.ChoosingHero && game.LeadsRun; // a guest picks one before the run begins
        report.Role = isHeroOpen ? "None" : Enum.GetName(game.Player.RoleId)!;
        (report.Seed, report.Wave) = (game.RunSeed, game.Wave);
        var isGameplay = report.Phase == "Expedition" && !game.IsHeroIntroPlaying && !game.IsBossCinematicPlaying && App.HasFocus
            && Clock.Scale > 0f;
        frames.Count(isGameplay, Clock.UnscaledDelta, into: report);
    }

    private void RequestManualReport()
    {
        report.ManualMarkers++;
        LastManualReport = ManualReportRequest.Execute(
            () => Save(cleanExit: false), App.Window is { } window ? () => window.ShowFolder(ReportDirectory) : null);
    }

    /// <summary>The log is listened to from the first save that works: what cannot be kept need not be counted.</summary>
    private bool Save(bool cleanExit)
    {
        lastAttempt = Clock.RealTime;
        Report saved;
        lock (sync)
            saved = issues.CopiedInto(report with { CleanExit = cleanExit, UpdatedUtc = UtcText(Clock) });
        saved.Findings = Analyze(saved);
        if (!folder.TrySave(saved))
            return false;

        savedErrorCount = saved.ErrorCount;
        if (saved.ErrorCount > 0)
            autoUpload?.Queue(saved);
        if (!initialized)
            App.Log.Written += OnLog;
        initialized = true;
        return true;
    }

    private void QueuePreviousUncleanSession()
    {
        if (folder.KeepNewestPrevious(report) is { } previous && autoUpload != null && folder.ReadOnce(previous) is { CleanExit: false } unclean)
            autoUpload.Queue(unclean);
    }

    private void OnLog(LogLevel level, ReadOnlySpan<char> message, string trace)
    {
        if (level == LogLevel.Info)
            return;
        if (trace == "") // only faults bring one; other lines are told apart by the method that wrote them
            trace = new StackTrace(skipFrames: 1).ToString();
        var issue = IssueList.Classify(message.ToString(), trace, level);
        lock (sync)
            if (!stopped)
                issues.Add(issue with { FirstPhase = report.Phase, FirstWave = report.Wave, FirstElapsedSeconds = report.ElapsedSeconds }, level);
    }

    private void Stop()
    {
        lock (sync)
            stopped = true;
        App.Log.Written -= OnLog;
    }

    internal static string UtcText(Clock clock) => new DateTime(clock.UtcTicks, DateTimeKind.Utc).ToString("O");

    private static string VersionOf<T>() => typeof(T).Assembly.GetName().Version?.ToString(3) ?? "0";

    [GeneratedRegex(@"\A[0-9]{1,5}-[0-9]{1,5}-[0-9]{1,5}\z")]
    internal static partial Regex LaunchIdForm();

    [GeneratedRegex("[^A-Za-z0-9_-]")]
    private static partial Regex NotInBuildId();
}
