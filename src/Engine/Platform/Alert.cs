using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>Tells the player why the game does not run. It needs none of the game's own libraries, which may be what is missing.</summary>
public static partial class Alert
{
    private const uint ErrorIcon = 0x10;

    /// <summary>On the console, or in a message box where Windows started the game without one.</summary>
    public static void Show(string title, string line)
    {
        if (OperatingSystem.IsWindows() && Console.OpenStandardError() == Stream.Null)
        {
            MessageBoxW(0, line, title, ErrorIcon);
            return;
        }

        try
        {
            Console.Error.WriteLine(line);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // The console is closed or on a full disk. The game ends anyway, and its exit code still tells of it.
        }
    }

    [LibraryImport("user32", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBoxW(nint owner, string text, string title, uint kind);
}
