namespace Pellwicks.Tovrin.Run;

/// <summary>The one saved run that the player can continue.</summary>
public static class ExpeditionCheckpoint
{
    public const int CurrentVersion = 3;

    public static bool HasCheckpoint => TryLoad(out _);

    /// <summary>One line for the button that continues the run; empty without a saved run.</summary>
    public static string Summary => "";

    public static void Save(TovrinGame game, ExpeditionCheckpointStage stage)
    {
    }

    public static bool TryLoad([NotNullWhen(true)] out ExpeditionCheckpointData? data)
    {
        data = null;
        return false;
    }

    public static void Clear()
    {
    }

    /// <summary>Reads the save again at the next use, after it was replaced.</summary>
    public static void InvalidateCache()
    {
    }

    public static bool Validate(ExpeditionCheckpointData? data) => false;
}
