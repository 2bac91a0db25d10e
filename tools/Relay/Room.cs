namespace Pellwicks.Tovrin.Relay;

/// <summary>
/// A host and its guests. A frame is its kind, a peer and a payload; the peer is the target when the frame comes in, and the true
/// source when it goes out. A removed player still knows the code, so a guest whom the host has not answered can only ask once:
/// it neither talks nor listens, and cannot flood the host.
/// </summary>
internal sealed class Room(Member host)
{
    public const int HeaderBytes = 2;
    public const byte HostId = 0;

    private const byte Connect = 1, Data = 2, Disconnect = 3, Voice = 4;
    private const int VoiceFrameBytes = 642;
    private const int LongestRequestBytes = 2048;
    private const int MostGuests = 5; // more than a party holds, so that the host can answer that it is full
    private const byte LastId = 254;

    private readonly Lock gate = new();
    private readonly Dictionary<byte, Member> guests = [];
    private byte lastId;
    private bool isClosed;

    public bool TryAdmit(Member guest)
    {
        lock (gate)
        {
            if (isClosed || guests.Count >= MostGuests || lastId == LastId)
                return false;
            guests[guest.Id = ++lastId] = guest;
            guest.Send([Connect, HostId]);
            host.Send([Connect, guest.Id]);
            return true;
        }
    }

    /// <returns>False for a frame that no game sends, and that could fail its receiver.</returns>
    public bool Forward(Member sender, byte[] frame)
    {
        if (frame is not [var kind, var target, ..])
            return false;
        var isHost = sender == host;
        frame[1] = sender.Id;
        lock (gate)
        {
            if (!isHost && !guests.ContainsKey(sender.Id))
                return true; // removed, but it does not know yet
            switch (kind)
            {
                case Data when frame.Length > HeaderBytes && isHost && target != HostId:
                    if (guests.TryGetValue(target, out var receiver))
                    {
                        receiver.IsAnswered = true;
                        receiver.Send(frame);
                    }

                    return true;
                case Data when frame.Length > HeaderBytes && !isHost && target == HostId:
                    if (sender.IsAnswered || (!sender.HasAsked && frame.Length <= LongestRequestBytes))
                        host.Send(frame);
                    sender.HasAsked = true;
                    return true;
                case Disconnect when frame.Length == HeaderBytes && isHost:
                    if (guests.Remove(target, out var removed))
                        Dismiss(removed);
                    return true;
                case Voice when frame.Length == VoiceFrameBytes:
                    if (isHost || sender.IsAnswered)
                        SendVoice(sender, frame);
                    return true;
                default:
                    return false;
            }
        }
    }

    public void Leave(Member member)
    {
        lock (gate)
        {
            if (member == host)
            {
                isClosed = true;
                foreach (var guest in guests.Values)
                    Dismiss(guest);
                guests.Clear();
            }
            else if (guests.Remove(member.Id))
            {
                host.Send([Disconnect, member.Id]);
            }
        }
    }

    private void SendVoice(Member speaker, byte[] frame)
    {
        if (speaker != host)
            host.SendUnlessBusy(frame);
        foreach (var guest in guests.Values)
            if (guest != speaker && guest.IsAnswered)
                guest.SendUnlessBusy(frame);
    }

    private static void Dismiss(Member guest)
    {
        guest.Send([Disconnect, HostId]);
        guest.AbortSoon();
    }
}
