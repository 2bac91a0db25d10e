using System.Reflection;
using System.Text.Json;

namespace Pellwicks.Tovrin.Session;

/// <summary>What a copy of the game that is packaged for Steam says about itself, in a JSON file with these names.</summary>
public sealed record SteamPlatformConfig
{
    public const string ResourcePath = "Platform/SteamPlatformConfig";

    public uint AppId { get; init; }
    public bool PreferSteamWhenBridgeAvailable { get; init; }
    public int MaximumLobbyMembers { get; init; } = PlatformLobbyMetadata.MostMembers;

    /// <summary>For the tools that upload a package; the game itself does not need it.</summary>
    public string DefaultBranch { get; init; } = "default";

    /// <summary>Such as "Company.Bridge, Company": the type, and its assembly, which lies beside the game.</summary>
    public string? BridgeTypeName { get; init; }

    public string? TransportProviderTypeName { get; init; }

    public bool IsConfigured => AppId != 0;

    /// <summary>Null when the package holds none.</summary>
    public static SteamPlatformConfig? Load()
        => App.Current.Assets.Load(ResourcePath, static file => JsonSerializer.Deserialize<SteamPlatformConfig>(File.ReadAllText(file))!);

    /// <summary>Creates a type that the configuration names. One that is missing or unsuitable gives null, and no warning.</summary>
    /// <param name="complaint">Begins the warning about a constructor that throws.</param>
    public static T? Create<T>(string? typeName, string complaint) where T : class
    {
        try
        {
            var type = string.IsNullOrWhiteSpace(typeName) ? null : Type.GetType(typeName, LoadBesideGame, null, throwOnError: false);
            return type is { IsAbstract: false } && type.IsAssignableTo(typeof(T)) ? (T?)Activator.CreateInstance(type) : null;
        }
        catch (Exception fault) // the code is somebody else's
        {
            App.Current.Log.Warning(complaint + fault.GetBaseException().Message);
            return null;
        }
    }

    private static Assembly? LoadBesideGame(AssemblyName name)
    {
        var file = Path.Combine(AppContext.BaseDirectory, Path.GetFileName($"{name.Name}.dll"));
        return File.Exists(file) ? Assembly.LoadFrom(file) : null;
    }
}
