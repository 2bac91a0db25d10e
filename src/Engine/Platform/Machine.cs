using System.Reflection;
using System.Runtime.InteropServices;
using SDL;

namespace Tarnu.Engine;

/// <summary>
/// Facts of the machine and of this copy of the game. The real program hands them to <see cref="AppOptions"/>;
/// a game in a test never asks.
/// </summary>
public static class Machine
{
    private static readonly Assembly Game = Assembly.GetEntryAssembly() ?? typeof(Machine).Assembly;

    public static string Platform
        => OperatingSystem.IsWindows() ? "WindowsPlayer" : OperatingSystem.IsMacOS() ? "OSXPlayer" : "LinuxPlayer";

    public static int MemoryMb => SDL3.SDL_GetSystemRAM();

    public static string GameVersion => Game.GetName().Version?.ToString(3) ?? "";

    public static string EngineVersion => typeof(Machine).Assembly.GetName().Version?.ToString(3) ?? "";

#if DEBUG
    public const bool IsDevelopmentBuild = true;
#else
    public const bool IsDevelopmentBuild = false;
#endif

    /// <summary>Differs with every build of other code.</summary>
    public static Guid BuildId => Game.ManifestModule.ModuleVersionId;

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
