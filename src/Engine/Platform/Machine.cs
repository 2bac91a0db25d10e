using System.Runtime.InteropServices;
using SDL;

namespace Tarnu.Engine;

/// <summary>
/// Facts of the machine and of this copy of the game, which the real program hands to <see cref="AppOptions"/>.
/// </summary>
public static class Machine
{
    public static string Platform
        => OperatingSystem.IsWindows() ? "WindowsPlayer" : OperatingSystem.IsMacOS() ? "OSXPlayer" : "LinuxPlayer";

#if DEBUG
    public const bool IsDevelopmentBuild = true;
#else
    public const bool IsDevelopmentBuild = false;
#endif

    /// <summary>The language that the player's system prefers, such as "ko"; "en" when it doesn't say.</summary>
    public static unsafe string Language
    {
        get
        {
            using var locales = SDL3.SDL_GetPreferredLocales();
            return (locales is { Count: > 0 } ? Marshal.PtrToStringUTF8((nint)locales[0].language) : null) ?? "en";
        }
    }

    /// <summary>The folder in which a game may keep the player's files, or null when this machine has none.</summary>
    public static string? DataFolder(string company, string product)
    {
        var folder = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        return folder == "" ? null : Path.Combine(folder, company, product);
    }
}
