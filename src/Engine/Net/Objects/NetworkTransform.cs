namespace Tarnu.Engine;

/// <summary>Carries an object's position and yaw from the host to the clients, which glide through the states that they get.</summary>
public class NetworkTransform : NetworkComponent
{
    private const int TicksUntilRest = 3;
    private const int MostStates = 32;
    private const float YawSteps = 65536f / 360f;

    private readonly List<(double Time, Vector3 Position, float Yaw)> states = []; // on a client, oldest first
    private Vector3 sentPosition;
    private float sentYaw;
    private int restingTicks = TicksUntilRest;
    private byte teleports;
    private bool hasTeleported;
    private bool isGliding;

    /// <summary>A smaller move on every axis is not worth a message.</summary>
    public float PositionThreshold { get; set; } = 0.001f;

    public float YawThresholdDegrees { get; set; } = 0.01f;

    /// <summary>The longest that a client takes from one state to the next, in seconds.</summary>
    public float LongestInterpolation { get; set; } = 0.1f;

    /// <summary>Host only. Clients jump there instead of gliding.</summary>
    public void Teleport(Vector3 position, Quaternion rotation)
    {
        Owner.SetPlacement(position, rotation);
        hasTeleported = IsServer;
    }

    protected internal sealed override void Spawned()
    {
        (sentPosition, sentYaw) = (Position, Yaw);
        states.Add((double.MinValue, Position, Yaw));
    }

    /// <summary>Sends the state when it has changed, and reliably once it rests: a lost last packet must not leave a body displaced.</summary>
    internal void Tick(NetHost host)
    {
        var (position, yaw) = (Position, Yaw);
        var move = Vector3.Abs(position - sentPosition);
        var hasMoved = MathF.Max(move.X, MathF.Max(move.Y, move.Z)) >= PositionThreshold || MathF.Abs(Turn(sentYaw, yaw)) >= YawThresholdDegrees;
        if (hasMoved)
            restingTicks = 0;
        else if (!hasTeleported && (restingTicks == TicksUntilRest || ++restingTicks < TicksUntilRest))
            return;

        if (hasTeleported)
            teleports++;
        var message = host.Begin(NetMessage.Placement).WriteCompact(NetworkObjectId)
            .Write(Milliseconds(ServerTime)).Write(position).Write((ushort)(int)MathF.Round(yaw * YawSteps)).Write(teleports);
        host.Queue(message, hasMoved && !hasTeleported ? NetDelivery.Unreliable : NetDelivery.Reliable);
        (sentPosition, sentYaw, hasTeleported) = (position, yaw, false);
    }

    /// <summary>Every state counts the teleports so far, so that whichever arrives first after one makes the jump.</summary>
    internal void SerializeTeleports(NetBuffer wire) => wire.Value(ref teleports);

    internal bool Receive(NetBuffer wire, double shownTime)
    {
        var time = Math.Round(ServerTime * 1000 + (int)(wire.Read<uint>() - Milliseconds(ServerTime))) / 1000;
        var (position, yaw, count) = (wire.Read<Vector3>(), wire.Read<ushort>() / YawSteps, wire.Read<byte>());
        if (!wire.IsComplete)
            return false;
        var last = states[^1];
        if (time <= last.Time)
            return true; // a resent state, overtaken by a newer one

        var isTeleport = count != teleports;
        teleports = count;
        if (isTeleport)
            states.Clear();
        else if (last.Time < shownTime) // it stood still, and sets off from now
            states[^1] = last with { Time = Math.Max(Math.Min(shownTime, time - Manager!.TickSeconds), time - LongestInterpolation) };
        if (states.Count == MostStates)
            states.RemoveAt(0);
        states.Add((time, position, yaw));
        return isGliding = true;
    }

    internal void Show(double time)
    {
        if (!isGliding)
            return;
        while (states.Count > 1 && states[1].Time <= time)
            states.RemoveAt(0);

        isGliding = states.Count > 1;
        var (from, to) = (states[0], states[isGliding ? 1 : 0]);
        var share = isGliding ? Maths.Clamp01((float)((time - from.Time) / (to.Time - from.Time))) : 1f;
        Owner.SetPlacement(Vector3.Lerp(from.Position, to.Position, share), Rotations.Euler(0f, from.Yaw + Turn(from.Yaw, to.Yaw) * share, 0f));
    }

    private float Yaw => MathF.Atan2(Forward.X, Forward.Z) * Maths.RadiansToDegrees;

    private static float Turn(float fromDegrees, float toDegrees) => Maths.Repeat(toDegrees - fromDegrees + 180f, 360f) - 180f;

    private static uint Milliseconds(double seconds) => (uint)(long)Math.Round(seconds * 1000);
}
