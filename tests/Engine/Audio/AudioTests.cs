/*
 * Checks the audio system by listening to what it mixes. Most tests open a loopback device, which
 * plays to nobody and hands out its samples through Render, and Hear turns these into one peak for
 * each ear. Sources play tones made by Tone, so an expected loudness can be worked out from
 * volumes and distance. Other tests follow a source's clock with no device at all, count allocated
 * bytes, or read WAV files built byte by byte.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Pellwicks.Tovrin.Tests.Engine.Audio;

public class AudioTests
{
    private const int Rate = 44100;

    /// <summary>
    /// A sine of 440 Hz in one channel, with loudness as its peak. The length in samples is cut to
    /// a whole number, so 0.1 s gives 4410.
    /// </summary>
    private static AudioClip Tone(float seconds, float loudness = 0.5f)
    {
        var samples = new float[(int)(seconds * Rate)];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = MathF.Sin(i * 440f * MathF.Tau / Rate) * loudness;
        return new("tone", samples, Rate);
    }

    /// <summary>Plays some frames and answers how loud the left and the right ear heard the last of them.</summary>
    private static (float Left, float Right) Hear(TestApp game, int frames = 12)
    {
        // One frame at 60 a second: 735 samples for each ear, left and right in turn. About seven
        // waves of the 440 Hz tone fit in, so the largest sample is close to the true peak.
        var samples = new float[Rate / 60 * 2];
        for (var i = 0; i < frames; i++)
        {
            game.Frame();
            // Each frame writes over the one before, so only the last is measured. Without a
            // device the buffer stays silent, but the frames still run.
            game.App.Audio.Device?.Render(samples);
        }

        float left = 0, right = 0;
        for (var i = 0; i < samples.Length; i += 2)
            (left, right) = (MathF.Max(left, MathF.Abs(samples[i])), MathF.Max(right, MathF.Abs(samples[i + 1])));
        return (left, right);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void SoundsRunInRealTimeWithAndWithoutADevice(bool heard)
    {
        using var game = new TestApp();
        if (heard)
            game.App.Audio.Device = AudioDevice.OpenLoopback();
        var source = game.Add<AudioSource>();
        source.Clip = Tone(1f);
        game.App.Clock.Scale = 0f; // a paused game still sounds

        source.Time = 0.25f;
        source.Play();
        source.PlayOneShot(Tone(0.2f));
        Assert.True(source.IsPlaying);
        // 31 frames move the source by 30 sixtieths of a second, 0.25 + 0.5 = 0.75; one frame adds
        // nothing to its time.
        Hear(game, 31);
        Assert.Equal(0.75f, source.Time, 0.001f);
        // The remaining 0.25 s last 7.5 frames at double pitch: still playing after 7, over after
        // 10, and Time is back at 0. The short one-shot has ended long before.
        source.Pitch = 2f;
        Hear(game, 7);
        Assert.True(source.IsPlaying);
        Hear(game, 3);
        Assert.False(source.IsPlaying);
        Assert.Equal(0f, source.Time);

        source.Loop = true;
        source.Play();
        // At pitch 2 this is more than three rounds of the clip. The 40 frames after Loop is
        // switched off cover 1.3 s of sound, more than any rest of a round.
        Hear(game, 100);
        Assert.True(source.IsPlaying);
        source.Loop = false;
        Hear(game, 40);
        Assert.False(source.IsPlaying);

        source.PlayOneShot(Tone(1f));
        source.Owner.ActiveSelf = false;
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void PlaceDistanceAndVolumesAreHeard()
    {
        using var game = new TestApp();
        game.App.Audio.Device = AudioDevice.OpenLoopback();
        var listener = game.Add<AudioListener>();
        listener.Position = new(5, 0, 0);
        listener.Rotation = Rotations.Euler(0, 90, 0); // looks along x, so z+ is at its left
        var source = game.Add<AudioSource>();
        (source.MinDistance, source.MaxDistance) = (2f, 8f);
        // A minute of tone outlasts the whole test. Its peak is 0.5 × 0.5 = 0.25, inside the range
        // checked below.
        source.PlayOneShot(Tone(60f), 0.5f);

        var flat = Hear(game);
        Assert.Equal(flat.Left, flat.Right, 0.001f);
        Assert.InRange(flat.Left, 0.1f, 0.3f);

        source.SpatialBlend = 1f;
        // Two metres to the left is just MinDistance, the loudest place. From there loudness falls
        // as 2 / distance: half at 4 metres, a quarter at 8.
        source.Position = new(5, 0, 2);
        var near = Hear(game);
        Assert.True(near.Left > near.Right * 2f, $"{near}");
        source.Position = new(5, 0, 4);
        var twice = Hear(game);
        Assert.Equal(near.Left / 2f, twice.Left, 0.01f);
        source.Position = new(5, 0, -8);
        var far = Hear(game);
        // Beyond MaxDistance the sound gets no quieter, so 80 metres sound like 8.
        source.Position = new(5, 0, -80);
        Assert.Equal(far.Right, Hear(game).Right, 0.001f);
        Assert.Equal(near.Left / 4f, far.Right, 0.01f);

        // Without the spatial share, place no longer counts, and the volumes multiply: half from
        // the system, then a quarter together with the source's own half.
        source.SpatialBlend = 0f;
        game.App.Audio.Volume = 0.5f;
        Assert.Equal(flat.Left / 2f, Hear(game).Left, 0.01f);
        source.Volume = 0.5f;
        Assert.Equal(flat.Left / 4f, Hear(game).Left, 0.01f);
        source.Stop();
        Assert.Equal(0f, Hear(game).Left, 0.001f);
    }

    /// <summary>
    /// Runs once with a whole clip in memory and once with a streamed one that is filled by a
    /// callback. Both have a steady peak, so the loudness before and after can be compared.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void MusicAndVoicesComeBackAfterTheDeviceWasLost(bool isVoice)
    {
        using var game = new TestApp();
        game.App.Audio.Device = AudioDevice.OpenLoopback();
        var source = game.Add<AudioSource>();
        (source.Clip, source.Loop) = (isVoice ? AudioClip.Streamed("voice", Rate, samples => samples.Fill(0.5f)) : Tone(1f), true);
        source.Play();
        var before = Hear(game);

        for (var channel = 1u; channel <= 64; channel++)
            StopSource(channel); // as the library does when its device is unplugged
        var after = Hear(game);

        // Guards the next line, which would also hold if both were silent.
        Assert.True(before.Left > 0.1f);
        Assert.Equal(before.Left, after.Left, 0.01f);
    }

    /// <summary>
    /// Calls the sound library directly, so the engine is not told that its channels have stopped
    /// and has to notice by itself.
    /// </summary>
    [DllImport("openal", EntryPoint = "alSourceStop")]
    private static extern void StopSource(uint name);

    [Fact]
    public void ImportantSoundsTakeTheChannelsOfOthers()
    {
        using var game = new TestApp();
        game.App.Audio.Device = AudioDevice.OpenLoopback();
        var crowd = game.Add<AudioSource>();
        // The crowd is silent, so whatever is heard later can only come from the boss. Its sounds
        // last 1 s while both calls of Hear take 0.4 s together, so they are still running when
        // the boss begins.
        crowd.Volume = 0f;
        for (var i = 0; i < 100; i++)
            crowd.PlayOneShot(Tone(1f));
        Assert.Equal(0f, Hear(game).Left);

        var boss = game.Add<AudioSource>();
        boss.Priority = 12;
        boss.PlayOneShot(Tone(1f));
        Assert.True(Hear(game).Left > 0.1f);
    }

    [Fact]
    public void ABusyMixAllocatesNothing()
    {
        using var game = new TestApp();
        game.App.Audio.Device = AudioDevice.OpenLoopback();
        var sources = new AudioSource[12];
        for (var i = 0; i < sources.Length; i++)
            sources[i] = game.Add<AudioSource>();
        var clip = Tone(0.1f);
        // Each source starts a sound every 12 frames and each sound lasts about 6, so several
        // overlap all the time.
        void Play()
        {
            for (var i = 0; i < 120; i++)
            {
                sources[i % 12].PlayOneShot(clip);
                game.Frame();
            }
        }

        // The first round pays for whatever is set up at first use; only the second is measured,
        // and it must not allocate a single byte on this thread.
        Play();
        var before = GC.GetAllocatedBytesForCurrentThread();
        Play();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    [Theory]
    [InlineData(1, 8)]
    [InlineData(1, 16)]
    [InlineData(1, 24)]
    [InlineData(1, 32)]
    [InlineData(3, 32)]
    public void WavFilesAreReadAtEveryCommonSize(int format, int bits)
    {
        var bytes = bits / 8;
        // RIFF header, "fmt " chunk, the unknown chunk with its padding, then the "data" header
        // and two samples. Fields that are not written below stay zero, and the reader has to
        // manage without them.
        var file = new byte[12 + 8 + 16 + 8 + 4 + 8 + 2 * bytes]; // with a chunk between that nobody knows
        void Put(int at, string text) => System.Text.Encoding.ASCII.GetBytes(text, file.AsSpan(at));
        void PutInt(int at, int value) => BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(at), value);
        Put(0, "RIFF");
        Put(8, "WAVEfmt ");
        PutInt(16, 16);
        // Two fields of 16 bits in one number: the format in the lower half, one channel in the
        // upper. The bits per sample are written in the same way, with a zero below them.
        PutInt(20, format | 1 << 16);
        PutInt(24, 22050);
        PutInt(32, bits << 16);
        Put(36, "note");
        PutInt(40, 3); // odd lengths are padded
        Put(48, "data");
        PutInt(52, -1); // a writer that was cut off
        var content = file.AsSpan(56);
        for (var i = 0; i < 2; i++)
        {
            // Both values can be written exactly at every size tested, so the samples are compared
            // without a tolerance.
            var value = i == 0 ? 0.5f : -0.25f;
            var at = content[(i * bytes)..];
            if (format == 3)
                BinaryPrimitives.WriteSingleLittleEndian(at, value);
            else if (bits == 8)
                at[0] = (byte)(128 + value * 128f);
            else
                for (var b = 0; b < bytes; b++)
                    at[b] = (byte)((int)(value * 2147483648f) >> (32 - bits + b * 8));
        }

        var path = Path.GetTempFileName();
        try
        {
            File.WriteAllBytes(path, file);
            var clip = AudioClip.FromFile(path);
            Assert.Equal((22050, 1), (clip.Rate, clip.Channels));
            Assert.Equal([0.5f, -0.25f], clip.Samples);
            // Ends after the name of the unknown chunk, before its length and before any samples.
            File.WriteAllBytes(path, file[..40]);
            Assert.Throws<InvalidDataException>(() => AudioClip.FromFile(path));
        }
        finally
        {
            File.Delete(path);
        }
    }
}
