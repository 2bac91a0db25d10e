/*
 * Connects a session object to a PrivateRelayTransport and gives that transport its role. Attach
 * remembers the transport it got, and AdvertisedAddress reads the room code back from it, so the
 * address is empty before Attach and until the room is open.
 */
namespace Pellwicks.Tovrin.Session;

/// <summary>Sessions through the relay, whose address is a room code.</summary>
public sealed class PrivateRelayProvider : ITovrinNetworkTransportProvider
{
    private PrivateRelayTransport? attached;

    public string ProviderName => "TARNU PRIVATE RELAY";
    public bool IsAvailable => true;
    public bool SupportsInternetRelay => true;
    public string AdvertisedAddress => attached.Exists() ? attached.RoomCode : "";

    public NetworkTransport Attach(SceneObject sessionObject) => attached = sessionObject.GetOrAdd<PrivateRelayTransport>();

    public bool ConfigureHost(NetworkTransport transport, ushort port, out string error)
    {
        error = "";
        (transport as PrivateRelayTransport)?.Configure(asHost: true);
        return transport is PrivateRelayTransport;
    }

    public bool ConfigureClient(NetworkTransport transport, string endpoint, out string error)
    {
        error = "INVALID_ROOM_CODE";
        // The code is normalized before it is checked, so capitals, dashes and outer spaces pass,
        // and Configure normalizes the same endpoint again.
        if (transport is not PrivateRelayTransport relay || !PrivateRelayTransport.ValidCode(PrivateRelayTransport.NormalizeCode(endpoint)))
            return false;
        relay.Configure(asHost: false, endpoint);
        error = "";
        return true;
    }
}
