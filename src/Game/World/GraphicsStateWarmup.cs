namespace Pellwicks.Tovrin.World;

/// <summary>Prepares the graphics states of earlier runs in the background, so that a first effect does not stutter.</summary>
public sealed class GraphicsStateWarmup : Component
{
    public static bool Active => false;
    public static bool Scheduled => false;
    public static bool Completed => false;

    /// <summary>Starts once in the life of the program.</summary>
    public static void Begin() { }

    public static string CollectionName(string platform, string api) => $"Tovrin-{platform}-{api}";
}
