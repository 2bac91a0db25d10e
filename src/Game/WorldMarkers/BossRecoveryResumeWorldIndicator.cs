namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>Counts down on the floor until a boss that held back attacks again.</summary>
public sealed class BossRecoveryResumeWorldIndicator : Component
{
    public const float Radius = 3.15f;

    public bool Active => false;
    public float Remaining => 0f;

    /// <param name="target">The boss's network copy; none in a solo run.</param>
    public void Configure(NetworkEnemyAgent? target) { }
    public bool Present(float graceDuration, float presentationAge) => false;
    public void Cancel() { }
}
