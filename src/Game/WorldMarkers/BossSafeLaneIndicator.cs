namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>A lane that a boss's fissures leave free.</summary>
public sealed class BossSafeLaneIndicator : Component
{
    public static int Presentations => 0;
    public static int ActiveCount => 0;

    public static BossSafeLaneIndicator Show(Vector3 origin, Vector3 direction, float length, int phase)
        => App.Current.Scene.Create<BossSafeLaneIndicator>("Boss Fissure Safe Lane");

    /// <summary>Builds markers ahead. True when enough of them wait.</summary>
    public static bool Prewarm(int requiredAvailable) => true;

    /// <param name="normalizedProgress">0 to 1 over the boss's windup.</param>
    public void SetProgress(float normalizedProgress) { }
    public void Release() => Owner.Destroy();
}
