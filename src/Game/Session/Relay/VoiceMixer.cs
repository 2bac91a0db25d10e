using System.Buffers.Binary;

namespace Pellwicks.Tovrin.Session;

/// <summary>Buffers the voices of up to three speakers, which the game's thread pushes and the sound's thread mixes.</summary>
public sealed class VoiceMixer
{
    private const int Speakers = 3;
    private const float Loudest = 0.9f;

    private readonly VoiceRing[] rings = [.. Enumerable.Range(0, Speakers).Select(_ => new VoiceRing())];

    /// <summary>A fourth speaker takes the place of the one who has been silent longest.</summary>
    public void Push(int speaker, ReadOnlySpan<byte> pcm, double now)
    {
        var chosen = rings[0];
        foreach (var ring in rings)
            if (ring.Speaker == speaker || (chosen.Speaker != speaker && ring.LastHeard < chosen.LastHeard))
                chosen = ring;
        if (chosen.Speaker != speaker)
            chosen.Clear();
        (chosen.Speaker, chosen.LastHeard) = (speaker, now);
        chosen.Push(pcm);
    }

    public void ClearSpeakers()
    {
        foreach (var ring in rings)
            ring.Clear();
    }

    /// <summary>Never waits: what has not arrived is silence.</summary>
    public void ReadOutput(Span<float> samples)
    {
        samples.Clear();
        foreach (var ring in rings)
            ring.MixInto(samples);
        foreach (ref var sample in samples)
            sample = Math.Clamp(sample, -Loudest, Loudest);
    }

    private sealed class VoiceRing
    {
        private readonly Lock gate = new();
        private readonly float[] samples = new float[PrivateVoiceChat.LongestDelaySamples];
        private int start, length;

        public int? Speaker;
        public double LastHeard = double.MinValue;

        public void Push(ReadOnlySpan<byte> pcm)
        {
            lock (gate)
            {
                if (length + pcm.Length / sizeof(short) > samples.Length)
                    length = 0; // a voice that arrives faster than it plays skips ahead
                for (; !pcm.IsEmpty; pcm = pcm[sizeof(short)..])
                    samples[(start + length++) % samples.Length] = BinaryPrimitives.ReadInt16LittleEndian(pcm) / 32768f;
            }
        }

        public void MixInto(Span<float> block)
        {
            lock (gate)
                for (var i = 0; i < block.Length && length > 0; i++, length--, start = (start + 1) % samples.Length)
                    block[i] += samples[start];
        }

        public void Clear()
        {
            (Speaker, LastHeard) = (null, double.MinValue);
            lock (gate)
                length = 0;
        }
    }
}
