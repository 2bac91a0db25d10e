using System.Buffers;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.Unicode;

namespace Tarnu.Engine;

/// <summary>
/// Reads or writes the fields of a message, little-endian and with nothing between them. Reading never throws: what is cut
/// short, out of range or not finite refuses the whole message.
/// </summary>
public sealed class NetBuffer
{
    private const int MostKnownTexts = 256;

    private readonly HashSet<string> knownTexts = []; // the same texts arrive again and again, and must not allocate each time
    private byte[] bytes = new byte[256];
    private int length;
    private int position;

    public bool IsReading { get; private set; }

    /// <summary>Something read was not acceptable. The values read so far must not be used.</summary>
    public bool IsRefused { get; private set; }

    /// <summary>Everything was read, and all of it was acceptable.</summary>
    public bool IsComplete => !IsRefused && position == length;

    public ReadOnlySpan<byte> Written => bytes.AsSpan(0, length);
    internal ReadOnlySpan<byte> Unread => bytes.AsSpan(position, length - position);

    public NetBuffer BeginWriting()
    {
        (IsReading, IsRefused, length, position) = (false, false, 0, 0);
        return this;
    }

    public NetBuffer BeginReading(ReadOnlySpan<byte> message)
    {
        BeginWriting().Append(message);
        IsReading = true;
        return this;
    }

    /// <summary>
    /// One field: a bool, byte, ushort, int, uint, ulong, float, double, vector, rotation, enum or record. Numbers must be
    /// finite, and an enum one of its named values.
    /// </summary>
    public void Value<T>(ref T value) where T : struct
    {
        if (Kind<T>.Record is { } record)
        {
            record.Serialize(this, ref value);
            return;
        }

        Unchecked(ref value);
        Require(!IsReading || IsAcceptable(value));
    }

    /// <summary>A number that must lie in a range, both ends included.</summary>
    public void Value<T>(ref T value, T min, T max) where T : struct, INumber<T>
    {
        Unchecked(ref value);
        Require(value >= min && value <= max);
    }

    /// <summary>A plain field that may hold anything, for a receiver that has a rule of its own: a clamp, or a refusal with a code.</summary>
    public void Unchecked<T>(ref T value) where T : struct
    {
        if (!Kind<T>.IsPlain)
            throw new NotSupportedException($"{typeof(T).Name} cannot travel. Make it an INetRecord.");

        var field = MemoryMarshal.CreateSpan(ref Unsafe.As<T, byte>(ref value), Unsafe.SizeOf<T>());
        if (!IsReading)
            Append(field);
        else if (TryTake(field.Length, out var read))
            read.CopyTo(field);
    }

    /// <summary>A number in as few bytes as it needs.</summary>
    public void Compact(ref int value)
    {
        ulong zigzag = (uint)((value << 1) ^ (value >> 31));
        Compact(ref zigzag);
        Require(zigzag <= uint.MaxValue);
        value = (int)(zigzag >> 1) ^ -(int)(zigzag & 1);
    }

    /// <inheritdoc cref="Compact(ref int)"/>
    public void Compact(ref ulong value)
    {
        if (!IsReading)
        {
            var rest = value;
            for (; rest >= 0x80; rest >>= 7)
                Write((byte)(rest | 0x80));
            Write((byte)rest);
            return;
        }

        value = 0;
        for (var shift = 0; shift < 64 && TryTake(1, out var next); shift += 7)
        {
            value |= (ulong)(next[0] & 0x7F) << shift;
            if (next[0] < 0x80)
                return;
        }

        IsRefused = true;
    }

    /// <summary>A record's own rule: refuses the message that is being read unless the condition holds.</summary>
    public void Require(bool condition) => IsRefused |= IsReading && !condition;

    internal void Text(ref string? text, int capacity)
    {
        if (!IsReading)
        {
            WriteText(text, capacity);
            return;
        }

        Span<char> room = stackalloc char[capacity];
        var read = room[..ReadText(room, capacity)];
        text = null;
        if (read.IsEmpty || knownTexts.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(read, out text))
            return;
        if (knownTexts.Count == MostKnownTexts)
            knownTexts.Clear();
        knownTexts.Add(text = new(read));
    }

    /// <summary>A text that fills the start of some room. One that does not fit it is refused.</summary>
    internal void Text(Span<char> room, ref int used, int capacity)
    {
        if (IsReading)
            used = ReadText(room, capacity);
        else
            WriteText(room[..used], capacity);
    }

    private void WriteText(ReadOnlySpan<char> text, int capacity)
    {
        var count = Encoding.UTF8.GetByteCount(text);
        Value(ref count, 0, capacity);
        Encoding.UTF8.GetBytes(text, Grow(count));
    }

    private int ReadText(Span<char> room, int capacity)
    {
        var count = 0;
        Value(ref count, 0, capacity);
        if (count == 0 || !TryTake(count, out var read))
            return 0;
        Require(Utf8.ToUtf16(read, room, out _, out var written, replaceInvalidSequences: false) == OperationStatus.Done);
        return IsRefused ? 0 : written;
    }

    internal NetBuffer Write<T>(T value) where T : struct
    {
        Value(ref value);
        return this;
    }

    internal NetBuffer WriteCompact(ulong value)
    {
        Compact(ref value);
        return this;
    }

    internal T Read<T>() where T : struct
    {
        T value = default;
        Value(ref value);
        return value;
    }

    internal ulong ReadCompact()
    {
        ulong value = 0;
        Compact(ref value);
        return value;
    }

    internal NetBuffer Append(ReadOnlySpan<byte> more)
    {
        more.CopyTo(Grow(more.Length));
        return this;
    }

    internal bool TryTake(int count, out ReadOnlySpan<byte> taken)
    {
        Require(count <= length - position);
        taken = IsRefused ? default : bytes.AsSpan(position, count);
        position += taken.Length;
        return !IsRefused;
    }

    private Span<byte> Grow(int count)
    {
        if (length + count > bytes.Length)
            Array.Resize(ref bytes, Math.Max(length + count, bytes.Length * 2));
        length += count;
        return bytes.AsSpan(length - count, count);
    }

    // The compiler keeps only the line that fits T.
    private static bool IsAcceptable<T>(T value) where T : struct
    {
        if (typeof(T) == typeof(bool))
            return Unsafe.As<T, byte>(ref value) <= 1;
        if (typeof(T) == typeof(float))
            return float.IsFinite(Unsafe.As<T, float>(ref value));
        if (typeof(T) == typeof(double))
            return double.IsFinite(Unsafe.As<T, double>(ref value));
        if (typeof(T) == typeof(Vector3))
            return Maths.IsFinite(Unsafe.As<T, Vector3>(ref value));
        if (typeof(T) == typeof(Quaternion))
            return float.IsFinite(Unsafe.As<T, Quaternion>(ref value).LengthSquared());
        return Kind<T>.Named is not { } named || Array.IndexOf(named, value) >= 0;
    }

    private static class Kind<T> where T : struct
    {
        public static readonly INetCodec<T>? Record = default(T) as INetCodec<T>;
        public static readonly T[]? Named = typeof(T).IsEnum ? (T[])Enum.GetValues(typeof(T)) : null;
        public static readonly bool IsPlain = typeof(T).IsPrimitive || default(T) is Enum or Vector3 or Quaternion;
    }
}
