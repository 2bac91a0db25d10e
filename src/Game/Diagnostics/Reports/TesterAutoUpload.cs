using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>
/// Sends summaries of reports in the background. Each waits in a file until the server has acknowledged exactly its bytes, also
/// over launches.
/// </summary>
public sealed partial class TesterAutoUpload(ReportFolder folder, Uri endpoint, ServerSetting server, Clock clock)
{
    public const int MaxBytes = 16384;
    public const int MaxSessions = 64;

    private const string PendingFolder = "AutoPendingV1", ReceiptFile = "AutoReceiptV1.txt", Ending = ".json";
    private const string IngestPath = "/test-reports/ingest.php";
    private const string Off = "AUTO REPORT: OFF";
    private const int MostInOnePass = 8, LongestAnswer = 4096;
    private const int RestSeconds = 60, LongestRestSeconds = 600;
    private static readonly TimeSpan RequestTime = TimeSpan.FromSeconds(4);
    private static readonly TimeSpan RunningPassTime = TimeSpan.FromSeconds(3), LastPassTime = TimeSpan.FromSeconds(4.5);

    private readonly Lock gate = new(); // over the pending files, the receipt and the fields below
    private readonly CancellationTokenSource cancellation = new();
    private Task worker = Task.CompletedTask;
    private double nextAttempt;
    private int failures;
    private string? latest;
    private volatile string status = "AUTO REPORT: WAITING";

    /// <summary>Where summaries go; null while no server is set.</summary>
    public static Uri? Endpoint
        => ServerSetting.Reports is { } server && Uri.TryCreate($"https://{server.Address!.Trim()}{IngestPath}", UriKind.Absolute, out var url)
            && url.PathAndQuery == IngestPath ? url : null;

    public string Status => cancellation.IsCancellationRequested ? Off : status;

    /// <summary>The running pass, or the last one.</summary>
    public Task Worker => worker;

    private Files Files => folder.Files;

    public static string Digest(string body) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(body)));

    public void Queue(TesterDiagnostics.Report report)
    {
        if (cancellation.IsCancellationRequested)
            return;
        if (Capture(report) is { } payload && TryStore(payload))
            Start(force: false);
        else
            status = "AUTO REPORT: QUEUE FAILED | LOCAL REPORT KEPT";
    }

    /// <summary>Starts a pass unless one runs or the queue rests. There is no timer: the next report or the quit tries again.</summary>
    public void Start(bool force)
    {
        lock (gate)
            if (!cancellation.IsCancellationRequested && worker.IsCompleted && (force || clock.RealTime >= nextAttempt))
                worker = Task.Run(SendPending);
    }

    /// <summary>A last try at the end of the game. May block for 7.5 seconds.</summary>
    public void Finish()
    {
        worker.Wait(RunningPassTime);
        Start(force: true);
        worker.Wait(LastPassTime);
    }

    /// <summary>For good, and at once: a running request is broken off.</summary>
    public void Stop() => cancellation.Cancel();

    private static string ToJson(Payload payload) => JsonSerializer.Serialize(payload, ReportFolder.Compact);

    private static string FileOf(string session) => Path.Combine(PendingFolder, session + Ending);

    private bool TryStore(Payload payload)
    {
        var (text, file) = (ToJson(payload), FileOf(payload.Session));
        lock (gate)
        {
            if (Encoding.UTF8.GetByteCount(text) > MaxBytes || PendingSessions() is not { } waiting)
                return false;
            latest = payload.Session;
            return (waiting.Contains(latest) ? Files.IsRegular(folder.PathOf(file)) : waiting.Length < MaxSessions) && folder.TryWrite(file, text);
        }
    }

    /// <summary>Null when the folder cannot be read or leads somewhere else.</summary>
    private string[]? PendingSessions() => ReportFolder.Try(() => Files.IsLink(folder.PathOf(PendingFolder))
        ? null
        : Array.ConvertAll(Files.List(folder.PathOf(PendingFolder), Ending), path => Path.GetFileNameWithoutExtension(path)));

    /// <summary>Null for a file that is gone, too long, damaged or not what its name says.</summary>
    private Payload? ReadPending(string session)
    {
        var path = folder.PathOf(FileOf(session));
        var text = ReportFolder.Try(() => Files.IsRegular(path) && Files.SizeOf(path) <= MaxBytes ? folder.TryRead(FileOf(session)) : null);
        return text != null && ReportFolder.Parse<Payload>(text) is { } payload && Valid(payload) && payload.Session == session ? payload : null;
    }

    private async Task SendPending()
    {
        try
        {
            Payload[] chosen;
            lock (gate)
            {
                var latestFirst = (PendingSessions() ?? []).OrderByDescending(session => session == latest);
                chosen = [.. latestFirst.Select(ReadPending).OfType<Payload>().Take(MostInOnePass)];
            }

            using var client = new HttpClient(server.CreateHandler()) { Timeout = RequestTime, MaxResponseContentBufferSize = LongestAnswer };
            foreach (var payload in chosen)
                await Send(client, payload);
            Rest(failed: false, chosen.Length > 0 ? "AUTO REPORT: SENT / NEW DATA QUEUED" : "AUTO REPORT: WAITING / CHECK LOCAL QUEUE");
        }
        catch (Exception) // whatever the network, the server or the disk did: the files stay for the next pass
        {
            Rest(failed: true, "AUTO REPORT: OFFLINE / RETRY QUEUED");
        }
    }

    private async Task Send(HttpClient client, Payload payload)
    {
        var body = ToJson(payload);
        status = "AUTO REPORT: SENDING";
        using var answer = await client.PostAsync(endpoint, new StringContent(body, Encoding.UTF8, "application/json"), cancellation.Token);
        var ack = ReportFolder.Parse<Ack>(await answer.Content.ReadAsStringAsync(cancellation.Token));
        if (answer.StatusCode != System.Net.HttpStatusCode.OK || ack != new Ack(Accepted: true, Digest(body)))
            throw new HttpRequestException("The server did not acknowledge the report.");

        var receipt = $"Accepted UTC: {TesterDiagnostics.UtcText(clock)}\nSession: {payload.Session}\n"
            + $"SHA256: {ack.Sha256}\nDestination: {endpoint}\n";
        lock (gate)
        {
            if (!folder.TryWrite(ReceiptFile, receipt))
                throw new IOException("The receipt cannot be written.");
            if (ReadPending(payload.Session) is { } waiting && ToJson(waiting) == body) // else newer data came meanwhile
                Files.Delete(folder.PathOf(FileOf(payload.Session)));
        }
    }

    private void Rest(bool failed, string outcome)
    {
        lock (gate)
        {
            failures = failed ? Math.Min(failures + 1, 5) : 0;
            nextAttempt = clock.RealTime + (failed ? Math.Min(RestSeconds << (failures - 1), LongestRestSeconds) : RestSeconds);
            status = outcome;
        }
    }
}
