using System.Globalization;

namespace Pellwicks.Tovrin.Settings;

/// <summary>Native resolution and multisampling on phones.</summary>
public static class MobileGraphicsQuality
{
    public readonly record struct Snapshot(int Width, int Height, float RenderScale, float BufferWidthScale,
        float BufferHeightScale, int Msaa, int TargetFrameRate)
    {
        public bool IsNativeHighQuality => Math.Max(Width, Height) >= 1920 && Math.Min(Width, Height) >= 900
            && RenderScale >= 0.999f && BufferWidthScale >= 0.999f && BufferHeightScale >= 0.999f && Msaa > 1
            && TargetFrameRate is 60 or 120;
    }

    private sealed class State
    {
        public Snapshot Current;
    }

    private static readonly PerApp<State> Here = new();

    /// <summary>The settings that the last <see cref="Apply"/> left in force.</summary>
    public static Snapshot Current => Here.Value.Current;

    public static void Apply()
    {
        var app = App.Current;
        if (!app.IsMobile)
            return;
        MobileFrameRateSettings.Apply();
        app.Graphics.RenderScale = 1f;
        app.Graphics.Samples = Math.Max(app.Graphics.Samples, 2);

        var now = Here.Value.Current = Capture();
        app.Log.Info(string.Create(CultureInfo.InvariantCulture,
            $"[MobileGraphics] device={Machine.Platform} gpu={app.Graphics.DriverName} resolution={now.Width}x{now.Height} "
            + $"renderScale={now.RenderScale:0.00} buffer={now.BufferWidthScale:0.00}x{now.BufferHeightScale:0.00} msaa={now.Msaa} "
            + $"targetFps={now.TargetFrameRate} maxRefresh={MobileFrameRateSettings.MaximumRefreshRate:0} "
            + $"highFrameRateOption={MobileFrameRateSettings.Supported}"));
    }

    /// <summary>The settings in force now. Pictures are always drawn into buffers of their full size.</summary>
    public static Snapshot Capture()
    {
        var (screen, graphics) = (App.Current.Screen, App.Current.Graphics);
        return new(screen.Width, screen.Height, graphics.RenderScale, 1f, 1f, graphics.Samples, screen.TargetFrameRate);
    }
}
