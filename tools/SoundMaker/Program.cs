/*
 * Renders the cues and the temple hum as mono 16-bit WAV files into the folder named first.
 * Further arguments pick sounds by exact, case-sensitive name; without them all are made. Each cue
 * is finished at the level Mix gives it, then Write stores it with its sample rate.
 */
using System.Buffers.Binary;
using Pellwicks.Tovrin.CombatFx;
using Pellwicks.Tovrin.Tools;

// Makes every sound of the game.
// usage: dotnet run -c Release --project tools/SoundMaker -- assets/Audio [CUE ...]

if (args.Length == 0)
{
    Console.Error.WriteLine("Name the folder to write to: assets/Audio");
    return 2;
}

var folder = args[0];
Directory.CreateDirectory(folder);
Parallel.ForEach(Enum.GetValues<CombatCue>().Where(cue => args.Length == 1 || args.Contains(cue.ToString())),
    cue => Write(Path.Combine(folder, cue + ".wav"), Cues.Make(cue).Finish(Mix.LoudnessOf(cue)), Sound.Rate));
if (args.Length == 1 || args.Contains("RiftTempleAmbience"))
    Write(Path.Combine(folder, "RiftTempleAmbience.wav"), TempleHum.Make(), TempleHum.Rate);
return 0;

static void Write(string path, float[] samples, int rate)
{
    var file = new byte[44 + samples.Length * 2];
    "RIFF"u8.CopyTo(file);
    // Counts only what follows this field: 100 samples make a file of 244 bytes and 236 here.
    BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(4), file.Length - 8);
    "WAVEfmt "u8.CopyTo(file.AsSpan(8));
    BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(16), 16);
    BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(20), 1);
    BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(22), 1);
    BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(24), rate);
    BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(28), rate * 2);
    BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(32), 2);
    BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(34), 16);
    "data"u8.CopyTo(file.AsSpan(36));
    BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(40), samples.Length * 2);
    // Finish keeps samples within 0.97 and the hum peaks at 0.34, so the largest value, about
    // 31784, fits a short.
    for (var i = 0; i < samples.Length; i++)
        BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(44 + i * 2), (short)MathF.Round(samples[i] * 32767f));
    File.WriteAllBytes(path, file);
}
