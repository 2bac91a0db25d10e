namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>
/// The body of one enemy. The host's agent and the network copies drive it by the same calls; it decides nothing.
/// </summary>
public sealed partial class EnemyVisual : Component
{
    private static readonly PerApp<List<EnemyVisual>> Active = new();

    /// <summary>Every running enemy body, in the order in which they were switched on.</summary>
    public static IReadOnlyList<EnemyVisual> ActiveVisuals => Active.Value;

    public EnemySurfaceType SurfaceType => EnemySurfaceType.Rift;

    /// <summary>The boss's core, or the place in front of the chest where it would be.</summary>
    public Vector3 CoreVfxPosition => Position + Forward * 0.32f + Vectors.Up * 1.45f;

    public Vector3 CenterVfxPosition => Position + Vectors.Up * 0.9f;

    public int IdentityTierKey => 0;

    /// <summary>What the body's kind and elite sign do to its size and colour.</summary>
    public Vector3 IdentityModelScale() => Vector3.One;
    public Color IdentityColor() => Color.White;

    protected override void TurnedOn() => Active.Value.Add(this);

    protected override void TurnedOff() => Active.Value.Remove(this);
}
