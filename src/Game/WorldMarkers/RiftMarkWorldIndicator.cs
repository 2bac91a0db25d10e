namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>Nox's mark above an enemy, and how long it lasts.</summary>
public sealed class RiftMarkWorldIndicator : Component
{
    public int Presentations { get; private set; }
    public int TimelineSeeks { get; private set; }
    public int LateJoinRestores { get; private set; }
    public int Renewals { get; private set; }
    public int Expirations { get; private set; }
    public int Cancellations { get; private set; }
    public int GlyphRendererCount => 0;
    public bool Active => false;
    public float Remaining => 0f;

    public void Configure(EnemyAgent target) { }
    public bool Present(float markDuration, float presentationAge) => false;
    public void Cancel() { }
}
