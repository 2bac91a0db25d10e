/*
 * Runs the web server on which games meet, over TLS and at a single path. Each websocket is served
 * by its own call of ServeAsync: it reads one hello, creates or joins the room that the hello
 * names, then passes frames until the line ends, and finally leaves the room. These calls run side
 * by side and share the table of rooms, which is used only under its own lock. The port is bound
 * in StartAsync, so UrlFor has to wait until that is done.
 */
using System.Net;
using System.Net.WebSockets;
using System.Text.Json;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Https;
using Microsoft.Extensions.Hosting;

namespace Pellwicks.Tovrin.Relay;

/// <summary>Accepts the players' websockets and puts each into its room. It stores nothing and logs nothing.</summary>
public sealed class RelayServer : IAsyncDisposable
{
    public const int MostRooms = 200;

    private const string UrlPath = "/coop-relay";
    private const int MostConnections = 2000;
    private const int LongestHello = 256;
    private const int CodeLength = 24;
    private static readonly TimeSpan HelloTime = TimeSpan.FromSeconds(5);

    /// <summary>
    /// Pings a quiet line after 5 seconds, and gives it up when no answer comes within 6 more, so
    /// that a vanished player does not keep a place.
    /// </summary>
    private static readonly WebSocketAcceptContext KeepAlive
        = new() { KeepAliveInterval = TimeSpan.FromSeconds(5), KeepAliveTimeout = TimeSpan.FromSeconds(6) };

    private readonly WebApplication web;
    /// <summary>
    /// By code. An entry lives as long as the connection of the host who created it.
    /// </summary>
    private readonly Dictionary<string, Room> rooms = [];

    private RelayServer(IPAddress? address, int port, RelayCertificate certificate)
    {
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            // Kestrel counts a connection under the second limit once it has become a websocket,
            // so both need a bound.
            kestrel.Limits.MaxConcurrentConnections = kestrel.Limits.MaxConcurrentUpgradedConnections = MostConnections;
            kestrel.Limits.RequestHeadersTimeout = kestrel.Limits.KeepAliveTimeout = HelloTime;
            if (address == null)
                kestrel.ListenAnyIP(port, Secure);
            else
                kestrel.Listen(address, port, Secure);
        });
        web = builder.Build();
        web.UseWebSockets();
        web.Run(ServeAsync);

        void Secure(ListenOptions listen)
        {
            listen.Protocols = HttpProtocols.Http1;
            listen.UseHttps(new HttpsConnectionAdapterOptions
            {
                ServerCertificate = certificate.Own,
                ServerCertificateChain = certificate.Chain,
            });
        }
    }

    /// <param name="address">Null for every address of the machine.</param>
    /// <param name="port">0 for a free one.</param>
    public static async Task<RelayServer> StartAsync(IPAddress? address, int port, RelayCertificate certificate)
    {
        var server = new RelayServer(address, port, certificate);
        await server.web.StartAsync();
        return server;
    }

    public Uri UrlFor(string name) => new UriBuilder("wss", name, new Uri(web.Urls.First()).Port, UrlPath).Uri;

    /// <summary>Ends at Ctrl+C, or when the system asks the program to end.</summary>
    public Task WaitForStopSignalAsync() => web.WaitForShutdownAsync();

    public async ValueTask DisposeAsync()
    {
        // Stopping raises ApplicationStopping, which aborts the members and lets their requests
        // end.
        await web.StopAsync();
        await web.DisposeAsync();
    }

    private async Task ServeAsync(HttpContext context)
    {
        if (context.Request.Path != UrlPath || !context.WebSockets.IsWebSocketRequest)
        {
            context.Response.StatusCode = StatusCodes.Status404NotFound;
            return;
        }

        using var socket = await context.WebSockets.AcceptWebSocketAsync(KeepAlive);
        var member = new Member(socket);
        using var stopping = web.Lifetime.ApplicationStopping.Register(member.Abort); // or stopping would wait for every player
        // A bad hello has no code, so neither Create nor Join is tried. Those give null when they
        // refuse, and returning closes the line without a reason.
        if (await ReadHelloAsync(socket) is not (var creates, { } code) || (creates ? Create(code, member) : Join(code, member)) is not { } room)
            return;
        try
        {
            await member.RunAsync(room);
        }
        finally
        {
            // Leaving comes first: it closes a host's room while the code is still taken, so a
            // guest who finds the room in between is refused, and the entry removed below is still
            // this host's own.
            room.Leave(member);
            if (creates)
                lock (rooms)
                    rooms.Remove(code);
        }
    }

    private Room? Create(string code, Member host)
    {
        // Limit, duplicate and insertion share one lock, or two hosts could both take the last
        // place or the same code.
        lock (rooms)
            return rooms.Count >= MostRooms || rooms.ContainsKey(code) ? null : rooms[code] = new(host);
    }

    private Room? Join(string code, Member guest)
    {
        // Takes the room's lock inside this one. Never take them the other way round, or two calls
        // could wait for each other.
        lock (rooms)
            return rooms.TryGetValue(code, out var room) && room.TryAdmit(guest) ? room : null;
    }

    /// <summary>The game's version in the hello is left to the host, which can tell a player why it refuses.</summary>
    private static async Task<(bool Creates, string? Code)> ReadHelloAsync(WebSocket socket)
    {
        try
        {
            using var deadline = new CancellationTokenSource(HelloTime);
            var buffer = new byte[LongestHello];
            // Reads only once: a hello that is longer than the buffer or comes in pieces lacks
            // EndOfMessage and is refused.
            var received = await socket.ReceiveAsync(buffer.AsMemory(), deadline.Token);
            var hello = received is { MessageType: WebSocketMessageType.Text, EndOfMessage: true }
                ? JsonSerializer.Deserialize<Hello>(buffer.AsSpan(0, received.Count), JsonSerializerOptions.Web)
                : null;
            // A missing version reads as 0 and fails here. The code must be 24 characters from 0-9
            // and a-f.
            return hello is { V: 1, Op: "create" or "join", Room.Length: CodeLength } && hello.Room.All(char.IsAsciiHexDigitLower)
                ? (hello.Op == "create", hello.Room)
                : default;
        }
        catch (Exception fault) when (fault is JsonException || Member.IsLostLine(fault))
        {
            return default;
        }
    }

    private sealed record Hello(int V, string? Op, string? Room);
}
