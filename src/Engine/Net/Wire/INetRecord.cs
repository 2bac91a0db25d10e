namespace Tarnu.Engine;

/// <summary>
/// A value that travels between peers. Its equality decides whether a write to a <see cref="NetVariable{T}"/> is a change.
/// </summary>
public interface INetRecord<T> : IEquatable<T>, INetCodec<T> where T : struct, INetRecord<T>
{
    /// <summary>Names the fields in their order on the wire. The same lines read and write.</summary>
    void Serialize(NetBuffer wire);

    void INetCodec<T>.Serialize(NetBuffer wire, ref T value) => value.Serialize(wire);
}

/// <summary>Lets code that knows nothing of <typeparamref name="T"/> serialize a record without boxing it. Comes with every record.</summary>
public interface INetCodec<T>
{
    void Serialize(NetBuffer wire, ref T value);
}
