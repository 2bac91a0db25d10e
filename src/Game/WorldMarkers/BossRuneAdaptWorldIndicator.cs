namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>Tells above a boss which attack it answers with, and which roles can meet it.</summary>
public sealed class BossRuneAdaptWorldIndicator : Component
{
    public void Configure(NetworkEnemyAgent? target) { }
    public void Present(byte requiredRoleMask, NetworkEnemyAction followUp, float duration) { }
}
