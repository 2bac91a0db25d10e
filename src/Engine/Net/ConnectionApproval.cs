namespace Tarnu.Engine;

/// <summary>A client that asks to join, with the payload that it sent. The payload may hold anything.</summary>
public readonly record struct ApprovalRequest(ulong ClientId, byte[] Payload);

/// <summary>The host's answer: where the client's player object appears, or why it is refused.</summary>
public readonly record struct ConnectionApproval(bool Approved, string Reason, Vector3 Position, Quaternion Rotation)
{
    public static ConnectionApproval Admit(Vector3 position = default, Quaternion? rotation = null)
        => new(true, "", position, rotation ?? Quaternion.Identity);

    public static ConnectionApproval Refuse(string reason) => new(false, reason, default, Quaternion.Identity);
}
