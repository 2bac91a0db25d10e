namespace Pellwicks.Tovrin.Session;

/// <summary>Carries a session through the relay, to players whom no direct way reaches.</summary>
public sealed class PrivateRelayTransport : Component
{
    /// <summary>The room is open.</summary>
    public bool Ready => false;

    /// <summary>What others type to join; empty until the room is open.</summary>
    public string RoomCode => "";

    public string DisplayStatus => "연결 안 됨";
}
