/*
 * Captures sound through the OpenAL functions of the library that AudioDevice names, each looked
 * up by its exported name. The constructor loads that library once, and List reads the names of
 * the devices from it. Open turns one of those names into a native handle and wraps it in a
 * Capture, which starts to record in its constructor and owns the handle until Dispose closes it.
 */
using System.Runtime.InteropServices;
using System.Text;

namespace Tarnu.Engine;

/// <summary>The machine's own microphones.</summary>
internal sealed unsafe class SystemMicrophones : IMicrophones
{
    private const int CaptureDeviceNames = 0x310, CapturedSamples = 0x312, Mono16 = 0x1101, InvalidEnum = 0xA003;

    /// <summary>
    /// Zero if the library could not be loaded, which List answers with an empty array.
    /// </summary>
    private readonly nint library;

    public SystemMicrophones()
    {
        AudioDevice.SilenceAlsa();
        NativeLibrary.TryLoad(AudioDevice.Library, typeof(AudioDevice).Assembly, null, out library);
    }

    public string[] List()
    {
        if (library == 0)
            return [];
        List<string> names = [];
        var next = ((delegate* unmanaged[Cdecl]<nint, int, byte*>)Function("alcGetString"))(0, CaptureDeviceNames);
        while (next != null && *next != 0) // an empty name ends the list
        {
            var name = MemoryMarshal.CreateReadOnlySpanFromNullTerminated(next);
            names.Add(Encoding.UTF8.GetString(name));
            // The length leaves out the closing zero, hence the one more. In "Mic\0USB\0\0" the
            // first step is 4 bytes, onto the U, and the second lands on the final zero, which
            // ends the loop.
            next += name.Length + 1;
        }

        return [.. names];
    }

    public ISoundCapture Open(string name, int rate)
    {
        nint device;
        // The native side reads up to a zero byte, which a C# string does not bring along. The
        // last argument is the buffer's size in samples, so passing the rate keeps one second.
        fixed (byte* text = Encoding.UTF8.GetBytes(name + '\0'))
            device = ((delegate* unmanaged[Cdecl]<byte*, int, int, int, nint>)Function("alcCaptureOpenDevice"))(text, rate, Mono16, rate);
        if (device != 0)
            return new Capture(this, device);
        // No device was opened, so the error is asked of the null device, and before any other
        // call can replace it.
        throw ((delegate* unmanaged[Cdecl]<nint, int>)Function("alcGetError"))(0) == InvalidEnum
            ? new NotSupportedException($"The microphone cannot capture at {rate} Hz.")
            : new IOException("The microphone cannot be opened.");
    }

    private nint Function(string name) => NativeLibrary.GetExport(library, name);

    private sealed class Capture : ISoundCapture
    {
        private readonly delegate* unmanaged[Cdecl]<nint, int, int, int*, void> getInteger;
        private readonly delegate* unmanaged[Cdecl]<nint, short*, int, void> read;
        private readonly delegate* unmanaged[Cdecl]<nint, byte> close;
        private readonly nint device;

        public Capture(SystemMicrophones microphones, nint device)
        {
            this.device = device;
            getInteger = (delegate* unmanaged[Cdecl]<nint, int, int, int*, void>)microphones.Function("alcGetIntegerv");
            read = (delegate* unmanaged[Cdecl]<nint, short*, int, void>)microphones.Function("alcCaptureSamples");
            close = (delegate* unmanaged[Cdecl]<nint, byte>)microphones.Function("alcCaptureCloseDevice");
            ((delegate* unmanaged[Cdecl]<nint, void>)microphones.Function("alcCaptureStart"))(device);
        }

        public int Available
        {
            get
            {
                var count = 0;
                // The 1 is how many integers fit into count. In mono a sample frame is one sample,
                // so the number needs no conversion.
                getInteger(device, CapturedSamples, 1, &count);
                return count;
            }
        }

        public void Read(Span<short> samples)
        {
            // Pinned, so that the garbage collector cannot move the samples while native code
            // writes to them. The length counts samples, not bytes.
            fixed (short* first = samples)
                read(device, first, samples.Length);
        }

        public void Dispose() => close(device);
    }
}
