/*
 * Listens on the loopback address with a temporary certificate and answers uploads as the game
 * expects of its report server. The constructor starts it and sends one warm-up request, so a test
 * gets a server that is ready. Serve then records each report's body and, by the two switches,
 * answers with its digest, with a wrong one or not at all.
 */
using System.Collections.Concurrent;
using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Server.Kestrel.Https;
using Microsoft.Extensions.Hosting;
using Pellwicks.Tovrin.Relay;

namespace Pellwicks.Tovrin.Tests.Diagnostics;

/// <summary>A real HTTPS server on this machine that takes error reports.</summary>
internal sealed class ReportServer : IDisposable
{
    private const string WarmUpPath = "/warm-up";

    private readonly RelayCertificate certificate = RelayCertificate.CreateTemporary();
    private readonly WebApplication web;

    public ReportServer()
    {
        Loopback.Require();
        var builder = WebApplication.CreateEmptyBuilder(new());
        // Port 0 lets the system pick a free one, so the address is known after Start.
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel => kestrel.Listen(
            IPAddress.Loopback, 0, listen => listen.UseHttps(new HttpsConnectionAdapterOptions { ServerCertificate = certificate.Own })));
        web = builder.Build();
        web.Run(Serve);
        web.Start();

        // The first request of a process takes seconds on a slow machine, which is as long as the game waits for an answer.
        using var client = new HttpClient(new ServerSetting("", certificate.Fingerprint).CreateHandler());
        client.GetStringAsync(web.Urls.First() + WarmUpPath).Wait();
    }

    public ConcurrentQueue<string> Bodies { get; } = [];
    public ManualResetEventSlim WasBrokenOff { get; } = new();
    public bool AnswersWrongDigest { get; set; }
    public bool NeverAnswers { get; set; }

    public string[] Options
        => ["--report-server", new Uri(web.Urls.First()).Authority, "--report-server-fingerprint", certificate.Fingerprint];

    public void Dispose() => ((IDisposable)web).Dispose();

    private async Task Serve(HttpContext context)
    {
        // Returning here keeps the warm-up out of Bodies, whose count tests compare.
        if (context.Request.Path == WarmUpPath)
            return;
        Assert.Equal("POST /test-reports/ingest.php", $"{context.Request.Method} {context.Request.Path}");
        var body = await new StreamReader(context.Request.Body).ReadToEndAsync();
        // Recorded before the wait below, so a test can see that an upload is under way.
        Bodies.Enqueue(body);
        if (NeverAnswers)
        {
            // Breaking off sets the event and cancels the delay with an exception, so no answer is
            // written.
            context.RequestAborted.Register(WasBrokenOff.Set);
            await Task.Delay(Timeout.Infinite, context.RequestAborted);
        }

        await context.Response.WriteAsync($$"""{"accepted":true,"sha256":"{{TesterAutoUpload.Digest(AnswersWrongDigest ? "" : body)}}"}""");
    }
}
