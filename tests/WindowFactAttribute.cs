using System.Runtime.CompilerServices;

namespace Pellwicks.Tovrin.Tests;

/// <summary>
/// A test that opens a real window. Its class joins the collection <see cref="OneWindow"/>.
/// It's skipped where there is no screen; ./test brings a virtual one.
/// </summary>
public sealed class WindowFactAttribute : FactAttribute
{
    internal static readonly bool HasScreen = !OperatingSystem.IsLinux()
        || (Environment.GetEnvironmentVariable("DISPLAY") ?? Environment.GetEnvironmentVariable("WAYLAND_DISPLAY")) is { Length: > 0 };

    public WindowFactAttribute([CallerFilePath] string? file = null, [CallerLineNumber] int line = -1) : base(file, line)
    {
        if (!HasScreen)
            Skip = "There is no screen.";
    }
}
