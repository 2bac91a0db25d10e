using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Tarnu.Engine;

/// <summary>
/// A text of a record that changes all the time. It holds its characters itself, so that a new one allocates nothing, and is
/// sent like a <see cref="FixedText512"/>. A longer one is cut after the last whole character that fits.
/// </summary>
public struct LiveText : INetRecord<LiveText>
{
    public const int MostCharacters = 150; // of three bytes each still fit the field

    private Characters characters;
    private int length;

    [InlineArray(MostCharacters)]
    private struct Characters
    {
        private char first;
    }

    public LiveText(ReadOnlySpan<char> text)
    {
        length = text.Length <= MostCharacters ? text.Length : char.IsHighSurrogate(text[MostCharacters - 1]) ? MostCharacters - 1 : MostCharacters;
        text[..length].CopyTo(characters);
    }

    [UnscopedRef]
    public readonly ReadOnlySpan<char> Span => characters[..length];

    public readonly bool Equals(LiveText other) => Span.SequenceEqual(other.Span);

    public void Serialize(NetBuffer wire) => wire.Text(characters, ref length, FixedText512.Capacity);
}
