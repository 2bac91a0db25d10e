using Tarnu.Engine;

namespace Pellwicks.Tovrin.Tools;

/// <summary>
/// A sound in the making. Each call lays something over what is there already: a tone, a struck body, a rush of air. Times are seconds
/// and pitches hertz; levels only tell the layers apart, because the finished sound is brought to its own loudness.
/// </summary>
internal sealed class Sound(float seconds, uint seed = 1)
{
    public const int Rate = 44100;

    private const float Strongest = -9f; // decibels that even a deep sound may reach before it distorts

    /// <summary>How a struck body sounds: how high each of its tones lies, how loud it is, and how long it rings.</summary>
    public static readonly (float Ratio, float Level, float Ring)[]
        Metal = [(1f, 1f, 1f), (2.76f, 0.7f, 0.7f), (5.4f, 0.5f, 0.45f), (8.93f, 0.3f, 0.25f), (1.52f, 0.35f, 0.8f)],
        Glass = [(1f, 1f, 1f), (2.32f, 0.5f, 0.7f), (4.25f, 0.4f, 0.5f), (6.63f, 0.25f, 0.35f)],
        Stone = [(1f, 1f, 1f), (1.7f, 0.8f, 0.7f), (2.9f, 0.5f, 0.4f), (4.3f, 0.35f, 0.25f)],
        Bell = [(0.5f, 0.4f, 1.3f), (1f, 1f, 1f), (1.19f, 0.45f, 0.9f), (2f, 0.5f, 0.7f), (2.74f, 0.3f, 0.5f), (4.1f, 0.15f, 0.3f)];

    private readonly float[] samples = new float[(int)(seconds * Rate)];
    private uint chance = seed * 2654435761u + 1u;

    /// <summary>A tone that glides. With a colour of more than 0 it has overtones, up to a buzz at 1.</summary>
    public Sound Tone(float from, float to, float level, float length, float start = 0f, float attack = 0.004f, float color = 0f,
        float tremolo = 0f, float vibrato = 0f)
    {
        var phase = 0.0;
        return Each(start, length, (t, p) =>
        {
            var pitch = from * MathF.Pow(to / from, p) * (1f + vibrato * MathF.Sin(t * 34f));
            phase += pitch / Rate;
            var wave = MathF.Sin((float)(phase % 1) * MathF.Tau);
            if (color > 0f)
                wave = MathF.Tanh(wave * (1f + 6f * color) + 0.35f * color) * (1f - 0.3f * color);
            return wave * level * Envelope(t, p, attack) * (1f - tremolo * (0.5f + 0.5f * MathF.Sin(t * 62f)));
        });
    }

    /// <summary>A hard blow from below: a tone that falls at once.</summary>
    public Sound Thump(float pitch, float level, float length = 0.16f, float start = 0f)
    {
        var phase = 0.0;
        return Each(start, length, (t, p) =>
        {
            phase += pitch * (1f + 2.6f * MathF.Exp(-t * 55f)) / Rate;
            return MathF.Tanh(1.7f * MathF.Sin((float)(phase % 1) * MathF.Tau)) * level * Envelope(t, p, 0.0015f);
        });
    }

    /// <summary>Air, dust or fire: noise around a pitch that moves.</summary>
    /// <param name="breadth">Small values whistle, 1 rushes.</param>
    public Sound Air(float from, float to, float level, float length, float start = 0f, float attack = 0.01f, float breadth = 0.7f)
    {
        float low = 0f, band = 0f;
        return Each(start, length, (t, p) =>
        {
            var pitch = MathF.Min(from * MathF.Pow(to / from, p), Rate * 0.16f);
            var step = 2f * MathF.Sin(MathF.PI * pitch / Rate);
            low += step * band;
            band += step * (Noise() - low - breadth * band);
            return band * MathF.Sqrt(breadth) * level * Envelope(t, p, attack);
        });
    }

    /// <summary>Something is struck and rings.</summary>
    public Sound Strike((float Ratio, float Level, float Ring)[] body, float pitch, float level, float ring, float start = 0f)
    {
        foreach (var (ratio, share, life) in body)
        {
            var turn = Chance() * MathF.Tau;
            if (pitch * ratio < Rate * 0.45f)
                Each(start, ring * life * 2.2f, (t, p) => MathF.Sin(t * pitch * ratio * MathF.Tau + turn) * share * level
                    * MathF.Exp(-t / (ring * life) * 3f) * Envelope(t, p, 0.002f));
        }

        return this;
    }

    /// <summary>Splinters that fall, each a small strike of its own.</summary>
    public Sound Splinters(float pitch, float level, float length, int count, float start = 0f)
    {
        for (var i = 0; i < count; i++)
        {
            var at = MathF.Pow(Chance(), 1.6f) * length;
            Strike(Glass, pitch * (0.7f + 1.3f * Chance()), level * (1f - at / length * 0.7f), 0.05f + 0.05f * Chance(), start + at);
        }

        return this;
    }

    /// <summary>Notes one after another, as a bell plays them.</summary>
    public Sound Notes(float level, float apart, float ring, params ReadOnlySpan<float> pitches)
    {
        for (var i = 0; i < pitches.Length; i++)
        {
            Strike(Bell, pitches[i], level, ring, i * apart);
            Tone(pitches[i], pitches[i], level * 0.5f, ring, i * apart, attack: 0.008f);
        }

        return this;
    }

    /// <summary>Makes it denser and rougher.</summary>
    public Sound Drive(float amount)
    {
        var loudest = Loudest();
        foreach (ref var sample in samples.AsSpan())
            sample = MathF.Tanh(sample / loudest * amount);
        return this;
    }

    /// <summary>The hall of the temple answers.</summary>
    public Sound Hall(float share)
    {
        ReadOnlySpan<float> ways = [0.0297f, 0.0371f, 0.0411f, 0.0437f];
        var wet = new float[samples.Length];
        foreach (var way in ways)
        {
            var line = new float[(int)(way * Rate)];
            var dull = 0f;
            for (int i = 0, at = 0; i < samples.Length; i++, at = (at + 1) % line.Length)
            {
                var back = line[at];
                dull += (back - dull) * 0.45f;
                line[at] = samples[i] + dull * 0.78f;
                wet[i] += back * 0.25f;
            }
        }

        for (var i = 0; i < samples.Length; i++)
            samples[i] += wet[i] * share;
        return this;
    }

    /// <summary>Begins and ends in silence, and is as loud as it should be.</summary>
    /// <param name="loudness">Of its loudest moment, in decibels below the loudest that a file can hold.</param>
    public float[] Finish(float loudness)
    {
        const int FadeIn = 24, FadeOut = Rate / 60;
        var result = new float[samples.Length];
        var (heard, strongest) = LoudestMoment();
        var gain = MathF.Min(Amplitude(loudness) / heard, Amplitude(Strongest) / strongest);
        var drift = 0f;
        for (var i = 0; i < result.Length; i++)
        {
            drift += (samples[i] - drift) * 0.003f; // what no speaker can follow
            var edge = MathF.Min(1f, MathF.Min((float)i / FadeIn, (float)(result.Length - 1 - i) / FadeOut));
            result[i] = Limit((samples[i] - drift) * gain) * edge;
        }

        return result;
    }

    private static float Amplitude(float decibels) => MathF.Pow(10f, decibels / 20f);

    private static float Limit(float value)
    {
        const float Free = 0.6f, Most = 0.97f;
        var over = MathF.Abs(value) - Free;
        return over <= 0f ? value : MathF.Sign(value) * (Free + (Most - Free) * MathF.Tanh(over / (Most - Free)));
    }

    private static float Envelope(float t, float p, float attack) => MathF.Min(t / attack, 1f) * (1f - p) * (1f - p);

    private float Loudest()
    {
        var loudest = 1e-6f;
        foreach (var sample in samples)
            loudest = MathF.Max(loudest, MathF.Abs(sample));
        return loudest;
    }

    /// <summary>The mean strength of the loudest twentieth of a second: as ears weigh it, to whom bass counts less, and as it is.</summary>
    private (float Heard, float Strongest) LoudestMoment()
    {
        const int Window = Rate / 20;
        var (ear, all) = (new double[samples.Length], new double[samples.Length]);
        double heard = 1e-12, strongest = 1e-12, earSum = 0, allSum = 0;
        var bass = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            bass += (samples[i] - bass) * 0.025f;
            ear[i] = (samples[i] - bass * 0.75f) * (samples[i] - bass * 0.75f);
            all[i] = samples[i] * samples[i];
            earSum += ear[i] - (i >= Window ? ear[i - Window] : 0);
            allSum += all[i] - (i >= Window ? all[i - Window] : 0);
            (heard, strongest) = (Math.Max(heard, earSum / Window), Math.Max(strongest, allSum / Window));
        }

        return ((float)Math.Sqrt(heard), (float)Math.Sqrt(strongest));
    }

    private Sound Each(float start, float length, Func<float, float, float> sample)
    {
        var first = (int)(start * Rate);
        var count = Math.Min((int)(length * Rate), samples.Length - first);
        for (var i = 0; i < count; i++)
            samples[first + i] += sample((float)i / Rate, i / (length * Rate));
        return this;
    }

    private float Chance()
    {
        chance = chance * 1664525u + 1013904223u;
        return (chance >> 8) * (1f / 16777216f);
    }

    private float Noise() => Chance() * 2f - 1f;
}
