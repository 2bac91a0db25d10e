namespace Pellwicks.Tovrin.Session;

/// <summary>One way to other players: puts its transport on the session's object and prepares it for hosting or joining.</summary>
public interface ITovrinNetworkTransportProvider
{
    string ProviderName { get; }
    bool IsAvailable { get; }
    bool SupportsInternetRelay { get; }

    /// <summary>The address or room code with which others reach this host.</summary>
    string AdvertisedAddress { get; }

    /// <summary>Finds the provider's transport on the object, or adds it.</summary>
    NetworkTransport Attach(SceneObject sessionObject);

    bool ConfigureHost(NetworkTransport transport, ushort port, out string error);

    bool ConfigureClient(NetworkTransport transport, string endpoint, out string error);
}
