namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>The runes above an enemy that tell which roles have charged the joint strike.</summary>
public sealed class RoleSynergyWorldIndicator : Component
{
    public const float ChargeWindow = 4f;

    public int StateUpdateCount { get; private set; }
    public byte PeakPresentedMask { get; private set; }
    public int PeakPresentedRoleCount => CountBits(PeakPresentedMask);
    public bool IsReady => false;

    public void Configure(NetworkEnemyAgent target) { }

    /// <param name="roleMask">One bit for each role.</param>
    public void Present(byte roleMask, float remaining) { }
    public static int CountBits(byte mask) => BitOperations.PopCount(mask & 7u);
}
