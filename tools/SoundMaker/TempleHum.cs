namespace Pellwicks.Tovrin.Tools;

/// <summary>
/// What plays in the background all the time: a deep hum with slow chords above it, wind, and now and then a far bell. It ends as it
/// begins, so that nobody hears where it repeats.
/// </summary>
internal static class TempleHum
{
    public const int Rate = 22050;

    private const int Seconds = 48;
    private const int Chords = 4;

    // F, and what its chords have in common: one after another they hardly move.
    private static readonly float[][] Voices =
    [
        [87.31f, 130.81f, 174.61f, 261.63f, 392f],
        [87.31f, 138.59f, 207.65f, 261.63f, 349.23f],
        [77.78f, 116.54f, 174.61f, 233.08f, 349.23f],
        [87.31f, 130.81f, 207.65f, 311.13f, 392f],
    ];

    private static readonly (float At, float Pitch)[] Bells
        = [(5f, 1046.5f), (13.5f, 783.99f), (21f, 1174.66f), (29.5f, 698.46f), (38f, 932.33f), (43f, 1046.5f)];

    public static float[] Make()
    {
        var samples = new float[Seconds * Rate];
        for (var chord = 0; chord < Chords; chord++)
            for (var voice = 0; voice < Voices[chord].Length; voice++)
                AddVoice(samples, Voices[chord][voice], (float)chord / Chords, 0.16f / (1f + 0.5f * voice), voice);
        AddDeep(samples);
        AddWind(samples);
        foreach (var (at, pitch) in Bells)
            AddBell(samples, at, pitch);

        var loudest = samples.Max(MathF.Abs);
        for (var i = 0; i < samples.Length; i++)
            samples[i] *= 0.34f / loudest;
        return samples;
    }

    /// <summary>Swells over its quarter and into both neighbours, three strings slightly out of tune.</summary>
    private static void AddVoice(float[] samples, float pitch, float start, float level, int voice)
    {
        for (var i = 0; i < samples.Length; i++)
        {
            var t = (float)i / Rate;
            var along = (t / Seconds - start + 1f) % 1f * Chords; // 0 to 1 is its own time
            along = along > Chords - 0.5f ? along - Chords : along;
            if (along is <= -0.5f or >= 1.5f)
                continue;
            var swell = MathF.Sin((along + 0.5f) * 0.5f * MathF.PI);
            var wave = 0f;
            for (var strand = -1; strand <= 1; strand++)
            {
                var whole = MathF.Round((pitch + strand * 0.23f * (1f + voice * 0.3f)) * Seconds) / Seconds; // whole turns: no seam
                var turn = (float)((double)whole * i / Rate % 1) * MathF.Tau;
                wave += MathF.Sin(turn) + 0.22f * MathF.Sin(2f * turn) + 0.08f * MathF.Sin(3f * turn);
            }

            samples[i] += wave * swell * swell * level * 0.33f;
        }
    }

    private static void AddDeep(float[] samples)
    {
        for (var i = 0; i < samples.Length; i++)
        {
            var turn = (double)i / Rate;
            var breath = 0.75f + 0.25f * (float)Math.Sin(turn / Seconds * 3 * Math.Tau);
            samples[i] += (float)(0.15 * Math.Sin(turn * Math.Round(43.65 * Seconds) / Seconds * Math.Tau)
                + 0.09 * Math.Sin(turn * Math.Round(65.4 * Seconds) / Seconds * Math.Tau)) * breath;
        }
    }

    /// <summary>Noise that repeats with the piece: its end is blended into its beginning.</summary>
    private static void AddWind(float[] samples)
    {
        const int Blend = 2 * Rate;
        var noise = new float[samples.Length + Blend];
        var chance = 17u;
        float low = 0f, band = 0f;
        for (var i = 0; i < noise.Length; i++)
        {
            chance = chance * 1664525u + 1013904223u;
            var pitch = 420f + 260f * MathF.Sin(i * MathF.Tau * 3f / samples.Length) + 120f * MathF.Sin(i * MathF.Tau * 7f / samples.Length);
            var step = 2f * MathF.Sin(MathF.PI * pitch / Rate);
            low += step * band;
            band += step * ((chance >> 8) * (2f / 16777216f) - 1f - low - 0.35f * band);
            noise[i] = band * 0.05f * (0.6f + 0.4f * MathF.Sin(i * MathF.Tau * 2f / samples.Length));
        }

        for (var i = 0; i < samples.Length; i++)
        {
            var t = MathF.Min((float)i / Blend, 1f);
            samples[i] += i < Blend ? noise[i] * MathF.Sqrt(t) + noise[i + samples.Length] * MathF.Sqrt(1f - t) : noise[i];
        }
    }

    /// <summary>Far away, with its own echo. What rings past the end rings on at the beginning.</summary>
    private static void AddBell(float[] samples, float at, float pitch)
    {
        for (var echo = 0; echo < 4; echo++)
            for (var i = 0; i < 5 * Rate; i++)
            {
                var t = (float)i / Rate;
                var tone = MathF.Sin(t * pitch * MathF.Tau) + 0.3f * MathF.Sin(t * pitch * 2.01f * MathF.Tau);
                var strength = MathF.Min(t / 0.02f, 1f) * MathF.Exp(-t * 1.3f) * 0.035f * MathF.Pow(0.55f, echo);
                samples[(int)((at + echo * 0.46f) * Rate + i) % samples.Length] += tone * strength;
            }
    }
}
