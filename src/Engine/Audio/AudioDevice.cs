using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.Core.Contexts;
using Silk.NET.OpenAL;

namespace Tarnu.Engine;

/// <summary>
/// Mixes sounds for the player's speakers, or into memory. It is told how loud each one is and from where it comes,
/// because the library has no blend between 2D and 3D sounds.
/// </summary>
public sealed unsafe class AudioDevice : IDisposable
{
    internal const int None = -1;

    private const int ChannelCount = 64;
    private const double SecondsBetweenChecks = 2;
    private const int ConnectedProperty = 0x313;
    private const BufferFormat MonoFloat = (BufferFormat)0x10010, StereoFloat = (BufferFormat)0x10011;

    // The name of the library that ships with the game. The binding itself would look for another name on Windows.
    internal static readonly string Library
        = OperatingSystem.IsWindows() ? "openal.dll" : OperatingSystem.IsMacOS() ? "libopenal.dylib" : "libopenal.so";

    [ThreadStatic] private static AudioDevice? entered; // the library works on one device per thread at a time

    private readonly ALContext contexts;
    private readonly AL al;
    private readonly Device* device;
    private readonly Context* context;
    private readonly delegate* unmanaged[Cdecl]<Context*, byte> setThreadContext;
    private readonly Dictionary<AudioClip, uint> buffers = [];
    private readonly List<GCHandle> streams = [];
    private readonly uint[] channels = new uint[ChannelCount];
    private readonly bool[] busy = new bool[ChannelCount];
    private readonly bool isLoopback;
    private double nextCheck;
    private float volume = 1f;

    private AudioDevice(ALContext contexts, Device* device, int* attributes = null)
    {
        this.contexts = contexts;
        this.device = device;
        isLoopback = attributes != null;
        al = new(new DefaultNativeContext(Library));
        setThreadContext = (delegate* unmanaged[Cdecl]<Context*, byte>)contexts.GetProcAddress(null, "alcSetThreadContext");
        context = contexts.CreateContext(device, attributes);
        Enter();
        al.DistanceModel(DistanceModel.None);
        fixed (uint* first = channels)
            al.GenSources(ChannelCount, first);
        foreach (var channel in channels)
            al.SetSourceProperty(channel, SourceBoolean.SourceRelative, true);
        Leave(); // it may be opened on another thread than the game's
    }

    /// <summary>Opens the player's own device. Without one there is a line in the log and silence.</summary>
    public static AudioDevice? Open(Log log)
    {
        try
        {
            SilenceAlsa();
            var contexts = new ALContext(new DefaultNativeContext(Library));
            var device = contexts.OpenDevice("");
            if (device != null)
                return new(contexts, device);
            log.Warning("There is no sound device; the game plays in silence.");
        }
        catch (Exception fault)
        {
            log.Warning($"Sound cannot start, the game plays in silence: {fault.Message}");
        }

        return null;
    }

    /// <summary>A device that plays only when <see cref="Render"/> asks, into memory.</summary>
    public static AudioDevice OpenLoopback(int rate = 44100)
    {
        var contexts = new ALContext(new DefaultNativeContext(Library));
        var open = (delegate* unmanaged[Cdecl]<byte*, Device*>)contexts.GetProcAddress(null, "alcLoopbackOpenDeviceSOFT");
        var attributes = stackalloc int[] { 0x1007, rate, 0x1990, 0x1501, 0x1991, 0x1406, 0 }; // rate, stereo, floats
        return new(contexts, open(null), attributes);
    }

    /// <summary>Mixes the next moments of a loopback device; left and right are interleaved.</summary>
    public void Render(Span<float> samples)
    {
        var render = (delegate* unmanaged[Cdecl]<Device*, void*, int, void>)contexts.GetProcAddress(device, "alcRenderSamplesSOFT");
        fixed (float* first = samples)
            render(device, first, samples.Length / 2);
    }

    internal static float ValidPitch(float pitch) => float.IsFinite(pitch) ? Math.Clamp(pitch, 0.01f, 16f) : 1f;

    internal void Update(float newVolume, double now)
    {
        Enter();
        if (volume != newVolume)
            al.SetListenerProperty(ListenerFloat.Gain, volume = newVolume);
        if (now < nextCheck || isLoopback)
            return;
        nextCheck = now + SecondsBetweenChecks;
        FollowDevice();
    }

    internal uint Load(AudioClip clip)
    {
        if (buffers.TryGetValue(clip, out var buffer))
            return buffer;
        Enter();
        buffer = al.GenBuffer();
        if (clip.Fill != null)
            Stream(buffer, clip);
        else
            fixed (float* samples = clip.Samples)
                al.BufferData(buffer, clip.Channels == 1 ? MonoFloat : StereoFloat, samples, clip.Samples.Length * sizeof(float), clip.Rate);
        buffers.Add(clip, buffer);
        return buffer;
    }

    /// <summary>Readies a channel for a sound, or answers <see cref="None"/> when all are in use.</summary>
    internal int Claim(AudioClip clip, double time)
    {
        var index = Array.IndexOf(busy, false);
        if (index == None)
            return None;
        busy[index] = true;
        al.SetSourceProperty(channels[index], SourceInteger.Buffer, Load(clip));
        if (clip.Fill == null)
            al.SetSourceProperty(channels[index], SourceFloat.SecOffset, (float)time);
        return index;
    }

    /// <summary>Begins the sound, once its channel is set: changes afterwards would be heard as a fade.</summary>
    internal void Play(int index) => al.SourcePlay(channels[index]);

    /// <param name="direction">As the listener sees it: x right, y up, z ahead.</param>
    internal void Set(int index, float gain, float pitch, bool loop, Vector3 direction)
    {
        var channel = channels[index];
        al.SetSourceProperty(channel, SourceFloat.Gain, Maths.Clamp01(gain));
        al.SetSourceProperty(channel, SourceFloat.Pitch, ValidPitch(pitch));
        al.SetSourceProperty(channel, SourceBoolean.Looping, loop);
        al.SetSourceProperty(channel, SourceVector3.Position, direction.X, direction.Y, -direction.Z);
    }

    internal bool IsPlaying(int index)
    {
        if (index == None)
            return false;
        al.GetSourceProperty(channels[index], GetSourceInteger.SourceState, out var state);
        return state == (int)SourceState.Playing;
    }

    internal void Stop(int index)
    {
        if (index == None)
            return;
        Enter();
        al.SourceStop(channels[index]);
        al.SetSourceProperty(channels[index], SourceInteger.Buffer, 0); // a stream can be on one channel only
        busy[index] = false;
    }

    public void Dispose()
    {
        Enter();
        fixed (uint* first = channels)
            al.DeleteSources(ChannelCount, first);
        foreach (var buffer in buffers.Values)
            al.DeleteBuffer(buffer);
        Leave();
        contexts.DestroyContext(context);
        contexts.CloseDevice(device);
        foreach (var stream in streams)
            stream.Free();
    }

    private void Stream(uint buffer, AudioClip clip)
    {
        var handle = GCHandle.Alloc(clip.Fill);
        streams.Add(handle);
        var setCallback = (delegate* unmanaged[Cdecl]<uint, BufferFormat, int, void*, nint, void>)al.GetProcAddress("alBufferCallbackSOFT");
        setCallback(buffer, MonoFloat, clip.Rate, (delegate* unmanaged[Cdecl]<nint, float*, int, int>)&FillStream, GCHandle.ToIntPtr(handle));
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int FillStream(nint handle, float* samples, int bytes)
    {
        ((Action<Span<float>>)GCHandle.FromIntPtr(handle).Target!)(new(samples, bytes / sizeof(float)));
        return bytes; // fewer would end the sound
    }

    private void Enter()
    {
        if (entered == this)
            return;
        setThreadContext(context);
        entered = this;
    }

    private void Leave()
    {
        setThreadContext(null);
        entered = null;
    }

    /// <summary>Moves on to the system's present device when the old one was unplugged.</summary>
    private void FollowDevice()
    {
        int connected;
        contexts.GetContextProperty(device, (GetContextInteger)ConnectedProperty, 1, &connected);
        var reopen = (delegate* unmanaged[Cdecl]<Device*, byte*, int*, byte>)contexts.GetProcAddress(device, "alcReopenDeviceSOFT");
        if (connected == 0 && reopen != null)
            reopen(device, null, null);
    }

    /// <summary>Linux's sound library prints a page of complaints at the player when there is no device.</summary>
    internal static void SilenceAlsa()
    {
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libasound.so.2", out var alsa)
            && NativeLibrary.TryGetExport(alsa, "snd_lib_error_set_handler", out var set))
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void>, int>)set)(&Ignore);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format)
    {
    }
}
