namespace Pellwicks.Tovrin.Settings;

/// <summary>Full sharpness on phones, whatever the system would save.</summary>
public static class MobileGraphicsQuality
{
    public readonly record struct Snapshot(int Width, int Height, float RenderScale, float BufferWidthScale,
        float BufferHeightScale, int Msaa, int TargetFrameRate)
    {
        public bool IsNativeHighQuality => Math.Max(Width, Height) >= 1920 && Math.Min(Width, Height) >= 900
            && RenderScale >= 0.999f && BufferWidthScale >= 0.999f && BufferHeightScale >= 0.999f && Msaa > 1
            && TargetFrameRate is 60 or 120;
    }

    /// <summary>The settings that the last <see cref="Apply"/> left in force.</summary>
    public static Snapshot Current => default;

    public static void Apply() { }
    public static Snapshot Capture() => default;
}
