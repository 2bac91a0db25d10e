namespace Tarnu.Engine;

/// <summary>Gives the whole scene a profile. Of several running volumes the one with the highest priority counts.</summary>
public sealed class PostVolume : Component
{
    public PostProfile? Profile { get; set; }
    public float Priority { get; set; }
}
