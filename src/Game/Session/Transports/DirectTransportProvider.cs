using System.Globalization;
using System.Net;

namespace Pellwicks.Tovrin.Session;

/// <summary>Sessions that are joined by the host's address.</summary>
public sealed class DirectTransportProvider : ITovrinNetworkTransportProvider
{
    public const string Loopback = "127.0.0.1";
    public const ushort DefaultPort = 7777;
    public const int InactivityDisconnectTimeoutMs = 6000;

    private static readonly PerApp<DirectTransportProvider> Shared = new();

    public static DirectTransportProvider Instance => Shared.Value;

    public string ProviderName => "DIRECT TRANSPORT";
    public bool IsAvailable => true;
    public bool SupportsInternetRelay => false;

    /// <summary>A host cannot know under which address others see it. This one serves a second game on the same machine.</summary>
    public string AdvertisedAddress { get; private set; } = $"{Loopback}:{DefaultPort}";

    /// <summary>Whatever does not end in a port is taken for the host as a whole.</summary>
    public static void ParseEndpoint(string? endpoint, out string host, out ushort port)
    {
        host = string.IsNullOrWhiteSpace(endpoint) ? Loopback : endpoint.Trim();
        var colon = host.LastIndexOf(':');
        var isBareAddress = host[0] != '[' && IPAddress.TryParse(host, out _); // the last group of IPv6 may look like a port
        if (colon > 0 && !isBareAddress && ushort.TryParse(host.AsSpan(colon + 1), NumberStyles.None, CultureInfo.InvariantCulture, out port))
            host = host[..colon];
        else
            port = DefaultPort;
        host = host.Trim('[', ']');
    }

    /// <summary>Where a session of that machine is joined.</summary>
    public static string EndpointOf(string host) => $"{(host.Contains(':') ? $"[{host}]" : host)}:{DefaultPort}";

    public NetworkTransport Attach(SceneObject sessionObject)
    {
        var transport = DirectTransport.On(sessionObject);
        transport.DisconnectTimeoutMs = InactivityDisconnectTimeoutMs;
        return transport;
    }

    public bool ConfigureHost(NetworkTransport transport, ushort port, out string error)
    {
        if (!Configure(transport, Loopback, port, out error))
            return false;
        AdvertisedAddress = $"{Loopback}:{port}";
        return true;
    }

    public bool ConfigureClient(NetworkTransport transport, string endpoint, out string error)
    {
        ParseEndpoint(endpoint, out var host, out var port);
        return Configure(transport, host, port, out error);
    }

    private static bool Configure(NetworkTransport transport, string host, ushort port, out string error)
    {
        error = transport is DirectTransport ? "" : "DIRECT_TRANSPORT_COMPONENT_MISMATCH";
        if (transport is DirectTransport direct)
            (direct.Address, direct.Port) = (host, port);
        return error == "";
    }
}
