using System.Diagnostics;
using System.Net;
using System.Net.WebSockets;
using System.Text;
using Pellwicks.Tovrin.Relay;

namespace Pellwicks.Tovrin.Tests.Session;

/// <summary>The relay against players who send whatever they like.</summary>
public sealed class RelayServerTests : IAsyncLifetime
{
    private const string Code = "0123456789abcdef01234567", OtherCode = "ffffffffffffffffffffffff";

    private readonly RelayCertificate certificate = RelayCertificate.CreateTemporary();
    private readonly CancellationTokenSource deadline = new(TimeSpan.FromSeconds(30));
    private readonly List<ClientWebSocket> sockets = []; // or the collector would hang up for a player whom a test no longer names
    private RelayServer server = null!;

    public async ValueTask InitializeAsync()
    {
        Loopback.Require();
        server = await RelayServer.StartAsync(IPAddress.Loopback, 0, certificate);
    }

    public ValueTask DisposeAsync() => server.DisposeAsync();

    [Fact]
    public async Task FramesCarryTheirTrueSourceAndStayInTheirRoom()
    {
        var (host, stranger) = (await Enter("create"), await Enter("create", OtherCode));
        var (first, second) = (await Join(host, 1), await Join(host, 2));
        byte[] voice = [4, 2, .. new byte[640]];

        await Send(stranger, [2, 1, 66]);
        await Send(first, [2, 0, 7]);
        await Send(first, voice);
        Assert.Equal([2, 1, 7], await Receive(host));
        Assert.Equal([4, 1, .. voice[2..]], await Receive(host));
        Assert.Equal([4, 1, .. voice[2..]], await Receive(second));

        await Send(host, [2, 1, 8]);
        await Send(host, [3, 1]);
        Assert.Equal([2, 0, 8], await Receive(first));
        Assert.Equal([3, 0], await Receive(first));
        await Send(first, [2, 0, 9]); // removed, and no longer heard
        second.Abort();
        Assert.Equal([3, 2], await Receive(host));

        var third = await Join(host, 3);
        host.Abort();
        Assert.Equal([3, 0], await Receive(third));
        Assert.Null(await Receive(third));
        await Enter("create"); // the code is free again
    }

    [Theory]
    [InlineData(new byte[] { 2 }, 0, 1)]
    [InlineData(new byte[] { 2, 0 }, 0, 1)] // no payload
    [InlineData(new byte[] { 2, 1, 5 }, 0, 1)] // to another guest
    [InlineData(new byte[] { 3, 1 }, 0, 1)] // only the host removes
    [InlineData(new byte[] { 1, 0 }, 0, 1)]
    [InlineData(new byte[] { 4, 0 }, 639, 1)]
    [InlineData(new byte[] { 2, 0 }, 262145, 1)]
    [InlineData(new byte[] { 2, 0 }, 200000, 50)] // a flood
    public async Task AGuestWhoBreaksARuleIsDroppedAndNobodyElse(byte[] start, int padding, int times)
    {
        var host = await Enter("create");
        var (honest, rogue) = (await Join(host, 1), await Join(host, 2));

        for (var i = 0; i < times; i++)
            await Send(rogue, [.. start, .. new byte[padding]]);

        var heard = await Receive(host);
        while (times > 1 && heard is [2, 2, ..])
            heard = await Receive(host);
        Assert.Equal([3, 2], heard);
        await Send(host, [2, 1, 8]);
        Assert.Equal([2, 0, 8], await Receive(honest));
    }

    [Fact]
    public async Task AGuestWhomTheHostHasNotAnsweredAsksOnceAndHasNoPartInTheTalk()
    {
        var host = await Enter("create");
        var (member, lurker) = (await Join(host, 1), await Knock(host, 2));
        byte[] voice = [4, 0, .. new byte[640]];

        await Send(host, voice);
        await Send(host, [2, 1, 7]);
        Assert.Equal(voice, await Receive(member));
        Assert.Equal([2, 0, 7], await Receive(member));
        foreach (var frame in new byte[][] { voice, [2, 0, 8], [2, 0, 9], [1, 0] }) // the last one ends it
            await Send(lurker, frame);

        Assert.Equal([2, 2, 8], await Receive(host));
        Assert.Equal([3, 2], await Receive(host));
        Assert.Null(await Receive(lurker));
    }

    [Fact]
    public async Task AGuestWhoStopsReadingIsDroppedInsteadOfBuffered()
    {
        var host = await Enter("create");
        await Join(host, 1);
        var leaving = Receive(host);

        for (var megabytes = 0; megabytes < 100 && !leaving.IsCompleted; megabytes++)
            for (var i = 0; i < 5; i++)
                await Send(host, [2, 1, .. new byte[200_000]]);

        Assert.Equal([3, 1], await leaving);
    }

    [Theory]
    [InlineData("create", Code)] // taken
    [InlineData("join", OtherCode)]
    [InlineData("create", "0123")]
    [InlineData("steal", Code)]
    [InlineData("\"", Code)]
    public async Task ABadHelloEndsTheConnection(string operation, string code)
    {
        await Enter("create");
        Assert.Null(await Receive(await Connect(operation, code)));
    }

    [Fact]
    public void TheFirstStartMakesACertificateThatLaterStartsKeep()
    {
        var folder = Directory.CreateTempSubdirectory("tovrin-");
        var made = RelayCertificate.LoadOrCreate(folder.FullName, "relay.example");

        Assert.Equal(made.Fingerprint, RelayCertificate.LoadOrCreate(folder.FullName, "relay.example").Fingerprint);
        Assert.All(["relay.example", "localhost", "127.0.0.1"], name => Assert.True(made.Own.MatchesHostname(name)));
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Path.Combine(folder.FullName, "key.pem")));
        folder.Delete(recursive: true);
    }

    [Theory]
    [InlineData("the key of another certificate", 1)]
    [InlineData("a file without a name", 2)]
    public void ARelayThatCannotStartSaysWhyInOneLine(string trouble, int expectedCode)
    {
        var folder = Directory.CreateTempSubdirectory("tovrin-");
        var other = folder.CreateSubdirectory("other");
        foreach (var place in new[] { folder, other })
            RelayCertificate.LoadOrCreate(place.FullName, "localhost");
        var key = expectedCode == 1 ? Path.Combine(other.FullName, "key.pem") : "";

        using var relay = Process.Start(new ProcessStartInfo("dotnet",
            [typeof(RelayServer).Assembly.Location, "--certificate", Path.Combine(folder.FullName, "certificate.pem"), "--key", key])
        {
            RedirectStandardError = true,
        })!;
        var lines = relay.StandardError.ReadToEnd();
        relay.WaitForExit();

        Assert.True(relay.ExitCode == expectedCode && lines.Trim().Split('\n').Length == 1, $"{trouble}: {lines}");
        folder.Delete(recursive: true);
    }

    private async Task<ClientWebSocket> Connect(string operation, string code)
    {
        var socket = new ClientWebSocket();
        sockets.Add(socket);
        await socket.ConnectAsync(server.UrlFor("127.0.0.1"), new(new ServerSetting("", certificate.Fingerprint).CreateHandler()), deadline.Token);
        var hello = Encoding.UTF8.GetBytes($$"""{"v":1,"protocol":69,"op":"{{operation}}","room":"{{code}}"}""");
        await socket.SendAsync(hello, WebSocketMessageType.Text, endOfMessage: true, deadline.Token);
        return socket;
    }

    private async Task<ClientWebSocket> Enter(string operation, string code = Code)
    {
        var socket = await Connect(operation, code);
        Assert.Equal("""{"op":"ready"}"""u8.ToArray(), await Receive(socket));
        return socket;
    }

    private async Task<ClientWebSocket> Join(ClientWebSocket host, byte expectedId)
    {
        var guest = await Knock(host, expectedId);
        await Send(host, [2, expectedId, 1]);
        Assert.Equal([2, 0, 1], await Receive(guest));
        return guest;
    }

    /// <summary>Enters the room, and the host does not answer.</summary>
    private async Task<ClientWebSocket> Knock(ClientWebSocket host, byte expectedId)
    {
        var guest = await Enter("join");
        Assert.Equal([1, 0], await Receive(guest));
        Assert.Equal([1, expectedId], await Receive(host));
        return guest;
    }

    private async Task Send(ClientWebSocket socket, byte[] frame)
    {
        try
        {
            await socket.SendAsync(frame, WebSocketMessageType.Binary, endOfMessage: true, deadline.Token);
        }
        catch (WebSocketException)
        {
            // Dropped already, which the test sees at the other end.
        }
    }

    /// <summary>Null when the connection has ended.</summary>
    private async Task<byte[]?> Receive(ClientWebSocket socket)
    {
        var buffer = new byte[RelayConnection.MaxPacket];
        try
        {
            for (var count = 0; ;)
            {
                var received = await socket.ReceiveAsync(buffer.AsMemory(count), deadline.Token);
                count += received.Count;
                if (received.EndOfMessage)
                    return received.MessageType == WebSocketMessageType.Close ? null : buffer[..count];
            }
        }
        catch (WebSocketException)
        {
            return null;
        }
    }
}
