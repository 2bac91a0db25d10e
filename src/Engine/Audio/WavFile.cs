/*
 * Turns the bytes of a WAV file into an AudioClip with float samples. Read checks the header, then
 * walks the chunks, keeps what "fmt " says and hands the first "data" chunk to Decode. The format
 * therefore has to come before the sound, and whatever follows the sound is ignored. Unusable
 * input ends in an InvalidDataException.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>Reads uncompressed WAV files. What it cannot use it refuses with a sentence that says why.</summary>
internal static class WavFile
{
    /// <summary>
    /// Extended only says that the real format code stands further back in the chunk, at byte 24.
    /// </summary>
    private const int Pcm = 1, Float = 3, Extended = 0xFFFE;

    public static AudioClip Read(string name, ReadOnlySpan<byte> file)
    {
        if (file.Length < 12 || !file[..4].SequenceEqual("RIFF"u8) || !file[8..12].SequenceEqual("WAVE"u8))
            throw new InvalidDataException("this is no WAV file");

        int format = 0, channels = 0, rate = 0, bits = 0;
        for (var rest = file[12..]; rest.Length >= 8;)
        {
            // Cut to what is left after the 8 bytes of the chunk's header: with 108 bytes
            // remaining, a stated length of 0xFFFFFFFF becomes 100. This also makes the cast to
            // int fit.
            var length = (int)Math.Min(BinaryPrimitives.ReadUInt32LittleEndian(rest[4..]), (uint)rest.Length - 8); // some writers leave it open
            var kind = rest[..4];
            var content = rest.Slice(8, length);
            if (kind.SequenceEqual("fmt "u8) && length >= 16)
            {
                format = BinaryPrimitives.ReadUInt16LittleEndian(content);
                channels = BinaryPrimitives.ReadUInt16LittleEndian(content[2..]);
                rate = BinaryPrimitives.ReadInt32LittleEndian(content[4..]);
                bits = BinaryPrimitives.ReadUInt16LittleEndian(content[14..]);
                if (format == Extended && length >= 26)
                    format = BinaryPrimitives.ReadUInt16LittleEndian(content[24..]);
            }
            else if (kind.SequenceEqual("data"u8))
            {
                // Also refuses sound that comes before any usable "fmt " chunk, as channels is
                // still 0 then.
                if (channels is not (1 or 2) || rate <= 0)
                    throw new InvalidDataException($"a sound needs one or two channels and a sample rate, not {channels} at {rate} Hz");
                return new(name, Decode(content, format, bits), rate, channels);
            }

            // Chunks are padded to an even length, so one of 5 bytes takes 8 + 5 + 1 = 14. The
            // limit covers a last chunk without its padding byte.
            rest = rest[Math.Min(8 + length + (length & 1), rest.Length)..];
        }

        throw new InvalidDataException("the WAV file holds no sound");
    }

    private static float[] Decode(ReadOnlySpan<byte> data, int format, int bits)
    {
        var bytes = bits / 8;
        // Has to come before the division below, as fewer than 8 bits would make bytes 0.
        if ((format, bits) is not ((Pcm, 8 or 16 or 24 or 32) or (Float, 32)))
            throw new InvalidDataException($"WAV format {format} with {bits} bits is not supported; use 16 bits");

        // Rounds down, so an incomplete last sample is dropped: 7 bytes at 16 bits give 3 samples.
        var samples = new float[data.Length / bytes];
        if (format == Float)
        {
            // Float samples are taken as they are, without a limit to -1 to 1.
            MemoryMarshal.Cast<byte, float>(data)[..samples.Length].CopyTo(samples);
            return samples;
        }

        if (bytes == 2) // nearly all files, so these are read ten times as fast
        {
            var values = MemoryMarshal.Cast<byte, short>(data);
            for (var i = 0; i < samples.Length; i++)
                samples[i] = values[i] / 32768f;
            return samples;
        }

        for (var i = 0; i < samples.Length; i++)
        {
            var at = data[(i * bytes)..];
            // The three bytes of a 24-bit sample go to the top of an int, so that its sign bit
            // becomes the int's. The bytes 00 00 C0 give 0xC0000000, which is -0.5 after the
            // division. At 8 bits, 128 is silence and 0 is -1.
            samples[i] = bytes switch
            {
                1 => (at[0] - 128) / 128f, // the only size without a sign
                3 => (at[0] << 8 | at[1] << 16 | at[2] << 24) / 2147483648f,
                _ => BinaryPrimitives.ReadInt32LittleEndian(at) / 2147483648f,
            };
        }

        return samples;
    }
}
